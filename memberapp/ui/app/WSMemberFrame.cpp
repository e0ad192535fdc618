#include "memberapp/ui/app/WSMemberFrame.h"

#include "memberapp/document/DocumentTexts.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/ui/app/MemberViews.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "platform/core/StringTable.h"
#include "platform/ui/Help.h"

namespace {

int HintOf(LoadPage page) {
  if (page == LoadPage::Loads) return MemberHint::ShowLoads;
  return page == LoadPage::WebHoles ? MemberHint::ShowOpenings : MemberHint::LoadsChanged;
}

}  // namespace

WSMemberFrame::WSMemberFrame(bool sideBySide) : sideBySide_(sideBySide) {
  const auto canPrint = [this](CCmdUI& ui) { ui.Enable(CanPrint()); };
  OnCommand(
      ID_FILE_PRINT, [this] { PrintView(GetPicturePane()); }, canPrint);
  OnCommand(
      ID_FILE_PRINT_PREVIEW, [this] { PreviewView(GetPicturePane()); }, canPrint);
}

bool WSMemberFrame::OnCreateClient(const CreateContext& context) {
  document_ = static_cast<WSMemberDoc*>(context.document);
  splitter_ = &CSplitterWnd::CreateStatic(*this, sideBySide_ ? 1 : 2, sideBySide_ ? 2 : 1);
  splitter_->SetView(0, 0, MakePane(MemberViewRole::Input), document_);
  splitter_->SetView(sideBySide_ ? 0 : 1, sideBySide_ ? 1 : 0, MakePane(MemberViewRole::Picture), document_);
  return true;
}

std::unique_ptr<CView> WSMemberFrame::MakePane(MemberViewRole role) const {
  std::unique_ptr<CView> view = MakeMemberView(role, document_->GetDocumentKind());
  return view ? std::move(view) : std::make_unique<CView>();
}

CView& WSMemberFrame::GetInputPane() const {
  return *splitter_->GetView(0, 0);
}
CView& WSMemberFrame::GetPicturePane() const {
  return *GetViews().back();
}
bool WSMemberFrame::IsActive() const {
  return GetMDIFrame()->MDIGetActive() == this;
}

bool WSMemberFrame::CommitInputPane() {
  auto* pane = dynamic_cast<MemberInputPane*>(&GetInputPane());
  return !pane || pane->CommitEntries();
}

bool WSMemberFrame::HasTypedLength() const {
  const auto* pane = dynamic_cast<const MemberInputPane*>(&GetInputPane());
  return pane && pane->HasTypedLength();
}

void WSMemberFrame::SwitchInputPane(bool toLoads) {
  if (std::exchange(loadViewShown_, toLoads) == toLoads) return;
  CView& view = splitter_->SetView(0, 0, MakePane(toLoads ? MemberViewRole::Loads : MemberViewRole::Input), document_);
  view.OnInitialUpdate();
  SetActiveView(&view);
  if (IsActive()) view.SetFocus();
  UpdateFrameTitle();
}

void WSMemberFrame::ReturnToInputView() {
  if (!loadViewShown_) return;
  SwitchInputPane(false);
  document_->UpdateAllViews(&GetInputPane(), sideBySide_ ? MemberHint::Redraw : MemberHint::MemberChanged);
}

void WSMemberFrame::ShowMember() {
  ActivateFrame();
  if (document_->CommitActivePane()) ReturnToInputView();
}

void WSMemberFrame::ShowLoadPage(LoadPage page) {
  ActivateFrame();
  if (!document_->CommitActivePane()) return;
  if (!loadViewShown_ && !sideBySide_ && !PlaceReinforcedOpening(document_->GetMember(), WindowPlacement::Place))
    return TellUser(LoadText(DocumentText::NoRoomForWindow));
  document_->loadViewPage = page;
  // The user can change this preference while the dialog is open, so its value is read again afterwards.
  const auto& asDialog = WSApp::Get().GetSettings().preferences.UseModalLoadView;
  if (asDialog && !loadViewShown_) {
    document_->UpdateAllViews(&GetInputPane(), HintOf(page));  // the picture behind the dialog shows the loads
    const std::string prompt = GetMDIFrame()->GetMessageText();
    RunMemberDialog(MemberDialogRole::Loads, *document_);
    SetMessageText(prompt);
    if (asDialog)
      return document_->UpdateAllViews(nullptr, sideBySide_ ? MemberHint::Redraw : MemberHint::MemberChanged);
  }
  SwitchInputPane(true);
  UpdateFrameTitle();
  document_->UpdateAllViews(nullptr, HintOf(page));
}

bool WSMemberFrame::CanPrint() const {
  const WMember& member = document_->GetMember();
  if (loadViewShown_) return document_->GetContent().GetSelectedLoad() != nullptr;
  return member.GetSpanCount() > 0 && member.GetTotalLength() > 0;
}

FrameContent WSMemberFrame::GetContent() const {
  const int view = loadViewShown_ ? TitleView::Loads : sideBySide_ ? TitleView::ColumnInput : TitleView::BeamInput;
  return {view, document_->GetDocumentKind(), document_->GetTitleMember(), static_cast<int>(document_->loadViewPage)};
}

std::string WSMemberFrame::GetJobTitle() const {
  return MakeJobTitle(document_->GetTitleWithoutExtension(), GetContent());
}

std::string WSMemberFrame::GetContentTitle(const CDocument& document) const {
  return MakeFrameTitle(document.GetTitle(), GetContent()) +
         (document_->GetPlanNotice().empty() ? "" : " - " + LoadText(DocumentText::Outdated));
}

bool WSMemberFrame::OnHelpInfo(int) {
  return ShowHelp(loadViewShown_ ? "loads" : "members");
}

// Closing this frame closes the document, and the frames with its results.
bool WSMemberFrame::OnClose() {
  return document_->SaveModified();
}

void WSMemberFrame::DestroyFrame() {
  document_->CloseResultFrames();
  CMDIChildWnd::DestroyFrame();
}
