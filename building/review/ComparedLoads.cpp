// Compares loads with those that would be generated for the building as it is now.
#include "building/forces/LineForces.h"
#include "building/generation/gravity/GravityLoads.h"
#include "building/generation/wind/MissingWind.h"
#include "building/generation/wind/WindLoads.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/overturning/HolddownResults.h"
#include "building/review/ReviewSteps.h"
#include "building/review/RoofUplift.h"
#include "common/units/Tolerances.h"

// Reports surfaces without wind loads. If the wind on a steep roof is missing, the walls
// below may get only a fifth of their force.
void CheckWindSurfaces(LateralRun& run) {
  if (!run.input.features.holddowns) return;
  using enum RunFinding::Severity;
  const MissingWind missing = FindMissingWind(run.structure, run.Settings());
  if (missing != MissingWind::None)
    AddFinding(run.results.findings, {.code = FindingCode::SurfacesWithoutWind,
                                      .severity = missing == MissingWind::OnAllOfAKind ? Failure : Warning});
}

// Reports doubts about the generated wind loads again: the engineer who signs the design may not have
// been there when the loads were generated.
void CheckWindMethod(LateralRun& run) {
  for (const RunFinding& finding : DoubtGeneratedWind(run.structure, run.Settings(), run.input.features.severalBlocks))
    AddFinding(run.results.findings, finding);
}

// If wind loads could not be generated since the wind procedure doesn't hold for the building, says why.
void ExplainMissingWind(LateralRun& run) {
  if (!run.structure.generation.missing[static_cast<size_t>(WLoadType::WindShear)]) return;
  RunFindings reasons = CheckWindProcedure(run.structure, run.Settings(), run.input.features.severalBlocks);
  std::erase_if(reasons, [](const RunFinding& finding) { return finding.severity != RunFinding::Severity::Failure; });
  if (reasons.empty()) return;
  for (RunFinding& finding : run.results.findings)
    if (finding.code == FindingCode::KindMissing && (finding.subject == GetLoadKindName(WLoadType::WindShear) ||
                                                     finding.subject == GetLoadKindName(WLoadType::WindCladding)))
      finding.detail = FindingDetail::ReasonGiven;
  for (const RunFinding& reason : reasons) AddFinding(run.results.findings, reason);
}

// US: warns if the entered wind loads are much smaller than the wind of the site. Loads that users take from their own
// calculation mostly include the factor of allowable stress design, which the design applies again.
void CompareEnteredWind(LateralRun& run) {
  // Entered wind below this share of the site's wind is doubtful: the methods of ASCE 7 differ less from one another.
  constexpr float doubtful = 0.7f;
  if (run.canada || !run.input.features.holddowns || !IsWindKnown(run)) return;
  const std::optional<float> share = FindShareOfEnteredWind(run.structure, run.Settings());
  if (share && *share < doubtful) run.Warn({.code = FindingCode::EnteredWindWeak, .values = {*share}});
}

// Warns if the entered uplift is much smaller than that of the site. Uplift reduces the weight with which a roof
// holds walls down. Truss makers often state the uplift after subtracting the weight of the roof. That value is right
// only if the weight isn't entered as well.
void CompareUplift(LateralRun& run) {
  constexpr float doubtful = 0.5f;
  if (!run.input.features.holddowns || !run.structure.loads.HasLoadType(WLoadType::WindShear) || !IsWindKnown(run))
    return;
  if (GetDeadLoadOnWalls(run, run.GetLevelCount(), DeadLoadOf::Others) <= 0) return;
  const float entered = GetUpliftBelowRoofs(run);
  const float atSite = GetRoofUplift(run.structure, run.Settings());
  const auto isMissing = [](const RunFinding& finding) { return finding.code == FindingCode::UpliftMissing; };
  const auto namesRoof = [&](const RunFinding& finding) { return isMissing(finding) && !finding.subject.empty(); };
  if (entered >= doubtful * atSite || std::ranges::any_of(run.results.findings, namesRoof)) return;
  // Removes the finding UpliftMissing, since the following warning says more.
  std::erase_if(run.results.findings, isMissing);
  run.Warn({.code = FindingCode::EnteredUpliftWeak,
            .values = {atSite, entered},
            .detail = entered < GetNegligibleForce() ? FindingDetail::NothingEntered : FindingDetail::None});
}

// Warns if far more dead load holds walls down than counts as mass in earthquakes. Loads that were summed up for beams
// include live loads. On a lower wall they also include all that stands on it, which the levels above count already.
void CompareDeadLoads(LateralRun& run) {
  if (!run.input.features.holddowns) return;
  constexpr float doubtful = 1.5f;
  const WStructure& structure = run.structure;
  for (int level = 1; level <= run.GetLevelCount(); ++level) {
    const float halfOfWalls = GetWeightFrom(structure, level, WLoadSource::WallSelfWeight);
    const float onWalls =
        GetWeight(structure, level) - halfOfWalls - GetWeightFrom(structure, level, WLoadSource::WallAbove);
    const float holding = GetDeadLoadOnWalls(run, level, DeadLoadOf::Others) +
                          GetDeadLoadOnWalls(run, level, DeadLoadOf::Walls) - 2 * halfOfWalls;
    if (onWalls > 0 && holding > doubtful * onWalls)
      run.Warn({.code = FindingCode::DeadLoadDoubtful, .level = level, .values = {holding, onWalls}});
  }
}
