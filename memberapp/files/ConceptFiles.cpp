#include "memberapp/files/ConceptFiles.h"

#include <bit>
#include <set>

#include "common/errors/MError.h"
#include "common/geometry/StoredNumber.h"
#include "common/settings/SettingsArchive.h"
#include "member/records/PackedRecords.h"
#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/concept/PlanSupports.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/edit/PlanMembers.h"
#include "memberapp/concept/edit/PlanNames.h"
#include "memberapp/document/CantileverLimits.h"
#include "memberapp/document/DesignMarks.h"
#include "memberapp/document/MaterialMark.h"
#include "memberapp/document/MemberContent.h"
#include "memberapp/files/FileKinds.h"
#include "memberapp/files/MemberDataFile.h"
#include "memberapp/files/MemberFiles.h"
#include "platform/core/Archive.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"

namespace {

void Require(bool sound) {
  if (!sound)
    throw ArchiveError(ArchiveError::Cause::BadValue,
                       "The file is damaged: parts of the plan do not match one another.");
}

// --- The positions of the fields in a record, for reading and writing ---

void Exchange(PackedFields& fields, GRIDLINE& line) {
  fields.U16(0, line.number);
  fields.F32(2, line.position);
  fields.I32(6, line.axis);
}

void Exchange(PackedFields& fields, GRIDPOINTELEV& raised) {
  fields.U16(0, raised.point.northSouth);
  fields.U16(2, raised.point.eastWest);
  for (size_t level = 0; level < raised.offsets.size(); ++level) fields.F32(4 + 4 * level, raised.offsets[level]);
}

void Exchange(PackedFields& fields, JOISTAREA& area) {
  fields.Text(0, area.name);
  fields.U16(16, area.level);
  fields.U16(18, area.group);
  fields.U16(20, area.direction);
  fields.U16(22, area.supportResult);
  fields.U16(24, area.cornerCount);
  for (size_t i = 0; i < area.corners.size(); ++i) {
    fields.U16(26 + 2 * i, area.corners[i].northSouth);
    fields.U16(34 + 2 * i, area.corners[i].eastWest);
  }
  for (size_t i = 0; i < area.beams.size(); ++i) {
    fields.U16(42 + 2 * i, area.beams[i]);
    fields.U16(54 + 2 * i, area.walls[i]);
  }
  // The direction that the user chose for the joists, if there are no supports for it any more; otherwise 0. The joists
  // return to this direction as soon as it has supports again. Older programs store this value, but don't act on it: if
  // by now every direction has supports, the value is outdated and becomes 0.
  auto turnedFrom = static_cast<float>(area.turnedFrom);
  fields.F32(66, turnedFrom);
  const bool isDirection = turnedFrom >= 1 && turnedFrom <= static_cast<float>(area.cornerCount == 3 ? 3 : 2);
  area.turnedFrom = isDirection && area.supportResult == area.direction ? static_cast<int>(turnedFrom) : 0;
}

void ExchangeLabels(PackedFields& fields, size_t place, ConceptViewOptions& options) {
  const std::array labels{&options.MemberName, &options.GroupName, &options.SnappedCoord, &options.GridElevation};
  int bits = 0;
  for (size_t bit = 0; bit < labels.size(); ++bit) bits |= *labels[bit] << bit;
  fields.U16(place, bits);
  for (size_t bit = 0; bit < labels.size(); ++bit) *labels[bit] = bits >> bit & 1;
}

void Exchange(PackedFields& fields, PlanViewState& view) {
  PlanFrame& frame = view.frame;
  size_t place = 456;
  for (float* edge :
       {&frame.xMin, &frame.xMax, &frame.yMax, &frame.yMin, &frame.left, &frame.right, &frame.top, &frame.bottom})
    fields.F32(std::exchange(place, place + 4), *edge);
  auto scale = std::bit_cast<std::array<uint32_t, 2>>(view.scale);
  fields.U32(488, scale[0]);
  fields.U32(492, scale[1]);
  view.scale = std::bit_cast<double>(scale);
  fields.F32(496, view.zoom);
  fields.U16(502, view.editMode);
  fields.U16(510, view.currentLevel);
  fields.F32(512, view.options.SnapX);
  fields.F32(516, view.options.SnapY);
  fields.U16(520, view.options.PickTolerance);
  ExchangeLabels(fields, 522, view.options);
  fields.U16(594, view.sectionOrientation);
}

void ExchangeLevels(PackedFields& fields, std::vector<float>& levels) {
  int count = static_cast<int>(levels.size());
  fields.U16(454, count);
  Require(count >= 1 && count <= MostPlanLevels);
  levels.resize(count);
  for (size_t level = 0; level < levels.size(); ++level) fields.F32(418 + 4 * level, levels[level]);
}

// --- Writing a concept file ---

template <class Record>
RecordBytes Pack(Record record, StoredRecord kind) {
  PackedFields fields(GetStoredSize(kind, {MemberDataFile::CurrentVersion}));
  Exchange(fields, record);
  return fields.TakeBytes();
}

// Returns the record with unused points set to 0, as files store them.
template <class Record, size_t count>
Record ClearSparePoints(Record record, std::array<GRIDPOINT, count> Record::*points) {
  std::ranges::replace(record.*points, GRIDPOINT(), GRIDPOINT{0, 0});
  return record;
}

RecordBytes PackGlobals(const ConceptContent& content) {
  constexpr size_t documentCodePlace = 500;
  constexpr int conceptCode = 769;
  PackedFields fields(GetStoredSize(StoredRecord::Globals, {MemberDataFile::CurrentVersion}));
  PlanViewState view = content.view;
  // The file doesn't contain the reactions, so it can't open in the mode that shows them.
  if (view.editMode == PlanEditMode::Reactions) view.editMode = PlanEditMode::Grid;
  std::vector<float> levels = content.plan.levels;
  Exchange(fields, view);
  ExchangeLevels(fields, levels);
  RecordBytes globals = fields.TakeBytes();
  const WSSavedSettings& settings = content.settings;
  SetWord(globals, documentCodePlace, conceptCode);
  SetWord(globals, GlobalPlace::Region, static_cast<int>(Region));
  SetWord(globals, GlobalPlace::Temperature, settings.gravity.TemperatureFactor);
  SetWord(globals, GlobalPlace::LoadOptions,
          settings.analysis.ImportanceFactor << 8 | settings.analysis.PermanentLiveType);
  SetWord(globals, GlobalPlace::DeflectionFactor,
          static_cast<int>(std::lround(settings.gravity.TotalDeflectionFactor * 100)));
  return globals;
}

MemberDataFile PackContent(const ConceptContent& content) {
  using enum StoredRecord;
  const ConceptPlan& plan = content.plan;
  MemberDataFile data;
  data.globals = PackGlobals(content);
  const auto pack = [&](StoredRecord kind, const auto& list, auto packOne) {
    for (int slot : list.Slots()) data[kind][slot] = packOne(list[slot]);
  };
  const auto packMember = [&](const BEAM& one) {
    return PackMember(ClearSparePoints(one, &BEAM::points), plan.IsWall(one));
  };
  pack(Gridline, plan.gridlines, [](const GRIDLINE& one) { return Pack(one, Gridline); });
  pack(Elevation, plan.elevations, [](const GRIDPOINTELEV& one) { return Pack(one, Elevation); });
  pack(Group, plan.groups, PackGroup);
  pack(Beam, plan.beams, packMember);
  pack(Vertical, plan.verticals, packMember);
  pack(JoistArea, plan.joistAreas,
       [](const JOISTAREA& one) { return Pack(ClearSparePoints(one, &JOISTAREA::corners), JoistArea); });
  pack(Load, plan.loads, [](const LOAD& one) { return PackLoad(ClearSparePoints(one, &LOAD::points)); });
  return data;
}

// --- The settings and other data that a file has behind the records of the plan ---

void SerializeSections(CArchive& archive, ConceptContent& content) {
  const int version = content.fileVersion;
  SerializePackedLimits(archive, version, content.settings.cantileverLimits);
  if (version <= 34) return;
  struct Part {
    const char* name;
    int32_t schema, earlySchema;
  };
  for (Part part : {Part{"WLSavedProjectSettings", WLProjectSettings::Schema, 0},
                    {"WLSavedFormatSettings", WFormatSettings::Schema, 1},
                    {"WSavedPreferencesSettings", WSavedPreferencesSettings::Schema, 0},
                    {"WSavedGravityDesignSettings", WGravityDesignSettings::Schema, 3},
                    {"WSavedAnalysisSettings", WAnalysisSettings::Schema, 1}}) {
    if (version > 36) archive& part.schema;
    archive.context.schemas[part.name] = version > 36 ? part.schema : part.earlySchema;
  }
  content.settings.Serialize(archive);
  if (version > 37) archive& content.guid;
}

// --- The floor assemblies in a concept file ---

void SerializeFloors(CArchive& archive, WFloorArray& floors) {
  FloorLayout layout{.strongbacks = true};  // concept files contain strongbacks in all editions
  archive.context.Lend(layout);
  const CRuntimeClass& type = WFloor::Class();
  int32_t schema = type.schema;
  archive& schema;
  archive.context.schemas[type.name] = schema;
  archive& floors;
}

// --- Floors and materials at the end of a file, which older programs don't read ---

// At the end of a file, floors and materials each have a part of their own. After its data, a part has its
// size and one of these marks, so that programs can find it from the end of the file. The floors come
// last, since some programs read only them.
constexpr uint32_t FloorsMark = 0x524F4C46, WoodMark = 0x444F4F57;

template <class Serialize>
void AppendPiece(std::vector<uint8_t>& file, uint32_t mark, Serialize serialize) {
  const size_t start = file.size();
  CArchive archive(file);
  serialize(archive);
  auto size = static_cast<uint32_t>(file.size() - start);
  archive& size& mark;
}

template <class Serialize>
void ReadPiece(std::span<const uint8_t> file, uint32_t wanted, Serialize serialize) {
  for (uint32_t size = 0, mark = 0; file.size() >= sizeof size + sizeof mark; file = file.first(file.size() - size)) {
    CArchive end(file.last(sizeof size + sizeof mark));
    end& size& mark;
    file = file.first(file.size() - sizeof size - sizeof mark);
    if ((mark != FloorsMark && mark != WoodMark) || size > file.size()) return;
    if (mark != wanted) continue;
    CArchive archive(file.last(size));
    return serialize(archive);
  }
}

void AppendFloors(std::vector<uint8_t>& file, const ConceptPlan& plan) {
  WFloorArray floors = GetFloorsInUse(plan);
  if (!floors.empty()) AppendPiece(file, FloorsMark, [&](CArchive& archive) { SerializeFloors(archive, floors); });
}

WFloorArray ReadFloors(std::span<const uint8_t> file) {
  WFloorArray floors;
  ReadPiece(file, FloorsMark, [&](CArchive& archive) { SerializeFloors(archive, floors); });
  return floors;
}

void AppendWood(std::vector<uint8_t>& file, const ConceptPlan& plan) {
  std::vector<NamedWood> wood = NameOwnWood(plan);
  if (!wood.empty()) AppendPiece(file, WoodMark, [&](CArchive& archive) { archive& wood; });
}

std::vector<NamedWood> ReadWood(std::span<const uint8_t> file) {
  std::vector<NamedWood> wood;
  ReadPiece(file, WoodMark, [&](CArchive& archive) { archive& wood; });
  return wood;
}

// --- Reading a concept file ---

template <class Record>
Record Unpack(const RecordBytes& bytes) {
  PackedFields fields(bytes);
  Record record;
  Exchange(fields, record);
  return record;
}

bool IsPlanLength(float length) {
  return std::fabs(length) <= GreatestPlanLength;
}

bool HasGridPoint(const ConceptPlan& plan, GRIDPOINT point) {
  const auto has = [&](int slot, GridAxis axis) {
    return plan.gridlines.Has(slot) && plan.gridlines[slot].axis == axis;
  };
  return has(point.northSouth, GridAxis::NorthSouth) && has(point.eastWest, GridAxis::EastWest);
}

void UnpackGrid(const MemberDataFile& data, ConceptPlan& plan) {
  PackedFields globals(data.globals);
  ExchangeLevels(globals, plan.levels);
  Require(std::ranges::is_sorted(plan.levels) && std::ranges::all_of(plan.levels, IsPlanLength));
  for (const auto& [slot, bytes] : data[StoredRecord::Gridline]) {
    const auto line = Unpack<GRIDLINE>(bytes);
    Require(IsPlanLength(line.position) && (line.axis == GridAxis::NorthSouth || line.axis == GridAxis::EastWest));
    plan.gridlines.PutAt(slot, line);
  }
  for (const auto& [slot, bytes] : data[StoredRecord::Elevation]) {
    auto raised = Unpack<GRIDPOINTELEV>(bytes);
    std::ranges::fill(std::span(raised.offsets).subspan(plan.levels.size()), 0);
    Require(std::ranges::all_of(raised.offsets, IsPlanLength));
    if (HasGridPoint(plan, raised.point)) plan.elevations.PutAt(slot, raised);
  }
}

void UnpackMembers(const MemberDataFile& data, ConceptPlan& plan) {
  const auto kindOf = [&](const RecordBytes& member) {
    constexpr size_t levelPlace = 16, groupPlace = 18;
    Require(GetWord(member, levelPlace) < plan.GetLevelCount() && plan.groups.Has(GetWord(member, groupPlace)));
    return GetPlanItemKind(plan.GetGroupKind(GetWord(member, groupPlace)));
  };
  for (const auto& [slot, bytes] : data[StoredRecord::Beam]) {
    const BEAM beam = UnpackMember(bytes, false);
    Require(kindOf(bytes) == PlanItemKind::Beam && SupportPointIndex(beam, 1) < SupportPointIndex(beam, 1, true));
    plan.beams.PutAt(slot, beam);
  }
  for (const auto& [slot, bytes] : data[StoredRecord::Vertical]) {
    const BEAM vertical = UnpackMember(bytes, kindOf(bytes) == PlanItemKind::Wall);
    Require((kindOf(bytes) == PlanItemKind::Wall || kindOf(bytes) == PlanItemKind::Column) && vertical.spanCount == 1);
    plan.verticals.PutAt(slot, vertical);
  }
  for (const auto& [slot, bytes] : data[StoredRecord::JoistArea]) {
    const auto area = Unpack<JOISTAREA>(bytes);
    Require(kindOf(bytes) == PlanItemKind::JoistArea && (area.cornerCount == 3 || area.cornerCount == 4));
    Require(area.direction >= 1 && area.direction <= (area.cornerCount == 3 ? 3 : 2));
    plan.joistAreas.PutAt(slot, area);
  }
}

// Turns live loads on roofs into snow, since files before version 34 stored snow on a roof as a live load. If the same
// record is also used on lower floors, it stays a live load there.
void TurnRoofLoadsIntoSnow(ConceptPlan& plan) {
  const int roof = plan.GetLevelCount() - 1;
  for (int slot : plan.GetSlots(PlanItemKind::Load, roof)) {
    if (plan.loads[slot].loadType != LoadCode::Live) continue;
    LOAD snow = plan.loads[slot];
    snow.loadType = LoadCode::Snow;
    snow.onLevel = {};
    snow.onLevel[roof] = true;
    DeleteLoadFromLevel(plan, slot, roof);
    if (plan.loads.Has(slot)) snow.name = MakePlanItemName(plan, PlanItemKind::Load);
    plan.loads.Add(snow);
  }
}

void UnpackLoads(const MemberDataFile& data, ConceptPlan& plan) {
  constexpr size_t pointCountPlace = 62;
  for (const auto& [slot, bytes] : data[StoredRecord::Load]) {
    if (GetWord(bytes, pointCountPlace) == NoSlot) continue;  // unused record of an older program
    LOAD load = UnpackLoad(bytes);
    for (const float value : {load.startMagnitude, load.endMagnitude, load.start, load.end, load.tributaryWidth})
      Require(IsStoredNumber(value));
    std::ranges::fill(std::span(load.onLevel).subspan(plan.levels.size()), false);
    if (load.loadType == LoadCode::OldLive) load.loadType = LoadCode::Live;
    const WMemberLoadType type = LoadTypeIndex(load.loadType);
    Require(load.pointCount >= 1 && type >= WMemberLoadType::Dead && type <= WMemberLoadType::Impact);
    if (std::ranges::count(load.onLevel, true) > 0) plan.loads.PutAt(slot, load);
  }
  if (data.form.version <= 34) TurnRoofLoadsIntoSnow(plan);
}

ConceptPlan UnpackPlan(const MemberDataFile& data, const WSSavedSettings& settings) {
  using enum PlanItemKind;
  ConceptPlan plan;
  UnpackGrid(data, plan);
  for (const auto& [slot, bytes] : data[StoredRecord::Group]) {
    plan.groups.PutAt(slot, data.ReadGroup(bytes, settings.gravity));
    FitGroupToMaterial(plan.groups[slot], settings);
  }
  UnpackMembers(data, plan);
  UnpackLoads(data, plan);
  for (PlanItemKind kind : {Column, Wall, Beam, JoistArea, Load})
    for (int slot : plan.GetSlots(kind))
      for (GRIDPOINT point : plan.GetPoints({kind, slot})) Require(HasGridPoint(plan, point));
  UpdatePlanSupports(plan);
  return plan;
}

// Returns the state of the view. Invalid values are replaced, since they are no reason to refuse a building.
PlanViewState UnpackView(const MemberDataFile& data, int levelCount) {
  auto view = Unpack<PlanViewState>(data.globals);
  const ConceptViewOptions defaults;
  if (view.editMode < PlanEditMode::Wall || view.editMode > PlanEditMode::Load) view.editMode = PlanEditMode::Grid;
  view.currentLevel = std::min(view.currentLevel, levelCount - 1);
  if (!(std::isnormal(view.scale) && view.scale > 0 && view.zoom > 0)) view.scale = view.zoom = 1;
  if (view.options.SnapX <= 0) view.options.SnapX = defaults.SnapX;
  if (view.options.SnapY <= 0) view.options.SnapY = defaults.SnapY;
  view.options.PickTolerance = std::max(view.options.PickTolerance, ConceptViewOptions::LeastPickTolerance);
  PlanFrame& frame = view.frame;
  if (frame.xMax <= frame.xMin || frame.yMax <= frame.yMin || !IsPlanLength(frame.xMax - frame.xMin) ||
      !IsPlanLength(frame.yMax - frame.yMin))
    frame = {0, defaults.WorkAreaX, defaults.WorkAreaY, 0};
  view.options.WorkAreaX = frame.xMax - frame.xMin;
  view.options.WorkAreaY = frame.yMax - frame.yMin;
  return view;
}

void ConvertWindLoads(ConceptPlan& plan) {
  const std::vector<int> wind = plan.loads.Slots([](const LOAD& load) { return load.loadType == LoadCode::Wind; });
  if (IsCanada() || wind.empty()) return;
  const float factor = AskFactorForOldWindLoads();
  for (const int slot : wind)
    for (float* magnitude : {&plan.loads[slot].startMagnitude, &plan.loads[slot].endMagnitude}) *magnitude *= factor;
}

// Sets the fire duration that new design groups get (FireRating), which files don't store. If all groups that are
// exposed to fire have the same duration, new ones get this duration too. Otherwise the setting stays as it is.
void FindUsualFireDuration(ConceptContent& content) {
  std::set<float> durations;
  for (const int slot : content.plan.groups.Slots())
    if (const DesignGroupRecord& group = content.plan.groups[slot]; group.fireExposure > 0)
      durations.insert(group.fireDuration);
  WGravityDesignSettings& gravity = content.settings.gravity;
  if (durations.size() == 1 && *durations.begin() > 0 && *durations.begin() <= gravity.MaxFireRating)
    gravity.FireRating = *durations.begin();
}

// True if the text can be a document's identifier, which is also the name of its result folder.
bool IsDocumentGuid(const std::string& text) {
  return !text.empty() && text.find_first_not_of("0123456789abcdefABCDEF-{}") == std::string::npos;
}

}  // namespace

