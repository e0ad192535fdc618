#include "layoutapp/files/LayoutArchive.h"

#include <algorithm>
#include <utility>

#include "building/generation/wind/HipRoofs.h"
#include "building/generation/wind/WWindLoad.h"
#include "building/lateral/GeneratedLoads.h"
#include "common/edition/LayoutFeatures.h"
#include "common/edition/ProgramVersion.h"
#include "common/geometry/StoredNumber.h"
#include "common/settings/SettingsArchive.h"
#include "common/settings/layout/LaterSettings.h"
#include "common/units/Units.h"
#include "layoutapp/document/LayoutTexts.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

// A class name and schema number, as they are listed at the head of a file.
struct StoredClass {
  StoredClass(const char* own, int form) : name(own), schema(form) {}
  StoredClass(const CRuntimeClass& type) : name(type.name), schema(type.schema) {}
  std::string name;
  int schema;
};
struct ClassRow {
  StoredClass type;
  uint32_t since = 0;     // first file version that lists this class
  uint32_t sinceOwn = 0;  // earlier file versions list another class instead
};

// Returns the classes that a file lists at its head, in the order of the file.
const std::vector<ClassRow>& GetClassRows() {
  const auto registered = [](const char* name) -> const CRuntimeClass& { return *CRuntimeClass::Find(name); };
  static const std::vector<ClassRow> rows{
      {{"WPoint", 0}},
      {WPolygon::PolygonClass()},
      {{"WQuadrilateral", 0}},
      {WBlock::Class()},
      {registered("WStructure")},
      {INailing::Class(), 0, 10},
      {ISheathing::Class(), 0, 10},
      {WMemberData::Class(), 0, 8},
      {WFrame::Class()},
      {WShearWall::Class()},
      {WDiaphragm::Class()},
      {WOpening::Class()},
      {WLoad::Class()},
      {{"WLStandardMembers", 0}},
      {{"WLSavedDesignSettings", LayoutDesignSettings::Schema}},
      {{"WLSavedFormatSettings", WFormatSettings::Schema}},
      {{"WLSavedViewSettings", LayoutViewSettings::Schema}},
      {{"WLSavedProjectSettings", WLProjectSettings::Schema}},
      {{"WLSavedSettings", LayoutSavedSettings::Schema}},
      {WStorey::Class(), 2},
      {registered("WSiteData"), 3},
      {registered("WWindData"), 3},
      {registered("WSeismicData"), 3},
      {WLoadGenerationHistory::Class(), 3},
      {WLoadGenerationPreferences::Class(), 3},
      {WBuildingFace::Class(), 3},
      {{"WLSavedLoadSettings", LoadDisplay::Schema}, 3},
      {{"WLoadGenerationOptions", 1}, 4},
      {{"WLSavedDefaultSettings", BuildingDefaults::Schema}, 5},
      {WWindLoad::Class(), 5},
      {WRoofPanel::Class(), 6},
      {{"WLine", 0}, 6},
      {WProduct::Class(), 6},
      {WBeamData::Class(), 6, 8},
      {WColumnData::Class(), 6, 8},
      {WJoistData::Class(), 6, 8},
      {WWallStudData::Class(), 6, 8},
      {WDiaphragm::Class(), 6},
      {{"WSavedAnalysisSettings", WAnalysisSettings::Schema}, 6},
      {{"WSavedGravityDesignSettings", WGravityDesignSettings::Schema}, 6},
      {{"WSavedPreferencesSettings", WSavedPreferencesSettings::Schema}, 6},
      {{"WLSavedHolddownSettings", HolddownSettings::Schema}, 9},
      {registered("WHolddown"), 10},
      {registered("WHolddownDisplacement"), 14},
  };
  return rows;
}

[[noreturn]] void RefuseNewerFile() {
  throw ArchiveError(ArchiveError::Cause::BadSchema, LoadText(LayoutText::NewerFile));
}

const char* GetCountryWord(bool ofUS) {
  return ofUS ? " USA" : " Canada";
}

