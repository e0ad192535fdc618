#include "analysis/CombinationNames.h"

#include <array>
#include <charconv>

std::string FactorText(double factor) {
  // std::to_chars is several times as fast as printf, and each combination has up to 20 factors.
  std::array<char, 400> digits;
  constexpr int decimals = 6;
  char* const end =
      std::to_chars(digits.data(), digits.data() + digits.size(), factor, std::chars_format::fixed, decimals).ptr;
  std::string text(digits.data(), end);
  const size_t point = text.find('.');
  if (point == std::string::npos) return text;
  const size_t last = text.find_last_not_of('0');
  text.resize(last == point ? point + 2 : last + 1);
  return text;
}

std::string FormatPattern(char letter, int spanCount, unsigned mask, bool halfSnow) {
  std::string text;
  for (int span = 0; span < spanCount; ++span) text += (mask >> span & 1) != 0 ? letter : halfSnow ? 's' : '_';
  return text;
}

void AddToNames(const std::string& text, CombinationTexts& texts) {
  for (std::string* name : {&texts.name, &texts.serviceName, &texts.nameWithoutImportance,
                            &texts.serviceNameWithoutImportance, &texts.longName, &texts.longServiceName})
    if (!name->empty() && *name != "-") *name += text;
}
