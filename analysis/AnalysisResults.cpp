#include "analysis/AnalysisResults.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "analysis/CombinationNames.h"

namespace {
// Interpolates a shear, moment or deflection linearly between the places of a span for which it is known.
// At a jump, the value on the left counts.
class Interpolation {
 public:
  Interpolation() = default;
  Interpolation(const std::vector<double>& places, int first, int end, double x) {
    const auto at = std::lower_bound(places.begin() + first, places.begin() + end, x - 1e-4);
    const auto i = before_ = after_ = std::min<std::ptrdiff_t>(at - places.begin(), end - 1);
    if (i == first || places[i] == places[i - 1] || places[i] <= x) return;
    before_ = i - 1;
    part_ = (x - places[i - 1]) / (places[i] - places[i - 1]);
  }
  double Of(const std::vector<double>& values) const {
    return values[before_] + part_ * (values[after_] - values[before_]);
  }

 private:
  std::ptrdiff_t before_ = 0, after_ = 0;
  double part_ = 0;
};

Interpolation Locate(const LoadArrangement& arrangement, LoadEffect effect, int span, double x) {
  if (effect == LoadEffect::Axial || effect == LoadEffect::Reaction) return {};
  const bool deflection = effect == LoadEffect::Deflection;
  const std::vector<int>& first = deflection ? arrangement.firstPoint : arrangement.firstStation;
  return {deflection ? arrangement.point : arrangement.station, first[span], first[span + 1], x};
}

double EffectOf(const LoadCase& loadCase, LoadEffect effect, int node, const Interpolation& at) {
  switch (effect) {
    case LoadEffect::Axial: return loadCase.axialForce;
    case LoadEffect::Reaction: return loadCase.reaction[node];
    case LoadEffect::Deflection: return at.Of(loadCase.deflection);
    case LoadEffect::Shear: return at.Of(loadCase.shear);
    case LoadEffect::Moment: return at.Of(loadCase.moment);
  }
  return 0;
}
}  // namespace

bool WAnalysis::Failed() const {
  return std::any_of(errors.begin(), errors.end(), [](const AnalysisError& error) { return error.fatal; });
}

LoadFactors WAnalysis::EffectsByLoadType(int entry, LoadEffect effect, int spanOrNode, float x, bool factored) const {
  const WAnalysisResults& result = results[entry];
  const LoadArrangement& arrangement = *arrangements[result.arrangement];
  const Interpolation at = Locate(arrangement, effect, spanOrNode, x);
  LoadFactors effects{};
  for (const LoadShare& share : result.combined->shares) {
    const LoadCase& loadCase = arrangement.cases[share.loadCase];
    const double value = EffectOf(loadCase, effect, spanOrNode, at);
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

CombinationTexts& SharedTexts::Edit() {
  AddPattern();
  if (texts_.use_count() != 1) texts_ = std::make_shared<CombinationTexts>(**this);
  return *texts_;
}

void SharedTexts::WritePattern() const {
  texts_ = std::make_shared<CombinationTexts>(texts_ ? *texts_ : None);
  texts_->pattern = std::exchange(pattern_, {});
  AddToNames(" (pattern: " + texts_->pattern + ")", *texts_);
  if (!texts_->loadTypes.empty()) texts_->loadTypes += " (" + texts_->pattern + ")";
}
