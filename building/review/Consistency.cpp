// Checks that the results agree with what the building was designed for.
#include <algorithm>
#include <array>
#include <cmath>

#include "building/deflection/StoreyDrifts.h"
#include "building/deflection/TorsionRules.h"
#include "building/lateral/Discontinuity.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/lateral/PartialWind.h"
#include "building/review/ReviewSteps.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/PlanShape.h"
#include "building/walls/WallFraming.h"
#include "common/units/Tolerances.h"

namespace {

// Warns of walls of another system, such as a concrete storey below a wood house. The site has only one seismic factor
// for all storeys, and load generation only one weight.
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

// Warns if walls were designed differently for flexible and for rigid diaphragms, as a setting permits. A wall that is
// built by one of these designs may fail with the other diaphragm.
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

// ASCE 7 12.3.3: checks irregularities that the user entered, such as extreme torsion and weak storeys.
void CheckEnteredIrregularities(LateralRun& run) {
  const WSeismicSite site(run.structure.site, run.Settings());
  const WSeismicData& data = site.GetData();
  constexpr int categoryD = 3;
  if (run.Settings().designCode == LateralCode::UBC) return;
  if (site.GetDesignCategory() >= categoryD && !data.HasIrregularity(SiteIrregularity::PlanShape) &&
      HasReentrantCorner(run.outlines))
    run.Warn({.code = FindingCode::ReentrantCorner});
  if (site.GetIrregularityCase(false) == 0) return;
  // Reports a failure because the code forbids an irregularity that the user entered. `number`:
  // its type in ASCE 7 table 12.3-1 or 12.3-2.
  const auto fail = [&](FindingDetail which, float number, WDiaphragmMode diaphragm) {
    run.Fail({.code = FindingCode::IrregularityForbidden,
              .values = {number},
              .detail = which,
              .cases = {WForceGroup::Seismic, diaphragm}});
  };
  if (run.structure.rigidAnalysis && site.GetDesignCategory() > categoryD && !data.torsionByProgram &&
      data.HasIrregularity(SiteIrregularity::ExtremeTorsional))  // flexible diaphragms don't transfer torsion
    fail(FindingDetail::ExtremeTorsion, 1, WDiaphragmMode::Rigid);
  if (data.HasIrregularity(SiteIrregularity::WeakStorey) || data.HasIrregularity(SiteIrregularity::ExtremeWeakStorey))
    fail(FindingDetail::WeakStorey, 5, WDiaphragmMode::Both);
}

// Reports irregularities of ASCE 7 table 12.3-2 that only the design finds, in a building that is otherwise regular.
void CheckStoreysUnderLimit(LateralRun& run) {
  // A storey is weak if it has less than this share of the strength of the storey above: ASCE 7 table 12.3-2, type 5a.
  constexpr float weakStorey = 0.8f;
  for (const StoreyStrengthRatio& storey : run.results.storeyRatios)
    if (storey.ratio < weakStorey)
      run.Fail({.code = FindingCode::ShortPeriodLimitLost, .level = storey.level, .detail = FindingDetail::WeakStorey});
}

// True if the design needs no redundancy factor above 1, and found no torsional irregularity in any direction.
bool TurnsLittle(const BuildingDesignResults& results) {
  constexpr float regular = 1 + DefaultTolerance;
  return results.foundRedundancy.GetLargest() <= regular &&
         std::ranges::none_of(results.storeys, [](const StoreyResults& storey) {
           return storey.torsion[0].irregular || storey.torsion[1].irregular;
         });
}

// Checks the limit on SDS, which ASCE 7 12.8.1.3 permits for regular buildings, in both directions or in
// none. The shape of the building was known when loads were generated, but its torsion and the strength
// of its storeys are results of the design.
void CheckShortPeriodLimit(LateralRun& run) {
  if (run.canada) return;
  const std::array<bool, 2> limited = FindLimitedSds(run.structure.generation);
  const bool turnsLittle = TurnsLittle(run.results);
  const auto lose = [&](FindingDetail why) { run.Fail({.code = FindingCode::ShortPeriodLimitLost, .detail = why}); };
  if (!limited[0] && !limited[1]) {
    const auto isChecked = [](const StoreyResults& storey) {
      return storey.torsion[0].checked && storey.torsion[1].checked;
    };
    // True if only torsional irregularity that the user entered forbids the limit on SDS.
    const bool forbidden = run.results.seismic.baseShear[0].torsionForbidsLimit;
    if (forbidden && turnsLittle && std::ranges::all_of(run.results.storeys, isChecked))
      run.Warn({.code = FindingCode::ShortPeriodLimitUnused});
  } else if (HasReentrantCorner(run.outlines) || HasSetback(run.outlines) ||
             HasEndingLine(run.structure, run.Settings())) {
    // The shape of the building forbids the limit on SDS. Only an older program
    // generated loads with this limit nevertheless.
    lose(FindingDetail::Shape);
  } else if (HasWallEndAboveNoWall(run.structure, run.Settings())) {
    lose(FindingDetail::InPlaneDiscontinuity);  // the user has moved a wall or an opening, or the program was older
  } else if (limited[0] != limited[1]) {
    // Only an older program generated loads with the limit on SDS in one direction and not in the other.
    lose(FindingDetail::OneDirection);
  } else if (!turnsLittle) {
    lose(FindingDetail::None);
  } else {
    CheckStoreysUnderLimit(run);
  }
}

// Reports extreme torsion as a failure: ASCE 7 12.3.3.1 doesn't permit it in the building's seismic category. Names the
// line that deflects furthest, since it is too weak compared with those on the other side.
void RefuseExtremeTorsion(LateralRun& run, int level, const StoreyResults::Torsion& torsion) {
  const auto worst = std::ranges::max_element(torsion.foundCases, {}, &TorsionCase::ratio);
  if (worst == torsion.foundCases.end()) return;
  // Torsion ratio above which torsion is extreme: ASCE 7 table 12.3-1, type 1b.
  constexpr float extreme = 1.4f;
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
    // Canada: all designs include accidental torsion, and irregularities are checked elsewhere.
    if (run.canada) continue;
    constexpr int categoryE = 4;
    constexpr float regular = 1.2f;  // greatest torsion ratio of a regular building: ASCE 7 table 12.3-1
    const FindingCases rigid(WForceGroup::Seismic, WDiaphragmMode::Rigid);
    for (size_t index = 0; index < run.results.storeys.size(); ++index) {
      const int level = static_cast<int>(index) + 1;
      const StoreyResults::Torsion& torsion = run.results.storeys[index].torsion[direction];
      if (!torsion.checked) continue;
      if (torsion.irregular && !torsion.designedIrregular)
        run.Fail({.code = FindingCode::TorsionWorse,
                  .level = level,
                  .values = {regular, run.results.largestTorsion},
                  .cases = rigid});
      else if (torsion.irregular && IsWorseThanDesigned(torsion) && torsion.found > torsion.designed)
        run.Fail({.code = FindingCode::TorsionWorse,
                  .level = level,
                  .values = {torsion.designed, torsion.found},
                  .cases = rigid});
      if (torsion.extreme && run.seismicCategory >= categoryE) RefuseExtremeTorsion(run, level, torsion);
    }
  }
}

// Turns failures of drift into warnings if the code permits a storey any drift. Until here they are failures, so
// that the design tries to keep the limit.
void PermitDriftOfOneStorey(LateralRun& run) {
  if (!MayDriftFreely(run) || HasFinding(run.results.findings, FindingCode::StoreyTopples)) return;
  for (RunFinding& finding : run.results.findings)
    if (finding.code == FindingCode::DriftFailed) finding.severity = RunFinding::Severity::Warning;
}

// Warns that the design leaves out wind in both directions at once. The envelope procedures have such winds in their
// load cases, and the codes before ASCE 7 don't require them.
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
