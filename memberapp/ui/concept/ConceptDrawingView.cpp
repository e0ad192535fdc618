#include "memberapp/ui/concept/ConceptDrawingView.h"

#include "memberapp/concept/editor/PlanTexts.h"
#include "memberapp/ui/app/DocumentPages.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/concept/ConceptCommands.h"
#include "memberapp/ui/concept/WSConceptDoc.h"
#include "platform/core/StringTable.h"

namespace {

// Margins in pixels, which leave room for the names of the gridlines on the left and below.
constexpr ModelMargins Margins{.left = 58, .top = 40, .right = 48, .bottom = 58};

}  // namespace

WSConceptDoc& ConceptDrawingView::GetConceptDocument() const {
  return WSConceptDoc::Of(*this);
}

bool ConceptDrawingView::IsInFront() const {
  return WSApp::Get().GetMainFrame().MDIGetActive() == GetParentFrame();
}

void ConceptDrawingView::OnUpdate(CView*, int hint, CObject*) {
  if (hint != ConceptHint::SelectionChanged) Refit();
  Invalidate();
}

ModelArea ConceptDrawingView::GetFittedArea() const {
  return {.low = ORIGIN, .high = GetViewingArea(), .margins = Margins};
}

ModelArea ConceptDrawingView::GetScrollArea() const {
  return {.low = ORIGIN, .high = GetScrollExtent(), .margins = Margins};
}

void ConceptDrawingView::WithFormats(const std::function<void(const WFormatSettings&)>& action) const {
  const WSSettings settings = GetConceptDocument().GetSettings();
  const AppliedSettings applied(settings);
  action(settings.format);
}

PageHeader ConceptDrawingView::MakePrintHeader() const {
  PageHeader header = MakePageHeader(GetConceptDocument());
  header.caption = GetPrintTitle();
  return header;
}

ModelArea ConceptDrawingView::GetPrintedArea(CDC& dc, CSize) const {
  const double line = dc.GetTextMetrics().height;
  ModelMargins margins = Margins;  // the positions of gridlines and the reactions need more room on paper
  margins.right += 4 * line;
  margins.top += 5 * line;
  return {.low = ORIGIN,
          .high = GetExtent().x > 0 && GetExtent().y > 0 ? GetExtent() : GetViewingArea(),
          .margins = margins};
}

void ConceptDrawingView::ShowPosition(const WPoint& position) const {
  if (!IsInFront()) return;
  constexpr int PaneWidth = 12;
  const ConceptViewOptions& options = GetConceptDocument().GetContent().view.options;
  const WPoint shown = options.SnappedCoord ? SnapToGrid(options, position) : position;
  WSMainFrame& main = WSApp::Get().GetMainFrame();
  main.SetPaneText(WSMainFrame::XPane, "X: " + FormatPlanLength(shown.x), PaneWidth);
  main.SetPaneText(WSMainFrame::YPane, "Y: " + FormatPlanLength(shown.y), PaneWidth);
}
