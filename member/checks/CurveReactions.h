#pragma once
// Updates the reactions in the curves of a design. A separate function, since reactions may change while moments,
// shears and deflections stay as they are.
#include "member/checks/DesignCurves.h"

void CollectReactions(const WAnalysis& analysis, DesignCurves& curves);
