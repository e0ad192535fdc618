#include <gtest/gtest.h>

#include "cleanup/CScrubbelDlg.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/Folders.h"
#include "platform/ui/Form.h"
#include "platform/ui/driver/Driver.h"
#include "tests/Folders.h"
#include "tests/platform/core/TestFolder.h"

TEST(ScrubbelWindow, RemovesTheChosenVersionAfterConfirmation) {
  const TestFolder folder;
  setenv("SUITE_DATA", folder.path.c_str(), 1);
  CResources::Program().LoadFolder(FindResource("scrubbel"));
  const std::string own = folder / "user/Fendral/OXR/USA", common = folder / "common/Fendral/OXR/USA";
  for (const char* version : {"/11", "/12"}) {
    CreateFolders(own + version);
    CreateFolders(common + version);
  }
  CScrubbelDlg dialog;
  dialog.Create();
  dialog.ShowWindow();
  Driver window(dialog);
  window.Grab(BuildPath("scrubbel.png"));
  EXPECT_EQ(window.FindClipped(), std::vector<std::string>());
  {
    ScriptedUser user{Answer::Cancel, Answer::Ok, Answer::Ok};
    window.Choose(1002, "USA Version 12").Click(1000).Click(1);
    EXPECT_TRUE(FolderExists(own + "/12"));
    window.Click(1);
    EXPECT_FALSE(FolderExists(own + "/12"));
    EXPECT_TRUE(FolderExists(common + "/12"));
    ASSERT_EQ(user.asked.size(), 3u);
    EXPECT_NE(user.asked[2].text.find(common + "/12"), std::string::npos) << "what is left is named";
    EXPECT_EQ(window.Text(1003), "Deleted: USA Version 12");
    EXPECT_EQ(window.Text(1002), "USA Version 11");
    EXPECT_EQ(window.FindClipped(), std::vector<std::string>());
    window.Choose(1002, "USA Version 12").Click(1);
    EXPECT_EQ(window.Text(1003), "") << "nothing was left to delete";
    window.Choose(1002, "USA Version 11");
  }
  {
    ScriptedUser user{Answer::Ok, Answer::Ok};
    window.Click(1000).Click(1).Click(1);
  }
  EXPECT_FALSE(FolderExists(own + "/11") || FolderExists(common + "/11") || FolderExists(common + "/12"));
  EXPECT_FALSE(window.IsEnabled(1));
  EXPECT_EQ(dialog.GetExitCode(), 0);
  unsetenv("SUITE_DATA");
}
