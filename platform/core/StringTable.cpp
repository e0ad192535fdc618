#include "platform/core/StringTable.h"

#include <optional>

#include "platform/core/Defects.h"
#include "platform/core/File.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"

namespace {

std::string Unescape(std::string_view text) {
  std::string plain;
  for (size_t i = 0; i < text.size(); ++i) {
    const char next = text[i] == '\\' && i + 1 < text.size() ? text[i + 1] : '\0';
    const size_t escape = std::string_view("nts\\").find(next);
    if (next == '\0' || escape == std::string_view::npos) {
      plain += text[i];
      continue;
    }
    plain += "\n\t \\"[escape];
    ++i;
  }
  return plain;
}

std::optional<StringTable>& Current() {
  static std::optional<StringTable> table;
  return table;
}

}  // namespace

void StringTable::Read(std::string_view folder) {
  for (const std::string& path : ListFiles(folder, "*.txt")) {
    int lineNumber = 0;
    for (const std::string& line : ReadTextLines(path)) {
      ++lineNumber;
      if (Trim(line).empty() || line[0] == '#') continue;
      const size_t end = std::min(line.find(' '), line.size());
      long long number = 0;
      if (!ParseInteger(line.substr(0, end), number) || number < 0 || number > 0xFFFF) {
        throw FileError(FileError::Cause::Foreign, path, Format("%s, line %d: no text number", path, lineNumber));
      }
      Add(static_cast<int>(number), Unescape(Trim(std::string_view(line).substr(end))));
    }
  }
}

void StringTable::Add(int number, std::string text) {
  const auto [known, isNew] = texts_.try_emplace(number, text);
  if (!isNew && known->second != text) {
    throw SuiteError(Format("Text %d stands for \"%s\" and for \"%s\".", number, known->second, text));
  }
}

const std::string* StringTable::Find(int number) const {
  const auto found = texts_.find(number);
  return found == texts_.end() ? nullptr : &found->second;
}

const std::string& StringTable::Get(int number) const {
  static const std::string none;
  const std::string* text = Find(number);
  if (!text) ReportDefect(Format("There is no text %d", number));
  return text ? *text : none;
}

const StringTable& ProgramStrings() {
  if (!Current()) SetProgramStrings("membrix");
  return *Current();
}

void SetProgramStrings(std::string_view program, std::string_view partner) {
  if (FindResource("common/strings").empty()) {
    throw SuiteError(
        "The folder \"resources\" was not found. It must be beside the folder of the program. If it is elsewhere, set "
        "the environment variable SUITE_RESOURCES to its path.");
  }
  StringTable table;
  table.Read(FindResource("common/strings"));
  table.Read(FindResource(JoinPath(program, "strings")));
  if (!partner.empty()) table.Read(FindResource(JoinPath(partner, "strings")));
  Current() = std::move(table);
}
