#pragma once
// Finds cantilevers that deflect upwards, or only because the adjacent span bends.
#include "analysis/AnalysisResults.h"
#include "member/results/MemberDesignData.h"

// True if an entered load acts on this span in any combination. The own weight of the member isn't an entered load.
bool BearsLoad(const WAnalysis& analysis, int span);
// True if the cantilever with the greatest ratio deflects upwards.
bool IsTipRising(const DeflectionResults& deflection);
// True if the member fails because of the deflection of a cantilever that rises or bears no load.
bool IsUnloadedTip(const WAnalysis& analysis, const DeflectionResults& deflection);
