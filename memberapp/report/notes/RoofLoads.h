#pragma once
// The live load that every roof bears, however little snow falls on it.
#include <string>

#include "common/settings/GravityDesignSettings.h"

struct RoofLoads {
  float dead = 0, snow = 0, live = 0;  // on an area, as they were entered
};

// The least live load, where the roof has neither that nor enough snow in its place; else 0. `rise`: of the slope, to
// its run. Where no boards rest on it, as on a pergola, it needs none.
float FindMissingRoofLoad(const RoofLoads& loads, float rise, const WGravityDesignSettings& gravity);
std::string DescribeMissingRoofLoad(float load);  // "20 psf at least (ASCE 7 4.8)"
