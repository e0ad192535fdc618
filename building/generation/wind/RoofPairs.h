#pragma once
// The envelope procedures know one roof with two slopes alike. Where the wind meets another slope than it leaves,
// either angle may count for both panels: whichever gives the larger force.
#include "building/generation/wind/WindPressure.h"
#include "building/generation/wind/WindSurfaces.h"

// The strips, cut where the panel opposite them changes, with that panel. Walls go with the roof over them.
std::vector<WindStrip> PairWithOppositeRoofs(const WStructure& structure, const std::vector<WindStrip>& strips);

// Degrees that count on either panel. They are upright where a gable or a high wall stands.
struct PairSlopes {
  float windward = 0, leeward = 0;
};
PairSlopes ComparePanelPair(const WindConditions& wind, const WRoofPanel& windward, const WRoofPanel& leeward);

// The angle that counts for a load on the strip: for a wall not one that would lighten it.
float GetWorstSlope(const WindConditions& wind, const WBlock& block, const WindStrip& strip, const WWindLoad& load);
bool HasWorstSlopes(const WStructure& structure);  // its loads
