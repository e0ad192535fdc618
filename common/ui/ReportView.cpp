#include "common/ui/ReportView.h"

#include <algorithm>

#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/App.h"

namespace {

constexpr double LayoutDpi = 96, PaperMargin = 44, Gap = 14;  // pixels: per inch, of a page's margin, between pages
constexpr double SmallestPoints = 4;
constexpr Color Desk = Rgb(213, 218, 224), White = Rgb(255, 255, 255);

// A simple header with the names of the document and the page. It is for the reports of Pavrel, the program for loads,
// which prints its drawings without a header.
class PlainHeader {
 public:
  PlainHeader(CDC& dc, const PageHeader& header) : saved_(dc), dc_(dc), header_(header) {
    dc.SetMapMode(MapMode::Text);
    dc.SetWindowOrg({0, 0});
    dc.SetViewportOrg({0, 0});
    dc.SetFont({.points = header.points, .weight = 700});
    line_ = dc.GetTextMetrics().height;
  }
  double GetHeight() const { return (header_.caption.empty() ? 1.5 : 2.5) * line_; }
  void Print(CPrintInfo& info) const {
    constexpr int PageText = 11137;
    const std::string number = Format(LoadText(PageText), info.currentPage);
    CRect row = info.drawRect;
    row.bottom = row.top + 1.2 * line_;
    dc_.SetTextColor(0);
    dc_.DrawText(number, row, DT_RIGHT);
    row.right -= dc_.GetTextExtent(number).cx + line_;
    const std::string title = header_.runningTitle.empty() ? "" : "   " + header_.runningTitle;
    dc_.DrawText(header_.document + title, row, DT_END_ELLIPSIS);
    row = CRect(CPoint(row.left, row.top + line_), CSize(info.drawRect.Width(), row.Height()));
    if (!header_.caption.empty()) dc_.DrawText(header_.caption, row, DT_END_ELLIPSIS);
    info.drawRect.top += GetHeight();
  }

 private:
  const CSavedDC saved_;
  CDC& dc_;
  const PageHeader& header_;
  double line_ = 0;
};

double GetHeadHeight(CDC& dc, const PageHeader& header, int page) {
  const double height = GetPageHeaderHeight(dc, header, page);
  return height > 0 ? height : PlainHeader(dc, header).GetHeight();
}
void PrintHead(CDC& dc, CPrintInfo& info, PageHeader header, const ReportPages& pages) {
  header.runningTitle = pages.GetRunningTitle(info.currentPage - 1);
  if (GetPageHeaderHeight(dc, header) > 0)
    PrintPageHeader(dc, info, header);
  else
    PlainHeader(dc, header).Print(info);
}

}  // namespace

// --- layout of the report in pages ---

void ReportView::LayOutFor(CDC& dc, ReportPages& pages, PageHeader& header) {
  const CSavedDC saved(dc);
  CPrintInfo page;
  CView::OnPrepareDC(dc, &page);
  const double scale = LayoutDpi / dc.GetDpi(),
               points = GetFormat().GetFontSize(WFormatSettings::Results, WFormatSettings::Printer);
  header = MakePrintHeader();
  header.briefLater = true;
  pages = ReportPages(dc, report_, scale * dc.GetDeviceSize().cx, std::max(points, SmallestPoints));
  const auto getRoom = [&](int page) { return scale * (dc.GetDeviceSize().cy - GetHeadHeight(dc, header, page)); };
  pages.CutPages(getRoom(1), getRoom(2));
}

void ReportView::LayOut() {
  printable_ = paper_ = GetPrintableSize(LayoutDpi, GetMargins());
  CMeasureDC dc(printable_, LayoutDpi);
  LayOutFor(dc, pages_, header_);
  headerHeight_ = GetHeadHeight(dc, header_, 1);
  laterHeaderHeight_ = GetHeadHeight(dc, header_, 2);
  if (continuous_) {
    const WFormatSettings format = GetFormat();
    const double points =
        std::max<double>(format.GetFontSize(WFormatSettings::Results, WFormatSettings::Screen), SmallestPoints);
    const double ofPrinter =
        std::max<double>(format.GetFontSize(WFormatSettings::Results, WFormatSettings::Printer), SmallestPoints);
    printable_.cx *= points / ofPrinter;
    ReportPages sheet(dc, report_, printable_.cx, points);
    sheet.CutPages(printable_.cy - headerHeight_, printable_.cy - laterHeaderHeight_);
    pages_ = std::move(sheet);
    printable_.cy = pages_.GetSheetHeight() + headerHeight_;
  }
  const double pages = continuous_ ? 1 : std::max(GetPageCount(), 1);
  SetScrollSizes(MapMode::Text, {GetSheet().cx + 2 * Gap, pages * (GetSheet().cy + Gap) + Gap});
}

void ReportView::ShowReport(ReportDocument report) {
  const int page = GetShownPage();
  report_ = std::move(report);
  LayOut();
  if (!continuous_ && page >= GetPageCount()) ShowPage(GetPageCount() - 1);
}

void ReportView::SetContinuous(bool continuous) {
  if (continuous == continuous_) return;
  const int page = GetShownPage();
  continuous_ = continuous;
  LayOut();
  ShowPage(page);
}

