#include "common/documents/ResultsCsv.h"

#include "common/edition/Program.h"
#include "common/edition/ProgramVersion.h"
#include "platform/core/AskUser.h"
#include "platform/core/DerivedFile.h"
#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

// True if a spreadsheet would read the text as a formula. Formulas can read other files and send their contents.
static bool IsFormula(const std::string& text) {
  const std::string shown = Trim(text);
  double number = 0;
  return !shown.empty() && std::string_view("=+-@").find(shown[0]) != std::string_view::npos && shown != "-" &&
         !ParseNumber(shown, number);
}

std::string CsvField(const std::string& text) {
  if (IsFormula(text)) return CsvField("'" + text);
  if (text.find_first_of(",\"\r\n") == std::string::npos) return text;
  return '"' + ReplaceAll(text, "\"", "\"\"") + '"';
}

std::string GetVersionTag() {
  if (GetProgramId() != ProgramId::Membrix && GetProgramId() != ProgramId::Tolvane) return " OXR_MS";
  std::vector<std::string> parts = Split(ReplaceAll(GetProgramVersion().fileVersion, ",", "."), '.');
  if (parts.empty() || parts.front().empty()) return "";
  parts.resize(4, "0");
  return Format(" OXR_%s_%s_%s_%s", Trim(parts[0]), Trim(parts[1]), Trim(parts[2]), Trim(parts[3]));
}

std::string SaveResultsCsv(const std::string& path, std::string_view text) {
  constexpr int SavedElsewhereText = 64300;
  try {
    SaveDerivedFile(path, text);
    return path;
  } catch (const FileError&) {
    const std::string other = WithExtension(path, "") + "-2.csv";
    SaveDerivedFile(other, text);
    TellUser(Format(LoadText(SavedElsewhereText), other, path));
    return other;
  }
}
