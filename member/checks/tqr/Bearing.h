#pragma once
#include "member/checks/tqr/AdjustedValues.h"

void TQRPrepareSupports(DesignRun& run);
bool TQRCheckBearing(const DesignRun& run, const Candidate& candidate, MemberDesignData& results,
                     const BearingScope& scope = {});
