#pragma once
#include "platform/ui/Dialog.h"

class OXRWinApp;

namespace WelcomeForm {
enum : int {
  Form = 502,
  Icon = 600,
  Disclaimer = 603,
  BuildingCodes = 604,
  Note = 608,
  Organisation = 612,
  Address = 613,
  NoteHeading = 617,
  Closing = 623,
  Codes = 626,
  Offices = 1001,
  OntarioOffice = 1002,
  QuebecOffice = 1003
};
}
namespace BuildingCodesForm {
enum : int { Form = 9078, Text = 1793 };
}

// The welcome box: what the program is for, and its disclaimer.
class OXRWelcomeDlg : public CDialog {
 public:
  explicit OXRWelcomeDlg(OXRWinApp& app);

 protected:
  bool OnInitDialog() override;

 private:
  void ShowAddress();
  void OnOffice(int radio);
  void OnDisclaimer();
  void OnBuildingCodes();

  OXRWinApp& app_;
};

// Shows the complete list of codes and standards that the design is based on.
class OXRBuildingCodesDlg : public CDialog {
 public:
  OXRBuildingCodesDlg(const OXRWinApp& app, CWnd* parent);

 protected:
  bool OnInitDialog() override;

 private:
  const OXRWinApp& app_;
};

std::string GetDisclaimer();
std::string GetWelcomeCodes();  // the codes that the welcome box names; empty for programs that design nothing
