#include "building/design/DesignBuilding.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <map>
#include <optional>
#include <span>
#include <tuple>
#include <utility>
#include <variant>

#include "building/bracing/JudgeBracing.h"
#include "building/capacity/CapacitySteps.h"
#include "building/deflection/DeflectionSteps.h"
#include "building/deflection/StoreyDrifts.h"
#include "building/deflection/TorsionRules.h"
#include "building/design/Attempt.h"
#include "building/design/CommonCheck.h"
#include "building/design/EnterDesigns.h"
#include "building/design/LightenWalls.h"
#include "building/design/RigiditySearch.h"
#include "building/design/SeparateParts.h"
#include "building/design/StiffenStoreys.h"
#include "building/design/StrengthenWalls.h"
#include "building/forces/ForceSteps.h"
#include "building/forces/LoadCases.h"
#include "building/generation/gravity/GravityLoads.h"
#include "building/generation/seismic/ComputeSeismicForces.h"
#include "building/generation/seismic/SeismicLimits.h"
#include "building/generation/seismic/SystemFactors.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/overturning/OverturningSteps.h"
#include "building/review/ReviewSteps.h"
#include "common/base/SetRevert.h"

namespace {
constexpr int Cycles = 4, MostSettlingPasses = 30;
constexpr WDiaphragmMode Flexible = WDiaphragmMode::Flexible, Rigid = WDiaphragmMode::Rigid;

// Conditions for running a step. If a step names several, all of them have to be met.
enum When : unsigned {
  Always = 0,
  Designing = 0x1,
  Deflection = 0x2,
  FirstCycle = 0x4,
  LastCycle = 0x8,
  EarlierCycles = 0x10,  // every cycle but the last
  Canada = 0x20,
  US = 0x40,
  BelowTop = 0x80,
  HasSeismic = 0x100,
  LastOrForces = 0x200,  // the last cycle, or the only one if no walls are designed
  FlexibleOn = 0x400,
  RigidOn = 0x800,
  WithIteration = 0x1000,  // only in the final pass, and only if forces are shared by stiffness
  Settled = 0x2000,        // not in passes that only bring forces and stiffness into agreement
  Settling = 0x4000,       // only in passes that bring forces and stiffness into agreement
};

struct Step {
  std::variant<void (*)(LateralRun&), void (*)(LateralRun&, int), void (*)(LateralRun&, int, WDiaphragmMode),
               void (*)(LateralRun&, int, WDiaphragmMode, HolddownState)>
      action;
  unsigned when = Always;
  float weight = 5;  // share of the progress bar, relative to other steps
  WDiaphragmMode diaphragm = Flexible;
};

void TellOfGeneratedLoads(LateralRun& run) {
  for (const RunFinding& finding : CheckGeneratedLoads(run.structure, run.Settings()))
    AddFinding(run.results.findings, finding);
}

// Returns the name of a value that has changed so much that seismic loads generated now would be more than 1 %
// greater. Returns an empty text if there is none.
std::string FindGrowth(const WStructure& structure, const SeismicForces& forces) {
  constexpr float negligible = 1.01f;
  // Looks for storeys that new walls or masses have made heavier.
  for (int level = 1; level <= structure.GetLevelCount(); ++level)
    if (GetWeight(structure, level) > negligible * structure.GetStorey(level).deadWeight)
      return "weight of the building";
  for (size_t i = 0; i < forces.storeys.size(); ++i)
    for (const size_t direction : {0u, 1u})
      if (forces.storeys[i].directions[direction].force > negligible * structure.storeys[i].seismicForce[direction])
        // The force has grown though the weight hasn't, so the reason is SDS or the period. SDS rises if the
        // building no longer counts as regular. The period of a single-storey hall gets shorter if new shear
        // lines divide its roof into shorter spans.
        return forces.baseShear[direction].sds > negligible * structure.generation.sds[direction][0]
                   ? "SDS"
                   : "period of the building";
  return {};
}

// Checks the height limit of NBC table 4.1.8.9 for seismic loads that the user entered, if the seismic hazard of
// the site is known. This isn't done in the US: there the limit depends on the R with which the loads were
// calculated, and entered loads don't show that R.
void CheckHeightUnderEnteredLoads(LateralRun& run) {
  const WSeismicSite site(run.structure.site, run.Settings(), run.input.seismicRun);
  const SeismicBuilding building{run.structure, site, run.structure.site, run.Settings()};
  if (!run.canada || !run.input.features.holddowns || !FindMissingSeismicValue(building).empty()) return;
  for (const RunFinding& finding : CheckSeismicLimits(building))
    if (finding.code == FindingCode::HeightLimitExceeded) AddFinding(run.results.findings, finding);
}

// Warns if the wall materials require a lower R or Rd than the site has: entered seismic loads don't
// show which factor they were calculated with.
void CheckMaterialsUnderEnteredLoads(LateralRun& run) {
  if (!run.input.features.designInput) return;
  if (const auto factor = FindLowerFactor(run.structure, run.Settings(), run.input.seismicRun))
    run.Warn({.code = FindingCode::EnteredForOtherWalls,
              .values = {*factor},
              .detail = run.canada ? FindingDetail::ByNbc : FindingDetail::None});
}

// Calculates the seismic forces again from the site data that the loads were generated with, since files don't store
// the results of that calculation. Fails if the loads are outdated. Entered loads get other checks: they don't show
// the weights that they were calculated from.
void FindSeismicForces(LateralRun& run) {
  const auto isGenerated = [](const WLoad& load) {
    return load.GetLoadType() == WLoadType::Seismic && load.GetOrigin() == WLoadOrigin::Generated;
  };
  if (!run.structure.loads.FindMatch(isGenerated)) {
    CheckHeightUnderEnteredLoads(run);
    return CheckMaterialsUnderEnteredLoads(run);
  }
  WBuildingSite site = run.structure.generation.site;
  site.seismic.Cd = run.structure.site.seismic.Cd;  // the present Cd: loads don't depend on it, only drifts do
  run.results.seismic =
      ComputeSeismicForces(run.structure, site, run.Settings(), run.input.seismicRun, run.results.findings);
  // Canada: the factor Jx belongs to the calculated forces. It doesn't reduce the overturning by loads that the user
  // entered for the other direction.
  for (const int direction : {0, 1})
    if (!run.structure.loads.FindMatch(
            [&](const WLoad& load) { return isGenerated(load) && GetForceDirection(load) == direction; }))
      for (StoreySeismicForces& storey : run.results.seismic.storeys) storey.directions.at(direction).overturning = 1;
  const auto outdate = [&](const std::string& former) {
    run.Fail({.code = FindingCode::LoadsOutdated, .subject = former});
  };
  if (run.input.features.designInput && FindLowerFactor(run.structure, run.Settings(), run.input.seismicRun))
    outdate("material of the shear walls, with a higher " + std::string(IsUSA() ? "R" : "Rd"));
  if (const std::string growth = FindGrowth(run.structure, run.results.seismic); !growth.empty()) outdate(growth);
}

// In Strutwell, replaces the findings of the design by those of the prescriptive bracing rules, since these
// rules don't compare forces with strengths.
void JudgeBracedWalls(LateralRun& run) {
  if (run.input.program == ProgramId::Strutwell)
    run.results.findings = FindBracingFaults(run.structure, run.input.settings);
}

constexpr Step RunStart[] = {
    {TellOfGeneratedLoads, Designing},
    {CheckWindSurfaces, Designing},
    {CheckWindMethod, Designing},
    {ExplainMissingWind, Designing},
    {CompareEnteredWind, Designing},
    {FindSeismicForces, Designing | HasSeismic},
    {PrepareRedundancy},
};

constexpr Step CycleStart[] = {
    {BuildSegments},
    {AssignLoadsToShearLines},
    {CheckRigidAnalysis},
    {FindLoadsOfOtherDiaphragms},
};

constexpr Step StoreyStart[] = {
    {UpdateLengths},
    {UpdateWindValues},
    {CarryLoadsFromAbove, BelowTop},
    {AssembleFaceAndLineLoads, Always, 10},
    {SplitFaceLoadsOverShearLines, FlexibleOn, 10},
    {AssembleAccumulatedLoads, FlexibleOn},
    {ComputeLoadCentres},
    {AddFlexibleTorsion, FlexibleOn},
    {AssembleCarriedAccumulatedLoads, FlexibleOn},
    {GatherLevelLoads, FlexibleOn, 10},
    {UpdateLineForces, FlexibleOn, 10},
    {PlaceGravityLoadsOnWalls},
    {BuildGapAndOpeningLoads, US},
    {PlacePostsUnderForces, BelowTop},
    {CollectWallLoads, Canada, 10},
    {ResetWallRigidityFactors, FlexibleOn | FirstCycle, 5, Flexible},
    {ResetWallRigidityFactors, RigidOn | FirstCycle, 5, Rigid},
};

// Steps at the start of each pass for a rigid diaphragm. This table doesn't name the kind of
// diaphragm: the caller passes it to the steps.
constexpr Step RigidPassStart[] = {
    {RemoveLineDesignLoads},           {AnalyseLevel, Always, 10}, {AssembleAccumulatedLoads},
    {AssembleCarriedAccumulatedLoads}, {GatherLevelLoads},         {UpdateLineForces},
};
constexpr Step Pass[] = {
    {AssignWallUnitShear},
    {AssignDesignParts, Designing},
    {PrepareDesignCopies, Designing | EarlierCycles},
    {DesignWalls, Designing, 100},
    {ComputeShearLineLevels, Always, 20},
    {AssignEndForcesToSegments, Designing},
    {DistributeLineForcesToWalls, Designing | Deflection | Settled, 30},
    {ComputeShearLineLevels, Designing | Deflection | WithIteration, 10},
    {PlaceDesignShearOnWalls, Settled},
    {CheckWallStrengths, Designing | Settled},
    {AssignWallRigidityFactors, Designing | Settled},
    {FollowDiaphragm, Settling, 30},
};

constexpr Step StoreyEnd[] = {
    {AssembleWallLoads},
    {CheckGypsumShare, Canada | Designing},
    {ComputeCapacityRatios, Designing},
    {ComputeOutOfPlaneForces, US | FlexibleOn, 5, Flexible},
    {ComputeOutOfPlaneForces, US | RigidOn, 5, Rigid},
    {PlacePostsUnderLoads, BelowTop},
    {ComputeTorsionalIrregularity, Designing | Deflection | RigidOn | HasSeismic},
    {AttachLoadsToOpenings},
};

constexpr Step CycleEnd[] = {
    {CollectTorsionResults, Designing | Deflection | RigidOn | HasSeismic},
    {DesignDragStruts, LastOrForces},  // runs after the torsion checks, as torsion can raise strut forces
    {EvaluateRedundancy, HasSeismic},
    {CheckStoreyDrifts, Designing | LastCycle},
    {CheckIrregularities, Designing | HasSeismic | LastCycle},
    {CheckWeakStoreys, Designing | HasSeismic | LastCycle},
    {ComputeStoreyRatios, Canada | Designing | HasSeismic | LastCycle},
    {CheckHolddowns, Designing | LastCycle},
};

constexpr Step RunEnd[] = {
    {SplitShearLineLoads},
    {CheckSeparateParts, Designing},
    {TellOfEndingLines, Designing},  // uses the results of DesignDragStruts
    {TellOfMissingLoads, Designing},
    {TellOfDoubtfulValues, Designing},
    {CheckDiaphragmLimits, Designing},
    {TellOfRoofsOverOpenGround, Designing},
    {TellOfEntriesAsNew, Designing},
    {RefuseVeneerOnWalls, Designing},
    {CheckConsistency, Designing},
    {CompareUplift, Designing},
    {CompareDeadLoads, Designing},
    {GroupEqualDesigns, Designing},
    {JudgeBracedWalls, Designing},
};

float GetWeight(std::span<const Step> steps) {
  float weight = 0;
  for (const Step& step : steps) weight += step.weight;
  return weight;
}

// Shows the progress of one run as a part of that of the whole design. Nobody knows in advance how often a run repeats
// its cycles, so its progress becomes slower, and never reaches the end of its part before the run ends.
class PartOfProgress : public WProgress {
 public:
  explicit PartOfProgress(WProgress& whole) : whole_(whole) {}

