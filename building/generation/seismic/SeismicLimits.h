#pragma once
// Checks whether the codes permit the building at its site, and the equivalent static procedure for it.
#include "building/generation/seismic/BaseShear.h"
#include "building/lateral/RunFinding.h"

// Returns a Failure for each limit that the building exceeds, and notes on other things that the engineer should know.
RunFindings CheckSeismicLimits(const SeismicBuilding& building);
// Canada: true if each level has walls with wood panels in this direction, or if
// Rd and Ro are 1 and so don't require them.
bool AdmitsDirection(const SeismicBuilding& building, int direction);
