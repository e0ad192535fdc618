// Warns of values of the site, the roofs and the settings that are right only by other
// codes, for other buildings or in other units.
#include <algorithm>
#include <cmath>
#include <tuple>

#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/review/ReviewSteps.h"
#include "building/site/SiteRules.h"
#include "building/site/WSeismicSite.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

// US: warns of wind speeds that may belong to another risk category or code. The maps have a speed for each
// category, but the speed stays when the category is changed, as when a fire station begins as a copy of a
// house. Maps before ASCE 7-10 had 85 or 90 mph for most places, and those of today have more. The service wind
// speed doesn't follow the design speed either.
void TellOfWindSpeeds(LateralRun& run) {
  const WWindData& wind = run.structure.site.wind;
  if (run.canada || !run.structure.loads.HasLoadType(WLoadType::WindShear)) return;
  const Importance importance = run.structure.site.general.importance;
  const bool fromMap = !run.Settings().HasOlderWind() && HasGenerated(run.structure, WLoadType::WindShear);
  if (fromMap && (importance == Importance::High || importance == Importance::PostDisaster))
    run.Warn({.code = FindingCode::WindSpeedOfCategory});
  constexpr int secondsPerHour = 3600;
  const float most = importance == Importance::Low ? 85.5f : 90.5f;
  if (fromMap && wind.speed < ToInternalLength(most, Imperial, Scale::Mile) / secondsPerHour)
    run.Warn({.code = FindingCode::WindSpeedOfOlderCode});
  else if (wind.GetSpeedRatio() > 1 + DefaultTolerance)
    run.Warn({.code = FindingCode::ServiceWindStronger});
}

// Canada: warns if accelerations of the 2015 code are used with the 2020 code, which leads to as little as a third of
// the force. The 2020 code has accelerations for each site class, and the program knows them for few places.
void TellOfOlderHazard(LateralRun& run) {
  if (run.canada && run.Settings().IsNbcAtLeast(2020) && HasGenerated(run.structure, WLoadType::Seismic) &&
      IsHazardOf2015(run.structure.site.seismic, run.input.settings.buildingDefaults.location))
    run.Warn({.code = FindingCode::HazardOfOlderCode});
}

// US: warns if SD1 was probably entered as S1: soil reports and map websites list SDS and SD1 next
// to Ss and S1. Where earthquakes matter, S1 on the maps is at most 0.55 Ss, and mostly 0.35 Ss. On
// soil of class D, SD1 is 0.6 to 0.75 SDS.
void TellOfDesignAccelerations(LateralRun& run) {
  constexpr float most = 0.57f, matters = 0.25f;
  const WSeismicSite site(run.structure.site, run.Settings());
  const float Ss = site.GetSpectralValue(0), S1 = site.GetSpectralValue(2);
  if (!run.canada && run.Settings().HasAsceEarthquakes() && HasGenerated(run.structure, WLoadType::Seismic) &&
      Ss >= matters && S1 > most * Ss)
    run.Warn({.code = FindingCode::DesignAccelerations, .values = {Ss / S1}});
}

// US: warns if a roof slope was probably entered as a rise in 12 inches, while the program expects degrees. A slope of
// 3 to 12 whole degrees is doubtful: real roofs have a whole rise, which leads to other angles.
void TellOfRoofPitch(LateralRun& run) {
  if (run.canada || !HasGenerated(run.structure, WLoadType::WindShear)) return;
  constexpr float least = 3, most = 12;
  for (const WBlock* block : run.structure.blocks) {
    const auto isRise = [&](const WRoofPanel& panel) {
      return panel.type != WRoofPanelType::Joined && panel.slope >= least && panel.slope <= most &&
             AreEqual(panel.slope, std::round(panel.slope));
    };
    const auto found = std::ranges::find_if(block->panels, isRise);
    if (!block->IsFlatRoof() && found != block->panels.end())
      return run.Warn({.code = FindingCode::RoofPitchInDegrees, .values = {found->slope}});
  }
}

// US: warns if a factor above 1 raises the shear strength. The factor is for codes with lower values: older codes let
// wind raise them by a third or by 40 %, which the values of today include.
void TellOfRaisedStrength(LateralRun& run) {
  for (const auto& [group, type, code] :
       {std::tuple(WForceGroup::Wind, WLoadType::WindShear, FindingCode::WindStrengthRaised),
        {WForceGroup::Seismic, WLoadType::Seismic, FindingCode::SeismicStrengthRaised}}) {
    const float factor = run.Settings().capacityFactor[group];
    if (factor > 1 + DefaultTolerance && run.structure.loads.HasLoadType(type))
      run.Warn({.code = code, .values = {factor}});
  }
}

// US: warns of gypsum board that resists wind in segments which are more than twice as high as long. LTRP 4.3.3 lets
// only wood panels and fibreboard do so, but the user may have unticked the setting that keeps this limit.
void TellOfNarrowBoards(LateralRun& run) {
  constexpr float highest = 2.0001f;
  if (run.canada || run.Settings().designCode != LateralCode::US || run.Settings().ignoreBesideNarrow) return;
  for (size_t index = 0; index < run.results.walls.size(); ++index) {
    const WallResults& wall = run.results.walls[index];
    const auto isGypsum = [&](DesignRow row, WDiaphragmMode diaphragm, size_t side) {
      return wall.designs(row, diaphragm).construction.sides.at(side).sheathing.GetDesignClass() ==
             SheathingClass::Gypsum;
    };
    const auto counts = [&](const SegmentResults& segment) {
      for (const DesignRow row : {DesignRow::WindSide1, DesignRow::WindSide0})
        for (const WDiaphragmMode diaphragm : Diaphragms)
          for (const size_t side : {0u, 1u})
            if (const SegmentCase& own = segment.cases(row, diaphragm); own.counts && own.aspectRatio > highest &&
                                                                        own.sideResistance.at(side) > 0 &&
                                                                        isGypsum(row, diaphragm, side))
              return true;
      return false;
    };
    if (run.structure.loads.HasLoadType(WLoadType::WindShear) && std::ranges::any_of(wall.segments, counts))
      return run.Warn({.code = FindingCode::NarrowBoardsCount});
  }
}

}  // namespace

void TellOfDoubtfulValues(LateralRun& run) {
  TellOfWindSpeeds(run);
  TellOfOlderHazard(run);
  TellOfDesignAccelerations(run);
  TellOfRoofPitch(run);
  TellOfRaisedStrength(run);
  TellOfNarrowBoards(run);
}