  void SetPart(float part) { part_ = part; }
  void Show(RunStage stage, int level) override { whole_.Show(stage, level); }
  void ShowRedundancy(const std::array<float, 2>& factors) override { whole_.ShowRedundancy(factors); }
  bool Advance(float share) override {
    done_ += share;
    return MoveTo(1 - std::exp(-done_));
  }
  void Finish() { MoveTo(1); }

 private:
  bool MoveTo(float place) { return whole_.Advance(part_ * (place - std::exchange(shown_, place))); }

  WProgress& whole_;
  float part_ = 1;
  float done_ = 0, shown_ = 0;
};

class Design {
 public:
  Design(const WStructure& structure, const DesignInput& input, WProgress& progress)
      : run_(structure, input, progress), hasSeismic_(run_.structure.loads.HasLoadType(WLoadType::Seismic)) {
    run_.now.designing = input.extent == RunExtent::Design && input.features.design && input.features.fullRun;
    const LayoutDesignSettings& settings = run_.Settings();
    iterates_ = settings.DistributesByStiffness();
    run_.now.choosesWalls = std::ranges::any_of(run_.structure.walls, [](const WShearWall* wall) {
      return wall->IsShearWall() && IsOpen(GetConstruction(*wall));
    });
    passes_ = !run_.now.designing ? 1 : run_.canada && iterates_ ? 3 : 2;
    const int diaphragms = (IsOn(Flexible) ? 1 : 0) + (IsOn(Rigid) ? 1 : 0);
    const float storey = GetWeight(StoreyStart) + GetWeight(StoreyEnd) +
                         static_cast<float>(diaphragms * passes_) * (GetWeight(Pass) + GetWeight(RigidPassStart));
    total_ = storey * static_cast<float>(std::max(run_.GetLevelCount(), 1) * (run_.now.designing ? Cycles : 1));
  }
  bool ChoosesWalls() const { return run_.now.designing && run_.now.choosesWalls; }
  // Returns the failures that the loads alone cause, whatever the walls are. These are known before any force is
  // calculated.
  RunFindings FindFaultsOfLoads() {
    RunFindings faults;
    if (run_.input.program == ProgramId::Strutwell || !CanStart() || !RunSteps(RunStart)) return faults;
    AssignLoadsToShearLines(run_);
    std::ranges::copy_if(run_.results.findings, std::back_inserter(faults), &RunFinding::IsFailure);
    return faults;
  }
  // Tells a run that chooses walls that its results are probably reported without a second run.
  void ExpectNoSecondRun() { isOnlyRun_ = true; }
  // True if the seismic force includes an increase that only the walls of earlier cycles required.
  bool HasUnneededIncrease() const { return hasUnneededIncrease_; }

