#pragma once
// Building design: lateral forces go down through the shear lines, walls are designed for them. No model is changed.
#include "building/lateral/RunInput.h"
#include "building/lateral/WProgress.h"
#include "building/lateral/results/BuildingDesignResults.h"
#include "building/structure/WStructure.h"

BuildingDesignResults DesignBuilding(const WStructure& structure, const DesignInput& input, WProgress& progress);
