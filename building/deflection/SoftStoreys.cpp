#include "building/deflection/SoftStoreys.h"

#include <algorithm>
#include <cmath>

#include "building/deflection/WallDeflection.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/structure/BuildingQueries.h"
#include "common/units/Tolerances.h"

namespace {
float GetMeanOfThree(const std::vector<float>& values, size_t first) {
  return (values[first] + values[first + 1] + values[first + 2]) / 3;
}
}  // namespace

StiffnessBeside CompareStiffnesses(const std::vector<float>& stiffnesses, size_t storey, Importance importance) {
  StiffnessBeside result;
  const float own = stiffnesses[storey];
  const bool hasAbove = storey + 1 < stiffnesses.size();
  const auto isLess = [&](float least) {
    if (own <= 0) return false;  // a storey without walls is reported elsewhere
    result.lacking = std::max(result.lacking, least / own);
    return own < least;
  };
  if (storey >= 3)
    result.below = result.average = isLess(0.8f * GetMeanOfThree(stiffnesses, storey - 3));
  else if (storey + 3 < stiffnesses.size())
    result.above = result.average = isLess(0.8f * GetMeanOfThree(stiffnesses, storey + 1));
  if (hasAbove) result.above |= isLess(0.7f * stiffnesses[storey + 1]);
  if (storey > 0) result.below |= isLess(0.7f * stiffnesses[storey - 1]);
  result.stifferAbove = hasAbove && importance == Importance::PostDisaster && isLess(stiffnesses[storey + 1]);
  return result;
}

StiffnessBeside CompareDriftRatios(const std::vector<float>& ratios, size_t storey, Importance importance) {
  StiffnessBeside result;
  const float own = ratios[storey];
  const bool hasAbove = storey + 1 < ratios.size();
  const auto isMore = [&](float most) {
    if (most <= 0) return false;  // the other storey has no walls
    result.lacking = std::max(result.lacking, own / most);
    return own > most;
  };
  result.above = hasAbove && isMore(1.3f * ratios[storey + 1]);
  result.below = storey > 0 && isMore(1.3f * ratios[storey - 1]);
  result.stifferAbove = hasAbove && importance >= Importance::High && isMore(ratios[storey + 1]);
  return result;
}

namespace {
void ForEachPiece(const LateralRun& run, int direction, DesignRow row, WDiaphragmMode diaphragm, const auto& visit) {
  for (int line : run.GetLines(direction))
    for (int level = 1; level <= run.GetLevelCount(); ++level)
      for (int wall : run.GetShearWalls(line, level))
        for (const SegmentResults& segment : run.results.walls[wall].segments)
          if (segment.cases(row, diaphragm).counts) visit(level, wall, segment);
}

// Returns the stiffness of each storey, all under the same unit shear: nail slip grows faster than the load, but
// storeys that are built alike have to be equally stiff.
std::vector<float> GetStiffnesses(const LateralRun& run, int direction, DesignRow row, WDiaphragmMode diaphragm) {
  float shear = 0;
  ForEachPiece(run, direction, row, diaphragm, [&](int, int, const SegmentResults& segment) {
    shear = std::max(shear, std::abs(segment.cases(row, diaphragm).deflectionShear));
  });
  std::vector<float> sums(run.results.storeys.size());
  ForEachPiece(run, direction, row, diaphragm, [&](int level, int wall, const SegmentResults& segment) {
    const float moved = WallDeflection(run, wall, row, diaphragm).GetOwnMovement(segment.index, shear);
    if (moved > 0) sums[static_cast<size_t>(level - 1)] += shear * segment.GetLength() / moved;
  });
  return sums;
}

std::vector<float> GetDriftRatios(const LateralRun& run, int direction, DesignRow row, WDiaphragmMode diaphragm) {
  std::vector<float> ratios;
  for (const StoreyResults& storey : run.results.storeys) {
    float& ratio = ratios.emplace_back();
    const float height = GetHeightToNextFloor(run.structure, static_cast<int>(ratios.size()), FloorOf::Above);
    for (const StoreyDrift& drift : storey.drifts)
      if (!drift.ofGypsum && drift.force.direction == direction && drift.force.diaphragm == diaphragm &&
          drift.force.GetRow() == row)
        ratio = drift.amplifiedAtCentre > 0 ? drift.amplifiedAtCentre / (height + drift.riseAtCentre)
                                            : drift.amplified / (height + drift.rise);
  }
  return ratios;
}
// Returns the stiffness of each storey as the report lists it: the force over the displacement of the centre of mass,
// with hold-downs but without slack. If the centre lies beyond the shear lines, the line that deflects furthest counts.
std::vector<float> GetStiffnessesByDrift(const LateralRun& run, int direction, DesignRow row,
                                         WDiaphragmMode diaphragm) {
  std::vector<float> stiffnesses;
  for (const StoreyResults& storey : run.results.storeys) {
    float& stiffness = stiffnesses.emplace_back();
    for (const StoreyDrift& drift : storey.drifts)
      if (drift.force.direction == direction && drift.force.diaphragm == diaphragm && drift.force.GetRow() == row) {
        const float moved = drift.elasticAtCentre > 0 ? drift.elasticAtCentre - drift.constantAtCentre
                                                      : drift.elastic - drift.constantPart;
        if (moved > 0) stiffness = storey.shear(row, diaphragm)[static_cast<size_t>(direction)] / moved;
      }
  }
  return stiffnesses;
}
}  // namespace

