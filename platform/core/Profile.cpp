#include "platform/core/Profile.h"

#include <algorithm>
#include <charconv>
#include <climits>

#include "platform/core/File.h"
#include "platform/core/LineFiles.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"

namespace {

using Lines = std::vector<std::string>;

// Returns the name of a section or key without blanks at both ends, and with '_' for each forbidden character.
std::string PlainName(std::string_view name, std::string_view forbidden) {
  std::string plain = Trim(name);
  std::replace_if(
      plain.begin(), plain.end(), [&](char c) { return forbidden.find(c) != forbidden.npos; }, '_');
  return plain;
}
std::string PlainSection(std::string_view name) {
  return PlainName(name, "]\n\r");
}
std::string PlainKey(std::string_view name) {
  std::string plain = PlainName(name, "=\n\r");
  if (plain.find_first_of("[;#") == 0) plain[0] = '_';
  return plain;
}

std::string_view WithoutBlanks(std::string_view text) {
  const size_t start = std::min(text.find_first_not_of(" \t\r"), text.size());
  return text.substr(start, text.find_last_not_of(" \t\r") + 1 - start);
}

std::optional<std::string_view> SectionOf(std::string_view line) {
  const std::string_view text = WithoutBlanks(line);
  const size_t end = text.find(']');
  if (!text.starts_with('[') || end == std::string_view::npos) return {};
  return WithoutBlanks(text.substr(1, end - 1));
}

std::optional<std::string_view> KeyOf(std::string_view line) {
  const std::string_view text = WithoutBlanks(line);
  const size_t equals = text.find('=');
  if (text.starts_with(';') || text.starts_with('#') || equals == std::string_view::npos) return {};
  return WithoutBlanks(text.substr(0, equals));
}

struct Range {
  size_t heading, end;  // line numbers; if the section is missing, both are the number of lines in the file
};

Range FindSection(const Lines& lines, std::string_view section) {
  const std::string wanted = PlainSection(section);
  size_t heading = 0;
  while (heading < lines.size() && !EqualNoCase(SectionOf(lines[heading]).value_or("\n"), wanted)) ++heading;
  size_t end = std::min(heading + 1, lines.size());
  while (end < lines.size() && !SectionOf(lines[end])) ++end;
  return {heading, end};
}

// Returns the line of a key, or the end of its section if there is none.
size_t FindKey(const Lines& lines, const Range& section, std::string_view key) {
  const std::string wanted = PlainKey(key);
  size_t at = std::min(section.heading + 1, section.end);
  while (at < section.end && !EqualNoCase(KeyOf(lines[at]).value_or("\n"), wanted)) ++at;
  return at;
}

struct Content {
  Lines lines;
  std::string lineEnd = "\n";
};

Content ReadContent(const std::string& path) {
  if (!FileExists(path)) return {};
  Content content;
  std::string text = DecodeText(ReadFile(path, LargestLineFile));
  if (text.find("\r\n") != std::string::npos) content.lineEnd = "\r\n";
  content.lines = Split(ReplaceAll(std::move(text), "\r\n", "\n"), '\n');
  while (!content.lines.empty() && content.lines.back().empty()) content.lines.pop_back();
  return content;
}

}  // namespace

Profile::Profile(std::string path) : path_(std::move(path)), lines_(ReadContent(path_).lines) {}

std::optional<std::string> Profile::Find(std::string_view section, std::string_view key) const {
  const Range range = FindSection(lines_, section);
  const size_t at = FindKey(lines_, range, key);
  if (at == range.end) return {};
  return lines_[at].substr(lines_[at].find('=') + 1);
}

std::string Profile::Get(std::string_view section, std::string_view key, std::string_view missing) const {
  return Find(section, key).value_or(std::string(missing));
}

int Profile::GetInt(std::string_view section, std::string_view key, int missing) const {
  long long value = 0;
  const bool known = ParseInteger(Get(section, key), value) && value >= INT_MIN && value <= INT_MAX;
  return known ? static_cast<int>(value) : missing;
}

double Profile::GetNumber(std::string_view section, std::string_view key, double missing) const {
  double value = missing;
  return ParseNumber(Get(section, key), value) ? value : missing;
}

std::vector<std::string> Profile::GetKeys(std::string_view section) const {
  std::vector<std::string> keys;
  const Range range = FindSection(lines_, section);
  for (size_t at = range.heading + 1; at < range.end; ++at) {
    if (const auto key = KeyOf(lines_[at])) keys.emplace_back(*key);
  }
  return keys;
}

void Profile::Set(std::string_view section, std::string_view key, std::string_view value) {
  std::string line = ReplaceAll(std::string(value), "\r\n", " ");
  std::replace_if(
      line.begin(), line.end(), [](char c) { return c == '\n' || c == '\r'; }, ' ');
  if (Find(section, key) == line && !refused_.contains({std::string(section), std::string(key)})) return;
  Apply({std::string(section), std::string(key), std::move(line)});
}
void Profile::SetInt(std::string_view section, std::string_view key, int value) {
  Set(section, key, std::to_string(value));
}
void Profile::SetNumber(std::string_view section, std::string_view key, double value) {
  char text[64];
  const auto single = static_cast<float>(value);  // most numbers are floats, and then need fewer digits
  const auto end = single == value ? std::to_chars(text, std::end(text), single).ptr
                                   : std::to_chars(text, std::end(text), value).ptr;
  Set(section, key, {text, end});
}
void Profile::Remove(std::string_view section, std::string_view key) {
  Apply({std::string(section), std::string(key), std::nullopt});
}
void Profile::RemoveSection(std::string_view section) {
  Apply({std::string(section), std::nullopt, std::nullopt});
}

void Profile::Apply(Change change) {
  Apply(lines_, change);
  changes_.push_back(std::move(change));
}

void Profile::Apply(Lines& lines, const Change& change) {
  Range range = FindSection(lines, change.section);
  const auto line = [&](size_t index) { return lines.begin() + static_cast<ptrdiff_t>(index); };
  if (!change.key) {
    lines.erase(line(range.heading), line(range.end));
    return;
  }
  size_t at = FindKey(lines, range, *change.key);
  if (!change.value) {
    if (at < range.end) lines.erase(line(at));
    return;
  }
  const std::string text = PlainKey(*change.key) + "=" + *change.value;
  if (at < range.end) {
    lines[at] = lines[at].substr(0, lines[at].find('=') + 1) + *change.value;
    return;
  }
  if (range.heading == lines.size()) {
    lines.push_back("[" + PlainSection(change.section) + "]");
    at = lines.size();
  }
  while (at > 0 && Trim(lines[at - 1]).empty()) --at;  // inserts before the blank lines at the end of the section
  lines.insert(line(at), text);
}

void Profile::Save() {
  if (changes_.empty()) return;
  Content content = ReadContent(path_);
  for (const Change& change : changes_) Apply(content.lines, change);
  std::string text;
  for (const std::string& line : content.lines) text += line + content.lineEnd;
  SaveTextFile(path_, text);
  changes_.clear();
}
