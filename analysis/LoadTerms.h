#pragma once
// How long loads act by CSA O86 5.3.2: the more of a force is by lasting loads, the less the wood resists.
#include "analysis/AnalysisResults.h"

// What counts of a specified load as standard-term and as long-term, beside this leading one.
struct TermShares {
  float standard = 0, lasting = 0;
};
TermShares GetTermShares(FactorSlot slot, PrincipalLoad principal);

// KD where the long-term part is this many times the standard-term one, from 1 up.
float CSALongTermDurationFactor(float longShortRatio);
