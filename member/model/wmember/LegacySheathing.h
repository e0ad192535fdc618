#pragma once
// Joists of schema 3 hold their sheathing twice: once more as the first vibration method knew it. Which of the two
// counts depends on settings that stand behind the joist, so the document lends this to its archive and decides.
#include "member/model/wmember/WMemberData.h"

struct LegacySheathing {
  int thicknessIndex = -1;  // -1: the file has none
  PanelAttachment attachment = PanelAttachment::NotSet;
};
