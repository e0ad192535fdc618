#pragma once
// Canada: wood is weaker if long-term loads are a greater part of the total (KD, O86 5.3.2). So a choice of loaded
// spans can govern that doesn't cause the greatest force.
#include "analysis/Combination.h"

// Adds the choices of loaded spans that use more of the resistance than all combinations so far, at
// any place of the member. For glulam beams the total load counts too (O86 7.5.7.3). Live load,
// storage and snow may each be on other spans.
void AddPatternsByDuration(const AnalysisInput& input, const Arrangement& arrangement,
                           std::vector<Combination>& combinations);
