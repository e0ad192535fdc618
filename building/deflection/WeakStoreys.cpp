// Checks storeys that are weaker than the next one above (US). LTRP 4.1.8 permits them only if their force leaves
// enough strength to spare, and ASCE 7 12.3.3.1 forbids far weaker ones.
#include <algorithm>
#include <cmath>

#include "building/deflection/DeflectionSteps.h"
#include "building/deflection/IrregularityRules.h"
#include "building/deflection/SoftStoreys.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/Overstrength.h"
#include "building/structure/BuildingPeriods.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
// Returns the seismic force on a storey, from its own loads and those above. Under a rigid diaphragm the forces of its
// shear lines would add up to more, since each line is designed for its own worst torsion.
float GetStoreyForce(const LateralRun& run, const StoreyResults& storey, int direction, DesignRow row,
                     WDiaphragmMode diaphragm) {
  if (diaphragm == WDiaphragmMode::Rigid)
    for (const LoadCentre& loads : storey.loadCentres)
      if (loads.force.direction == direction && loads.force.GetRow() == row)
        return std::abs(loads.total) * run.Settings().seismicLoadFactor;
  return storey.shear(row, diaphragm)[static_cast<size_t>(direction)] /
         std::max(run.results.redundancy(direction, diaphragm), 1.0f);
}

StoreyStrengthRatio CompareWithStoreyAbove(const LateralRun& run, int level, int direction, DesignRow row,
                                           WDiaphragmMode diaphragm) {
  const auto& storeys = run.results.storeys;
  const StoreyResults &storey = storeys[static_cast<size_t>(level - 1)], &above = storeys[static_cast<size_t>(level)];
  StoreyStrengthRatio result{.level = level, .direction = direction, .row = row, .diaphragm = diaphragm};
  result.strength = storey.capacity(row, diaphragm)[static_cast<size_t>(direction)];
  result.above = above.capacity(row, diaphragm)[static_cast<size_t>(direction)];
  result.shear = GetStoreyForce(run, storey, direction, row, diaphragm);
  result.ratio = result.above > 0 ? result.strength / result.above : 1;
  constexpr float beyondAny = 1000;
  if (result.shear > 0) result.demand = result.strength > 0 ? result.shear / result.strength : beyondAny;
  result.weak = result.ratio < 0.99999f;
  result.permitted = !result.weak || result.demand < result.ratio - DefaultTolerance;
  return result;
}

StoreyStrengthRatio CompareBothSides(const LateralRun& run, int level, int direction, WDiaphragmMode diaphragm) {
  const auto compare = [&](DesignRow row) { return CompareWithStoreyAbove(run, level, direction, row, diaphragm); };
  const StoreyStrengthRatio one = compare(DesignRow::SeismicSide1), other = compare(DesignRow::SeismicSide0);
  return other.ratio - other.demand < one.ratio - one.demand ? other : one;
}

void RefuseFarWeaker(LateralRun& run, const StoreyStrengthRatio& ratio, float timesStronger) {
  constexpr float weakStorey = 5;  // type of this irregularity in ASCE 7 table 12.3-2
  run.Fail({.code = FindingCode::IrregularityForbidden,
            .level = ratio.level,
            .values = {weakStorey, timesStronger},
            .detail = FindingDetail::ExtremelyWeakStorey,
            .cases = {WForceGroup::Seismic, ratio.diaphragm}});
}

// Checks that buildings of more than two storeys or 30 ft have no extremely weak storey, unless this storey resists its
// force times the overstrength factor: ASCE 7 12.3.3.2.
void CheckHighBuilding(LateralRun& run) {
  constexpr int categoryA = 0;
  const bool isLow = run.GetLevelCount() <= 2 && GetHeightAboveBase(run.structure) <=
                                                     ToInternalLength(30, Imperial, Scale::Foot) + DefaultTolerance;
  if (run.seismicCategory == categoryA || isLow || !run.Settings().HasAsceEarthquakes()) return;
  for (const WDiaphragmMode diaphragm : Diaphragms) {
    const float overstrength = GetOverstrengthFactor(run.structure.site.seismic.system, diaphragm);
    for (int level = run.GetLevelCount() - 1; level >= 1 && run.IsAnalysed(WForceGroup::Seismic, diaphragm); --level)
      for (const int direction : {0, 1}) {
        const StoreyStrengthRatio found = CompareBothSides(run, level, direction, diaphragm);
        const float lacking = std::min(ExtremelyWeak / std::max(found.ratio, 0.001f), found.demand * overstrength);
        if (found.strength > 0 && lacking > 1 + DefaultTolerance) RefuseFarWeaker(run, found, lacking);
      }
  }
}
}  // namespace

void CheckWeakStoreys(LateralRun& run) {
  run.results.storeyRatios.clear();
  constexpr int categoryC = 2;
  if (run.canada) return;
  if (run.seismicCategory <= categoryC) return CheckHighBuilding(run);
  RefuseExtremelySoft(run);
  RefuseLimitWithSoftStoreys(run);
  const float least = GetLeastStrengthBesideAbove(run.seismicCategory, run.Settings());
  for (WDiaphragmMode diaphragm : Diaphragms) {
    if (!run.IsAnalysed(WForceGroup::Seismic, diaphragm)) continue;
    for (int level = run.GetLevelCount() - 1; level >= 1; --level)
      for (int direction : {0, 1}) {
        const StoreyStrengthRatio worse = CompareBothSides(run, level, direction, diaphragm);
        run.results.storeyRatios.push_back(worse);
        if (!worse.permitted)
          run.Fail({.code = FindingCode::WeakStorey,
                    .level = level,
                    .values = {worse.ratio},
                    .cases = {WForceGroup::Seismic, diaphragm}});
        else if (worse.ratio < least)
          RefuseFarWeaker(run, worse, least / worse.ratio);
      }
  }
}