  BuildingDesignResults Run() {
    BuildingDesignResults& results = run_.results;
    if (!CanStart()) return std::move(results);
    const bool finished = RunAll();
    if (!finished) {
      BuildingDesignResults cancelled;
      cancelled.outcome = LateralOutcome::Cancelled;
      return cancelled;
    }
    results.outcome = LateralOutcome::Done;
    results.designed = run_.now.designing;
    results.passed = results.designed && !HasFailure(results.findings);
    results.loads = std::move(run_.loads);
    return std::move(results);
  }

 private:
  bool IsOn(WDiaphragmMode diaphragm) const {
    return diaphragm == Rigid ? run_.structure.rigidAnalysis : run_.structure.flexibleAnalysis;
  }

  bool CanStart() {
    if (run_.GetLevelCount() == 0 || run_.structure.walls.IsEmpty()) run_.Fail({.code = FindingCode::NoWalls});
    if (!IsOn(Flexible) && !IsOn(Rigid)) run_.Fail({.code = FindingCode::NoDiaphragmChosen});
    return !HasFailure(run_.results.findings);
  }

  bool RunAll() {
    if (run_.input.extent == RunExtent::LoadsOnly || !run_.input.features.fullRun) return RunLoadsOnly();
    if (!RunSteps(RunStart)) return false;
    const RunFindings atStart = run_.results.findings;
    if (!RunCycles(0)) return false;
    // Runs the cycles from `afterRedundancy` on again, at most `mostRounds` times, if the last cycle made a regular
    // building irregular in torsion. This may happen since walls that have to be built alike get their common
    // construction only before the last cycle.
    constexpr int afterRedundancy = 2, mostRounds = 5;
    for (int round = 0; round < mostRounds && run_.now.designing && DesignForFoundIrregularity(run_); ++round) {
      run_.results.findings = atStart;
      if (!RunCycles(afterRedundancy)) return false;
    }
    for (const SeismicIncrease increase : {SeismicIncrease::Redundancy, SeismicIncrease::Torsion})
      if (!TryWithout(increase, atStart)) return false;
    for (const SeismicIncrease increase : {SeismicIncrease::Redundancy, SeismicIncrease::Torsion})
      for (const int direction : {0, 1}) hasUnneededIncrease_ |= hasSeismic_ && IsUnneeded(run_, increase, direction);
    return RunSteps(RunEnd);
  }

