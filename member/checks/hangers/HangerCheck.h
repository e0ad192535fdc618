#pragma once
#include "member/checks/DesignRun.h"
#include "member/checks/hangers/HangerCatalogue.h"

// Returns the specific gravity of the wood that holds the nails. Glulam and MSR
// lumber have it by grade. `species` and `grade` may be null: unknown wood counts as spruce-pine-fir.
float GetNailedGravity(MaterialType type, const DBSpecies* species, const DBGrade* grade);

HangerSelection FindFittingHangers(const DesignedMember& member, const Candidate& candidate, int support,
                                   const HangerCatalogue& catalogue);

// Selects a hanger from the catalogue for every support at which the member has a catalogue hanger: the one that the
// user chose or, without a choice, the first that carries the reaction and the uplift. Runs after the bearing check. If
// no hanger fits, nothing is checked, and a message says so.
bool SelectEndHangers(const DesignRun& run, const Candidate& candidate, const HangerCatalogue& catalogue,
                      MemberDesignData& results);
