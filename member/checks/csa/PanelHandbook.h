#pragma once
// Designs cross-laminated timber by the CLT Handbook, chapters 3 and 8. CSA O86 has covered it only since 2014.
#include "member/checks/csa/AdjustedValues.h"

bool IsPanelByHandbook(const CSACase& design);

// Returns the moment of a wall or column, including that of its compression, which acts off centre because of
// the deflection and a crookedness of L/500, clause 2.4.1.2. `moment`: that of the loads. `euler`:
// compression divided by the buckling load.
float GetMagnifiedPanelMoment(const CSACase& design, int span, float moment, float compression, float euler);
// Returns the magnified moment in a fire, where the load acts off the centroid of the residual section.
float GetMagnifiedPanelMomentInFire(const CSACase& design, int span, const FireResults& fire, float euler);