  // Seismic forces may have been increased by the redundancy factor, or by accidental torsion, only because the
  // walls of earlier cycles required it. If the final walls don't require this increase, designs the building
  // again without it: first without it in both directions, and if that fails, in one direction at a time.
  // Returns false if the user ended the run.
  bool TryWithout(SeismicIncrease increase, const RunFindings& atStart) {
    std::vector<int> unneeded;
    for (const int direction : {0, 1})
      if (run_.now.designing && IsUnneeded(run_, increase, direction)) unneeded.push_back(direction);
    if (unneeded.empty()) return true;
    bool without = false;
    if (!TryWithout(increase, unneeded, atStart, without)) return false;
    // Accidental torsion is applied in both directions or in none, so it can't be left out in a single direction.
    if (without || unneeded.size() == 1 || increase == SeismicIncrease::Torsion) return true;
    for (const int direction : unneeded)
      if (IsUnneeded(run_, increase, direction) && !TryWithout(increase, {direction}, atStart, without)) return false;
    return true;
  }

  // Designs the building again without an increase of the seismic force in `directions`: without the redundancy factor,
  // or without accidental torsion. Tries this first with the lightest walls that suffice, then with the present walls.
  // Sets `without` to true if the new design isn't irregular in torsion, and has no more failures than the old one.
  // Otherwise sets it to false, and the former design stays. Returns false if the user ended the run.
  bool TryWithout(SeismicIncrease increase, const std::vector<int>& directions, const RunFindings& atStart,
                  bool& without) {
    const int failures = CountFailures(run_.results.findings);
    for (const bool asTheyAre : {false, true}) {
      Attempt attempt(run_);
      for (const int direction : directions) LeaveOut(run_, increase, direction);
      const SetRevert keeping(keepsWalls_, asTheyAre);
      for (int time = 0; time < 2; ++time) {  // the first time finds the forces, the second one walls that resist them
        run_.results.findings = atStart;
        if (!RunCycles(Cycles - 1)) return false;
      }
      const int remaining = CountFailures(run_.results.findings);
      without = !DesignForFoundIrregularity(run_) && remaining <= failures;
      if (!without) continue;
      attempt.Accept();
      return true;
    }
    return true;
  }

