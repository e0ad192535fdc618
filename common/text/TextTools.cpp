#include "common/text/TextTools.h"

#include <algorithm>

#include "platform/core/File.h"
#include "platform/core/Text.h"

namespace {

constexpr const char* weekdays[] = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
constexpr const char* months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};

std::string WriteDatePart(std::string_view word, const std::tm& time) {
  if (word == "date") return weekdays[time.tm_wday];
  if (word == "month") return months[time.tm_mon];
  if (word == "day") return Format("%d", time.tm_mday);
  if (word == "year") return Format("%d", time.tm_year + 1900);
  if (word == "hour") return Format("%d", time.tm_hour);
  if (word == "minute") return Format("%02d", time.tm_min);
  if (word == "second") return Format("%d", time.tm_sec);
  return {};
}

}  // namespace

bool EqualIgnoringChars(std::string_view a, std::string_view b, std::string_view characters, bool ignoreCase) {
  const auto reduce = [&](std::string_view text) {
    std::string rest = ignoreCase ? ToLower(text) : std::string(text);
    const std::string dropped = ignoreCase ? ToLower(characters) : std::string(characters);
    std::erase_if(rest, [&](char c) { return dropped.find(c) != std::string::npos; });
    return rest;
  };
  return reduce(a) == reduce(b);
}

std::string FormatDateStamp(std::string_view pattern, const std::tm& time) {
  std::string stamp;
  while (!pattern.empty()) {
    const size_t end = std::min(pattern.find_first_of(" :/,"), pattern.size());
    stamp += WriteDatePart(pattern.substr(0, end), time);
    if (end < pattern.size()) stamp += pattern[end];
    pattern.remove_prefix(std::min(end + 1, pattern.size()));
  }
  return stamp;
}

std::string FormatDateStamp() {
  const std::time_t now = std::time(nullptr);
  std::tm time{};
  localtime_r(&now, &time);
  return FormatDateStamp("day month,year hour:minute", time);
}

std::string CapitalizeWords(std::string text, size_t minimumSpan, std::string_view separators) {
  for (size_t start = text.find_first_not_of(separators); start != std::string::npos;) {
    const size_t next = text.find_first_not_of(separators, text.find_first_of(separators, start));
    const std::string word = text.substr(start, next - start), first = LeftCharacters(word, 1),
                      rest = word.substr(first.size());
    text.replace(start, word.size(), ToUpper(first) + (CharacterCount(word) >= minimumSpan ? ToLower(rest) : rest));
    start = next;
  }
  return text;
}

std::string CollapseBlanks(std::string_view text) {
  std::string collapsed;
  for (const char c : text)
    if (c != ' ' && c != '\t')
      collapsed += c;
    else if (!collapsed.empty() && collapsed.back() != ' ')
      collapsed += ' ';
  if (collapsed.ends_with(' ')) collapsed.pop_back();
  return collapsed;
}

void WriteSpaces(std::string& text, int count) {
  text.append(std::max(count, 0), ' ');
}

TextFileSize MeasureTextFile(const std::string& path) {
  const std::string text = ReadTextFile(path);
  TextFileSize size;
  for (size_t start = 0; start < text.size(); ++size.lines) {
    const size_t end = std::min(text.find('\n', start), text.size());
    std::string_view line(&text[start], end - start);
    if (line.ends_with('\r')) line.remove_suffix(1);
    size.width = std::max(size.width, static_cast<int>(CharacterCount(line)) + 1);
    start = end + 1;
  }
  return size;
}
