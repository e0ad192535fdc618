#include "member/checks/shared/MomentPlaces.h"

#include <algorithm>
#include <cmath>

#include "member/checks/openings/Windows.h"
#include "member/checks/shared/Notches.h"

namespace {

// Returns the point with the greatest moment in each part of the span between points of zero moment.
std::vector<int> FindPeaks(const std::vector<WeightedPoint>& moments, float ownWeight) {
  std::vector<int> peaks;
  float peak = 0;
  for (int i = 0; i < std::ssize(moments); ++i) {
    const float moment = moments[i].Total(ownWeight);
    if (peaks.empty() || moment * peak < 0)
      peaks.push_back(i);
    else if (std::fabs(moment) > std::fabs(peak))
      peaks.back() = i;
    else
      continue;
    peak = moment;
  }
  return peaks;
}

}  // namespace

std::vector<MomentPlace> FindMomentPlaces(const DesignRun& run, const Candidate& candidate, int entry, int span,
                                          const MemberDesignData& results) {
  const std::vector<WeightedPoint>& moments = run.curves[entry].spans[span].moments;
  std::vector<MomentPlace> places;
  if (moments.empty()) return places;
  const int last = static_cast<int>(moments.size()) - 1;
  const std::vector<int> peaks = FindPeaks(moments, candidate.weight);
  const auto sizeAt = [&](int point) { return std::fabs(moments[point].Total(candidate.weight)); };
  const float rounding = MomentRounding * sizeAt(std::ranges::max(peaks, {}, sizeAt));
  const auto add = [&](int point, MomentLocation location) {
    if (!(sizeAt(point) > rounding)) return;
    places.push_back({moments[point], point, location});
    places.back().moment.x = PlaceBesideJump(moments, point);
  };
  places.reserve(4);
  add(0, MomentLocation::LeftEnd);
  if (run.member.changingDepth) {
    for (int inside = 1; inside < last; ++inside) add(inside, MomentLocation::Maximum);
  } else {
    for (const int inside : peaks)
      if (inside > 0 && inside < last) add(inside, MomentLocation::Maximum);
  }
  add(last, MomentLocation::RightEnd);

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
