#include "common/documents/ResultsCsv.h"

#include "common/edition/Program.h"
#include "common/edition/ProgramVersion.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

std::string CsvField(const std::string& text) {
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
    SaveTextFile(path, text);
    return path;
  } catch (const FileError&) {
    const std::string other = WithExtension(path, "") + "-2.csv";
    SaveTextFile(other, text);
    TellUser(Format(LoadText(SavedElsewhereText), other, path));
    return other;
  }
}
