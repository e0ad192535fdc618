// The Help menu, which differs by country and edition.
#include "common/app/InstalledDocuments.h"
#include "common/app/ui/CodesInForce.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTable.h"
#include "common/edition/EditionTraits.h"
#include "memberapp/ui/app/AppTexts.h"
#include "memberapp/ui/app/MembrixCommands.h"
#include "memberapp/ui/app/WSApp.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/Help.h"

namespace {

namespace Address {
enum : int {
  Standard2018 = 1510,
  Supplement2018 = 1511,
  HelpCanada = 1512,
  HelpUS = 1513,
  HomeUS = 1596,
  HomeCanada = 1597,
  Standard2024 = 1797,
  Supplement2024 = 1800,
  CustomVersions = 7237,
  Standard2015 = 7563,
  Supplement2015 = 7564,
  ChangeHistory = 64205,
};
}

int ByStandardYear(int of2015, int of2018, int of2024) {
  if (WSApp::Get().GetCodesInForce().tqr >= 2024) return of2024;
  return GetEdition().tqrSince2018 ? of2018 : of2015;
}

void OpenChangeHistory(const char* edition) {
  OXRWinApp::RunProgram(Format(LoadText(Address::ChangeHistory), edition, IsCanada() ? "Canada" : "USA"));
}

auto ShownIf(bool (*holds)()) {
  return [holds](CCmdUI& ui) {
    ui.Show(holds());
    ui.Enable(ui.visible);
  };
}

}  // namespace

void WSApp::AddHelpCommands() {
  using namespace Address;
  const auto link = [](auto address) { return [address] { RunProgram(LoadText(address())); }; };
  OnCommand(MembrixCommand::Help, [] { ShowHelpOnFocus(); });
  OnCommand(MembrixCommand::Welcome, [this] { ShowWelcome(); });
  OnCommand(MembrixCommand::OnlineHelp, [] { OpenGuide(LoadText(IsCanada() ? HelpCanada : HelpUS)); });
  OnCommand(MembrixCommand::VideoTutorials, link([] { return IsCanada() ? HomeCanada : HomeUS; }));
  OnCommand(MembrixCommand::USStandard, link([] { return ByStandardYear(Standard2015, Standard2018, Standard2024); }),
            ShownIf(IsUSA));
  OnCommand(MembrixCommand::USSupplement,
            link([] { return ByStandardYear(Supplement2015, Supplement2018, Supplement2024); }), ShownIf(IsUSA));
  OnCommand(MembrixCommand::CustomVersions, link([] { return CustomVersions; }), ShownIf(IsStandardEdition));
  OnCommand(MembrixCommand::ChangeHistory, [] { OpenChangeHistory(""); });
  OnCommand(
      MembrixCommand::PemroseChangeHistory, [] { OpenChangeHistory("Pemrose"); },
      ShownIf([] { return EditionHas(EditionTrait::ModifiedVersion); }));

  OnCommand(
      MembrixCommand::CanadianStandard,
      [this] {
        if (const std::string text = FindCodePdf(GetInstallation(), false, GetCodesInForce().o86 != 2009);
            !text.empty())
          return RunProgram(text);
        ShowHelp("online");
      },
      [this](CCmdUI& ui) {
        ui.Show(IsCanada() && GetEdition().o86EditionMenus);
        ui.Enable(ui.visible);
        ui.SetText(Format("CSA-&O86-%02d", GetCodesInForce().o86 % 100));
      });
  OnCommand(
      ID_APP_ABOUT, [this] { OnAppAbout(); },
      [](CCmdUI& ui) {
        if (GetEdition().ownAboutItem) ui.SetText(GetEdition().aboutItemText);
        if (EditionHas(EditionTrait::ModifiedVersion)) ui.SetText(LoadText(AppText::AboutPemrose));
      });
}
