#pragma once
// Loads on only one side of an opening, which is the worst case for the web next to it.
#include <vector>

#include "analysis/Combination.h"

enum class LoadedSide { Left, Right };

// Returns the loads if the span with the opening is loaded only on this side of it. Permanent loads stay whole. Other
// loads reach from this side to the far edge of the opening, and the spans beyond are loaded too.
std::vector<LOAD> GetPartialLoads(const AnalysisInput& input, const LOAD& opening, LoadedSide side);

int SpanOf(const BEAM& beam, const LOAD& opening);

// Returns combinations of all loads together, followed by those without the loads of shorter duration, named after
// their loads. Pattern loads are on each choice of spans that contains the span of the opening. At the end are the
// combinations without loads that relieve the member next to the opening: of several loads, any may be absent.
std::vector<Combination> PartialLoadCombos(const AnalysisInput& input, const LoadsPresent& loads,
                                           const Arrangement& arrangement, const LOAD& opening);
