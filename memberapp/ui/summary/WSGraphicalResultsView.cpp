#include <numeric>

#include "memberapp/ui/app/DocumentPages.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "memberapp/ui/summary/WSResultsView.h"
#include "platform/core/File.h"

namespace {

constexpr double ScreenWidthPerPoint = 78;  // width of the sheet in pixels, for each point of its font size
constexpr double PaperMargin = 24, DeskMargin = 14, VerdictHeight = 30;
constexpr double FrameInset = 1;  // the frame's line stays on the paper
constexpr Color Desk = Rgb(213, 218, 224), White = Rgb(255, 255, 255);

// Draws the verdict above the sheet. On the sheet itself the verdict is so far
// down that a window doesn't show it at first.
void DrawVerdict(CDC& dc, const WSGraphicalResults& summary, CRect band) {
  const CSavedDC saved(dc);
  dc.FillRect(band, summary.Passes() ? Rgb(38, 120, 72) : SheetColour::Warning);
  dc.SetFont({.points = 10, .weight = 700});
  dc.SetTextColor(White);
  band.DeflateRect(PaperMargin, 0);
  dc.DrawText(summary.GetVerdict(), band, DT_VCENTER | DT_END_ELLIPSIS);
}

}  // namespace

// Returns the summary with the numbers of the last run. Names and layout follow the present settings.
std::optional<WSGraphicalResults> WSGraphicalResultsView::MakeSummary() const {
  const WSMemberDoc& document = WSMemberDoc::Of(*this);
  if (!document.IsEnhancedCheckAvailable()) return {};
  const WSSettings now = document.GetSettings();
  WSSettings settings = document.GetResults().settings;
  settings.notes = now.notes;
  settings.preferences.AdditionalData = now.preferences.AdditionalData;
  settings.preferences.BitmapBeam = now.preferences.BitmapBeam;
  settings.preferences.BitmapBeamPrint = now.preferences.BitmapBeamPrint;
  // The sheet has the date of the run, like its text report, however often the document is saved without a run.
  const std::string& report = document.GetResults().GetPath(ResultFile::CheckReport);
  const std::time_t run = report.empty() ? 0 : GetFileTime(report);
  return WSGraphicalResults(document.GetResults().member, settings,
                            {now.company, now.project, document.GetTitle(), run ? run : std::time(nullptr),
                             LoadProgramLogos(), LoadLogo(now.company), document.GetOutdatedNotice()});
}

void WSGraphicalResultsView::UpdateScrollSizes() {
  onScreen_ = MakeSummary();
  if (!onScreen_) return SetScrollSizes(MapMode::Text, {});
  CMeasureDC dc;
  const double points = GetPoints(WFormatSettings::Screen), margins = 2 * (PaperMargin + DeskMargin);
  onScreen_->LayOut(dc, ScreenWidthPerPoint * points, points);
  SetScrollSizes(MapMode::Text, {onScreen_->GetSize().cx + margins, onScreen_->GetSize().cy + margins + VerdictHeight});
}

// Draws the summary as a sheet of paper in the middle of the window.
void WSGraphicalResultsView::OnDraw(CDC& dc) {
  dc.FillRect(dc.GetClipBox(), Desk);
  if (!onScreen_) return;
  const CSize size = onScreen_->GetSize();
  const CPoint corner(static_cast<int>((dc.GetDeviceSize().cx - size.cx) / 2),
                      DeskMargin + VerdictHeight + PaperMargin);
  CRect paper(corner, size);
  paper.DeflateRect(-PaperMargin, -PaperMargin);
  dc.FillRect(paper, White);
  DrawVerdict(dc, *onScreen_, {paper.left, paper.top - VerdictHeight, paper.right, paper.top});
  StripPage all(onScreen_->GetStrips().size());
  std::iota(all.begin(), all.end(), 0);
  onScreen_->DrawPage(dc, corner, all);
}

// Cuts the summary into pages. The first page has the title block instead of the page header.
WSResultsView::Pages WSGraphicalResultsView::LayOutPages(CDC& dc, const Paper& paper, double points) {
  onPaper_ = MakeSummary();
  if (!onPaper_) return {};
  onPaper_->LayOut(dc, paper.width - 2 * FrameInset, points);
  const double height = paper.height - 2 * FrameInset;
  pages_ = CutIntoPages(onPaper_->GetStrips(), height, height - paper.header - points);
  return {static_cast<int>(pages_.size())};
}

void WSGraphicalResultsView::OnPrint(CDC& dc, CPrintInfo& info) {
  if (!onPaper_) return;
  if (info.currentPage > 1) PrintPageHeader(dc, info, GetPageHeader());
  onPaper_->DrawPage(dc, {FrameInset, dc.DPtoLP(info.drawRect.TopLeft()).y + FrameInset},
                     pages_.at(info.currentPage - 1));
}
