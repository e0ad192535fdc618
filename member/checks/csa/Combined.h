#pragma once
#include "member/checks/csa/AdjustedValues.h"
#include "member/checks/csa/LoadDuration.h"

// Returns KD of the axial force in one combination.
LoadDuration CSAAxialDuration(const DesignRun& run, const Candidate& candidate, int entry);

// Returns the tension resistance Tr, O86 6.5.8 and 7.5.11; 0 for products without a tension strength.
float CSAResistTension(const CSACase& design, float duration);

bool CSACheckCombined(const DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results);
