#pragma once
#include "common/geometry/WQuadrilateral.h"

// A wall or an opening as it lies in plan, `thickness` wide and `shorter` at both ends.
std::vector<WPoint> GetWallBand(const WQuadrilateral& wall, float thickness, float shorter = 0);
std::vector<WPoint> GetBandBetween(const WPoint& low, const WPoint& high, float thickness);
