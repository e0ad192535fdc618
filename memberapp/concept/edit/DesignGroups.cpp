#include "memberapp/concept/edit/DesignGroups.h"

#include "common/edition/CustomerOptions.h"
#include "common/edition/Spacings.h"
#include "common/materials/DatabaseFormat.h"
#include "common/materials/RecordNumbers.h"
#include "common/text/NameList.h"
#include "common/units/UnitConversion.h"
#include "member/model/MissingMaterial.h"
#include "member/records/DesignGroupValues.h"
#include "member/records/FromRecords.h"
#include "memberapp/choices/floors/FloorRules.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/concept/groups/GroupTexts.h"
#include "memberapp/document/DefaultMembers.h"
#include "memberapp/document/DocumentTexts.h"
#include "memberapp/document/MemberServices.h"
#include "platform/core/Archive.h"
#include "platform/core/AskUser.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"

namespace {

constexpr float Braced = 0, AtSupports = LateralSupport::AtSupports;

struct GroupStart {
  Usage kind;
  const char* name;
  float supportB, supportD, supportBottom;
};
constexpr GroupStart starts[] = {
    {Usage::Column, "Column1", AtSupports, AtSupports, AtSupports},
    {Usage::WallStud, "Wall1", Braced, AtSupports, AtSupports},
    {Usage::Beam, "Beam1", Braced, AtSupports, AtSupports},
    {Usage::FloorJoist, "Floor_Jst1", Braced, AtSupports, AtSupports},
    {Usage::RoofJoist, "Roof_Jst1", Braced, AtSupports, AtSupports},
    {Usage::FloorPanel, "Floor_Panel1", Braced, Braced, Braced},
    {Usage::RoofPanel, "Roof_Panel1", Braced, Braced, Braced},
    {Usage::WallPanel, "Wall_Panel1", Braced, AtSupports, Braced},
};

void SetDeflectionLimits(DesignGroupRecord& group, const WLDefaultSettings& defaults) {
  WMember member;
  member.data.usage = group.kind;
  member.data.databaseType = MapUsageToDatabaseType(group.kind);
  member.SetMaterial(group.materialName);
  ApplyDefaultDeflectionLimits(member, defaults);
  group.liveLimit = member.data.liveDeflectionLimit;
  group.totalLimit = member.data.totalDeflectionLimit;
  group.permanentLimit = member.data.permanentDeflectionLimit;
}

LoadSharing GetFirstLoadSharing(Usage kind, const MaterialEntry& material) {
  using enum MaterialType;
  const MaterialType type = material.materialType;
  const bool shares = !IsFramingGroup(kind) ? !IsPanelGroup(kind) && material.multiPly && (type == Sawn || type == MSR)
                                            : type != IJoist || GetEdition().ijoistsShareLoadAtFirst;
  return shares ? LoadSharing::Case2 : LoadSharing::None;
}

bool KeepsIJoistData(MaterialType type, const WGravityDesignSettings& gravity) {
  return UsesIJoistProductData(type) || (type == MaterialType::IJoist && IsCanada() && DesignsByFloorAssembly(gravity));
}

// Returns the first floor assembly of the library whose name is short enough for files.
std::string GetFirstFloorName() {
  for (const WFloor& floor : GetFloorAssemblies())
    if (CharacterCount(floor.name) <= LongestPlanName) return floor.name;
  return {};
}

void StartIJoists(DesignGroupRecord& group) {
  const WIJoist usual;
  group.iJoist = {.subfloorThickness = usual.ownFloor.subfloor.thickness,
                  .subfloorFastening = usual.ownFloor.subfloor.fastening,
                  .webStiffeners = usual.webStiffeners};
  group.pliesFrom = group.pliesTo = 1;
  group.floorName = IsCanada() && group.kind == Usage::FloorJoist ? GetFirstFloorName() : "";
}

void AddToList(std::string& list, const std::string& entry) {
  if (list.find(entry) == std::string::npos) AppendToList(list, entry);
}

bool HasMaterialsFor(Usage kind) {
  return !GetMaterialData().GetMaterialsInOrder(MapUsageToDatabaseType(kind)).empty();
}

}  // namespace

