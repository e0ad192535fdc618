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

// The forces of one wind or one earthquake from one side. Never add those of two
// `WallEndForces`: they don't act at the same time.
struct WallEndForces {
  int direction = 0;
  DesignRow row = DesignRow::SeismicSide1;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
  // US: true if the forces include the uplift that perforated walls cause along their whole length (LTRP
  // 4.3.6.4.2.1). The standard requires a design for the largest possible uplift, but the real one may be smaller. So
  // members are designed both with and without it.
  bool pulling = false;
  // US: vertical seismic load as a share of the dead load. It may act downwards or upwards.
  float vertical = 0;
  LoadsOnWalls forces;
  // Forces for members that support walls which don't continue below. US, ASCE 7 12.3.3.3: forces with overstrength.
  // Canada, O86 11.8: forces as large as the strength of the walls.
  LoadsOnWalls strong;
};
// Returns the forces at wall ends for each wind and earthquake that causes any.
std::vector<WallEndForces> FindWallEndForces(const BuildingDesignResults& results,
                                             const LayoutDesignSettings& settings);
