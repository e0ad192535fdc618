#include "memberapp/concept/editor/ConceptBarFields.h"

#include "common/text/UnknownControl.h"
#include "memberapp/concept/edit/Gridlines.h"
#include "memberapp/concept/editor/PlanEditor.h"
#include "memberapp/concept/editor/PlanTexts.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

using namespace ConceptBarForm;

const QuantityField LengthField{.kind = Quantity::Length, .atLeast = 0, .atMost = GreatestPlanLength};

// Makes a change after the user has confirmed it. First tries it on a copy, to
// ask only about changes that are possible.
Refusal ChangeIfConfirmed(PlanEditor& editor, const std::string& question,
                          const std::function<PlanEdit(ConceptPlan&)>& operation) {
  ConceptPlan changed = editor.GetPlan();
  const PlanEdit edit = operation(changed);
  if (!edit) return edit.refusal;
  if (!ConfirmPlanChange(question + (edit.notice.empty() ? "" : "\n\n" + edit.notice))) return DeclinedByUser;
  editor.GetContent().plan = std::move(changed);
  editor.PlanChanged();
  return {};
}

std::string GetSelectedName(const PlanEditor& editor) {
  if (editor.GetSelection().size() != 1) return {};
  const int slot = editor.GetSelection()[0];
  const auto kind = editor.GetKind();
  return kind ? editor.GetPlan().GetName({*kind, slot}) : GetGridlineName(editor.GetPlan().gridlines[slot]);
}

FieldState DescribeLevel(const PlanEditor& editor) {
  ChoiceList levels;
  const int count = editor.GetPlan().GetLevelCount();
  const bool ground = editor.GetMode() == PlanEditMode::Reactions;
  for (int level = 0; level < count; ++level)
    levels.Add(GetLevelName(level, count), !ground && level == editor.GetLevel());
  return ShowChoices(Level, levels).EnabledIf(!ground);
}

// --- the fields for gridlines and gridpoints ---

FieldState DescribePosition(const PlanEditor& editor) {
  const int slot = editor.GetSelectedGridline();
  if (slot == NoSlot) return ShowText(Position, "").WithUnit(LengthField.GetUnit()).EnabledIf(false);
  const GRIDLINE& line = editor.GetPlan().gridlines[slot];
  return ShowQuantity(Position, LengthField, line.position)
      .WithCaption(line.axis == GridAxis::NorthSouth ? "X:" : "Y:");
}

Refusal MoveSelectedGridline(PlanEditor& editor, const FieldEntry& entry) {
  const int slot = editor.GetSelectedGridline();
  const GRIDLINE line = editor.GetPlan().gridlines[slot];
  float position = line.position;
  if (const Refusal refusal = TakeQuantity(entry, LengthField, position)) return refusal;
  if (position == line.position) return {};
  const float least = 2 * GetLengthStep();
  return ChangeIfConfirmed(
      editor, FormatNumbered(LoadText(PlanText::AskMoveGridline), GetGridlineName(line), FormatPlanLength(position)),
      [&](ConceptPlan& plan) {
        return MoveGridlines(plan, {{slot, position}}, {least, least});
      });
}

// Shows the elevation of the gridpoint, and its offset from the level if there is one, as in 13 (+3).
FieldState DescribeElevation(const PlanEditor& editor) {
  std::string text;
  const std::optional<GRIDPOINT> point = editor.GetSelectedGridpoint();
  if (point) {
    const float elevation = editor.GetPlan().GetGridpointElevation(*point, editor.GetLevel());
    const float offset = elevation - editor.GetPlan().levels[editor.GetLevel()];
    text = LengthField.Write(elevation);
    if (std::fabs(offset) > 0.01f) text += Format(" (%s%s)", offset > 0 ? "+" : "", LengthField.Write(offset));
  }
  return ShowText(Elevation, text).WithUnit(LengthField.GetUnit()).EnabledIf(point.has_value());
}

// Returns the part of the text that the user changed. The entry may be an elevation, an
// offset with a sign, or both as in 13 (+3).
std::string FindTypedElevation(const std::string& typed, const std::string& shown) {
  const size_t open = typed.find('(');
  if (open == std::string::npos) return Trim(typed);
  const std::string before = Trim(typed.substr(0, open));
  if (!before.empty() && before != Trim(shown.substr(0, shown.find('(')))) return before;
  return Trim(ReplaceAll(typed.substr(open + 1), ")", ""));
}

Refusal ChangeElevation(PlanEditor& editor, const FieldEntry& entry) {
  const std::string text = FindTypedElevation(entry.text, DescribeElevation(editor).GetText());
  const bool relative = text.starts_with('+') || text.starts_with('-');
  const ParsedNumber typed = LengthField.Read(relative ? text.substr(1) : text);
  const int level = editor.GetLevel();
  const float elevation =
      relative ? editor.GetPlan().levels[level] + (text[0] == '-' ? -typed.value : typed.value) : typed.value;
  if (!typed || elevation <= 0) return LoadText(PlanText::InvalidElevation);
  const GRIDPOINT point = *editor.GetSelectedGridpoint();
  const float old = editor.GetPlan().GetGridpointElevation(point, level);
  if (relative && typed.value == 0 && old == elevation) return LoadText(PlanText::InvalidElevation);
  if (FormatPlanLength(old) == FormatPlanLength(elevation)) return {};
  return ChangeIfConfirmed(
      editor,
      FormatNumbered(LoadText(PlanText::AskChangeElevation), FormatPlanLength(old), FormatPlanLength(elevation)),
      [&](ConceptPlan& plan) { return SetGridpointElevation(plan, point, level, elevation); });
}