  bool RunCycles(int first) {
    for (int cycle = first; cycle < Cycles; ++cycle) {
      if (!IsNeeded(cycle)) continue;
      run_.now.cycle = cycle;
      run_.now.lastCycle = run_.now.designing && cycle == Cycles - 1;
      if (!(run_.now.lastCycle ? RunLastCycle() : RunCycle())) return false;
    }
    return true;
  }

  // Runs the last cycle with the lightest walls that resist their forces. Since forces follow the
  // stiffness of walls, some walls may then fail. In that case the cycle runs again with the heavier
  // walls, and the result with fewer failures stays.
  bool RunLastCycle() {
    if (keepsWalls_) return SettleWalls(StrongerBy::CloserNails);
    UnifyWallGroups(run_);
    const BuildingDesignResults heavier = run_.results;
    savesPanels_ = LightenWalls(run_);
    if (!SettleWalls(StrongerBy::CloserNails)) return false;
    // With more failures than this, heavier walls would hardly remedy all, so they aren't tried. A larger number would
    // only cost time.
    constexpr int few = 8;
    const int failures = CountFailures(run_.results.findings);
    if (failures == 0 || failures > few || !savesPanels_ || HasFailure(heavier.findings)) return true;
    Attempt attempt(run_);
    run_.results = heavier;
    if (!SettleWalls(StrongerBy::ThickerPanels)) return false;
    if (CountFailures(run_.results.findings) < failures) attempt.Accept();
    return true;
  }

  bool SettleWalls(StrongerBy means) {
    const RunFindings before = run_.results.findings;
    run_.results.untilTightened.clear();
    if (!RunAndTighten(before)) return false;
    WallStrengthening strengthening(run_);
    StoreyStiffening stiffening(run_, means);
    while (strengthening.Change() || stiffening.Change())
      if (!RunAndTighten(before)) return false;
    savesPanels_ |= stiffening.HasStrengthened();
    // Other distributions of force don't remedy failures, so a trial that fails ends without them.
    const bool failsTrial = run_.input.isTrial && HasFailure(run_.results.findings);
    if (!IsOn(Rigid) || !Settles(Rigid) || failsTrial) return true;
    const SetRevert trying(triesOthers_, true);
    return RunAndTighten(before);
  }

