#pragma once
#include "building/walls/WShearWall.h"

// At an end of the wall, and beside openings that are held down like it and have as many.
void SetEndStuds(WShearWall& wall, size_t end, int studs);
