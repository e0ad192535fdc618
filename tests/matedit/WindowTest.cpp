#include "tests/Folders.h"
#include "tests/matedit/TabwrightTest.h"

namespace {

using Strings = std::vector<std::string>;

TEST_F(TabwrightTest, ShowsAnInstalledDatabase) {
  Driver form = Form();
  form.Select(109, 0).Select(108, 0).Select(104, 0);
  Window().Grab(BuildPath("tabwright.png"));
  EXPECT_EQ(form.FindClipped(), Strings());
  EXPECT_GT(List(DBDialog::Sections).GetCount(), 0);
}

TEST_F(TabwrightTest, TheWindowReturnsToItsLastPosition) {
  app_->GetMainWnd()->SetNormalRect(CRect(20, 30, 720, 630));
  app_->GetMainWnd()->CloseWindow();
  Start();
  EXPECT_EQ(app_->GetMainWnd()->GetNormalRect(), CRect(20, 30, 720, 630));
  Profile profile(DataPath("Database.ini"));
  profile.SetInt("Tabwright", "WinLeft", 5020);
  profile.SetInt("Tabwright", "WinRight", 5720);
  profile.Save();
  Start();
  const CRect place = app_->GetMainWnd()->GetNormalRect();
  EXPECT_EQ(place.Size(), CSize(700, 600));
  EXPECT_LT(place.left, 5000);
}

TEST_F(TabwrightTest, EveryDialogFitsItsTexts) {
  Driver form = Form();
  const auto look = [&](const char* name) {
    Window().InDialog([name](Driver& dialog) {
      dialog.Grab(BuildPath("tabwright-") + name + ".png");
      EXPECT_EQ(dialog.FindClipped(), Strings()) << name;
      dialog.Press("Escape");
    });
  };
  form.Select(109, 0);
  look("material");
  Window().Choose(32776);
  form.Select(108, 0);
  look("species");
  Window().Choose(32776);
  form.Select(104, 0);
  look("grade");
  Window().Choose(32776);
  form.Select(105, 0);
  look("section");
  Window().Choose(32776);
  look("about");
  Window().Choose(57664);
}

}  // namespace
