#pragma once
// Finds shear walls whose ends have no wall below them.
#include "building/structure/WStructure.h"

struct LayoutDesignSettings;

// True if an end of an upper segment that resists earthquakes stands above an opening, or beyond the end of the shear
// wall below: irregularity 4 of ASCE 7 table 12.3-2. An end may stand anywhere on a full-height part of that wall.
bool HasWallEndAboveNoWall(const WStructure& structure, const LayoutDesignSettings& settings);

// Returns a text with the first irregularity of the building's shape, or with the statement that it is regular.
std::string DescribeShape(const WStructure& structure, const LayoutDesignSettings& settings);
