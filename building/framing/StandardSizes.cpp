#include "building/framing/StandardSizes.h"

#include <algorithm>
#include <cmath>

#include "common/base/SetRevert.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

std::span<const float> GetStandardSpacings() {
  static constexpr float us[] = {12, 16, 19.2f, 24}, canada[] = {300, 400, 500, 600};
  return IsCanada() ? canada : us;
}

std::span<const float> GetAlternateSpacings() {
  static constexpr float canada[] = {400, 500, 600};
  return IsCanada() ? std::span<const float>(canada) : std::span<const float>();
}

int FindSpacingIndex(std::span<const float> spacings, float value) {
  const auto found = std::find_if(spacings.begin(), spacings.end(),
                                  [&](float spacing) { return AreEqual(spacing, value) || spacing > value; });
  return found == spacings.end() ? -1 : static_cast<int>(found - spacings.begin());
}

std::span<const float> GetStandardThicknesses() {
  static constexpr float us[] = {5 / 16.0f, 3 / 8.0f,   7 / 16.0f, 15 / 32.0f, 1 / 2.0f, 19 / 32.0f,
                                 5 / 8.0f,  23 / 32.0f, 3 / 4.0f,  25 / 32.0f, 7 / 8.0f};
  static constexpr float canada[] = {7.541f, 9.5f, 11, 12, 12.5f, 15, 15.5f, 15.9f, 18, 18.5f};
  return IsCanada() ? std::span<const float>(canada) : std::span<const float>(us);
}

int FindStandardThicknessIndex(float thickness) {
  const float tolerance = IsMetricBasis() ? 0.4f : 0.004f;
  if (thickness < tolerance) return NoThickness;
  const std::span<const float> list = GetStandardThicknesses();
  const auto equal =
      std::find_if(list.begin(), list.end(), [&](float entry) { return AreEqual(entry, thickness, tolerance); });
  if (equal != list.end()) return static_cast<int>(equal - list.begin());
  const auto thicker = std::upper_bound(list.begin(), list.end(), thickness);
  return thicker == list.begin() ? BelowStandardThickness : static_cast<int>(thicker - list.begin()) - 1;
}

std::string FormatDimensionText(float value, bool label) {
  SetRevert zeros(Formats.TruncationStyle, TRUNCATION_STYLE::RemoveZeros);
  SetRevert inches(Formats.ImperialLengthStyle, UNITS(1));
  return FormatLength(value, {.label = label});
}

std::string FormatRoundedDimensionText(float value, bool label) {
  if (!IsCanada()) return FormatDimensionText(value, label);
  const float inches192 = ToInternalLength(19.2f, Imperial, Scale::Inch);
  if (AreEqual(value, 500) || AreEqual(value, inches192))
    value = IsMetric() ? 500 : inches192;
  else if (IsMetric())
    value = std::trunc(value / 10) * 10;
  else
    value = std::trunc(value / 25) * 25.4f;
  return FormatDimensionText(value, label);
}
