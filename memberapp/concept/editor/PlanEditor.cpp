#include "memberapp/concept/editor/PlanEditor.h"

#include "common/units/UnitConversion.h"
#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/edit/Gridlines.h"
#include "memberapp/concept/edit/PlanNames.h"
#include "memberapp/concept/editor/PlanLoadUnits.h"
#include "memberapp/concept/editor/PlanTexts.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int MostGridlinesOfAxis = 260;

// Returns the distance between gridlines that the program generates. New gridlines are placed at
// multiples of `step`, the snap distance that the user has set. This may be far too small for a grid,
// so the result is at least 200 mm or 6 in.
float GetGeneratedSpacing(float step) {
  const float least =
      IsMetric() ? ToInternalLength(200, Metric, Scale::Millimetre) : ToInternalLength(6, Imperial, Scale::Inch);
  return std::ceil(least / step - 0.001f) * step;
}

// True if the last run found no section for this group, or if the given one fails.
bool HasFailed(const DesignGroupRecord& group) {
  constexpr float mostRatio = 1.005f;  // the results show it as 1.00
  return group.designed && (group.designFailed || group.governingRatio > mostRatio);
}

bool IsSupportInUse(const ConceptPlan& plan, PlanItem item) {
  if (item.kind == PlanItemKind::JoistArea) return false;
  return (item.kind == PlanItemKind::Beam ? IsBeamInUse : IsColumnOrWallInUse)(plan, item.slot);
}

}  // namespace

PlanEditor::PlanEditor(ConceptContent& content, const WPreferencesSettings& preferences, std::function<void()> changed)
    : content_(content), preferences_(preferences), changed_(std::move(changed)) {}

bool PlanEditor::Take(const PlanEdit& edit) {
  if (edit)
    changed_();
  else
    TellUser(edit.refusal, Severity::Information);
  if (!edit.notice.empty()) TellUser(edit.notice, Severity::Information);
  return bool(edit);
}

void PlanEditor::SetMode(PlanEditMode mode) {
  content_.view.editMode = mode;
  isAfterRun_ = false;
  AbortPendingCreation();
  ClearSelection();
  PreferGroupOfLevel();
}

void PlanEditor::SetLevel(int level) {
  content_.view.currentLevel = std::clamp(level, 0, GetPlan().GetLevelCount() - 1);
  AbortPendingCreation();
  ClearSelection();
  PreferGroupOfLevel();
}

std::string PlanEditor::GetPrompt() const {
  if (notice_) return LoadText(notice_);
  if (GetMode() == PlanEditMode::Reactions)
    return Trim(LoadText(GetReactionsLegend())) + "   " +
           (IsCanada() ? LoadText(PlanText::OnlyUpliftHasImportance) + " " : "") +
           LoadText(PlanText::GreatestReactions);
  if (!outline_.corners.empty() && !DrawsBands())
    return LoadText(GetMode() == PlanEditMode::Load ? PlanText::AbortLoad : PlanText::AbortJoistArea);
  if (GetSelectedGridpoint()) return LoadText(PlanText::OneGridpoint);
  const auto& prompts = GetPlanMode(GetMode()).prompts;
  if (selection_.empty()) return LoadText(preferences_.DoubleClick ? prompts.doubleClick : prompts.click);
  return LoadText(selection_.size() == 1 ? prompts.one : prompts.several);
}

// --- the selected gridlines, members or loads ---

std::vector<PlanItem> PlanEditor::GetSelectedItems() const {
  std::vector<PlanItem> items;
  if (const auto kind = GetKind())
    for (const int slot : selection_) items.push_back({*kind, slot});
  return items;
}

int PlanEditor::GetSelectedGridline() const {
  return GetMode() == PlanEditMode::Grid && selection_.size() == 1 ? selection_[0] : NoSlot;
}

std::optional<GRIDPOINT> PlanEditor::GetSelectedGridpoint() const {
  if (GetMode() != PlanEditMode::Grid || selection_.size() != 2) return {};
  const GridAxis first = GetPlan().gridlines[selection_[0]].axis;
  if (first == GetPlan().gridlines[selection_[1]].axis) return {};
  return first == GridAxis::NorthSouth ? GRIDPOINT{selection_[0], selection_[1]}
                                       : GRIDPOINT{selection_[1], selection_[0]};
}

