#pragma once
#include "common/geometry/WQuadrilateral.h"

// Returns the outline of a wall or opening in plan, `thickness` wide and cut off by `shorter` at both ends.
std::vector<WPoint> GetWallBand(const WQuadrilateral& wall, float thickness, float shorter = 0);
std::vector<WPoint> GetBandBetween(const WPoint& low, const WPoint& high, float thickness);
