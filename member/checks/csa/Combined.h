#pragma once
#include "member/checks/csa/AdjustedValues.h"
#include "member/checks/csa/LoadDuration.h"

// KD of the axial force under one combination.
LoadDuration CSAAxialDuration(const DesignRun& run, const Candidate& candidate, int entry);

bool CSACheckCombined(const DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results);
