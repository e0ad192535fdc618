#pragma once
// Finds the level seats that are cut into a sloped member where it bears on its supports, and checks what they leave.
#include "member/design/CandidateCheck.h"

// Finds the length and the depth of each level seat. `passes`: true if the candidate has passed all checks without
// level seats. Then also checks whether the section above each seat is strong enough.
void FindLevelSeats(const DesignRun& run, const DesignRules& rules, const Candidate& candidate, bool passes,
                    CandidateResults& results);
