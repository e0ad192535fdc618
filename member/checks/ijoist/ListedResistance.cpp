#include "member/checks/ijoist/ListedResistance.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/units/Units.h"
#include "member/checks/csa/AdjustedValues.h"
#include "member/checks/tqr/AdjustedValues.h"

ListedFactor GetListedFactor(const DesignRun& run, const Candidate& candidate, int entry, LoadEffect effect,
                             int spanOrSupport, float x) {
  if (IsUSA()) {
    const TQRCase design(run, candidate, entry);
    return {design.AdjustProduct(TQRValue::Shear), {design.combination.durationFactor}};
  }
  const CombinationCurves& curves = run.curves[entry];
  const WeightedPoint point = effect == LoadEffect::Reaction ? curves.reactions[spanOrSupport]
                                                             : InterpolateAt(curves.spans[spanOrSupport].shears, x);
  const float ownWeight = point.ownWeight * candidate.weight / curves.deadFactor;
  const LoadDuration duration = CSALoadDuration(run, candidate, entry, effect, spanOrSupport, x, ownWeight);
  return {duration.factor * CSACase(run, candidate, entry).ServiceFactor(ModificationFactors::Shear), duration};
}

ListedFactor GetReactionFactor(const DesignRun& run, const Candidate& candidate, int entry, int support) {
  const float normal = IsUSA() && run.gravity.IsLRFD() ? 0.8f : 1.0f;  // time effect factor of floor live load and snow
  ListedFactor listed = GetListedFactor(run, candidate, entry, LoadEffect::Reaction, support);
  if (GetEdition().bearingDurationFactor && !candidate.IsPinnedTruss()) return listed;
  if (listed.duration.factor <= normal) return listed;
  return {listed.factor * normal / listed.duration.factor, {normal}};
}