// Converts the progress and the action of a file in the second version. Such a file lacks some of today's
// entries, so the later ones have lower positions.
void ConvertSecondVersion(LayoutProgress::Stored& options, int& action) {
  const LayoutProgress::Stored old = options;
  options = {old[0], old[1], old[2], 0, old[3], old[4], 0, 0, old[5], old[6]};
  if (action >= 3) ++action;
  if (action >= 6) ++action;
}

}  // namespace

void LayoutArchive::SerializeClasses(CArchive& archive) {
  for (const auto& [type, since, sinceOwn] : GetClassRows()) {
    if (archive.IsStoring()) {
      archive.WriteClassRecord(type.name, type.schema);
      continue;
    }
    int& schema = archive.context.schemas[type.name];
    schema = 0;
    if (version < since) continue;
    const CArchive::ClassRecord record = archive.ReadClassRecord();
    const bool isOwn = version >= sinceOwn;  // false: the file lists an older class with schema numbers of its own
    if (isOwn && record.name != type.name)
      throw ArchiveError(ArchiveError::Cause::BadClass, LoadText(LayoutText::NoClassRecord));
    if (isOwn && record.schema > type.schema) RefuseNewerFile();
    schema = record.schema;
  }
}

// Reads or writes the version text. It ends with the country, because lengths and forces of the other country would be
// misread. Older files don't store the country, which then follows from the file extension.
void LayoutArchive::SerializeVersionText(CArchive& archive, std::string& savedBy) const {
  if (version < CurrentVersion) {
    savedBy = IsUSA() ? "Unknown (before 10.4)" : "Unknown (before 9.1)";
    return;
  }
  if (archive.IsStoring()) savedBy = GetProgramVersion().versionText;
  std::string text = savedBy + GetCountryWord(IsUSA());
  archive& text;
  if (archive.IsStoring()) return;
  if (text.ends_with(GetCountryWord(!IsUSA())))
    throw ArchiveError(ArchiveError::Cause::BadValue, LoadText(LayoutText::OtherCountry));
  const std::string_view country = GetCountryWord(IsUSA());
  savedBy = text.ends_with(country) ? text.substr(0, text.size() - country.size()) : text;
}

void LayoutArchive::SerializeProgress(CArchive& archive, LayoutContent& content) const {
  const bool ofShearWalls = GetFileProgram(archive) == ProgramId::ShearWalls;
  const size_t count = version == 2 ? 7 : version <= 10 ? 10 : ofShearWalls ? 13 : 11;
  LayoutProgress::Stored options = archive.IsStoring() ? content.progress.GetStored() : LayoutProgress::Stored{};
  int action = static_cast<int>(content.action);
  for (size_t i = 0; i < count; ++i) archive& options[i];
  archive& action;
  if (archive.IsStoring()) return;
  if (version == 2) ConvertSecondVersion(options, action);
  content.progress.SetStored(options);
  content.action = static_cast<LayoutAction>(action);
  if (version == 2 && content.progress.wallsSetUp) {
    const auto isAbove = [](const WShearWall& wall) { return wall.level > 1; };
    content.progress.allLevelsSetUp =
        content.structure.GetLevelCount() < 2 || content.structure.walls.FindMatch(isAbove) != nullptr;
  }
}

namespace {

size_t GetPictureCount(const CArchive& archive, const LayoutContent& content) {
  const int levels = GetFileProgram(archive) == ProgramId::Pavrel ? content.structure.blocks.GetMaxTopStoreyIndex()
                                                                  : content.structure.GetLevelCount();
  return static_cast<size_t>(std::max(levels, 0));
}

void SerializePicture(CArchive& archive, WLLevelPicture& picture) {
  if (archive.IsStoring() && !picture.hasScale) {
    WLLevelPicture none;
    return SerializePicture(archive, none);
  }
  archive& picture.fileName;
  picture.origin.Serialize(archive);
  picture.size.Serialize(archive);
}

}  // namespace

