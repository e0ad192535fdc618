#pragma once
// Where floors or roofs lie along a shear line.
#include "building/lateral/LateralRun.h"
#include "building/lines/LineQueries.h"

// From outer wall to outer wall: several where the line crosses the court between two wings.
std::vector<LineExtent> FindFloorsAlong(const LateralRun& run, int line, int level);
