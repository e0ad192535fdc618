#pragma once
// What the load does to the resistances that the maker of an I-joist lists for shear and for reactions.
#include "member/checks/csa/LoadDuration.h"

struct ListedFactor {
  float factor = 1;       // on the listed value
  LoadDuration duration;  // its part in that
};
// `effect`: Shear at a place of a span, or Reaction of a support.
ListedFactor GetListedFactor(const DesignRun& run, const Candidate& candidate, int entry, LoadEffect effect,
                             int spanOrSupport, float x = 0);
// Reactions gain nothing from short loads, but in the editions that say so.
ListedFactor GetReactionFactor(const DesignRun& run, const Candidate& candidate, int entry, int support);