std::optional<DesignGroupRecord> MakeDefaultDesignGroup(Usage kind, const WSSettings& settings,
                                                        const WDefaultMembers& defaults) {
  const auto start = std::ranges::find(starts, kind, &GroupStart::kind);
  const auto materials = GetMaterialData().GetMaterialsInOrder(MapUsageToDatabaseType(kind));
  if (start == std::end(starts) || materials.empty()) return std::nullopt;
  const AppliedSettings units(settings);
  const MaterialEntry& material = *materials.front();
  DesignGroupRecord group;
  group.name = start->name;
  group.kind = kind;
  group.supportB = start->supportB;
  group.supportD = start->supportD;
  group.supportBottom = start->supportBottom;
  group.governingCriterion = GoverningCriterion::None;
  group.panelWidth = ToInternalLength(1200, Metric, Scale::Millimetre);
  StartGroupMaterial(group, material, settings);
  if (IsPanelGroup(kind)) group.spacing = GetUnitWidth();
  if (IsFramingGroup(kind)) group.spacing = GetDefaultSpacing(kind, material.materialType);
  if (const WMember* model = defaults.GetMember(kind, WDefaultMembers::Set::General))
    group.creepShare = model->data.creepShare;
  return group;
}

bool CreateDefaultDesignGroups(ConceptPlan& plan, const WSSettings& settings, const WDefaultMembers& defaults) {
  bool added = false;
  for (const GroupStart& start : starts) {
    if (plan.groups.Find([&](const DesignGroupRecord& group) { return group.kind == start.kind; }) != NoSlot) continue;
    if (auto group = MakeDefaultDesignGroup(start.kind, settings, defaults))
      added = true, plan.groups.Add(std::move(*group));
  }
  return added;
}

void StartGroupMaterial(DesignGroupRecord& group, const MaterialEntry& material, const WSSettings& settings) {
  using enum MaterialType;
  const MaterialType type = material.materialType;
  group.materialName = material.name;
  group.databaseFile = GetFileName(material.fileName);
  constexpr int mostPliesOfColumns = 4;  // nails seldom reach through more: TQR 15.3.3
  if (!material.multiPly || group.iJoist)
    group.pliesFrom = group.pliesTo = -1;
  else if (group.kind == Usage::Column && IsUSA() && group.pliesTo < 0)
    group.pliesTo = mostPliesOfColumns;
  group.iJoist.reset();
  FitGroupToMaterial(group, settings.GetSaved());
  group.loadSharing = GetFirstLoadSharing(group.kind, material);
  if (type == SCL || type == CLT || type == IJoist) group.dryService = true;
  if (type == IJoist) {  // the flanges of I-joists have to be braced
    group.supportTop = Braced;
    group.supportBottom = AtSupports;
  }
  if (IsPanelGroup(group.kind))
    group.panelOrientation = type == CLT ? PanelOrientation::AlongSpan : PanelOrientation::NoPanel;
  SetDeflectionLimits(group, settings.defaults);
}

void FitGroupToMaterial(DesignGroupRecord& group, const WSSavedSettings& settings) {
  const MaterialEntry* material = FindGroupMaterial(group);
  if (!material) return;
  group.builtUp = material->multiPly;
  if (material->materialType != MaterialType::IJoist)
    group.iJoist.reset();
  else if (!group.iJoist && KeepsIJoistData(material->materialType, settings.gravity))
    StartIJoists(group);
  if (group.iJoist)
    group.floor.reset();
  else if (IsCanada() && group.kind == Usage::FloorJoist && !group.floor)
    group.floor = DesignGroupRecord::Floor();
}

void SnapGroupSpacings(ConceptPlan& plan, UNIT_SYSTEM system) {
  for (int slot : plan.groups.Slots([](const DesignGroupRecord& group) { return IsFramingGroup(group.kind); }))
    plan.groups[slot].spacing = SnapSpacing(plan.groups[slot].spacing, system);
}