// Reads or writes the picture of each level. Old versions have a single picture for all levels.
void LayoutArchive::SerializePictures(CArchive& archive, LayoutContent& content) const {
  std::vector<WLLevelPicture>& pictures = content.pictures;
  if (version <= 6) {
    SerializePicture(archive, pictures.front());
    std::fill(pictures.begin() + 1, pictures.end(), pictures.front());
    return;
  }
  const size_t count = GetPictureCount(archive, content);
  if (pictures.size() < count) pictures.resize(count);
  for (size_t i = 0; i < count; ++i) SerializePicture(archive, pictures[i]);
}

namespace {

void SerializeGenerationTail(CArchive& archive, LayoutContent& content, bool& sumFollows, int& rules) {
  // `missing` has one bit for each kind of load that could not be generated. Its higher bits hold
  // further values, which older programs ignore.
  constexpr int SumFollows = 1 << 30, OlderKinds = 8, Rules = 16, MostRules = 0xFF, Enclosure = 24, MostEnclosures = 7;
  WStructure& structure = content.structure;
  LastGeneration& generation = structure.generation;
  archive& generation.nbcEdition;
  if (archive.IsLoading() && archive.GetRemaining() == 0) return;
  int missing = sumFollows ? SumFollows : 0;  // one bit for each kind of load
  for (size_t kind = 0; kind < generation.missing.size(); ++kind)
    missing |= generation.missing[kind] << kind | generation.ofOlderRules[kind] << (OlderKinds + kind);
  missing |= LoadRules << Rules | (generation.enclosure + 1) << Enclosure;
  archive& generation.lateralCode& generation.earthquake& missing;
  rules = missing >> Rules & MostRules;
  generation.enclosure = (missing >> Enclosure & MostEnclosures) - 1;
  for (size_t kind = 0; kind < generation.missing.size(); ++kind) {
    generation.missing[kind] = (missing >> kind & 1) != 0;
    generation.ofOlderRules[kind] =
        AreOfOlderRules(structure, static_cast<WLoadType>(kind), rules) || (missing >> (OlderKinds + kind) & 1) != 0;
  }
  sumFollows = (missing & SumFollows) != 0;
  if (archive.IsLoading() && archive.GetRemaining() == 0) return;
  archive& generation.shape;
  if (archive.IsLoading() && archive.GetRemaining() == 0) return;
  archive& structure.site.seismic.chosenRun;
}

// Reads or writes the data at the end of a file. Older programs ignore these data, and older files don't have them.
void SerializeTail(CArchive& archive, LayoutContent& content, bool& sumFollows, int& rules) {
  WStructure& structure = content.structure;
  if (archive.IsLoading() && archive.GetRemaining() == 0) return;
  const auto isPinned = [](const WShearWall& wall) { return wall.pinnedLine.has_value(); };
  std::vector<int> pinned = archive.IsStoring() ? structure.walls.MatchIndices(isPinned) : std::vector<int>();
  int count = static_cast<int>(pinned.size());
  archive& count;
  for (int i = 0; i < count; ++i) {
    int index = archive.IsStoring() ? pinned[static_cast<size_t>(i)] : 0;
    float coordinate = archive.IsStoring() ? *structure.walls.GetAt(index)->pinnedLine : 0;
    archive& index& coordinate;
    WShearWall* wall = structure.walls[index];
    if (!wall) throw ArchiveError(ArchiveError::Cause::BadIndex, LoadText(LayoutText::NoSuchWall));
    wall->pinnedLine = coordinate;
  }
  for (WHolddown& holddown : structure.holddowns) archive& holddown.alwaysAtCapacity;
  SerializeGenerationTail(archive, content, sumFollows, rules);
  if (archive.IsStoring() || archive.GetRemaining() > 0) SerializeLaterSettings(archive, content.settings);
}

// Reads or writes the area of cladding on which each entered wind load acts.
// Generated wind loads contain their area already.
void SerializeComponentSizes(CArchive& archive, WLoadArray& loads) {
  for (WLoad* load : loads) {
    if (load->GetLoadType() != WLoadType::WindCladding || load->IsKindOf(WGeneratedLoad::Class())) continue;
    float area = load->GetArea();
    archive& area;
    if (!IsStoredNumber(area))
      throw ArchiveError(ArchiveError::Cause::BadValue, "The area of a wind load is not a valid number.");
    load->SetArea(area);
  }
}

// Stores preferences so that loads can be generated again in the same way.
void SerializeLaterChoices(CArchive& archive, WLoadGenerationPreferences& chosen) {
  archive& chosen.keepGravityLoads& chosen.hipEndsModelled;
}

void SerializeWindOfAllowableStress(CArchive& archive, const WStructure& structure) {
  for (WLoad* load : FindWindLoads(structure)) {
    bool isOld = (load->GetFlagBits() & WindOfAllowableStress) != 0;
    archive& isOld;
    if (isOld) load->SetFlagBits(WindOfAllowableStress);
  }
}

// Stores the setting `addJoistDepth` for hold-down forces once more. Older US files switched it off although nobody had
// chosen that, which made the forces on lower hold-downs too small. In Canada no form switches it off.
void SerializeJoistDepth(CArchive& archive, LayoutContent& content) {
  constexpr int DepthAdded = 62161;
  bool& added = content.settings.holddowns.addJoistDepth;
  const bool isStored = archive.IsStoring() || archive.GetRemaining() > 0;
  if (isStored) archive& added;
  if (archive.IsStoring() || (isStored && IsUSA())) return;
  if (!std::exchange(added, true) && content.structure.GetLevelCount() > 1)
    NoteConversion(archive, LoadText(DepthAdded));
}

void SerializeStateOfLoads(CArchive& archive, LastGeneration& generation) {
  for (bool& thinned : generation.thinned) archive& thinned;
  int roofs = static_cast<int>(generation.roofs.size());
  archive& roofs;
  if (archive.IsLoading()) generation.roofs.clear();
  for (int i = 0; i < roofs; ++i) {  // if the count is wrong, reading stops at the end of the file
    LastGeneration::RoofMeasures roof{};
    if (archive.IsStoring()) roof = generation.roofs[static_cast<size_t>(i)];
    for (float& measure : roof) archive& measure;
    if (archive.IsLoading()) generation.roofs.push_back(roof);
  }
}

// Reads or writes the values from which loads were generated. After reading, removes the values for loads that newer
// rules mark as outdated, so that these loads stay marked until they are generated again.
void SerializeLoadSources(CArchive& archive, WStructure& structure, int rules) {
  LastGeneration& generation = structure.generation;
  archive& generation.masses& generation.keptEnclosure;
  for (size_t kind = 0; kind < generation.sources.size(); ++kind) {
    std::vector<float>& sources = generation.sources[kind];
    int count = static_cast<int>(sources.size());
    archive& count;
    if (archive.IsLoading()) sources.clear();
    for (int i = 0; i < count; ++i) {  // if the count is wrong, reading stops at the end of the file
      float value = archive.IsStoring() ? sources[static_cast<size_t>(i)] : 0;
      archive& value;
      if (archive.IsLoading()) sources.push_back(value);
    }
    if (archive.IsLoading() && AreOfOlderRules(structure, static_cast<WLoadType>(kind), rules)) sources.clear();
  }
}

void SerializeFramingGroups(CArchive& archive, WStructure& structure) {
  for (WMember* beam : structure.beams) archive & beam->results.groupName;
  for (WMember* column : structure.columns) archive & column->results.groupName;
  for (WDiaphragm* area : structure.joistAreas) archive & area->GetJoistModel().results.groupName;
}

void SerializeConfirmedEntries(CArchive& archive, std::vector<ConfirmedEntry>& entries) {
  int count = static_cast<int>(entries.size());
  archive& count;
  if (archive.IsLoading()) entries.clear();
  for (int i = 0; i < count; ++i) {  // if the count is wrong, reading stops at the end of the file
    ConfirmedEntry entry = archive.IsStoring() ? entries[static_cast<size_t>(i)] : ConfirmedEntry();
    int values = static_cast<int>(entry.size());
    archive& values;
    for (int value = 0; value < values; ++value) {
      if (archive.IsLoading()) entry.push_back(0);
      archive& entry[static_cast<size_t>(value)];
    }
    if (archive.IsLoading()) entries.push_back(std::move(entry));
  }
}

}  // namespace

