#pragma once
// What the drawings have to show of the designed shear walls, in a few lines.
#include <string>
#include <vector>

#include "building/lateral/results/BuildingDesignResults.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// Returns a line for each construction of walls, and one for the hold-downs, as in "Exterior walls: 15/32"
// Structural I outside, 8d common nails at 6" (edges) and 12" (field), blocked; ...". Leaves out walls without a
// segment that resists shear. Empty without a design.
std::vector<std::string> DescribeWhatToBuild(const BuildingDesignResults& results,
                                             const LayoutDesignSettings& settings);
