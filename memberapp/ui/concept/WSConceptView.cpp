#include "memberapp/ui/concept/WSConceptView.h"

#include "common/units/UnitConversion.h"
#include "memberapp/concept/editor/PlanTexts.h"
#include "memberapp/ui/concept/ConceptCommands.h"
#include "memberapp/ui/concept/WSConceptBar.h"
#include "memberapp/ui/concept/WSConceptDoc.h"
#include "memberapp/ui/concept/drawing/PlanDrawing.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

WSConceptView::WSConceptView() {
  OnCommand(ConceptCommand::CancelCreation, [this] {  // also discards what is typed in the data bar
    GetEditor().AbortPendingCreation();
    GetConceptDocument().SelectionChanged();
  });
  AddEditCommand(ConceptCommand::GenerateGrid, &PlanEditor::GenerateGrid);
  AddEditCommand(ConceptCommand::Delete, &PlanEditor::DeleteSelection,
                 [](const PlanEditor& editor) { return !editor.GetSelection().empty(); });
  AddEditCommand(ConceptCommand::SelectAll, &PlanEditor::SelectAll,
                 [](const PlanEditor& editor) { return editor.HasSelectableOnAnyLevel(); });
  AddEditCommand(
      ConceptCommand::LevelUp, [](PlanEditor& editor) { editor.SetLevel(editor.GetLevel() + 1); },
      [](const PlanEditor& editor) { return editor.GetLevel() + 1 < editor.GetPlan().GetLevelCount(); });
  AddEditCommand(
      ConceptCommand::LevelDown, [](PlanEditor& editor) { editor.SetLevel(editor.GetLevel() - 1); },
      [](const PlanEditor& editor) { return editor.GetLevel() > 0; });
}

void WSConceptView::AddEditCommand(int command, std::function<void(PlanEditor&)> action,
                                   std::function<bool(const PlanEditor&)> enabled) {
  OnCommand(
      command,
      [this, action] {
        if (!CommitInput()) return;
        action(GetEditor());
        GetConceptDocument().SelectionChanged();
      },
      [this, enabled](CCmdUI& ui) { ui.Enable(!enabled || enabled(GetEditor())); });
}

PlanEditor& WSConceptView::GetEditor() const {
  return GetConceptDocument().GetEditor();
}

// --- Drawing and printing the plan ---

WPoint WSConceptView::GetViewingArea() const {
  const ConceptViewOptions& options = GetEditor().GetContent().view.options;
  return {options.WorkAreaX, options.WorkAreaY};
}

WPoint WSConceptView::GetExtent() const {
  const ConceptPlan& plan = GetEditor().GetPlan();
  return {GetLastGridPosition(plan, GridAxis::NorthSouth), GetLastGridPosition(plan, GridAxis::EastWest)};
}

// Returns the area to which the plan can be scrolled. It leaves room for the next gridline.
WPoint WSConceptView::GetScrollExtent() const {
  const float margin = ToInternalLength(2, Metric, Scale::Metre);
  return GetExtent() + WPoint(margin, margin);
}

// Fits the plan into the window, and stores the visible part, since the file contains it.
void WSConceptView::Refit() {
  RuledView::Refit();
  const ModelWindow window = GetWindow();
  const CPoint first = window.GetDisplayScale().DeviceToConcept(window.visible.TopLeft());
  const CPoint last = window.GetDisplayScale().DeviceToConcept(window.visible.BottomRight());
  PlanViewState& view = GetEditor().GetContent().view;
  view.frame = {.xMax = view.options.WorkAreaX,
                .yMax = view.options.WorkAreaY,
                .left = static_cast<float>(first.x),
                .right = static_cast<float>(last.x),
                .top = static_cast<float>(first.y),
                .bottom = static_cast<float>(last.y)};
  view.scale = window.scale;
  view.zoom = 1;
}

bool WSConceptView::DrawContent(CDC& dc, const ModelWindow& window) {
  std::optional<PlanPointer> pointer;
  if (mouse_ && !dc.IsPrinting()) pointer = MakePointer(*mouse_);
  return DrawPlan(dc, window, GetEditor(), GetConceptDocument().GetResults(), pointer);
}

std::string WSConceptView::GetPrintTitle() const {
  const PlanEditor& editor = GetEditor();
  const std::string title =
      FormatNumbered(LoadText(PlanText::PrintTitle), Trim(LoadText(GetPlanMode(editor.GetMode()).name)));
  if (editor.GetMode() == PlanEditMode::Reactions) return title;
  return title + "  " + LevelHeading(editor.GetPlan(), editor.GetLevel());
}

std::string WSConceptView::GetPrintFootnote(bool complete) const {
  if (GetEditor().GetMode() != PlanEditMode::Reactions) return {};
  const std::string listed = complete ? "" : LoadText(PlanText::ReactionsListed) + "\n";
  const int factors = IsCanada() ? PlanText::UpliftIsFactoredCanada : PlanText::UpliftIsFactored;
  return listed + LoadText(GetReactionsLegend()) + "\n" + LoadText(factors) + " " +
         LoadText(PlanText::GreatestReactions);
}

std::vector<std::string> WSConceptView::GetPrintAppendix() const {
  return ListBaseReactions(GetEditor().GetPlan(), GetConceptDocument().GetResults());
}

// --- Mouse events in the plan ---

PlanPointer WSConceptView::MakePointer(const MousePress& mouse) const {
  constexpr double NamesBand = 38;  // width in pixels of the left and lower edges, where gridlines have their names
  const ModelWindow window = GetWindow();
  const double pixels = GetEditor().GetContent().view.options.PickTolerance + 0.5;
  return {.position = window.ToModel(mouse.point),
          .tolerance = static_cast<float>(pixels * window.scale),
          .ctrl = mouse.ctrl,
          .inLeftMargin = mouse.point.x - window.visible.left < NamesBand,
          .inBottomMargin = window.visible.bottom - mouse.point.y < NamesBand};
}

void WSConceptView::HandOver(void (PlanEditor::*event)(const PlanPointer&), const MousePress& mouse) {
  mouse_ = mouse;
  (GetEditor().*event)(MakePointer(mouse));
  GetConceptDocument().SelectionChanged();
}

void WSConceptView::OnLButtonDown(const MousePress& mouse) {
  if (!WSConceptBar::Get().CommitBeforeClick()) return;
  SetFocus();
  if (HasClickEndedEntry() && IsScrollDue()) return;
  HandOver(&PlanEditor::Press, mouse);
}

void WSConceptView::OnLButtonUp(const MousePress& mouse) {
  HandOver(&PlanEditor::Release, mouse);
}

void WSConceptView::OnLButtonDblClk(const MousePress& mouse) {
  HandOver(&PlanEditor::DoubleClick, mouse);
}

void WSConceptView::OnMouseMove(const MousePress& mouse) {
  ConceptDrawingView::OnMouseMove(mouse);
  if (!IsInFront()) return;
  mouse_ = mouse;
  GetEditor().Move(MakePointer(mouse), mouse.left);
  SetCursor(GetEditor().GetMode() == PlanEditMode::Reactions ? CursorShape::Arrow : CursorShape::Cross);
  Invalidate();
}

void WSConceptView::OnMouseLeave() {
  mouse_.reset();
  Invalidate();
}

void WSConceptView::OnRButtonDown(const MousePress& mouse) {
  if (!CommitInput()) return;
  const bool aborted = GetEditor().AbortPendingCreation();
  if (!aborted) GetEditor().ClearSelection();
  GetConceptDocument().SelectionChanged();
  if (!aborted) GetConceptDocument().ShowContextMenu(ClientToScreen(mouse.point), false);
}
