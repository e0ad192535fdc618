#include "memberapp/ui/input/WSMemberView.h"

#include <algorithm>

#include "common/edition/EditionTraits.h"
#include "common/edition/FormTemplates.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/floors/FloorControls.h"
#include "memberapp/ui/app/MembrixCommands.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "memberapp/ui/input/floors/JoistCommands.h"
#include "platform/core/Text.h"
#include "platform/ui/Controls.h"
#include "platform/ui/Help.h"

namespace {

enum StatusText : int { BeamPrompt = 266, ColumnPrompt = 267, SpanTablePrompt = 1481, WebHoleTablePrompt = 1508 };
constexpr int SpanNotTaken = 27137;

// Hides the pages of the beam form that have no fields in this edition.
void HideEmptyPages(CTabCtrl& pages) {
  constexpr int notches = 2, glulamAndPlies = 3;
  if (!EditionHas(EditionTrait::FixedConditions)) return;
  pages.ShowItem(notches, false);
  pages.ShowItem(glulamAndPlies, IsCanada());
}

}  // namespace

WSMemberView::WSMemberView(int form, int changeHint) : WLMemberInputView(form), changeHint_(changeHint) {
  for (const int line : MemberForm::ProjectLines) {
    On(line, Notify::Changed, &WSMemberView::OnProjectText);
    On(line, Notify::FocusLost, &WSMemberView::OnProjectLine);
  }
}

MemberInput WSMemberView::GetInput() {
  WSMemberDoc& document = WSMemberDoc::Of(*this);
  MemberInput input(document.GetContent(), WSApp::Get().GetSettings(), document.inputSelection);
  input.defaults = &WSApp::Get().GetDefaultMembers();
  input.isNewDocument = document.GetPathName().empty();
  return input;
}

WSSettings WSMemberView::GetSettings() const {
  return WSMemberDoc::Of(*this).GetSettings();
}

void WSMemberView::SetModified() {
  WSMemberDoc::Of(*this).ContentChanged(this, changeHint_);
}

void WSMemberView::OnInitialUpdate() {
  WSMemberDoc& document = WSMemberDoc::Of(*this);
  if (!std::exchange(bound_, true)) BindSubjects(GetInputSubjects(document.GetMember()));
  const bool untouched =
      !document.IsModified() && document.GetPathName().empty() && document.GetMember().GetLength() <= 0;
  if (untouched) Follow(MemberChange::NewMember);
  ShowMember();
  if (document.GetMember().beam) HideEmptyPages(Control<CTabCtrl>(MemberForm::Pages));
  // The user begins with the length of a span, or with the height of a column.
  if (untouched) Post([this] { Control<CEdit>(SpanForm::Length).SetFocus(); });
}

void WSMemberView::OnUpdate(CView*, int hint, CObject*) {
  if (!bound_ || hint == MemberHint::PlanChanged) return;
  switch (hint) {
    case MemberHint::SettingsChanged: Follow(MemberChange::Settings); break;
    case MemberHint::LoadsChanged: Follow(MemberChange::Loads); break;
    case MemberHint::DetailsChanged: Follow(MemberChange::Supports); break;
    case MemberHint::MemberReplaced:
    case MemberHint::Transferred: WSMemberDoc::Of(*this).inputSelection = {}; break;
    default: break;
  }
  ShowMember();
}

void WSMemberView::OnActivateView(bool activate, CView*, CView*) {
  // The prompt is shown later, since the main frame first writes a text of its own into the status bar.
  if (activate) Post([this] { ShowPrompt(); });
}

bool WSMemberView::OnHelpInfo(int control) {
  const auto& pages = Control<CTabCtrl>(MemberForm::Pages);
  const CWnd* focus = GetDlgItem(control);
  const bool onPage = focus && pages.GetWindowRect().PtInRect(focus->GetWindowRect().CenterPoint());
  const std::string page = onPage ? ReplaceAll(pages.GetItemText(pages.GetCurSel()), "&", "") : "";
  return ShowHelp(page == "Supports" || page == "Notches" || page == "Floor" ? "supports" : "members");
}

