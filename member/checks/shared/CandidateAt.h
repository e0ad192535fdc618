#pragma once
// The candidate at one place of the member. For tapered or pitched joists this is a copy with the section at
// that place, for others the candidate itself.
#include "member/checks/DesignRun.h"

class CandidateAt {
 public:
  CandidateAt(const DesignedMember& member, const Candidate& candidate, float position);
  CandidateAt(const DesignedMember& member, const Candidate& candidate, int span, float x)
      : CandidateAt(member, candidate, member.spans[span].start + x) {}

  const Candidate& operator*() const { return local_ ? *local_ : whole_; }
  const Candidate* operator->() const { return &**this; }

 private:
  const Candidate& whole_;
  std::optional<Candidate> local_;
};

// Call this after the checks: lists the section values of a tapered or pitched joist at the places that govern.
void RecordGoverningSections(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
