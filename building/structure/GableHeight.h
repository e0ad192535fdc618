#pragma once
#include "building/structure/WStructure.h"

// How far above a piece of a wall the force of the roof comes to it.
float GetGableHeight(const WStructure& structure, const WShearWall& wall, float start, float end, bool inWind);
// How far a wall reaches above its storey, up to the high, vertical side of a shed roof that stands on it: its studs
// and its sheathing go on up to that roof. 0 below other gables, whose trusses stand on the wall's top plate, and below
// another storey. Of a wall whose segments differ, that of the highest one.
float GetRiseToShedRoof(const WStructure& structure, const WShearWall& wall);
