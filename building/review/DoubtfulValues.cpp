// Values of the site, the roofs and the settings that are right by other codes, for other buildings or in other units.
#include <algorithm>
#include <cmath>
#include <tuple>

#include "building/lateral/DesignSteps.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/site/SiteRules.h"
#include "building/site/WSeismicSite.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

// US: an engineer takes the speed from a map. Each risk category has one, and the speed stays when the category is
// changed, as for a fire station that begins as a copy of a house. The maps of before ASCE 7-10 had 85 or 90 mph for
// most places, where those of today have more. Nor does the service speed change with the other one.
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

// Canada: the code of 2020 has accelerations for each site class, which few places have here. Who enters those of last
// year's report gets down to a third of the force.
void TellOfOlderHazard(LateralRun& run) {
  if (run.canada && run.Settings().IsNbcAtLeast(2020) && HasGenerated(run.structure, WLoadType::Seismic) &&
      IsHazardOf2015(run.structure.site.seismic, run.input.settings.buildingDefaults.location))
    run.Warn({.code = FindingCode::HazardOfOlderCode});
}

// US: reports of soil and of the maps' web pages have SDS and SD1 beside Ss and S1. Where earthquakes matter the maps
// have an S1 of up to 0.55 Ss, in most places 0.35; soil of class D makes SD1 0.6 to 0.75 SDS.
void TellOfDesignAccelerations(LateralRun& run) {
  constexpr float most = 0.57f, matters = 0.25f;
  const WSeismicSite site(run.structure.site, run.Settings());
  const float Ss = site.GetSpectralValue(0), S1 = site.GetSpectralValue(2);
  if (!run.canada && run.Settings().HasAsceEarthquakes() && HasGenerated(run.structure, WLoadType::Seismic) &&
      Ss >= matters && S1 > most * Ss)
    run.Warn({.code = FindingCode::DesignAccelerations, .values = {Ss / S1}});
}

// US: everybody says "6 in 12", while a slope is entered in degrees. Rises in 12 give no whole ones as small.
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

// US: the factor of the settings is for codes that allow less. Older ones let wind add a third or 40 % to values that
// did not hold it yet; those of today do.
void TellOfRaisedStrength(LateralRun& run) {
  for (const auto& [group, type, code] :
       {std::tuple(WForceGroup::Wind, WLoadType::WindShear, FindingCode::WindStrengthRaised),
        {WForceGroup::Seismic, WLoadType::Seismic, FindingCode::SeismicStrengthRaised}}) {
    const float factor = run.Settings().capacityFactor[group];
    if (factor > 1 + DefaultTolerance && run.structure.loads.HasLoadType(type))
      run.Warn({.code = code, .values = {factor}});
  }
}

}  // namespace

void TellOfDoubtfulValues(LateralRun& run) {
  TellOfWindSpeeds(run);
  TellOfOlderHazard(run);
  TellOfDesignAccelerations(run);
  TellOfRoofPitch(run);
  TellOfRaisedStrength(run);
}
