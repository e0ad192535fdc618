// Material, species, grade and size ranges of a design group: the lists of a member's form, but a group names one
// species and one grade.
#include "common/errors/MError.h"
#include "common/materials/RecordNumbers.h"
#include "member/records/FromRecords.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/ProductChoice.h"
#include "memberapp/concept/groups/GroupTexts.h"
#include "memberapp/concept/groups/GroupsDraft.h"
#include "memberapp/document/MemberContent.h"
#include "memberapp/document/MemberServices.h"
#include "platform/core/AskUser.h"
#include "platform/core/Path.h"

namespace {

// What the subjects of a member's form ask for.
struct GroupMemberInput {
  explicit GroupMemberInput(const GroupsDraft& draft)
      : member(draft.MakeMember()), saved(draft.settings.GetSaved()), input(*member, saved, draft.settings, selection) {
    saved.preferences.GlulamGradeType = static_cast<int>(Layup::Combination);
  }
  std::unique_ptr<WMember> member;
  WSSavedSettings saved;
  InputSelection selection;
  MemberInput input;
};

FieldState ShowNames(int control, const std::vector<std::string>& names, const std::string& chosen) {
  ChoiceList list;
  for (const std::string& name : names) list.Add(name, name == chosen);
  return ShowChoices(control, list).EnabledIf(!names.empty());
}

// What was left open takes the first that is offered.
void CompleteChoice(MemberInput& input) {
  const WMember& member = input.GetMember();
  const std::vector<std::string> species = member.GetMaterial()->GetSpeciesNames();
  if (!member.GetSpecies() && !species.empty()) ChooseSpecies(input, species.front());
  if (CanChooseLayup(member) && GetLayup(input) != Layup::Combination && input.HasChanged(MemberChange::Material))
    ChooseLayup(input, Layup::Combination);
  if (const std::vector<std::string> grades = ListGrades(input); !member.GetGrade() && !grades.empty())
    ChooseGrade(input, grades.front());
}

void TakeWood(DesignGroupRecord& group, const WMember& member) {
  const MaterialEntry& material = *member.GetMaterial();
  group.materialName = material.name;
  group.databaseFile = GetFileName(material.fileName);
  group.species = group.grade = FirstRecord;
  if (!member.GetGrade()) return;
  const std::vector<std::string> names = material.GetSpeciesNames();
  const int species = static_cast<int>(std::ranges::find(names, member.GetSpecies()->name) - names.begin());
  group.species = GetSpeciesNumber(material, species);
  for (int position = 0; const GradeEntry* grade = GetGradeRecord(material, species, position); ++position)
    if (grade->name == member.GetGrade()->name) {
      group.grade = GetGradeNumber(material, species, position);
      break;
    }
}

LoadSharing GetFirstLoadSharing(const WMember& member) {
  if (IsPanelGroup(member.data.usage)) return LoadSharing::None;
  if (HasMaterial(member, {MaterialType::IJoist})) return static_cast<LoadSharing>(GetCustomer().ijoistDefaultA);
  const bool plies = CanBeBuiltUp(member) && HasMaterial(member, {MaterialType::Sawn, MaterialType::MSR});
  return IsUsedInFraming(member) || plies ? LoadSharing::Case2 : LoadSharing::None;
}

}  // namespace

std::unique_ptr<WMember> GroupsDraft::MakeMember() const {
  const DesignGroupRecord& group = GetGroup();
  const PlanItemKind kind = GetPlanItemKind(group.kind);
  const bool upright = kind == PlanItemKind::Column || kind == PlanItemKind::Wall;
  MemberContent content(upright ? DocumentKind::Column : DocumentKind::Beam, settings);
  content.SelectMemberByUsage(group.kind);
  std::unique_ptr<WMember> member = content.GetMember().Clone();
  BEAM record;
  record.locations[1] = ToInternalLength(10, Imperial, Scale::Foot);
  MErrorArray toldByFindMissingProduct;
  SetFromRecord(*member, record, group, settings.gravity, {}, std::nullopt, toldByFindMissingProduct);
  ResolveSizes(*member);
  return member;
}

