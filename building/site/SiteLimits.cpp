#include "building/site/SiteLimits.h"

#include "building/site/WSeismicSite.h"
#include "common/units/FieldLimits.h"
#include "common/units/StoredLimits.h"

namespace {

constexpr NumberStyle ThreeDecimals{.precision = 3}, FourDecimals{.precision = 4};

}  // namespace

namespace SiteLimits {

// Reasons for the lower limits: no place has a wind pressure below 0.2 kPa. No flexible building has a gust factor
// below 0.7, by ASCE 7 26.11.5. Gusts increase the mean internal pressure, so their factor is at least 1.
const QuantityField Pressure{.style = ThreeDecimals, .atLeast = 0.1f, .atMost = 10, .name = "The wind pressure in kPa"};
const QuantityField GustFactor{.style = ThreeDecimals, .atLeast = 0.7f, .atMost = 5};
const QuantityField InternalGustFactor{.style = ThreeDecimals, .atLeast = 1, .atMost = 5};
const QuantityField Percent{.style = {.precision = 1}, .atLeast = 0, .atMost = 100};
// The limits include any place on land. Elevation matters as air gets thinner with it, which reduces the wind pressure.
const QuantityField Elevation{
    .style = {.precision = 0}, .atLeast = -1500, .atMost = 30000, .name = "The ground elevation in ft"};
const QuantityField Terrain{.style = {.precision = 2}, .atLeast = 0, .atMost = 1000};
const QuantityField Damping{.style = ThreeDecimals, .above = 0, .atMost = 1};
const QuantityField Frequency{.style = ThreeDecimals, .above = 0, .atMost = 100};
const QuantityField Acceleration{.style = FourDecimals, .above = 0, .atMost = 10};
const QuantityField Coefficient{.style = ThreeDecimals, .atLeast = 0, .atMost = 10};
const QuantityField Period{.style = FourDecimals, .atLeast = 0, .atMost = 20};

QuantityField Speed(const char* name) {
  return {.style = {.precision = 0}, .atLeast = 0.1f, .atMost = 500, .name = name};
}

// Returns the limits of a minimum wind pressure. The lower limit is that of ASCE 7-16 27.1.5 without the factor 0.6 of
// allowable stress design, since the loads are multiplied by this factor later.
QuantityField LeastPressure(const char* name, float byCode) {
  return {.atLeast = byCode, .atMost = 1000, .name = name};
}

// Returns the limits of a seismic factor. No system or building in the codes has a greater one than `greatest`;
// factors near 0 would make forces infinite.
QuantityField Factor(float greatest) {
  constexpr float least = 0.5f;
  return {.style = {.precision = 2}, .atLeast = least, .atMost = greatest};
}
QuantityField Reduction() {
  return Factor(IsCanada() ? 5 : 8.5f);
}
QuantityField Overstrength() {
  return Factor(1.7f);
}
QuantityField Deflection() {
  return Factor(8.5f);
}
QuantityField Importance() {
  QuantityField importance = Factor(3);
  importance.atLeast = GetDefaultIe(::Importance::PostDisaster);  // the factor of the code is the lower limit
  return importance;
}

}  // namespace SiteLimits

namespace {

using enum StoredLimits::Unset;

auto Fixed(const QuantityField& field) {
  return [&field] { return field; };
}

void CheckWind(StoredLimits& limits, const WWindData& wind) {
  limits.CheckCode("The exposure", wind.exposure, 0, 3);
  limits.CheckCode("The openings", wind.openings, 0, 3);
  limits.CheckCode("The topography", static_cast<int>(wind.topography), 0, static_cast<int>(Topography::Hill));
  if (IsCanada()) {
    limits.Check("The wind pressure in kPa", wind.pressure, Fixed(SiteLimits::Pressure), Zero);
    limits.Check("The internal gust factor", wind.internalGustFactor, Fixed(SiteLimits::InternalGustFactor), Zero);
    if (wind.terrainDistance != SiteLimits::SameTerrain)
      limits.Check("The distance in km over which the terrain continues upwind", wind.terrainDistance,
                   Fixed(SiteLimits::Terrain));
    return;
  }
  const auto speed = [] { return SiteLimits::Speed(""); };
  limits.Check("The design wind speed in mph", wind.speed * SiteLimits::MilesPerHour, speed, Zero);
  limits.Check("The service wind speed in mph", wind.serviceSpeed * SiteLimits::MilesPerHour, speed, Zero);
  limits.Check("The gust factor", wind.gustFactor, Fixed(SiteLimits::GustFactor), Zero);
  limits.Check("The percentage of wind case 2", 100 * wind.case2Share, Fixed(SiteLimits::Percent));
  limits.Check("The ground elevation in ft", wind.groundElevation, Fixed(SiteLimits::Elevation));
  for (const size_t direction : {0u, 1u}) {
    limits.Check("The eccentricity of the wind", wind.eccentricity[direction], LimitedField::Distance);
    limits.Check("The eccentricity in percent", 100 * wind.eccentricityRatio[direction], Fixed(SiteLimits::Percent));
  }
}

void CheckEarthquakes(StoredLimits& limits, const WSeismicData& seismic) {
  limits.CheckCode("The site class", static_cast<int>(seismic.siteClass), 0, static_cast<int>(SiteClass::F));
  for (const float acceleration : seismic.acceleration)
    limits.Check("The spectral acceleration", acceleration, Fixed(SiteLimits::Acceleration), Zero);
  for (const float coefficient : {seismic.Fa, seismic.Fv})
    limits.Check("Fa or Fv", coefficient, Fixed(SiteLimits::Coefficient), ZeroOrMinusOne);
  for (const size_t direction : {0u, 1u}) {
    limits.Check(IsCanada() ? "Rd" : "R", seismic.R[direction], SiteLimits::Reduction, Zero);
    // The program may compute a longer period for a huge building than the form permits to enter.
    const QuantityField computed{.atLeast = 0};
    limits.Check("The period", seismic.period[direction],
                 Fixed(seismic.periodByProgram ? computed : SiteLimits::Period));
    if (IsCanada()) limits.Check("Ro", seismic.overstrength[direction], SiteLimits::Overstrength, Zero);
    if (IsUSA()) limits.Check("Cd", seismic.Cd[direction], SiteLimits::Deflection, Zero);
  }
  if (IsUSA()) return;
  limits.Check(
      "Ie", seismic.Ie, [] { return SiteLimits::Factor(3); }, Zero);
  for (const float coefficient : seismic.F)
    limits.Check("F(T)", coefficient, Fixed(SiteLimits::Coefficient), ZeroOrMinusOne);
  for (const float acceleration : seismic.frequentAcceleration)
    limits.Check("The acceleration of the frequent earthquake", acceleration, Fixed(SiteLimits::Acceleration), Zero);
}

}  // namespace

std::string FindValueFault(const WBuildingSite& site) {
  StoredLimits limits("Site");
  limits.CheckCode("The importance", static_cast<int>(site.general.importance), 0,
                   static_cast<int>(Importance::Hazardous));
  CheckWind(limits, site.wind);
  CheckEarthquakes(limits, site.seismic);
  return limits.GetFault();
}
