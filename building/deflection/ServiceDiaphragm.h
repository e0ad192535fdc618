#pragma once
// Finds how far rigid diaphragms move under the service wind, for which drift is checked.
#include <vector>

#include "building/deflection/LineMovement.h"

// A shear line under wind from one side.
struct ServiceLine {
  int line = -1;
  DesignRow row = DesignRow::WindSide1;
  const LineMovement* movement = nullptr;
  double force = 0, moved = 0;  // results: the force on the line, and the displacement of the diaphragm there
};
// Sets the results of all `lines` of a level.
void FindServiceMovements(const LateralRun& run, int level, std::vector<ServiceLine>& lines);
