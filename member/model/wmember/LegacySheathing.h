#pragma once
// Some older files store the sheathing of joists in two forms. The first form counts if the joist is checked for
// vibration by method 1. The method is one of the settings, which come later in the file. So the document passes this
// struct to its archive, and chooses the form after it has read the settings.
#include "member/model/wmember/WMemberData.h"

struct LegacySheathing {
  int thicknessIndex = -1;  // thickness in the old form; -1: the file has none
  PanelAttachment attachment = PanelAttachment::NotSet;
};
