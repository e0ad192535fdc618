#pragma once
// Loads that stand on one side of an opening only: the worst case for the web beside it.
#include <vector>

#include "analysis/Combination.h"

enum class LoadedSide { Left, Right };

// The member's loads for one side: permanent loads whole; the others reach to the far edge of the opening, and the
// other spans beyond its own are loaded.
std::vector<LOAD> GetPartialLoads(const AnalysisInput& input, const LOAD& opening, LoadedSide side);

// The span in which the opening lies.
int SpanOf(const BEAM& beam, const LOAD& opening);

// All loads together, without a name, and then only those that last longer, by name; patterned ones on every choice of
// spans that holds the opening's.
std::vector<Combination> PartialLoadCombos(const AnalysisInput& input, const LoadsPresent& loads, int span);
