#include "common/app/ui/OXRWelcomeDlg.h"

#include "common/app/ui/CodesInForce.h"
#include "common/app/ui/OXRWinApp.h"
#include "common/edition/EditionTable.h"
#include "common/edition/EditionTraits.h"
#include "common/edition/ProgramVersion.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/Controls.h"

namespace {

namespace WelcomeText {
enum : int {
  PhoneAndFax = 11033,
  Phone = 11034,
  CanadianMaker = 11035,
  DisclaimerStart = 11038,
  PartiesUS = 11040,
  DisclaimerEnd = 11041,
  PartiesCanada = 11042,
  DisclaimerCaption = 11043,
  WelcomeTo = 11103,
  FirmPartiesCanada = 11104,
  FirmPartiesUS = 11105,
  Internal = 11332,
  Developer = 11369,
  PavrelNote = 11372,
  PavrelCodes = 11378,
  PavrelParties = 11381,
  CanadianCodes = 64130,
  CanadianLayoutCodes = 64131,
  USCodes = 64132,
  USLayoutCodes = 64133,
  USMakers = 64134,
  MembrixNote = 64135,
  Closing = 64138,
  BinderoNote = 64143,
  LayoutNote = 64144,
};
}

std::string ResponsibleParties() {
  if (IsPavrel()) return LoadText(WelcomeText::PavrelParties);
  if (IsStandardEdition()) return LoadText(IsCanada() ? WelcomeText::PartiesCanada : WelcomeText::PartiesUS);
  const EditionRow& row = GetEditionRow(GetEdition().edition);
  return Format(LoadText(IsCanada() ? WelcomeText::FirmPartiesCanada : WelcomeText::FirmPartiesUS),
                row.disclaimerName.empty() ? row.legalName : row.disclaimerName);
}

std::string GeneralNote() {
  if (IsPavrel()) return LoadText(WelcomeText::PavrelNote);
  if (IsLayoutProgram()) return Format(LoadText(WelcomeText::LayoutNote), GetProgramName(GetProgramId()));
  if (GetProgramId() == ProgramId::Bindero) return LoadText(WelcomeText::BinderoNote);
  const int own = GetEdition().ownWelcomeBox ? GetEdition().welcomeDialogId : 0;  // number of the firm's own note, or 0
  return Format(LoadText(ProgramStrings().Find(own) ? own : WelcomeText::MembrixNote), GetProgramName(GetProgramId()));
}

std::string Organisation() {
  if (IsPavrel()) return LoadText(WelcomeText::Developer);
  if (!IsStandardEdition()) return GetEditionRow(GetEdition().edition).legalName2;
  return LoadText(IsCanada() ? WelcomeText::CanadianMaker : WelcomeText::USMakers);
}

std::vector<std::string> AddressLines() {
  const EditionRow& row = GetEditionRow(IsPavrel() ? OXRCustomer::AnyOrDeveloper : GetEdition().edition);
  if (IsPavrel()) return {row.firstOffice.address1, row.firstOffice.address2};
  const EditionOffice office = GetChosenOffice();
  if (IsStandardEdition()) return {row.legalName2, office.address1, office.address2};
  const std::string phone = office.fax.empty() ? Format(LoadText(WelcomeText::Phone), office.phone)
                                               : Format(LoadText(WelcomeText::PhoneAndFax), office.phone, office.fax);
  // Firms with their own welcome box name a web site as contact, the others a person.
  const bool namesWebSite = GetEdition().ownWelcomeBox;
  if (row.address3.empty()) return {office.address1, office.address2, namesWebSite ? row.web : office.person, phone};
  return {office.address1, office.address2, row.address3, Trim(office.person + "     " + phone)};
}

}  // namespace

std::string GetDisclaimer() {
  return LoadText(WelcomeText::DisclaimerStart) + ResponsibleParties() + LoadText(WelcomeText::DisclaimerEnd);
}

