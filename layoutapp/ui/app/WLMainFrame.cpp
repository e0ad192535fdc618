#include "layoutapp/ui/app/WLMainFrame.h"

#include "common/app/ui/WindowPlacement.h"
#include "common/edition/ProgramVersion.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/editor/LevelFields.h"
#include "layoutapp/editor/NextStep.h"
#include "layoutapp/ui/app/LevelBar.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLFrames.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/ui/CommandWatch.h"

namespace {

constexpr const char* Placement = "WindowPlacement";
const CSize FirstSize(1440, 900);  // room for the plan and a form beside it; a smaller screen is filled

}  // namespace

WLMainFrame::WLMainFrame() = default;

void WLMainFrame::OnCreate() {
  levelBar_ = static_cast<LevelBar*>(&AddDialogBar(std::make_unique<LevelBar>()));
  SetPaneCount(SecondCoordinate);
  SetMessageLines(2);
  ShowState();
}

void WLMainFrame::OnChildActivated(CMDIChildWnd* child) {
  CommitInput();
  CMDIFrameWnd::OnChildActivated(child);
  if (const auto* frame = dynamic_cast<WLFrame*>(child))
    static_cast<WLDocument*>(GetActiveDocument())->TabActivated(frame->GetTab());
  ShowCoordinates({}, {});
  ShowState();
  // If the last frame is closed, the building closes a moment later: then the state changes once more.
  if (!child) Post([this] { ShowState(); });
}

void WLMainFrame::ShowState() {
  const WLDocument* document = WLApp::Get().GetDocument();
  levelBar_->Show(document);
  levelBar_->ShowWindow(document != nullptr);
  SetMessageText(document ? GetNextStep(document->GetEditor(), document->GetView()) : LoadText(LayoutText::NoBuilding));
  const int levels = document ? document->GetContent().structure.GetLevelCount() : 0;
  SetPaneText(LevelPane, levels ? DescribeShownLevel(document->GetContent()) : "", 14);
  CommandsChanged();
}

void WLMainFrame::ShowCoordinates(const std::string& first, const std::string& second) {
  constexpr int PaneWidth = 14;
  SetPaneText(FirstCoordinate, first, PaneWidth);
  SetPaneText(SecondCoordinate, second, PaneWidth);
}

std::string WLMainFrame::GetProgramTitle() const {
  return LoadText(WLApp::Get().GetMainMenuId()) + (IsCanada() ? " Canada " : " USA ") + GetProgramVersion().versionText;
}

// --- position and size of the window ---

void WLMainFrame::ShowAsLastTime() {
  const Profile& profile = WLApp::Get().GetProfile();
  SetNormalRect(ReadWindowPlacement(profile, Placement).value_or(CRect(CPoint(40, 40), FirstSize)));
  if (profile.GetInt(Placement, "WinMaximized") > 0) SetZoomed(true);
  ActivateFrame();
}

// The user may have changed the materials in Tabwright meanwhile.
void WLMainFrame::OnActivate(bool active) {
  if (WLDocument* document = active ? WLApp::Get().GetDocument() : nullptr) document->UpdateNotices();
}

bool WLMainFrame::OnClose() {
  if (!CMDIFrameWnd::OnClose()) return false;
  LayoutWorkspace& workspace = WLApp::Get().GetWorkspace();
  const auto saveWalls = [] {
    return AskUser({LoadText(LayoutText::SaveChangedStandardWalls), Severity::Warning, Buttons::YesNo}) == Answer::Yes;
  };
  if (workspace.standardWallsChanged && saveWalls()) TellFailures([&] { workspace.SaveStandardWalls(); });
  Profile& profile = WLApp::Get().GetProfile();
  profile.SetInt(Placement, "WinMaximized", IsZoomed());
  SaveWindowPlacement(profile, Placement, IsZoomed() ? std::nullopt : std::optional(GetNormalRect()));
  return true;
}
