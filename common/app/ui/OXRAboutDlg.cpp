#include "common/app/ui/OXRAboutDlg.h"

#include "common/app/ui/CodesInForce.h"
#include "common/app/ui/OXRWinApp.h"
#include "common/edition/EditionTable.h"
#include "common/edition/EditionTraits.h"
#include "common/edition/ProgramVersion.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/Controls.h"

namespace {

namespace AboutText {
enum : int {
  Program = 2,
  NoVersion = 11001,
  Version = 11004,
  Copyright = 11006,
  For = 11008,
  ForUS = 11009,
  ForCanada = 11010,
  About = 11031,
  FendralSales = 11271,
  ForPernholm = 11299,
  Internal = 11332,
  Expanded = 11333,
  FileVersion = 11348,
  ModifiedForPemrose = 11388,
  Sales = 64123
};
}

bool IsOwnEdition() {
  return EditionHas(EditionTrait::MakersOwn);
}

}  // namespace

std::string GetProductLine() {
  const ProgramVersion& version = GetProgramVersion();
  const std::string name = version.fileDescription.empty() ? LoadText(AboutText::Program) : version.fileDescription;
  const std::string& company = GetEdition().companyText;
  if (!IsOwnEdition() && !company.empty() && !EditionHas(EditionTrait::CompanyTextIsName))
    return company + " " + version.productName;
  if (!IsOwnEdition())
    return name + " " + LoadText(AboutText::For) + " " + GetEditionRow(GetEdition().edition).displayName;
  const size_t bracket = version.fileVersion.find('(');
  return Trim(name + " " + (bracket == std::string::npos ? "" : version.fileVersion.substr(0, bracket)));
}

std::string GetVersionLine() {
  const std::string& version = GetProgramVersion().versionText;
  if (version.empty()) return LoadText(AboutText::NoVersion);
  std::string line = LoadText(AboutText::Version) + version;
  if (ToUpper(version).find("BETA") != std::string::npos) return line;
  if (IsInternalRelease()) line += " " + LoadText(AboutText::Internal);
  if (IsExpandedRelease()) line += " " + LoadText(AboutText::Expanded);
  return line;
}

std::string GetSponsorLine() {
  if (GetEdition().edition == OXRCustomer::AnyOrDeveloper) return GetEditionRow(GetEdition().edition).web;
  if (EditionHas(EditionTrait::OwnSponsorLine)) return LoadText(AboutText::ForPernholm);
  const std::string& company = GetProgramVersion().companyName;
  if (IsCanada() && !company.empty()) return LoadText(AboutText::For) + " " + company;
  return LoadText(IsCanada() ? AboutText::ForCanada : AboutText::ForUS);
}

OXRAboutDlg::OXRAboutDlg(OXRWinApp& app) : CDialog(AboutForm::Form, app.GetMainWnd()), app_(app) {
  On(AboutForm::Link, Notify::Clicked, [] { OXRWinApp::RunProgram(GetEditionRow(GetEdition().edition).web); });
}

void OXRAboutDlg::Show(int control, const std::string& text) {
  SetDlgItemText(control, text);
  ShowDlgItem(control, !text.empty());
}

bool OXRAboutDlg::OnInitDialog() {
  const ProgramVersion& version = GetProgramVersion();
  const bool modified = EditionHas(EditionTrait::ModifiedVersion);
  SetWindowText(LoadText(AboutText::About) + (IsStandardEdition() ? LoadText(app_.GetMainMenuId()) : app_.GetName()));
  Control<CStatic>(AboutForm::Icon).SetIcon(app_.GetIconPath());
  ShowDlgItem(AboutForm::Icon, !app_.GetIconPath().empty());
  Show(AboutForm::Product, GetProductLine());
  Show(AboutForm::Version, GetVersionLine());
  Show(AboutForm::Conformance, GetConformanceText(app_.GetCodesInForce()));
  Show(AboutForm::Copyright, version.legalCopyright.empty() ? LoadText(AboutText::Copyright) : version.legalCopyright);
  Show(AboutForm::Sponsor, GetSponsorLine());
  Show(AboutForm::SecondSponsor, modified ? LoadText(AboutText::ModifiedForPemrose) : "");
  ShowDlgItem(AboutForm::CustomVersion, modified);
  ShowContacts();
  const std::string file = app_.GetFileVersionText();
  Show(AboutForm::FileVersion, file.empty() ? "" : LoadText(AboutText::FileVersion) + file);
  return CDialog::OnInitDialog();
}

void OXRAboutDlg::ShowContacts() {
  const EditionRow& edition = GetEditionRow(GetEdition().edition);
  const EditionOffice support = IsOwnEdition() ? edition.firstOffice : GetChosenOffice();
  const bool both = !support.person.empty() && !support.email.empty() && support.person != support.email;
  Show(AboutForm::SupportTitle, edition.supportTitle);
  Show(AboutForm::SupportPhone, support.phone);
  Show(AboutForm::SupportMail, both                     ? support.person + "   " + support.email
                               : support.person.empty() ? support.email
                                                        : support.person);
  Show(AboutForm::SalesTitle, LoadText(IsStandardEdition() ? AboutText::FendralSales : AboutText::Sales));
  Show(AboutForm::SalesPhone, edition.secondOffice.phone);
  Show(AboutForm::SalesMail, edition.secondOffice.email);
  ShowDlgItem(AboutForm::Sales, IsOwnEdition());
  Control<CLinkCtrl>(AboutForm::Link).SetLink(edition.web, edition.web);
  ShowDlgItem(AboutForm::Link, !edition.web.empty() && GetEdition().edition != OXRCustomer::AnyOrDeveloper);
}
