#include "member/checks/DesignCurves.h"

#include <algorithm>
#include <utility>

#include "common/units/Units.h"
#include "member/checks/CurveReactions.h"

namespace {

// Returns 1 in place of a dead load factor of 0: a member without dead loads still has its own weight.
float OrOne(float factor) {
  return factor > 0 ? factor : 1;
}
float DeadFactorOf(const WAnalysisResults& entry) {
  return OrOne(entry.factors[static_cast<size_t>(FactorSlot::D)]);
}

// Reads a curve at ascending positions. Beyond its ends, the curve keeps the value of its first or last point.
template <class Point>
class CurveReader {
 public:
  explicit CurveReader(const std::vector<Point>& curve)
      : first_(curve.data()), end_(first_ + curve.size()), next_(first_) {}
  float At(float x) {
    if (first_ == end_) return 0;
    while (next_ != end_ && next_->x < x) ++next_;
    if (next_ == first_) return first_->value;
    if (next_ == end_) return end_[-1].value;
    if (next_->x == x) return next_->value;  // mostly, since both curves have the same points
    const Point &a = next_[-1], &b = next_[0];
    return a.value + (b.value - a.value) * (x - a.x) / (b.x - a.x);
  }

 private:
  const Point *first_, *end_, *next_;
};

template <class Point>
std::vector<WeightedPoint> AddOwnWeight(const std::vector<Point>& loads, const std::vector<Point>& ownWeight,
                                        float factor) {
  std::vector<WeightedPoint> curve(loads.size());
  CurveReader reader(ownWeight);
  for (size_t i = 0; i < loads.size(); ++i) curve[i] = {loads[i].x, loads[i].value, factor * reader.At(loads[i].x)};
  return curve;
}

struct LoadTerms {
  bool live, permanent;
};

// Returns whether loads of a slot count as live, as permanent or as both, as live storage does. Ds is live storage in
// the US and soil in Canada. Ls is roof live load in the US and live storage in Canada.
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

// The deflections of a span under the service loads of one combination.
struct DeflectionParts {
  std::vector<float> live, permanent, occupancy;

  void Collect(const WAnalysis& analysis, const WAnalysisResults& entry, const std::vector<CurvePoint>& total,
               size_t span) {
    live.resize(total.size());
    for (size_t i = 0; i < total.size(); ++i) live[i] = total[i].value;
    permanent.assign(live.size(), 0);
    occupancy.assign(live.size(), 0);
    if (entry.arrangement >= std::ssize(analysis.arrangements)) return;
    const LoadArrangement& arrangement = *analysis.arrangements[entry.arrangement];
    for (const LoadShare& share : entry.combined->shares) {
      if (share.serviceFactor == 0) continue;
      const LoadCase& loads = arrangement.cases[share.loadCase];
      const double* deflections = loads.deflection.data() + arrangement.firstPoint[span];
      const LoadTerms terms = TermsOf(loads.slot);
      if (!terms.live) AddScaled(live, deflections, -share.serviceFactor);
      if (terms.permanent) AddScaled(permanent, deflections, share.serviceFactor);
      if (loads.slot == FactorSlot::L) AddScaled(occupancy, deflections, share.serviceFactor);
    }
  }
};

// Returns the deflections at all points of a span. `parts`: memory that all calls use. Not inlined, since `parts`
// belongs to the thread: its address would be looked up at each point.
[[gnu::noinline]] std::vector<WeightedDeflection> CollectDeflections(const WAnalysis& analysis,
                                                                     const WAnalysisResults& entry,
                                                                     const std::vector<CurvePoint>& total, size_t span,
                                                                     DeflectionParts& parts) {
  if (entry.noDeflection && !entry.isFire) return {};
  parts.Collect(analysis, entry, total, span);
  const std::vector<CurvePoint>& ownWeight = analysis.OwnWeightFor(entry).spans[span].deflections;
  const float factor = OrOne(entry.deadFactor) / OrOne(analysis.results[0].deadFactor);
  std::vector<WeightedDeflection> points(total.size());
  for (size_t i = 0; i < points.size(); ++i)
    points[i] = {.x = total[i].x,
                 .total = total[i].value,
                 .live = parts.live[i],
                 .permanent = parts.permanent[i],
                 .occupancy = parts.occupancy[i],
                 .ownWeight = i < ownWeight.size() ? factor * ownWeight[i].value : 0,
                 .stiffness = analysis.spanStiffness[span][i]};
  return points;
}

}  // namespace

void AddScaled(std::span<float> sum, const double* __restrict from, float factor) {
  float* __restrict to = sum.data();
  const size_t count = sum.size(), inFours = count / 4 * 4;  // the compiler adds up four values at a time
  for (size_t i = 0; i < inFours; ++i) to[i] += factor * static_cast<float>(from[i]);
  for (size_t i = inFours; i < count; ++i) to[i] += factor * static_cast<float>(from[i]);
}

void FindResults(const AnalysedCombination& from, size_t span, std::vector<SpanCurves>& spans) {
  const WAnalysis& analysis = *from.analysis;
  const WAnalysisResults &entry = analysis.results[from.entry], &ownWeight = analysis.OwnWeightFor(entry);
  const float factor = DeadFactorOf(entry) / DeadFactorOf(ownWeight);
  // Curves are read thousands of times in a search, so all calls use the same memory for what they don't return.
  thread_local std::vector<SpanResults> buffer;
  thread_local DeflectionParts parts;
  const SpanResults &found = entry.spans.ReadOnce(span, buffer), &ofWeight = ownWeight.spans[span];
  spans.resize(ownWeight.spans.size());
  spans[span] = {AddOwnWeight(found.moments, ofWeight.moments, factor),
                 AddOwnWeight(found.shear, ofWeight.shear, factor),
                 CollectDeflections(analysis, entry, found.deflections, span, parts)};
}

DesignCurves CollectDesignCurves(const WAnalysis& analysis) {
  DesignCurves curves;
  AddDesignCurves(analysis, curves);
  return curves;
}

void AddDesignCurves(const WAnalysis& analysis, DesignCurves& curves) {
  const size_t known = curves.size();
  curves.resize(analysis.results.size());
  for (size_t i = known; i < curves.size(); ++i) {
    const WAnalysisResults &entry = analysis.results[i], &ownWeight = analysis.OwnWeightFor(entry);
    const float factor = DeadFactorOf(entry) / DeadFactorOf(ownWeight);
    curves[i].deadFactor = DeadFactorOf(entry);
    curves[i].axialForce = {0, entry.axialForce, factor * ownWeight.axialForce};
    curves[i].spans = AnalysedCombination{&analysis, static_cast<int>(i)};
  }
  CollectReactions(analysis, curves, known);
}

void CollectReactions(const WAnalysis& analysis, DesignCurves& curves, size_t first) {
  for (size_t i = first; i < curves.size(); ++i) {
    const WAnalysisResults &entry = analysis.results[i], &ownWeight = analysis.OwnWeightFor(entry);
    const float factor = DeadFactorOf(entry) / DeadFactorOf(ownWeight);
    curves[i].reactions.resize(entry.supports.size());
    for (size_t support = 0; support < entry.supports.size(); ++support) {
      const WAnalysisResults::Support &loads = entry.supports[support], &own = ownWeight.supports[support];
      curves[i].reactions[support] = {0, loads.reaction + loads.uplift, factor * (own.reaction + own.uplift)};
    }
    curves[i].reactionsByTerm.clear();
  }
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
