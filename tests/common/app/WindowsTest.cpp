#include <gtest/gtest.h>

#include "common/app/VersionChecker.h"
#include "common/app/ui/CodesInForce.h"
#include "common/app/ui/OXRAboutDlg.h"
#include "common/app/ui/OXRWelcomeDlg.h"
#include "common/app/ui/OXRWinApp.h"
#include "common/base/SetRevert.h"
#include "common/edition/CodeEditions.h"
#include "common/edition/EditionTable.h"
#include "common/settings/GravityDesignSettings.h"
#include "common/units/RegionScope.h"
#include "platform/core/AskUser.h"
#include "platform/core/Folders.h"
#include "platform/core/Text.h"
#include "platform/ui/Help.h"
#include "platform/ui/driver/Driver.h"
#include "tests/Folders.h"
#include "tests/platform/core/TestFolder.h"

namespace {

class NoteDocument : public CDocument {};
class NoteView : public CView {};

// A program without documents or windows of its own, only with what all programs share.
class SharedApp : public OXRWinApp {
 public:
  explicit SharedApp(REGION region) : OXRWinApp("Fendral Membrix"), region_(region) {}
  ~SharedApp() override { Exit(); }
  WGravityDesignSettings settings;

  ProgramId GetProgramId() const override { return ProgramId::Membrix; }
  int GetMainMenuId() const override { return 2; }
  const WGravityDesignSettings* GetDesignSettings() const override { return &settings; }
  int updateSetting = 1;
  int GetUpdateCheckSetting() const override { return updateSetting; }
  void SetUpdateCheckSetting(int setting) override { updateSetting = setting; }
  std::string GetFileVersionText() const override { return "11.2"; }

 protected:
  bool InitInstance() override {
    if (!StartProgram({region_})) return false;
    AddDocTemplate(MakeDocTemplate<CMultiDocTemplate, NoteDocument, CMDIChildWnd, NoteView>(
        2, {"Note", "Note", "Notes (*.note)", {".note"}}));
    SetMainFrame(std::make_unique<CMDIFrameWnd>());
    GetMainWnd()->LoadFrame(2);
    GetMainWnd()->ActivateFrame();
    startOptions.interactive = false;
    return StartupDocuments(false);
  }

