#include "building/site/SiteRules.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "building/site/SiteTables.h"
#include "building/site/SiteWind.h"
#include "building/site/WSeismicSite.h"
#include "common/base/CsvTable.h"
#include "common/units/Tolerances.h"
#include "common/units/Units.h"
#include "platform/core/Folders.h"
#include "platform/core/Text.h"

namespace {

using ByPeriod = WSeismicData::ByPeriod;

// Accelerations of NBC 2020 for one place and one site class.
struct Hazard {
  LocationIndex location;
  SiteClass siteClass;
  ByPeriod design, frequent;  // design: exceeded with 2 % in 50 years; frequent: with 10 %; 0: not known
};

std::vector<Hazard> ReadHazards() {
  constexpr const char* periods[] = {"Sa(0.2)", "Sa(0.5)", "Sa(1.0)", "Sa(2.0)", "Sa(5.0)"};
  std::vector<Hazard> hazards;
  const CsvTable table = CsvTable::Read(FindResource("common/locations/canada-hazard-2020.csv"));
  for (size_t i = 0; i < table.GetSize(); ++i) {
    const CsvTable::Row row = table[i];
    Hazard& hazard = hazards.emplace_back();
    hazard.location = FindLocation(row.Get("province"), row.Get("location"));
    hazard.siteClass = static_cast<SiteClass>(row.Get("site class").at(0) - 'A');
    for (size_t period = 0; period < std::size(periods); ++period) {
      hazard.design[period] = static_cast<float>(row.GetNumber(periods[period]));
      hazard.frequent[period] = static_cast<float>(row.GetNumber("10 % " + std::string(periods[period])));
    }
  }
  return hazards;
}

const std::vector<Hazard>& GetHazards() {
  static const std::vector<Hazard> hazards = ReadHazards();
  return hazards;
}

ByPeriod FindHazard(LocationIndex location, SiteClass siteClass) {
  for (const Hazard& hazard : GetHazards())
    if (hazard.location == location && hazard.siteClass == siteClass) return hazard.design;
  return {};
}

// True if accelerations were entered, which means that not all are 0, and differ from the known ones.
bool IsOther(const ByPeriod& entered, const ByPeriod& known) {
  return entered != ByPeriod{} &&
         !std::ranges::equal(entered, known, [](float one, float other) { return AreEqual(one, other); });
}

bool IsFrequentEntered(const ByPeriod& frequent) {
  return frequent != ByPeriod{} &&
         std::ranges::all_of(GetHazards(), [&](const Hazard& each) { return IsOther(frequent, each.frequent); });
}

}  // namespace

bool IsHazardEntered(const WSeismicData& seismic, LocationIndex location) {
  return IsOther(seismic.acceleration, FindHazard(location, seismic.siteClass)) ||
         IsFrequentEntered(seismic.frequentAcceleration);
}

// Sets the accelerations of the more frequent earthquake, unless they were entered. For post-disaster buildings they
// become 0, not known: the table has them for 10 % in 50 years, but these buildings need the greater ones for 5 %.
void FollowFrequentHazard(WSeismicData& seismic, Importance importance) {
  ByPeriod& frequent = seismic.frequentAcceleration;
  if (IsFrequentEntered(frequent)) return;
  const auto found = std::ranges::find(GetHazards(), seismic.acceleration, &Hazard::design);
  const bool known = found != GetHazards().end() && importance != Importance::PostDisaster;
  frequent = known ? found->frequent : ByPeriod{};
}

void FollowLocation(WBuildingSite& site, LocationIndex location, int nbcEdition) {
  site.wind.pressure = GetSiteValue(location, SiteValue::WindPressure, nbcEdition).value_or(0);
  FollowHazard(site.seismic, location, nbcEdition);
}

void FollowHazard(WSeismicData& seismic, LocationIndex location, int nbcEdition) {
  const auto get = [&](SiteValue value) { return GetSiteValue(location, value, nbcEdition).value_or(0); };
  seismic.frequentAcceleration = {};
  if (nbcEdition >= 2020) {
    seismic.acceleration = FindHazard(location, seismic.siteClass);
    seismic.PGA = 0;
    return;
  }
  seismic.acceleration = {get(SiteValue::Sa02), get(SiteValue::Sa05), get(SiteValue::Sa10), get(SiteValue::Sa20),
                          get(SiteValue::Sa50)};
  seismic.PGA = get(SiteValue::PGA);
}

bool IsHazardOf2015(const WSeismicData& seismic, LocationIndex location) {
  // Tolerances for comparing accelerations: most values of 2015 were read from curves.
  constexpr float rounding = 0.0006f, ofCurves = 0.05f;
  constexpr std::array values{SiteValue::Sa02, SiteValue::Sa05, SiteValue::Sa10, SiteValue::Sa20};
  for (size_t i = 0; i < values.size(); ++i) {
    const float of2015 = GetSiteValue(location, values[i], 2015).value_or(0);
    if (of2015 <= 0 || std::abs(seismic.acceleration[i] - of2015) > rounding + ofCurves * of2015) return false;
  }
  return true;
}

void FollowSiteClass(WSeismicData& seismic) {
  const SiteClassOptions options{.classB = seismic.classBOption, .classD = seismic.classDOption};
  const auto set = [&](float& coefficient, bool entered, std::optional<float> found) {
    if (!entered && found) coefficient = *found;
  };
  set(seismic.Fa, seismic.enteredFa, GetSiteFa(seismic.siteClass, seismic.acceleration[0], options));
  set(seismic.Fv, seismic.enteredFv, GetSiteFv(seismic.siteClass, seismic.acceleration[2], options));
}

float GetUsualCd(const WSeismicData& seismic, size_t direction) {
  constexpr float highestLow = 2.5f;
  return GetLightFrameFactors(seismic.system, seismic.R.at(direction) <= highestLow).Cd;
}

void FollowReduction(WSeismicData& seismic) {
  for (size_t i = 0; i < seismic.R.size(); ++i) seismic.Cd[i] = GetUsualCd(seismic, i);
}

void FollowWindMethod(WWindData& wind, const LayoutDesignSettings& settings) {
  wind.method = settings.windMethod;
  wind.dynamic = settings.dynamicWind && settings.windMethod == WWindMethod::General;
}

void FollowCodesOfToday(WBuildingSite& site, const LayoutDesignSettings& settings) {
  const Importance importance = site.general.importance;
  if (!settings.IsNbcAtLeast(2015)) FollowSiteClass(site.seismic);  // later editions don't use Fa and Fv
  if (IsUSA()) {
    site.wind.elevationFactor = GetElevationFactor(site.wind.groundElevation);
    // Older programs reduced this constant for thin air, which no form shows. The elevation factor
    // now does that, and must not count twice.
    site.wind.pressureConstant = std::max(site.wind.pressureConstant, WWindData().pressureConstant);
    return;
  }
  site.wind.importanceFactor = GetWindImportance(importance, LimitState::Ultimate);
  // In older files the importance factor for wind was also used for earthquakes.
  const bool entered = importance == Importance::PostDisaster && !AreEqual(site.seismic.Ie, site.wind.importanceFactor);
  if (!entered) site.seismic.Ie = GetDefaultIe(importance);
}
