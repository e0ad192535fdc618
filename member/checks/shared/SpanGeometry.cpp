#include "member/checks/shared/SpanGeometry.h"

#include <algorithm>
#include <cmath>

#include "common/units/UnitConversion.h"

namespace {

constexpr float Braced = 0.001f;

struct Interval {
  float from = 0, to = 0;
  float Length() const { return to - from; }
};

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

// To the points of zero moment on either side of a place. A moment at the end of a span, as that of an eccentric load
// on a column, bends this span, also where the list has a zero at the same place.
void NarrowToZeroMoments(const DesignRun& run, int entry, int span, float x, Interval& interval) {
  const DesignSpan& own = run.member.spans[span];
  const float inside = std::min(ToInternalLength(2, Metric, Scale::Millimetre), own.length / 2);
  const float position = own.start + std::clamp(x, inside, own.length - inside);
  for (float point : run.Combination(entry).zeroMoments) {
    if (point <= position)
      interval.from = std::max(interval.from, point);
    else
      interval.to = std::min(interval.to, point);
  }
}

// `spacing` as in LateralSupports.
float LengthBetweenSupports(const DesignRun& run, int entry, int span, float x, float spacing) {
  if (spacing >= 0 && spacing <= Braced) return 0;
  Interval interval = BetweenBracingSupports(run.member, span);
  if (run.gravity.LuZeroMoment) NarrowToZeroMoments(run, entry, span, x, interval);
  return spacing < 0 ? interval.Length() : std::min(spacing, interval.Length());
}

}  // namespace

float GetUnbracedLength(const DesignRun& run, int entry, int span, float x, bool positiveMoment) {
  const LateralSupports& lateral = run.member.lateral;
  const ServiceConditions& service = run.member.service;
  float spacing = positiveMoment ? lateral.top : lateral.bottom;
  if (spacing > 0) spacing /= run.member.slopeCosine;  // it is entered in plan
  if (service.IsVertical()) spacing = service.bendsAboutWeakAxis ? lateral.depth : lateral.width;
  return LengthBetweenSupports(run, entry, span, x, spacing);
}

float GetBracingIntervalLength(const DesignRun& run, int entry, int span, float x) {
  Interval interval{0, run.member.Length()};
  NarrowToZeroMoments(run, entry, span, x, interval);
  return interval.Length();
}

float GetShearSectionDistance(const DesignRun& run, const Candidate& candidate, const MemberDesignData& results,
                              int span, bool atEnd) {
  if (candidate.Is(MaterialType::Steel)) return 0;
  const DBSection& section = candidate.section;
  const ServiceConditions& service = run.member.service;
  float depth = section.d;
  if (std::fabs(service.orientationAngle - 90) < 0.001f)
    depth = section.b;
  else if (IsUSA() && service.IsTurned())
    depth = std::min(section.b, section.d);
  else if (IsCanada() && service.bendsAboutWeakAxis)
    depth = candidate.PlyWidth();

  const size_t support = span + (atEnd ? 1 : 0);
  const float bearing = support < results.bearing.supports.size() && results.bearing.supports[support].length > 0
                            ? results.bearing.supports[support].length
                            : run.member.supports[support].bearingLength;
  const DesignSpan& length = run.member.spans[span];
  const float limit = length.IsCantilever() ? length.length : length.length / 2;
  const float notch = run.member.supports[support].HasNotch() ? run.member.supports[support].notch.depth : 0;
  return std::clamp(depth + bearing / 2 - notch, 0.0f, limit);
}
