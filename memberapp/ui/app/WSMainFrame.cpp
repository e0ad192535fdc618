#include "memberapp/ui/app/WSMainFrame.h"

#include "common/app/ui/WindowPlacement.h"
#include "common/edition/CustomerOptions.h"
#include "common/edition/ProgramVersion.h"
#include "memberapp/ui/app/AppTexts.h"
#include "memberapp/ui/app/MembrixCommands.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSDocument.h"
#include "memberapp/ui/app/WSSectionsBar.h"
#include "platform/core/Errors.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr const char* Placement = "WindowPlacement";
const CSize FirstSize(1360, 900);  // room for the beam form and its picture; a smaller screen is filled

}  // namespace

WSMainFrame::WSMainFrame() {
  OnCommand(
      MembrixCommand::DataBar,
      [this] {
        dataBarWanted_ = !dataBarWanted_;
        ShowBars();
      },
      [this](CCmdUI& ui) {
        ui.Enable(GetActiveDocument() != nullptr);
        ui.SetCheck(dataBarWanted_);
      });
}

void WSMainFrame::OnCreate() {
  sectionsBar_ = static_cast<WSSectionsBar*>(&AddDialogBar(std::make_unique<WSSectionsBar>()));
  OnChildActivated(nullptr);
}

CDialogBar& WSMainFrame::SetConceptBar(std::unique_ptr<CDialogBar> bar) {
  conceptBar_ = &AddDialogBar(std::move(bar));
  ShowBars();
  return *conceptBar_;
}

void WSMainFrame::OnChildActivated(CMDIChildWnd* child) {
  CommitInput();  // reads what the user has typed, while the units of the old document still apply
  CMDIFrameWnd::OnChildActivated(child);
  ShowBars();
  WSDocument* document = WSApp::Get().GetActiveDocument();
  SetMessageText(LoadText(document ? AppText::Ready : AppText::SelectMode));
  if (document)
    document->ActivateDocument();
  else
    WSApp::Get().ApplyActiveSettings();
}

// The user may have changed the materials in Tabwright meanwhile.
void WSMainFrame::OnActivate(bool active) {
  if (active) WSApp::Get().ShowChangeOfMaterials();
}

void WSMainFrame::ShowBars() {
  const auto* document = static_cast<WSDocument*>(GetActiveDocument());
  const bool isConcept = document && document->GetDocumentKind() == DocumentKind::Concept;
  sectionsBar_->ShowWindow(dataBarWanted_ && document && !isConcept);
  if (conceptBar_) conceptBar_->ShowWindow(dataBarWanted_ && isConcept);
  SetPaneCount(isConcept ? YPane : 0);
  SetMessageLines(isConcept ? 2 : 1);  // prompts of concepts are long, and status panes take up room
}

std::string WSMainFrame::GetProgramTitle() const {
  const CustomerOptions& edition = GetEdition();
  const std::string& version = GetProgramVersion().versionText;
  std::string title = LoadText(edition.titleStringId);
  if (edition.titleWithVersion && edition.titleIsFormat)
    title = Format(title, version);
  else if (edition.titleWithVersion)
    title += " " + LoadText(IsCanada() ? AppText::Canada : AppText::USA) + " " + version;
  const ProjectFile& project = WSApp::Get().GetProject();
  return project.IsOpen() ? title + " - " + project.GetFileName() : title;
}

// --- position and size of the window ---

void WSMainFrame::ShowAsLastTime() {
  const Profile& profile = WSApp::Get().GetProfile();
  SetNormalRect(ReadWindowPlacement(profile, Placement).value_or(CRect(CPoint(40, 40), FirstSize)));
  if (profile.GetInt(Placement, "WinMaximized") > 0) SetZoomed(true);
  ActivateFrame();
}

void WSMainFrame::SavePlacement() const {
  Profile& profile = WSApp::Get().GetProfile();
  profile.SetInt(Placement, "WinMaximized", IsZoomed());
  SaveWindowPlacement(profile, Placement, IsZoomed() ? std::nullopt : std::optional(GetNormalRect()));
}

bool WSMainFrame::OnClose() {
  WSApp& app = WSApp::Get();
  if (app.IsProjectOpen() && !app.SaveProjectIfModified(false)) return false;
  if (!CMDIFrameWnd::OnClose()) return false;
  SavePlacement();
  return true;
}
