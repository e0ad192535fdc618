#include "platform/core/Text.h"

#include <locale.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <cstring>

#include "platform/core/Errors.h"

namespace {

constexpr std::string_view kWrongArgument = "(?)";
// Greatest width and precision of a formatted number or text; larger ones come from a damaged pattern or argument.
constexpr int kMaximumWidth = 10000;

char32_t DecodeCharacter(std::string_view text, size_t& position) {
  const auto lead = static_cast<unsigned char>(text[position++]);
  const int following = lead >= 0xF0 && lead < 0xF5   ? 3
                        : lead >= 0xE0 && lead < 0xF0 ? 2
                        : lead >= 0xC2 && lead < 0xE0 ? 1
                                                      : 0;
  if (following == 0 || position + following > text.size()) return 0xFFFD;
  char32_t character = lead & (0x3F >> following);
  for (int i = 0; i < following; ++i) {
    const auto next = static_cast<unsigned char>(text[position + i]);
    if ((next & 0xC0) != 0x80) return 0xFFFD;
    character = character << 6 | (next & 0x3F);
  }
  constexpr char32_t smallest[] = {0, 0x80, 0x800, 0x10000};
  const bool surrogate = character >= 0xD800 && character < 0xE000;
  if (character < smallest[following] || surrogate || character > 0x10FFFF) return 0xFFFD;
  position += following;
  return character;
}

// Returns the character at `position`, and moves `position` behind it. An invalid byte counts as one character.
inline char32_t NextCharacter(std::string_view text, size_t& position) {
  const auto lead = static_cast<unsigned char>(text[position]);
  return lead < 0x80 ? text[position++] : DecodeCharacter(text, position);
}

void AppendCharacter(std::string& text, char32_t character) {
  if (character < 0x80) {
    text += static_cast<char>(character);
  } else if (character < 0x800) {
    text += static_cast<char>(0xC0 | character >> 6);
    text += static_cast<char>(0x80 | (character & 0x3F));
  } else if (character < 0x10000) {
    text += static_cast<char>(0xE0 | character >> 12);
    text += static_cast<char>(0x80 | (character >> 6 & 0x3F));
    text += static_cast<char>(0x80 | (character & 0x3F));
  } else {
    text += static_cast<char>(0xF0 | character >> 18);
    text += static_cast<char>(0x80 | (character >> 12 & 0x3F));
    text += static_cast<char>(0x80 | (character >> 6 & 0x3F));
    text += static_cast<char>(0x80 | (character & 0x3F));
  }
}

// Returns the small letter for a capital one, and other characters unchanged. Knows only the letters of Windows-1252,
// since files and archives contain no others.
char32_t Lower(char32_t c) {
  if ((c >= 'A' && c <= 'Z') || (c >= 0xC0 && c <= 0xDE && c != 0xD7)) return c + 0x20;
  if (c == 0x152 || c == 0x160 || c == 0x17D) return c + 1;
  return c == 0x178 ? 0xFF : c;
}
char32_t Upper(char32_t c) {
  if ((c >= 'a' && c <= 'z') || (c >= 0xE0 && c <= 0xFE && c != 0xF7)) return c - 0x20;
  if (c == 0x153 || c == 0x161 || c == 0x17E) return c - 1;
  return c == 0xFF ? 0x178 : c;
}

template <class Change>
std::string ChangeCharacters(std::string_view text, Change change) {
  std::string result;
  result.reserve(text.size());
  for (size_t position = 0; position < text.size();) {
    const size_t start = position;
    const char32_t character = NextCharacter(text, position);
    if (character == 0xFFFD)
      result += text.substr(start, position - start);
    else
      AppendCharacter(result, change(character));
  }
  return result;
}

bool IsBlank(char c) {
  return c == ' ' || (c >= '\t' && c <= '\r');
}
bool IsDigit(char c) {
  return c >= '0' && c <= '9';
}

// Sets a decimal point for numbers, whatever language the toolkit has chosen.
class PointLocale {
 public:
  PointLocale() : previous_(uselocale(Plain())) {}
  ~PointLocale() { uselocale(previous_); }
  PointLocale(const PointLocale&) = delete;
  PointLocale& operator=(const PointLocale&) = delete;

