#pragma once
#include "member/design/tqr/AdjustedValues.h"

// Strength at an angle to the grain, TQR 3.10.3. `parallel` and `across`: Fc* and Fc perpendicular.
float TQRStrengthAtAngle(float parallel, float across, float degrees);

void TQRPrepareSupports(DesignRun& run);
bool TQRCheckBearing(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
