#include "common/units/FeetInchText.h"

#include <charconv>
#include <cmath>

#include "common/units/DecimalComma.h"
#include "common/units/Numerics.h"
#include "common/units/Units.h"
#include "platform/core/Text.h"

namespace {

constexpr double InchesInFoot = 12;

bool Take(std::string_view& text, char mark) {
  if (!text.starts_with(mark)) return false;
  text.remove_prefix(1);
  return true;
}

std::optional<double> TakeNumber(std::string_view& text) {
  if (text.find_first_of("0123456789.") != 0) return {};
  double number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, std::chars_format::fixed);
  if (error != std::errc()) return {};
  text.remove_prefix(end - text.data());
  return number;
}

std::optional<double> ParseMagnitude(std::string_view text) {
  const std::optional<double> first = TakeNumber(text);
  if (!first || text.empty()) return first;
  if (DisplayUnitSystem == Metric) return {};
  if (text == "'") return first;
  if (text == "\"") return *first / InchesInFoot;
  const bool marked = Take(text, '\'');
  const bool parted = Take(text, '-') || (marked && Take(text, ' '));
  const std::optional<double> inches = marked || parted ? TakeNumber(text) : std::nullopt;
  if (!inches || !(text.empty() || text == "\"")) return {};
  return *first + *inches / InchesInFoot;
}

}  // namespace

std::optional<double> ParseFeetInchText(std::string_view typed) {
  const std::string pointed = WithDecimalPoint(typed);
  std::string_view text = pointed;
  while (text.starts_with(' ')) text.remove_prefix(1);
  while (text.ends_with(' ')) text.remove_suffix(1);
  const bool negative = Take(text, '-');
  const std::optional<double> feet = ParseMagnitude(text);
  return feet && negative ? -*feet : feet;
}

std::string FormatFeetInchText(double feet, int precision, bool withInches) {
  constexpr double nearlyAFoot = 1 / 24.0;  // in inches; lengths this close below a whole foot count as that foot
  const int decimals = std::abs(precision);
  if (DisplayUnitSystem == Metric || !withInches) return Format("%.*f", decimals + 1, feet);
  double inches = RoundToDecimals(std::fabs(feet) * InchesInFoot, decimals);
  std::string text = feet < 0 && inches > 0 ? "-" : "";
  if (inches >= InchesInFoot) {
    const double whole = std::floor((inches + nearlyAFoot) / InchesInFoot);
    text += Format("%.0f' ", whole);
    inches = RoundToDecimals(inches - whole * InchesInFoot, decimals);
    if (inches <= 0) return text;
  }
  text += Format("%.*f", decimals, inches);
  if (precision < 0) text.erase(text.find_last_not_of('0') + 1);
  if (text.ends_with('.')) text.pop_back();
  return text + '"';
}
