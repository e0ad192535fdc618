#pragma once
// Curves of a designed member, own weight included. Positions are shares of its length.
#include "member/checks/DesignRun.h"
#include "member/results/GoverningDiagrams.h"

MemberDiagramData MakeDiagramData(const DesignRun& run, const Candidate& candidate, int entry,
                                  const MemberDesignData& results);
// Each curve under the combination that governs it; reactions over all of them.
GoverningDiagrams CollectGoverningDiagrams(const DesignRun& run, const Candidate& candidate,
                                           const MemberDesignData& results);
