// The list of design groups: chooses the kind, and adds, renames and deletes groups.
#include "memberapp/concept/groups/GroupsDraft.h"

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionTraits.h"
#include "common/text/UnknownControl.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/editor/ConceptBarFields.h"
#include "memberapp/concept/groups/GroupTexts.h"
#include "platform/core/AskUser.h"

namespace {

using namespace GroupsForm;
using enum Usage;

constexpr int MostGroups = 500;

// The kinds of groups. `buttons`: the kinds that the radio buttons 1117 to 1120 select while this kind is shown.
struct KindRow {
  Usage kind;
  const char* prefix;
  int title, listTitle;
  std::array<Usage, 4> buttons;
};
// clang-format off
constexpr KindRow Kinds[] = {
    {Column,     "Column",      ConceptText::Column, GroupText::CurrentGroups,    {None, None, None, None}},
    {Beam,       "Beam",        ConceptText::Beam,   GroupText::CurrentGroups,    {None, None, None, None}},
    {WallStud,   "Wall",        ConceptText::Wall,   GroupText::CurrentGroups,    {WallStud, WallPanel, None, None}},
    {WallPanel,  "Wall_Panel",  ConceptText::Wall,   GroupText::CurrentGroups,    {WallStud, WallPanel, None, None}},
    {RoofJoist,  "Roof_Jst",    ConceptText::Joist,  GroupText::RoofJoistGroups,  {RoofJoist, FloorJoist, RoofJoist, RoofPanel}},
    {FloorJoist, "Floor_Jst",   ConceptText::Joist,  GroupText::FloorJoistGroups, {RoofJoist, FloorJoist, FloorJoist, FloorPanel}},
    {RoofPanel,  "Roof_Panel",  ConceptText::Joist,  GroupText::RoofPanelGroups,  {RoofPanel, FloorPanel, RoofJoist, RoofPanel}},
    {FloorPanel, "Floor_Panel", ConceptText::Joist,  GroupText::FloorPanelGroups, {RoofPanel, FloorPanel, FloorJoist, FloorPanel}},
};
// clang-format on

const KindRow& RowOf(Usage kind) {
  const auto* row = std::ranges::find(Kinds, kind, &KindRow::kind);
  return row == std::end(Kinds) ? Kinds[1] : *row;
}

std::string RefuseName(int text) {
  return Format(LoadText(text), LoadText(ConceptText::Group));
}

}  // namespace

Refusal CheckNameFitsFile(const std::string& name) {
  if (CharacterCount(name) <= LongestPlanName) return {};
  return Format(LoadText(GroupText::NameTooLongForFiles), name, LongestPlanName);
}

GroupsDraft::GroupsDraft(ConceptPlan plan, WSSettings settings, int group)
    : plan(std::move(plan)), settings(std::move(settings)) {
  Select(group);
}

void GroupsDraft::Select(int group) {
  selected_ = group;
  typedName_ = GetGroup().name;
  unedited_ = GetGroup();
  edited_ = false;
}

void GroupsDraft::GroupChanged() {
  DesignGroupRecord& group = GetGroup();
  group.width = group.depth = group.governingRatio = 0;
  group.section = -1;
  group.criticalMember = NoSlot;
  changed = edited_ = true;
}

std::string GroupsDraft::GetTitle() const {
  const int title = RowOf(GetGroup().kind).title;
  const bool decking = title == ConceptText::Joist && EditionHas(EditionTrait::OwnPanels);
  return Trim(LoadText(decking ? int(GroupText::JoistAndDecking) : title)) + LoadText(GroupText::DesignGroups);
}

std::vector<int> GroupsDraft::ListGroups(Usage kind) const {
  return plan.groups.Slots([&](const DesignGroupRecord& group) { return group.kind == kind; });
}

Usage GroupsDraft::GetKindOfButton(int control) const {
  return RowOf(GetGroup().kind).buttons.at(control - RoofOrStud);
}

