#include "memberapp/ui/concept/ConceptDrawingView.h"

#include "common/ui/DiagramFonts.h"
#include "common/ui/Ruler.h"
#include "memberapp/concept/editor/PlanTexts.h"
#include "memberapp/ui/app/DocumentPages.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/concept/ConceptCommands.h"
#include "memberapp/ui/concept/WSConceptDoc.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int RulerBand = 22, ScrollBarRoom = 20;

// Labels every 1, 10, 100 ... feet or metres, with ticks of about five pixels at least.
RulerScale ChooseRulerScale(double start, double end, double pixels) {
  const double perFivePixels = std::fabs(end - start) / std::max(pixels / 5, 1.0);
  RulerScale scale{start, end, std::pow(10, std::clamp(std::ceil(std::log10(perFivePixels)), -2.0, 2.0) + 1)};
  if (scale.step == 1 && !IsMetric() && Formats.FractionFormat == FRACTION_FORMAT::Fractions)
    scale.subdivisions = {1, 6, 12};
  return scale;
}

}  // namespace

// Rulers are as long as the part of the drawing in sight, and are painted after every scroll: the view learns of both
// from them.
class ConceptRuler : public MRuler {
 public:
  ConceptRuler(ConceptDrawingView& view, Kind kind) : MRuler(kind), view_(view), vertical_(kind == Kind::Vertical) {
    SetColours({.background = Rgb(0xf0, 0xf0, 0xf0), .text = Rgb(0x40, 0x40, 0x40), .ticks = Rgb(0x90, 0x90, 0x90)});
  }

 protected:
  void OnSize(CSize) override {
    view_.Post([&view = view_] {
      if (view.GetParentFrame() && std::ranges::count(view.GetParentFrame()->GetViews(), &view)) view.RefitPlan();
    });
  }

  void OnPaint(CDC& dc) override {
    const WSSettings settings = view_.GetConceptDocument().GetSettings();
    const AppliedSettings applied(settings);
    const ConceptWindow window = view_.GetWindow();
    const CPoint start = window.scale.DeviceToConcept(window.visible.TopLeft());
    const CPoint end = window.scale.DeviceToConcept(window.visible.BottomRight());
    const CPoint range = vertical_ ? CPoint(start.y, end.y) : CPoint(start.x, end.x);
    if (std::exchange(range_, range) != range) {
      SetScale(ChooseRulerScale(range.x, range.y, vertical_ ? window.visible.Height() : window.visible.Width()));
      view_.Invalidate();  // the names of the gridlines stay at the edge
    }
    MRuler::OnPaint(dc);
  }

 private:
  ConceptDrawingView& view_;
  const bool vertical_;
  CPoint range_;
};

WSConceptDoc& ConceptDrawingView::GetConceptDocument() const {
  return WSConceptDoc::Of(*this);
}

bool ConceptDrawingView::IsInFront() const {
  return WSApp::Get().GetMainFrame().MDIGetActive() == GetParentFrame();
}

void ConceptDrawingView::OnCreate() {
  auto top = std::make_unique<ConceptRuler>(*this, MRuler::Kind::Horizontal);
  auto left = std::make_unique<ConceptRuler>(*this, MRuler::Kind::Vertical);
  topRuler_ = top.get();
  leftRuler_ = left.get();
  SetRulers(std::move(top), std::move(left), RulerBand);
}

CSize ConceptDrawingView::GetViewportSize() const {
  return {topRuler_->GetClientRect().Width(), leftRuler_->GetClientRect().Height()};
}

ConceptWindow ConceptDrawingView::GetWindow() const {
  return ConceptWindow::Place(scale_, GetClientRect(), {GetDeviceScrollPosition(), GetViewportSize()});
}

void ConceptDrawingView::OnUpdate(CView*, int hint, CObject*) {
  if (hint != ConceptHint::SelectionChanged) RefitPlan();
  Invalidate();
}

