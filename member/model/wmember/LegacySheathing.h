#pragma once
// Files with joists of schema 3 store the sheathing twice, the second time in the form of the first vibration
// method. Which one counts depends on settings that come later in the file. So the document passes this
// struct to its archive, and decides afterwards.
#include "member/model/wmember/WMemberData.h"

struct LegacySheathing {
  int thicknessIndex = -1;  // thickness in the old form; -1: the file has none
  PanelAttachment attachment = PanelAttachment::NotSet;
};