  // Runs the last cycle. If storeys drift too far under wind, runs it again for hold-downs that are tightened again
  // when the wood is dry. In Canada these results stay, since the search for stiffer walls can't remedy a gap below
  // hold-downs. In the US no limit is required, so they stay only if all storeys then keep the recommended one.
  // `before`: the findings of earlier steps. Returns false if the user ended the run.
  bool RunAndTighten(const RunFindings& before) {
    run_.results.findings = before;
    if (!RunCycle()) return false;
    // US: this drift has no effect on the walls, so only the run whose results are reported considers tightening.
    const bool isPreliminary = !run_.canada && run_.now.choosesWalls && !isOnlyRun_;
    if (!run_.results.untilTightened.empty() || isPreliminary) return true;
    RunFindings storeys = FindDriftsToTighten(run_);
    if (storeys.empty()) return true;
    Attempt attempt(run_);
    run_.results.untilTightened = std::move(storeys);
    run_.results.findings = before;
    if (!RunCycle()) return false;
    if (run_.canada || !DriftsTooFarUnderWind(run_)) attempt.Accept();
    return true;
  }

  bool RunLoadsOnly() {
    run_.loads = {};
    AssignLoadsToShearLines(run_);
    for (int level = run_.GetLevelCount(); level >= 1; --level) {
      if (!run_.progress.Advance(0)) return false;
      AssembleFaceAndLineLoads(run_, level);
    }
    MergeRoofUplift(run_);
    return true;
  }

  // True if the cycle has to run. Cycle 0 finds the forces and the first walls, cycle 1 applies redundancy, cycle 2
  // applies torsion, and cycle 3 gives the final results.
  bool IsNeeded(int cycle) const {
    switch (cycle) {
      case 0: return true;
      case 1: return run_.now.designing && hasSeismic_ && !(run_.results.foundRedundancy == RedundancyFactors());
      case 2: return run_.now.designing && hasSeismic_ && !run_.canada;
      default: return run_.now.designing;
    }
  }

  bool RunCycle() {
    run_.loads = {};
    run_.floors.clear();
    if (!RunSteps(CycleStart)) return false;
    for (int level = run_.GetLevelCount(); level >= 1; --level)
      if (!RunStorey(level)) return false;
    return RunSteps(CycleEnd);
  }

  bool RunStorey(int level) {
    run_.now.pass = 0;
    run_.progress.Show(run_.now.lastCycle ? RunStage::Checking : RunStage::FlexibleForces, level);
    if (!RunSteps(StoreyStart, level)) return false;
    const RunFindings before = run_.results.findings;
    if (!RunPasses(level)) return false;
    if (run_.now.lastCycle) {
      WallStrengthening strengthening(run_, level);
      while (strengthening.Change()) {
        run_.results.findings = before;
        if (!RunPasses(level)) return false;
      }
    }
    run_.now.pass = 0;
    return RunSteps(StoreyEnd, level);
  }

  bool RunPasses(int level) {
    if (IsOn(Flexible) && !RunPasses(Flexible, level)) return false;
    if (!IsOn(Rigid)) return true;
    if (!run_.now.lastCycle) run_.progress.Show(RunStage::RigidForces, level);
    return RunPasses(Rigid, level);
  }

  // True if the design repeats its passes for this kind of diaphragm until forces and stiffnesses agree. A rigid
  // diaphragm distributes its force by the stiffness of the walls, which in turn depends on their force.
  bool Settles(WDiaphragmMode diaphragm) const {
    return diaphragm == Rigid && run_.now.designing && run_.now.lastCycle &&
           run_.Settings().distribution == ForceSharing::ByStiffness;
  }

