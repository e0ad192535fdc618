#pragma once
// The reactions among the curves of a design, which may change while the others stay.
#include "member/checks/DesignCurves.h"

void CollectReactions(const WAnalysis& analysis, DesignCurves& curves);
