#pragma once
#include "member/checks/DesignRun.h"

// A place of a span where bending is checked.
struct MomentPlace {
  WeightedPoint moment;
  int point = 0;  // index in the moment curve
  MomentLocation location = MomentLocation::LeftEnd;
};

// Moments below this share of the greatest one are rounding errors.
inline constexpr float MomentRounding = 1e-5f;

// Returns the places of a span where bending is checked: both ends, the greatest moment between each two points
// of zero moment, the inner ends of notches, and the edges of reinforced web openings. Moments of both signs
// are checked, since uplift can compress a flange that is braced only over the supports. At the inner end of a
// notch, the section is still reduced, and the moment is greater than at the support. If the depth changes
// along the member, all points are checked.
std::vector<MomentPlace> FindMomentPlaces(const DesignRun& run, const Candidate& candidate, int entry, int span,
                                          const MemberDesignData& results);
