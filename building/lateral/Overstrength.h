#pragma once
// US: the overstrength factor of shear walls, for what bears the ends of walls that do not go on below.
#include "building/lateral/ForceCase.h"
#include "building/site/WSeismicData.h"

float GetOverstrengthFactor(FrameSystem system, WDiaphragmMode diaphragm);  // Omega0, ASCE 7 table 12.2-1
