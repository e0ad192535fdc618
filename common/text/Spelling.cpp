#include "common/text/Spelling.h"

#include <cctype>
#include <string_view>

#include "common/units/Units.h"

namespace {

struct Word {
  std::string_view canadian, american;
};
constexpr Word Words[] = {
    {"storey", "story"},      {"storeys", "stories"},    {"centre", "center"},        {"centres", "centers"},
    {"centred", "centered"},  {"neighbour", "neighbor"}, {"neighbours", "neighbors"}, {"neighbouring", "neighboring"},
    {"colour", "color"},      {"colours", "colors"},     {"coloured", "colored"},     {"grey", "gray"},
    {"catalogue", "catalog"}, {"analyse", "analyze"},    {"analysed", "analyzed"},
};

bool IsLetter(char c) {
  return std::isalpha(static_cast<unsigned char>(c)) || static_cast<unsigned char>(c) >= 0x80;
}
bool IsCapital(char c) {
  return std::isupper(static_cast<unsigned char>(c));
}

bool IsAlike(std::string_view word, std::string_view lower) {
  if (word.size() != lower.size()) return false;
  for (size_t i = 0; i < word.size(); ++i)
    if (std::tolower(static_cast<unsigned char>(word[i])) != lower[i]) return false;
  return true;
}

// Returns a word with capital letters where `pattern` has them: none, the first letter, or all.
std::string Capitalize(std::string_view lower, std::string_view pattern) {
  std::string text(lower);
  const size_t count = !IsCapital(pattern[0]) ? 0 : IsCapital(pattern.back()) ? text.size() : 1;
  for (size_t i = 0; i < count; ++i) text[i] = static_cast<char>(std::toupper(static_cast<unsigned char>(text[i])));
  return text;
}

}  // namespace

std::string SpellForCountry(std::string text) {
  std::string spelled;
  for (size_t start = 0; start < text.size();) {
    size_t end = start;
    while (end < text.size() && IsLetter(text[end])) ++end;
    const std::string_view word(text.data() + start, end - start);
    std::string replacement(word);
    for (const Word& row : Words)
      if (IsAlike(word, IsUSA() ? row.canadian : row.american))
        replacement = Capitalize(IsUSA() ? row.american : row.canadian, word);
    spelled += replacement;
    if (end == start) spelled += text[end++];
    start = end;
  }
  return spelled;
}
