#pragma once
// Strengths of designed walls for those who report them or compute deflections. Stored units.
#include "building/lateral/UnitShears.h"

struct WBuildingSite;
struct LayoutDesignSettings;

struct LineStrength {
  float unitSum = 0;              // of the strengths per length of all pieces
  float total = 0;                // force
  float leastHolddownFactor = 1;  // Jhd
};
LineStrength GetLineStrength(const BuildingDesignResults& results, const LinePlace& place);

// Of a side at the level of serviceability: without the load factors and the importance of the building.
float GetServiceSideCapacity(const WallDesign& design, int side, WForceGroup group, const WBuildingSite& site,
                             const LayoutDesignSettings& settings, bool withHolddownFactor);
