#pragma once
#include "building/structure/WStructure.h"

// Returns how far above the top of a wall segment the force of the roof acts, on average.
float GetGableHeight(const WStructure& structure, const WShearWall& wall, float start, float end, bool inWind);
// Returns how far a wall continues above its storey between two coordinates along the wall, up to a shed roof whose
// high side or end stands on it. Studs and sheathing of such a wall reach up to the roof, so the highest place counts.
// Returns 0 below other gables, whose trusses stand on the top plate. Parts below a wall of the next storey don't
// count.
float GetRiseToShedRoof(const WStructure& structure, const WShearWall& wall, float start, float end);
// Returns how far the studs at one place of a wall continue above its storey, up to a shed roof.
float GetRiseOfStuds(const WStructure& structure, const WShearWall& wall, float place);