void LayoutArchive::Serialize(CArchive& archive, LayoutContent& content, StructureArchiving& archiving) {
  if (archive.IsStoring()) version = CurrentVersion;
  archive& version;
  if (version > CurrentVersion) RefuseNewerFile();
  if (version < 2) throw ArchiveError(ArchiveError::Cause::BadSchema, LoadText(LayoutText::FirstVersion));
  archive.context.program = static_cast<int>(archive.IsStoring() ? GetProgramId() : ProgramId::Tolvane);
  if (version >= 13) archive& archive.context.program;
  if (GetFileProgram(archive) == ProgramId::ShearWalls && GetProgramId() != ProgramId::ShearWalls)
    throw ArchiveError(ArchiveError::Cause::BadValue, LoadText(LayoutText::OtherProgram));
  SerializeClasses(archive);
  SerializeVersionText(archive, content.savedByVersion);
  content.settings.Serialize(archive);

  archiving.LendTo(archive);
  content.structure.Serialize(archive);
  storeysMissing = archive.IsLoading() && archive.context.schemas["WStructure"] == 0;
  if (version >= 3) {
    content.generationHistory.Serialize(archive);
    content.generationPreferences.Serialize(archive);
  }
  SerializeProgress(archive, content);
  SerializePictures(archive, content);
  if (version >= 11) archive& content.level;
  if (version >= 12)
    archive& oldWindStandard;
  else
    oldWindStandard = version >= 3;  // versions 3 to 11 only have wind loads by the old standard
  // All generated loads count as outdated, unless data at the end of the file say otherwise.
  if (archive.IsLoading()) content.structure.generation.ofOlderRules.fill(true);
  SerializeTail(archive, content, sumFollows, loadRules);
  hasFramingGroups = archive.IsStoring() || archive.GetRemaining() > 0;
  if (hasFramingGroups) SerializeFramingGroups(archive, content.structure);
  // Stores the user's choice of a basement, which matters until there are walls: after that,
  // the walls show whether there is a basement.
  if (GetFileProgram(archive) == ProgramId::Strutwell && (archive.IsStoring() || archive.GetRemaining() > 0))
    archive& content.structure.bracingOption;
  // Reads or writes the pictures of levels that the building doesn't have yet: pictures can be imported first.
  if (archive.IsStoring() || archive.GetRemaining() > 0)
    for (size_t i = GetPictureCount(archive, content); i < content.pictures.size(); ++i)
      SerializePicture(archive, content.pictures[i]);
  if (archive.IsStoring() || archive.GetRemaining() > 0) SerializeComponentSizes(archive, content.structure.loads);
  if (archive.IsStoring() || archive.GetRemaining() > 0) SerializeLaterChoices(archive, content.generationPreferences);
  if (IsUSA() && (archive.IsStoring() || archive.GetRemaining() > 0))
    SerializeWindOfAllowableStress(archive, content.structure);
  SerializeJoistDepth(archive, content);
  if (archive.IsStoring() || archive.GetRemaining() > 0) archive& content.settings.buildingDefaults.topStoreyWall;
  if (archive.IsStoring() || archive.GetRemaining() > 0) SerializeStateOfLoads(archive, content.structure.generation);
  if (archive.IsStoring() || archive.GetRemaining() > 0) SerializeLoadSources(archive, content.structure, loadRules);
  if (archive.IsStoring() || archive.GetRemaining() > 0) SerializeConfirmedEntries(archive, content.confirmedEntries);
  if (archive.IsStoring() || archive.GetRemaining() > 0)
    for (WBlock* block : content.structure.blocks) archive & block->coversOpenGround;
}
