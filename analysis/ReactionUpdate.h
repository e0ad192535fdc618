#pragma once
// A longer end bearing takes more of the loads beyond the reaction point. Often that is all it changes in an analysis.
#include "analysis/AnalysisEngine.h"

// Makes an analysis of the same member under the same combinations that of `input`, in a tenth of the time of a new one.
// False, with nothing changed: a shear, a moment or a deflection differs too, or loads stand in several arrangements.
bool UpdateReactions(const AnalysisInput& input, WAnalysis& analysis);
