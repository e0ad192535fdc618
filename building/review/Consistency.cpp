// Whether what came out is what was designed for.
#include <algorithm>
#include <array>
#include <cmath>

#include "building/lateral/DesignSteps.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/lateral/PartialWind.h"
#include "building/lateral/StepFunctions.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/PlanShape.h"
#include "building/walls/WallFraming.h"
#include "common/units/Tolerances.h"

namespace {

// Other systems, such as a storey of concrete below a wooden house: the site has one factor for all, and generation one
// weight.
void TellOfOtherSystems(LateralRun& run) {
  const auto isGenerated = [](const WLoad& load) {
    return load.GetLoadType() == WLoadType::Seismic && load.GetOrigin() == WLoadOrigin::Generated;
  };
  if (!run.structure.loads.FindMatch(isGenerated)) return;
  for (const WShearWall* wall : run.structure.walls)
    if (wall->IsProprietary())
      run.Warn({.code = FindingCode::OtherSystem,
                .level = wall->level,
                .detail = run.canada ? FindingDetail::ByNbc : FindingDetail::None,
                .subject = run.canada ? "the Rd Ro of the site (NBC 4.1.8.9)" : "the R of the site (ASCE 7 12.2.3)"});
}

// By a setting walls are designed for each diaphragm alone. Built as for the other one they may fail.
void TellOfTwoDesigns(LateralRun& run) {
  const auto isUnlike = [](const WallResults& wall) {
    return std::ranges::any_of(DesignRows, [&](DesignRow row) {
      const WallDesign &flexible = wall.designs(row, WDiaphragmMode::Flexible),
                       &rigid = wall.designs(row, WDiaphragmMode::Rigid);
      return flexible.made && rigid.made && !IsSameDesign(flexible.construction, rigid.construction);
    });
  };
  if (!run.Settings().worstDiaphragm && std::ranges::any_of(run.results.walls, isUnlike))
    run.Warn({.code = FindingCode::DesignsUnlike});
}

// ASCE 7 12.3.3, of what the user says about the building: extreme torsion, weak storeys.
void CheckEnteredIrregularities(LateralRun& run) {
  const WSeismicSite site(run.structure.site, run.Settings());
  const WSeismicData& data = site.GetData();
  constexpr int categoryD = 3;
  if (run.Settings().designCode == LateralCode::UBC) return;
  if (site.GetDesignCategory() >= categoryD && !data.HasIrregularity(SiteIrregularity::PlanShape) &&
      HasReentrantCorner(run.outlines))
    run.Warn({.code = FindingCode::ReentrantCorner});
  if (site.GetIrregularityCase(false) == 0) return;
  const auto fail = [&](FindingDetail which, float number, WDiaphragmMode diaphragm) {  // of tables 12.3-1 and 12.3-2
    run.Fail({.code = FindingCode::IrregularityForbidden,
              .values = {number},
              .detail = which,
              .cases = {WForceGroup::Seismic, diaphragm}});
  };
  if (run.structure.rigidAnalysis && site.GetDesignCategory() > categoryD && !data.torsionByProgram &&
      data.HasIrregularity(SiteIrregularity::ExtremeTorsional))  // flexible diaphragms don't hand torsion on
    fail(FindingDetail::ExtremeTorsion, 1, WDiaphragmMode::Rigid);
  if (data.HasIrregularity(SiteIrregularity::WeakStorey) || data.HasIrregularity(SiteIrregularity::ExtremeWeakStorey))
    fail(FindingDetail::WeakStorey, 5, WDiaphragmMode::Both);
}

// Irregularities of ASCE 7 table 12.3-2 that only the design finds, in a building that is otherwise regular.
void CheckStoreysUnderLimit(LateralRun& run) {
  constexpr float weakStorey = 0.8f;  // irregularity 5a
  for (const StoreyStrengthRatio& storey : run.results.storeyRatios)
    if (storey.ratio < weakStorey)
      run.Fail({.code = FindingCode::ShortPeriodLimitLost, .level = storey.level, .detail = FindingDetail::WeakStorey});
  // Irregularity 4: the site's form asks for it.
  const auto standsAboveNoWall = [&](const HolddownResult& end) {
    return (end.lintel || end.ofPost) && IsSeismic(end.row) && end.line >= 0;
  };
  if (std::ranges::any_of(run.results.holddowns, standsAboveNoWall))
    run.Warn({.code = FindingCode::ShortPeriodLimitLost, .detail = FindingDetail::InPlaneDiscontinuity});
}

// Whether the design needs no redundancy factor and found no torsional irregularity, in any direction.
bool TurnsLittle(const BuildingDesignResults& results) {
  constexpr float regular = 1 + DefaultTolerance;
  return results.foundRedundancy.GetLargest() <= regular &&
         std::ranges::none_of(results.storeys, [](const StoreyResults& storey) {
           return storey.torsion[0].irregular || storey.torsion[1].irregular;
         });
}

// ASCE 7 12.8.1.3: SDS is limited for regular buildings, in both directions or in none. What the shape tells was known
// when loads were made; how much a building turns, and how strong its storeys are, comes out of the design.
void CheckShortPeriodLimit(LateralRun& run) {
  if (run.canada) return;
  const std::array<bool, 2> limited = FindLimitedSds(run.structure.generation);
  const bool turnsLittle = TurnsLittle(run.results);
  const auto lose = [&](FindingDetail why) { run.Fail({.code = FindingCode::ShortPeriodLimitLost, .detail = why}); };
  if (!limited[0] && !limited[1]) {
    const auto isChecked = [](const StoreyResults& storey) {
      return storey.torsion[0].checked && storey.torsion[1].checked;
    };
    const bool forbidden = run.results.seismic.baseShear[0].torsionForbidsLimit;  // by the user's word alone
    if (forbidden && turnsLittle && std::ranges::all_of(run.results.storeys, isChecked))
      run.Warn({.code = FindingCode::ShortPeriodLimitUnused});
  } else if (HasReentrantCorner(run.outlines) || HasSetback(run.outlines) ||
             HasEndingLine(run.structure, run.Settings())) {
    lose(FindingDetail::Shape);  // loads of an earlier version of the program, as the next
  } else if (limited[0] != limited[1]) {
    lose(FindingDetail::OneDirection);
  } else if (!turnsLittle) {
    lose(FindingDetail::None);
  } else {
    CheckStoreysUnderLimit(run);
  }
}

// ASCE 7 12.3.3.1. The line that gives way furthest is too weak for those on the other side.
void RefuseExtremeTorsion(LateralRun& run, int level, const StoreyResults::Torsion& torsion) {
  const auto worst = std::ranges::max_element(torsion.foundCases, {}, &TorsionCase::ratio);
  if (worst == torsion.foundCases.end()) return;
  constexpr float extreme = 1.4f;  // table 12.3-1, type 1b
  const bool high = std::abs(worst->high.drift) > std::abs(worst->low.drift);
  run.Fail({.code = FindingCode::ExtremeTorsionForbidden,
            .level = level,
            .line = (high ? worst->high : worst->low).line,
            .values = {worst->ratio, extreme},
            .subject = WSeismicSite(run.structure.site, run.Settings()).GetCategoryText(),
            .cases = {WForceGroup::Seismic, WDiaphragmMode::Rigid}});
}

void CheckRedundancyAndTorsion(LateralRun& run) {
  for (int direction : {0, 1}) {
    for (WDiaphragmMode diaphragm : Diaphragms) {
      const float designed = run.results.redundancy(direction, diaphragm);
      const float found = run.results.foundRedundancy(direction, diaphragm);
      if (found > designed + DefaultTolerance)
        run.Fail({.code = FindingCode::RedundancyWorse,
                  .values = {designed, found},
                  .cases = {WForceGroup::Seismic, diaphragm}});
    }
    if (run.canada) continue;  // accidental torsion is always designed for; irregularities are judged elsewhere
    constexpr int categoryE = 4;
    const FindingCases rigid(WForceGroup::Seismic, WDiaphragmMode::Rigid);
    for (size_t index = 0; index < run.results.storeys.size(); ++index) {
      const int level = static_cast<int>(index) + 1;
      const StoreyResults::Torsion& torsion = run.results.storeys[index].torsion[direction];
      if (!torsion.checked) continue;
      if (torsion.irregular && IsWorseThanDesigned(torsion) && torsion.found > torsion.designed)
        run.Fail({.code = FindingCode::TorsionWorse,
                  .level = level,
                  .values = {torsion.designed, torsion.found},
                  .cases = rigid});
      if (torsion.extreme && run.seismicCategory >= categoryE) RefuseExtremeTorsion(run, level, torsion);
    }
  }
}

// Until here the design has tried to keep the limit.
void PermitDriftOfOneStorey(LateralRun& run) {
  if (!MayDriftFreely(run) || HasFinding(run.results.findings, FindingCode::StoreyTopples)) return;
  for (RunFinding& finding : run.results.findings)
    if (finding.code == FindingCode::DriftFailed) finding.severity = RunFinding::Severity::Warning;
}

// The envelope procedures have such winds in their load cases; the codes before ASCE 7 don't ask for them.
void TellOfWindBothWays(LateralRun& run) {
  const LayoutDesignSettings& settings = run.Settings();
  if (!HasWindBothWays(settings) || !run.structure.loads.HasLoadType(WLoadType::WindShear)) return;
  const char* clause = settings.IsNbcAtLeast(2015) ? "NBC 4.1.7.9" : "NBC 4.1.7";
  if (!run.canada)
    clause = NeedsPartialWind(run.structure, settings) ? "ASCE 7 Figure 27.3-8, cases 3 and 4"
                                                       : "ASCE 7 Figure 27.3-8, case 3";
  run.Warn({.code = FindingCode::BothDirectionsWind, .subject = clause});
}

}  // namespace

void CheckConsistency(LateralRun& run) {
  TellOfOtherSystems(run);
  TellOfTwoDesigns(run);
  if (run.structure.loads.HasLoadType(WLoadType::Seismic)) {
    if (!run.canada) CheckEnteredIrregularities(run);
    CheckShortPeriodLimit(run);
    CheckRedundancyAndTorsion(run);
    PermitDriftOfOneStorey(run);
  }
  TellOfWindBothWays(run);
}
