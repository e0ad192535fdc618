#pragma once
#include "member/checks/csa/AdjustedValues.h"

// Computes the factors of the wood on which the member bears.
void CSAPrepareSupports(DesignRun& run);

// O86 6.5.6: checks the member in compression perpendicular to its grain, the wood below it, and the effect of
// loads on top of the member near a support.
bool CSACheckBearing(const DesignRun& run, const Candidate& candidate, MemberDesignData& results,
                     const BearingScope& scope = {});

// Returns the mean length of two bearings on opposite faces. The longer one counts as at most twice the shorter one.
float CSAOppositeBearingLength(float below, float above);
