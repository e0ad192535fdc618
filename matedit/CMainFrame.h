#pragma once
#include "platform/ui/Frame.h"

class CMainFrame : public CFrameWnd {
 public:
  // Shows the toolbar and the status bar for a database that is editable, or for one that is read-only.
  void SetEditToolbar(bool editable);

  void ShowPrompt(int text);  // `text`: number of the text for the status bar; 0 clears it
  void ShowPromptText(std::string_view text) { SetMessageText(text); }
  void ShowDatabaseKind(bool standard);

 protected:
  void OnCreate() override;
  bool OnClose() override;
  void OnDropFiles(const std::vector<std::string>& paths) override;
};
