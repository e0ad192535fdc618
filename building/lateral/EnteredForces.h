#pragma once
// Seismic forces that the user entered on a level, beside those of its masses: of the latter alone a diaphragm's force
// follows.
#include "building/lateral/LateralRun.h"

// As the building has them, without the factors of the design. Places are those across the force.
struct EnteredForces {
  double force = 0, moment = 0;
  std::vector<double> byLine;  // what each of the lines asked for takes of it under a flexible diaphragm
};
// `lines`: from low to high places. Belongs to the folder forces.
EnteredForces GetEnteredForces(const LateralRun& run, int level, const ForceCase& which, const std::vector<int>& lines);
