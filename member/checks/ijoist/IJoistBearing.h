#pragma once
// The bearing of I-joists, around the region's bearing check, which knows what lies under them.
#include "member/checks/DesignRun.h"

// Before it: the length that each support has to offer.
void FindIJoistBearings(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
// After it, with the lengths that the supports got.
bool CheckIJoistBearings(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
