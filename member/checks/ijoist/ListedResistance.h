#pragma once
// Factors on the resistances that makers of I-joists list for shear and reactions. They depend
// on load duration and service conditions.
#include "member/checks/csa/LoadDuration.h"

struct ListedFactor {
  float factor = 1;       // all factors on the listed value
  LoadDuration duration;  // the factor for load duration, which `factor` includes
};
// Returns the factors on a listed resistance under one combination. `effect`: Shear for the place
// `x` of a span, or Reaction for a support.
ListedFactor GetListedFactor(const DesignRun& run, const Candidate& candidate, int entry, LoadEffect effect,
                             int spanOrSupport, float x = 0);
// Returns the factors on the listed resistance at a support. Short load duration doesn't increase
// this resistance, except in some editions.
ListedFactor GetReactionFactor(const DesignRun& run, const Candidate& candidate, int entry, int support);
