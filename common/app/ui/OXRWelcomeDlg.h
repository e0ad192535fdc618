#pragma once
#include "platform/ui/Dialog.h"

class OXRWinApp;

// Greets the user: what the program is for, and what it is not to be relied upon for.
class OXRWelcomeDlg : public CDialog {
 public:
  explicit OXRWelcomeDlg(OXRWinApp& app);

 protected:
  bool OnInitDialog() override;

 private:
  void OnDisclaimer();
  void OnBuildingCodes();

  OXRWinApp& app_;
};

// The codes and standards behind the design, in full.
class OXRBuildingCodesDlg : public CDialog {
 public:
  OXRBuildingCodesDlg(const OXRWinApp& app, CWnd* parent);

 protected:
  bool OnInitDialog() override;

 private:
  const OXRWinApp& app_;
};

std::string GetDisclaimer();
std::string GetWelcomeCodes();  // the short statement of codes; empty for programs that do not design
