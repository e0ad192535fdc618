#pragma once
// Adds up the strengths of the designed walls of a shear line, for reports and drawings. In stored units.
#include "building/lateral/UnitShears.h"

struct LineStrength {
  float total = 0;                // force that the whole line resists
  float leastHolddownFactor = 1;  // Jhd, the least of all segments
};
LineStrength GetLineStrength(const BuildingDesignResults& results, const LinePlace& place);
