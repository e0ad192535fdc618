#pragma once
// A panel is designed as a strip, which is 1 m or 1 ft wide, depending on the display units (GetUnitWidth). But we
// assume that only 1 ft of the panel's width resists a point load or a moment; a greater width would give lower
// stresses. So a strip of 1 m, which is 3.28 times as wide, is designed for 3.28 times the load.
#include "member/model/wmember/WMember.h"

float GetWidthUnderPointLoads();
// True for point loads and moments, except point loads that the user entered as a line load across the panel.
bool HasNoWidth(const WMember& member, const WLoad& load);
