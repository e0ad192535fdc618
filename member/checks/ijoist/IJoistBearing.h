#pragma once
// The bearing of I-joists, around the region's bearing check, which knows what lies under them.
#include "member/checks/DesignRun.h"

// Whatever the user chose.
bool NeedsWebStiffeners(const DBSection& section);

// Whether the joist with that reinforcement bears on the given length, or else on the greatest.
bool CanBearReaction(const DesignRun& run, const Candidate& candidate, int support,
                     const IJoistResults::Support& fitted);

// Before it: the length that each support has to offer.
void FindIJoistBearings(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
// After it, with the lengths that the supports got.
bool CheckIJoistBearings(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
