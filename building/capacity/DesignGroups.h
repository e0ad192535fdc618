#pragma once
// Puts walls of equal construction into one group, whose name reports and drawings show.
#include <string>

#include "building/lateral/results/BuildingDesignResults.h"

// Returns the groups to which the walls of a shear line on a level belong, as indices in
// `results.groups`. Each group is listed once.
std::vector<int> CollectDesignGroups(const BuildingDesignResults& results, int line, int level);
std::string GetDesignGroupLabel(const WallDesign& design);  // returns an empty text if the design is in no group
