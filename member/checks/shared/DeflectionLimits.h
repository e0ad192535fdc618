#pragma once
#include "member/checks/DesignRun.h"

// The limits that hold for one span under one combination, as deflections. 0: none.
struct AllowedDeflections {
  float live = 0, total = 0, permanent = 0;
  float liveRatio = 0, totalRatio = 0;  // x of L/x behind them
  float bare = 0;                       // of the joist without its floor, under live load
  float absolute = 0;                   // whatever the length
};
AllowedDeflections GetAllowedDeflections(const DesignRun& run, const Candidate& candidate, int entry, int span);

// Whether the user chose to leave the deflection of this span aside.
bool IgnoresDeflection(const DesignRun& run, int span);
