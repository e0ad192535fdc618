#include "building/lateral/GeneratedLoads.h"
#include "layoutapp/choices/site/SiteDraft.h"
#include "platform/ui/Dialog.h"
#include "tests/layoutapp/ui/TolvaneTest.h"

namespace {

class SiteDialog : public TolvaneTest {
 protected:
  void Edit(const std::function<void(Driver&)>& work, int close = IDOK) {
    Driver window = Window();
    window.InDialog([&](Driver& dialog) {
      work(dialog);
      dialog.Click(close);
    });
    window.Choose(LayoutCommand::Site);
  }
  const WBuildingSite& GetSite() { return Doc().GetContent().structure.site; }
};
INSTANTIATE_TEST_SUITE_P(Countries, SiteDialog, BothCountries);

TEST_P(SiteDialog, StoresEntriesOnOkOnly) {
  DrawBlock(0, 0, 40, 30);
  const WBuildingSite before = GetSite();
  Edit([](Driver& dialog) { dialog.Type(SiteForm::Sa02, "0.9"); }, IDCANCEL);
  EXPECT_TRUE(GetSite() == before);
  Edit([&](Driver& dialog) {
    dialog.Settle().Grab(BuildPath(IsUSA() ? "site-us.png" : "site-canada.png"));
    dialog.Type(SiteForm::Sa02, "0.9");
    dialog.Type(SiteForm::Sa10, "0.5");
    if (IsUSA()) EXPECT_EQ(dialog.Text(SiteForm::Category), "Seismic Design Category D");
  });
  EXPECT_FLOAT_EQ(GetSite().seismic.acceleration[0], 0.9f);
  EXPECT_FLOAT_EQ(GetSite().seismic.acceleration[2], 0.5f);
  if (IsUSA()) EXPECT_FLOAT_EQ(GetSite().seismic.Fa, 1.14f);  // site class D: interpolated from 1.2 and 1.1
  Window().Choose(LayoutCommand::Undo);
  EXPECT_TRUE(GetSite() == before);
}

TEST_P(SiteDialog, LoadsAreGeneratedAgainForANewSite) {
  DrawBlock(0, 0, 40, 30);
  Window().Press("Ctrl+2").Press("Ctrl+U").Press("Ctrl+6");
  const auto generate = [&] { Window().Run([&] { Doc().GenerateLoads(); }); };
  {
    ScriptedUser lowerFactors{Answer::Yes, Answer::Yes};  // US: accepts the lower R for gypsum board
    generate();
  }
  const auto areOld = [&] { return HasSiteChanged(Doc().GetContent().structure, WLoadType::WindShear); };
  for (const Answer answer : {Answer::No, Answer::Yes}) {
    ScriptedUser user{Answer::Cancel, answer};  // Cancel returns to the site dialog
    Edit([&](Driver& dialog) {
      dialog.Type(IsUSA() ? SiteForm::Speed : SiteForm::Pressure, IsUSA() ? "99" : "0.31");
      if (answer == Answer::Yes) dialog.Type(IsUSA() ? SiteForm::Speed : SiteForm::Pressure, IsUSA() ? "98" : "0.3");
      dialog.Click(IDOK);
    });
    EXPECT_EQ(areOld(), answer == Answer::No);
    EXPECT_TRUE(Doc().GetContent().structure.loads.HasLoadType(WLoadType::WindShear));
  }
  // If the last loads were for wind only, the seismic loads for the new site are missing, and no design can pass.
  Doc().GetEditor().ChangeBeside(LayoutHint::ModelChanged, [](LayoutContent& content) -> Refusal {
    content.generationPreferences.SelectKind(WLoadType::Seismic, false);
    return {};
  });
  ScriptedUser user{Answer::Yes};
  Edit([&](Driver& dialog) { dialog.Type(SiteForm::Sa02, "0.91"); });
  EXPECT_TRUE(Doc().GetContent().structure.generation.missing[static_cast<size_t>(WLoadType::Seismic)]);
}

// For a new building, the dialog shows the enclosure category that follows from its openings. If the user chooses
// another one, the program has to ask before replacing it.
TEST_P(SiteDialog, ShowsTheEnclosureCategoryOfTheLoads) {
  if (IsCanada()) GTEST_SKIP();
  DrawBlock(0, 0, 40, 30);
  Window().Press("Ctrl+2").Press("Ctrl+U").Press("Ctrl+6");
  Edit([&](Driver& dialog) {
    EXPECT_EQ(dialog.Text(SiteForm::Openings), "Enclosed");
    dialog.Choose(SiteForm::Openings, "Partially enclosed");
  });
  const int chosen = GetSite().wind.openings;
  // No keeps the chosen category, and Yes accepts the lower R for gypsum board.
  ScriptedUser user{Answer::No, Answer::Yes};
  Window().Run([&] { Doc().GenerateLoads(); });
  EXPECT_NE(user.asked.at(0).text.find("Partially enclosed"), std::string::npos);
  EXPECT_EQ(GetSite().wind.openings, chosen);
  Edit([&](Driver& dialog) { EXPECT_EQ(dialog.Text(SiteForm::Openings), "Partially enclosed"); });
}

}  // namespace