// Selects gridlines, members or loads. The next new member gets the group of the selected members, and the next
// new load the values of the selected loads.
void PlanEditor::Select(std::vector<int> slots) {
  selection_ = std::move(slots);
  notice_ = 0;
  const std::vector<PlanItem> items = GetSelectedItems();
  if (items.empty()) return;
  const ConceptPlan& plan = GetPlan();
  if (GetMode() != PlanEditMode::Load) {
    const int group = plan.GetGroup(items[0]);
    if (std::ranges::all_of(items, [&](PlanItem item) { return plan.GetGroup(item) == group; })) SetCurrentGroup(group);
  } else if (const CommonLoad common = FindCommonLoad(plan, selection_); common.type) {
    loadInput = {*common.type, *common.distribution, common.magnitude};
  }
}

void PlanEditor::ClearSelection() {
  Select({});
  nearLoads_.clear();
}

void PlanEditor::Toggle(int slot) {
  std::vector<int> slots = selection_;
  if (std::erase(slots, slot) == 0) slots.push_back(slot);
  Select(std::move(slots));
}

std::vector<int> PlanEditor::GetSelectable() const {
  if (const auto kind = GetKind()) return GetPlan().GetSlots(*kind, GetLevel());
  return GetMode() == PlanEditMode::Grid ? GetPlan().gridlines.Slots() : std::vector<int>();
}

bool PlanEditor::HasSelectableOnAnyLevel() const {
  return !(GetKind() ? GetPlan().GetSlots(*GetKind()) : GetSelectable()).empty();
}

void PlanEditor::SelectAll() {
  AbortPendingCreation();
  ClearSelection();
  Select(GetSelectable());
}

// Asks in one message whether to delete `count` items, including those in `inUse`, which support other members.
// Returns false if the user doesn't want that.
bool PlanEditor::ConfirmDeletion(const std::vector<std::string>& inUse, int count) const {
  const bool beam = GetMode() == PlanEditMode::Beam, wall = GetMode() == PlanEditMode::Wall;
  std::string question = count > 1 ? Format(LoadText(PlanText::AskDeleteSeveral), count) : "";
  if (!inUse.empty() && GetKind() && preferences_.DeleteSupports) {
    const int text = beam ? PlanText::AskDeleteBeam : wall ? PlanText::AskDeleteWall : PlanText::AskDeleteColumn;
    question += (question.empty() ? "" : "\n\n") + FormatNumbered(LoadText(text), JoinNames(inUse));
  } else if (!inUse.empty()) {
    const int member = beam ? PlanText::BeamInUse : wall ? PlanText::WallInUse : PlanText::ColumnInUse;
    TellUser(Format(LoadText(GetKind() ? member : int{ConceptText::GridlineInUse}), JoinNames(inUse)),
             Severity::Information);
  }
  const Severity severity = count > 1 ? Severity::Warning : Severity::Question;
  return question.empty() || AskUser({question, severity, Buttons::OkCancel}) == Answer::Ok;
}

// Deletes the selected gridlines, members or loads from a copy of the plan, which replaces the plan if the user agrees.
// Each deletion updates the supports of all other members. To do this only once, members are collected in `together`
// and deleted in one step. Beams and walls need an exception: whether other members rest on them may depend on the
// members that are to be deleted. So those collected so far are deleted before a beam or wall is checked.
void PlanEditor::DeleteSelection() {
  AbortPendingCreation();
  const auto kind = GetKind();
  ConceptPlan rest = GetPlan();
  std::vector<std::string> inUse;
  std::vector<PlanItem> together;
  const auto isInUse = [&](PlanItem item) {
    if (IsSupportInUse(rest, item)) return true;
    if (together.empty() || (kind != PlanItemKind::Beam && kind != PlanItemKind::Wall)) return false;
    DeletePlanItems(rest, std::exchange(together, {}));
    return IsSupportInUse(rest, item);
  };
  int deleted = 0;
  for (const int slot : selection_) {
    if (!kind) {
      if (!DeleteGridline(rest, slot)) {
        inUse.push_back(GetGridlineName(rest.gridlines[slot]));
        continue;
      }
    } else if (kind == PlanItemKind::Load) {
      DeleteLoadFromLevel(rest, slot, GetLevel());
    } else {
      const PlanItem item{*kind, slot};
      if (isInUse(item)) {
        inUse.push_back(rest.GetName(item));
        if (!preferences_.DeleteSupports) continue;
      }
      together.push_back(item);
    }
    ++deleted;
  }
  if (!together.empty()) DeletePlanItems(rest, together);
  if (!ConfirmDeletion(inUse, deleted) || deleted == 0) return;
  ClearSelection();
  content_.plan = std::move(rest);
  changed_();
}

