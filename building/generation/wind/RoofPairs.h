#pragma once
// The envelope procedures assume that both slopes of a roof are equal. If windward and leeward slopes differ, either
// one may be used for both panels: this file finds the one that gives the greater force.
#include "building/generation/wind/WindPressure.h"
#include "building/generation/wind/WindSurfaces.h"

// Cuts each strip where another panel begins on the opposite side of the roof, and stores that panel in `opposite` of
// each part. Walls are cut in the same places as the roof above them.
std::vector<WindStrip> PairWithOppositeRoofs(const WStructure& structure, const std::vector<WindStrip>& strips);

// The slopes in degrees from which the wind on the windward and on the leeward panel is found. A
// gable or a high wall counts as vertical.
struct PairSlopes {
  float windward = 0, leeward = 0;
};
PairSlopes ComparePanelPair(const WindConditions& wind, const WRoofPanel& windward, const WRoofPanel& leeward);

// Returns the roof slope from which the wind on the strip is found. For a wall it is another slope than the
// roof's own only if this increases the load.
float GetWorstSlope(const WindConditions& wind, const WBlock& block, const WindStrip& strip, const WWindLoad& load);
bool HasWorstSlopes(const WStructure& structure);  // true if a wind load uses another slope than its roof has
