// Handles mouse events in each mode of the plan.
#include <utility>

#include "memberapp/concept/edit/Gridlines.h"
#include "memberapp/concept/editor/PlanEditor.h"
#include "memberapp/concept/editor/PlanLoadUnits.h"
#include "memberapp/concept/editor/PlanTexts.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

using Mode = PlanEditMode;

// --- what lies under the mouse ---

std::vector<int> PlanEditor::FindAt(const PlanPointer& pointer) const {
  std::vector<int> slots;
  if (GetMode() == Mode::Grid) {
    const GRIDPOINT nearest = FindNearestGridlines(GetPlan(), pointer);
    slots = {nearest.northSouth, nearest.eastWest};
  } else if (GetMode() == Mode::Load) {
    slots = {PickLoad(GetPlan(), GetLevel(), pointer, selection_.size() == 1 ? selection_[0] : NoSlot).load};
  } else if (const auto kind = GetKind()) {
    if (const auto member = FindMemberAt(GetPlan(), *kind, GetLevel(), pointer)) slots = {member->slot};
  }
  std::erase(slots, NoSlot);
  return slots;
}

void PlanEditor::Pick(const PlanPointer& pointer) {
  const std::vector<int> slots = FindAt(pointer);
  if (GetMode() == Mode::Load) nearLoads_ = PickLoad(GetPlan(), GetLevel(), pointer, NoSlot).near;
  if (!pointer.ctrl) return Select(slots);
  for (const int slot : slots) Toggle(slot);
}

bool PlanEditor::DrawsBands() const {
  return GetMode() == Mode::Wall || GetMode() == Mode::Beam ||
         (GetMode() == Mode::Load && loadInput.distribution == WDistribution::Line);
}

PlanTarget PlanEditor::GetTarget(const PlanPointer& pointer) const {
  PlanTarget target;
  for (const auto& [slot, position] : dragged_) {
    target.newGridlines.push_back(GetPlan().gridlines[slot]);
    target.newGridlines.back().position = position;
  }
  if (IsDragging() || GetMode() == Mode::Reactions) return target;
  if (outline_.corners.empty()) target.slots = FindAt(pointer);
  if (GetMode() == Mode::Grid) {
    if (target.slots.empty() && !pointer.ctrl) target.newGridlines = FindNewGridlines(pointer);
  } else if (!pointer.ctrl) {
    target.gridpoint = SnapToGridpoint(GetPlan(), pointer);
    if (target.gridpoint && GetMode() != Mode::Column && GetMode() != Mode::Load) target.slots.clear();
  }
  return target;
}

// --- mouse events in all modes ---

void PlanEditor::Press(const PlanPointer& pointer) {
  pressed_ = pointer.position;
  placedByLastPress_ = picksOnRelease_ = false;
  notice_ = 0;
  const std::optional<GRIDPOINT> point = pointer.ctrl ? std::nullopt : SnapToGridpoint(GetPlan(), pointer);
  switch (GetMode()) {
    case Mode::Grid: PressForGrid(pointer); break;
    case Mode::Wall:
    case Mode::Beam:
      outline_ = {};
      if (point) outline_.AddCorner(*point);
      break;
    case Mode::Joist:
      if (outline_.corners.empty() && !point) return Pick(pointer);
      if (RequireGroup()) AddCorner(pointer);
      break;
    case Mode::Load: PressForLoad(pointer); break;
    case Mode::Column:
    case Mode::Reactions: break;
  }
}

void PlanEditor::Move(const PlanPointer& pointer, bool buttonHeld) {
  if (!pressed_) return;
  if (!buttonHeld) {  // released over a message box, so Release wasn't called
    pressed_.reset();
    if (DrawsBands() || IsDragging()) AbortPendingCreation();
  } else if (GetMode() == Mode::Grid) {
    DragSelectedGridlines(pointer.position);
    picksOnRelease_ &= !IsDragging();
  } else if (DrawsBands() && !outline_.corners.empty()) {
    ClearSelection();
  }
}

void PlanEditor::Release(const PlanPointer& pointer) {
  if (!std::exchange(pressed_, std::nullopt)) return;
  if (IsDragging()) {
    const ConceptViewOptions& options = content_.view.options;
    const std::array<float, 2> least{0.99f * GetSnapStep(options, GridAxis::NorthSouth),
                                     0.99f * GetSnapStep(options, GridAxis::EastWest)};
    Take(MoveGridlines(content_.plan, std::exchange(dragged_, {}), least));
  } else if (DrawsBands() && !outline_.corners.empty()) {
    const GRIDPOINT from = std::exchange(outline_, {}).corners.front();
    const std::optional<GRIDPOINT> to = SnapToGridpoint(GetPlan(), pointer);
    if (!to) notice_ = PlanText::ReleaseOnGridpoint;
    if (to && *to != from) FinishBand(from, *to);
  } else if (GetMode() == Mode::Column) {
    ClickForColumn(pointer);
  } else if (GetMode() == Mode::Wall || GetMode() == Mode::Beam || picksOnRelease_) {
    Pick(pointer);
  }
}

