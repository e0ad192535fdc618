#include "matedit/CMainFrame.h"

#include <array>

#include "matedit/CTabwrightApp.h"
#include "matedit/CTabwrightView.h"
#include "platform/core/Errors.h"
#include "platform/core/StringTable.h"

namespace {

constexpr const char* section = "Tabwright";
constexpr std::array placeKeys{"WinTop", "WinLeft", "WinBottom", "WinRight"};
constexpr int paneWidth = 12;

}  // namespace

void CMainFrame::OnCreate() {
  const Profile& profile = CTabwrightApp::Get().GetProfile();
  std::array<int, 4> place{};
  for (size_t i = 0; i < place.size(); ++i) place[i] = profile.GetInt(section, placeKeys[i]);
  const auto [top, left, bottom, right] = place;
  if (top != 0 && bottom > top && right > left) SetNormalRect(CRect(left, top, right, bottom));
  SetPaneCount(1);
  SetPaneText(1, "", paneWidth);
  ShowPrompt(148);
}

bool CMainFrame::OnClose() {
  if (!CFrameWnd::OnClose()) return false;
  if (IsIconic()) SetIconic(false);
  const CRect place = GetNormalRect();
  const std::array<double, 4> values{place.top, place.left, place.bottom, place.right};
  Profile& profile = CTabwrightApp::Get().GetProfile();
  for (size_t i = 0; i < values.size(); ++i) profile.SetInt(section, placeKeys[i], static_cast<int>(values[i]));
  try {
    profile.Save();
  } catch (const SuiteError&) {
    // The window closes even if its position can't be saved.
  }
  return true;
}

void CMainFrame::OnDropFiles(const std::vector<std::string>& paths) {
  if (!paths.empty()) static_cast<CTabwrightView&>(*GetActiveView()).OpenFile(paths.front());
}

void CMainFrame::SetEditToolbar(bool editable) {
  SetToolbar(editable ? 2 : 106);
  SetPaneText(1, editable ? "" : LoadText(259));
}

void CMainFrame::ShowPrompt(int text) {
  ShowPromptText(text ? LoadText(text) : std::string());
}

void CMainFrame::ShowDatabaseKind(bool standard) {
  SetPaneText(1, LoadText(standard ? 181 : 182));
}
