#include "layoutapp/files/LayoutFile.h"

#include <algorithm>

#include "building/structure/Restraints.h"
#include "building/structure/StoreyEdits.h"
#include "common/edition/LayoutFeatures.h"
#include "common/settings/SettingsArchive.h"
#include "common/units/Units.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/files/LayoutArchive.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

void RequireOwnCountry(const std::string& path) {
  if (EqualNoCase(GetExtension(path), IsUSA() ? ".qswc" : ".qswu"))
    throw ArchiveError(ArchiveError::Cause::BadValue, LoadText(LayoutText::OtherCountry));
}

void ReadArchive(std::span<const uint8_t> file, OpenedLayout& opened) {
  LayoutContent& content = opened.content;
  ConversionNotes notes;
  StructureArchiving archiving;
  WallReadingDefaults walls{.studDepth = content.settings.buildingDefaults.wallThickness,
                            .tiedowns = GetLayoutFeatures().tiedowns};
  CArchive archive(file);
  archive.context.Lend(notes);
  archive.context.Lend(walls);
  LayoutArchive layout;
  layout.Serialize(archive, content, archiving);
  opened.notes = notes.texts;
  opened.converted = layout.version < LayoutArchive::CurrentVersion || !notes.texts.empty();
  const LayoutSavedSettings& settings = content.settings;
  if (layout.storeysMissing)
    ResetStoreys(content.structure, GetStoreyDefaults(settings.buildingDefaults, settings.holddowns));
  SettleRestraints(content.structure);
  content.level = std::clamp(content.level, 1, std::max(content.structure.GetLevelCount(), 1));
}

}  // namespace

OpenedLayout ReadLayoutFile(const std::string& path, const LayoutSettings& application) {
  const std::vector<uint8_t> file = ReadFile(path);
  OpenedLayout opened;
  opened.content.settings = application.GetSaved();
  try {
    RequireOwnCountry(path);
    ReadArchive(file, opened);
  } catch (const ArchiveError& error) {
    throw SuiteError(Format(LoadText(LayoutText::NotABuilding), GetFileName(path), error.what()));
  }
  return opened;
}

void WriteLayoutFile(const std::string& path, const LayoutContent& content) {
  std::vector<uint8_t> file;
  LayoutContent stored = content;      // an archive writes and reads through the same functions
  SettleRestraints(stored.structure);  // as the reader will
  StructureArchiving archiving;
  CArchive archive(file);
  LayoutArchive().Serialize(archive, stored, archiving);
  SaveFile(path, file);
}
