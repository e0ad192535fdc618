#pragma once
// Seismic forces that the user entered on a level, in addition to those of its masses. They are separate since
// diaphragm forces follow from the masses alone.
#include "building/lateral/LateralRun.h"

// Forces as entered, without load factors. `moment` is about the origin of the plan.
struct EnteredForces {
  double force = 0, moment = 0;
  std::vector<double> byLine;  // under a flexible diaphragm: the share of each line in `lines`
};
// Returns the seismic forces that the user entered on a level. `lines` are ordered
// by location.
EnteredForces GetEnteredForces(const LateralRun& run, int level, const ForceCase& which, const std::vector<int>& lines);
