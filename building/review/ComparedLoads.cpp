// Loads beside those that would be generated for the building as it is.
#include "building/generation/gravity/GravityLoads.h"
#include "building/generation/wind/MissingWind.h"
#include "building/generation/wind/WindLoads.h"
#include "building/lateral/DesignSteps.h"
#include "building/lateral/StepFunctions.h"
#include "common/units/Tolerances.h"

namespace {

// Who enters wind loads himself may leave the site's wind as that of every new building.
bool IsWindKnown(const LateralRun& run) {
  const auto isGenerated = [](const WLoad& load) {
    return load.GetLoadType() == WLoadType::WindShear && load.GetOrigin() == WLoadOrigin::Generated;
  };
  return run.canada || run.structure.loads.FindMatch(isGenerated) ||
         !AreEqual(run.structure.site.wind.speed, WWindData().speed);
}

}  // namespace

// Below a steep roof without its wind, walls get a fifth of their force.
void CheckWindSurfaces(LateralRun& run) {
  if (!run.input.features.holddowns) return;
  using enum RunFinding::Severity;
  const MissingWind missing = FindMissingWind(run.structure, run.Settings());
  if (missing != MissingWind::None)
    AddFinding(run.results.findings, {.code = FindingCode::SurfacesWithoutWind,
                                      .severity = missing == MissingWind::OnAllOfAKind ? Failure : Warning});
}

// Whoever signs the design need not have been there when its loads were made.
void CheckWindMethod(LateralRun& run) {
  for (const RunFinding& finding : DoubtGeneratedWind(run.structure, run.Settings(), run.input.features.severalBlocks))
    AddFinding(run.results.findings, finding);
}

// US: who takes wind from his own sheet mostly has it with the factor of allowable stress design, which the design
// adds.
void CompareEnteredWind(LateralRun& run) {
  constexpr float doubtful = 0.7f;  // the methods of ASCE 7 differ less
  if (run.canada || !run.input.features.holddowns || !IsWindKnown(run)) return;
  const std::optional<float> share = FindShareOfEnteredWind(run.structure, run.Settings());
  if (share && *share < doubtful) run.Warn({.code = FindingCode::EnteredWindWeak, .values = {*share}});
}

// Roofs hold walls down only as far as the wind leaves them their weight. Truss makers take it off the uplift that they
// name, which is right where the weight was not entered, too.
void CompareUplift(LateralRun& run) {
  constexpr float doubtful = 0.5f;
  if (!run.input.features.holddowns || !run.structure.loads.HasLoadType(WLoadType::WindShear) || !IsWindKnown(run))
    return;
  if (GetDeadLoadOnWalls(run, run.GetLevelCount(), DeadLoadOf::Others) <= 0) return;
  float entered = 0;
  for (const RunLoads::Line& line : run.loads.lines)
    for (const WLoad* load : line.forces)
      if (load->GetLoadType() == WLoadType::WindUplift && load->GetStage() == WLoadStage::Given)
        entered += load->GetTotal();
  const float atSite = GetRoofUplift(run.structure, run.Settings());
  const auto isMissing = [](const RunFinding& finding) { return finding.code == FindingCode::UpliftMissing; };
  const auto namesRoof = [&](const RunFinding& finding) {
    return isMissing(finding) && finding.detail != FindingDetail::AllRoofs;
  };
  if (entered >= doubtful * atSite || std::ranges::any_of(run.results.findings, namesRoof)) return;
  std::erase_if(run.results.findings, isMissing);  // which says the same without the force
  run.Warn({.code = FindingCode::EnteredUpliftWeak, .values = {atSite, entered}});
}

// What holds walls down shakes with them. The sums that beams are designed for have live loads too, and at a lower wall
// all that stands on it, which counts there already.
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