void WSMemberView::ShowPrompt() {
  if (IsActiveView()) WSApp::Get().GetMainFrame().SetMessageText(LoadText(GetStatusText()));
}

// The form has some lines for the description of the project. Their texts are remembered with every key that the user
// types: a shortcut may create another document before the entry is finished, and that document gets these texts too.
// Most editions hide these lines, but fill them with the description in the file, which only belongs to that document.
void WSMemberView::OnProjectText() {
  WSApp& app = WSApp::Get();
  if (app.IsProjectOpen() || !ShowsProjectLines(WSMemberDoc::Of(*this).GetMember())) return;
  WLProjectSettings& typed = app.typedProject.emplace();
  std::ranges::transform(MemberForm::ProjectLines, typed.Lines.begin(), [&](int line) { return GetDlgItemText(line); });
}

// Copies the project description from the form to the project and all open documents, which share it.
void WSMemberView::OnProjectLine() {
  WSApp& app = WSApp::Get();
  if (!app.IsProjectOpen()) return;
  app.GetProject().SetDescription(WSMemberDoc::Of(*this).GetContent().settings.project);
  app.ApplyProjectDescription();
}

// --- The form of beam documents ---

WSBeamView::WSBeamView() : WSMemberView(BeamFormTemplateId(), MemberHint::MemberChanged) {
  On(SpanForm::Length, Notify::Changed, &WSBeamView::OnSpanText);
  On(SpanForm::Length, Notify::Return, [this] { Enter({.control = SpanForm::Add}); });
  On(SpanForm::List, Notify::Clicked, &WSBeamView::OnSpanClicked);
  for (const auto& [button, edit] : {std::pair<int, void (*)(WSMemberDoc&)>{FloorPageForm::Details, EditFloorDetails},
                                     {ReinforcementPageForm::Edit, EditReinforcement}})
    On(button, Notify::Clicked, [this, open = edit] {
      if (CommitFields()) open(WSMemberDoc::Of(*this));
    });
}

// Passes the typed length on after every key, since it decides whether the button "Add" is enabled.
void WSBeamView::OnSpanText() {
  Enter({.control = SpanForm::Length, .text = GetDlgItemText(SpanForm::Length)});
}

// Takes over the entries of the form before a run. If a length was typed but not added as a span, asks the user whether
// to run without this span. Returns false if the run must not start.
bool WSBeamView::CommitEntries() {
  if (!CommitFields()) return false;
  if (!IsSpanUntaken(GetInput())) return true;
  if (AskUser({LoadText(SpanNotTaken), Severity::Warning, Buttons::OkCancel}) != Answer::Ok) return false;
  WSMemberDoc::Of(*this).inputSelection.spanText.reset();
  ShowMember();
  return true;
}

// After a click on a span, its length has the focus. With the arrow keys the focus stays in the list. The Delete
// key deletes the clicked span, not its text.
void WSBeamView::OnSpanClicked() {
  auto& length = Control<CEdit>(SpanForm::Length);
  length.SetFocus();
  length.OnNextDelete([this] {
    Enter({.control = SpanForm::Delete});
    if (WSMemberDoc::Of(*this).GetMember().GetSpanCount() > 0) OnSpanClicked();
  });
}

int WSBeamView::GetStatusText() {
  const MemberInput input = GetInput();
  return MakesSpanTable(input) ? SpanTablePrompt : MakesWebHoleTable(input) ? WebHoleTablePrompt : BeamPrompt;
}

// --- The form of column documents ---

WSColumnView::WSColumnView() : WSMemberView(ColumnFormTemplateId(), MemberHint::Redraw) {
  On(ColumnForm::FireDetails, Notify::Clicked,
     [] { WSApp::Get().GetMainFrame().PostCommand(MembrixCommand::ColumnDetails); });
}

bool WSColumnView::HasTypedLength() const {
  return !Trim(GetDlgItemText(ColumnForm::Height)).empty();
}

int WSColumnView::GetStatusText() {
  return ColumnPrompt;
}
