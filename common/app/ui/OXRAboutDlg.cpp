#include "common/app/ui/OXRAboutDlg.h"

#include "common/app/ui/CodesInForce.h"
#include "common/app/ui/OXRWinApp.h"
#include "common/edition/EditionTable.h"
#include "common/edition/ProgramVersion.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/Controls.h"

namespace {

constexpr int pernholm = 6, pemrose = 12;

bool IsOwnEdition() {
  return IsStandardEdition() || GetCustomer().edition == OXRCustomer::AnyOrDeveloper;
}

}  // namespace

std::string GetProductLine() {
  const ProgramVersion& version = GetProgramVersion();
  const std::string name = version.fileDescription.empty() ? LoadText(2) : version.fileDescription;
  if (!IsOwnEdition()) return name + " " + LoadText(11008) + " " + GetEditionRow(GetCustomer().edition).displayName;
  const size_t bracket = version.fileVersion.find('(');
  return Trim(name + " " + (bracket == std::string::npos ? "" : version.fileVersion.substr(0, bracket)));
}

std::string GetVersionLine() {
  const std::string& version = GetProgramVersion().versionText;
  if (version.empty()) return LoadText(11001);
  std::string line = LoadText(11004) + version;
  if (ToUpper(version).find("BETA") != std::string::npos) return line;
  if (IsInternalRelease()) line += " " + LoadText(11332);
  if (IsExpandedRelease()) line += " " + LoadText(11333);
  return line;
}

std::string GetSponsorLine() {
  if (GetCustomer().edition == OXRCustomer(pernholm)) return LoadText(11299);
  const std::string& company = GetProgramVersion().companyName;
  if (IsCanada() && !company.empty()) return LoadText(11008) + " " + company;
  return LoadText(IsCanada() ? 11010 : 11009);
}

OXRAboutDlg::OXRAboutDlg(OXRWinApp& app) : CDialog(503, app.GetMainWnd()), app_(app) {}

void OXRAboutDlg::Show(int control, const std::string& text) {
  SetDlgItemText(control, text);
  ShowDlgItem(control, !text.empty());
}

bool OXRAboutDlg::OnInitDialog() {
  const ProgramVersion& version = GetProgramVersion();
  const EditionRow& edition = GetEditionRow(GetCustomer().edition);
  SetWindowText(LoadText(11031) + (IsStandardEdition() ? LoadText(app_.GetMainMenuId()) : app_.GetName()));
  Show(14001, GetProductLine());
  Show(14002, GetVersionLine());
  Show(14013, GetConformanceText(CodesInForce(app_.GetDesignSettings())));
  Show(14008, version.legalCopyright.empty() ? LoadText(11006) : version.legalCopyright);
  Show(14007, GetSponsorLine());
  Show(14015, GetCustomer().edition == OXRCustomer(pemrose) ? LoadText(11388) : "");
  Show(14003, edition.supportTitle);
  Show(14005, LoadText(64120));
  ShowDlgItem(1004, IsOwnEdition());
  Show(14012, LoadText(64121));
  Control<CLinkCtrl>(1014).SetLink(LoadText(64122), LoadText(64122));
  const std::string file = app_.GetFileVersionText();
  Show(1005, file.empty() ? "" : LoadText(11348) + file);
  return CDialog::OnInitDialog();
}
