#pragma once
#include "member/checks/DesignRun.h"

// Where a span is checked in bending.
struct MomentPlace {
  WeightedPoint moment;
  int point = 0;  // of the curve
  MomentLocation location = MomentLocation::LeftEnd;
};

// The share of the largest moment that rounding leaves at an end without moment.
inline constexpr float MomentRounding = 1e-5f;

// Both ends, the largest moment between each two places without moment, own weight included, and the inner ends of
// notches: there the moment has grown and the section is still the reduced one. The same holds at the edges of
// reinforced windows. Between supports, where wind lifts it, a flange may not be held as it is over them. Where the
// depth changes, every point.
std::vector<MomentPlace> FindMomentPlaces(const DesignRun& run, const Candidate& candidate, int entry, int span,
                                          const MemberDesignData& results);
