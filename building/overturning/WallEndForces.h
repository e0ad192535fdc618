#pragma once
// What wind and earthquakes do at the ends of shear walls, for the framing that these stand on.
#include <map>
#include <vector>

#include "analysis/CarriedLoads.h"
#include "building/lateral/results/BuildingDesignResults.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// By the position of a wall, along it from its low end: unfactored, and down is positive.
using LoadsOnWalls = std::map<int, CarriedLoads>;

// The forces of one wind or earthquake: only one of them acts at once.
struct WallEndForces {
  int direction = 0;
  DesignRow row = DesignRow::SeismicSide1;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
  bool pulling = false;  // US: perforated walls pull all along at what is below them, which they need not do
  float vertical = 0;    // US: the part of the dead load that an earthquake adds to it or takes from it
  LoadsOnWalls forces;
  // With overstrength, for what bears walls that end above it: ASCE 7 12.3.3.3; Canada, O86 11.8: as strong as they
  // are.
  LoadsOnWalls strong;
};
// Nothing for winds and earthquakes that do nothing.
std::vector<WallEndForces> FindWallEndForces(const BuildingDesignResults& results,
                                             const LayoutDesignSettings& settings);
