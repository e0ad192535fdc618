#include "analysis/AnalysisResults.h"

#include <algorithm>
#include <cmath>

namespace {
// Linear between the places of one span; of a place that stands twice the left value.
double ValueAt(const std::vector<double>& places, const std::vector<double>& values, int first, int end, double x) {
  const auto at = std::lower_bound(places.begin() + first, places.begin() + end, x - 1e-4);
  const auto i = std::min<std::ptrdiff_t>(at - places.begin(), end - 1);
  if (i == first || places[i] == places[i - 1] || places[i] <= x) return values[i];
  const double part = (x - places[i - 1]) / (places[i] - places[i - 1]);
  return values[i - 1] + part * (values[i] - values[i - 1]);
}
}  // namespace

bool WAnalysis::Failed() const {
  return std::any_of(errors.begin(), errors.end(), [](const AnalysisError& error) { return error.fatal; });
}

LoadFactors WAnalysis::EffectsByLoadType(int entry, LoadEffect effect, int spanOrNode, float x, bool factored) const {
  const WAnalysisResults& result = results[entry];
  const LoadArrangement& arrangement = arrangements[result.arrangement];
  LoadFactors effects{};
  for (const LoadShare& share : result.shares) {
    const LoadCase& loadCase = arrangement.cases[share.loadCase];
    double value = 0;
    if (effect == LoadEffect::Axial) {
      value = loadCase.axialForce;
    } else if (effect == LoadEffect::Reaction) {
      value = loadCase.reaction[spanOrNode];
    } else if (effect == LoadEffect::Deflection) {
      const std::vector<int>& first = arrangement.firstPoint;
      value = ValueAt(arrangement.point, loadCase.deflection, first[spanOrNode], first[spanOrNode + 1], x);
    } else {
      const std::vector<int>& first = arrangement.firstStation;
      const std::vector<double>& values = effect == LoadEffect::Shear ? loadCase.shear : loadCase.moment;
      value = ValueAt(arrangement.station, values, first[spanOrNode], first[spanOrNode + 1], x);
    }
    const size_t slot = static_cast<size_t>(loadCase.slot);
    const float factor = effect == LoadEffect::Deflection ? share.serviceFactor : share.factor;
    const float whole = (effect == LoadEffect::Deflection ? result.serviceFactors : result.factors)[slot];
    if (whole != 0) effects[slot] += static_cast<float>(value * (factored ? factor : factor / whole));
  }
  return effects;
}

int WAnalysis::CriticalSupportMomentCombination(int node, MomentExtreme which) const {
  int critical = -1;
  float extreme = 0;
  for (int entry = 1; entry < combinationCount; ++entry) {
    const float moment = results[entry].supports[node].appliedMoment;
    const float size = which == MomentExtreme::Largest    ? moment
                       : which == MomentExtreme::Smallest ? -moment
                                                          : std::abs(moment);
    if (size > extreme) extreme = size, critical = entry;
  }
  return critical;
}

float WAnalysis::ExtremeSupportMoment(int node, MomentExtreme which) const {
  const int entry = CriticalSupportMomentCombination(node, which);
  return entry < 0 ? 0 : results[entry].supports[node].appliedMoment;
}

bool WAnalysis::PointLoadsAtSupports() const {
  for (const WAnalysisResults& combination : results)
    for (const WAnalysisResults::Support& support : combination.supports)
      if (std::ranges::any_of(support.pointLoads, [](float load) { return std::abs(load) > 0.001f; })) return true;
  return false;
}

bool WAnalysis::IsWindGoverned(int node) const {
  const int entry = supports[node].maximumEntry;
  if (entry < 0) return false;
  const FLAGS& flags = results[entry].flags;
  return flags.hasW && !flags.isConcPosition && !flags.hasImpact;
}
