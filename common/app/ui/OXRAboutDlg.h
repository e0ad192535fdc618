#pragma once
#include "platform/ui/Dialog.h"

class OXRWinApp;

namespace AboutForm {
enum : int {
  Form = 503,
  Icon = 600,
  Sales = 1004,
  FileVersion = 1005,
  Link = 1014,
  Product = 14001,
  Version = 14002,
  SupportTitle = 14003,
  SupportPhone = 14004,
  SupportMail = 14005,
  Sponsor = 14007,
  Copyright = 14008,
  SalesTitle = 14010,
  SalesPhone = 14011,
  SalesMail = 14012,
  Conformance = 14013,
  CustomVersion = 14014,
  SecondSponsor = 14015
};
}

// The about box: name and version of the program, the codes that it follows, and contacts for help.
class OXRAboutDlg : public CDialog {
 public:
  explicit OXRAboutDlg(OXRWinApp& app);

 protected:
  bool OnInitDialog() override;

 private:
  void Show(int control, const std::string& text);  // an empty text hides the control
  void ShowContacts();

  OXRWinApp& app_;
};

// Return the lines that the about box shows for the running program.
std::string GetProductLine();
std::string GetVersionLine();
std::string GetSponsorLine();
