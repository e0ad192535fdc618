#include "platform/core/OneLine.h"

#include <string_view>

namespace {

// Returns the number of bytes of the first character if it can't be in a line, else 0.
size_t GetControlLength(std::string_view text) {
  const auto first = static_cast<unsigned char>(text[0]);
  if (first < 0x20 || first == 0x7F) return 1;
  const auto isBetween = [&](std::string_view least, std::string_view most) {
    const std::string_view start = text.substr(0, least.size());
    return start >= least && start <= most;
  };
  if (isBetween("\xC2\x80", "\xC2\x9F")) return 2;
  const bool breaksOrTurns = isBetween("\xE2\x80\x8E", "\xE2\x80\x8F") ||  // U+200E, U+200F
                             isBetween("\xE2\x80\xA8", "\xE2\x80\xAE") ||  // U+2028 to U+202E
                             isBetween("\xE2\x81\xA6", "\xE2\x81\xA9");    // U+2066 to U+2069
  return breaksOrTurns ? 3 : 0;
}

}  // namespace

std::string ToOneLine(std::string text) {
  for (size_t at = 0; at < text.size(); ++at)
    if (const size_t length = GetControlLength(std::string_view(text).substr(at))) text.replace(at, length, 1, ' ');
  return text;
}