 private:
  static locale_t Plain() {
    static const locale_t plain = newlocale(LC_ALL_MASK, "C", nullptr);
    return plain;
  }
  locale_t previous_;
};

struct Conversion {
  std::string flags;
  int width = 0;
  int precision = -1;
  char type = 0;
  bool Has(char flag) const { return flags.find(flag) != std::string::npos; }
};

template <class T>
std::string Print(const Conversion& conversion, const char* lengthAndType, T value) {
  const std::string pattern = "%" + conversion.flags + "*.*" + lengthAndType;
  const int size = snprintf(nullptr, 0, pattern.c_str(), conversion.width, conversion.precision, value);
  std::string text(static_cast<size_t>(std::max(size, 0)) + 1, '\0');
  snprintf(text.data(), text.size(), pattern.c_str(), conversion.width, conversion.precision, value);
  text.pop_back();
  return text;
}

std::string PrintInteger(const Conversion& conversion, const FormatArgument& argument) {
  const auto value = static_cast<unsigned long long>(argument.integer);
  if (conversion.type == 'd' || conversion.type == 'i' || conversion.type == 'u') {
    if (argument.kind == FormatArgument::Kind::Integer) return Print(conversion, "lld", argument.integer);
    return Print(conversion, "llu", value);
  }
  const bool negativeInt = argument.integer < 0 && argument.integer >= INT32_MIN;
  const char type[] = {'l', 'l', conversion.type, '\0'};
  return Print(conversion, type, negativeInt ? static_cast<unsigned long long>(static_cast<uint32_t>(value)) : value);
}

std::string PrintText(const Conversion& conversion, std::string text) {
  if (conversion.precision >= 0) text = LeftCharacters(text, static_cast<size_t>(conversion.precision));
  const size_t length = CharacterCount(text);
  const size_t width = static_cast<size_t>(conversion.width);
  if (length >= width) return text;
  const std::string blanks(width - length, ' ');
  return conversion.Has('-') ? text + blanks : blanks + text;
}

std::string Print(const Conversion& conversion, const FormatArgument& argument) {
  using Kind = FormatArgument::Kind;
  const bool integer = argument.kind == Kind::Integer || argument.kind == Kind::Unsigned;
  switch (conversion.type) {
    case 'd':
    case 'i':
    case 'u':
    case 'x':
    case 'X':
    case 'o': return integer ? PrintInteger(conversion, argument) : std::string(kWrongArgument);
    case 'f':
    case 'F':
    case 'e':
    case 'E':
    case 'g':
    case 'G': {
      if (argument.kind == Kind::Text) return std::string(kWrongArgument);
      const char type[] = {conversion.type, '\0'};
      return Print(conversion, type, integer ? static_cast<double>(argument.integer) : argument.real);
    }
    case 'c': {
      if (!integer || argument.integer <= 0 || argument.integer > 0x10FFFF) return std::string(kWrongArgument);
      std::string character;
      AppendCharacter(character, static_cast<char32_t>(argument.integer));
      return PrintText({conversion.flags, conversion.width, -1, 'c'}, character);
    }
    case 's':
      return argument.kind == Kind::Text ? PrintText(conversion, std::string(argument.text))
                                         : std::string(kWrongArgument);
    default: return std::string(kWrongArgument);
  }
}

// Reads a printf pattern, and takes an argument for each place like %d or %s in it.
class PatternReader {
 public:
  PatternReader(std::string_view pattern, std::span<const FormatArgument> arguments)
      : pattern_(pattern), arguments_(arguments) {}

  std::string Run() {
    const PointLocale locale;
    std::string result;
    while (position_ < pattern_.size()) {
      const size_t percent = std::min(pattern_.find('%', position_), pattern_.size());
      result += pattern_.substr(position_, percent - position_);
      position_ = percent + 1;
      if (percent < pattern_.size()) result += ReadConversion();
    }
    return result;
  }

