#pragma once
// Checks the bearing of I-joists in two steps: before and after the country's bearing check,
// which knows what the supports are made of.
#include "member/checks/DesignRun.h"

// True if the section needs web stiffeners, whatever the user chose.
bool NeedsWebStiffeners(const DBSection& section);

// True if the joist with the reinforcement `fitted` can bear on the given length,
// or on the greatest one if none is given.
bool CanBearReaction(const DesignRun& run, const Candidate& candidate, int support,
                     const IJoistResults::Support& fitted);

// Runs before the country's bearing check: finds the bearing length that each support has to offer.
void FindIJoistBearings(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
// Runs after the country's bearing check: checks the bearing lengths that the supports have.
bool CheckIJoistBearings(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
