#pragma once
// Lengths along a span that the checks of both standards use.
#include <algorithm>
#include <cmath>

#include "member/checks/DesignRun.h"

// Returns the distance between lateral supports at a place of a span. In beams these are the supports of the edge that
// is in compression under a moment of this sign, in columns those perpendicular to the plane of bending. If the user
// has set so, points of zero moment count as lateral supports, except for steel.
float GetUnbracedLength(const DesignRun& run, const Candidate& candidate, int entry, int span, float x,
                        bool positiveMoment);

// Two positions along the member.
struct Interval {
  float from = 0, to = 0;
  float Length() const { return to - from; }
};
// Returns the points of zero moment on both sides of a place, own weight included.
Interval BetweenZeroMoments(const DesignRun& run, const Candidate& candidate, int entry, int span, float x);
float GetBracingIntervalLength(const DesignRun& run, const Candidate& candidate, int entry, int span, float x);

float GetDepthAsItLies(const DesignRun& run, const Candidate& candidate);

// Returns the distance from the end of a span to the section where shear is checked: one depth of
// the member from the face of the support.
float GetShearSectionDistance(const DesignRun& run, const Candidate& candidate, const MemberDesignData& results,
                              int span, bool atEnd);

// A point load this near to the section where shear is checked acts at this section. The section and a typed position
// are rounded in different ways. In inches or mm.
inline constexpr float AtShearSection = 0.01f;

// The greatest shear near a support, and where it acts.
struct ShearNearSupport {
  float shear = 0;  // magnitude
  int point = 0;    // index in the shear curve
};
// Returns the greatest shear between a support and the section where shear is checked, which is `zone` away. Loads in
// opposite directions can make it greater than the shear at both ends of this zone. `counted`: returns which part of a
// downward point load counts, by its distance from the support. Distributed loads near the support don't count.
template <class Counted>
ShearNearSupport FindShearNearSupport(const std::vector<WeightedPoint>& shears, float weight, float zone, bool atEnd,
                                      Counted&& counted) {
  const int last = static_cast<int>(shears.size()) - 1, step = atEnd ? 1 : -1;
  const float length = shears[last].x;
  const auto getDistance = [&](const WeightedPoint& point) { return atEnd ? length - point.x : point.x; };
  const auto edge = std::ranges::partition_point(
      shears, [&](const WeightedPoint& point) { return (getDistance(point) > zone) == atEnd; });
  const int before = static_cast<int>(edge - shears.begin());
  int at = std::clamp(atEnd ? before : before - 1, 0, last);  // the innermost point of the zone
  // The shear at the edge of the zone, without the loads in the zone: the next point towards midspan is outside.
  const WeightedPoint &inside = shears[at], &outside = shears[std::clamp(at - step, 0, last)];
  const float gap = getDistance(outside) - getDistance(inside);
  float shear = inside.Total(weight);
  if (gap > 0) shear += (outside.Total(weight) - shear) * std::min(1.0f, (zone - getDistance(inside)) / gap);
  ShearNearSupport largest{std::fabs(shear), at};
  for (; atEnd ? at < last : at > 0; at += step) {
    const WeightedPoint &outer = shears[at], &inner = shears[at + step];
    if (outer.x != inner.x) continue;
    // The point load at this place, by which the shear changes; below 0 for uplift.
    const float grows = (inner.Total(weight) - outer.Total(weight)) * static_cast<float>(-step);
    shear += static_cast<float>(-step) * (grows > 0 ? grows * counted(getDistance(inner)) : grows);
    if (std::fabs(shear) > largest.shear) largest = {std::fabs(shear), at + step};
  }
  return largest;
}