// --- the fields for members: design group and direction of joists ---

FieldState DescribeGroups(const PlanEditor& editor) {
  const ConceptPlan& plan = editor.GetPlan();
  const int current = editor.GetCurrentGroup();
  const bool common =
      std::ranges::all_of(editor.GetSelectedItems(), [&](PlanItem item) { return plan.GetGroup(item) == current; });
  ChoiceList groups;
  for (const int group : editor.GetGroupChoices()) groups.Add(plan.groups[group].name, common && group == current);
  return ShowChoices(Group, groups);
}

Refusal ChooseGroup(PlanEditor& editor, int index) {
  if (index < 0) return Format(LoadText(PlanText::NameInvalid), LoadText(PlanText::Group));
  const int group = editor.GetGroupChoices().at(index);
  if (!editor.GetSelection().empty()) {
    const Answer answer = AskUser({LoadText(PlanText::AskChangeGroup), Severity::Question, Buttons::YesNoCancel});
    if (answer == Answer::Cancel) return DeclinedByUser;
    if (answer == Answer::No) editor.ClearSelection();
    if (const std::vector<PlanItem> members = editor.GetSelectedItems(); !members.empty())
      editor.Take(SetMembersGroup(editor.GetContent().plan, members, group));
  }
  editor.SetCurrentGroup(group);
  return {};
}

const JOISTAREA* FindSelectedArea(const PlanEditor& editor) {
  const bool one = editor.GetMode() == PlanEditMode::Joist && editor.GetSelection().size() == 1;
  return one ? &editor.GetPlan().joistAreas[editor.GetSelection()[0]] : nullptr;
}

std::vector<int> ListDirections(const JOISTAREA& area) {
  if (area.supportResult != JOISTAREA::EveryDirection) return {area.direction};
  return area.cornerCount == 3 ? std::vector{1, 2, 3} : std::vector{1, 2};
}

FieldState DescribeDirection(const PlanEditor& editor) {
  ChoiceList directions;
  const JOISTAREA* area = FindSelectedArea(editor);
  if (!area) return ShowChoices(Direction, directions).EnabledIf(false);
  const auto corner = [&](int i) { return GetGridpointName(editor.GetPlan(), area->corners[i % area->cornerCount]); };
  for (const int direction : ListDirections(*area))
    directions.Add(corner(direction - 1) + " - " + corner(direction), direction == area->direction);
  return ShowChoices(Direction, directions);
}

Refusal ChooseDirection(PlanEditor& editor, int index) {
  const int direction = ListDirections(*FindSelectedArea(editor)).at(index);
  return ChangeIfConfirmed(editor, LoadText(PlanText::AskChangeDirection), [&](ConceptPlan& plan) {
    return SetJoistDirection(plan, editor.GetSelection()[0], direction);
  });
}

}  // namespace

bool ConfirmPlanChange(const std::string& question) {
  return AskUser({question, Severity::Question, Buttons::OkCancel}) == Answer::Ok;
}

Refusal RenameSelected(PlanEditor& editor, const FieldEntry& entry) {
  const std::string old = GetSelectedName(editor);
  std::string name;
  if (const Refusal refusal = TakeText(entry, name)) return refusal;
  name = Trim(name);
  if (old.empty() || name.empty() || name == old) return {};
  const int slot = editor.GetSelection()[0];
  return ChangeIfConfirmed(editor, FormatNumbered(LoadText(PlanText::AskRename), old, name), [&](ConceptPlan& plan) {
    const auto kind = editor.GetKind();
    return kind ? RenamePlanItem(plan, {*kind, slot}, name) : RenameGridline(plan, slot, name);
  });
}

FieldStates DescribeConceptBar(const PlanEditor& editor) {
  const PlanEditMode mode = editor.GetMode();
  const bool grid = mode == PlanEditMode::Grid, members = editor.GetKind() && mode != PlanEditMode::Load;
  return {DescribeLevel(editor),
          ShowText(Name, GetSelectedName(editor)).EnabledIf(editor.GetSelection().size() == 1).ShownIf(grid || members),
          DescribePosition(editor).ShownIf(grid),
          DescribeElevation(editor).ShownIf(grid),
          DescribeGroups(editor).ShownIf(members),
          DescribeDirection(editor).ShownIf(mode == PlanEditMode::Joist)};
}

Refusal ApplyConceptBar(PlanEditor& editor, const FieldEntry& entry) {
  switch (entry.control) {
    case Level: editor.SetLevel(entry.index); return {};
    case Name: return RenameSelected(editor, entry);
    case Position: return MoveSelectedGridline(editor, entry);
    case Elevation: return ChangeElevation(editor, entry);
    case Group: return ChooseGroup(editor, entry.index);
    case Direction: return ChooseDirection(editor, entry.index);
    default: return ReportUnknownControl(entry.control);
  }
}
