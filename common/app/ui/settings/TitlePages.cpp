#include "common/app/ui/settings/TitlePages.h"

#include "common/text/FieldState.h"
#include "common/ui/FieldRefusal.h"
#include "common/ui/PageHeader.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "platform/ui/DC.h"
#include "platform/ui/FileDialog.h"

namespace {

constexpr int LogoPathLength = 255;

constexpr int Lines[] = {ProjectLinesForm::Line1, ProjectLinesForm::Line2, ProjectLinesForm::Line3,
                         ProjectLinesForm::Line4};

}  // namespace

WSCompanyPage::WSCompanyPage(EditedSettings edited, int form)
    : WSSettingsPage(form, SettingsPage::Company, std::move(edited), /*savesAtFirst=*/true),
      formerLogo_(settings_.company.Logo) {
  On(CompanyForm::Browse, Notify::Clicked, &WSCompanyPage::OnBrowse);
}

void WSCompanyPage::Exchange(CDataExchange& exchange) {
  WLCompanySettings& company = settings_.company;
  if (GetDlgItem(CompanyForm::Logo)) exchange.Text(CompanyForm::Logo, company.Logo, LogoPathLength);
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
  if (!logo.empty() && logo != formerLogo_ && CPicture(logo).IsEmpty()) TellUnreadableLogo(logo);
}

void WSProjectLinesPage::Exchange(CDataExchange& exchange) {
  for (size_t row = 0; row < std::size(Lines); ++row) {
    std::string& line = settings_.project.Lines[row];
    std::string typed = line;
    exchange.Text(Lines[row], typed, TitleLineLength);
    if (!exchange.saving) continue;
    if (const Refusal refusal = TakeText({.text = typed}, line))
      exchange.Fail(Lines[row], NameField(*refusal, *GetDlgItem(Lines[row])));
  }
}
