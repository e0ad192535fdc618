#pragma once
#include "building/structure/WStructure.h"

// How far above a piece of a wall the force of the roof comes to it.
float GetGableHeight(const WStructure& structure, const WShearWall& wall, float start, float end, bool inWind);
