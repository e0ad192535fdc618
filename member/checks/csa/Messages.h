#pragma once
// Messages of the Canadian checks about a given section, with the clause numbers of the O86 edition in use.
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
