#pragma once
// Studs at the ends of walls are columns under what presses there.
#include "building/lateral/LateralRun.h"

// What that many carry together under wind or earthquakes. 0: they are too slender, or their grade is not known.
float GetColumnStrength(const LateralRun& run, const WShearWall& wall, int studs);
