#pragma once
#include "member/design/input/DesignSettings.h"
#include "member/model/wmember/WMember.h"

class MErrorArray;

enum class DesignOutcome : int {
  Refused = -1,   // the log says why
  NoSection = 0,  // none passes, or the member cannot be analysed
  Designed = 1,   // a given section may still fail: its results tell
};

// Each design begins so: the last one says nothing about it, its bearing lengths neither.
void ForgetDesign(WMember& member);

// Analyses a member and searches its section, or checks the one that is given. Of the member it changes what a design
// leaves (analyses, designs, results), and of what the user chose only a hanger that the table lacks.
DesignOutcome DesignMember(WMember& member, const DesignSettings& settings, MErrorArray& log);
// The analysis alone, with the own weight of a section that is given.
DesignOutcome AnalyzeMemberOnly(WMember& member, const DesignSettings& settings, MErrorArray& log);