// --- the report on the screen ---

CSize ReportView::GetSheet() const {
  return {printable_.cx + 2 * PaperMargin, printable_.cy + 2 * PaperMargin};
}

CPoint ReportView::GetCorner(const CDC& dc, int page) const {
  const double spare = std::max((dc.GetDeviceSize().cx - GetSheet().cx) / 2, Gap);
  return {static_cast<int>(spare) + PaperMargin, Gap + page * (GetSheet().cy + Gap) + PaperMargin};
}

void ReportView::DrawSheets(CDC& dc) const {
  const CRect visible = dc.GetClipBox();
  const int pages = continuous_ ? 1 : GetPageCount();
  for (int page = 0; page < pages; ++page) {
    CPoint corner = GetCorner(dc, page);
    CRect sheet(corner, printable_);
    sheet.DeflateRect(-PaperMargin, -PaperMargin);
    if (sheet.bottom < visible.top || sheet.top > visible.bottom) continue;
    dc.FillRect(sheet, White);
    CPrintInfo info{.currentPage = page + 1, .drawRect = CRect(dc.LPtoDP(corner), dc.LPtoDP(printable_))};
    PrintHead(dc, info, header_, pages_);
    corner.y += GetHeaderHeight(page);
    continuous_ ? pages_.DrawSheet(dc, corner) : pages_.DrawPage(dc, corner, page);
  }
}

void ReportView::OnDraw(CDC& dc) {
  dc.FillRect(dc.GetClipBox(), Desk);
  if (!report_.empty()) DrawSheets(dc);
}

int ReportView::GetShownPage() {
  if (GetPageCount() == 0) return 0;
  const double top = GetScrollPosition().y;
  if (continuous_) return pages_.FindPage(std::max(top - Gap - PaperMargin - headerHeight_, 0.0));
  return std::min(static_cast<int>((top + Gap) / (GetSheet().cy + Gap)), GetPageCount() - 1);
}

void ReportView::ShowPage(int page, double top) {
  page = std::clamp(page, 0, std::max(GetPageCount() - 1, 0));
  if (continuous_) top = pages_.FindPageStart(page);
  const double start = continuous_ ? Gap : Gap + page * (GetSheet().cy + Gap);
  ScrollToPosition(
      {GetScrollPosition().x, top > 0 ? start + PaperMargin + GetHeaderHeight(page) + top - Gap : start - Gap});
}

void ReportView::GoTo(int target) {
  const std::optional<ReportPages::Place> place = pages_.FindTarget(target);
  if (!place) return;
  if (!continuous_) return ShowPage(place->page, place->onPage);
  ScrollToPosition({GetScrollPosition().x, PaperMargin + headerHeight_ + place->onSheet});
}

// Shows another page after Page Up, Page Down, Ctrl+Home or Ctrl+End. The base class handles the arrow keys.
bool ReportView::OnKeyDown(const KeyPress& press) {
  const int page = GetShownPage();
  switch (press.key) {
    case Key::PageUp: return continuous_ ? false : (ShowPage(page - 1), true);
    case Key::PageDown: return continuous_ ? false : (ShowPage(page + 1), true);
    case Key::Home: return press.ctrl ? (ShowPage(0), true) : false;
    case Key::End: return press.ctrl ? (ShowPage(GetPageCount() - 1), true) : false;
    default: return false;
  }
}

// --- the report on paper ---

ReportView::ReportView() {
  EnablePrinting();
  OnCommand(ID_FILE_PRINT_SETUP, [this] {
    ChoosePageSetup(!IsMetric(), GetMargins());
    FollowPaper();
  });
}

// Lays out the pages again if the user has chosen other paper in another window.
void ReportView::OnActivateView(bool activate, CView* activated, CView* deactivated) {
  CScrollView::OnActivateView(activate, activated, deactivated);
  if (activate) FollowPaper();
}

void ReportView::FollowPaper() {
  const CSize paper = GetPrintableSize(LayoutDpi, GetMargins());
  if (report_.empty() || (paper.cx == paper_.cx && paper.cy == paper_.cy)) return;
  const int page = GetShownPage();
  LayOut();
  ShowPage(page);
}

bool ReportView::OnPreparePrinting(CPrintInfo& info) {
  info.margins = GetMargins();
  CMeasureDC paper(GetPrintableSize(LayoutDpi, GetMargins()), LayoutDpi);
  LayOutFor(paper, printed_, printedHeader_);
  info.lastPage = printed_.GetPageCount();
  return !report_.empty();
}

// Lays out the pages again, since the user may have chosen other paper after OnPreparePrinting.
void ReportView::OnBeginPrinting(CDC& dc, CPrintInfo& info) {
  LayOutFor(dc, printed_, printedHeader_);
  info.lastPage = printed_.GetPageCount();
}

void ReportView::OnPrint(CDC& dc, CPrintInfo& info) {
  PrintHead(dc, info, printedHeader_, printed_);
  printed_.DrawPage(dc, dc.DPtoLP(info.drawRect.TopLeft()), info.currentPage - 1);
}