 private:
  std::string ReadConversion() {
    if (Peek() == '%') {
      ++position_;
      return "%";
    }
    Conversion conversion;
    while (Peek() != 0 && strchr("-+ #0", Peek())) conversion.flags += pattern_[position_++];
    conversion.width = ReadSize();
    if (conversion.width < 0) {
      conversion.flags += '-';
      conversion.width = -conversion.width;
    }
    if (Peek() == '.') {
      ++position_;
      conversion.precision = ReadSize();
    }
    while (Peek() != 0 && strchr("hlLqjzt", Peek())) ++position_;
    conversion.type = Peek();
    if (conversion.type != 0) ++position_;
    const FormatArgument* argument = NextArgument();
    return argument && !damaged_ ? Print(conversion, *argument) : std::string(kWrongArgument);
  }

  int ReadSize() {
    long long size = 0;
    if (Peek() == '*') {
      ++position_;
      const FormatArgument* argument = NextArgument();
      if (!argument || argument->kind == FormatArgument::Kind::Real || argument->kind == FormatArgument::Kind::Text)
        damaged_ = true;
      else
        size = argument->integer;
    }
    while (IsDigit(Peek())) size = std::min(size * 10 + (pattern_[position_++] - '0'), 1LL * kMaximumWidth);
    return static_cast<int>(std::clamp<long long>(size, -kMaximumWidth, kMaximumWidth));
  }

  char Peek() const { return position_ < pattern_.size() ? pattern_[position_] : '\0'; }
  const FormatArgument* NextArgument() { return next_ < arguments_.size() ? &arguments_[next_++] : nullptr; }

  std::string_view pattern_;
  std::span<const FormatArgument> arguments_;
  size_t position_ = 0;
  size_t next_ = 0;
  bool damaged_ = false;
};

std::string PrintPlain(const FormatArgument& argument) {
  switch (argument.kind) {
    case FormatArgument::Kind::Integer: return std::to_string(argument.integer);
    case FormatArgument::Kind::Unsigned: return std::to_string(static_cast<unsigned long long>(argument.integer));
    case FormatArgument::Kind::Real: return Print({"", 0, -1, 'g'}, "g", argument.real);
    case FormatArgument::Kind::Text: return std::string(argument.text);
  }
  return {};
}

// The Unicode numbers of the Windows-1252 characters 0x80 to 0x9F. Five of these are undefined and keep their number.
constexpr char32_t kWindows1252[32] = {0x20AC, 0x81,   0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021,
                                       0x02C6, 0x2030, 0x0160, 0x2039, 0x0152, 0x8D,   0x017D, 0x8F,
                                       0x90,   0x2018, 0x2019, 0x201C, 0x201D, 0x2022, 0x2013, 0x2014,
                                       0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0x9D,   0x017E, 0x0178};

template <class T>
bool ParseWhole(std::string_view text, T& value) {
  while (!text.empty() && IsBlank(text.front())) text.remove_prefix(1);
  while (!text.empty() && IsBlank(text.back())) text.remove_suffix(1);
  if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
  T parsed{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), parsed);
  if (error != std::errc() || end != text.data() + text.size()) return false;
  value = parsed;
  return true;
}

}  // namespace

std::string FormatList(std::string_view pattern, std::span<const FormatArgument> arguments) {
  return PatternReader(pattern, arguments).Run();
}

std::string FormatNumberedList(std::string_view pattern, std::span<const FormatArgument> arguments) {
  const PointLocale locale;
  std::string result;
  for (size_t i = 0; i < pattern.size(); ++i) {
    const char digit = pattern[i] == '%' && i + 1 < pattern.size() ? pattern[i + 1] : '\0';
    if (digit < '1' || digit > '9') {
      result += pattern[i];
      continue;
    }
    const size_t index = static_cast<size_t>(digit - '1');
    result += index < arguments.size() ? PrintPlain(arguments[index]) : std::string(kWrongArgument);
    ++i;
  }
  return result;
}

int CompareNoCase(std::string_view a, std::string_view b) {
  size_t i = 0, j = 0;
  while (i < a.size() && j < b.size()) {
    const char32_t left = Lower(NextCharacter(a, i));
    const char32_t right = Lower(NextCharacter(b, j));
    if (left != right) return left < right ? -1 : 1;
  }
  return i < a.size() ? 1 : j < b.size() ? -1 : 0;
}
bool EqualNoCase(std::string_view a, std::string_view b) {
  return CompareNoCase(a, b) == 0;
}
bool StartsWithNoCase(std::string_view text, std::string_view start) {
  return text.size() >= start.size() && EqualNoCase(text.substr(0, start.size()), start);
}