std::optional<ConceptContent> OpenConceptDocument(const std::string& path, const WSSettings& application,
                                                  MErrorArray& log) {
  ConceptContent content;
  content.settings = application.GetSaved();
  WFloorArray floors;
  std::string lostWood;
  ConversionNotes notes;
  try {
    const std::vector<uint8_t> file = ReadFile(path);
    const MemberDataFile data = MemberDataFile::Read(path, file, DocumentKind::Concept);
    content.fileVersion = data.form.version;
    CArchive sections(data.sections);
    sections.context.Lend(notes);
    if (!data.form.firstVersion) SerializeSections(sections, content);
    floors = ReadFloors(file);
    data.ApplyMemberFileSettings(content.settings);
    const AppliedSettings units(SettingsFor(application, content.settings));
    content.plan = UnpackPlan(data, content.settings);
    lostWood = KeepOwnWood(content.plan, ReadWood(file));
    content.view = UnpackView(data, content.plan.GetLevelCount());
  } catch (const ArchiveError&) {
    RefuseDamagedFile(path);
  } catch (const FileError& error) {
    throw SuiteError(Format(LoadText(ConceptText::FileNotOpened), GetFileName(path), error.what()));
  }
  for (const std::string& text : notes.texts) log.LogErrorText(ErrorCode::Unspecified, text);
  FindUsualFireDuration(content);
  if (!IsDocumentGuid(content.guid)) content.guid = MakeDocumentGuid();
  if (!CheckVibrationFloors(content.plan, floors)) return std::nullopt;
  constexpr int lastWithoutSettings = 34;
  if (content.fileVersion <= lastWithoutSettings)
    log.LogErrorText(ErrorCode::Unspecified, LoadText(ConceptText::SettingsNotTaken));
  if (content.fileVersion < ConceptContent::CurrentFileVersion) ConvertWindLoads(content.plan);
  if (const std::string missing = CheckGroupMaterials(content.plan); !missing.empty())
    log.LogErrorText(ErrorCode::DatabaseNotActive, missing);
  if (!lostWood.empty()) log.LogErrorText(ErrorCode::DatabaseNotActive, lostWood);
  return content;
}

