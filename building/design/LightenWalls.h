#pragma once
// Replaces walls by lighter ones. A wall is first designed for one force at a time and then gets the strongest values
// of all: the thickest panels, due to wind perpendicular to the wall, and the closest nails, due to an earthquake. A
// single construction that resists all forces may be lighter.
#include "building/lateral/LateralRun.h"

// Replaces designed walls by lighter ones that resist all present forces. Uses the loads of the last completed cycle,
// so call it before the next cycle clears them. Returns true if any wall was changed.
bool LightenWalls(LateralRun& run);
