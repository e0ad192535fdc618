#pragma once
// One value as a user reads and types it: its text, its unit and what it may be, in the unit system on display.
//
//   const QuantityField span{.kind = Quantity::Length, .above = 0};
//   span.Write(150) is 12'-6 or 12.5, span.GetUnit() is "ft", span.Read("12' 6-1/2").value is 150.5
#include <optional>
#include <string>
#include <string_view>

#include "common/units/QuantityText.h"

// Stands in a refusal for the field's name, until a form puts the caption of its control there.
inline constexpr std::string_view FieldNameMark = "{field}";

struct QuantityField {
  // Length: feet or metres. ShortLength: inches or millimetres. None: a plain number, such as a factor or an angle.
  std::optional<Quantity> kind = {};
  NumberStyle style = {};                                      // what is left out comes from the format settings
  std::optional<float> above = {}, atLeast = {}, atMost = {};  // in stored units
  bool whole = false;
  bool ofSpan = false;    // a plain number: the 480 of a limit of L/480, which may be typed with its L/
  bool compact = false;   // feet may be typed as feet, inches and sixteenths: 5 6 8
  std::string name = {};  // for refusals; in a form the control's caption serves

  // With up to two more decimals than the format has, where those give the value exactly.
  std::string Write(float value) const;
  std::string GetUnit() const;
  // Takes decimals, fractions, feet and inches, and a unit behind the number. The reason of a refusal names the field
  // and says what it takes.
  ParsedNumber Read(std::string_view text) const;
};
