#include "memberapp/ui/settings/TextPages.h"

#include "platform/core/AskUser.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/DC.h"
#include "platform/ui/FileDialog.h"

namespace {

constexpr int LogoPathLength = 255;
constexpr int LogoUnreadableText = 1243;

}  // namespace

WSCompanyPage::WSCompanyPage(SettingsDraft& draft)
    : WSSettingsPage(CompanyForm::Form, SettingsPage::Company, draft, /*savesAtFirst=*/true),
      formerLogo_(settings_.company.Logo) {
  On(CompanyForm::Browse, Notify::Clicked, &WSCompanyPage::OnBrowse);
}

void WSCompanyPage::Exchange(CDataExchange& exchange) {
  WLCompanySettings& company = settings_.company;
  exchange.Text(CompanyForm::Logo, company.Logo, LogoPathLength);
  exchange.Text(CompanyForm::Name, company.Name, TitleLineLength);
  exchange.Text(CompanyForm::Address, company.Address, TitleLineLength);
  exchange.Text(CompanyForm::Phone, company.Phone, TitleLineLength);
  exchange.Text(CompanyForm::Fax, company.Fax, TitleLineLength);
}

void WSCompanyPage::OnBrowse() {
  FileChoice choice{.folder = GetFolder(GetDlgItemText(CompanyForm::Logo)),
                    .filters = {"Image Files (*.bmp *.png *.jpg *.jpeg *.gif *.tiff)", "All files (*)"}};
  if (const std::string path = ChooseFileToOpen(choice, this); !path.empty()) SetDlgItemText(CompanyForm::Logo, path);
}

void WSCompanyPage::OnOK() {
  WSSettingsPage::OnOK();
  const std::string& logo = settings_.company.Logo;
  if (!logo.empty() && logo != formerLogo_ && CPicture(logo).IsEmpty()) TellUser(LoadText(LogoUnreadableText));
}

void WSNotePage::Exchange(CDataExchange& exchange) {
  int row = 0;
  for (WLDesignNoteSettings::Note& note : settings_.notes.Notes) {
    exchange.Check(NoteForm::FirstSwitch + row, note.active);
    exchange.Text(NoteForm::FirstNote + row++, note.text);
  }
}
