#pragma once
// A panel is designed as a strip, whose width (GetUnitWidth) depends on the display units. Point loads
// and moments have no width of their own: with all units one foot of the panel resists them, so each
// foot of a wider strip carries the same load.
#include "member/model/wmember/WMember.h"

float GetWidthUnderPointLoads();
// True for point loads and moments, except point loads that the user entered as a line load across the panel.
bool HasNoWidth(const WMember& member, const WLoad& load);