// Returns the creep factor of the settings, or a greater one for CLT and for wet wood in the US. A factor of 1 in the
// settings means that the user wants no creep, so it also holds for wet wood.
float GetGroupCreepFactor(const WMember& member, const WSSettings& settings) {
  const float own = settings.gravity.TotalDeflectionFactor;
  const bool halfDead = settings.analysis.IBCDeflection;
  const bool creepsMore = member.IsCLT() || (IsUSA() && !member.data.dryService[0] && (halfDead || !AreEqual(own, 1)));
  return creepsMore ? std::max(own, GetUsualCreepFactor(member, IsUSA() && halfDead)) : own;
}

int FindDesignGroup(const ConceptPlan& plan, std::string_view name, PlanItemKind family) {
  name.remove_prefix(std::min(name.find_first_not_of(" \t"), name.size()));
  return plan.groups.Find([&](const DesignGroupRecord& group) {
    return !name.empty() && group.name == name && GetPlanItemKind(group.kind) == family;
  });
}

std::vector<PlanItem> GetGroupMembers(const ConceptPlan& plan, int group) {
  const PlanItemKind kind = GetPlanItemKind(plan.GetGroupKind(group));
  std::vector<PlanItem> members;
  for (int slot : plan.GetSlots(kind))
    if (plan.GetGroup({kind, slot}) == group) members.push_back({kind, slot});
  return members;
}

PlanEdit DeleteDesignGroup(ConceptPlan& plan, int group) {
  if (!GetGroupMembers(plan, group).empty()) return PlanEdit::Refused(ConceptText::GroupInUse, plan.groups[group].name);
  plan.groups.Remove(group);
  return PlanEdit::Done();
}

std::string CheckGroupMaterials(const ConceptPlan& plan) {
  std::string groups, materials, files;
  for (int slot : plan.groups.Slots()) {
    const DesignGroupRecord& group = plan.groups[slot];
    // Every plan has groups of panels, even if the user's edition or materials have no panels. Such users could neither
    // correct nor delete these groups. So a missing material isn't reported for them while they have no members.
    const bool outOfReach = IsPanelGroup(group.kind) && (!GetEdition().offersCLT || !HasMaterialsFor(group.kind));
    if (FindGroupMaterial(group) || (outOfReach && GetGroupMembers(plan, slot).empty())) continue;
    AppendName(groups, group.name);
    AddToList(materials, group.materialName + " (" + group.databaseFile + ")");
    AddToList(files, group.databaseFile);
  }
  if (groups.empty()) return "";
  return Trim(Format(LoadText(ConceptText::MaterialsMissing), groups, materials)) + "\n\n" +
         ExplainForeignMaterial(files);
}

GroupWood GetGroupWood(const DesignGroupRecord& group) {
  const MaterialEntry* file = GetMaterialData().OpenDatabaseFile(group.databaseFile);
  if (!file) return {};
  const int position = FindRecordPosition(*file, group.species);
  const SpeciesEntry* species = GetSpeciesRecord(*file, position);
  const GradeEntry* grade = GetGradeRecord(*file, position, GetGradePosition(*file, group.species, group.grade));
  return {species ? species->name : "", grade ? grade->name : ""};
}

void NamedWood::Serialize(CArchive& archive) {
  archive& group& wood.species& wood.grade;
}

std::vector<NamedWood> NameOwnWood(const ConceptPlan& plan) {
  std::vector<NamedWood> named;
  for (const int slot : plan.groups.Slots()) {
    const MaterialEntry* file = GetMaterialData().OpenDatabaseFile(plan.groups[slot].databaseFile);
    if (!file || !file->custom) continue;
    if (const GroupWood wood = GetGroupWood(plan.groups[slot]); !wood.grade.empty()) named.push_back({slot, wood});
  }
  return named;
}

