#include "memberapp/ui/summary/WSResultsView.h"

#include <algorithm>

#include "common/ui/DiagramFonts.h"
#include "memberapp/document/MemberContent.h"
#include "memberapp/ui/app/DocumentPages.h"
#include "memberapp/ui/app/MembrixCommands.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSDocument.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSTextFrame.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/data/Desktop.h"
#include "platform/ui/Help.h"

namespace {

enum : int { SmallestFontText = 20, LineTooWideText = 56, LogoUnreadableText = 1243 };

constexpr double TextMargin = 20;  // pixels
constexpr double SmallestPoints = 4, PointStep = 0.25;
constexpr double LayoutDpi = 96;

constexpr struct {
  ResultFile file;
  int ofConcept, ofBeam, ofColumn;
} StatusTexts[] = {{ResultFile::DesignReport, 270, 268, 269},
                   {ResultFile::CheckReport, 389, 271, 271},
                   {ResultFile::Listing, 388, 272, 273}};

void ShowStatusMessage(int text) {
  WSApp::Get().GetMainFrame().SetMessageText(LoadText(text));
}

void OpenInTextEditor(const std::string& path) {
  if (const std::string failure = OpenDocument(path); !failure.empty()) TellUser(failure);
}

}  // namespace

WSResultsView::WSResultsView() {
  EnablePrinting();
  OnCommand(
      MembrixCommand::OpenAsTextFile, [this] { OnOpenAsTextFile(); },
      [this](CCmdUI& ui) { ui.Enable(!GetDoc().GetResultPath(GetResultFile()).empty()); });
}

bool WSResultsView::OnHelpInfo(int) {
  return ShowHelp(GetDoc().GetDocumentKind() == DocumentKind::Concept ? "groups" : "results");
}

WSDocument& WSResultsView::GetDoc() const {
  return static_cast<WSDocument&>(*GetDocument());
}

ResultFile WSResultsView::GetResultFile() const {
  return static_cast<const WSTextFrame*>(GetParentFrame())->GetResultFile();
}

double WSResultsView::GetPoints(WFormatSettings::Medium medium) const {
  return std::max<double>(GetDoc().GetSettings().format.GetFontSize(WFormatSettings::Results, medium), SmallestPoints);
}

void WSResultsView::OnOpenAsTextFile() {
  OpenInTextEditor(GetDoc().GetResultPath(GetResultFile()));
}

// --- on the screen ---

void WSResultsView::OnUpdate(CView*, int hint, CObject*) {
  if (hint == MemberHint::Everything || hint == MemberHint::Designed || hint == MemberHint::SettingsChanged ||
      GetDoc().GetDocumentKind() == DocumentKind::Concept)
    UpdateScrollSizes();
}

void WSResultsView::OnActivateView(bool activate, CView*, CView*) {
  // After the main frame has said that it is ready.
  if (activate) Post([this] { ShowPrompt(); });
}

void WSResultsView::ShowPrompt() const {
  if (WSApp::Get().GetMainFrame().MDIGetActive() != GetParentFrame()) return;
  const DocumentKind kind = GetDoc().GetDocumentKind();
  for (const auto& row : StatusTexts)
    if (row.file == GetResultFile())
      ShowStatusMessage(kind == DocumentKind::Concept ? row.ofConcept
                        : kind == DocumentKind::Beam  ? row.ofBeam
                                                      : row.ofColumn);
}

void WSResultsView::UpdateScrollSizes() {
  lines_ = Split(ReplaceAll(GetDoc().GetResultText(GetResultFile()), "\r", ""), '\n');
  while (!lines_.empty() && Trim(lines_.back()).empty()) lines_.pop_back();
  longestLine_ = 1;
  for (const std::string& line : lines_) longestLine_ = std::max(longestLine_, CharacterCount(line));
  CMeasureDC dc;
  screenFont_ = GetFontDescription(FontKind::Results, GetPoints(WFormatSettings::Screen));
  dc.SetFont(screenFont_);
  const CSize character = dc.GetTextExtent("0");
  SetScrollSizes(MapMode::Text, {character.cx * double(longestLine_) + 2 * TextMargin,
                                 character.cy * double(lines_.size()) + 2 * TextMargin});
}

void WSResultsView::DrawLines(CDC& dc, CPoint corner, int first, int count) const {
  const double height = dc.GetTextMetrics().height;
  for (int row = 0; row < count && first + row < std::ssize(lines_); ++row)
    dc.TextOut(corner.x, corner.y + row * height, lines_[first + row]);
}

