#pragma once
// Collects the rules that decide which wall segments of a building resist lateral forces.
#include "building/structure/WStructure.h"
#include "building/walls/PieceLimits.h"

// Returns the seismic category on which the limits for slender segments and the allowed materials
// depend. `designCategory`: the seismic design category of the site. The UBC uses its seismic
// zones instead, from 0 over 2A and 2B to 4.
int GetWallCategory(const WBuildingSite& site, const LayoutDesignSettings& settings, int designCategory);
int GetWallCategory(const WBuildingSite& site, const LayoutDesignSettings& settings);
std::string DescribeWallCategory(const WBuildingSite& site, const LayoutDesignSettings& settings);

// Returns the rules for the walls on one line and level. `line`: -1 for walls that belong to
// no line. `category`: from GetWallCategory.
PieceRules GetPieceRules(const WStructure& structure, const LayoutDesignSettings& settings, int category, int line,
                         int level);
