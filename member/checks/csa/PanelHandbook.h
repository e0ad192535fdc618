#pragma once
// Cross-laminated timber before it entered CSA O86 in 2014: by the CLT Handbook, chapters 3 and 8.
#include "member/checks/csa/AdjustedValues.h"

bool IsPanelByHandbook(const CSACase& design);

// The moment of a wall or column with that of its compression over the deflection and a crookedness of L/500, clause
// 2.4.1.2. `moment`: of the loads. `euler`: the compression as part of the load under which it buckles.
float GetMagnifiedPanelMoment(const CSACase& design, int span, float moment, float compression, float euler);
// The same in a fire, where the load stands beside the centroid of what is left.
float GetMagnifiedPanelMomentInFire(const CSACase& design, int span, const FireResults& fire, float euler);
