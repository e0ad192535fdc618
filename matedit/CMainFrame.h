#pragma once
#include "platform/ui/Frame.h"

class CMainFrame : public CFrameWnd {
 public:
  // Toolbar and status bar for a database that may be changed, or only looked at.
  void SetEditToolbar(bool editable);

  void ShowPrompt(int text);  // 0: none
  void ShowPromptText(std::string_view text) { SetMessageText(text); }
  void ShowDatabaseKind(bool standard);

 protected:
  void OnCreate() override;
  bool OnClose() override;
  void OnDropFiles(const std::vector<std::string>& paths) override;
};
