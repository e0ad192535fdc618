#pragma once
#include <string>
#include <string_view>

#include "common/units/Numerics.h"
#include "common/units/Units.h"

// A plain number with `precision` decimals, at least two characters wider than they are: 7 at precision 0 is " 7".
// Rounded up or down, half a step is added or taken off first. Zero may show as a text (Formats.ShowZeroAsText).
std::string FormatNumber(double x, int precision, TRUNCATION_STYLE truncation = Formats.TruncationStyle,
                         Rounding rounding = Rounding::Nearest);
std::string FormatInteger(int value);
// Exponent notation from 10^limit on and up to 10^-limit; between them `text` as it is.
std::string FormatExponent(double x, const std::string& text, int limit, int decimals);

// The text that stands for a zero: "(unknown)" or "None".
const std::string& ZeroText();

// |x| rounded to what a display of decimals, or of fractions up to 1/denominator, can show.
double RoundToDisplay(double magnitude, bool fractions, int denominator, int precision);
// A rounded magnitude: "6-1/2" or "6.5".
std::string WriteRounded(double magnitude, bool fractions, int denominator, int precision, TRUNCATION_STYLE truncation);

// What a typed text reads as: a number, or the reason why it is none, to be shown to the user.
struct ParsedNumber {
  float value = 0;  // 0 when there is no number
  std::string reason;
  bool empty = false;  // nothing was typed
  explicit operator bool() const { return reason.empty(); }
};