 private:
  REGION region_;
};

class SharedWindows : public testing::TestWithParam<REGION> {
 protected:
  SharedWindows() { setenv("SUITE_DATA", folder_.path.c_str(), 1); }
  ~SharedWindows() override { unsetenv("SUITE_DATA"); }
  const TestFolder folder_;
  ScriptedUser user_;
};

TEST_P(SharedWindows, AboutAndWelcomeShowTheCurrentDesignCodes) {
  const RegionScope region(GetParam());
  SharedApp app(GetParam());
  ASSERT_TRUE(app.Start({}));
  Driver window(*app.GetMainWnd());
  const std::string country = IsCanada() ? "Canada" : "US";
  const auto look = [&](const std::string& name, Driver& dialog) {
    dialog.Grab(BuildPath("shell ") + name + " " + country + ".png");
    EXPECT_EQ(dialog.FindClipped(), std::vector<std::string>()) << name;
  };
  window.InDialog([&](Driver& about) {
    look("about", about);
    EXPECT_NE(about.Text(14013).find(IsCanada() ? "CSA O86" : "TQR 20"), std::string::npos) << about.Text(14013);
    EXPECT_EQ(about.Text(1005), "File Version : 11.2");
    SetHelpFolder(FindResource("membrix/help"));
    about.Click(AboutForm::Link);
    EXPECT_EQ(Driver::TakeHelpPage(), "online.md");  // shows the help page: the web site doesn't exist
    SetHelpFolder("");
    about.Click(1);
  });
  window.Run([&] { app.SendCommand(ID_APP_ABOUT); });
  window.InDialog([&](Driver& welcome) {
    look("welcome", welcome);
    welcome.Click(603);
    EXPECT_NE(user_.asked.at(0).text.find("do not, however, assume any responsibility"), std::string::npos);
    welcome.InDialog([&](Driver& codes) {
      look("codes", codes);
      codes.Click(1);
    });
    welcome.Click(604).Click(1);
  });
  window.Run([&] { app.SendCommand(OXRWinApp::Welcome); });
}

TEST_P(SharedWindows, TheWelcomeOfAFirmShowsItsWebSite) {
  const RegionScope region(GetParam());
  SharedApp app(GetParam());
  ASSERT_TRUE(app.Start({}));
  const SetRevert standard(GetCustomer(), GetCustomer());
  for (const OXRCustomer firm : {OXRCustomer::Ulvenar, OXRCustomer::Kestrom}) {
    InitEdition(firm, GetParam());
    Driver window(*app.GetMainWnd());
    window.InDialog([&](Driver& welcome) {
      const bool named = welcome.Text(WelcomeForm::Address).find(GetEditionRow(firm).web) != std::string::npos;
      EXPECT_EQ(named, firm == OXRCustomer::Ulvenar) << welcome.Text(WelcomeForm::Address);
      welcome.Click(1);
    });
    window.Run([&] { app.SendCommand(OXRWinApp::Welcome); });
  }
}
INSTANTIATE_TEST_SUITE_P(Countries, SharedWindows, testing::Values(REGION::USA, REGION::Canada));

TEST_F(SharedWindows, FindsAndClosesOpenDocuments) {
  const RegionScope region(REGION::USA);
  SharedApp app(REGION::USA);
  ASSERT_TRUE(app.Start({}));
  EXPECT_EQ(app.GetDocumentState(), OXRWinApp::DocumentState::None);
  app.OnFileNew();
  app.OnFileNew();
  EXPECT_EQ(app.CollectUntitledTitles(), (std::vector<std::string>{"Note1", "Note2"}));
  CDocument* second = app.FindUntitledDocument("Note2");
  ASSERT_NE(second, nullptr);
  second->SetPathName("/notes/B.note");
  second->SetModifiedFlag();
  EXPECT_EQ(app.FindDocumentByPath("/notes/B.note"), second);
  EXPECT_EQ(app.FindDocumentByPath("/notes/b.note"), nullptr);
  EXPECT_TRUE(app.IsAnyDocumentModified());
  EXPECT_FALSE(app.CloseDocument(second));  // the user refuses to close the document
  second->SetModifiedFlag(false);
  EXPECT_TRUE(app.CloseDocument(second));
  EXPECT_EQ(app.CollectDocuments().size(), 1u);
  EXPECT_FALSE(app.CloseDocument(nullptr));
}

TEST_F(SharedWindows, TheUserMayContinueWithoutAFileThatCannotBeOpened) {
  const RegionScope region(REGION::USA);
  for (const Answer answer : {Answer::No, Answer::Yes}) {
    ScriptedUser user{Answer::Ok, answer};
    EXPECT_EQ(SharedApp(REGION::USA).Start({"missing.note"}), answer == Answer::Yes);
    EXPECT_EQ(user.asked.back().text,
              "Unable to open file missing.note specified as a command line parameter. Continue running Membrix?");
  }
}

TEST_F(SharedWindows, TheNewestVersionIsConfirmedOnlyAfterASuccessfulCheck) {
  struct Checker : VersionChecker {
    bool reachable = false, mustEnd = false;
    UpdateAnswer NeedUpdate(const InstalledVersion& installed, int setting) override {
      if (!reachable) throw std::runtime_error("no network");
      EXPECT_EQ(installed.editionKey + installed.product + installed.country, "OXRMembrixUSA");
      return {.mustEnd = mustEnd, .setting = setting};
    }
  } checker;
  const RegionScope region(REGION::USA);
  SharedApp app(REGION::USA);
  ASSERT_TRUE(app.Start({}));
  EXPECT_TRUE(user_.asked.empty());
  app.SendCommand(OXRWinApp::Update);
  app.SetVersionChecker(&checker);
  app.SendCommand(OXRWinApp::Update);
  checker.reachable = true;
  app.SendCommand(OXRWinApp::Update);
  ASSERT_EQ(user_.asked.size(), 3u);
  for (const int failed : {0, 1})
    EXPECT_EQ(user_.asked[failed].text, "The program could not find out whether there is a newer version.");
  EXPECT_EQ(user_.asked[2].text, "You are using the most recent version of Fendral.");
  EXPECT_EQ(app.updateSetting, 0);
  EXPECT_FALSE(app.CheckForUpdate(true));
  checker.mustEnd = true;
  EXPECT_TRUE(app.CheckForUpdate(true));
}

TEST_F(SharedWindows, AnUnknownOptionIsNotTakenForAFileName) {
  char program[] = "membrix", option[] = "--frobnicate";
  char* arguments[] = {program, option};
  EXPECT_EQ(SharedApp(REGION::USA).Run(2, arguments), 2);
  EXPECT_TRUE(user_.asked.empty());
}

TEST(DesignCodes, AreThoseOfTheSettings) {
  WGravityDesignSettings settings;
  {
    const RegionScope canada(REGION::Canada);
    // Older documents may combine any two editions.
    for (const CanadianCodes& codes : GetCanadianCodes())
      for (const CanadianCodes& other : GetCanadianCodes()) {
        settings.O86Version = codes.o86;
        settings.NBCversion = other.nbc;
        const std::string conformance = GetConformanceText(CodesInForce(&settings)),
                          all = GetBuildingCodesText(CodesInForce(&settings));
        for (const std::string& text : {conformance, all})
          EXPECT_PRED_FORMAT2(testing::IsSubstring, Format("O86-%02d", codes.o86 % 100), text);
        EXPECT_PRED_FORMAT2(testing::IsSubstring, Format("Canada %d", other.nbc), conformance);
        EXPECT_PRED_FORMAT2(testing::IsSubstring, Format("%d National", other.nbc), all);
      }
  }
  const RegionScope us(REGION::USA);
  settings.ASCEEdition = 2022;
  EXPECT_EQ(GetConformanceText(CodesInForce(&settings)),
            "Conforms to\nTimber Quality Rules - TQR 2024\nInternational Building Code - IBC 2024\n"
            "ASCE 7 Design Loads Standard - 2022");
}

TEST(DesignCodes, AreThoseOfTheRunningProgram) {
  for (const REGION country : {REGION::USA, REGION::Canada}) {
    const RegionScope region(country);
    for (const auto& [program, name] :
         {std::pair(ProgramId::Membrix, "Fendral Membrix"), std::pair(ProgramId::Tolvane, "Fendral Tolvane"),
          std::pair(ProgramId::Strutwell, "Fendral Strutwell")}) {
      const SetRevert running(RunningProgram, program);
      const std::string text = GetBuildingCodesText(CodesInForce(nullptr));
      EXPECT_EQ(GetWelcomeCodes().empty(), program == ProgramId::Strutwell && IsUSA()) << name;
      EXPECT_NE(text.find(name), std::string::npos) << text;
      EXPECT_EQ(text.find("Membrix") != std::string::npos, program == ProgramId::Membrix) << text;
      if (IsLayoutProgram() && program != ProgramId::Strutwell)
        EXPECT_EQ(text.find("Design of Steel"), std::string::npos) << text;
    }
  }
}

}  // namespace
