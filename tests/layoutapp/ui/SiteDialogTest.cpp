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

TEST_P(SiteDialog, WhatIsTypedIsThereAfterOK) {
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
  if (IsUSA()) EXPECT_FLOAT_EQ(GetSite().seismic.Fa, 1.14f);  // between 1.2 and 1.1 of class D
  Window().Choose(LayoutCommand::Undo);
  EXPECT_TRUE(GetSite() == before);
}

}  // namespace
