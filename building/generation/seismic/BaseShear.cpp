#include "building/generation/seismic/BaseShear.h"

#include <algorithm>
#include <numeric>

#include "building/site/FollowSite.h"
#include "building/site/SiteTables.h"
#include "building/structure/BuildingPeriods.h"
#include "common/units/Tolerances.h"

float SeismicBuilding::GetWeight() const {
  float weight = 0;
  for (int level = 1; level <= structure.GetLevelCount(); ++level) weight += structure.GetStorey(level).deadWeight;
  return weight;
}

std::string FindMissingSeismicValue(const SeismicBuilding& building) {
  const WSeismicData& data = building.GetData();
  const auto isKnown = [](float value) { return value > 0; };
  if (!std::ranges::all_of(data.R, isKnown)) return data.standard == LoadStandard::NBC ? "Rd" : "R";
  switch (data.standard) {
    case LoadStandard::Asce7:
      if (!isKnown(building.site.GetSpectralValue(0)) || !isKnown(building.site.GetSpectralValue(2)))
        return "spectral accelerations Ss and S1";
      if (!std::ranges::all_of(data.Cd, isKnown)) return "Cd";
      return isKnown(building.site.GetFa()) && isKnown(building.site.GetFv()) ? "" : "site coefficients Fa and Fv";
    case LoadStandard::UBC:
      return building.site.GetCa() && building.site.GetCv() && GetZoneFactor(data.zone)
                 ? ""
                 : "seismic coefficients Ca and Cv";
    case LoadStandard::NBC: break;
  }
  if (!std::ranges::all_of(data.overstrength, isKnown)) return "Ro";
  if (!isKnown(building.site.GetIe())) return "importance factor";
  const int periods = building.settings.IsNbcAtLeast(2015) ? 5 : 4;
  const std::string earthquake = building.site.IsFrequentRun()
                                     ? " of " + GetProbability(SeismicRun::Frequent, building.place.general.importance)
                                     : "";
  for (int period = 0; period < periods; ++period)
    if (!isKnown(building.site.GetSpectralValue(period))) return "spectral accelerations" + earthquake;
  // NBC 2015 needs the peak ground acceleration to find the site coefficients F(T); later editions don't.
  const bool since2020 = building.settings.IsNbcAtLeast(2020);
  if (building.settings.IsNbcAtLeast(2015) && !since2020 && data.siteClass != SiteClass::F && !isKnown(data.PGA))
    return "peak ground acceleration PGA";
  // For site class F the engineer enters a site coefficient for each period, and each is checked here. The spectrum
  // wouldn't show that the one for 0.2 s is missing, since S(0.2) is at least S(0.5).
  for (int period = 0; building.settings.IsNbcAtLeast(2015) && !since2020 && period < periods; ++period)
    if (!isKnown(building.site.GetSiteCoefficient(period))) return "site coefficients";
  const DesignSpectrum spectrum = building.site.GetDesignSpectrum();
  return std::ranges::all_of(spectrum.accelerations, isKnown) ? "" : "site coefficients";
}

SeismicPeriods GetPeriods(const SeismicBuilding& building, int direction) {
  const WSeismicData& data = building.GetData();
  SeismicPeriods periods{GetApproximatePeriod(building.structure, direction, building.place, building.settings),
                         GetPeriodUpperLimit(building.structure, direction, building.place, building.settings)};
  if (!data.periodByProgram) periods.entered = data.period[static_cast<size_t>(direction)];
  periods.used = ChoosePeriod(periods.entered, periods.approximate, periods.limit);
  return periods;
}

SeismicBaseShear ComputeBaseShear(const SeismicBuilding& building, int direction) {
  const WSeismicData& data = building.GetData();
  SeismicBaseShear shear;
  shear.weight = building.GetWeight();
  const SeismicPeriods periods = GetPeriods(building, direction);
  shear.approximatePeriod = periods.approximate;
  shear.periodLimit = periods.limit;
  shear.enteredPeriod = periods.entered;
  shear.period = periods.used;
  shear.importance = building.site.GetImportanceFactorByCode();
  shear.reduction = building.site.GetRd(direction);
  shear.overstrength = building.site.GetRo(direction);
  switch (data.standard) {
    case LoadStandard::Asce7: ComputeAsceShear(building, shear); break;
    case LoadStandard::UBC: ComputeUbcShear(building, shear); break;
    case LoadStandard::NBC: ComputeNbcShear(building, shear); break;
  }
  shear.shear = shear.coefficient * shear.weight;
  // UBC 1630.5, NBC 4.1.8.11.(7): higher modes cause an additional force at the
  // top of buildings with a period above 0.7 s.
  constexpr float shortPeriod = 0.7f;
  if (data.standard != LoadStandard::Asce7 && shear.period > shortPeriod)
    shear.topForce = std::min(0.07f * shear.period, 0.25f) * shear.shear;
  shear.computed = true;
  return shear;
}
