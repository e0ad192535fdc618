#include "common/units/DecimalComma.h"

#include <algorithm>

#include "common/units/Units.h"

std::string WithDecimalPoint(std::string_view typed) {
  std::string text(typed);
  const size_t comma = text.find(',');
  if (!IsMetric() || comma == std::string::npos || text.find_first_of(",.", comma + 1) != std::string::npos ||
      text.find('.') < comma)
    return text;
  constexpr const char* Digits = "0123456789";
  const size_t from = std::min(text.find_first_of(Digits), comma);
  const size_t decimals = std::min(text.find_first_not_of(Digits, comma + 1), text.size()) - comma - 1;
  const bool mayBeThousands = decimals == 3 && text.substr(from, comma - from) != "0";
  if (from < comma && decimals > 0 && !mayBeThousands) text[comma] = '.';
  return text;
}
