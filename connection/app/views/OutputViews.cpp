#include "connection/app/views/OutputViews.h"

#include <cmath>

#include "connection/app/views/BinderoColors.h"
#include "connection/app/views/CKrovelChildWnd.h"
#include "connection/app/views/CKrovelDoc.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int FileVersionText = 50004;
constexpr double TextMargin = 20;  // pixels

}  // namespace

void DrawDesignedConnection(CDC& dc, const CKrovelDoc& document, const CRect& pixels, bool withLoads) {
  if (!document.GetDesign().IsDesigned() || pixels.IsRectEmpty()) return;
  const CSavedDC saved(dc);
  dc.SetMapMode(MapMode::LoMetric);
  dc.SetViewportOrg(pixels.TopLeft());
  dc.SetFont(document.GetAppearance().drawingFont);
  const CSize size = dc.DPtoLP(pixels.Size());
  document.GetDesign().GetConnector()->DrawConnection(dc, {0, 0, size.cx, -size.cy}, withLoads);
}

// --- what both views share ---

CKrovelDoc& CKrovelView::GetDoc() const {
  return CKrovelDoc::Of(*this);
}

void CKrovelView::OnUpdate(CView*, int hint, CObject*) {
  if (hint == CKrovelDoc::SettingsChanged) return;  // the new design follows
  CKrovelChildWnd& frame = CKrovelChildWnd::Of(*this);
  // A click on this view's tab may be what has ended an entry.
  const bool inFront = frame.GetMDIFrame()->MDIGetActive() == &frame;
  if (GetDoc().GetDesign().IsDesigned() && (hint != CKrovelDoc::InputChanged || inFront)) return UpdateExtent();
  if (!inFront) return frame.CloseWindow();
  Post([&frame] {
    frame.ShowView(ViewNumber::Materials);
    frame.CloseWindow();
  });
}

// Details may have been changed while another view was in front.
void CKrovelView::OnActivateView(bool activate, CView*, CView*) {
  if (!activate) return;
  GetParentFrame()->SetMessageText("");
  Post([this] { GetDoc().UpdateDesign(); });
}

void CKrovelView::OnPrepareDC(CDC& dc, CPrintInfo*) {
  dc.SetMapMode(MapMode::Text);
}

PageHeader CKrovelView::GetPageHeader() const {
  return {.document = GetDoc().GetTitle(),
          .versionLine = LoadText(FileVersionText) + " - " + GetDoc().GetAppearance().programTitle};
}

// --- the drawing ---

void CDesignView::UpdateExtent() {
  CMeasureDC dc;
  dc.SetMapMode(MapMode::LoMetric);
  dc.SetFont(GetDoc().GetAppearance().drawingFont);
  SetScrollSizes(MapMode::Text, dc.LPtoDP(GetDoc().GetDesign().GetConnector()->GetPrintExtent(dc).Size()));
}

void CDesignView::OnDraw(CDC& dc) {
  dc.FillRect(GetClientRect(), BinderoColor::Paper);
  DrawDesignedConnection(dc, GetDoc(), GetClientRect(), true);
}

void CDesignView::OnPrint(CDC& dc, CPrintInfo& info) {
  PrintPageHeader(dc, info, GetPageHeader());
  DrawDesignedConnection(dc, GetDoc(), info.drawRect, true);
}

// --- the report ---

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

// No figure may fall off the right edge of the paper: the font shrinks until the longest line fits.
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
  linesPerPage_ =
      std::max(1, static_cast<int>((page.cy - GetPageHeaderHeight(dc, GetPageHeader())) / dc.GetTextMetrics().height));
  const int lines = static_cast<int>(GetDoc().GetDesign().GetResultLines().size());
  info.lastPage = std::max(1, (lines + linesPerPage_ - 1) / linesPerPage_);
}

void CResultsView::OnPrint(CDC& dc, CPrintInfo& info) {
  PrintPageHeader(dc, info, GetPageHeader());
  dc.SetFont(printFont_);
  DrawLines(dc, info.drawRect.TopLeft(), (info.currentPage - 1) * linesPerPage_, linesPerPage_);
}