// The scale follows the frame, whose size does not depend on whether there are scroll bars.
void ConceptDrawingView::RefitPlan() {
  const CSize frame = GetParentFrame()->GetClientRect().Size();
  const double scale = ConceptWindow::FitScale(
      GetViewingArea(), {frame.cx - RulerBand - ScrollBarRoom, frame.cy - RulerBand - ScrollBarRoom});
  const bool rescaled = std::exchange(scale_, scale) != scale;
  const CSize size = ConceptWindow::GetSize(GetViewingArea().Max(GetScrollExtent()), scale);
  if (!rescaled && size == GetTotalSize()) return;
  // The drawing grows upwards: it must not move under the mouse. At another scale 0, 0 comes into sight.
  const CPoint scrolled = GetDeviceScrollPosition();
  const double grown = std::max(std::ceil(size.cy), GetViewportSize().cy) - GetClientRect().Height();
  const CPoint corner = rescaled ? CPoint(0, size.cy) : CPoint(scrolled.x, scrolled.y + grown);
  SetScrollSizes(MapMode::Text, size);
  Post([this, corner] { ScrollToPosition(corner); });
  topRuler_->Invalidate();
  leftRuler_->Invalidate();
}

void ConceptDrawingView::OnDraw(CDC& dc) {
  const WSSettings settings = GetConceptDocument().GetSettings();
  const AppliedSettings applied(settings);
  FillWithItemColour(dc, ItemColour::White);
  dc.SetFont(CreateMFont(dc, settings.format, FontKind::Diagram));
  DrawContent(dc, GetWindow());
}

void ConceptDrawingView::OnPrint(CDC& dc, CPrintInfo& info) {
  const WSSettings settings = GetConceptDocument().GetSettings();
  const AppliedSettings applied(settings);
  PageHeader header = MakePageHeader(GetConceptDocument());
  header.caption = GetPrintTitle();
  PrintPageHeader(dc, info, header);
  const CPoint corner = dc.DPtoLP(info.drawRect.TopLeft());
  CRect page(corner, dc.DPtoLP(info.drawRect.BottomRight()) - corner);
  dc.SetFont(CreateMFont(dc, settings.format, FontKind::Diagram));
  const double line = dc.GetTextMetrics().height;
  const double footnote = 6 * line;
  page.bottom -= footnote;
  const int linesOfPage = std::max(static_cast<int>(page.Height() / line) - 1, 1);
  const std::vector<std::string> appendix = GetPrintAppendix();
  std::string note = GetPrintFootnote();
  if (info.currentPage > 1) {
    const int first = (info.currentPage - 2) * linesOfPage;
    for (int i = first; i < first + linesOfPage && i < std::ssize(appendix); ++i)
      dc.TextOut(page.left, page.top + (i - first + 1) * line, appendix[i]);
  } else if (!PrintDrawing(dc, page)) {
    info.lastPage = 1 + (static_cast<int>(appendix.size()) + linesOfPage - 1) / linesOfPage;
    note = LoadText(PlanText::ReactionsListed) + "\n" + note;
  }
  dc.SetTextColor(0);
  dc.DrawText(note, {page.left, page.bottom + line, page.right, page.bottom + footnote}, DT_WORDBREAK);
}

// The building fills the page, whatever the viewing area. `page` ends below it afterwards.
bool ConceptDrawingView::PrintDrawing(CDC& dc, CRect& page) {
  const WPoint extent = GetExtent().x > 0 && GetExtent().y > 0 ? GetExtent() : GetViewingArea();
  const double line = dc.GetTextMetrics().height;
  const CSize texts(4 * line, 5 * line);  // positions and reactions, right of the building and above it
  const double scale = ConceptWindow::FitScale(extent, {page.Width() - texts.cx, page.Height() - texts.cy});
  page.bottom = page.top + texts.cy + ConceptWindow::GetSize(extent, scale).cy;
  return DrawContent(dc, ConceptWindow::Place(scale, page, page));
}

void ConceptDrawingView::OnMouseMove(const MousePress& mouse) {
  for (ConceptRuler* ruler : {topRuler_, leftRuler_}) ruler->MoveMarker(ClientToScreen(mouse.point));
  if (IsInFront()) ShowCoordinates(GetWindow().ToPlan(mouse.point));
}

void ConceptDrawingView::ShowCoordinates(WPoint position) const {
  constexpr int PaneWidth = 12;
  const ConceptViewOptions& options = GetConceptDocument().GetContent().view.options;
  if (options.SnappedCoord) position = SnapToGrid(options, position);
  WSMainFrame& main = WSApp::Get().GetMainFrame();
  main.SetPaneText(WSMainFrame::XPane, "X: " + FormatPlanLength(position.x), PaneWidth);
  main.SetPaneText(WSMainFrame::YPane, "Y: " + FormatPlanLength(position.y), PaneWidth);
}
