#pragma once
// The thickness and attachment of the sheathing on joists, in a form that only older files have. Some of these files
// also contain the present form. The old form counts if the vibration of the joist is checked by the method of the NBC.
// This method is one of the settings, which come later in the file. So the document passes this struct to its archive,
// and decides which form counts after it has read the settings.
#include "member/model/wmember/WMemberData.h"

struct LegacySheathing {
  int thicknessIndex = -1;  // index of the standard panel thickness; -1: the file doesn't have the old form
  PanelAttachment attachment = PanelAttachment::NotSet;
};
