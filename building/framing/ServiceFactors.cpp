#include "building/framing/ServiceFactors.h"

#include <array>

#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/Units.h"

namespace {
using enum LayoutDesignSettings::MoistureTime;
}  // namespace

float GetNailServiceFactor(bool dryService, bool dryFabrication, NailStrength strength) {
  const bool lateral = strength == NailStrength::Lateral;
  // US: walls that are built of green lumber and dry later keep their full lateral strength (LTRP).
  if (IsUSA()) return lateral ? (dryService ? 1 : 0.7f) : dryService == dryFabrication ? 1 : 0.25f;
  if (dryFabrication) return dryService ? 1 : 0.67f;
  return !lateral ? 0.4f : dryService ? 0.8f : 0.67f;
}

float GetTemperatureFactor(bool dryService, int temperatureRange) {
  if (temperatureRange == 1) return dryService ? 0.8f : 0.7f;
  if (temperatureRange == 2) return dryService ? 0.7f : 0.5f;
  return 1;
}

float GetSlipMoistureFactor(bool dryFabrication, bool dryService, int load) {
  static constexpr std::array<std::array<float, 3>, 3> factors{{{1, 1.2f, 1.5f}, {1.2f, 1.5f, 2}, {1.5f, 2, 3}}};
  return factors[dryFabrication ? 0 : dryService ? 1 : 2].at(load);
}

float GetServiceFactorOfWalls(const LayoutDesignSettings& settings) {
  const bool dry = settings.IsDry(InService);
  return GetNailServiceFactor(dry, /*dryFabrication=*/true, NailStrength::Lateral) *
         GetTemperatureFactor(dry, settings.temperatureRange);
}

float GetServiceFactorOfHolddowns(const LayoutDesignSettings& settings) {
  const bool dry = settings.IsDry(InService), dryFabrication = settings.IsDry(AtFabrication);
  if (IsCanada()) return GetNailServiceFactor(dry, dryFabrication, NailStrength::Lateral);
  constexpr float wetOnce = 0.7f;  // thin fasteners are as weak in lumber that dries after assembly as in wet lumber
  return (dry && dryFabrication ? 1 : wetOnce) * GetTemperatureFactor(dry, settings.temperatureRange);
}

BearingFactors GetBearingFactors(const LayoutDesignSettings& settings) {
  const bool dry = settings.IsDry(InService) && settings.IsDry(AtFabrication);
  return {dry ? 1 : 0.67f, IsUSA() ? GetTemperatureFactor(dry, settings.temperatureRange) : 1};
}

// Returns factors on the stiffness of framing and panels, by TQR 4.3.3 and 2.3.3, and by O86 6.4.2 for lumber up to 89
// mm thick. The factor for wet panels is 0.85 in both countries.
ServiceStiffness GetServiceStiffness(const LayoutDesignSettings& settings) {
  const float heat = IsUSA() && settings.temperatureRange > 0 ? 0.9f : 1;
  if (settings.IsDry(InService)) return {heat, heat};
  return {heat * (IsUSA() ? 0.9f : 0.94f), heat * 0.85f};
}
