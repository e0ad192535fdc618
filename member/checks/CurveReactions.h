#pragma once
// Updates the reactions in the curves of a design. They may change while the other curves stay as they are.
#include "member/checks/DesignCurves.h"

void CollectReactions(const WAnalysis& analysis, DesignCurves& curves);