std::string ToLower(std::string_view text) {
  return ChangeCharacters(text, Lower);
}
std::string ToUpper(std::string_view text) {
  return ChangeCharacters(text, Upper);
}

std::string Trim(std::string_view text) {
  while (!text.empty() && IsBlank(text.front())) text.remove_prefix(1);
  while (!text.empty() && IsBlank(text.back())) text.remove_suffix(1);
  return std::string(text);
}

std::string ReplaceAll(std::string text, std::string_view from, std::string_view to) {
  if (from.empty()) return text;
  for (size_t at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size())) {
    text.replace(at, from.size(), to);
  }
  return text;
}

std::vector<std::string> Split(std::string_view text, char separator) {
  std::vector<std::string> parts;
  for (;;) {
    const size_t end = text.find(separator);
    parts.emplace_back(text.substr(0, end));
    if (end == std::string_view::npos) return parts;
    text.remove_prefix(end + 1);
  }
}

size_t CharacterCount(std::string_view utf8) {
  size_t count = 0;
  for (size_t position = 0; position < utf8.size(); ++count) NextCharacter(utf8, position);
  return count;
}

std::string LeftCharacters(std::string_view utf8, size_t count) {
  size_t position = 0;
  while (position < utf8.size() && count-- > 0) NextCharacter(utf8, position);
  return std::string(utf8.substr(0, position));
}

std::string ToWindows1252(std::string_view utf8) {
  std::string bytes;
  for (size_t position = 0; position < utf8.size();) {
    const char32_t character = NextCharacter(utf8, position);
    if (character < 0x80 || (character >= 0xA0 && character <= 0xFF)) {
      bytes += static_cast<char>(character);
      continue;
    }
    const auto* found = std::find(std::begin(kWindows1252), std::end(kWindows1252), character);
    bytes += found == std::end(kWindows1252) ? '?' : static_cast<char>(0x80 + (found - kWindows1252));
  }
  return bytes;
}

std::string FindLetterBeyondWindows1252(std::string_view utf8) {
  while (!utf8.empty()) {
    const std::string letter = LeftCharacters(utf8, 1);
    if (letter != "?" && ToWindows1252(letter) == "?") return letter;
    utf8.remove_prefix(letter.size());
  }
  return {};
}

std::string ToStoredText(std::string_view utf8) {
  std::string bytes = ToWindows1252(utf8);
  const std::string letter = bytes.find('?') == std::string::npos ? "" : FindLetterBeyondWindows1252(utf8);
  if (!letter.empty())
    throw SuiteError(
        Format("\"%s\" cannot be saved: only Western European letters can be saved, and \"%s\" is not one of them.",
               LeftCharacters(utf8, 60), letter));
  return bytes;
}

std::string FromWindows1252(std::string_view bytes) {
  std::string text;
  for (const char c : bytes) {
    const auto byte = static_cast<unsigned char>(c);
    AppendCharacter(text, byte >= 0x80 && byte < 0xA0 ? kWindows1252[byte - 0x80] : byte);
  }
  return text;
}

std::string FromUtf16(std::u16string_view units) {
  std::string text;
  for (size_t i = 0; i < units.size(); ++i) {
    char32_t character = units[i];
    if (character >= 0xD800 && character < 0xE000) {
      const bool pair = character < 0xDC00 && i + 1 < units.size() && units[i + 1] >= 0xDC00 && units[i + 1] < 0xE000;
      character = pair ? 0x10000 + ((character - 0xD800) << 10) + (units[++i] - 0xDC00) : 0xFFFD;
    }
    AppendCharacter(text, character);
  }
  return text;
}

bool IsUtf8(std::string_view text) {
  for (size_t position = 0; position < text.size();) {
    const size_t start = position;
    if (NextCharacter(text, position) == 0xFFFD && text.substr(start, 3) != "\xEF\xBF\xBD") return false;
  }
  return true;
}

bool ParseNumber(std::string_view text, double& value) {
  double parsed = 0;
  if (!ParseWhole(text, parsed) || !std::isfinite(parsed)) return false;
  value = parsed;
  return true;
}
bool ParseInteger(std::string_view text, long long& value) {
  return ParseWhole(text, value);
}
