#include "common/units/DecimalComma.h"

#include <algorithm>

#include "common/units/Units.h"
#include "platform/core/Text.h"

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

std::string DescribeUnclearComma(std::string_view typed) {
  constexpr const char* Digits = "0123456789";
  const std::string text(typed);
  const size_t comma = text.find(','), from = text.find_first_of(Digits);
  if (comma == std::string::npos || from >= comma || text.find_first_not_of(Digits, from) != comma) return {};
  const std::string whole = text.substr(from, comma - from);
  const size_t end = std::min(text.find_first_not_of(Digits, comma + 1), text.size());
  if (whole.size() > 3 || whole[0] == '0' || end - comma != 4 || text.find_first_of(",.", end) != std::string::npos)
    return {};
  std::string decimals = text.substr(comma + 1, 3);
  const std::string thousands = whole + decimals;
  decimals.erase(decimals.find_last_not_of('0') + 1);
  return Format("\"%s\" may mean %s or %s. Type the number without a comma.", text,
                decimals.empty() ? whole : whole + "." + decimals, thousands);
}
