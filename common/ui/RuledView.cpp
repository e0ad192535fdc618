#include "common/ui/RuledView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "common/ui/DiagramFonts.h"
#include "common/ui/Drawing.h"
#include "common/ui/Ruler.h"
#include "common/units/UnitConversion.h"
#include "platform/ui/Frame.h"

namespace {

constexpr int RulerBand = 22, ScrollBarRoom = 20;

// Returns a scale with labels every 1, 10, 100 ... feet or metres, and with ticks at least `spacing` pixels apart.
RulerScale ChooseRulerScale(double start, double end, double pixels, int spacing) {
  const double perTick = std::fabs(end - start) / std::max(pixels / spacing, 1.0);
  RulerScale scale{start, end, std::pow(10, std::clamp(std::ceil(std::log10(perTick)), -2.0, 2.0) + 1)};
  if (scale.step == 1 && !IsMetric() && Formats.FractionFormat == FRACTION_FORMAT::Fractions)
    scale.subdivisions = {1, 6, 12};
  return scale;
}

}  // namespace

// A ruler as long as the visible part of the drawing. It is painted after every scroll, and then adjusts its scale to
// this part. When its size changes, the view fits the drawing to the window again.
class ModelRuler : public MRuler {
 public:
  ModelRuler(RuledView& view, Kind kind) : MRuler(kind), view_(view), vertical_(kind == Kind::Vertical) {
    SetColours({.background = Rgb(0xf0, 0xf0, 0xf0), .text = Rgb(0x40, 0x40, 0x40), .ticks = Rgb(0x90, 0x90, 0x90)});
  }

 protected:
  void OnSize(CSize) override {
    view_.Post([&view = view_] {
      if (view.GetParentFrame() && std::ranges::count(view.GetParentFrame()->GetViews(), &view)) view.Refit();
    });
  }

  void OnPaint(CDC& dc) override {
    view_.WithFormats([&](const WFormatSettings&) { Measure(view_.GetWindow()); });
    MRuler::OnPaint(dc);
  }

 private:
  void Measure(const ModelWindow& window) {
    const CPoint start = window.GetDisplayScale().DeviceToConcept(window.visible.TopLeft());
    const CPoint end = window.GetDisplayScale().DeviceToConcept(window.visible.BottomRight());
    const CPoint range = vertical_ ? CPoint(start.y, end.y) : CPoint(start.x, end.x);
    if (std::exchange(range_, range) == range) return;
    SetScale(ChooseRulerScale(range.x, range.y, vertical_ ? window.visible.Height() : window.visible.Width(),
                              view_.GetRulerSpacing()));
    view_.Invalidate();  // some texts of the drawing stay at the edge of the window, and have to move now
  }

  RuledView& view_;
  const bool vertical_;
  CPoint range_;
};

void RuledView::OnCreate() {
  auto top = std::make_unique<ModelRuler>(*this, MRuler::Kind::Horizontal);
  auto left = std::make_unique<ModelRuler>(*this, MRuler::Kind::Vertical);
  topRuler_ = top.get();
  leftRuler_ = left.get();
  SetRulers(std::move(top), std::move(left), RulerBand);
}

CSize RuledView::GetViewportSize() const {
  return {topRuler_->GetClientRect().Width(), leftRuler_->GetClientRect().Height()};
}

ModelWindow RuledView::GetWindow() const {
  return ModelWindow::Place(area_, scale_, GetClientRect(), {GetDeviceScrollPosition(), GetViewportSize()});
}

CSize RuledView::GetFittedRoom() const {
  const CSize outer = GetFittedSize();
  return {outer.cx - RulerBand - ScrollBarRoom, outer.cy - RulerBand - ScrollBarRoom};
}

// Fits the drawing to the window, and updates the area for scrolling. The scale depends on the outer size of the
// window, which is the same with and without scroll bars.
void RuledView::Refit() {
  // A view that comes to the front has no size at first. Nothing is fitted then: a message box might show the view with
  // a wrong scale. The rulers call this function again when they get their size.
  if (const CSize viewport = GetViewportSize(); std::min(viewport.cx, viewport.cy) <= 2 * RulerBand) return;
  const ModelWindow before = GetWindow();
  const ModelArea fitted = GetFittedArea();
  const double scale = fitted.FitScale(GetFittedRoom());
  const bool rescaled = std::exchange(scale_, scale) != scale;
  ModelArea reached = fitted;
  if (isMoved_) {  // adds room on the right and at the top, so that the fitted area can be moved
    const CSize outer = GetOuterSize(), shown = fitted.GetSize(scale);
    reached.margins.right += std::max(outer.cx - shown.cx, 0.0);
    reached.margins.top += std::max(outer.cy - shown.cy, 0.0);
  }
  area_ = reached.Join(GetScrollArea(), scale);
  const CSize size = area_.GetSize(scale), viewport = GetViewportSize();
  const CRect whole(CPoint(0, 0),
                    CSize(std::max(std::ceil(size.cx), viewport.cx), std::max(std::ceil(size.cy), viewport.cy)));
  const CPoint origin = ModelWindow::Place(area_, scale, whole, {}).origin;
  if (!rescaled && size == GetTotalSize() && origin == before.origin) return;
  // Keep the drawing in place under the mouse when its area grows. If it has just grown, the window will scroll only
  // now.
  const CPoint corner = keptCorner_.value_or(GetDeviceScrollPosition()) + (origin - before.origin);
  SetScrollSizes(MapMode::Text, size);
  if (rescaled) {
    ScrollToFitted();
  } else {
    ScrollSoon([corner] { return corner; });
    keptCorner_ = corner;
  }
  topRuler_->Invalidate();
  leftRuler_->Invalidate();
}

