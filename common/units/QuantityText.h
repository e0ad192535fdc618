#pragma once
// Every number that a user reads or types: stored values to texts in display units, and back.
#include <optional>

#include "common/units/NumberText.h"

// How one value is written. What is left out comes from the current formats.
//   FormatLength(span, {.precision = 2, .label = true})
struct NumberStyle {
  std::optional<UNITS> force = {}, length = {};
  std::optional<int> precision = {};
  std::optional<FRACTION_FORMAT> fractions = {};  // lengths in inches or feet
  std::optional<int> denominator = {};
  std::optional<TRUNCATION_STYLE> truncation = {};
  bool label = false;  // with the unit
};

std::string FormatLength(float value, const NumberStyle& style = {});
std::string FormatForce(float value, const NumberStyle& style = {});
// Any kind. Lengths and forces as above, the others as plain numbers.
std::string FormatQuantity(Quantity kind, float value, const NumberStyle& style = {});
inline std::string FormatArea(float value, const NumberStyle& style = {}) {
  return FormatQuantity(Quantity::Area, value, style);
}
inline std::string FormatForcePerLength(float value, const NumberStyle& style = {}) {
  return FormatQuantity(Quantity::LineLoad, value, style);
}
inline std::string FormatAreaLoad(float value, const NumberStyle& style = {}) {
  return FormatQuantity(Quantity::AreaLoad, value, style);
}
inline std::string FormatMoment(float value, const NumberStyle& style = {}) {
  return FormatQuantity(Quantity::Moment, value, style);
}
inline std::string FormatStress(float value, const NumberStyle& style = {}) {
  return FormatQuantity(Quantity::Stress, value, style);
}
// Stored length per second, over a time of 1 s or 3600 s.
std::string FormatSpeed(float value, UNITS length, int seconds, int precision, bool label);
// A size known in whole millimetres, in inches or millimetres.
std::string FormatMillimetres(int millimetres, const NumberStyle& style = {});

// Lengths take their own unit (5 m, 25 cm, 5'-6 1/2", 8"), else the scale's. With `compact`, feet may be typed as feet,
// inches and sixteenths: 5 6 8, or 050608.
ParsedNumber ParseLength(std::string_view text, UNITS scale = Formats.LengthScale, bool compact = false);
ParsedNumber ParseForce(std::string_view text, UNITS scale = Formats.ForceScale);
// `numerator` / `divisor` lengths for each unit typed: kilometres per hour are 1000000 / 3600.
ParsedNumber ParseScaledLength(std::string_view text, UNITS numerator, int divisor);
// Without a unit: 2.5, 3/8 or 1-1/2.
ParsedNumber ParsePlainNumber(std::string_view text);
ParsedNumber ParseQuantity(Quantity kind, std::string_view text, UNITS force, UNITS length);
inline ParsedNumber ParseArea(std::string_view text, UNITS length) {
  return ParseQuantity(Quantity::Area, text, 1, length);
}
inline ParsedNumber ParseForcePerLength(std::string_view text, UNITS force, UNITS length) {
  return ParseQuantity(Quantity::LineLoad, text, force, length);
}
inline ParsedNumber ParseAreaLoad(std::string_view text, UNITS force, UNITS length) {
  return ParseQuantity(Quantity::AreaLoad, text, force, length);
}
inline ParsedNumber ParseMoment(std::string_view text, UNITS force, UNITS length) {
  return ParseQuantity(Quantity::Moment, text, force, length);
}
inline ParsedNumber ParseStress(std::string_view text, UNITS force, UNITS length) {
  return ParseQuantity(Quantity::Stress, text, force, length);
}

// Unit labels; empty for a scale that has none.
std::string GetUnitLabel(Quantity kind, UNIT_SYSTEM system, UNITS force, UNITS length);
std::string GetLengthUnitLabel(UNIT_SYSTEM system = DisplayUnitSystem, UNITS scale = Formats.LengthScale);
std::string GetForceUnitLabel(UNIT_SYSTEM system = DisplayUnitSystem, UNITS scale = Formats.ForceScale);
inline std::string GetForcePerLengthUnitLabel(UNIT_SYSTEM system = DisplayUnitSystem,
                                              UnitScales scales = Formats.LineLoadScales) {
  return GetUnitLabel(Quantity::LineLoad, system, scales.first, scales.second);
}
inline std::string GetAreaLoadUnitLabel(UNIT_SYSTEM system = DisplayUnitSystem,
                                        UnitScales scales = Formats.AreaLoadScales) {
  return GetUnitLabel(Quantity::AreaLoad, system, scales.first, scales.second);
}
inline std::string GetMomentUnitLabel(UNIT_SYSTEM system = DisplayUnitSystem,
                                      UnitScales scales = Formats.MomentScales) {
  return GetUnitLabel(Quantity::Moment, system, scales.first, scales.second);
}
inline std::string GetStressUnitLabel(UNIT_SYSTEM system = DisplayUnitSystem,
                                      UnitScales scales = Formats.StressScales) {
  return GetUnitLabel(Quantity::Stress, system, scales.first, scales.second);
}
std::string GetSpeedUnitLabel(UNITS length, int seconds, UNIT_SYSTEM system = DisplayUnitSystem);
