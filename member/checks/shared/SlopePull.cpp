#include "member/checks/shared/SlopePull.h"

#include <algorithm>
#include <cmath>

#include "common/units/Numerics.h"

float GetPullAlongSlope(const DesignRun& run, const Candidate& candidate, int entry, int span, const MomentPlace& at) {
  const DesignedMember& member = run.member;
  const std::vector<WeightedPoint>& shears = run.curves[entry].spans[span].shears;
  const bool besideSupport = (at.location == MomentLocation::LeftEnd && !member.IsEndSupport(span)) ||
                             (at.location == MomentLocation::RightEnd && !member.IsEndSupport(span + 1));
  const bool isWood = !candidate.Is(MaterialType::IJoist) && !candidate.Is(MaterialType::Steel);
  if (!besideSupport || !isWood || member.slopeAngle == 0 || member.service.IsVertical() || shears.empty()) return 0;
  // The shear V is perpendicular to the member. Under vertical loads, the force along the member is V x tan(slope).
  const float shear = InterpolateAt(shears, at.moment.x).Total(candidate.weight);
  return std::max(0.0f, -shear * std::tan(DegreesToRadians(member.slopeAngle)));
}
