#include "common/units/DecimalComma.h"

#include <algorithm>
#include <utility>

#include "common/units/Units.h"
#include "platform/core/Text.h"

namespace {

constexpr const char* Digits = "0123456789";

// Marks and blanks in texts from word processors, tables and web pages, and what a keyboard has for them.
constexpr std::pair<std::string_view, std::string_view> Marks[] = {
    {"\u2019", "'"},  {"\u2018", "'"}, {"\u2032", "'"}, {"\u201D", "\""}, {"\u201C", "\""},
    {"\u2033", "\""}, {"\u2212", "-"}, {"\u2013", "-"}, {"\u2011", "-"},  {"\u00A0", " "},
    {"\u202F", " "},  {"\u2009", " "}, {"\u2028", "\n"}};

std::string WithPlainMarks(std::string_view typed) {
  std::string text(typed);
  if (std::ranges::any_of(text, [](char c) { return (c & 0x80) != 0; }))
    for (const auto& [mark, plain] : Marks) text = ReplaceAll(text, mark, plain);
  return Trim(text);
}

// Removes the blanks between groups of digits, as in 1 200 000.5. Other blanks stay, as in 6 1/2 and 6 125/1000.
std::string WithoutGroups(const std::string& text) {
  const size_t from = std::min(text.find_first_of(Digits), text.size());
  size_t at = std::min(text.find_first_not_of(Digits, from), text.size());
  if (at == text.size() || text[at] != ' ' || at - from > 3 || text[from] == '0') return text;
  std::string joined = text.substr(0, at);
  while (text[at] == ' ' && text.find_first_of(Digits, at) == at + 1) {
    const size_t end = std::min(text.find_first_not_of(Digits, at + 1), text.size());
    if (end - at != 4 || text[end] == '/') return text;
    joined += text.substr(at + 1, 3);
    at = end;
  }
  return joined + text.substr(at);
}

}  // namespace

std::string WithDecimalPoint(std::string_view typed) {
  std::string text = WithPlainMarks(typed);
  if (IsMetric()) text = WithoutGroups(text);
  const size_t comma = text.find(',');
  if (!IsMetric() || comma == std::string::npos || text.find_first_of(",.", comma + 1) != std::string::npos ||
      text.find('.') < comma)
    return text;
  const size_t from = std::min(text.find_first_of(Digits), comma);
  const size_t decimals = std::min(text.find_first_not_of(Digits, comma + 1), text.size()) - comma - 1;
  const bool mayBeThousands = decimals == 3 && text.substr(from, comma - from) != "0";
  if (from < comma && decimals > 0 && !mayBeThousands) text[comma] = '.';
  return text;
}

std::string DescribeUnclearComma(std::string_view typed) {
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
