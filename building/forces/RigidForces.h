#pragma once
// Shares the force on a rigid diaphragm among the shear lines.
#include <array>
#include <map>
#include <vector>

#include "building/lateral/LateralRun.h"

// The caller sets the centres and the moment in `loads`.
LevelAnalysis AnalyseForce(LateralRun& run, int level, const LoadCentre& loads);

// How the shear lines share the wind by the present rigidity of their walls.
struct SharedWind {
  std::vector<LevelAnalysis> analyses;
  // By DesignRow: the largest force on each line, without a load factor. Without the forces of other
  // possible distributions, for which lines are designed too.
  std::array<std::map<int, double>, DesignRows.size()> forces;
};
SharedWind ShareWind(LateralRun& run, int level);
