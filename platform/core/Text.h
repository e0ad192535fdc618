#pragma once
// Texts are std::string in UTF-8 everywhere inside the suite.
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

class FormatArgument {
 public:
  enum class Kind { Integer, Unsigned, Real, Text };
  template <class T>
  requires std::is_integral_v<T> || std::is_enum_v<T> FormatArgument(T value)
      : kind(std::is_signed_v<T> || std::is_enum_v<T> ? Kind::Integer : Kind::Unsigned),
        integer(static_cast<long long>(value)) {}
  FormatArgument(double value) : kind(Kind::Real), real(value) {}
  FormatArgument(const char* value) : kind(Kind::Text), text(value ? value : "") {}
  FormatArgument(std::string_view value) : kind(Kind::Text), text(value) {}
  FormatArgument(const std::string& value) : kind(Kind::Text), text(value) {}

  Kind kind;
  long long integer = 0;
  double real = 0;
  std::string_view text;
};

// The one formatter: printf patterns, widths and cuts counted in characters, a decimal point in any locale. A wrong
// or missing argument gives a visible "(?)" in its place; an integer may stand where a real number is printed. Texts
// from users and files are arguments, never patterns.
std::string FormatList(std::string_view pattern, std::span<const FormatArgument> arguments);
// "%1 of %2": arguments by number, 1 to 9; any other '%' stays.
std::string FormatNumberedList(std::string_view pattern, std::span<const FormatArgument> arguments);

template <class... A>
std::string Format(std::string_view pattern, const A&... arguments) {
  if constexpr (sizeof...(A) == 0)
    return FormatList(pattern, {});
  else {
    const FormatArgument list[] = {FormatArgument(arguments)...};
    return FormatList(pattern, list);
  }
}
template <class... A>
std::string FormatNumbered(std::string_view pattern, const A&... arguments) {
  const FormatArgument list[] = {FormatArgument(arguments)...};
  return FormatNumberedList(pattern, list);
}

bool EqualNoCase(std::string_view a, std::string_view b);
int CompareNoCase(std::string_view a, std::string_view b);
bool StartsWithNoCase(std::string_view text, std::string_view start);
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
std::string Trim(std::string_view text);
std::string ReplaceAll(std::string text, std::string_view from, std::string_view to);
std::vector<std::string> Split(std::string_view text, char separator);

size_t CharacterCount(std::string_view utf8);
// The first `count` characters, never half of one.
std::string LeftCharacters(std::string_view utf8, size_t count);

// Windows-1252, as files and archives hold texts. Characters that it lacks become '?'.
std::string ToWindows1252(std::string_view utf8);
// The same for a file that is read again: throws a SuiteError that names the text and the letter.
std::string ToStoredText(std::string_view utf8);
std::string FindLetterBeyondWindows1252(std::string_view utf8);  // the first that it lacks; empty when there is none
std::string FromWindows1252(std::string_view bytes);
std::string FromUtf16(std::u16string_view units);
bool IsUtf8(std::string_view text);

// The whole text must be a number with a decimal point, blanks around it allowed; any locale.
bool ParseNumber(std::string_view text, double& value);
bool ParseInteger(std::string_view text, long long& value);
