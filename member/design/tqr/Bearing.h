#pragma once
#include "member/design/tqr/AdjustedValues.h"

void TQRPrepareSupports(DesignRun& run);
bool TQRCheckBearing(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
