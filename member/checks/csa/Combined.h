#pragma once
#include "member/checks/csa/AdjustedValues.h"
#include "member/checks/csa/LoadDuration.h"

// Returns KD of the axial force in one combination.
LoadDuration CSAAxialDuration(const DesignRun& run, const Candidate& candidate, int entry);

bool CSACheckCombined(const DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results);
