#pragma once
// Finds where floors or roofs lie along a shear line.
#include "building/lateral/LateralRun.h"
#include "building/lines/LineQueries.h"

// Returns the extents of the floors along a line, each from exterior wall to exterior wall: several if
// the line crosses a court between two wings.
std::vector<LineExtent> FindFloorsAlong(const LateralRun& run, int line, int level);
