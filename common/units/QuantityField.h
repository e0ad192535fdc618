#pragma once
// A value as the user reads and types it, in display units: its text, its unit and its limits.
//
//   const QuantityField span{.kind = Quantity::Length, .above = 0};
//   span.Write(150) is 12'-6 or 12.5, span.GetUnit() is "ft", span.Read("12' 6-1/2").value is 150.5
#include <optional>
#include <string>
#include <string_view>

#include "common/units/QuantityText.h"

// Stands for the field's name in a refusal, until a form replaces it by the caption of the control.
inline constexpr std::string_view FieldNameMark = "{field}";

struct QuantityField {
  // Length: in feet or metres. ShortLength: in inches or millimetres. Empty: a
  // plain number, such as a factor or an angle.
  std::optional<Quantity> kind = {};
  NumberStyle style = {};                                      // empty values come from the format settings
  std::optional<float> above = {}, atLeast = {}, atMost = {};  // in stored units
  bool whole = false;
  bool ofSpan = false;    // the 480 of a limit of L/480; it may be typed with L/
  bool compact = false;   // feet may also be typed as feet, inches and sixteenths: 5 6 8
  std::string name = {};  // for refusals; forms use the caption of the control

  // Writes a value with up to two decimals more than the format has, if these are needed to show it exactly.
  std::string Write(float value) const;
  std::string GetUnit() const;
  // Reads decimals, fractions, feet and inches, with or without a unit. A refusal names the
  // field, and says which values it accepts.
  ParsedNumber Read(std::string_view text) const;
};
