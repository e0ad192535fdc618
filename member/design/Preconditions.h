#pragma once
// What a member needs before it can be designed.
#include "member/WMember.h"
#include "member/design/DesignSettings.h"

class MErrorArray;

enum class Refusal : int {  // texts
  NoMaterial = 7193,
  NoSpans = 7194,
  NoLength = 7195,
  ChangingDepth = 7196,
  UnsettledBearings = 7197,
  NoSuchSize = 7198,
};
void LogRefusal(const WMember& member, Refusal reason, MErrorArray& log);

// False: the log says why not. It also tells what the loads change in the design.
bool CanBeDesigned(const WMember& member, const DesignSettings& settings, MErrorArray& log);
