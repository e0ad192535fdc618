// Tests the settings sheet of Tolvane: what it shows, which entries it takes, and which settings
// remain after Cancel and after a restart.
#include <algorithm>

#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"
#include "common/app/ui/settings/SettingsPage.h"
#include "common/app/ui/settings/TitlePages.h"
#include "common/app/ui/settings/WSFormatPage.h"
#include "layoutapp/choices/settings/SettingForms.h"
#include "platform/core/File.h"
#include "platform/core/Text.h"
#include "platform/ui/PropertySheet.h"
#include "tests/layoutapp/ui/TolvaneTest.h"

namespace {

enum Page {
  Design,
  Defaults,
  Holddowns,
  Loads,
  PlanView,
  ElevationView,
  Company,
  Project,
  Formats,
  Options,
  PageCount
};

Driver Turn(Driver& sheet, int page) {
  auto& pages = static_cast<CPropertySheet&>(sheet.GetWindow());
  sheet.Run([&] { pages.SetActivePage(page); });
  return sheet.In(pages.GetPage(page));
}

class LayoutSettingsSheet : public TolvaneTest {
 protected:
  void Edit(const std::function<void(Driver& sheet)>& work, int button = IDOK) {
    Window().InDialog([&](Driver& sheet) {
      work(sheet);
      sheet.Click(button);
    });
    Window().Choose(LayoutCommand::Settings);
  }
  const LayoutSavedSettings& Settings() { return Doc().GetContent().settings; }
};
INSTANTIATE_TEST_SUITE_P(Countries, LayoutSettingsSheet, BothCountries);

TEST_P(LayoutSettingsSheet, LookingAtEveryPageChangesNothing) {
  DrawBlock(0, 0, 40, 24);
  const LayoutSavedSettings before = Settings();
  const int state = Doc().GetEditor().GetDrawingState();
  const auto look = [](Driver& sheet, const char* units) {
    for (int page = 0; page < PageCount; ++page) {
      Turn(sheet, page);
      sheet.Grab(Format("%ssettings %s %s %d.png", BuildPath(), IsCanada() ? "Canada" : "US", units, page));
      EXPECT_EQ(sheet.FindClipped(), std::vector<std::string>()) << page;
    }
  };
  Edit([&](Driver& sheet) { look(sheet, "own"); });
  EXPECT_TRUE(Settings() == before);
  EXPECT_EQ(Doc().GetEditor().GetDrawingState(), state);
  if (IsUSA()) return;
  Edit([&](Driver& sheet) {
    Turn(sheet, Formats).Choose(FormatForm::UnitSystem, "Imperial (English)");
    look(sheet, "imperial");
  });
  EXPECT_EQ(Settings().format.UnitSystem, Imperial);
  EXPECT_TRUE(Settings().design == before.design && Settings().holddowns == before.holddowns);
  EXPECT_TRUE(Settings().buildingDefaults == before.buildingDefaults && Settings().plan == before.plan);
}

TEST_P(LayoutSettingsSheet, CancelDiscardsAllChanges) {
  const LayoutSavedSettings before = Settings();
  const LayoutSettings session = app_->GetWorkspace().settings;
  const std::string profile = ReadTextFile(app_->GetProfile().GetPath());
  Edit(
      [](Driver& sheet) {
        Turn(sheet, Design).Click(DesignPage::Deflection).Click(SettingsForm::SaveAsDefault);
        Turn(sheet, Holddowns).Type(HolddownPage::Offset, IsCanada() ? "60" : "2.5");
        Turn(sheet, Options).Click(OptionsPage::FirstPlan).Click(SettingsForm::SaveAsDefault);
        Turn(sheet, Company).Type(CompanyForm::Name, "Oak & Ash");
      },
      IDCANCEL);
  EXPECT_TRUE(Settings() == before);
  EXPECT_TRUE(app_->GetWorkspace().settings == session);
  EXPECT_EQ(ReadTextFile(app_->GetProfile().GetPath()), profile);
  EXPECT_FALSE(Doc().IsModified());
}

// The page "View and Report" is saved as default unless the user objects, since no file stores its settings.
TEST_P(LayoutSettingsSheet, OnlyPagesSavedAsDefaultApplyAfterARestart) {
  const auto showsNames = [&] { return app_->GetWorkspace().settings.options.plan[PlanSwitch::WallNames]; };
  const bool before = showsNames();
  Edit([](Driver& sheet) {
    Turn(sheet, Options).Click(OptionsPage::FirstPlan + static_cast<int>(PlanSwitch::WallNames));
    Turn(sheet, Design).Click(DesignPage::ByCapacity).Click(SettingsForm::SaveAsDefault);
    Turn(sheet, Holddowns).Type(HolddownPage::Offset, IsCanada() ? "60" : "2.5");
  });
  const auto offset = [&] { return Settings().holddowns.offset; };
  EXPECT_EQ(Settings().design.distribution, ForceSharing::ByCapacity);
  EXPECT_FLOAT_EQ(offset(), IsCanada() ? 60 : 2.5f);
  EXPECT_TRUE(Doc().IsModified());

  Start();
  EXPECT_EQ(Settings().design.distribution, ForceSharing::ByCapacity);
  EXPECT_FLOAT_EQ(offset(), HolddownSettings().offset);
  EXPECT_NE(showsNames(), before);
}

TEST_P(LayoutSettingsSheet, SettingsApplyEvenIfDefaultsCannotBeSaved) {
  const std::string profile = app_->GetProfile().GetPath();
  RemoveFile(profile);
  CreateFolders(profile);  // a folder in place of the file, so that saving fails
  Edit([](Driver& sheet) { Turn(sheet, Design).Click(DesignPage::ByCapacity).Click(SettingsForm::SaveAsDefault); });
  EXPECT_EQ(user_.asked.size(), 1u);
  EXPECT_EQ(Settings().design.distribution, ForceSharing::ByCapacity);
}

TEST_P(LayoutSettingsSheet, ARefusedEntryKeepsItsPageOpen) {
  Edit([&](Driver& sheet) {
    Driver page = Turn(sheet, Holddowns).Type(HolddownPage::Offset, IsCanada() ? "18" : "0.5");
    sheet.Click(IDOK);
    EXPECT_EQ(user_.asked.size(), 1u);
    EXPECT_EQ(static_cast<CPropertySheet&>(sheet.GetWindow()).GetActiveIndex(), Holddowns);
    page.Type(HolddownPage::Offset, IsCanada() ? "19.05" : "0.75");
  });
  EXPECT_FLOAT_EQ(Settings().holddowns.offset, HolddownSettings::GetLeastOffset());
}

TEST_P(LayoutSettingsSheet, AnAreaWithoutWidthKeepsItsPageOpen) {
  user_.asked.clear();
  Edit([&](Driver& sheet) {
    Driver page = Turn(sheet, PlanView);
    if (Settings().plan.fitToModel) page.Click(ViewPage::FitToModel);
    page.Type(ViewPage::Left, "500\t");
    EXPECT_TRUE(user_.asked.empty());
    Turn(sheet, Company);
    EXPECT_EQ(user_.asked.size(), 1u);
    EXPECT_EQ(static_cast<CPropertySheet&>(sheet.GetWindow()).GetActiveIndex(), PlanView);
    page.Type(ViewPage::Right, "600\t");
  });
  EXPECT_EQ(user_.asked.size(), 1u);
  EXPECT_FLOAT_EQ(Settings().plan.right - Settings().plan.left, 100 * (IsMetric() ? 1000 : 12));
}

// Settings that change the site make the loads outdated. The program has to ask whether to generate them
// again, and Cancel has to return to the sheet.
TEST_P(LayoutSettingsSheet, LoadsAreGeneratedAgainForANewSite) {
  DrawBlock(0, 0, 40, 24);
  Window().Press("Ctrl+2").Press("Ctrl+U").Press("Ctrl+6");
  {
    ScriptedUser lowerFactors{Answer::Yes, Answer::Yes};  // US: accepts the lower R for gypsum board
    Window().Run([&] { Doc().GenerateLoads(); });
  }
  const auto countOld = [&] {
    const RunFindings findings = CheckGeneratedLoads(Doc().GetContent().structure, Settings().design);
    return std::ranges::count(findings, FindingCode::LoadsOutdated, &RunFinding::code);
  };
  ASSERT_TRUE(Doc().GetContent().progress.loadsGenerated);
  const auto choose = [&](int entry, std::initializer_list<Answer> answers) {
    ScriptedUser user(answers);
    Edit([&](Driver& sheet) {
      if (IsCanada())
        Turn(sheet, Defaults).Choose(DefaultsPage::Location, entry == 0 ? "Whistler" : "Squamish");
      else
        Turn(sheet, Design)
            .Choose(DesignPage::WindMethod,
                    entry == 0 ? "ASCE 7-16 Envelope (Low-rise)" : "ASCE 7-16 Directional (All heights)");
      if (answers.size() > 1) sheet.Click(IDOK);
      EXPECT_EQ(countOld(), 0);
    });
    EXPECT_EQ(user.GetAnswersLeft(), 0u);
  };
  choose(0, {Answer::Cancel, Answer::Yes});  // Cancel keeps the sheet open
  EXPECT_EQ(countOld(), 0);
  EXPECT_TRUE(Doc().GetContent().structure.loads.HasLoadType(WLoadType::WindShear));
  choose(1, {Answer::No});
  EXPECT_GT(countOld(), 0);
}

TEST_P(LayoutSettingsSheet, StandardWallsAreResetOnOkOnly) {
  StandardWalls& library = app_->GetWorkspace().standardWalls;
  const int count = library.walls.GetSize();
  library.walls.AddCopy(*library.walls[0]);
  ScriptedUser agrees{Answer::Ok, Answer::Ok};
  const auto reset = [](Driver& sheet) { Turn(sheet, Defaults).Click(DefaultsPage::ResetWalls); };
  Edit(reset, IDCANCEL);
  EXPECT_EQ(library.walls.GetSize(), count + 1);
  Edit(reset);
  EXPECT_EQ(library.walls.GetSize(), count);
  EXPECT_EQ(agrees.asked.size(), 2u);
}

}  // namespace
