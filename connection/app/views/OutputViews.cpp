#include "connection/app/views/OutputViews.h"

#include <algorithm>

#include "common/ui/pages/TextPages.h"
#include "connection/app/views/BinderoColors.h"
#include "connection/app/views/CKrovelChildWnd.h"
#include "connection/app/views/CKrovelDoc.h"
#include "platform/core/StringTable.h"
#include "platform/ui/Print.h"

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

static double MeasureLongestLine(const CDC& dc, const std::vector<std::string>& lines) {
  double longest = 0;
  for (const std::string& line : lines) longest = std::max(longest, dc.GetTextExtent(line).cx);
  return longest;
}

void CResultsView::UpdateExtent() {
  CMeasureDC dc;
  dc.SetFont(GetDoc().GetAppearance().outputFont);
  const std::vector<std::string>& lines = GetDoc().GetDesign().GetResultLines();
  const double height = dc.GetTextMetrics().height * static_cast<double>(lines.size());
  SetScrollSizes(MapMode::Text, {MeasureLongestLine(dc, lines) + 2 * TextMargin, height + 2 * TextMargin});
}

void CResultsView::OnDraw(CDC& dc) {
  const CRect visible = dc.GetClipBox();
  dc.FillRect(visible, BinderoColor::Paper);
  dc.SetFont(GetDoc().GetAppearance().outputFont);
  const double height = dc.GetTextMetrics().height;
  const int first = std::max(0, static_cast<int>((visible.top - TextMargin) / height));
  const std::vector<std::string>& lines = GetDoc().GetDesign().GetResultLines();
  const int last = std::min(first + static_cast<int>(visible.Height() / height) + 2, static_cast<int>(lines.size()));
  for (int line = first; line < last; ++line) dc.TextOut(TextMargin, TextMargin + line * height, lines[line]);
}

// Finds font and pages. Long lines are broken, and the font is reduced until the longest line fits on the paper. So no
// number is cut off, and the letters stay readable.
int CResultsView::LayOutPages(CDC& dc) {
  constexpr double SmallestPoints = 4, Step = 0.25;
  constexpr size_t MostCharacters = 95;
  const CSavedDC saved(dc);
  const CSize page = dc.GetDeviceSize();
  printedLines_ = BreakLongLines(GetDoc().GetDesign().GetResultLines(), MostCharacters);
  printFont_ = GetDoc().GetAppearance().outputFont;
  dc.SetFont(printFont_);
  while (printFont_.points > SmallestPoints && MeasureLongestLine(dc, printedLines_) > page.cx) {
    printFont_.points -= Step;
    dc.SetFont(printFont_);
  }
  const double lines = (page.cy - GetPageHeaderHeight(dc, GetPageHeader())) / dc.GetTextMetrics().height;
  pages_ = BreakIntoPages(printedLines_, 0, std::max(1, static_cast<int>(lines)));
  return static_cast<int>(pages_.size());
}

bool CResultsView::OnPreparePrinting(CPrintInfo& info) {
  constexpr double Dpi = 96;
  CMeasureDC paper(GetPrintableSize(Dpi), Dpi);
  info.lastPage = LayOutPages(paper);
  return true;
}

// Lays out the pages again, since the user may have chosen other paper after OnPreparePrinting.
void CResultsView::OnBeginPrinting(CDC& dc, CPrintInfo& info) {
  info.lastPage = LayOutPages(dc);
}

void CResultsView::OnPrint(CDC& dc, CPrintInfo& info) {
  PrintPageHeader(dc, info, GetPageHeader());
  dc.SetFont(printFont_);
  if (info.currentPage > std::ssize(pages_)) return;
  CPoint corner = info.drawRect.TopLeft();
  for (const int line : pages_[info.currentPage - 1]) {
    dc.TextOut(corner.x, corner.y, printedLines_[line]);
    corner.y += dc.GetTextMetrics().height;
  }
}