std::vector<StiffnessBeside> CompareStoreys(const LateralRun& run, int direction, DesignRow row,
                                            WDiaphragmMode diaphragm) {
  const bool byDrift = run.Settings().IsNbcAtLeast(2020);
  const std::vector<float> values = (byDrift ? GetDriftRatios : GetStiffnesses)(run, direction, row, diaphragm);
  std::vector<StiffnessBeside> compared;
  for (size_t storey = 0; storey < values.size(); ++storey)
    compared.push_back(
        (byDrift ? CompareDriftRatios : CompareStiffnesses)(values, storey, run.structure.site.general.importance));
  return compared;
}

bool CountsSoftAndHeavyStoreys(const std::vector<float>& driftRatios) {
  for (size_t storey = 0; storey + 2 < driftRatios.size(); ++storey)
    if (driftRatios[storey] > 1.3f * driftRatios[storey + 1]) return true;
  return false;
}

std::vector<float> FindSoftStoreys(const std::vector<float>& stiffnesses, const std::vector<float>& driftRatios,
                                   const SoftnessLimits& limits) {
  std::vector<float> lacking(stiffnesses.size(), 1);
  const bool counts = CountsSoftAndHeavyStoreys(driftRatios);
  for (size_t storey = 0; counts && storey + 1 < stiffnesses.size(); ++storey) {
    float least = limits.above * stiffnesses[storey + 1];
    if (storey + 3 < stiffnesses.size())
      least = std::max(least, limits.ofThree * GetMeanOfThree(stiffnesses, storey + 1));
    if (stiffnesses[storey] > 0) lacking[storey] = std::max(least / stiffnesses[storey], 1.0f);
  }
  return lacking;
}

namespace {
// Returns how many times as stiff each storey would have to be in the earthquake that is
// worst for it; 1 if the storey isn't soft.
std::vector<float> FindSoftStoreys(const LateralRun& run, WDiaphragmMode diaphragm, const SoftnessLimits& limits) {
  std::vector<float> worst(run.results.storeys.size(), 1);
  if (!run.IsAnalysed(WForceGroup::Seismic, diaphragm)) return worst;
  for (const int direction : {0, 1})
    for (const DesignRow row : {DesignRow::SeismicSide1, DesignRow::SeismicSide0}) {
      const std::vector<float> lacking = FindSoftStoreys(GetStiffnessesByDrift(run, direction, row, diaphragm),
                                                         GetDriftRatios(run, direction, row, diaphragm), limits);
      std::ranges::transform(worst, lacking, worst.begin(), [](float a, float b) { return std::max(a, b); });
    }
  return worst;
}
}  // namespace

