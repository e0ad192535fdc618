#include "common/units/NumberText.h"

#include <cmath>
#include <numeric>

#include "common/units/Tolerances.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

std::string WriteDecimals(double x, int precision, TRUNCATION_STYLE truncation, int width = 0) {
  std::string text = Format("%*.*f", width, precision, x);
  if (x < 0 && text.find_first_not_of(" -0.") == std::string::npos)
    return WriteDecimals(0, precision, truncation, width);
  const size_t point = text.find('.');
  if (truncation == TRUNCATION_STYLE::KeepZeros || point == std::string::npos) return text;
  const size_t last = text.find_last_not_of('0');
  if (last > point)
    text.resize(last + 1);
  else
    text.resize(truncation == TRUNCATION_STYLE::KeepOneDecimal ? point + 2 : point);
  return text;
}

}  // namespace

const std::string& ZeroText() {
  return LoadText(Formats.ZeroTextId);
}

std::string FormatNumber(double x, int precision, TRUNCATION_STYLE truncation, Rounding rounding) {
  if (precision < 0) return {};
  const double step = std::pow(10.0, -precision);
  if (Formats.ShowZeroAsText && std::fabs(x) <= step / 10) return ZeroText();
  if (rounding == Rounding::Up) x += step / 2;
  if (rounding == Rounding::Down) x -= step / 2;
  return WriteDecimals(x, precision, truncation, precision + 2);
}

std::string FormatInteger(int value) {
  return value == 0 && Formats.ShowZeroAsText ? ZeroText() : Format("%d", value);
}

std::string FormatExponent(double x, const std::string& text, int limit, int decimals) {
  const double size = std::fabs(x);
  if (size < std::pow(10.0, limit) && size > std::pow(10.0, -limit)) return text;
  return Format("%1.*e", decimals < 2 ? 2 : decimals, x);
}

double RoundToDisplay(double magnitude, bool fractions, int denominator, int precision) {
  if (fractions || denominator > 1)
    magnitude = std::round(magnitude * std::max(denominator, 1)) / std::max(denominator, 1);
  return fractions ? magnitude : RoundToPower(magnitude, -precision);
}

std::string WriteRounded(double magnitude, bool fractions, int denominator, int precision,
                         TRUNCATION_STYLE truncation) {
  constexpr double mostWithParts = 1e15;
  if (!fractions || !(magnitude < mostWithParts)) return WriteDecimals(magnitude, precision, truncation);
  denominator = std::max(denominator, 1);
  const long whole = static_cast<long>(magnitude);
  const long parts = std::lround((magnitude - whole) * denominator);
  if (parts == 0) return Format("%ld", whole);
  const long common = std::gcd(parts, static_cast<long>(denominator));
  const std::string fraction = Format("%ld/%ld", parts / common, denominator / common);
  return whole == 0 ? fraction : Format("%ld-%s", whole, fraction);
}
