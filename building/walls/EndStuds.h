#pragma once
#include "building/walls/WShearWall.h"

// Sets the number of studs at one end of the wall. If openings follow the hold-downs, the sides of openings that
// had the same number get the new one too.
void SetEndStuds(WShearWall& wall, size_t end, int studs);
