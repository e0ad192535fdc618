#include "memberapp/ui/loads/WSLoadView.h"

#include <algorithm>

#include "analysis/Importance.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "memberapp/ui/app/WSMemberFrame.h"
#include "memberapp/ui/loads/WSRepeatingLoadsDlg.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/Controls.h"

namespace {

struct LoadForms {
  int beam, column, beamDialog, columnDialog;
};
LoadForms GetForms() {
  return IsCanada() ? LoadForms{105, 1423, 9073, 9076} : LoadForms{9068, 104, 9074, 9075};
}

bool Confirm(std::string question) {
  return AskUser({std::move(question), Severity::Question, Buttons::OkCancel}) == Answer::Ok;
}

WSDocument* FindConcept() {
  const std::vector<WSDocument*> concepts = WSApp::Get().GetDocuments(DocumentKind::Concept);
  return concepts.empty() ? nullptr : concepts.front();
}

}  // namespace

template <class Host>
WSLoadViewCommon<Host>::WSLoadViewCommon(int form) : Host(form) {
  for (const LoadSubject* subject : GetLoadSubjects())
    fields_.Add({.describe = [this, subject] { return subject->describe(GetInput()); },
                 .apply = [this, subject](const FieldEntry& entry) { return Apply(*subject, entry); }});
  fields_.Add({.describe = [] {
    return FieldStates{ShowControl(LoadOptionForm::ApplyToConcept).EnabledIf(FindConcept() != nullptr)};
  }});
  for (const int button : {LoadForm::Add, LoadForm::Modify, LoadForm::Delete, LoadForm::DeleteAll})
    this->On(button, Notify::Clicked, [this, button] { Press(button); });
  this->On(LoadForm::Repeat, Notify::Clicked, &WSLoadViewCommon::OnRepeatingPointLoad);
  this->On(LoadOptionForm::SaveLoads, Notify::Clicked, &WSLoadViewCommon::OnSaveDefaultLoads);
  this->On(LoadOptionForm::SaveOptions, Notify::Clicked, &WSLoadViewCommon::OnSaveDefaultOptions);
  this->On(LoadOptionForm::ResetOptions, Notify::Clicked, &WSLoadViewCommon::OnResetOriginalOptions);
  this->On(LoadOptionForm::ApplyToConcept, Notify::Clicked, &WSLoadViewCommon::OnApplyToConcept);
}

template <class Host>
LoadInput WSLoadViewCommon<Host>::GetInput() {
  WSMemberDoc& document = GetMemberDoc();
  MemberInput member(document.GetContent(), WSApp::Get().GetSettings(), document.inputSelection);
  member.defaults = &WSApp::Get().GetDefaultMembers();
  return {member, document.loadViewPage, document.loadSelection, draft_};
}

template <class Host>
void WSLoadViewCommon<Host>::FillControls() {
  settings_ = GetMemberDoc().GetSettings();
  const AppliedSettings applied(settings_);
  LoadInput input = GetInput();
  OpenLoadPage(input);
  WSApp::Get().GetMainFrame().SetMessageText(LoadText(LoadInputText::Prompt));
  Show();
  Conclude(input);
  const int first = input.page == LoadPage::PointsOfInterest ? LoadForm::FirstLocation : LoadForm::Name;
  this->Post([this, first] { GoTo(first); });
}

template <class Host>
void WSLoadViewCommon<Host>::Refresh() {
  const AppliedSettings applied(GetMemberDoc().GetSettings());
  LoadInput input = GetInput();
  SyncSelection(input);
  Show();
}

// Adapts the member, its loads and this form to new settings. An entry that was typed but not added yet
// stays, and is converted to the new units.
template <class Host>
void WSLoadViewCommon<Host>::FollowSettings() {
  const WSSettings settings = GetMemberDoc().GetSettings(), former = std::exchange(settings_, settings);
  const AppliedSettings applied(settings);
  LoadInput input = GetInput();
  input.Changed(MemberChange::Settings);
  FollowChanges(input);
  const std::optional<LoadEntry> typed = draft_.IsUntaken() ? std::optional(draft_.entry) : std::nullopt;
  SyncSelection(input);
  if (typed) draft_.entry = ConvertEntry(input.GetMember(), *typed, former, settings);
  Show();
  if (!input.notices.empty()) TellUser(input.GetMessage(), Severity::Information);
}

template <class Host>
void WSLoadViewCommon<Host>::Show() {
  if (std::vector<std::string> titles = GetLoadColumns(GetInput()); titles != columns_) {
    std::vector<ListColumn> columns;
    for (const std::string& title : titles) columns.push_back({title});
    this->template Control<CListCtrl>(LoadForm::List).SetColumns(columns);
    columns_ = std::move(titles);
  }
  fields_.Show();
}

