#include "memberapp/ui/diagrams/WSOutputDiagramView.h"

#include "common/base/SetRevert.h"
#include "common/ui/ChoiceControls.h"
#include "memberapp/ui/app/DocumentPages.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "memberapp/ui/app/WSTextFrame.h"
#include "memberapp/ui/diagrams/DiagramTexts.h"
#include "memberapp/ui/diagrams/PictureStyle.h"

WSOutputDiagramBar::WSOutputDiagramBar() : CDialogBar(DiagramBarForm::Form) {
  OnCommand(DiagramBarForm::View, &WSOutputDiagramBar::ShowPopupMenu);
  for (const int list : {DiagramBarForm::Combinations, DiagramBarForm::Deflections})
    On(list, Notify::Selected, [this, list] { SendCommand(list); });
}

void WSOutputDiagramBar::ShowPopupMenu() {
  const CRect button = GetDlgItem(DiagramBarForm::View)->GetWindowRect();
  GetParentFrame()->TrackPopupMenu(DiagramBarForm::ViewMenu, {button.left, button.bottom});
}

void WSOutputDiagramBar::FillLoadCombinations(const std::vector<std::string>& entries, int selection) {
  ChoiceList list;
  list.texts = entries;
  list.selected = selection >= 0 && selection < std::ssize(entries) ? selection : 0;
  SetChoices(Control<CComboBox>(DiagramBarForm::Combinations), list);
}

void WSOutputDiagramBar::FillDeflectionList(DeflectionCurve selection) {
  ChoiceList list;
  list.texts = {LoadText(DiagramText::Total), LoadText(DiagramText::Live)};
  if (IsCanada()) list.texts.push_back(LoadText(DiagramText::Permanent));
  list.selected = static_cast<int>(selection);
  SetChoices(Control<CComboBox>(DiagramBarForm::Deflections), list);
}

int WSOutputDiagramBar::GetLoadCombination() {
  return std::max(Control<CComboBox>(DiagramBarForm::Combinations).GetCurSel(), 0);
}

DeflectionCurve WSOutputDiagramBar::GetDeflectionKind() {
  return static_cast<DeflectionCurve>(std::max(Control<CComboBox>(DiagramBarForm::Deflections).GetCurSel(), 0));
}

WSOutputDiagramView::WSOutputDiagramView() {
  AddDiagramCommands();
  OnCommand(DiagramBarForm::Combinations, &WSOutputDiagramView::OnBarChanged);
  OnCommand(DiagramBarForm::Deflections, &WSOutputDiagramView::OnBarChanged);
  OnCommand(DiagramBarForm::PrintAll, [this] { PrintAllCombinations([this] { return PrintView(*this, true); }); });
}

void WSOutputDiagramView::AddDiagramCommands() {
  for (int command = DiagramCommand::Reaction; command <= DiagramCommand::LoadEnvelope; ++command) {
    const auto kind = static_cast<DiagramKind>(command - DiagramCommand::Reaction);
    OnCommand(
        command, [this, kind] { choice_.Toggle(kind), Invalidate(); },
        [this, kind](CCmdUI& ui) { ui.Enable(choice_.IsOffered(kind)), ui.SetCheck(choice_.IsShown(kind)); });
  }
  OnCommand(
      DiagramCommand::ShowAll, [this] { choice_.ShowAll(), Invalidate(); },
      [this](CCmdUI& ui) { ui.Enable(!choice_.ShowsOnlyOne()); });
  OnCommand(
      DiagramCommand::ShowOnlyOne, [this] { choice_.ToggleOnlyOne(), Invalidate(); },
      [this](CCmdUI& ui) { ui.SetCheck(choice_.ShowsOnlyOne()); });
}

WSOutputDiagramBar* WSOutputDiagramView::GetBar() const {
  const auto* frame = dynamic_cast<WSTextFrame*>(GetParentFrame());
  return frame ? dynamic_cast<WSOutputDiagramBar*>(frame->GetBar()) : nullptr;
}

