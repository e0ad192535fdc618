#pragma once
// One candidate: its values for this member, and every check on it.
#include "member/checks/DesignRun.h"
#include "member/design/CatalogueChoices.h"

Candidate MakeCandidate(const DesignRun& run, const DesignRules& rules, const CatalogueChoice& choice);

// What the checks of a candidate found; `fire` holds those of its residual section.
struct CandidateResults {
  MemberDesignData governing;
  std::optional<MemberDesignData> fire;
};

// Where the last section of a search failed: the next one probably does so too.
struct WeakPlace {
  int entry = 0, span = 0;
};

// All combinations and spans. While searching it may end at the first failure.
bool CheckMemberDesign(const DesignRun& run, const DesignRules& rules, const Candidate& candidate,
                       CandidateResults& results, WeakPlace* weakest = nullptr);
