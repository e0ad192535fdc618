#include "member/checks/DesignCurves.h"

#include <algorithm>

#include "common/units/Units.h"

namespace {

float FactorOn(const LoadFactors& factors, FactorSlot slot) {
  return factors[static_cast<size_t>(slot)];
}
// A member without dead loads still has its own weight.
float OrOne(float factor) {
  return factor > 0 ? factor : 1;
}

// Reads a curve at ascending positions, held at its ends.
template <class Point>
class CurveReader {
 public:
  explicit CurveReader(const std::vector<Point>& curve) : curve_(curve) {}
  float At(float x) {
    if (curve_.empty()) return 0;
    while (next_ < curve_.size() && curve_[next_].x < x) ++next_;
    if (next_ == 0) return curve_.front().value;
    if (next_ == curve_.size()) return curve_.back().value;
    const Point &a = curve_[next_ - 1], &b = curve_[next_];
    return a.value + (b.value - a.value) * (x - a.x) / (b.x - a.x);
  }

 private:
  const std::vector<Point>& curve_;
  size_t next_ = 0;
};

template <class Point>
std::vector<WeightedPoint> AddOwnWeight(const std::vector<Point>& loads, const std::vector<Point>& ownWeight,
                                        float factor) {
  std::vector<WeightedPoint> curve;
  curve.reserve(loads.size());
  CurveReader reader(ownWeight);
  for (const Point& point : loads) curve.push_back({point.x, point.value, factor * reader.At(point.x)});
  return curve;
}

struct LoadTerms {
  bool live, permanent;
};

// Storage is live load that stays. In the US its place holds the roof live load, and it stands where Canada has soil.
LoadTerms TermsOf(FactorSlot slot) {
  const bool canada = IsCanada();
  switch (slot) {
    case FactorSlot::D: return {false, true};
    case FactorSlot::Ds: return {!canada, true};
    case FactorSlot::H: return {!canada, canada};
    case FactorSlot::Ls: return {true, canada};
    default: return {true, false};
  }
}

// Service deflections of the loads at the deflection points of the span.
void AddDeflections(const WAnalysis& analysis, const WAnalysisResults& entry, int span,
                    std::vector<WeightedDeflection>& points) {
  if (entry.arrangement >= std::ssize(analysis.arrangements)) return;
  const LoadArrangement& arrangement = analysis.arrangements[entry.arrangement];
  for (const LoadShare& share : entry.shares) {
    const LoadCase& loads = arrangement.cases[share.loadCase];
    if (share.serviceFactor == 0) continue;
    const LoadTerms terms = TermsOf(loads.slot);
    for (size_t i = 0; i < points.size(); ++i) {
      const float value = share.serviceFactor * static_cast<float>(loads.deflection[arrangement.firstPoint[span] + i]);
      if (!terms.live) points[i].live -= value;
      if (terms.permanent) points[i].permanent += value;
      if (loads.slot == FactorSlot::L) points[i].occupancy += value;
    }
  }
}

std::vector<WeightedDeflection> CollectDeflections(const WAnalysis& analysis, const WAnalysisResults& entry, int span) {
  const std::vector<CurvePoint>& total = entry.spans[span].deflections;
  const std::vector<CurvePoint>& ownWeight = analysis.results[0].spans[span].deflections;
  const float factor = OrOne(entry.deadFactor) / OrOne(analysis.results[0].deadFactor);
  std::vector<WeightedDeflection> points(total.size());
  for (size_t i = 0; i < points.size(); ++i) {
    points[i].x = total[i].x;
    points[i].total = points[i].live = total[i].value;
    if (i < ownWeight.size()) points[i].ownWeight = factor * ownWeight[i].value;
    points[i].stiffness = analysis.spanStiffness[span][i];
  }
  AddDeflections(analysis, entry, span, points);
  return points;
}

}  // namespace

DesignCurves CollectDesignCurves(const WAnalysis& analysis) {
  DesignCurves curves(analysis.results.size());
  if (analysis.results.empty()) return curves;
  const WAnalysisResults& ownWeight = analysis.results[0];
  for (size_t i = 0; i < curves.size(); ++i) {
    const WAnalysisResults& entry = analysis.results[i];
    const float factor =
        OrOne(FactorOn(entry.factors, FactorSlot::D)) / OrOne(FactorOn(ownWeight.factors, FactorSlot::D));
    curves[i].deadFactor = OrOne(FactorOn(entry.factors, FactorSlot::D));
    curves[i].axialForce = {0, entry.axialForce, factor * ownWeight.axialForce};
    for (size_t support = 0; support < entry.supports.size(); ++support) {
      const WAnalysisResults::Support &loads = entry.supports[support], &own = ownWeight.supports[support];
      curves[i].reactions.push_back({0, loads.reaction + loads.uplift, factor * (own.reaction + own.uplift)});
    }
    curves[i].spans.resize(entry.spans.size());
    for (size_t span = 0; span < entry.spans.size(); ++span) {
      curves[i].spans[span] = {AddOwnWeight(entry.spans[span].moments, ownWeight.spans[span].moments, factor),
                               AddOwnWeight(entry.spans[span].shear, ownWeight.spans[span].shear, factor),
                               CollectDeflections(analysis, entry, static_cast<int>(span))};
    }
  }
  return curves;
}

float PlaceBesideJump(const std::vector<WeightedPoint>& curve, int point) {
  constexpr float beside = 0.02f;
  const float x = curve[point].x;
  if (point > 0 && curve[point - 1].x == x) return x + beside;
  return point + 1 < std::ssize(curve) && curve[point + 1].x == x ? x - beside : x;
}

WeightedPoint InterpolateAt(const std::vector<WeightedPoint>& curve, float x) {
  if (curve.empty()) return {x, 0, 0};
  const auto next =
      std::lower_bound(curve.begin(), curve.end(), x, [](const WeightedPoint& p, float at) { return p.x < at; });
  if (next == curve.begin()) return {x, curve.front().loads, curve.front().ownWeight};
  if (next == curve.end()) return {x, curve.back().loads, curve.back().ownWeight};
  const WeightedPoint &a = next[-1], &b = next[0];
  const float part = (x - a.x) / (b.x - a.x);
  return {x, a.loads + part * (b.loads - a.loads), a.ownWeight + part * (b.ownWeight - a.ownWeight)};
}
