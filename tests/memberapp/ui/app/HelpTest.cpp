#include "memberapp/choices/InputControls.h"
#include "memberapp/choices/supports/SupportControls.h"
#include "platform/core/File.h"
#include "platform/core/Folders.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

class Help : public MembrixTest {
 protected:
  std::string PageOfF1() {
    Window().Press("F1");
    return Driver::TakeHelpPage();
  }
};

TEST_F(Help, F1ExplainsTheWindowThatTheUserIsIn) {
  EXPECT_EQ(PageOfF1(), "contents.md");
  NewLoaded();
  EXPECT_EQ(PageOfF1(), "members.md");
  std::string page;
  const auto ask = [&](Driver& dialog) {
    dialog.Press("F1");
    page = Driver::TakeHelpPage();
    dialog.Press("Escape");
  };
  Window().InDialog(ask).Press("Ctrl+L");
  EXPECT_EQ(page, "loads.md");
  Window().InDialog(ask).Choose(ID_APP_ABOUT);
  EXPECT_NE(page, "");
  Window().Press("Ctrl+R");
  EXPECT_EQ(PageOfF1(), "results.md");
  Window().Press("Alt+O");
  EXPECT_EQ(PageOfF1(), "concept.md");
  Window().InDialog(ask).Press("Alt+L");
  EXPECT_EQ(page, "groups.md");
}

TEST_F(Help, F1FollowsThePagesOfTheFormAndTheirDialogs) {
  NewLoaded();
  Input().Click(BearingForm::Length);
  EXPECT_EQ(PageOfF1(), "supports.md");
  Doc().GetFrame()->GetPicturePane().SetFocus();
  EXPECT_EQ(PageOfF1(), "members.md");
  Input().Click(SpanForm::Length);
  EXPECT_EQ(PageOfF1(), "members.md");
  Window()
      .InDialog([](Driver& dialog) {
        dialog.Press("F1");
        EXPECT_EQ(Driver::TakeHelpPage(), "supports.md");
        dialog.Press("Escape");
      })
      .Press("Ctrl+D");
  Window().Press("Ctrl+R").Press("Ctrl+G");
  EXPECT_EQ(PageOfF1(), "results.md");
}

class CanadianHelp : public MembrixTest {
 protected:
  CanadianHelp() : MembrixTest(REGION::Canada) {}
};

TEST_F(CanadianHelp, WithoutACopyOfTheStandardItsCommandSaysWhereToPutOne) {
  Window().Choose(MembrixCommand::CanadianStandard);
  EXPECT_EQ(Driver::TakeHelpPage(), "online.md");
}

TEST_F(Help, CommandsWithoutAWebSiteOpenAHelpPage) {
  namespace Command = MembrixCommand;
  for (const int command : {Command::OnlineHelp, Command::VideoTutorials, Command::USStandard, Command::USSupplement,
                            Command::CustomVersions, Command::ChangeHistory}) {
    Window().Choose(command);
    EXPECT_EQ(Driver::TakeHelpPage(), command == Command::OnlineHelp ? "contents.md" : "online.md") << command;
  }
}

TEST_F(Help, EveryLinkOfEveryProgramLeadsToAPage) {
  int links = 0;
  for (const std::string program : {"membrix", "bindero", "tabwright", "tolvane"}) {
    const std::string folder = FindResource(program + "/help");
    for (const std::string& page : ListFiles(folder)) {
      const std::string text = ReadTextFile(page);
      for (size_t at = 0; (at = text.find("](", at)) != text.npos; ++links) {
        at += 2;
        const std::string target = text.substr(at, text.find_first_of("#)", at) - at);  // without the heading
        EXPECT_TRUE(target.empty() || FileExists(JoinPath(folder, target))) << page << " names " << target;
      }
    }
  }
  EXPECT_GT(links, 0);
}

}  // namespace