std::optional<DiagramSource> WSOutputDiagramView::GetSource() const {
  const WSMemberDoc& document = GetMemberDocument();
  const RunResults& results = document.GetResults();
  if (!results.diagrams) return {};
  // The member as it was designed, in the present units and fonts.
  DiagramSource source{results.member ? *results.member : document.GetMember(), results.settings, *results.diagrams,
                       results.member != nullptr, document.conceptMember.empty()};
  source.settings.format = document.GetSettings().format;
  return source;
}

std::vector<std::string> WSOutputDiagramView::ListCombinations() const {
  const auto source = GetSource();
  return source ? ListLoadCombinations(*source) : std::vector{LoadText(DiagramText::CriticalResults)};
}

Sketch WSOutputDiagramView::LayOut(CDC& dc, const CRect& area) const {
  return LayOut(dc, area, choice_);
}

Sketch WSOutputDiagramView::LayOut(CDC& dc, const CRect& area, const DiagramChoice& choice) const {
  const auto source = GetSource();
  if (source) return LayOutResultDiagrams(dc, area, *source, choice);
  Sketch sketch(dc, area, GetPicturePoints(dc, GetMemberDocument().GetSettings()));
  const SketchBox page = sketch.GetPage();
  sketch.PlaceLabel(
      {page.Width() / 2, page.top / 2},
      "There are no diagrams, because the last run produced a table, found no section or was not completed.",
      {LabelSide::Centre});
  return sketch;
}

void WSOutputDiagramView::OnInitialUpdate() {
  FillBar();
}

void WSOutputDiagramView::OnUpdate(CView*, int hint, CObject*) {
  if (hint == MemberHint::Designed) FillBar();
  Invalidate();  // the view shows whether the results are still valid
  GetParentFrame()->UpdateFrameTitle();
}

void WSOutputDiagramView::OnActivateView(bool activate, CView*, CView*) {
  if (!activate) return;
  Post([this] {  // done later, since the main frame first writes a text of its own into the status bar
    WSMainFrame& main = WSApp::Get().GetMainFrame();
    if (main.MDIGetActive() == GetParentFrame()) main.SetMessageText(LoadText(DiagramText::Status));
  });
}

void WSOutputDiagramView::FillBar() {
  WSOutputDiagramBar* bar = GetBar();
  if (!bar) return;
  const auto source = GetSource();
  choice_.ShowKnownDeflection(source && IsOnlyLiveDeflectionKnown(*source));
  bar->FillLoadCombinations(ListCombinations(), choice_.GetCombination());
  bar->FillDeflectionList(choice_.deflectionCurve);
  OnBarChanged();
}

void WSOutputDiagramView::OnBarChanged() {
  if (const int combination = GetBar()->GetLoadCombination(); combination != choice_.GetCombination())
    choice_.SelectCombination(combination);
  choice_.deflectionCurve = GetBar()->GetDeflectionKind();
  Invalidate();
}

bool WSOutputDiagramView::PrintAllCombinations(const std::function<bool()>& job) {
  const SetRevert all(printsAll_, true);
  return job();
}

std::string WSOutputDiagramView::GetNotice() const {
  return GetMemberDocument().GetOutdatedNotice();
}

bool WSOutputDiagramView::OnPreparePrinting(CPrintInfo& info) {
  info.lastPage = printsAll_ ? static_cast<int>(ListCombinations().size()) : 1;
  const WSMemberDoc& document = GetMemberDocument();
  timeOfResults_ =
      GetTimeOfResults(document.GetPathName().empty() ? "" : document.GetResultPath(ResultFile::DiagramData));
  return true;
}

void WSOutputDiagramView::OnPrint(CDC& dc, CPrintInfo& info) {
  DiagramChoice choice = choice_;
  if (printsAll_) choice.SelectCombination(info.currentPage - 1);
  PageHeader header = MakePageHeader(GetMemberDocument());
  header.time = timeOfResults_;
  header.notice = GetNotice();
  const std::string which = choice.GetCombination() == 0 ? "" : LoadText(DiagramText::Combination);
  header.caption = which + ListCombinations().at(choice.GetCombination());
  LayOut(dc, BeginPage(dc, info, header), choice).Paint(dc);
}