std::string GetWelcomeCodes() {
  if (IsPavrel()) return LoadText(WelcomeText::PavrelCodes);
  if (IsCanada())
    return LoadText(IsLayoutProgram() || EditionHas(EditionTrait::NoSteel) ? WelcomeText::CanadianLayoutCodes
                                                                           : WelcomeText::CanadianCodes);
  if (IsForBracedWalls()) return {};  // the program for braced walls follows no US code
  if (IsLayoutProgram()) return LoadText(WelcomeText::USLayoutCodes);
  if (GetProgramId() != ProgramId::Membrix) return {};
  const std::string& text = LoadText(WelcomeText::USCodes);
  return GetEdition().tqrSince2018 ? text : ReplaceAll(text, "2018", "2015");
}

OXRWelcomeDlg::OXRWelcomeDlg(OXRWinApp& app) : CDialog(WelcomeForm::Form, app.GetMainWnd()), app_(app) {
  On(WelcomeForm::Disclaimer, Notify::Clicked, &OXRWelcomeDlg::OnDisclaimer);
  On(WelcomeForm::BuildingCodes, Notify::Clicked, &OXRWelcomeDlg::OnBuildingCodes);
  OnRange(WelcomeForm::OntarioOffice, WelcomeForm::QuebecOffice, Notify::Clicked, &OXRWelcomeDlg::OnOffice);
}

bool OXRWelcomeDlg::OnInitDialog() {
  std::string program = IsStandardEdition() ? GetProgramVersion().fileDescription : app_.GetName();
  if (!IsStandardEdition() && IsInternalRelease()) program += " " + LoadText(WelcomeText::Internal);
  SetWindowText(LoadText(WelcomeText::WelcomeTo) + program);
  Control<CStatic>(WelcomeForm::Icon).SetIcon(app_.GetIconPath());
  ShowDlgItem(WelcomeForm::Icon, !app_.GetIconPath().empty());
  ShowAddress();
  const int office = GetEdition().officeChoice;
  ShowDlgItem(WelcomeForm::Offices, office == 0 || office == 1);
  Control<CButton>(office == 0 ? WelcomeForm::OntarioOffice : WelcomeForm::QuebecOffice).SetCheck(1);
  SetDlgItemText(WelcomeForm::Note, GeneralNote());
  SetDlgItemText(WelcomeForm::Codes, GetWelcomeCodes());
  SetDlgItemText(WelcomeForm::Closing, Format(LoadText(WelcomeText::Closing), IsPavrel() ? "Pavrel" : "Fendral"));
  ShowDlgItem(WelcomeForm::Codes, !GetWelcomeCodes().empty());
  ShowDlgItem(WelcomeForm::NoteHeading, !IsPavrel());
  ShowDlgItem(WelcomeForm::BuildingCodes, !IsPavrel());
  return CDialog::OnInitDialog();
}

void OXRWelcomeDlg::ShowAddress() {
  std::string address;
  for (const std::string& line : AddressLines())
    if (!line.empty()) address += (address.empty() ? "" : "\n") + line;
  SetDlgItemText(WelcomeForm::Organisation, Organisation());
  SetDlgItemText(WelcomeForm::Address, address);
}

void OXRWelcomeDlg::OnOffice(int radio) {
  ChooseOffice(radio - WelcomeForm::OntarioOffice);
  ShowAddress();
}

void OXRWelcomeDlg::OnDisclaimer() {
  TellUser(GetDisclaimer(), Severity::Warning, LoadText(WelcomeText::DisclaimerCaption));
}
void OXRWelcomeDlg::OnBuildingCodes() {
  OXRBuildingCodesDlg(app_, this).DoModal();
}

OXRBuildingCodesDlg::OXRBuildingCodesDlg(const OXRWinApp& app, CWnd* parent)
    : CDialog(BuildingCodesForm::Form, parent), app_(app) {}

bool OXRBuildingCodesDlg::OnInitDialog() {
  SetDlgItemText(BuildingCodesForm::Text, GetBuildingCodesText(app_.GetCodesInForce()));
  return CDialog::OnInitDialog();
}
