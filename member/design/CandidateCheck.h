#pragma once
// One candidate: its values for this member, and every check on it.
#include "member/checks/DesignRun.h"
#include "member/design/CatalogueChoices.h"
#include "member/design/WeakPlaces.h"

Candidate MakeCandidate(const DesignRun& run, const DesignRules& rules, const CatalogueChoice& choice);

// What the checks of a candidate found; `fire` holds those of its residual section.
struct CandidateResults {
  MemberDesignData governing;
  std::optional<MemberDesignData> fire;
};

// All combinations and spans. While searching it may end at the first failure.
bool CheckMemberDesign(const DesignRun& run, const DesignRules& rules, const Candidate& candidate,
                       CandidateResults& results, WeakPlaces* weakest = nullptr);
// The same in two steps, each with its own verdict.
bool CheckBearings(const DesignRun& run, const DesignRules& rules, const Candidate& candidate,
                   CandidateResults& results);
bool CheckBeyondBearings(const DesignRun& run, const DesignRules& rules, const Candidate& candidate,
                         CandidateResults& results);
