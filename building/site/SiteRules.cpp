#include "building/site/SiteRules.h"

#include "building/site/SiteTables.h"
#include "common/units/Units.h"

namespace {
// Stiff soil: earthquakes of 2 % and of 10 % in 50 years.
constexpr WSeismicData::ByPeriod Vancouver{1.15f, 1.2f, 0.85f, 0.517f, 0.155f},
    FrequentInVancouver{0.634f, 0.621f, 0.403f, 0.204f, 0.0477f};
}  // namespace

// Post-disaster buildings need those of 5 %, which are stronger and not known.
void FollowFrequentHazard(WSeismicData& seismic, Importance importance) {
  const bool known = seismic.acceleration == Vancouver && importance != Importance::PostDisaster;
  WSeismicData::ByPeriod& frequent = seismic.frequentAcceleration;
  if (frequent == FrequentInVancouver || frequent == WSeismicData::ByPeriod{})
    frequent = known ? FrequentInVancouver : WSeismicData::ByPeriod{};
}

void FollowLocation(WBuildingSite& site, LocationIndex location, int nbcEdition) {
  site.wind.pressure = GetSiteValue(location, SiteValue::WindPressure, nbcEdition).value_or(0);
  FollowHazard(site.seismic, location, nbcEdition);
}

void FollowHazard(WSeismicData& seismic, LocationIndex location, int nbcEdition) {
  const auto get = [&](SiteValue value) { return GetSiteValue(location, value, nbcEdition).value_or(0); };
  if (nbcEdition >= 2020) {
    const bool known = location == FindLocation("Vancouver (City Hall)") && seismic.siteClass == SiteClass::D;
    seismic.acceleration = known ? Vancouver : WSeismicData::ByPeriod{};
    seismic.frequentAcceleration = {};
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
