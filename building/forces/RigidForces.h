#pragma once
// Shares the force on a rigid diaphragm among the shear lines.
#include "building/lateral/LateralRun.h"

// The caller sets the centres and the moment in `loads`.
LevelAnalysis AnalyseForce(LateralRun& run, int level, const LoadCentre& loads);
