#include "member/checks/shared/MomentPlaces.h"

#include <algorithm>
#include <cmath>

#include "member/checks/openings/Windows.h"
#include "member/checks/shared/Notches.h"

namespace {

// Adds the point with the greatest moment in each part of the span between points of zero moment. Returns the greatest
// moment of all.
float AddPeaks(const std::vector<WeightedPoint>& moments, float ownWeight, std::vector<MomentPlace>& places) {
  const int count = static_cast<int>(moments.size());
  float largest = 0;
  for (int i = 0; i < count;) {
    float peak = 0;
    int at = 0;
    for (; i < count; ++i) {
      const float moment = moments[i].Total(ownWeight);
      if (moment * peak < 0) break;  // the next part begins here
      if (!(std::fabs(moment) <= std::fabs(peak))) at = i, peak = moment;
    }
    largest = std::max(largest, std::fabs(peak));
    if (at > 0 && at + 1 < count) places.push_back({moments[at], at, MomentLocation::Maximum});
  }
  return largest;
}

}  // namespace

std::vector<MomentPlace> FindMomentPlaces(const DesignRun& run, const Candidate& candidate, int entry, int span,
                                          const MemberDesignData& results) {
  const std::vector<WeightedPoint>& moments = run.curves[entry].spans[span].moments;
  std::vector<MomentPlace> places;
  if (moments.empty()) return places;
  const int last = static_cast<int>(moments.size()) - 1;
  places.reserve(8);
  places.push_back({moments[0], 0, MomentLocation::LeftEnd});
  const float rounding = MomentRounding * AddPeaks(moments, candidate.weight, places);
  if (run.member.changingDepth) {
    places.resize(1);
    for (int inside = 1; inside < last; ++inside) places.push_back({moments[inside], inside, MomentLocation::Maximum});
  }
  places.push_back({moments[last], last, MomentLocation::RightEnd});
  std::erase_if(
      places, [&](const MomentPlace& place) { return !(std::fabs(place.moment.Total(candidate.weight)) > rounding); });
  for (MomentPlace& place : places) place.moment.x = PlaceBesideJump(moments, place.point);

  const auto addAt = [&](float x, MomentLocation location) {
    const auto next = std::ranges::lower_bound(moments, x, {}, &WeightedPoint::x);
    places.push_back({InterpolateAt(moments, x), std::min(static_cast<int>(next - moments.begin()), last), location});
  };
  for (const bool atRight : {false, true}) {
    const float end = GetNotchEnd(run, results, span, atRight), length = run.member.spans[span].length;
    if (end <= 0 || end >= length || run.member.supports[span + atRight].notch.tapered) continue;
    addAt(atRight ? length - end : end, atRight ? MomentLocation::RightEnd : MomentLocation::LeftEnd);
  }
  for (const float edge : GetWindowEdges(run, span)) addAt(edge, MomentLocation::FirstOpeningEdge);
  return places;
}
