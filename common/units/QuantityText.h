#pragma once
// Converts stored values to texts in display units and back. All numbers that users read or type pass through here.
#include <optional>

#include "common/units/NumberText.h"

// The style in which a value is written. Empty values come from the current formats. Example:
//   FormatLength(span, {.precision = 2, .label = true})
struct NumberStyle {
  std::optional<UNITS> force = {}, length = {};
  std::optional<int> precision = {};
  std::optional<FRACTION_FORMAT> fractions = {};  // for lengths in inches or feet
  std::optional<int> denominator = {};
  std::optional<TRUNCATION_STYLE> truncation = {};
  bool label = false;  // add the unit
};

std::string FormatLength(float value, const NumberStyle& style = {});
std::string FormatForce(float value, const NumberStyle& style = {});
// Writes a quantity of any kind. All kinds except lengths and forces are plain numbers.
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
// Writes a speed that is stored as length per second. `seconds`: 1, or 3600 for a speed per hour.
std::string FormatSpeed(float value, UNITS length, int seconds, int precision, bool label);
// Writes a size that is given in whole millimetres. With imperial display units, it is converted to inches.
std::string FormatMillimetres(int millimetres, const NumberStyle& style = {});

// Reads a length. Its unit may be typed, as in 5 m, 25 cm, 5'-6 1/2" or 8"; otherwise `scale` applies. `compact`: feet
// may also be typed as feet, inches and sixteenths, as in 5 6 8 or 050608.
ParsedNumber ParseLength(std::string_view text, UNITS scale = Formats.LengthScale, bool compact = false);
ParsedNumber ParseForce(std::string_view text, UNITS scale = Formats.ForceScale);
// Reads a number and multiplies it by `numerator` / `divisor`. For kilometres per hour this is 1000000 / 3600.
ParsedNumber ParseScaledLength(std::string_view text, UNITS numerator, int divisor);
// Reads a number without a unit, as in 2.5, 3/8 or 1-1/2.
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

// Return the name of a unit, or an empty text for an unknown scale.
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
