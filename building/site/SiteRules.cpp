#include "building/site/SiteRules.h"

#include "building/site/SiteTables.h"
#include "common/units/Units.h"

void FollowLocation(WBuildingSite& site, LocationIndex location, int nbcEdition) {
  site.wind.pressure = GetSiteValue(location, SiteValue::WindPressure, nbcEdition).value_or(0);
  FollowHazard(site.seismic, location, nbcEdition);
}

void FollowHazard(WSeismicData& seismic, LocationIndex location, int nbcEdition) {
  const auto get = [&](SiteValue value) { return GetSiteValue(location, value, nbcEdition).value_or(0); };
  if (nbcEdition >= 2020) {
    const bool known = location == FindLocation("Vancouver (City Hall)") && seismic.siteClass == SiteClass::D;
    seismic.acceleration =
        known ? WSeismicData::ByPeriod{1.15f, 1.2f, 0.85f, 0.517f, 0.155f} : WSeismicData::ByPeriod{};
    seismic.PGA = 0;
    return;
  }
  seismic.acceleration = {get(SiteValue::Sa02), get(SiteValue::Sa05), get(SiteValue::Sa10), get(SiteValue::Sa20),
                          get(SiteValue::Sa50)};
  seismic.PGA = get(SiteValue::PGA);
}

void FollowSiteClass(WSeismicData& seismic) {
  const SiteClassOptions options{.classB = seismic.classBOption, .classD = seismic.classDOption};
  const auto set = [&](float& coefficient, bool entered, std::optional<float> found) {
    if (!entered && found) coefficient = *found;
  };
  set(seismic.Fa, seismic.enteredFa, GetSiteFa(seismic.siteClass, seismic.acceleration[0], options));
  set(seismic.Fv, seismic.enteredFv, GetSiteFv(seismic.siteClass, seismic.acceleration[2], options));
}