FieldStates GroupsDraft::DescribeList() const {
  const Usage kind = GetGroup().kind;
  const bool panels = GetEdition().offersCLT, areas = GetPlanItemKind(kind) == PlanItemKind::JoistArea;
  const bool typed = areas || (panels && GetPlanItemKind(kind) == PlanItemKind::Wall);
  const auto button = [&](int control) {
    return ShowCheck(control, GetKindOfButton(control) == kind)
        .EnabledIf(!ListGroups(GetKindOfButton(control)).empty());
  };
  const int plainTitle = kind == RoofJoist ? GroupText::RoofGroups : GroupText::FloorGroups;
  ChoiceList names;
  for (const int group : ListGroups(kind)) names.Add(plan.groups[group].name, group == selected_);
  return {ShowControl(Type).ShownIf(typed),
          button(RoofOrStud).WithCaption(areas ? "Roof" : "Wall stud"),
          button(FloorOrWallPanel).WithCaption(areas ? "Floor" : "Wall panel"),
          button(Joists).ShownIf(areas && panels),
          button(Panels).ShownIf(areas && panels),
          ShowControl(Listed).WithCaption(LoadText(areas && !panels ? plainTitle : RowOf(kind).listTitle)),
          ShowText(Name, typedName_),
          ShowChoices(List, names),
          ShowControl(GroupsForm::Add),
          ShowControl(GroupsForm::Rename),
          ShowControl(GroupsForm::Delete).EnabledIf(names.texts.size() > 1)};
}

// Checks the name of a group. An empty one is replaced by the next free name of its kind. All groups for joist areas,
// of joists and panels, roofs and floors, need different names, since the data bar shows them in one list.
Refusal GroupsDraft::ValidateGroupName(std::string& name, int ownGroup) const {
  const Usage kind = GetGroup().kind;
  const auto isTaken = [&] {
    const int other = FindDesignGroup(plan, name, GetPlanItemKind(kind));
    return other != NoSlot && other != ownGroup;
  };
  name = Trim(name);
  if (CharacterCount(name) > LongestPlanName)
    return FormatNumbered(LoadText(ConceptText::NameTooLong), std::to_string(LongestPlanName));
  if (!name.empty()) return isTaken() ? Refusal(RefuseName(ConceptText::NameNotUnique)) : Refusal();
  const std::vector<int> listed = ListGroups(kind);
  auto number = std::ranges::find(listed, ownGroup) - listed.begin();
  do name = Format("%s%d", RowOf(kind).prefix, ++number);
  while (isTaken());
  return {};
}

// Adds a group with the values that the dialog shows. If the user has changed values of the selected group, a question
// decides whether that group keeps the changes.
Refusal GroupsDraft::Add() {
  if (plan.groups.GetCount() >= MostGroups) return Format(LoadText(GroupText::TooMany), MostGroups);
  DesignGroupRecord added = GetGroup();
  added.name = typedName_ == GetGroup().name ? "" : typedName_;
  if (const Refusal refusal = ValidateGroupName(added.name, NoSlot)) return refusal;
  if (edited_) {
    const Answer answer = AskUser(
        {Format(LoadText(GroupText::AskWhoseChanges), GetGroup().name), Severity::Question, Buttons::YesNoCancel});
    if (answer == Answer::Cancel) return DeclinedByUser;
    if (answer == Answer::Yes) GetGroup() = *unedited_;
  }
  selected_ = plan.groups.Add(std::move(added));
  GroupChanged();
  Select(selected_);
  return {};
}

Refusal GroupsDraft::Rename() {
  std::string name = typedName_;
  if (const Refusal refusal = ValidateGroupName(name, selected_)) return refusal;
  GetGroup().name = unedited_->name = typedName_ = name;
  changed = true;
  return {};
}

Refusal GroupsDraft::Delete() {
  const std::vector<int> groups = ListGroups(GetGroup().kind);
  if (const PlanEdit edit = DeleteDesignGroup(plan, selected_); !edit) return edit.refusal;
  const auto place = std::ranges::find(groups, selected_);
  Select(place == groups.begin() ? place[1] : place[-1]);
  changed = true;
  return {};
}

Refusal GroupsDraft::ApplyList(const FieldEntry& entry) {
  switch (entry.control) {
    case Name: return TakeText(entry, typedName_);
    case GroupsForm::Add: return Add();
    case GroupsForm::Rename: return Rename();
    case GroupsForm::Delete: return Delete();
    case List: Select(ListGroups(GetGroup().kind).at(entry.index)); break;
    case RoofOrStud:
    case FloorOrWallPanel:
    case Joists:
    case Panels: Select(ListGroups(GetKindOfButton(entry.control)).at(0)); break;
    default: return ReportUnknownControl(entry.control);
  }
  if (const std::string missing = FindMissingProduct(GetGroup()); !missing.empty()) TellUser(missing);
  return {};
}
