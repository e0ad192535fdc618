#pragma once
#include "member/checks/DesignRun.h"

// The greatest deflections that are allowed in one span under one combination; 0: no limit.
struct AllowedDeflections {
  float live = 0, total = 0, permanent = 0;
  float liveRatio = 0, totalRatio = 0;  // x of the limits L/x
  float bare = 0;                       // for the joist without composite action of its floor, under live load
  float absolute = 0;                   // a limit that doesn't depend on the span length
};
AllowedDeflections GetAllowedDeflections(const DesignRun& run, const Candidate& candidate, int entry, int span);

// True if the user chose to ignore the deflection of this span.
bool IgnoresDeflection(const DesignRun& run, int span);
