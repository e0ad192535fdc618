#include "connection/app/shell/BinderoMainFrame.h"

#include "platform/core/Errors.h"
#include "platform/core/Profile.h"
#include "platform/ui/Document.h"

namespace {

constexpr const char* Placement = "WindowPlacement";
const CRect FirstPlace(40, 40, 1360, 1040);  // room for the drawing beside the input

}  // namespace

void BinderoMainFrame::UpdateFrameTitle() {
  CMDIFrameWnd::UpdateFrameTitle();
  const CDocument* document = GetActiveDocument();
  SetWindowText(document ? programTitle_ + " - " + document->GetTitle() + "[*]" : programTitle_);
}

void BinderoMainFrame::OnCreate() {
  const auto read = [this](const char* key) { return profile_.GetInt(Placement, key, -1); };
  const CRect place(read("WinLeft"), read("WinTop"), read("WinRight"), read("WinBottom"));
  SetNormalRect(place.top > 0 && !place.IsRectEmpty() ? place : FirstPlace);
}

bool BinderoMainFrame::OnClose() {
  if (!CMDIFrameWnd::OnClose()) return false;
  const CRect place = GetNormalRect();
  const auto write = [this](const char* key, double value) {
    profile_.SetInt(Placement, key, static_cast<int>(value));
  };
  write("WinTop", place.top);
  write("WinLeft", place.left);
  write("WinBottom", place.bottom);
  write("WinRight", place.right);
  try {
    profile_.Save();
  } catch (const SuiteError&) {
    // Where the window stood is no reason to keep it open.
  }
  return true;
}
