#include "matedit/records/DisplayRounding.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int significantDigits = 6;  // decimal digits that a value in single precision can hold

int DecimalsBySize(double magnitude) {
  return magnitude < 10 ? 3 : magnitude < 100 ? 2 : magnitude < 1000 ? 1 : 0;
}

}  // namespace

int CountShownDecimals(double value, int decimals) {
  const double magnitude = std::fabs(value);
  if (magnitude > NotGiven || magnitude == 0) return std::max(decimals, 0);
  // Shows no more digits than the databases store.
  const int meaningful = std::max(0, significantDigits - 1 - static_cast<int>(std::floor(std::log10(magnitude))));
  if (decimals == BySize) decimals = DecimalsBySize(magnitude);
  return decimals == Exact ? meaningful : std::min(decimals, meaningful);
}

double RoundForDisplay(double value, int decimals) {
  const double magnitude = std::fabs(value);
  if (magnitude > NotGiven || magnitude == 0) return 0;
  const double step = std::pow(10.0, CountShownDecimals(value, decimals));
  return std::copysign(std::floor(magnitude * step + 0.5) / step, value);
}
