#pragma once
// The pages for the title lines of reports: those of the company, and those of a document.
#include "common/app/ui/settings/SettingsPage.h"

inline constexpr int TitleLineLength = 36;  // characters

namespace CompanyForm {
enum : int { Form = 3, Name = 13322, Address = 13326, Phone = 13327, Fax = 13328, Logo = 13329, Browse = 13330 };
}

class WSCompanyPage : public WSSettingsPage {
 public:
  explicit WSCompanyPage(EditedSettings edited, int form = CompanyForm::Form);

 protected:
  void Exchange(CDataExchange& exchange) override;
  void OnOK() override;

 private:
  void OnBrowse();

  const std::string formerLogo_;
};

namespace ProjectLinesForm {
enum : int { Form = 4, Line1 = 13322, Line2 = 13326, Line3 = 13329, Line4 = 13330 };
}

class WSProjectLinesPage : public WSSettingsPage {
 public:
  explicit WSProjectLinesPage(EditedSettings edited, int form = ProjectLinesForm::Form)
      : WSSettingsPage(form, SettingsPage::Project, std::move(edited)) {}

 protected:
  void Exchange(CDataExchange& exchange) override;
};
