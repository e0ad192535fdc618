#pragma once
#include "member/checks/csa/AdjustedValues.h"

// The wood that a member bears on gets its factors.
void CSAPrepareSupports(DesignRun& run);

// O86 6.5.6: the member across its grain, the wood under it, and loads on top of the member near a support.
bool CSACheckBearing(const DesignRun& run, const Candidate& candidate, MemberDesignData& results,
                     const BearingScope& scope = {});

// The mean length of two bearings on opposite faces, of which the longer one counts as twice the other at most.
float CSAOppositeBearingLength(float below, float above);
