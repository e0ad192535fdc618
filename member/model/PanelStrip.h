#pragma once
// A panel is designed as a strip of the width that GetUnitWidth gives, by the display units. Point loads and moments
// have no width of their own: one foot of the panel resists them in all units, so a wider strip bears as much on each
// foot.
#include "member/model/wmember/WMember.h"

float GetWidthUnderPointLoads();
// Not a point load that was typed as a line load across the panel.
bool HasNoWidth(const WMember& member, const WLoad& load);