  bool RunPasses(WDiaphragmMode diaphragm, int level) {
    // Braced walls are designed for flexible diaphragms only. The passes for rigid
    // diaphragms only compute the forces on their lines.
    const bool onlyForces = diaphragm == Rigid && run_.input.program == ProgramId::Strutwell;
    const SetRevert designing(run_.now.designing, run_.now.designing && !onlyForces);
    const RedundancyFactors& redundancy = run_.results.redundancy;
    if (hasSeismic_) run_.progress.ShowRedundancy({redundancy(0, diaphragm), redundancy(1, diaphragm)});
    const bool settles = Settles(diaphragm);
    run_.tightForces.clear();
    int passes = passes_ + (settles ? MostSettlingPasses : 0);
    RigiditySearch search(run_, level);
    for (int pass = 1; pass <= passes; ++pass) {
      run_.now.pass = pass;
      run_.now.finalPass = pass == passes;
      settling_ = settles && !run_.now.finalPass;
      run_.now.redesign = run_.now.designing && (pass >= 2 || run_.now.lastCycle);
      if (!run_.now.lastCycle) {
        const bool again = pass > 1;
        if (diaphragm == Flexible)
          run_.progress.Show(again ? RunStage::FlexibleRedesign : RunStage::FlexibleDesign, level);
        else
          run_.progress.Show(again ? RunStage::RigidRedesign : RunStage::RigidDesign, level);
      }
      if (diaphragm == Rigid && !RunSteps(RigidPassStart, level, diaphragm)) return false;
      if (!RunSteps(Pass, level, diaphragm)) return false;
      if (!settling_) continue;
      search.Step();
      if (pass == 1 && triesOthers_ && HasSlackHolddowns(run_, level)) {
        std::optional<LineForces> found = FindTightForces(level);
        if (!found) return false;
        run_.tightForces = std::move(*found);
      }
      if (!search.Rests() && pass + 1 < passes) continue;
      passes = pass + 1 + (triesOthers_ && search.TryOther() ? MostSettlingPasses : 0);
    }
    if (settles) search.Finish();
    return true;
  }

  // The force on each shear line.
  using LineForces = std::vector<ByCase<float>>;
  // Returns the forces on the shear lines while the hold-downs are still tight, before the wood has shrunk. The walls
  // are stiffer then, so a rigid diaphragm distributes its force to the lines in another way. Returns nothing if the
  // user ended the run. Works on a copy of the run, so that the present results stay.
  std::optional<LineForces> FindTightForces(int level) {
    LateralRun tight = run_;
    RigiditySearch search(tight, level);
    for (int pass = 0; pass < MostSettlingPasses && !search.Rests(); ++pass) {
      for (const std::span<const Step> steps : {std::span<const Step>(RigidPassStart), std::span<const Step>(Pass)})
        if (!RunSteps(tight, steps, level, Rigid, HolddownState::Tight)) return {};
      search.Step();
    }
    LineForces forces;
    for (int line = 0; line < std::ssize(tight.loads.lines); ++line) forces.push_back(tight.At(line, level).force);
    return forces;
  }

  bool Applies(const Step& step, int level) const {
    const auto asks = [&](When when) { return (step.when & when) != 0; };
    const bool designing = run_.now.designing, last = run_.now.lastCycle;
    return !(asks(Designing) && !designing) && !(asks(Deflection) && !run_.Settings().calculateDeflection) &&
           !(asks(FirstCycle) && run_.now.cycle != 0) && !(asks(LastCycle) && !last) &&
           !(asks(EarlierCycles) && last) && !(asks(Canada) && !run_.canada) && !(asks(US) && run_.canada) &&
           !(asks(BelowTop) && level == run_.GetLevelCount()) && !(asks(HasSeismic) && !hasSeismic_) &&
           !(asks(LastOrForces) && designing && !last) && !(asks(FlexibleOn) && !IsOn(Flexible)) &&
           !(asks(RigidOn) && !IsOn(Rigid)) && !(asks(Settled) && settling_) && !(asks(Settling) && !settling_) &&
           !(asks(WithIteration) && !(iterates_ && run_.now.finalPass));
  }

  // Runs those of the steps that the present cycle needs. Returns false if the user ended the run. `diaphragm`: the
  // kind of diaphragm that the steps compute; if empty, each step computes the kind in its row of the table.
  bool RunSteps(std::span<const Step> steps, int level = 0, std::optional<WDiaphragmMode> diaphragm = {}) {
    return RunSteps(run_, steps, level, diaphragm, HolddownState::Loose);
  }
  bool RunSteps(LateralRun& run, std::span<const Step> steps, int level, std::optional<WDiaphragmMode> diaphragm,
                HolddownState holddowns) {
    for (const Step& step : steps) {
      if (!run_.progress.Advance(0)) return false;
      if (!Applies(step, level)) continue;
      if (const auto* whole = std::get_if<0>(&step.action))
        (*whole)(run);
      else if (const auto* storey = std::get_if<1>(&step.action))
        (*storey)(run, level);
      else if (const auto* pass = std::get_if<2>(&step.action))
        (*pass)(run, level, diaphragm.value_or(step.diaphragm));
      else
        std::get<3>(step.action)(run, level, diaphragm.value_or(step.diaphragm), holddowns);
      if (level > 0 && !run_.progress.Advance(step.weight / total_)) return false;
    }
    return true;
  }