void PlanEditor::DoubleClick(const PlanPointer& pointer) {
  const bool hadSelection = !selection_.empty() && !placedByLastPress_;
  if (GetMode() == Mode::Load) return DoubleClickForLoad(pointer, hadSelection);
  if (GetMode() != Mode::Grid && GetMode() != Mode::Column) return;
  ClearSelection();
  if (GetMode() == Mode::Grid) {
    if (preferences_.DoubleClick) CreateGridlinesAt(pointer);
    return;
  }
  const auto point = SnapToGridpoint(GetPlan(), pointer);
  if (point && preferences_.DoubleClick) PlaceColumn(*point);
  Pick(pointer);  // selects the new column, or the one that was there
}

bool PlanEditor::AbortPendingCreation() {
  const bool pending = !outline_.corners.empty() || IsDragging();
  outline_ = {};
  dragged_.clear();
  pressed_.reset();
  notice_ = 0;
  return pending;
}

// --- adding and dragging gridlines ---

std::vector<GRIDLINE> PlanEditor::FindNewGridlines(const PlanPointer& pointer) const {
  const WPoint snapped = SnapToGrid(content_.view.options, pointer.position.Max(ORIGIN));
  std::vector<GRIDLINE> lines;
  for (const GridAxis axis : BothGridAxes) {
    if (axis == GridAxis::NorthSouth ? pointer.inLeftMargin : pointer.inBottomMargin) continue;
    const float position = GetCoordinate(snapped, axis);
    if (FindGridlineNear(GetPlan(), axis, position, GetSnapStep(content_.view.options, axis) / 2) == NoSlot)
      lines.push_back({.position = position, .axis = axis});
  }
  return lines;
}

void PlanEditor::PressForGrid(const PlanPointer& pointer) {
  const std::vector<int> hit = FindAt(pointer);
  grabbed_ = pointer.position;
  for (const int slot : hit) {
    const GRIDLINE& line = GetPlan().gridlines[slot];
    (line.axis == GridAxis::NorthSouth ? grabbed_.x : grabbed_.y) = line.position;
  }
  picksOnRelease_ = !pointer.ctrl && !hit.empty() && hit.size() < selection_.size() && !GetSelectedGridpoint() &&
                    std::ranges::all_of(hit, [&](int slot) { return std::ranges::count(selection_, slot) > 0; });
  if (picksOnRelease_) return;
  Pick(pointer);
  if (selection_.empty() && !pointer.ctrl && !preferences_.DoubleClick) CreateGridlinesAt(pointer);
}

void PlanEditor::CreateGridlinesAt(const PlanPointer& pointer) {
  const std::vector<GRIDLINE> lines = FindNewGridlines(pointer);
  if (lines.empty() && !(pointer.inLeftMargin && pointer.inBottomMargin)) notice_ = PlanText::GridlineThere;
  for (const GRIDLINE& line : lines) Take(AddGridline(content_.plan, line.axis, line.position, 0));
}

// Moves the selected gridlines with the mouse. They move by whole snap steps, so that the one under the mouse gets the
// position in the status bar. The plan changes only when the button is released. MoveGridlines then refuses to move
// single gridlines to negative positions, which views don't show. It doesn't check this if the whole grid moves, so
// here the whole grid stops at the origin.
void PlanEditor::DragSelectedGridlines(const WPoint& position) {
  dragged_.clear();
  const bool wholeGrid = std::ssize(selection_) == GetPlan().gridlines.GetCount();
  bool moved = false;
  for (const int slot : selection_) {
    const GRIDLINE& line = GetPlan().gridlines[slot];
    const float step = GetSnapStep(content_.view.options, line.axis), to = GetCoordinate(position, line.axis);
    const bool stays = std::fabs(to - GetCoordinate(*pressed_, line.axis)) < step / 2;
    float shift = stays ? 0 : std::round((to - GetCoordinate(grabbed_, line.axis)) / step) * step;
    if (wholeGrid) shift = std::max(shift, -GetPlan().gridlines[SortGridlines(GetPlan(), line.axis).front()].position);
    dragged_[slot] = line.position + shift;
    moved |= shift != 0;
  }
  if (!moved) dragged_.clear();
}

// --- drawing members and outlines ---

std::optional<int> PlanEditor::RequireGroup() const {
  if (const int group = GetCurrentGroup(); group != NoSlot) return group;
  TellUser(Format(LoadText(PlanText::NameInvalid), LoadText(PlanText::Group)), Severity::Information);
  return {};
}

void PlanEditor::PlaceColumn(GRIDPOINT point) {
  if (const auto group = RequireGroup()) Take(CreateColumn(content_.plan, point, *group, GetLevel()));
}

