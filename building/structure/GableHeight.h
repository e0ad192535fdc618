#pragma once
#include "building/structure/WStructure.h"

// Returns how far above the top of a wall segment the force of the roof acts, on average.
float GetGableHeight(const WStructure& structure, const WShearWall& wall, float start, float end, bool inWind);
// Returns how far a wall continues above its storey, up to the high side of a shed roof that stands on it. Studs and
// sheathing of such a wall reach up to the roof. Returns 0 below other gables, whose trusses stand on the top plate,
// and below another storey. If the segments of the wall differ, the highest one counts.
float GetRiseToShedRoof(const WStructure& structure, const WShearWall& wall);
