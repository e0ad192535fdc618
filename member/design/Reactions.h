#pragma once
#include "analysis/Results.h"
#include "member/design/DesignCurves.h"

// What the weight of the chosen section, per length, adds to the reactions that the analysis summed up.
void AddSelfWeightToReactions(WAnalysis& analysis, const DesignCurves& curves, float weight);