void PlanEditor::ClickForColumn(const PlanPointer& pointer) {
  const std::optional<GRIDPOINT> point = SnapToGridpoint(GetPlan(), pointer);
  if (!point || pointer.ctrl) return Pick(pointer);
  if (const int column = FindColumnAt(GetPlan(), *point, GetLevel()); column != NoSlot) return Select({column});
  if (preferences_.DoubleClick) return Pick(pointer);
  ClearSelection();
  PlaceColumn(*point);
}

void PlanEditor::FinishBand(GRIDPOINT from, GRIDPOINT to) {
  ClearSelection();
  if (GetMode() == Mode::Load) {
    if (const auto value = RequireLoadValue()) Take(AddLineLoad(content_.plan, *value, from, to, GetLevel()));
  } else if (const auto group = RequireGroup()) {
    Take((GetMode() == Mode::Wall ? CreateWall : CreateBeam)(content_.plan, from, to, *group, GetLevel()));
  }
}

// Adds a corner to a joist area or an area load, and creates it when the outline is complete.
void PlanEditor::AddCorner(const PlanPointer& pointer) {
  if (pointer.ctrl) return;
  ClearSelection();
  const std::optional<GRIDPOINT> point = SnapToGridpoint(GetPlan(), pointer);
  if (!point || !outline_.AddCorner(*point)) notice_ = point ? PlanText::CornerRepeated : PlanText::CornerOffGrid;
  if (!outline_.complete) return;
  const std::vector<GRIDPOINT> corners = std::exchange(outline_, {}).corners;
  if (GetMode() == Mode::Load) {
    if (const auto value = RequireLoadValue()) Take(AddAreaLoad(content_.plan, *value, corners, GetLevel()));
  } else if (const auto group = RequireGroup()) {
    Take(PlaceJoistArea(content_.plan, corners, *group, GetLevel()));
  }
}

// --- drawing loads ---

std::optional<PlanLoadValue> PlanEditor::RequireLoadValue() const {
  if (const auto magnitude = ReadMagnitude(loadInput.distribution, loadInput.magnitude))
    return PlanLoadValue{loadInput.type, LimitRoofLiveLoad(loadInput.distribution, {loadInput.type, *magnitude})};
  TellUser(LoadText(PlanText::InvalidMagnitude), Severity::Information);
  return {};
}

void PlanEditor::PlacePointLoad(GRIDPOINT point) {
  const std::optional<PlanLoadValue> value = RequireLoadValue();
  if (!value) return;
  const PlanEdit edit = AddPointLoad(content_.plan, *value, point, GetLevel());
  if (!Take(edit)) return;
  nearLoads_ = {edit.slot};
  Select({edit.slot});
  placedByLastPress_ = true;
}

void PlanEditor::PressForLoad(const PlanPointer& pointer) {
  inputBeforePress_ = loadInput;
  if (DrawsBands()) outline_ = {};
  if (!outline_.corners.empty()) return AddCorner(pointer);
  const std::optional<GRIDPOINT> point = SnapToGridpoint(GetPlan(), pointer);
  if (!point || pointer.ctrl || !FindAt(pointer).empty()) {
    Pick(pointer);
    if (loadInput.distribution != inputBeforePress_.distribution) notice_ = PlanText::NextLoadIsLikeSelected;
    return;
  }
  ClearSelection();
  if (!ReadMagnitude(loadInput.distribution, loadInput.magnitude))
    TellUser(LoadText(PlanText::InvalidMagnitude), Severity::Information);
  else if (loadInput.distribution != WDistribution::Point)
    outline_.AddCorner(*point);
  else if (!preferences_.DoubleClick)
    PlacePointLoad(*point);
}

// Adds a load where the user has double-clicked. The first of the two clicks may have selected an existing load and
// copied its values into the data bar, so the former values are restored first.
void PlanEditor::DoubleClickForLoad(const PlanPointer& pointer, bool hadSelection) {
  if (!outline_.corners.empty() || placedByLastPress_) return;
  ClearSelection();
  loadInput = inputBeforePress_;
  if (loadInput.distribution == WDistribution::Line) {
    auto member = FindMemberAt(GetPlan(), PlanItemKind::Beam, GetLevel(), pointer);
    if (!member) member = FindMemberAt(GetPlan(), PlanItemKind::Wall, GetLevel(), pointer);
    if (!member)
      notice_ = PlanText::NothingToLoad;
    else if (const auto value = RequireLoadValue())
      Take(AddLineLoad(content_.plan, *value, *member));
  } else if (loadInput.distribution == WDistribution::Point && (preferences_.DoubleClick || hadSelection)) {
    if (const auto point = SnapToGridpoint(GetPlan(), pointer)) PlacePointLoad(*point);
  }
}
