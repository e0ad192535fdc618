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

}  // namespace
