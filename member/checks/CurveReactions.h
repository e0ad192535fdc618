#pragma once
// Updates the reactions in the curves of a design. A separate function, since reactions may change while moments,
// shears and deflections stay as they are.
#include "member/checks/DesignCurves.h"

// `first`: the first combination whose reactions have changed.
void CollectReactions(const WAnalysis& analysis, DesignCurves& curves, size_t first = 0);