std::string GetConceptMark(const ConceptContent& content, const WSSettings& application) {
  WSSettings settings = SettingsFor(application, content.settings);
  ConceptContent counted;
  counted.plan = content.plan;
  counted.settings = content.settings;
  std::vector<uint8_t> designed = PackContent(counted).Write();
  CArchive archive(designed);
  settings.gravity.Serialize(archive);
  settings.analysis.Serialize(archive);
  archive& settings.preferences.GlulamGradeType;
  for (float& limit : settings.defaults.DeflectionLimits[DeflectionLimitRow::Absolute]) archive& limit;
  if (WFloorArray floors = GetFloorsInUse(content.plan); !floors.empty()) SerializeFloors(archive, floors);
  for (const int group : content.plan.groups.Slots())
    AddMaterialValues(archive, GetMaterialData().OpenDatabaseFile(content.plan.groups[group].databaseFile));
  return MakeDesignMark(designed);
}

void SaveConceptDocument(const ConceptContent& content, const std::string& path) {
  RequireDocumentExtension(path, DocumentKind::Concept);
  std::vector<uint8_t> file = PackContent(content).Write();
  ConceptContent stored{{}, content.settings, {}, content.guid};
  CArchive sections(file);
  SerializeSections(sections, stored);
  AppendWood(file, content.plan);
  AppendFloors(file, content.plan);
  try {
    SaveFile(path, file);
  } catch (const FileError& error) {
    throw SuiteError(Format(LoadText(ConceptText::FileNotSaved), GetFileName(path), error.what()));
  }
}
