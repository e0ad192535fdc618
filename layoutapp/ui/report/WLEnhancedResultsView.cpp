#include "layoutapp/ui/report/WLEnhancedResultsView.h"

#include <algorithm>
#include <utility>

#include "common/report/RtfDocument.h"
#include "common/ui/SaveAsDialog.h"
#include "layoutapp/document/LayoutHint.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/editor/LayoutCommands.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/StringTable.h"
#include "platform/ui/App.h"
#include "platform/ui/Frame.h"

WLEnhancedResultsView::WLEnhancedResultsView() {
  OnCommand(
      LayoutCommand::ContinuousReport, [this] { SetContinuous(!IsContinuous()); },
      [this](CCmdUI& ui) { ui.SetCheck(IsContinuous()); });
  OnCommand(LayoutCommand::SaveReportAsPdf, [this] { AskAndSaveAsPdf(*this); });
  OnCommand(LayoutCommand::SaveReportAsRtf, [this] { SaveAsRtf(); });
  for (int command = LayoutCommand::FirstTarget; command <= LayoutCommand::LastTarget; ++command)
    OnCommand(
        command, [this, command] { GoTo(command - LayoutCommand::FirstTarget + 1); },
        [this](CCmdUI& ui) { ShowTarget(ui); });
}

namespace {

// Returns the title of a section for the menu. If several sections have this title, it begins with the first word
// of the heading above, as in Wind: Title.
std::string GetMenuText(const ReportDocument& report, ReportDocument::const_iterator section) {
  if (std::ranges::count(report, section->title, &DocumentSection::title) < 2) return section->title;
  for (auto heading = section; heading != report.begin();) {
    --heading;
    const auto* part = heading->blocks.empty() ? nullptr : std::get_if<ReportParagraph>(&heading->blocks.front());
    if (part && part->style == ReportParagraph::Style::Part)
      return part->text.substr(0, part->text.find(' ')) + ": " + section->title;
  }
  return section->title;
}

}  // namespace

// Hides the menu entry if the report lacks the section.
void WLEnhancedResultsView::ShowTarget(CCmdUI& ui) const {
  const int target = ui.id - LayoutCommand::FirstTarget + 1;
  const auto section = std::ranges::find(GetReport(), target, &DocumentSection::target);
  ui.Show(section != GetReport().end());
  if (section != GetReport().end()) ui.SetText(GetMenuText(GetReport(), section));
}

WLDocument& WLEnhancedResultsView::GetDoc() const {
  return WLDocument::Of(*this);
}
WFormatSettings WLEnhancedResultsView::GetFormat() const {
  return GetDoc().GetSettings().format;
}
PageHeader WLEnhancedResultsView::MakePrintHeader() const {
  PageHeader header = GetDoc().MakePageHeader(GetDoc().GetOutdatedNotice());
  if (const std::time_t time = GetDoc().GetEditor().GetResults().designTime) header.time = time;
  return header;
}

void WLEnhancedResultsView::ShowVerdict(const WLDocument& document, bool passed) {
  constexpr int Summary = 51;
  for (CView* view : document.GetViews())
    if (auto* results = dynamic_cast<WLEnhancedResultsView*>(view))
      passed ? results->ScrollToPosition({}) : results->GoTo(Summary);
}

// The report of a large building takes longer to build than most edits. So while another tab is in front, the report is
// only marked as outdated, and built when the user sees it.
void WLEnhancedResultsView::OnUpdate(CView*, int hint, CObject*) {
  const auto changed = static_cast<LayoutHint>(hint);
  isOutdated_ = true;
  isRenewed_ |=
      changed == LayoutHint::Designed || changed == LayoutHint::Generated || changed == LayoutHint::Everything;
  if (IsInFront())
    FollowBuilding();
  else
    Invalidate();
}

void WLEnhancedResultsView::OnActivateView(bool activate, CView* activated, CView* deactivated) {
  if (activate) FollowBuilding();
  ReportView::OnActivateView(activate, activated, deactivated);
}

// If there are no tabs, the report may be visible although another window is in front.
void WLEnhancedResultsView::OnDraw(CDC& dc) {
  if (isOutdated_) Post([this] { FollowBuilding(); });
  ReportView::OnDraw(dc);
}

bool WLEnhancedResultsView::OnPreparePrinting(CPrintInfo& info) {
  FollowBuilding();
  return ReportView::OnPreparePrinting(info);
}

bool WLEnhancedResultsView::IsInFront() const {
  const auto* frame = dynamic_cast<const CMDIChildWnd*>(GetParentFrame());
  return !frame || frame->GetMDIFrame()->MDIGetActive() == frame;
}

// Builds the report again only if something in it may have changed.
void WLEnhancedResultsView::FollowBuilding() {
  if (!std::exchange(isOutdated_, false) || !GetDocument()) return;
  const WLDocument& document = GetDoc();
  const LayoutView& view = document.GetView();
  ReportChoice choice{.settings = document.GetSettings(),
                      .firstLevel = view.firstLevel,
                      .lastLevel = view.lastLevel,
                      .path = document.GetPathName()};
  const LayoutEditor& editor = document.GetEditor();
  // The state of the drawing that the report describes, if there is no design.
  const int drawn = editor.GetResults().design ? 0 : editor.GetDrawingState();
  std::string notice = document.GetOutdatedNotice();
  const bool same = choice.settings == choice_.settings && choice.path == choice_.path &&
                    choice.firstLevel == choice_.firstLevel && choice.lastLevel == choice_.lastLevel &&
                    notice == notice_ && drawn == drawn_;
  if (!std::exchange(isRenewed_, false) && same) return;
  choice_ = std::move(choice);
  notice_ = std::move(notice);
  drawn_ = drawn;
  const BuildingReportInput input(document.GetContent(), document.GetEditor().GetResults(), choice_);
  ShowReport(BuildBuildingReport(input));
}

void WLEnhancedResultsView::SaveAsRtf() {
  const std::string path = AskWhereToSave(*this, "Rich text (*.rtf)", ".rtf");
  if (path.empty()) return;
  const PageHeader header = MakePrintHeader();
  constexpr double PointsInInch = 72, Dpi = 96, PointsInMm = PointsInInch / 25.4;
  const PageSheet sheet = GetPageSheet(GetMargins());
  const PageMargins& margins = sheet.margins;
  const double points = GetFormat().GetFontSize(WFormatSettings::Results, WFormatSettings::Printer);
  CMeasureDC dc(GetPrintableSize(Dpi, GetMargins()), Dpi);
  const TableColumns::WidthOf pixels = MeasureCells(dc, points);
  const RtfPaper rtf{
      .width = PointsInMm * (sheet.width - margins.left - margins.right),
      .height = PointsInMm * (sheet.height - margins.top - margins.bottom),
      .left = PointsInMm * margins.left,
      .top = PointsInMm * margins.top,
      .right = PointsInMm * margins.right,
      .bottom = PointsInMm * margins.bottom,
      .points = points,
      .widthOf = [&](CellFace face, const std::string& text) { return PointsInInch / Dpi * pixels(face, text); },
      .header = GetDoc().GetTitle() + "    " + FormatPageDate(header.time),
      .warning = header.caption};
  TellFailures([&] { SaveTextFile(path, WriteRtf(GetReport(), rtf)); });
}
