#include "member/checks/shared/SpanGeometry.h"

#include <algorithm>
#include <cmath>

#include "common/units/UnitConversion.h"

namespace {

constexpr float Braced = 0.001f;

Interval BetweenBracingSupports(const DesignedMember& member, int span) {
  if (member.service.IsVertical()) {
    const DesignSpan& all = member.spans[span];
    return {all.start, all.start + all.length};
  }
  Interval interval{0, member.Length()};
  for (size_t i = 0; i < member.supports.size(); ++i) {
    const DesignSupport& support = member.supports[i];
    if (!support.bracesMember) continue;
    if (static_cast<int>(i) <= span)
      interval.from = std::max(interval.from, support.location);
    else
      interval.to = std::min(interval.to, support.location);
  }
  return interval;
}

// Returns the nearest point of zero moment on one side, or the end of the member. `before`: the moment at `x`.
float FindZeroMoment(const DesignRun& run, const Candidate& candidate, int entry, int span, float x, float before,
                     bool toRight) {
  constexpr float nothing = 0.001f;
  const auto& spans = run.curves[entry].spans;
  const int step = toRight ? 1 : -1;
  float from = run.member.spans[span].start + x;
  // The first point beyond `x`, then the first one of each further span.
  const std::vector<WeightedPoint>& own = spans[span].moments;
  const auto beyond = toRight ? std::ranges::upper_bound(own, x, {}, &WeightedPoint::x)
                              : std::ranges::lower_bound(own, x, {}, &WeightedPoint::x);
  int i = static_cast<int>(beyond - own.begin()) - !toRight;
  for (int s = span; s >= 0 && s < std::ssize(run.member.spans); s += step) {
    const std::vector<WeightedPoint>& moments = spans[s].moments;
    const int count = static_cast<int>(moments.size());
    if (s != span) i = toRight ? 0 : count - 1;
    for (; i >= 0 && i < count; i += step) {
      const float at = run.member.spans[s].start + moments[i].x, moment = moments[i].Total(candidate.weight);
      if (std::fabs(moment) < nothing) return at;
      if (before * moment < 0) return from + (at - from) * before / (before - moment);
      before = moment;
      from = at;
    }
  }
  return toRight ? run.member.Length() : 0;
}

// Returns the distance between lateral supports at a place of a span. `spacing`: 0 means continuously braced, below 0
// supported only at the ends; see LateralSupports.
float LengthBetweenSupports(const DesignRun& run, const Candidate& candidate, int entry, int span, float x,
                            float spacing) {
  if (spacing >= 0 && spacing <= Braced) return 0;
  Interval interval = BetweenBracingSupports(run.member, span);
  // Steel beams also buckle across points of zero moment, since these don't hold the flanges.
  if (run.gravity.LuZeroMoment && !candidate.Is(MaterialType::Steel)) {
    const Interval bent = BetweenZeroMoments(run, candidate, entry, span, x);
    interval = {std::max(interval.from, bent.from), std::min(interval.to, bent.to)};
  }
  return spacing < 0 ? interval.Length() : std::min(spacing, interval.Length());
}

}  // namespace

// Returns the points of zero moment on both sides of `x`. The search starts slightly inside the span, so that it also
// finds the moment of a load at the very end, such as an eccentric load on a column.
Interval BetweenZeroMoments(const DesignRun& run, const Candidate& candidate, int entry, int span, float x) {
  const float length = run.member.spans[span].length;
  const float inside = std::min(ToInternalLength(2, Metric, Scale::Millimetre), length / 2);
  const auto momentAt = [&](float at) {
    return InterpolateAt(run.curves[entry].spans[span].moments, at).Total(candidate.weight);
  };
  float place = std::clamp(x, inside, length - inside), moment = momentAt(place);
  if (place != x)
    if (const float atStart = momentAt(x); moment * atStart < 0) {  // the moment changes its sign before `place`
      place = x;
      moment = atStart;
    }
  return {FindZeroMoment(run, candidate, entry, span, place, moment, false),
          FindZeroMoment(run, candidate, entry, span, place, moment, true)};
}

float GetUnbracedLength(const DesignRun& run, const Candidate& candidate, int entry, int span, float x,
                        bool positiveMoment) {
  const LateralSupports& lateral = run.member.lateral;
  const ServiceConditions& service = run.member.service;
  float spacing = positiveMoment ? lateral.top : lateral.bottom;
  if (spacing > 0) spacing /= run.member.slopeCosine;  // entered as a horizontal distance
  if (service.IsVertical()) spacing = service.bendsAboutWeakAxis ? lateral.depth : lateral.width;
  return LengthBetweenSupports(run, candidate, entry, span, x, spacing);
}

float GetBracingIntervalLength(const DesignRun& run, const Candidate& candidate, int entry, int span, float x) {
  return BetweenZeroMoments(run, candidate, entry, span, x).Length();
}

float GetDepthAsItLies(const DesignRun& run, const Candidate& candidate) {
  const DBSection& section = candidate.section;
  const ServiceConditions& service = run.member.service;
  if (std::fabs(service.orientationAngle - 90) < 0.001f) return section.b;
  if (IsUSA() && service.IsTurned()) return std::min(section.b, section.d);
  if (IsCanada() && service.bendsAboutWeakAxis) return candidate.PlyWidth();
  return section.d;
}

float GetShearSectionDistance(const DesignRun& run, const Candidate& candidate, const MemberDesignData& results,
                              int span, bool atEnd) {
  if (candidate.Is(MaterialType::Steel)) return 0;
  const size_t support = span + (atEnd ? 1 : 0);
  const float bearing = support < results.bearing.supports.size() && results.bearing.supports[support].length > 0
                            ? results.bearing.supports[support].length
                            : run.member.supports[support].bearingLength;
  const DesignSpan& length = run.member.spans[span];
  const float limit = length.IsCantilever() ? length.length : length.length / 2;
  const float notch = run.member.supports[support].HasNotch() ? run.member.supports[support].notch.depth : 0;
  return std::clamp(GetDepthAsItLies(run, candidate) + bearing / 2 - notch, 0.0f, limit);
}