std::string KeepOwnWood(ConceptPlan& plan, const std::vector<NamedWood>& named) {
  std::string lost;
  for (const auto& [slot, wood] : named) {
    if (!plan.groups.Has(slot)) continue;
    DesignGroupRecord& group = plan.groups[slot];
    const MaterialEntry* file = GetMaterialData().OpenDatabaseFile(group.databaseFile);
    if (!file) continue;
    const SpeciesEntry* species = file->FindSpecies(wood.species);
    const GradeEntry* grade = species ? species->FindGrade(wood.grade) : nullptr;
    group.species = species ? species->number : NoSlot;
    group.grade = grade ? grade->number : NoSlot;
    if (!grade) AddToList(lost, group.name + " (" + wood.species + ", " + wood.grade + ")");
  }
  return lost.empty() ? "" : Format(LoadText(ConceptText::WoodGone), lost);
}

std::string FindMissingProduct(const DesignGroupRecord& group) {
  using namespace GroupText;
  const std::string &name = group.materialName, &reenter = LoadText(Reenter);
  if (!HasMaterialsFor(group.kind)) return Format(LoadText(NoDatabase), LoadText(SelectedType));
  const MaterialEntry* material = FindGroupMaterial(group);
  if (!material) return Format(LoadText(MaterialGone), name, group.databaseFile);
  const MaterialEntry* file = GetMaterialData().OpenDatabaseFile(group.databaseFile);
  if (!file) return Format(LoadText(FileGone), group.databaseFile, name);
  if (material->GetSpecies().empty()) return Format(LoadText(NoSpecies), name, reenter);

  WMember member;
  member.data.databaseType = MapUsageToDatabaseType(group.kind);
  member.SetMaterial(name);
  SetWoodByNumber(member, group);
  const SpeciesEntry* species = member.GetSpecies();
  if (!species) return Format(LoadText(SpeciesGone), name, reenter);
  if (member.GetGrade()) return {};
  return Format(LoadText(species->grades.empty() ? NoGrades : GradeGone), name, species->name, reenter);
}

bool HasGroupOnFloor(const ConceptPlan& plan, const std::string& floorName) {
  return plan.groups.Find(
             [&](const DesignGroupRecord& group) { return group.iJoist && group.floorName == floorName; }) != NoSlot;
}

WFloorArray GetFloorsInUse(const ConceptPlan& plan) {
  WFloorArray floors;
  if (!IsCanada() || !GetEdition().ijoistProductData) return floors;
  for (const int slot : plan.groups.Slots()) {
    const DesignGroupRecord& group = plan.groups[slot];
    const WFloor* floor = group.iJoist ? GetFloorAssemblies().Find(group.floorName) : nullptr;
    if (floor && !floors.Find(floor->name)) floors.push_back(*floor);
  }
  return floors;
}

bool CheckVibrationFloors(ConceptPlan& plan, const WFloorArray& cameWithFile) {
  if (!IsCanada() || !GetEdition().ijoistProductData) return true;
  WFloorArray& library = GetFloorAssemblies();
  std::map<std::string, std::string> names;
  for (const WFloor& floor : cameWithFile)
    names[floor.name] = TakeFloorOfFile(floor, [](const std::string& text) { TellUser(text); });
  for (const int slot : plan.groups.Slots())
    if (const auto kept = names.find(plan.groups[slot].floorName); kept != names.end())
      plan.groups[slot].floorName = kept->second;
  const std::vector<int> lacking = plan.groups.Slots([&](const DesignGroupRecord& group) {
    return group.kind == Usage::FloorJoist && group.iJoist && !library.Find(group.floorName);
  });
  if (lacking.empty()) return true;
  const std::string first = GetFirstFloorName();
  if (first.empty()) return TellUser(LoadText(DocumentText::NoFloors)), false;
  const std::string question = Format(LoadText(ConceptText::FloorsMissing), first);
  if (AskUser({question, Severity::Question, Buttons::OkCancel}) != Answer::Ok) return false;
  for (int slot : lacking) plan.groups[slot].floorName = first;
  return true;
}
