#pragma once
// Load duration by CSA O86 5.3.2: the greater the part of long-term loads in a force, the weaker the wood.
#include "analysis/AnalysisResults.h"

// The parts of a specified load that count as standard-term and as long-term, if `principal` is the leading load.
struct TermShares {
  float standard = 0, lasting = 0;
};
TermShares GetTermShares(FactorSlot slot, PrincipalLoad principal);

// Returns KD for this ratio of the long-term to the standard-term load, which must be at least 1.
float CSALongTermDurationFactor(float longShortRatio);
