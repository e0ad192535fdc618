#pragma once
// Computes how much compression the studs at the ends of walls resist as columns.
#include "building/lateral/LateralRun.h"

// Returns the compression that `studs` studs at a place along a wall resist together under wind or earthquakes. 0: they
// are too slender, or their grade isn't known.
float GetColumnStrength(const LateralRun& run, const WShearWall& wall, float place, int studs);
