#include "layoutapp/files/LayoutFile.h"

#include <algorithm>

#include "building/structure/Restraints.h"
#include "building/structure/StoreyEdits.h"
#include "common/edition/LayoutFeatures.h"
#include "common/errors/OtherCountry.h"
#include "common/settings/SettingsArchive.h"
#include "common/units/Units.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/files/LayoutArchive.h"
#include "member/model/wmember/MemberLimits.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

// A file ends with this mark and a checksum of everything before it. Damage that changes or removes a load often leaves
// the file readable, but the design would be another one.
constexpr std::string_view SumMark = "sum:";
constexpr size_t SumSize = SumMark.size() + sizeof(uint64_t);

uint64_t GetSum(std::span<const uint8_t> bytes) {
  uint64_t sum = 0xCBF29CE484222325;  // start value of the FNV-1a checksum
  for (const uint8_t byte : bytes) sum = (sum ^ byte) * 0x100000001B3;
  return sum;
}

void AddSum(std::vector<uint8_t>& file) {
  const uint64_t sum = GetSum(file);
  file.insert(file.end(), SumMark.begin(), SumMark.end());
  for (size_t i = 0; i < sizeof sum; ++i) file.push_back(static_cast<uint8_t>(sum >> 8 * i));
}

// True if the checksum is right; false for a file without one.
bool HasRightSum(std::span<const uint8_t> file) {
  if (file.size() < SumSize) return false;
  std::vector<uint8_t> whole(file.begin(), file.end() - SumSize);
  AddSum(whole);
  return std::ranges::equal(whole, file);
}

bool HasSumMark(std::span<const uint8_t> file) {
  return file.size() >= SumSize && std::ranges::equal(file.last(SumSize).first(SumMark.size()), SumMark);
}

bool IsOfOtherCountry(const std::string& path) {
  return EqualNoCase(GetExtension(path), IsUSA() ? ".qswc" : ".qswu");
}

void ReadArchive(std::span<const uint8_t> file, OpenedLayout& opened) {
  LayoutContent& content = opened.content;
  ConversionNotes notes;
  StructureArchiving archiving;
  WallReadingDefaults walls{.studDepth = content.settings.buildingDefaults.wallThickness,
                            .tiedowns = GetLayoutFeatures().tiedowns};
  const bool hasSum = HasSumMark(file);
  CArchive archive(hasSum ? file.first(file.size() - SumSize) : file);
  archive.context.Lend(notes);
  archive.context.Lend(walls);
  FormerValues former;
  archive.context.Lend(former);
  LayoutArchive layout;
  layout.Serialize(archive, content, archiving);
  opened.damaged = (hasSum || layout.sumFollows) && !HasRightSum(file);
  if (const std::string text = former.Describe(); !text.empty()) notes.texts.push_back(text);
  opened.notes = notes.texts;
  opened.isOlder = layout.version < LayoutArchive::CurrentVersion;
  opened.converted = opened.isOlder || !notes.texts.empty();
  // If the building uses a code before ASCE 7, wind loads by the old standard stay valid.
  opened.hasOldWindLoads = IsUSA() && layout.oldWindStandard != 0 && !content.settings.design.HasOlderWind();
  opened.hasFramingGroups = layout.hasFramingGroups;
  const LayoutSavedSettings& settings = content.settings;
  if (layout.storeysMissing)
    ResetStoreys(content.structure, GetStoreyDefaults(settings.buildingDefaults, settings.holddowns));
  SettleRestraints(content.structure, /*keepsNone=*/hasSum || layout.sumFollows);
  content.level = std::clamp(content.level, 1, std::max(content.structure.GetLevelCount(), 1));
}

// Returns the settings for values that a file lacks. For design settings these are the standard values, not those that
// the user prefers for new buildings. Some settings aren't stored in any file.
LayoutSavedSettings GetSettingsToReadOver(const LayoutSettings& application) {
  LayoutSavedSettings settings = application.GetSaved();
  settings.design = {};
  settings.design.maxRedistributions = application.design.maxRedistributions;
  settings.design.heightForWind = application.design.heightForWind;  // older files don't store this setting
  settings.holddowns = {};
  settings.holddowns.alignment = application.holddowns.alignment;
  return settings;
}

// Throws a SuiteError if the new file couldn't be opened again. Such a file must not replace a valid
// one, since the user's work would be lost.
void RequireReadable(std::span<const uint8_t> file, const std::string& path) {
  OpenedLayout opened;
  try {
    ReadArchive(file, opened);
  } catch (const ArchiveError& error) {
    throw SuiteError(Format(LoadText(LayoutText::NotSaved), GetFileName(path), error.what()));
  }
}

}  // namespace

OpenedLayout ReadLayoutFile(const std::string& path, const LayoutSettings& application) {
  const std::vector<uint8_t> file = ReadFile(path);
  OpenedLayout opened;
  opened.content.settings = GetSettingsToReadOver(application);
  try {
    if (IsOfOtherCountry(path)) throw ArchiveError(ArchiveError::Cause::BadValue, LoadText(LayoutText::OtherCountry));
    ReadArchive(file, opened);
  } catch (const ArchiveError& error) {
    const std::string text = Format(LoadText(LayoutText::NotABuilding), GetFileName(path), error.what());
    if (error.what() == LoadText(LayoutText::OtherCountry)) throw OtherCountryError(text);
    throw SuiteError(text);
  }
  return opened;
}

void WriteLayoutFile(const std::string& path, const LayoutContent& content) {
  constexpr int NameOfOtherCountry = 20196;
  if (IsOfOtherCountry(path))
    throw SuiteError(Format(LoadText(NameOfOtherCountry), GetFileName(path), GetExtension(path)));
  std::vector<uint8_t> file;
  LayoutContent stored = content;  // a copy, since an archive uses the same functions to write and to read
  SettleRestraints(stored.structure, /*keepsNone=*/true);  // reading a file makes the same change
  StructureArchiving archiving;
  CArchive archive(file);
  LayoutArchive layout;
  layout.sumFollows = true;
  layout.Serialize(archive, stored, archiving);
  AddSum(file);
  RequireReadable(file, path);
  SaveFile(path, file);
}
