#pragma once
// Makes the curves of a designed member for its diagrams, including its own
// weight. Positions are fractions of its length.
#include "member/checks/DesignRun.h"
#include "member/results/GoverningDiagrams.h"

MemberDiagramData MakeDiagramData(const DesignRun& run, const Candidate& candidate, int entry,
                                  const MemberDesignData& results);
// Returns each curve for the combination that governs it, and the reactions of all combinations.
GoverningDiagrams CollectGoverningDiagrams(const DesignRun& run, const Candidate& candidate,
                                           const MemberDesignData& results);
