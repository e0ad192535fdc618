#pragma once
// The envelope procedures assume that both slopes of a roof are equal. If windward and leeward slopes differ, either
// one may be used for both panels: this file finds the one that gives the greater force.
#include "building/generation/wind/WindPressure.h"
#include "building/generation/wind/WindSurfaces.h"

// Cuts the strips where the panel on the opposite side of the roof changes, and adds that panel to each
// part. Walls are cut like the roof above them.
std::vector<WindStrip> PairWithOppositeRoofs(const WStructure& structure, const std::vector<WindStrip>& strips);

// The slopes in degrees that count for the two panels. A gable or a high wall counts as vertical.
struct PairSlopes {
  float windward = 0, leeward = 0;
};
PairSlopes ComparePanelPair(const WindConditions& wind, const WRoofPanel& windward, const WRoofPanel& leeward);

// Returns the slope that counts for a load on the strip. For a wall it never reduces the load.
float GetWorstSlope(const WindConditions& wind, const WBlock& block, const WindStrip& strip, const WWindLoad& load);
bool HasWorstSlopes(const WStructure& structure);  // true if one of its wind loads uses a slope other than its own