// Copies the importance category from the member to the open concept document, if there is one. The category applies to
// the whole building. Tells the user if it has changed there, since the member may belong to another building.
template <class Host>
void WSLoadViewCommon<Host>::ShareImportance(LoadInput& input) {
  WSDocument* plan = FindConcept();
  if (!plan) return;
  WSSavedSettings settings = plan->GetDocumentSettings();
  const ImportanceCategory category = input.GetMember().data.importanceCategory,
                           former = static_cast<ImportanceCategory>(settings.analysis.ImportanceFactor);
  if (category == former) return;
  settings.analysis.ImportanceFactor = static_cast<int>(category);
  plan->TakeSettings(settings);
  input.Tell(FormatNumbered(LoadText(LoadInputText::BuildingImportance), plan->GetTitle(), GetImportanceName(former),
                            GetImportanceName(category)));
}

template <class Host>
Refusal WSLoadViewCommon<Host>::Apply(const LoadSubject& subject, const FieldEntry& entry) {
  LoadInput input = GetInput();
  const Refusal refusal = subject.apply(input, entry);
  nextControl_ = input.nextControl;
  if (!refusal && entry.control == LoadOptionForm::Importance) ShareImportance(input);
  if (!refusal && &subject != &LoadEntryRow) Conclude(input);
  return refusal;
}

// Updates the other views. The picture shows which load is selected, so it is updated for that too.
template <class Host>
void WSLoadViewCommon<Host>::Conclude(const LoadInput& input) {
  if (input.modified)
    GetMemberDoc().ContentChanged(GetSender(), MemberHint::LoadsChanged);
  else
    GetMemberDoc().UpdateAllViews(GetSender(), MemberHint::ShowLoads);
  if (input.notices.empty()) return;
  Show();
  TellUser(input.GetMessage(), Severity::Information);
}

template <class Host>
void WSLoadViewCommon<Host>::Press(int button) {
  if (!fields_.Commit() || !this->template Control<CWnd>(button).IsWindowEnabled()) return;
  fields_.Enter({.control = button});
  GoTo(nextControl_);
}

template <class Host>
void WSLoadViewCommon<Host>::GoTo(int control) {
  if (CWnd* next = this->GetDlgItem(control)) next->SetFocus();
}

template <class Host>
void WSLoadViewCommon<Host>::OnEnterKey() {
  const CWnd* focus = this->GetFocus();
  if (focus && std::ranges::count(EntryRow, focus->GetDlgCtrlID()) > 0)
    Press(draft_.entry.concentrated ? LoadForm::Modify : LoadForm::Add);
}

// Takes over the entries of the form before a run. Returns false if the run must not start.
template <class Host>
bool WSLoadViewCommon<Host>::CommitAll() {
  return fields_.Commit() && MayLeaveOutEntry();
}

// If a load was typed but not added to the member, asks the user whether to go on without this load.
template <class Host>
bool WSLoadViewCommon<Host>::MayLeaveOutEntry() {
  if (!draft_.IsUntaken()) return true;
  if (AskUser({LoadText(LoadInputText::EntryNotTaken), Severity::Warning, Buttons::OkCancel}) != Answer::Ok)
    return false;
  Refresh();
  return true;
}

template <class Host>
void WSLoadViewCommon<Host>::OnRepeatingPointLoad() {
  if (!fields_.Commit()) return;
  LoadInput input = GetInput();
  if (WSRepeatingLoadsDlg(input, this).DoModal() != IDOK) return;
  Show();
  Conclude(input);
}

// --- Default values of loads and load options ---

template <class Host>
void WSLoadViewCommon<Host>::OnSaveDefaultLoads() {
  if (!CommitAll()) return;
  const MemberContent& content = GetMemberDoc().GetContent();
  MemberWorkspace& workspace = WSApp::Get().GetWorkspace();
  workspace.LoadDefaultMembers();
  if (!workspace.defaultMembers.TakeDefaultLoads(content.GetMember()))
    return TellUser(LoadText(LoadInputText::DefaultsTooLarge));
  workspace.SaveDefaultMembers();
  if (content.GetMember().HasLoadOfType(WMemberLoadType::Snow))
    TellOfOtherSnow(content.settings.gravity.ASCEEdition, workspace.settings.gravity.ASCEEdition,
                    DocumentText::DefaultSnowOfOtherEdition);
}

template <class Host>
bool WSLoadViewCommon<Host>::ConfirmOptions(int question) {
  const bool keepsEccentricity = question == LoadInputText::ResetOptions;
  const char* own = !GetMemberDoc().GetMember().IsColumnLike()
                        ? "-   Load Entry group\n     (only Add concentrated live load and Enter point load as UDL)\n"
                    : keepsEccentricity ? "-   Load face and auto-eccentricity\n"
                                        : "-   Load face\n";
  return fields_.Commit() && Confirm(Format(LoadText(question), own, IsUSA() ? "-   .42W for C&C loads\n" : ""));
}

