#pragma once
// Within the suite all texts are std::string in UTF-8.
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

// Formats a text with a printf pattern. Widths and precisions count characters, and numbers have a decimal point in all
// languages. A wrong or missing argument appears as (?). Integers are accepted for real numbers. Texts from users and
// files may only be arguments, not patterns.
std::string FormatList(std::string_view pattern, std::span<const FormatArgument> arguments);
// Replaces %1 to %9 by the arguments with these numbers. Other '%' stay.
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
// Returns the first `count` characters, and never cuts a character.
std::string LeftCharacters(std::string_view utf8, size_t count);

// Converts to Windows-1252, which files and archives use. Characters that it lacks become '?'.
std::string ToWindows1252(std::string_view utf8);
// Converts to Windows-1252 for a file that is read again. Throws a SuiteError that names the text and
// the first character that can't be stored.
std::string ToStoredText(std::string_view utf8);
std::string FindLetterBeyondWindows1252(std::string_view utf8);  // empty if all can be stored
std::string FromWindows1252(std::string_view bytes);
std::string FromUtf16(std::u16string_view units);
bool IsUtf8(std::string_view text);

// These functions return false unless the whole text is a number. Blanks at both ends are ignored, and the
// decimal sign is a point in all languages.
bool ParseNumber(std::string_view text, double& value);
bool ParseInteger(std::string_view text, long long& value);
