#include <gtest/gtest.h>

#include "common/units/RegionScope.h"
#include "matedit/CTabwrightApp.h"
#include "matedit/CTabwrightView.h"
#include "platform/core/AskUser.h"
#include "platform/ui/driver/Driver.h"
#include "tests/core/TestFolder.h"

namespace {

TEST(Tabwright, ShowsAnInstalledDatabase) {
  const TestFolder folder;
  setenv("SUITE_DATA", folder.path.c_str(), 1);
  const RegionScope region(REGION::USA);
  ScriptedUser user;
  CTabwrightApp app({REGION::USA});
  ASSERT_TRUE(app.Start({}));
  auto& view = static_cast<CTabwrightView&>(*app.GetMainWnd()->GetActiveView());
  Driver window(*app.GetMainWnd());
  Driver form = window.In(view.GetForm());
  form.Select(109, 0).Select(108, 0).Select(104, 0);
  window.Grab(BINARY_DIR "/tabwright.png");
  EXPECT_EQ(form.FindClipped(), std::vector<std::string>());
  EXPECT_GT(view.GetForm().GetList(DBDialog::Sections).GetCount(), 0);
}

}  // namespace