template <class Host>
void WSLoadViewCommon<Host>::OnSaveDefaultOptions() {
  if (!ConfirmOptions(LoadInputText::SaveOptions)) return;
  const MemberContent& content = GetMemberDoc().GetContent();
  const WMember& member = content.GetMember();
  MemberWorkspace& workspace = WSApp::Get().GetWorkspace();
  if (member.IsMaterialOptionOn(content.settings.gravity)) workspace.SavePercentLive(member.data.creepShare);
  workspace.SaveAsDefault([&](WSSettings& defaults) { CopyDefaultLoadOptions(content, defaults); });
}

template <class Host>
void WSLoadViewCommon<Host>::OnResetOriginalOptions() {
  if (!ConfirmOptions(LoadInputText::ResetOptions)) return;
  LoadInput input = GetInput();
  ResetOriginalOptions(input);
  Show();
  Conclude(input);
}

template <class Host>
void WSLoadViewCommon<Host>::OnApplyToConcept() {
  WSDocument* target = FindConcept();
  if (!target || !fields_.Commit()) return;
  WSSavedSettings settings = target->GetDocumentSettings();
  const MemberContent& content = GetMemberDoc().GetContent();
  if (!Confirm(AskForOptionsOfConcept(content, settings))) return;
  CopyLoadOptionsToConcept(content, settings);
  target->TakeSettings(settings);
}

template class WSLoadViewCommon<CFormView>;
template class WSLoadViewCommon<CDialog>;

// --- the load input as a view in the window of a member document ---

WSBeamLoadView::WSBeamLoadView() : WSBeamLoadView(GetForms().beam) {}

WSBeamLoadView::WSBeamLoadView(int form) : WSLoadViewCommon(form) {
  for (const int control : EntryRow) On(control, Notify::Return, [this] { OnEnterKey(); });
}

WSColumnLoadView::WSColumnLoadView() : WSBeamLoadView(GetForms().column) {}

WSMemberDoc& WSBeamLoadView::GetMemberDoc() {
  return WSMemberDoc::Of(*this);
}

void WSBeamLoadView::OnInitialUpdate() {
  page_ = GetMemberDoc().loadViewPage;
  FillControls();
}

void WSBeamLoadView::OnUpdate(CView*, int hint, CObject*) {
  if (!page_ || hint == MemberHint::PlanChanged) return;
  if (page_ != GetMemberDoc().loadViewPage) return OnInitialUpdate();
  if (hint == MemberHint::SettingsChanged)
    FollowSettings();
  else if (hint != MemberHint::Redraw)
    Refresh();
}

void WSBeamLoadView::OnActivateView(bool activate, CView*, CView*) {
  if (!activate || !page_) return;
  WSApp::Get().GetMainFrame().SetMessageText(LoadText(LoadInputText::Prompt));
  Control<CWnd>(LoadOptionForm::ApplyToConcept).EnableWindow(FindConcept() != nullptr);
}

// --- the load input as a dialog ---

WSLoadViewModal::WSLoadViewModal(WSMemberDoc& document)
    : WSLoadViewCommon(document.GetMember().IsColumnLike() ? GetForms().columnDialog : GetForms().beamDialog),
      document_(document) {
  On(LoadForm::Dock, Notify::Clicked, &WSLoadViewModal::OnDock);
}

bool WSLoadViewModal::OnInitDialog() {
  if (const LoadPage page = document_.loadViewPage; page != LoadPage::Loads)
    SetWindowText(LoadText(page == LoadPage::WebHoles ? LoadInputText::OpeningsTitle : LoadInputText::PointsTitle));
  FillControls();
  return false;
}

// The Enter key presses "Exit" from every control, but it is meant only if that button has the focus.
void WSLoadViewModal::OnOK() {
  if (const CWnd* focus = GetFocus(); focus && focus->GetDlgCtrlID() != IDOK) return OnEnterKey();
  if (CommitAll()) EndDialog(IDOK);
}

// Escape and the close box take back no changes, since each entry changes the member at once. They drop a text that was
// just typed in an option. If it was typed for a load, the user is asked, as this load may wait for Add or Modify.
void WSLoadViewModal::OnCancel() {
  const CWnd* focus = GetFocus();
  if (focus && std::ranges::count(EntryRow, focus->GetDlgCtrlID()) > 0 && !CommitInput()) return;
  if (MayLeaveOutEntry()) EndDialog(IDCANCEL);
}

void WSLoadViewModal::OnDock() {
  if (!CommitAll()) return;
  WSApp::Get().GetSettings().preferences.UseModalLoadView = false;
  EndDialog(IDCANCEL);
}