  LateralRun run_;
  bool hasSeismic_ = false, iterates_ = false, settling_ = false;
  bool isOnlyRun_ = false, hasUnneededIncrease_ = false;
  bool keepsWalls_ = false;   // the last cycle doesn't choose lighter walls
  bool savesPanels_ = false;  // the last cycle chose thin panels, so thicker ones may remedy failures
  bool triesOthers_ = false;  // true once walls are chosen: looks for other possible distributions of force
  int passes_ = 1;
  float total_ = 1;
};

// The design warns about default values that the user left unchanged in walls. Designed walls no longer show what the
// user left unchanged, so this replaces the warnings in `findings` by those from the walls as entered.
void KeepEntriesAsNew(RunFindings& findings, const RunFindings& asEntered) {
  const auto isOfEntries = [](const RunFinding& finding) { return finding.code == FindingCode::EntriesAsNew; };
  std::erase_if(findings, isOfEntries);
  std::ranges::copy_if(asEntered, std::back_inserter(findings), isOfEntries);
}

// Copies the reasons for which the first run (`chosen`) added hold-downs. The second run treats these hold-downs as if
// the user had entered them, so it knows no reason for them.
void KeepReasonsOfHolddowns(std::vector<HolddownResult>& holddowns, const std::vector<HolddownResult>& chosen) {
  const auto place = [](const HolddownResult& result) {
    return std::tuple(result.wall, result.opening, result.end, result.level, result.row, result.diaphragm,
                      result.lintel, result.ofPost);
  };
  std::map<decltype(place(HolddownResult())), AnchorageNote> reasons;
  for (const HolddownResult& result : chosen) reasons.emplace(place(result), result.note);
  for (HolddownResult& result : holddowns)
    if (const auto reason = reasons.find(place(result));
        result.held && result.note == AnchorageNote::None && reason != reasons.end())
      result.note = reason->second;
}

// True if the failures that the run with open walls found also hold for the walls that it chose. Failures of a storey
// or of the building, such as a weak storey, may belong to the walls of an earlier cycle. `ofLoads`: failures that the
// loads alone cause for the chosen walls.
bool HoldForChosenWalls(const RunFindings& findings, const RunFindings& ofLoads) {
  return std::ranges::all_of(findings, [&](const RunFinding& finding) {
    const auto isSame = [&](const RunFinding& fault) { return fault.IsSameKind(finding); };
    return !finding.IsFailure() || finding.wall >= 0 || finding.line >= 0 || std::ranges::any_of(ofLoads, isSame);
  });
}
}  // namespace

// Designs the building, then runs again with the chosen walls as if the user had entered them. While walls are being
// chosen, redundancy, torsion and stiffness still depend on walls of earlier cycles. The second run depends on the
// final walls only, so its results are those of the building as designed. If the loads alone make the design fail, the
// user has to correct them first. Then there is no second run, unless it may contradict the first one.
BuildingDesignResults DesignBuilding(const WStructure& structure, const DesignInput& input, WProgress& progress) {
  constexpr float choosing = 0.6f;
  PartOfProgress first(progress), second(progress);
  Design design(structure, input, first);
  const bool chooses = design.ChoosesWalls();
  if (chooses) first.SetPart(choosing), second.SetPart(1 - choosing);
  const bool failsByLoads = chooses && !Design(structure, input, progress).FindFaultsOfLoads().empty();
  if (failsByLoads) design.ExpectNoSecondRun();
  BuildingDesignResults results = design.Run();
  if (!chooses || results.outcome != LateralOutcome::Done || HasFinding(results.findings, FindingCode::DesignsUnlike) ||
      (input.isTrial && !results.passed))
    return results;
  WStructure built = structure;
  if (!EnterDesigns(built, results, structure.rigidAnalysis ? Rigid : Flexible)) return results;
  if (failsByLoads && !design.HasUnneededIncrease()) {
    const RunFindings ofLoads = Design(built, input, progress).FindFaultsOfLoads();
    if (!ofLoads.empty() && HoldForChosenWalls(results.findings, ofLoads)) return results;
  }
  first.Finish();
  BuildingDesignResults judged = Design(built, input, second).Run();
  if (judged.outcome != LateralOutcome::Done) return judged;
  judged.structure = results.structure;
  KeepEntriesAsNew(judged.findings, results.findings);
  KeepReasonsOfHolddowns(judged.holddowns, results.holddowns);
  return judged;
}
