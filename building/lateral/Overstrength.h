#pragma once
// Returns the ratio of the greatest force that walls may resist to their design strength. Whatever supports
// or anchors them has to resist that force.
#include "building/lateral/ForceCase.h"
#include "building/site/WSeismicData.h"

struct NailShear;
struct WallDesign;

// US: returns Omega0 of ASCE 7 table 12.2-1, for supports of walls that end above the foundation.
float GetOverstrengthFactor(FrameSystem system, WDiaphragmMode diaphragm);

// Canada: returns the greatest possible strength over the design strength. It exceeds 1 if gypsum board lies below the
// panel, since this may weaken the nails less than the design assumes.
float GetMostPerStrength(const NailShear& nail);
float GetMostPerStrength(const WallDesign& design);