std::optional<HeavyStorey> FindHeavyStorey(const std::vector<float>& weights) {
  constexpr float heavier = 1.5f;
  std::optional<HeavyStorey> worst;
  const auto compare = [&](size_t storey, size_t beside) {
    if (weights[beside] <= 0) return;
    const float times = weights[storey] / weights[beside];
    if (times > heavier * (1 + DefaultTolerance) && (!worst || times > worst->timesAsHeavy)) worst = {storey, times};
  };
  for (size_t storey = 0; storey + 1 < weights.size(); ++storey) {
    compare(storey + 1, storey);
    const bool isBelowRoof = storey + 2 == weights.size();
    if (!isBelowRoof) compare(storey, storey + 1);
  }
  return worst;
}

void RefuseExtremelySoft(LateralRun& run) {
  constexpr int categoryE = 4;
  constexpr float softStorey = 1;  // type of this irregularity in ASCE 7 table 12.3-2
  if (run.canada || run.seismicCategory < categoryE || !run.Settings().HasAsceEarthquakes()) return;
  for (const WDiaphragmMode diaphragm : Diaphragms) {
    const std::vector<float> worst = FindSoftStoreys(run, diaphragm, ExtremelySoft);
    for (size_t storey = 0; storey < worst.size(); ++storey)
      if (worst[storey] > 1 + DefaultTolerance)
        run.Fail({.code = FindingCode::IrregularityForbidden,
                  .level = static_cast<int>(storey) + 1,
                  .values = {softStorey, worst[storey]},
                  .detail = FindingDetail::ExtremelySoftStorey,
                  .cases = {WForceGroup::Seismic, diaphragm}});
  }
}

namespace {
bool CountsSoftAndHeavyStoreys(const LateralRun& run, WDiaphragmMode diaphragm) {
  if (!run.IsAnalysed(WForceGroup::Seismic, diaphragm)) return false;
  for (const int direction : {0, 1})
    for (const DesignRow row : {DesignRow::SeismicSide1, DesignRow::SeismicSide0})
      if (::CountsSoftAndHeavyStoreys(GetDriftRatios(run, direction, row, diaphragm))) return true;
  return false;
}

std::optional<HeavyStorey> FindHeavyStorey(const LateralRun& run) {
  std::vector<float> weights;
  for (const StoreySeismicForces& storey : run.results.seismic.storeys) weights.push_back(storey.weight);
  const auto counts = [&](WDiaphragmMode diaphragm) { return CountsSoftAndHeavyStoreys(run, diaphragm); };
  return std::ranges::any_of(Diaphragms, counts) ? ::FindHeavyStorey(weights) : std::nullopt;
}
}  // namespace

void RefuseLimitWithSoftStoreys(LateralRun& run) {
  if (run.canada || std::ranges::count(FindLimitedSds(run.structure.generation), true) == 0) return;
  const auto lose = [&](size_t storey, std::vector<float> values, FindingDetail why) {
    AddFinding(run.results.findings, {.code = FindingCode::ShortPeriodLimitLost,
                                      .severity = RunFinding::Severity::Failure,
                                      .level = static_cast<int>(storey) + 1,
                                      .values = std::move(values),
                                      .detail = why});
  };
  if (const std::optional<HeavyStorey> heavy = FindHeavyStorey(run))
    lose(heavy->storey, {heavy->timesAsHeavy}, FindingDetail::HeavyStorey);
  for (const WDiaphragmMode diaphragm : Diaphragms) {
    const std::vector<float> worst = FindSoftStoreys(run, diaphragm, Soft);
    const auto soft = std::ranges::max_element(worst);
    if (soft == worst.end() || *soft <= 1 + DefaultTolerance) continue;
    return lose(static_cast<size_t>(soft - worst.begin()), {}, FindingDetail::SoftStorey);
  }
}
