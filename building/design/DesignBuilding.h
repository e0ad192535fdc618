#pragma once
// Designs the shear walls of a building for wind and earthquakes. `structure` isn't changed.
#include "building/lateral/RunInput.h"
#include "building/lateral/WProgress.h"
#include "building/lateral/results/BuildingDesignResults.h"
#include "building/structure/WStructure.h"

BuildingDesignResults DesignBuilding(const WStructure& structure, const DesignInput& input, WProgress& progress);
