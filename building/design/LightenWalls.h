#pragma once
// Walls are designed for one force at a time, and then get the strongest of what was found: the thickest panels for the
// wind across them, the closest nails for an earthquake. One construction that bears all of it may be lighter.
#include "building/lateral/LateralRun.h"

// By the forces of the last cycle, while its loads are there. Whether any wall was changed.
bool LightenWalls(LateralRun& run);
