#include "member/checks/ijoist/JoistSeries.h"

#include <cmath>
#include <span>

#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"

std::optional<int> GetDepthIndex(float depth, bool longList) {
  constexpr float few[] = {9.5f, 11.875f, 14, 16}, many[] = {9.25f, 9.5f, 11.875f, 14, 16, 18}, tolerance = 0.2f;
  const std::span<const float> listed = longList ? std::span<const float>(many) : std::span<const float>(few);
  const float inches = FromInternalLength(depth, Imperial, Scale::Inch);
  for (int i = 0; i < std::ssize(listed); ++i)
    if (std::fabs(inches - listed[i]) <= tolerance) return i;
  return inches < listed.front() ? std::nullopt : std::optional(0);
}

JoistSeries GetSeriesIndex(std::string_view gradeName) {
  if (gradeName.size() == 2) return JoistSeries::Plain;
  if (gradeName.size() != 3) return JoistSeries::None;
  return gradeName[2] == 'H' ? JoistSeries::H : gradeName[2] == 'U' ? JoistSeries::U : JoistSeries::Plain;
}

int GetMostJoistPlies(int materialPlies, std::string_view gradeName, bool header) {
  constexpr int rulesWithSeries = 1;
  const CustomerOptions& customer = GetEdition();
  const JoistSeries series = customer.ijoistRuleSet == rulesWithSeries ? GetSeriesIndex(gradeName) : JoistSeries::None;
  if (header && customer.joistHeaders) return series == JoistSeries::None ? 4 : series == JoistSeries::Plain ? 3 : 2;
  return materialPlies > 1 ? materialPlies : series == JoistSeries::Plain ? 3 : customer.mostPlies;
}
