#include "memberapp/concept/edit/DesignGroups.h"

#include "common/edition/CustomerOptions.h"
#include "common/edition/Spacings.h"
#include "common/units/UnitConversion.h"
#include "member/records/FromRecords.h"
#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/document/DefaultMembers.h"
#include "memberapp/document/DocumentTexts.h"
#include "memberapp/document/MemberServices.h"
#include "platform/core/AskUser.h"
#include "platform/core/Path.h"

namespace {

constexpr float Braced = 0, AtSupports = LateralSupport::AtSupports;

struct GroupStart {
  Usage kind;
  const char* name;
  LoadSharing loadSharing;
  float supportB, supportD, supportBottom;
};
constexpr GroupStart starts[] = {
    {Usage::Column, "Column1", LoadSharing::None, AtSupports, AtSupports, AtSupports},
    {Usage::WallStud, "Wall1", LoadSharing::Case2, Braced, AtSupports, AtSupports},
    {Usage::Beam, "Beam1", LoadSharing::None, Braced, AtSupports, AtSupports},
    {Usage::FloorJoist, "Floor_Jst1", LoadSharing::Case2, Braced, AtSupports, AtSupports},
    {Usage::RoofJoist, "Roof_Jst1", LoadSharing::Case2, Braced, AtSupports, AtSupports},
    {Usage::FloorPanel, "Floor_Panel1", LoadSharing::None, Braced, Braced, Braced},
    {Usage::RoofPanel, "Roof_Panel1", LoadSharing::None, Braced, Braced, Braced},
    {Usage::WallPanel, "Wall_Panel1", LoadSharing::None, Braced, Braced, Braced},
};

void SetDeflectionLimits(DesignGroupRecord& group, const WLDefaultSettings& defaults) {
  WMember member;
  member.data.usage = group.kind;
  member.data.databaseType = MapUsageToDatabaseType(group.kind);
  if (group.iJoist) member.SetMaterial(group.materialName);
  ApplyDefaultDeflectionLimits(member, defaults);
  group.liveLimit = member.data.liveDeflectionLimit;
  group.totalLimit = member.data.totalDeflectionLimit;
  group.permanentLimit = member.data.permanentDeflectionLimit;
}

void StartJoists(DesignGroupRecord& group, MaterialType type) {
  if (GetCustomer().ijoistDesign && type == MaterialType::IJoist) {
    group.iJoist.emplace();
    group.pliesFrom = group.pliesTo = 1;
    if (!GetFloorAssemblies().empty()) group.floorName = GetFloorAssemblies().front().name;
  } else if (IsCanada() && group.kind == Usage::FloorJoist) {
    group.floor.emplace();
  }
}

void AddToList(std::string& list, const std::string& entry) {
  if (list.find(entry) == std::string::npos) list += (list.empty() ? "" : ", ") + entry;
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
  group.materialName = material.name;
  group.databaseFile = GetFileName(material.fileName);
  group.loadSharing = start->loadSharing;
  group.supportB = start->supportB;
  group.supportD = start->supportD;
  group.supportBottom = start->supportBottom;
  group.governingCriterion = GoverningCriterion::None;
  group.panelWidth = ToInternalLength(1200, Metric, Scale::Millimetre);
  if (kind == Usage::Column && IsUSA()) group.pliesTo = 4;
  if (kind == Usage::FloorJoist || kind == Usage::RoofJoist) StartJoists(group, material.materialType);
  if (kind == Usage::FloorPanel || kind == Usage::RoofPanel || kind == Usage::WallPanel) {
    group.spacing = GetUnitWidth();
    group.panelOrientation = PanelOrientation::AlongSpan;
  } else if (kind != Usage::Column && kind != Usage::Beam) {
    group.spacing = GetDefaultSpacing(kind, material.materialType);
  }
  if (const WMember* model = defaults.GetMember(kind, WDefaultMembers::Set::General))
    group.creepShare = model->data.creepShare;
  SetDeflectionLimits(group, settings.defaults);
  return group;
}

void CreateDefaultDesignGroups(ConceptPlan& plan, const WSSettings& settings, const WDefaultMembers& defaults) {
  for (const GroupStart& start : starts) {
    if (plan.groups.Find([&](const DesignGroupRecord& group) { return group.kind == start.kind; }) != NoSlot) continue;
    if (auto group = MakeDefaultDesignGroup(start.kind, settings, defaults)) plan.groups.Add(std::move(*group));
  }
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

const MaterialEntry* FindGroupMaterial(const DesignGroupRecord& group) {
  return GetMaterialData().FindMaterialOfMember(MapUsageToDatabaseType(group.kind), {.material = group.materialName});
}

std::string CheckGroupMaterials(const ConceptPlan& plan) {
  std::string groups, materials;
  for (int slot : plan.groups.Slots()) {
    const DesignGroupRecord& group = plan.groups[slot];
    if (FindGroupMaterial(group)) continue;
    groups += (groups.empty() ? "" : ", ") + group.name;
    AddToList(materials, group.materialName + " (" + group.databaseFile + ")");
  }
  return groups.empty() ? "" : Format(LoadText(ConceptText::MaterialsMissing), groups, materials);
}

bool CheckVibrationFloors(ConceptPlan& plan) {
  if (!IsCanada() || !GetCustomer().ijoistDesign) return true;
  WFloorArray& library = GetFloorAssemblies();
  const std::vector<int> lacking = plan.groups.Slots([&](const DesignGroupRecord& group) {
    return group.kind == Usage::FloorJoist && group.iJoist && !library.Find(group.floorName);
  });
  if (lacking.empty()) return true;
  if (library.empty()) return TellUser(LoadText(DocumentText::NoFloors)), false;
  const std::string question = Format(LoadText(ConceptText::FloorsMissing), library.front().name);
  if (AskUser({question, Severity::Question, Buttons::OkCancel}) != Answer::Ok) return false;
  for (int slot : lacking) plan.groups[slot].floorName = library.front().name;
  return true;
}
