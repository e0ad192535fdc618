#pragma once
// Lengths along a span that the checks of both standards ask for.
#include <cmath>

#include "member/checks/DesignRun.h"

// Between the lateral supports around a place of a span: of the edge in compression under a moment of that sign, of
// columns across the plane in which they bend. With the setting for it, points of zero moment count as supports.
float GetUnbracedLength(const DesignRun& run, const Candidate& candidate, int entry, int span, float x,
                        bool positiveMoment);

// Along the member.
struct Interval {
  float from = 0, to = 0;
  float Length() const { return to - from; }
};
// Between the points of zero moment around a place of a span, the own weight included.
Interval BetweenZeroMoments(const DesignRun& run, const Candidate& candidate, int entry, int span, float x);
float GetBracingIntervalLength(const DesignRun& run, const Candidate& candidate, int entry, int span, float x);

float GetDepthAsItLies(const DesignRun& run, const Candidate& candidate);

// From a span's end to the section where shear is checked: the depth of the member from the face of the support.
float GetShearSectionDistance(const DesignRun& run, const Candidate& candidate, const MemberDesignData& results,
                              int span, bool atEnd);

// Where loads oppose one another near a support, the shear between them is larger than at the support, and than at the
// section `zone` away from it where shear is checked. Of a load that presses the member onto the support `counted`
// gives the part that counts, by its distance; what is spread out there does not count.
struct ShearNearSupport {
  float shear = 0;  // magnitude
  int point = 0;    // of the curve
};
template <class Counted>
ShearNearSupport FindShearNearSupport(const std::vector<WeightedPoint>& shears, float weight, float zone, bool atEnd,
                                      Counted&& counted) {
  const int last = static_cast<int>(shears.size()) - 1, step = atEnd ? 1 : -1;
  const float length = shears[last].x;
  float shear = InterpolateAt(shears, atEnd ? length - zone : zone).Total(weight);
  int at = atEnd ? 0 : last;
  while (at != (atEnd ? last : 0) && (atEnd ? length - shears[at].x : shears[at].x) > zone) at += step;
  ShearNearSupport largest{std::fabs(shear), at};
  for (; atEnd ? at < last : at > 0; at += step) {
    const WeightedPoint &outer = shears[at], &inner = shears[at + step];
    if (outer.x != inner.x) continue;
    const float grows = (inner.Total(weight) - outer.Total(weight)) * static_cast<float>(-step);  // of a load downwards
    const float distance = atEnd ? length - inner.x : inner.x;
    shear += static_cast<float>(-step) * (grows > 0 ? grows * counted(distance) : grows);
    if (std::fabs(shear) > largest.shear) largest = {std::fabs(shear), at + step};
  }
  return largest;
}
