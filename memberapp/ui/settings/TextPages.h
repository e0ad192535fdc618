#pragma once
// The pages with the user's own texts for reports.
#include "memberapp/ui/settings/SettingsPage.h"

inline constexpr int TitleLineLength = 36;  // characters, of company and project

namespace CompanyForm {
enum : int { Form = 3, Name = 13322, Address = 13326, Phone = 13327, Fax = 13328, Logo = 13329, Browse = 13330 };
}

class WSCompanyPage : public WSSettingsPage {
 public:
  explicit WSCompanyPage(SettingsDraft& draft);

 protected:
  void Exchange(CDataExchange& exchange) override;
  void OnOK() override;

 private:
  void OnBrowse();

  const std::string formerLogo_;
};

namespace NoteForm {
enum : int { Form = 171, FirstNote = 1214, FirstSwitch = 1222 };  // eight of each
}

class WSNotePage : public WSSettingsPage {
 public:
  explicit WSNotePage(SettingsDraft& draft) : WSSettingsPage(NoteForm::Form, SettingsPage::Notes, draft) {}

 protected:
  void Exchange(CDataExchange& exchange) override;
  void Reset() override { settings_.notes = {}; }
};
