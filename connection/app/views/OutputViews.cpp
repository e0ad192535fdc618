#include "connection/app/views/OutputViews.h"

#include <cmath>

#include "connection/app/views/BinderoColors.h"
#include "connection/app/views/CKrovelChildWnd.h"
#include "connection/app/views/CKrovelDoc.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int FileVersionText = 50004;
constexpr double TextMargin = 20;  // pixels; empty space around the report

}  // namespace

void DrawDesignedConnection(CDC& dc, const CKrovelDoc& document, const CRect& pixels, const CFont& font,
                            bool printing) {
  if (!document.GetDesign().IsDesigned() || pixels.IsRectEmpty()) return;
  const CSavedDC saved(dc);
  dc.SetMapMode(MapMode::LoMetric);
  dc.SetViewportOrg(pixels.TopLeft());
  dc.SetFont(font);
  const CSize size = dc.DPtoLP(pixels.Size());
  document.GetDesign().GetConnector()->DrawConnection(dc, {0, 0, size.cx, -size.cy}, printing);
}

// --- what the drawing view and the report view share ---

CKrovelDoc& CKrovelView::GetDoc() const {
  return CKrovelDoc::Of(*this);
}

void CKrovelView::OnUpdate(CView*, int hint, CObject*) {
  if (hint == CKrovelDoc::SettingsChanged) return;  // another update follows with the new design
  CKrovelChildWnd& frame = CKrovelChildWnd::Of(*this);
  // This view shows a finished design, so it closes when the input changes. But the click on its tab
  // may itself end an entry in another view, and so change the input. Then this view is in front
  // already, and stays open to show the new design.
  const bool inFront = frame.GetMDIFrame()->MDIGetActive() == &frame;
  if (GetDoc().GetDesign().IsDesigned() && (hint != CKrovelDoc::InputChanged || inFront)) return UpdateExtent();
  if (!inFront) return frame.CloseWindow();
  Post([&frame] {
    frame.ShowView(ViewNumber::Materials);
    frame.CloseWindow();
  });
}

// Updates the design, since details may have changed while another view was in front.
void CKrovelView::OnActivateView(bool activate, CView*, CView*) {
  if (!activate) return;
  Post([this] {
    if (CFrameWnd* frame = GetParentFrame()) frame->SetMessageText("");
    GetDoc().UpdateDesign();
  });
}

void CKrovelView::OnPrepareDC(CDC& dc, CPrintInfo*) {
  dc.SetMapMode(MapMode::Text);
}

PageHeader CKrovelView::GetPageHeader() const {
  return {.document = GetDoc().GetTitle(),
          .versionLine = LoadText(FileVersionText) + " - " + GetDoc().GetAppearance().programTitle};
}

// --- the view of the drawing ---

// Sets the area that the view scrolls over. The drawing fills the window, and scrolls only if
// it would otherwise be too small to read.
void CDesignView::UpdateExtent() {
  constexpr double LeastScale = 0.4;  // the smallest scale on the screen, as a share of that on paper
  const double scale =
      GetDoc().GetDesign().IsAdequate() ? LeastScale : 0;  // a failed design shows a note, which always fits
  CMeasureDC dc;
  dc.SetMapMode(MapMode::LoMetric);
  dc.SetFont(GetDoc().GetAppearance().drawingFont);
  const CSize extent = dc.LPtoDP(GetDoc().GetDesign().GetConnector()->GetPrintExtent(dc).Size());
  SetScrollSizes(MapMode::Text, {scale * extent.cx, scale * extent.cy});
}

void CDesignView::OnDraw(CDC& dc) {
  dc.FillRect(GetClientRect(), BinderoColor::Paper);
  DrawDesignedConnection(dc, GetDoc(), GetClientRect(), GetDoc().GetAppearance().drawingFont, true);
}

void CDesignView::OnPrint(CDC& dc, CPrintInfo& info) {
  PrintPageHeader(dc, info, GetPageHeader());
  DrawDesignedConnection(dc, GetDoc(), info.drawRect, GetDoc().GetAppearance().drawingFont, true);
}

// --- the view of the report ---

std::vector<int> BreakReportIntoPages(const std::vector<std::string>& lines, int linesPerPage) {
  const int count = static_cast<int>(lines.size());
  std::vector<int> starts{0};
  while (count - starts.back() > linesPerPage) {
    int next = starts.back() + linesPerPage;
    while (next > starts.back() + 1 && Trim(lines[next - 1]).ends_with(':')) --next;
    starts.push_back(next);
  }
  starts.push_back(count);
  return starts;
}

double CResultsView::MeasureLongestLine(const CDC& dc) const {
  double longest = 0;
  for (const std::string& line : GetDoc().GetDesign().GetResultLines())
    longest = std::max(longest, dc.GetTextExtent(line).cx);
  return longest;
}

void CResultsView::DrawLines(CDC& dc, CPoint corner, int first, int count) const {
  const std::vector<std::string>& lines = GetDoc().GetDesign().GetResultLines();
  const double height = dc.GetTextMetrics().height;
  for (int row = 0; row < count && first + row < std::ssize(lines); ++row)
    dc.TextOut(corner.x, corner.y + row * height, lines[first + row]);
}

void CResultsView::UpdateExtent() {
  CMeasureDC dc;
  dc.SetFont(GetDoc().GetAppearance().outputFont);
  const double height = dc.GetTextMetrics().height * static_cast<double>(GetDoc().GetDesign().GetResultLines().size());
  SetScrollSizes(MapMode::Text, {MeasureLongestLine(dc) + 2 * TextMargin, height + 2 * TextMargin});
}

void CResultsView::OnDraw(CDC& dc) {
  const CRect visible = dc.GetClipBox();
  dc.FillRect(visible, BinderoColor::Paper);
  dc.SetFont(GetDoc().GetAppearance().outputFont);
  const double height = dc.GetTextMetrics().height;
  const int first = std::max(0, static_cast<int>((visible.top - TextMargin) / height));
  DrawLines(dc, {TextMargin, TextMargin + first * height}, first, static_cast<int>(visible.Height() / height) + 2);
}

// Reduces the font until the longest line fits on the paper, so that no number is cut off.
void CResultsView::OnBeginPrinting(CDC& dc, CPrintInfo& info) {
  constexpr double SmallestPoints = 4, Step = 0.25;
  const CSavedDC saved(dc);
  const CSize page = dc.GetDeviceSize();
  printFont_ = GetDoc().GetAppearance().outputFont;
  dc.SetFont(printFont_);
  while (printFont_.points > SmallestPoints && MeasureLongestLine(dc) > page.cx) {
    printFont_.points -= Step;
    dc.SetFont(printFont_);
  }
  const double lines = (page.cy - GetPageHeaderHeight(dc, GetPageHeader())) / dc.GetTextMetrics().height;
  pageStarts_ = BreakReportIntoPages(GetDoc().GetDesign().GetResultLines(), std::max(1, static_cast<int>(lines)));
  info.lastPage = static_cast<int>(pageStarts_.size()) - 1;
}

void CResultsView::OnPrint(CDC& dc, CPrintInfo& info) {
  PrintPageHeader(dc, info, GetPageHeader());
  dc.SetFont(printFont_);
  if (info.currentPage >= std::ssize(pageStarts_)) return;
  const int first = pageStarts_[info.currentPage - 1];
  DrawLines(dc, info.drawRect.TopLeft(), first, pageStarts_[info.currentPage] - first);
}