std::string GroupsDraft::FindMissingProduct() const {
  const std::unique_ptr<WMember> member = MakeMember();
  const DesignGroupRecord& group = GetGroup();
  const std::string& reenter = LoadText(GroupText::Reenter);
  if (!member->GetMaterial()) return Format(LoadText(GroupText::MaterialGone), group.materialName, group.databaseFile);
  if (!member->GetSpecies()) return Format(LoadText(GroupText::SpeciesGone), group.materialName, reenter);
  if (member->GetGrade()) return {};
  return Format(LoadText(GroupText::GradeGone), group.materialName, member->GetSpecies()->name, reenter);
}

FieldStates GroupsDraft::DescribeProduct() const {
  const GroupMemberInput own(*this);
  const WMember& member = *own.member;
  const WProduct& product = member.data.product;
  std::vector<std::string> materials, species;
  for (const MaterialEntry* material : ListMaterials(GetGroup().kind))
    if (material->materialType != MaterialType::Steel) materials.push_back(material->name);
  if (member.GetMaterial()) species = member.GetMaterial()->GetSpeciesNames();
  FieldStates fields{ShowNames(ProductForm::Material, materials, product.GetMaterialName()),
                     ShowNames(ProductForm::Species, species, product.GetSpeciesName()),
                     ShowNames(ProductForm::Grade, ListGrades(own.input), product.GetGradeName())};
  const FieldStates captioned = ProductInput.describe(own.input);
  for (FieldState& field : fields) field.caption = FindField(captioned, field.control)->caption;
  std::ranges::move(SizeInput.describe(own.input), std::back_inserter(fields));
  for (FieldState& field : fields) field.enabled &= GetGroup().designed;
  return fields;
}

Refusal GroupsDraft::ApplyProduct(const FieldEntry& entry) {
  GroupMemberInput own(*this);
  WMember& member = *own.member;
  DesignGroupRecord& group = GetGroup();
  const auto choose = entry.control == ProductForm::Material  ? ChooseMaterial
                      : entry.control == ProductForm::Species ? ChooseSpecies
                      : entry.control == ProductForm::Grade   ? ChooseGrade
                                                              : nullptr;
  if (choose) {
    const bool offeredFire = OffersFireDesign(member);
    member.data.width = member.data.depth = {};
    choose(own.input, entry.text);
    CompleteChoice(own.input);
    TakeWood(group, member);
    if (entry.control == ProductForm::Material) StartMaterial(member);
    if (offeredFire != OffersFireDesign(member) && !IsPanelGroup(group.kind)) ResetFireFields(member);
  } else if (const Refusal refusal = SizeInput.apply(own.input, entry)) {
    return refusal;
  }
  group.widthFrom = member.data.width.from;
  group.widthTo = member.data.width.to;
  group.depthFrom = member.data.depth.from;
  group.depthTo = member.data.depth.to;
  GroupChanged();
  for (const std::string& notice : own.input.notices) TellUser(notice, Severity::Information);
  return {};
}

void GroupsDraft::StartMaterial(const WMember& member) {
  DesignGroupRecord& group = GetGroup();
  group.builtUp = CanBeBuiltUp(member);
  if (!group.builtUp) group.pliesFrom = group.pliesTo = -1;
  group.loadSharing = GetFirstLoadSharing(member);
  if (HasMaterial(member, {MaterialType::SCL, MaterialType::CLT, MaterialType::IJoist})) group.dryService = true;

  const std::unique_ptr<WMember> limited = member.Clone();
  ApplyDefaultDeflectionLimits(*limited, settings.defaults);
  group.liveLimit = limited->data.liveDeflectionLimit;
  group.totalLimit = limited->data.totalDeflectionLimit;
  group.permanentLimit = limited->data.permanentDeflectionLimit;

  if (IsPanelGroup(group.kind))
    group.panelOrientation = member.IsCLT() ? PanelOrientation::AlongSpan : PanelOrientation::NoPanel;
  group.iJoist.reset();
  if (GetCustomer().ijoistDesign && HasMaterial(member, {MaterialType::IJoist})) {
    group.iJoist.emplace();
    group.floor.reset();
    group.pliesFrom = group.pliesTo = 1;
    if (!GetFloorAssemblies().empty()) group.floorName = GetFloorAssemblies().front().name;
  } else if (IsCanada() && group.kind == Usage::FloorJoist && !group.floor) {
    group.floor.emplace();
  }
}
