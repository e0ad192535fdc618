#pragma once
// What walls may bear beyond their design strength, which counts where something else must be stronger.
#include "building/lateral/ForceCase.h"
#include "building/site/WSeismicData.h"

struct NailShear;
struct WallDesign;

// US, for what bears the ends of walls that do not go on below: Omega0, ASCE 7 table 12.2-1.
float GetOverstrengthFactor(FrameSystem system, WDiaphragmMode diaphragm);

// Canada: gypsum board below the panel may take less of a nail's strength than is counted on.
float GetMostPerStrength(const NailShear& nail);
float GetMostPerStrength(const WallDesign& design);