void WSResultsView::OnDraw(CDC& dc) {
  const CRect visible = dc.GetClipBox();
  dc.FillRect(visible, Rgb(255, 255, 255));
  dc.SetFont(screenFont_);
  const double height = dc.GetTextMetrics().height;
  const int first = std::max(0, static_cast<int>((visible.top - TextMargin) / height));
  DrawLines(dc, {TextMargin, TextMargin + first * height}, first, static_cast<int>(visible.Height() / height) + 2);
}

void WSResultsView::OnContextMenu(CPoint screenPoint) {
  GetDoc().ShowContextMenu(screenPoint, true);
}

// The arrows and the page keys are those of every scrolling view.
bool WSResultsView::OnKeyDown(const KeyPress& press) {
  if (press.key != Key::Home && press.key != Key::End) return false;
  ScrollToPosition({0, press.key == Key::Home ? 0 : GetTotalSize().cy});
  return true;
}

// --- on paper ---

// The page header says what a report's own two title lines do.
int WSResultsView::CountTitleLines() const {
  return GetResultFile() == ResultFile::VibrationLog ? 0 : std::min(2, static_cast<int>(lines_.size()));
}

// No figure may fall off the paper: the font shrinks until the longest line fits.
WSResultsView::Pages WSResultsView::LayOutPages(CDC& dc, const Paper& paper, double points) {
  dc.SetFont(GetFontDescription(FontKind::Results, points));
  const double fitting = points * paper.width / (dc.GetTextExtent("0").cx * double(longestLine_));
  printFont_ = GetFontDescription(FontKind::Results, std::clamp(fitting, SmallestPoints, points));
  dc.SetFont(printFont_);
  const CSize character = dc.GetTextExtent("0");
  printLeft_ = std::max((paper.width - character.cx * double(longestLine_)) / 2, 0.0);
  linesPerPage_ = std::max(1, static_cast<int>((paper.height - paper.header) / character.cy));
  const int printed = static_cast<int>(lines_.size()) - CountTitleLines();
  return {std::max(1, (printed + linesPerPage_ - 1) / linesPerPage_), fitting < SmallestPoints};
}

// Where the settings ask for one page and no font gives it, the pages stay readable.
WSResultsView::Pages WSResultsView::FitToPaper(CDC& dc) {
  const CSavedDC saved(dc);
  const double scale = LayoutDpi / dc.GetDpi();
  const Paper paper{scale * dc.GetDeviceSize().cx, scale * dc.GetDeviceSize().cy,
                    scale * GetPageHeaderHeight(dc, header_)};
  CPrintInfo page;
  OnPrepareDC(dc, &page);
  const double wanted = GetPoints(WFormatSettings::Printer);
  for (double points = wanted; GetDoc().GetSettings().format.PrintToFit && points >= SmallestPoints;
       points -= PointStep)
    if (const Pages pages = LayOutPages(dc, paper, points); pages.count == 1) return pages;
  return LayOutPages(dc, paper, wanted);
}

bool WSResultsView::OnPreparePrinting(CPrintInfo& info) {
  const WSDocument& document = GetDoc();
  header_ = MakePageHeader(document);
  if (!document.GetPathName().empty()) header_.time = GetTimeOfResults(document.GetResultPath(GetResultFile()));
  if (!document.GetSettings().company.Logo.empty() && header_.logo.IsEmpty()) TellUser(LoadText(LogoUnreadableText));
  CMeasureDC paper(GetPrintableSize(LayoutDpi), LayoutDpi);
  const Pages pages = FitToPaper(paper);
  info.lastPage = pages.count;
  if (GetDoc().GetSettings().format.PrintToFit && pages.count > 1) TellUser(LoadText(SmallestFontText));
  return !pages.tooWide || AskUser({LoadText(LineTooWideText), Severity::Question, Buttons::OkCancel}) == Answer::Ok;
}

// The user may have chosen other paper since.
void WSResultsView::OnBeginPrinting(CDC& dc, CPrintInfo& info) {
  info.lastPage = FitToPaper(dc).count;
}

void WSResultsView::OnPrint(CDC& dc, CPrintInfo& info) {
  PrintPageHeader(dc, info, header_);
  dc.SetFont(printFont_);
  DrawLines(dc, {printLeft_, dc.DPtoLP(info.drawRect.TopLeft()).y},
            CountTitleLines() + (info.currentPage - 1) * linesPerPage_, linesPerPage_);
}
