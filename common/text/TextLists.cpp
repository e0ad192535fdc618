#include "common/text/TextLists.h"

#include <map>

#include "common/base/CsvTable.h"
#include "common/units/Units.h"
#include "platform/core/Folders.h"
#include "platform/core/Text.h"

namespace {

using Texts = std::map<int, std::string>;
using Lists = std::map<std::string, Texts, std::less<>>;

CsvTable ReadTable(const char* name) {
  return CsvTable::Read(FindResource(Format("common/lists/%s.csv", name)));
}

int GetCode(const CsvTable::Row& row) {
  return static_cast<int>(row.GetNumber("code"));
}

const Texts& GetTexts(std::string_view list) {
  static const Lists lists = [] {
    Lists read;
    const CsvTable table = ReadTable("lists");
    for (size_t i = 0; i < table.GetSize(); ++i) read[table[i].Get("list")][GetCode(table[i])] = table[i].Get("text");
    return read;
  }();
  static const Texts none;
  const auto found = lists.find(list);
  return found == lists.end() ? none : found->second;
}

}  // namespace

const std::string& GetListText(std::string_view list, int code) {
  static const std::string none;
  const Texts& texts = GetTexts(list);
  const auto found = texts.find(code);
  return found == texts.end() ? none : found->second;
}

std::vector<std::string> GetTextList(std::string_view list) {
  std::vector<std::string> texts;
  for (const auto& [code, text] : GetTexts(list)) texts.push_back(text);
  return texts;
}

int FindListCode(std::string_view list, std::string_view text, bool ignoreCase) {
  for (const auto& [code, known] : GetTexts(list))
    if (ignoreCase ? EqualNoCase(known, text) : known == text) return code;
  return -1;
}

std::vector<CodedText> GetImportanceCategories(int designCodeKind, bool brief) {
  constexpr int byOccupancy = 2, ofOldCode = 3;
  const std::vector<int> order = designCodeKind == byOccupancy ? std::vector{3, 4, 2, 0, 1}
                                 : designCodeKind == ofOldCode ? std::vector{0, 2, 3, 1}
                                                               : std::vector{1, 0, 2, 3};
  std::string list = Format("importance %d", designCodeKind);
  if (brief && !GetTexts(list + " short").empty()) list += " short";
  std::vector<CodedText> categories;
  for (const int code : order) categories.push_back({code, GetListText(list, code)});
  return categories;
}

const std::vector<Cladding>& GetCladdings() {
  static const std::vector<Cladding> claddings = [] {
    std::vector<Cladding> read;
    const CsvTable table = ReadTable("claddings");
    for (size_t i = 0; i < table.GetSize(); ++i)
      read.push_back({table[i].Get("text"), static_cast<int>(table[i].GetNumber("storeys"))});
    return read;
  }();
  return claddings;
}

std::vector<Irregularity> GetIrregularities(int codeEditionYear) {
  static const CsvTable table = ReadTable("irregularities");
  std::vector<Irregularity> found;
  for (size_t i = 0; i < table.GetSize(); ++i) {
    const CsvTable::Row row = table[i];
    if (row.GetNumber("since") > codeEditionYear) continue;
    const std::string& clauses = row.Get(codeEditionYear < 2015 ? "clauses before 2015" : "clauses");
    found.push_back(
        {GetCode(row), row.Get("number"), row.Get("name"), ReplaceAll(clauses, "|", "\n"), row.Get("explanation")});
  }
  return found;
}

int FindSupportKind(std::string_view text) {
  if (EqualNoCase(text, "Bottom plate")) return FindListCode("support", "Wall");
  if (EqualNoCase(text, "Non-wood") || EqualNoCase(text, "None")) return FindListCode("support", "Other Non-wood");
  return FindListCode("support", text);
}

std::vector<std::string> GetScrewSizes(int fastenerKind) {
  return GetTextList(Format("screw %d %s", fastenerKind, IsMetric() ? "metric" : "imperial"));
}
