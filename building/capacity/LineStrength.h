#pragma once
// Adds up the strengths of the designed walls of a shear line, for reports and drawings. The sum is in stored units.
#include "building/lateral/UnitShears.h"

struct LineStrength {
  float total = 0;                // shear force that the whole line resists
  float leastHolddownFactor = 1;  // smallest hold-down factor Jhd of its segments
};
LineStrength GetLineStrength(const BuildingDesignResults& results, const LinePlace& place);
