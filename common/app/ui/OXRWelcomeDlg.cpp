#include "common/app/ui/OXRWelcomeDlg.h"

#include "common/app/ui/CodesInForce.h"
#include "common/app/ui/OXRWinApp.h"
#include "common/edition/EditionTable.h"
#include "common/edition/ProgramVersion.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int disclaimerButton = 603, codesButton = 604, organisation = 612, note = 608, codes = 626;

std::string ResponsibleParties() {
  if (GetProgramId() == ProgramId::Pavrel) return LoadText(11381);
  if (IsStandardEdition()) return LoadText(IsCanada() ? 11042 : 11040);
  return Format(LoadText(IsCanada() ? 11104 : 11105), GetEditionRow(GetCustomer().edition).displayName);
}

}  // namespace

std::string GetDisclaimer() {
  return LoadText(11038) + ResponsibleParties() + LoadText(11041);
}

std::string GetWelcomeCodes() {
  const ProgramId program = GetProgramId();
  const bool layout = program == ProgramId::Tolvane || program == ProgramId::ShearWalls;
  if (IsCanada()) return LoadText(layout ? 64131 : 64130);
  if (layout) return LoadText(64133);
  if (program != ProgramId::Membrix) return {};
  const std::string& text = LoadText(64132);
  return GetCustomer().codeEditionYearChoice ? text : ReplaceAll(text, "2018", "2015");
}

OXRWelcomeDlg::OXRWelcomeDlg(OXRWinApp& app) : CDialog(502, app.GetMainWnd()), app_(app) {
  On(disclaimerButton, Notify::Clicked, &OXRWelcomeDlg::OnDisclaimer);
  On(codesButton, Notify::Clicked, &OXRWelcomeDlg::OnBuildingCodes);
}

bool OXRWelcomeDlg::OnInitDialog() {
  SetWindowText(LoadText(11103) + GetProgramVersion().fileDescription);
  SetDlgItemText(organisation, IsCanada() ? LoadText(11035) : LoadText(64134));
  SetDlgItemText(note, Format(LoadText(64135), GetProgramName(GetProgramId())));
  SetDlgItemText(codes, GetWelcomeCodes());
  ShowDlgItem(codes, !GetWelcomeCodes().empty());
  ShowDlgItem(codesButton, GetProgramId() != ProgramId::Pavrel);
  return CDialog::OnInitDialog();
}

void OXRWelcomeDlg::OnDisclaimer() {
  TellUser(GetDisclaimer(), Severity::Warning, LoadText(11043));
}
void OXRWelcomeDlg::OnBuildingCodes() {
  OXRBuildingCodesDlg(app_, this).DoModal();
}

OXRBuildingCodesDlg::OXRBuildingCodesDlg(const OXRWinApp& app, CWnd* parent) : CDialog(9078, parent), app_(app) {}

bool OXRBuildingCodesDlg::OnInitDialog() {
  SetDlgItemText(1793, GetBuildingCodesText(CodesInForce(app_.GetDesignSettings())));
  return CDialog::OnInitDialog();
}
