#include "memberapp/concept/groups/LevelsDraft.h"

#include "common/text/UnknownControl.h"
#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/concept/edit/PlanLevels.h"
#include "memberapp/concept/editor/ConceptBarFields.h"
#include "memberapp/concept/editor/PlanModes.h"
#include "memberapp/concept/groups/GroupTexts.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int MostLevelsMade = 8;
const QuantityField ElevationField{.kind = Quantity::Length, .atMost = GreatestPlanLength};

bool HasItemsFrom(const ConceptPlan& plan, int level) {
  while (level < plan.GetLevelCount() && !HasItemsOnLevel(plan, level)) ++level;
  return level < plan.GetLevelCount();
}

}  // namespace

bool LevelsDraft::IsElevation(const std::string& typed) {
  const ParsedNumber read = ElevationField.Read(typed);
  return read || read.empty;
}

LevelsDraft::LevelsDraft(ConceptPlan plan, int level) : plan(std::move(plan)) {
  Select(level);
}

void LevelsDraft::Select(int level) {
  selected = level;
  typed_ = ElevationField.Write(plan.levels.at(level));
}

float LevelsDraft::ReadElevation() const {
  return ElevationField.Read(ElevationField.Write(ElevationField.Read(typed_).value)).value;
}

bool LevelsDraft::HasNewElevation() const {
  return std::fabs(ReadElevation() - plan.levels[selected]) > GetLengthStep();
}

bool LevelsDraft::CanCopy() const {
  const float elevation = ReadElevation();
  const auto isSame = [&](float level) { return std::fabs(level - elevation) <= GetLengthStep(); };
  if (elevation <= GetLengthStep() || std::ranges::any_of(plan.levels, isSame)) return false;
  const auto place = std::ranges::upper_bound(plan.levels, elevation) - plan.levels.begin();
  return place == selected || place == selected + 1;
}

FieldStates LevelsDraft::Describe() const {
  const int count = plan.GetLevelCount();
  ChoiceList levels;
  for (int level = 0; level < count; ++level)
    levels.Add(LevelLabel(FormatPlanLength(plan.levels[level]), level, count), level == selected);
  return {ShowText(LevelsForm::Elevation, typed_).WithUnit(ElevationField.GetUnit()),
          ShowChoices(LevelsForm::List, levels),
          ShowCheck(LevelsForm::Copy, copy_ && CanCopy()).EnabledIf(CanCopy()),
          ShowControl(LevelsForm::Add).EnabledIf(count < MostLevelsMade),
          ShowControl(LevelsForm::Modify),
          ShowControl(LevelsForm::Delete).EnabledIf(count > 1 && selected == count - 1)};
}

Refusal LevelsDraft::Add() {
  ConceptPlan wider = plan;
  const PlanEdit added = InsertLevel(wider, ReadElevation(), GetLengthStep());
  if (!added) return added.refusal;
  if (copy_ && CanCopy())
    if (const PlanEdit copied = CopyLevelMembers(wider, added.slot, selected >= added.slot ? selected + 1 : selected);
        !copied)
      return copied.refusal;
  if (HasItemsFrom(plan, added.slot) && !ConfirmPlanChange(LoadText(GroupText::AskInsertLevel))) return DeclinedByUser;
  plan = std::move(wider);
  Select(added.slot);
  changed = true;
  return {};
}

Refusal LevelsDraft::Delete() {
  if (HasItemsOnLevel(plan, selected) &&
      AskUser({LoadText(GroupText::AskDeleteLevel), Severity::Warning, Buttons::OkCancel}) != Answer::Ok)
    return DeclinedByUser;
  DeleteLevel(plan, selected);
  Select(selected - 1);
  changed = true;
  return {};
}

Refusal LevelsDraft::Apply(const FieldEntry& entry) {
  // The check box for copying members to the new level is ticked again whenever it becomes available. So it is set
  // here, while the entered elevation doesn't allow copies.
  if (!CanCopy()) copy_ = true;
  switch (entry.control) {
    case LevelsForm::Elevation:
      if (!IsElevation(entry.text)) return ElevationField.Read(entry.text).reason;
      typed_ = entry.text;
      return {};
    case LevelsForm::List: Select(entry.index); return {};
    case LevelsForm::Copy: copy_ = entry.checked; return {};
    case LevelsForm::Add: return Add();
    case LevelsForm::Delete: return Delete();
    case LevelsForm::Modify: return Modify();
    default: return ReportUnknownControl(entry.control);
  }
}

Refusal LevelsDraft::Modify() {
  if (!HasNewElevation()) return LoadText(ConceptText::LevelExists);
  if (const PlanEdit moved = SetLevelElevation(plan, selected, ReadElevation(), GetLengthStep()); !moved)
    return moved.refusal;
  changed = true;
  return {};
}