void PlanEditor::GenerateGrid() {
  const ConceptViewOptions& options = content_.view.options;
  const int before = GetPlan().gridlines.GetCount();
  for (const GridAxis axis : BothGridAxes) {
    if (GetSnapStep(options, axis) <= 0) continue;
    const float spacing = GetGeneratedSpacing(GetSnapStep(options, axis));
    const float range = GetCoordinate({options.WorkAreaX, options.WorkAreaY}, axis);
    const int count = std::min(static_cast<int>(std::lround(range / spacing)), MostGridlinesOfAxis);
    for (int i = 0; i < count; ++i) {
      const float position = static_cast<float>(i) * spacing;
      if (FindGridlineNear(GetPlan(), axis, position, 0.499f * spacing) != NoSlot) continue;
      if (const PlanEdit edit = AddGridline(content_.plan, axis, position, 0); !edit) {
        Take(edit);
        break;
      }
    }
  }
  if (GetPlan().gridlines.GetCount() != before) changed_();
}

// --- the design groups for new members ---

std::vector<int> PlanEditor::GetGroupChoices() const {
  return GetPlan().groups.Slots(
      [kind = GetKind()](const DesignGroupRecord& group) { return GetPlanItemKind(group.kind) == kind; });
}

int PlanEditor::GetCurrentGroup() const {
  const std::vector<int> choices = GetGroupChoices();
  if (choices.empty()) return NoSlot;
  const auto chosen = groups_.find(*GetKind());
  return chosen != groups_.end() && std::ranges::count(choices, chosen->second) ? chosen->second : choices.front();
}

int PlanEditor::GetGroupToEdit() const {
  const std::vector<int> groups = GetPlan().groups.Slots();
  const int current = GetCurrentGroup();
  const auto fails = [&](int group) { return HasFailed(GetPlan().groups[group]); };
  if (current != NoSlot && (!isAfterRun_ || !GetSelectedItems().empty() || fails(current))) return current;
  // The message after a run names the groups in the order of their names.
  std::vector<int> failed = groups;
  std::erase_if(failed, [&](int group) { return !fails(group); });
  if (!failed.empty())
    return *std::ranges::min_element(failed, {}, [&](int group) { return GetPlan().groups[group].name; });
  if (current != NoSlot) return current;
  const auto used = std::ranges::find_if(groups, [&](int group) { return !GetGroupMembers(GetPlan(), group).empty(); });
  return used != groups.end() ? *used : groups.empty() ? NoSlot : groups.front();
}

void PlanEditor::SetCurrentGroup(int group) {
  groups_[GetPlanItemKind(GetPlan().GetGroupKind(group))] = group;
}

// Chooses a group of roof joists on the roof, and one of floor joists on other
// levels, unless the present group already fits.
void PlanEditor::PreferGroupOfLevel() {
  if (GetMode() != PlanEditMode::Joist || GetCurrentGroup() == NoSlot) return;
  const bool roof = GetLevel() + 1 == GetPlan().GetLevelCount();
  const Usage current = GetPlan().GetGroupKind(GetCurrentGroup());
  if ((current == Usage::RoofJoist || current == Usage::RoofPanel) == roof) return;
  const Usage wanted = roof ? Usage::RoofJoist : Usage::FloorJoist;
  const int group = GetPlan().groups.Find([&](const DesignGroupRecord& each) { return each.kind == wanted; });
  if (group != NoSlot) SetCurrentGroup(group);
}
