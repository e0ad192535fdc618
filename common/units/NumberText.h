#pragma once
#include <string>
#include <string_view>

#include "common/units/Numerics.h"
#include "common/units/Units.h"

// Writes a number with `precision` decimals. The text has at least `precision` + 2 characters, so 7
// becomes " 7" with precision 0. To round up or down, half a step is added or subtracted first. Zero may
// be written as a text (see Formats.ShowZeroAsText).
std::string FormatNumber(double x, int precision, TRUNCATION_STYLE truncation = Formats.TruncationStyle,
                         Rounding rounding = Rounding::Nearest);
std::string FormatInteger(int value);
// Returns a number with an exponent if it is at least 10^limit, or at most 10^-limit. Otherwise returns `text`.
std::string FormatExponent(double x, const std::string& text, int limit, int decimals);

// Returns the text that stands for zero: "(unknown)" or "None".
const std::string& ZeroText();

// Rounds |x| to a value that can be displayed with these decimals, or with fractions of 1/denominator.
double RoundToDisplay(double magnitude, bool fractions, int denominator, int precision);
// Writes a rounded magnitude, as in 6-1/2 or 6.5.
std::string WriteRounded(double magnitude, bool fractions, int denominator, int precision, TRUNCATION_STYLE truncation);

// The value of a typed text, or the reason why it isn't a number, which is shown to the user.
struct ParsedNumber {
  float value = 0;  // 0 if there is no number
  std::string reason;
  bool empty = false;  // the user typed nothing
  explicit operator bool() const { return reason.empty(); }
};
