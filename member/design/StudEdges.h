#pragma once
// Finds out whether a stud or a post passes only because both of its edges are kept from buckling sideways.
#include "member/checks/DesignRun.h"

// True if the candidate is a stud or a post that passes, but would fail if boards, sheathing or girts held only one of
// its edges, and wind compressed the other one. `found`: its results with both edges held. TQR 3.3.3, O86 6.5.3.2.
bool FailsWithFreeEdge(const DesignRun& run, const Candidate& candidate, const MemberDesignData& found);
