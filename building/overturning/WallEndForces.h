#pragma once
// Finds the forces of wind and earthquakes at the ends of shear walls, for the design of the beams
// and other members that support these walls.
#include <map>
#include <vector>

#include "analysis/CarriedLoads.h"
#include "building/lateral/results/BuildingDesignResults.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// The loads on each wall, by the index of the wall. Their positions are distances from its low end.
// They are unfactored, and positive downwards.
using LoadsOnWalls = std::map<int, CarriedLoads>;

// The forces of one wind or earthquake. Only one of these acts at a time.
struct WallEndForces {
  int direction = 0;
  DesignRow row = DesignRow::SeismicSide1;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
  bool pulling = false;  // US: includes the pull of perforated walls along their length, which need not act
  float vertical = 0;    // US: vertical seismic load as a share of the dead load, added to it or subtracted
  LoadsOnWalls forces;
  // Forces for members that support walls which don't continue below. US, ASCE 7 12.3.3.3: forces with overstrength.
  // Canada, O86 11.8: forces as large as the strength of the walls.
  LoadsOnWalls strong;
};
// Returns the forces at wall ends for each wind and earthquake that causes any.
std::vector<WallEndForces> FindWallEndForces(const BuildingDesignResults& results,
                                             const LayoutDesignSettings& settings);
