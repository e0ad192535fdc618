#include "memberapp/document/DesignMarks.h"

#include "common/edition/CustomerOptions.h"
#include "memberapp/document/MemberContent.h"
#include "platform/core/Archive.h"
#include "platform/core/DerivedFile.h"
#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"

std::string MakeDesignMark(std::span<const uint8_t> designed) {
  uint64_t digest = 0xCBF29CE484222325;  // FNV-1a
  for (const uint8_t byte : designed) digest = (digest ^ byte) * 0x100000001B3;
  return Format("%08x%08x", static_cast<uint32_t>(digest >> 32), static_cast<uint32_t>(digest));
}

std::string GetDesignMark(const MemberContent& content, const WSSettings& application) {
  WSSettings settings = SettingsFor(application, content.settings);
  std::vector<uint8_t> designed;
  CArchive archive(designed);
  const_cast<MemberContent&>(content).GetMember().Serialize(archive);  // storing changes nothing
  settings.gravity.Serialize(archive);
  settings.analysis.Serialize(archive);
  static_cast<WSavedPreferencesSettings&>(settings.preferences).Serialize(archive);
  EditionValues& values = settings.editionValues;
  archive& values.ReinforcementShear& values.ReinforcementBearing& values.WindSpeed& values.ImportanceFactor& values
      .Exposure;
  if (GetEdition().cantileverLimitsSinceVersion)
    for (auto& row : settings.defaults.DeflectionLimits) archive& row[DeflectionLimitColumn::Cantilever];
  return MakeDesignMark(designed);
}

std::string GetDesignMarksPath(DocumentKind kind, const std::string& documentPath, const OutputPlace& place) {
  if (documentPath.empty() || GetExtension(documentPath).empty()) return {};
  const std::string extension = std::string(GetResultExtension(kind, ResultFile::DesignReport)) + "s";
  return MoveToOutputFolder(WithExtension(documentPath, extension), place);
}

void SaveDesignMarks(const std::string& path, const DesignMarks& marks) {
  std::string text;
  for (const std::string& mark : marks) text += mark + "\n";
  SaveDerivedFile(path, text);
}

DesignMarks ReadDesignMarks(const std::string& path) {
  if (path.empty() || !FileExists(path)) return {};
  try {
    const std::vector<std::string> lines = ReadTextLines(path);
    return {lines.begin(), lines.end()};
  } catch (const FileError&) {
    return {};
  }
}
