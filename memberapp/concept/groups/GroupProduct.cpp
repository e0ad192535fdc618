// Material, species, grade and sizes of a design group. The form offers the same lists as the form of a single member.
// A group always has exactly one species and one grade: if none is chosen, it gets the first species and the usual
// grade.
#include <algorithm>

#include "common/errors/MError.h"
#include "common/materials/RecordNumbers.h"
#include "member/records/FromRecords.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/ProductChoice.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/groups/GroupTexts.h"
#include "memberapp/concept/groups/GroupsDraft.h"
#include "memberapp/document/MemberContent.h"
#include "platform/core/AskUser.h"
#include "platform/core/Path.h"

namespace {

// Makes a member with the properties of the group, and the MemberInput through which the
// rules of the member forms can change it.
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

// Returns the grade with which a group starts: the first on offer, but for US glulam beams the most usual one. That is
// 24F-V4, and 24F-V3 for Southern Pine.
std::string GetFirstGrade(const std::vector<std::string>& offered) {
  for (const char* usual : {"24F-V4", "24F-V3"})
    if (std::ranges::count(offered, usual) > 0) return usual;
  return offered.front();
}

// Chooses the first species and the usual grade if none is chosen.
void CompleteChoice(MemberInput& input) {
  const WMember& member = input.GetMember();
  const std::vector<std::string> species = member.GetMaterial()->GetSpeciesNames();
  if (!member.GetSpecies() && !species.empty()) ChooseSpecies(input, species.front());
  if (CanChooseLayup(member) && GetLayup(input) != Layup::Combination && input.HasChanged(MemberChange::Material))
    ChooseLayup(input, Layup::Combination);
  if (const std::vector<std::string> grades = ListGrades(input); !member.GetGrade() && !grades.empty())
    ChooseGrade(input, GetFirstGrade(grades));
}

void TakeWood(DesignGroupRecord& group, const WMember& member) {
  const MaterialEntry& material = *member.GetMaterial();
  group.databaseFile = GetFileName(material.fileName);  // species and grade are numbers of records in this file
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

void TakeSizes(DesignGroupRecord& group, const WMember& member) {
  group.widthFrom = member.data.width.from;
  group.widthTo = member.data.width.to;
  group.depthFrom = member.data.depth.from;
  group.depthTo = member.data.depth.to;
}

void TellNotices(const MemberInput& input) {
  if (!input.notices.empty()) TellUser(input.GetMessage(), Severity::Information);
}

// Tells the user which entered sizes are not offered for the new species or grade.
void TellLostSizes(MemberInput& input, const WMember& former) {
  const WMember& member = input.GetMember();
  for (const auto& [kind, name] : {std::pair(SizeKind::Width, "width"), std::pair(SizeKind::Depth, "depth")}) {
    const WMemberData::Range &before = GetSizeRange(former, kind), &now = GetSizeRange(member, kind);
    const bool lostFrom = before.from > 0 && IsNearZero(now.from), lostTo = before.to > 0 && IsNearZero(now.to);
    if (!lostFrom && !lostTo) continue;
    const std::string size = PositiveSize.Write(lostFrom ? before.from : before.to) + " " + PositiveSize.GetUnit();
    input.Tell(Format(LoadText(GroupText::SizeNotOffered), member.data.product.GetGradeName(), name, size, name));
  }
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
  MErrorArray toldElsewhere;
  SetFromRecord(*member, record, group, settings.gravity, {}, std::nullopt, toldElsewhere);
  ResolveSizes(*member);
  return member;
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
  for (FieldState& field : fields) {
    field.enabled &= GetGroup().designed;
    // The footnote says that sizes can be typed. Those of panels can't.
    if (field.control == ProductForm::Footnote) field.shown &= !member.IsCLT();
  }
  return fields;
}

Refusal GroupsDraft::ChooseProduct(const FieldEntry& entry) {
  GroupMemberInput own(*this);
  WMember& member = *own.member;
  const auto choose = entry.control == ProductForm::Material  ? ChooseMaterial
                      : entry.control == ProductForm::Species ? ChooseSpecies
                                                              : ChooseGrade;
  const std::unique_ptr<WMember> former = member.Clone();
  member.data.width = member.data.depth = {};
  choose(own.input, entry.text);
  CompleteChoice(own.input);
  // If the new species has no grades, the group keeps its wood instead of getting the first one of the material.
  if (entry.control == ProductForm::Species && !member.GetGrade() && !own.input.notices.empty())
    return own.input.notices.front();
  if (entry.control != ProductForm::Material) {
    KeepSizes(member, *former);
    TellLostSizes(own.input, *former);
  }
  const MaterialEntry& material = *member.GetMaterial();
  for (const std::string& name : {material.name, GetFileName(material.fileName)})
    if (const Refusal refusal = CheckNameFitsFile(name)) return refusal;

  DesignGroupRecord& group = GetGroup();
  const bool burntBefore = group.fireExposure > 0;
  TakeWood(group, member);
  TakeSizes(group, member);
  if (entry.control == ProductForm::Material) {
    const bool wasRated = IsUsuallyRated(group);
    StartGroupMaterial(group, material, settings);
    FollowMaterialWithFire(wasRated);
  }
  GroupChanged();
  TellNotices(own.input);
  if (!burntBefore && group.fireExposure > 0)
    TellUser(Format("%s: the design assumes a fire of %.0f min on %d sides. If the group needs no fire resistance, set "
                    "the sides to 0.",
                    group.materialName, group.fireDuration, group.fireExposure),
             Severity::Information);
  return {};
}

Refusal GroupsDraft::ApplyProduct(const FieldEntry& entry) {
  using namespace ProductForm;
  if (entry.control == Material || entry.control == Species || entry.control == Grade) return ChooseProduct(entry);
  GroupMemberInput own(*this);
  // Choosing the grade again sets the width of a panel. Without a width, the results would say that the thickness is
  // missing, although it was entered and failed the design.
  if (own.member->IsCLT()) ChooseGrade(own.input, std::string(own.member->data.product.GetGradeName()));
  if (const Refusal refusal = SizeInput.apply(own.input, entry)) return refusal;
  TakeSizes(GetGroup(), *own.member);
  GroupChanged();
  TellNotices(own.input);
  return {};
}
