#pragma once
// Walls that came out alike are one group of the report, which drawings name.
#include <string>

#include "building/lateral/results/BuildingDesignResults.h"

// Positions in the results' groups of all designs of a line on a level, each once.
std::vector<int> CollectDesignGroups(const BuildingDesignResults& results, int line, int level);
std::string GetDesignGroupLabel(const WallDesign& design);  // empty without a group
