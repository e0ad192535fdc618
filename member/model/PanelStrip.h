#pragma once
// A panel is designed as a strip, which is 1 m or 1 ft wide, depending on the display units (GetUnitWidth).
// One foot of the panel resists a point load or a moment, whatever the units. So a strip of 1 m is designed
// for such a load on each foot of its width.
#include "member/model/wmember/WMember.h"

float GetWidthUnderPointLoads();
// True for point loads and moments, except point loads that the user entered as a line load across the panel.
bool HasNoWidth(const WMember& member, const WLoad& load);
