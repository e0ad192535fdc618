#pragma once
// Updates an analysis after an end bearing became longer. It then takes more of the loads beyond the
// reaction point, and often nothing else changes.
#include "analysis/AnalysisEngine.h"

// Updates the reactions of an earlier analysis to `input`, for the same member and settings. This is much faster
// than a new analysis. Returns false and changes nothing if shears, moments or deflections change too, or if
// there are several arrangements of loads.
bool UpdateReactions(const AnalysisInput& input, WAnalysis& analysis);
