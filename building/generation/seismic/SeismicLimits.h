#pragma once
// Whether the codes admit the building where it stands, and the equivalent static procedure for it.
#include "building/generation/seismic/BaseShear.h"
#include "building/lateral/RunFinding.h"

// What the seismic loads don't hold for: Failures; other things that an engineer should know.
RunFindings CheckSeismicLimits(const SeismicBuilding& building);
// Canada: wood panels stand on every level, or the factors don't count on them.
bool AdmitsDirection(const SeismicBuilding& building, int direction);
