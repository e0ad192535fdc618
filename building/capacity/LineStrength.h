#pragma once
// Strengths of designed walls for those who report them. Stored units.
#include "building/lateral/UnitShears.h"

struct LineStrength {
  float total = 0;                // force
  float leastHolddownFactor = 1;  // Jhd
};
LineStrength GetLineStrength(const BuildingDesignResults& results, const LinePlace& place);
