#pragma once
// A longer end bearing takes more of the loads beyond the reaction point. Often that is all it changes in an analysis.
#include "analysis/AnalysisEngine.h"

// Brings an earlier analysis of the same member and settings up to `input`, far sooner than a new one is made.
// False, with nothing changed: a shear, a moment or a deflection differs too, or loads stand in several arrangements.
bool UpdateReactions(const AnalysisInput& input, WAnalysis& analysis);
