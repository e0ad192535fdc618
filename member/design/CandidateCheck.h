#pragma once
// Checks one candidate, a section of the catalogue, for a member.
#include "member/checks/DesignRun.h"
#include "member/design/CatalogueChoices.h"
#include "member/design/WeakPlaces.h"

Candidate MakeCandidate(const DesignRun& run, const DesignRules& rules, const CatalogueChoice& choice);

// What the checks of a candidate found. `fire`: the results of the section that is left after a fire.
struct CandidateResults {
  MemberDesignData governing;
  std::optional<MemberDesignData> fire;
};

// Checks all combinations and spans. Returns true if the candidate passes. While a section is
// searched it may return at the first failure.
bool CheckMemberDesign(const DesignRun& run, const DesignRules& rules, const Candidate& candidate,
                       CandidateResults& results, WeakPlaces* weakest = nullptr);
// CheckMemberDesign in two steps: CheckBearings finds the bearing lengths, and CheckBeyondBearings makes all checks
// that depend on them. Each returns true if the checks of its step pass.
bool CheckBearings(const DesignRun& run, const DesignRules& rules, const Candidate& candidate,
                   CandidateResults& results);
bool CheckBeyondBearings(const DesignRun& run, const DesignRules& rules, const Candidate& candidate,
                         CandidateResults& results);