void RuledView::ScrollToFitted() {
  ScrollSoon([this] {
    const ModelArea fitted = GetFittedArea();
    const CPoint corner = GetWindow().ToPixel(fitted.low);
    return CPoint(corner.x - fitted.margins.left, corner.y + fitted.margins.bottom - GetViewportSize().cy);
  });
}

void RuledView::ScrollSoon(std::function<CPoint()> findCorner) {
  ++scrollsDue_;
  keptCorner_.reset();
  Post([this, findCorner = std::move(findCorner)] {
    if (--scrollsDue_ == 0) keptCorner_.reset();
    ScrollToPosition(findCorner());
  });
}

void RuledView::OnDraw(CDC& dc) {
  WithFormats([&](const WFormatSettings& format) {
    FillWithItemColour(dc, ItemColour::White);
    dc.SetFont(CreateMFont(dc, format, FontKind::Diagram));
    DrawContent(dc, GetWindow());
  });
}

// Counts the pages, so that the user can choose some of them. The texts that have no room in the drawing fill the pages
// behind the first one.
bool RuledView::OnPreparePrinting(CPrintInfo& info) {
  constexpr double Dpi = 96;
  CMeasureDC paper(GetPrintableSize(Dpi), Dpi);
  CPrintInfo first = info;
  first.drawRect = {CPoint(0, 0), paper.GetDeviceSize()};
  OnPrepareDC(paper, &first);
  OnPrint(paper, first);
  info.lastPage = first.lastPage;
  return true;
}

void RuledView::OnPrint(CDC& dc, CPrintInfo& info) {
  WithFormats([&](const WFormatSettings& format) { PrintPage(dc, info, format); });
}

void RuledView::PrintPage(CDC& dc, CPrintInfo& info, const WFormatSettings& format) {
  PrintPageHeader(dc, info, MakePrintHeader());
  const CPoint corner = dc.DPtoLP(info.drawRect.TopLeft());
  CRect page(corner, dc.DPtoLP(info.drawRect.BottomRight()) - corner);
  constexpr double SmallestPoints = 7, PointStep = 0.5;
  double points = GetFontPointSize(format, FontKind::Diagram, /*printing=*/true);
  dc.SetFont(GetFontDescription(FontKind::Diagram, points));
  while (points > SmallestPoints && page.Width() < GetPrintedLines() * dc.GetTextMetrics().height)
    dc.SetFont(GetFontDescription(FontKind::Diagram, points -= PointStep));
  const double line = dc.GetTextMetrics().height;
  const bool hasFootnote = !GetPrintFootnote(true).empty() || !GetPrintFootnote(false).empty();
  const double footnote = hasFootnote ? 6 * line : 0;
  page.bottom -= footnote;
  const int linesOfPage = std::max(static_cast<int>(page.Height() / line) - 1, 1);
  const std::vector<std::string> appendix = GetPrintAppendix();
  bool complete = true;
  if (info.currentPage > 1) {
    const int first = (info.currentPage - 2) * linesOfPage;
    for (int i = first; i < first + linesOfPage && i < std::ssize(appendix); ++i)
      dc.TextOut(page.left, page.top + (i - first + 1) * line, appendix[i]);
  } else {
    complete = PrintDrawing(dc, page);
    info.lastPage = complete ? 1 : 1 + (static_cast<int>(appendix.size()) + linesOfPage - 1) / linesOfPage;
  }
  dc.SetTextColor(0);
  dc.DrawText(GetPrintFootnote(complete), {page.left, page.bottom + line, page.right, page.bottom + footnote},
              DT_WORDBREAK);
}

// Prints the whole model on the page, even if the window shows only a part of it.
// Reduces `page` to the height of the drawing.
bool RuledView::PrintDrawing(CDC& dc, CRect& page) {
  const ModelArea area = GetPrintedArea(dc, page.Size());
  const double scale = area.FitScale(page.Size());
  page.bottom = page.top + area.GetSize(scale).cy;
  return DrawContent(dc, ModelWindow::Place(area, scale, page, page));
}

void RuledView::OnMouseMove(const MousePress& mouse) {
  for (ModelRuler* ruler : {topRuler_, leftRuler_}) ruler->MoveMarker(ClientToScreen(mouse.point));
  ShowPosition(GetWindow().ToModel(mouse.point));
}
