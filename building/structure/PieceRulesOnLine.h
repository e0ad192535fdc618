#pragma once
// By what rules the pieces of a building's walls count.
#include "building/structure/WStructure.h"
#include "building/walls/PieceLimits.h"

// How strong the earthquakes are that decide what is too narrow, and which materials are allowed. `designCategory`: of
// the site; the UBC asks for its zones instead, from 0 over 2A and 2B to 4.
int GetWallCategory(const WBuildingSite& site, const LayoutDesignSettings& settings, int designCategory);
int GetWallCategory(const WBuildingSite& site, const LayoutDesignSettings& settings);
std::string DescribeWallCategory(const WBuildingSite& site, const LayoutDesignSettings& settings);

// The rules for the walls on a line and level; `line` -1 for those on none. `category`: of GetWallCategory.
PieceRules GetPieceRules(const WStructure& structure, const LayoutDesignSettings& settings, int category, int line,
                         int level);
