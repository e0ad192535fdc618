#include <gtest/gtest.h>

#include "platform/ui/App.h"
#include "platform/ui/driver/RandomUser.h"
#include "platform/ui/qt/Posted.h"

namespace {

class AppWithoutWindows : public CWinApp {
 public:
  AppWithoutWindows() : CWinApp("Messages") {}
  bool InitInstance() override { return true; }
};

TEST(MessageBox, PostedActionsWaitUntilItIsAnswered) {
  AppWithoutWindows app;
  ASSERT_TRUE(app.Start({}));
  std::string order;
  PostAction([&] {
    PostAction([&] { order += "posted "; });
    TellUser("Too deep");
    order += "answered ";
  });
  const RandomUser user{.folder = "", .tell = [](const std::string&) {}};
  for (int visit = 0; visit < 2; ++visit) user.Work(1);
  EXPECT_EQ(order, "answered posted ");
}

TEST(MessageBox, ALongTextLeavesItsButtonOnTheScreen) {
  AppWithoutWindows app;
  ASSERT_TRUE(app.Start({}));
  std::string text;
  for (int line = 0; line < 30; ++line)
    text += "What a design has found in a building of many walls, and what helps against each of it\n";
  PostAction([&] { TellUser(text); });
  std::string told;
  const RandomUser user{.folder = "", .tell = [&](const std::string& event) { told += event; }};
  for (int visit = 0; visit < 2; ++visit) user.Work(1);
  EXPECT_EQ(told.substr(0, told.find(" to: ")), "answer OK");
}

}  // namespace
