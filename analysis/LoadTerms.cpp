#include "analysis/LoadTerms.h"

#include <algorithm>
#include <cmath>

TermShares GetTermShares(FactorSlot slot, PrincipalLoad principal) {
  switch (slot) {
    case FactorSlot::L: return {principal == PrincipalLoad::Snow ? 0.5f : 1, 0};
    case FactorSlot::S: return {principal == PrincipalLoad::Live ? 0.5f : 1, 0};
    case FactorSlot::D:
    case FactorSlot::Ds:
    case FactorSlot::H:
    case FactorSlot::Ls: return {0, 1};  // all of the load is long-term, whichever load leads
    default: return {};
  }
}

float CSALongTermDurationFactor(float longShortRatio) {
  return std::max(0.65f, 1 - std::log10(longShortRatio) / 2);
}
