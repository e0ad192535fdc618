#include "member/checks/ijoist/reinforcement/ReinforcedCurves.h"

#include <algorithm>
#include <cmath>

#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"
#include "member/checks/ijoist/JoistUnits.h"

namespace {

using Fitted = IJoistResults::Support;

// The reinforcement at both ends of a span.
struct ReinforcedSpan {
  ReinforcedSpan(const DesignRun& run, const MemberDesignData& results, int span)
      : ends{&results.iJoist.supports[span], &results.iJoist.supports[span + 1]}, geometry(run.member.spans[span]) {}

  const std::array<const Fitted*, 2> ends;
  const DesignSpan& geometry;

  float Reach(bool atRight) const { return ends[atRight]->reach[!atRight]; }
  float Distance(bool atRight, float x) const { return atRight ? geometry.length - x : x; }

  // Returns the part of a force that the joist itself carries at a place; 1 where it isn't reinforced.
  float Share(float x, float own, float Fitted::*added) const {
    float share = 1;
    for (const bool atRight : {false, true})
      if (ends[atRight]->*added > 0 && Distance(atRight, x) <= Reach(atRight) + DefaultTolerance)
        share = std::min(share, own / (own + ends[atRight]->*added));
    return share;
  }
};

// Reduces a curve to the part of the force that the joist itself carries. Just beyond the reinforcement the
// joist carries the whole force, but the curve may have no point there. So the next point that is checked
// gets the force at the end of the reinforcement, if that force is larger. `unchecked`: distance from the
// support within which no point is checked.
void ShareCurve(const ReinforcedSpan& span, float own, float Fitted::*added, float unchecked, float weight,
                std::vector<WeightedPoint>& curve) {
  const std::vector<WeightedPoint> whole = curve;
  for (const bool atRight : {false, true}) {
    if (!(span.ends[atRight]->*added > 0)) continue;
    const float beyond = span.Reach(atRight) + Millimetres(1);  // a load may stand where the reinforcement ends
    const WeightedPoint end = InterpolateAt(whole, span.Distance(atRight, beyond));
    const float from = std::max(beyond, unchecked + DefaultTolerance);
    for (size_t i = 0; i < curve.size(); ++i) {
      WeightedPoint& next = curve[atRight ? curve.size() - 1 - i : i];
      if (span.Distance(atRight, next.x) <= from) continue;
      if (std::fabs(end.Total(weight)) > std::fabs(next.Total(weight))) next = {next.x, end.loads, end.ownWeight};
      break;
    }
  }
  for (WeightedPoint& point : curve) {
    const float share = span.Share(point.x, own, added);
    point = {point.x, point.loads * share, point.ownWeight * share};
  }
}

// Reduces the deflections of a cantilever that is stiffened by reinforcement. Only the part from the bending of the
// cantilever itself decreases, not the part from the rotation of the joist at the support.
void StiffenCantilever(const ReinforcedSpan& span, const Candidate& candidate,
                       std::vector<WeightedDeflection>& points) {
  const bool heldAtRight = span.geometry.freeStart;
  const float added = span.ends[heldAtRight]->addedStiffness;
  if (!span.geometry.IsCantilever() || !(added > 0) || points.empty()) return;
  const auto distance = [&](const WeightedDeflection& point) {
    const float from = span.Distance(heldAtRight, point.x);
    return from > span.geometry.length / 100 ? from : INFINITY;
  };
  const WeightedDeflection nearest = std::ranges::min(points, {}, distance);
  const float EI = candidate.section.EI * candidate.compositeGain;
  using W = WeightedDeflection;
  for (W& point : points)
    for (float W::*kind : {&W::total, &W::live, &W::permanent, &W::occupancy, &W::ownWeight}) {
      const float turned = nearest.*kind * span.Distance(heldAtRight, point.x) / distance(nearest);
      point.*kind = std::lerp(turned, point.*kind, EI / (EI + added));
    }
}

}  // namespace

std::optional<DesignCurves> GetCurvesOfReinforcedJoist(const DesignRun& run, const Candidate& candidate,
                                                       const MemberDesignData& results) {
  const auto isReinforced = [](const Fitted& each) { return each.reinforcement != ReinforcementKind::None; };
  if (std::ranges::none_of(results.iJoist.supports, isReinforced)) return {};
  const DBSection& section = candidate.section;
  DesignCurves curves = run.curves;
  for (int i = 0; i < std::ssize(run.member.spans); ++i) {
    const ReinforcedSpan span(run, results, i);
    for (CombinationCurves& combination : curves) {
      SpanCurves& effects = combination.spans[i];
      ShareCurve(span, section.Vr, &Fitted::addedShear, 1.5f * section.d, candidate.weight, effects.shears);
      ShareCurve(span, section.Mr, &Fitted::addedMoment, 0, candidate.weight, effects.moments);
      StiffenCantilever(span, candidate, effects.deflections);
    }
  }
  return curves;
}

std::vector<WeightedDeflection> GetDeflectionsOfReinforcedJoist(const DesignRun& run, const Candidate& candidate,
                                                                const MemberDesignData& results, int entry, int span) {
  std::vector<WeightedDeflection> points = run.curves[entry].spans[span].deflections;
  if (!results.iJoist.supports.empty()) StiffenCantilever({run, results, span}, candidate, points);
  return points;
}

void RecordWholeForces(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  if (ShearResults& shear = results.shear; shear.entry >= 0) {
    const std::vector<WeightedPoint>& shears = run.curves[shear.entry].spans[shear.span].shears;
    const float share = ReinforcedSpan(run, results, shear.span)
                            .Share(shears[shear.point].x, candidate.section.Vr, &Fitted::addedShear);
    shear.force /= share;
    shear.resistance /= share;
    shear.stress /= share;
    const bool atLeft = shear.point * 2 < std::ssize(shears);
    shear.supportForce = std::fabs((atLeft ? shears.front() : shears.back()).Total(candidate.weight));
  }
  for (BendingResults::Sign& sign : results.bending.sign) {
    if (sign.entry < 0) continue;
    const float x = run.curves[sign.entry].spans[sign.span].moments[sign.point].x;
    const float share = ReinforcedSpan(run, results, sign.span).Share(x, candidate.section.Mr, &Fitted::addedMoment);
    for (float* moment : {&sign.moment, &sign.selfWeightMoment, &sign.resistance, &sign.resistanceWithoutKD})
      *moment /= share;
  }
}
