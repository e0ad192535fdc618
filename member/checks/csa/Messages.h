#pragma once
// What the Canadian checks tell about a section that was given, with the clause numbers of the edition of O86 in use.
#include "member/checks/DesignRun.h"

enum class CSAMessage {
  BendingSlenderness,
  ColumnSlenderness,
  PanelSlenderness,
  SteelSlenderness,
  NotchDepth,
  FlangeSlenderness
};

void AddMessage(const DesignRun& run, CSAMessage message, MemberDesignData& results);
