#include "connection/app/shell/BinderoMainFrame.h"

#include "common/app/ui/WindowPlacement.h"
#include "connection/app/views/CKrovelDoc.h"

namespace {

constexpr const char* Placement = "WindowPlacement";
const CRect FirstPlace(40, 40, 1360, 1040);  // place of the main window at the first start of Bindero

}  // namespace

void BinderoMainFrame::UpdateFrameTitle() {
  CMDIFrameWnd::UpdateFrameTitle();
  const CDocument* document = GetActiveDocument();
  SetWindowText(document ? programTitle_ + " - " + document->GetTitle() + "[*]" : programTitle_);
}

void BinderoMainFrame::OnCreate() {
  SetNormalRect(ReadWindowPlacement(profile_, Placement).value_or(FirstPlace));
}

// The user may have changed a material of the connection in Tabwright meanwhile. The connection is then designed again.
void BinderoMainFrame::OnActivate(bool active) {
  auto* document = active ? static_cast<CKrovelDoc*>(GetActiveDocument()) : nullptr;
  if (document && document->GetDesign().IsDesigned() && document->GetDesign().HaveMaterialsChanged())
    document->UpdateDesign();
}

bool BinderoMainFrame::OnClose() {
  if (!CMDIFrameWnd::OnClose()) return false;
  SaveWindowPlacement(profile_, Placement, GetNormalRect());
  return true;
}
