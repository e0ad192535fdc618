#pragma once
// Canada: the less live load and snow there is beside lasting loads, the less the wood resists (KD, O86 5.3.2). So a
// choice of loaded spans may be the worst that gives no largest force.
#include "analysis/Combination.h"

// Adds the choices that come closer to the resistance than all combinations so far: at any place of the member, and for
// glulam beams with all the load that they carry (O86 7.5.7.3). Live load, storage and snow each have spans of their
// own.
void AddPatternsByDuration(const AnalysisInput& input, const Arrangement& arrangement,
                           std::vector<Combination>& combinations);
