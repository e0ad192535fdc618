#pragma once
#include "platform/ui/Dialog.h"

class OXRWinApp;

// Name and version of the program, the codes that it designs to, and who helps.
class OXRAboutDlg : public CDialog {
 public:
  explicit OXRAboutDlg(OXRWinApp& app);

 protected:
  bool OnInitDialog() override;

 private:
  void Show(int control, const std::string& text);  // hides it when there is none

  OXRWinApp& app_;
};

// What the box says of the running program.
std::string GetProductLine();
std::string GetVersionLine();
std::string GetSponsorLine();
