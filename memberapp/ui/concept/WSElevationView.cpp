#include "memberapp/ui/concept/WSElevationView.h"

#include "memberapp/concept/editor/PlanTexts.h"
#include "memberapp/ui/concept/ConceptCommands.h"
#include "memberapp/ui/concept/WSConceptDoc.h"
#include "memberapp/ui/concept/drawing/SectionDrawing.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

WSElevationView::WSElevationView() {
  AddStepCommand(ConceptCommand::NextGridline, [this] { return FindNeighbourGridline(GetPlan(), gridline_, 1); });
  AddStepCommand(ConceptCommand::PreviousGridline, [this] { return FindNeighbourGridline(GetPlan(), gridline_, -1); });
  AddStepCommand(ConceptCommand::FirstNorthSouth,
                 [this] { return FindFirstGridline(GetPlan(), GridAxis::NorthSouth); });
  AddStepCommand(ConceptCommand::FirstEastWest, [this] { return FindFirstGridline(GetPlan(), GridAxis::EastWest); });
}

// Adds a command that shows another gridline. If the plan shows the grid, the gridline is selected there too.
void WSElevationView::AddStepCommand(int command, std::function<int()> findGridline) {
  OnCommand(
      command,
      [this, findGridline] {
        SelectGridline(findGridline());
        PlanEditor& editor = GetConceptDocument().GetEditor();
        if (editor.GetMode() == PlanEditMode::Grid) editor.Select({gridline_});
        GetConceptDocument().SelectionChanged();
      },
      [findGridline](CCmdUI& ui) { ui.Enable(findGridline() != NoSlot); });
}

const ConceptPlan& WSElevationView::GetPlan() const {
  return GetConceptDocument().GetContent().plan;
}

void WSElevationView::SelectGridline(int gridline) {
  gridline_ = GetPlan().gridlines.Has(gridline) ? gridline : NoSlot;
  shapes_.clear();
  if (gridline_ != NoSlot) {
    if (std::exchange(axis_, GetPlan().gridlines[gridline_].axis) != GetPlan().gridlines[gridline_].axis)
      viewingArea_.reset();
    shapes_ = CutSection(GetPlan(), gridline_);
  }
  GetConceptDocument().GetContent().view.sectionOrientation = static_cast<int>(axis_);
  Refit();
  Invalidate();
}

void WSElevationView::OnInitialUpdate() {
  int gridline = GetConceptDocument().GetEditor().GetSelectedGridline();
  for (const GridAxis axis : BothGridAxes)
    if (gridline == NoSlot) gridline = FindFirstGridline(GetPlan(), axis);
  SelectGridline(gridline);
}

void WSElevationView::OnUpdate(CView*, int hint, CObject*) {
  const int selected = GetConceptDocument().GetEditor().GetSelectedGridline();
  const int gridline = selected == NoSlot ? gridline_ : selected;
  if (gridline != gridline_ || hint != ConceptHint::SelectionChanged) SelectGridline(gridline);
}

WPoint WSElevationView::GetExtent() const {
  return GetSectionExtent(GetPlan(), axis_);
}

WPoint WSElevationView::GetViewingArea() const {
  const WPoint extent = GetExtent();
  return viewingArea_.value_or(WPoint(std::max(extent.x, extent.y), extent.y));
}

void WSElevationView::SetViewingArea(const WPoint& area) {
  if (area != GetViewingArea()) viewingArea_ = area;
}

bool WSElevationView::DrawContent(CDC& dc, const ModelWindow& window) {
  DrawSection(dc, window, GetConceptDocument().GetContent(), gridline_, axis_, shapes_);
  return true;
}

std::string WSElevationView::GetPrintTitle() const {
  return FormatNumbered(LoadText(PlanText::PrintTitle), LoadText(PlanText::Elevation));
}

void WSElevationView::OnRButtonDown(const MousePress& mouse) {
  GetConceptDocument().ShowContextMenu(ClientToScreen(mouse.point), false);
}
