#include <gtest/gtest.h>

#include "platform/core/AskUser.h"
#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/ui/Controls.h"
#include "platform/ui/FileDialog.h"
#include "platform/ui/Form.h"
#include "platform/ui/Help.h"
#include "platform/ui/Menu.h"
#include "platform/ui/Progress.h"
#include "platform/ui/PropertySheet.h"
#include "platform/ui/driver/Driver.h"
#include "tests/Folders.h"

namespace {

class DialogTest : public testing::Test {
 protected:
  static void SetUpTestSuite() {
    std::string forms = "form 300 \"Design\"\n  edit 10 \"Factor:\"\n";
    for (int page = 301; page < 310; ++page)
      forms += "form " + std::to_string(page) + " \"Page " + std::to_string(page) + "\"\n  check 11 \"Show loads\"\n";
    forms += "form 320 \"Run\"\n  button 20 \"Design\"\n  button 21 \"More\"\n  text 22 \"\"\n";
    CResources::Program().LoadText(forms, "dialogs");
  }
};

class FactorPage : public CPropertyPage {
 public:
  FactorPage() : CPropertyPage(300) {}
  double factor = 1;
  std::string calls;

 protected:
  void DoDataExchange(CDataExchange& exchange) override { exchange.Number(10, factor, {0, 2}); }
  bool OnInitDialog() override {
    calls += "init ";
    return CPropertyPage::OnInitDialog();
  }
  void OnSetActive() override { calls += "active "; }
  void OnOK() override { calls += "ok "; }
  std::string GetHelpTopic() const override { return "165"; }
};

class ShowPage : public CPropertyPage {
 public:
  explicit ShowPage(int form = 301) : CPropertyPage(form) {}
  bool loads = false;
  int accepted = 0;

 protected:
  void DoDataExchange(CDataExchange& exchange) override { exchange.Check(11, loads); }
  void OnOK() override { ++accepted; }
};

// Numbers of the controls that belong to the sheet itself: its tabs, and its list of pages.
constexpr int tabs = 101, entries = 100;

TEST_F(DialogTest, IsAsWideAsItsTitle) {
  CDialog dialog(320);
  dialog.Create();
  dialog.ShowWindow();
  Driver user(dialog);
  const CRect before = user.Settle().GetWindow().GetWindowRect();
  dialog.SetWindowText("A title that is much longer than all that stands in its small window");
  const CRect after = user.Settle().GetWindow().GetWindowRect();
  EXPECT_GT(after.Width(), 300);
  EXPECT_GT(after.Width(), before.Width());
  EXPECT_EQ(after.Height(), before.Height());
}

TEST_F(DialogTest, SheetKeepsTheUserOnAPageWithARefusedValue) {
  FactorPage factor;
  ShowPage show, unseen(302);
  CPropertySheet sheet("Settings");
  for (CPropertyPage* page : std::initializer_list<CPropertyPage*>{&factor, &show, &unseen}) sheet.AddPage(*page);
  ScriptedUser user;
  Driver driver(sheet);
  driver.InDialog([&](Driver& dialog) {
    dialog.In(factor).Type(10, "3");
    dialog.Choose(tabs, "Page 301");
    EXPECT_EQ(sheet.GetActiveIndex(), 0);
    dialog.Click(IDOK);
    EXPECT_EQ(user.asked.size(), 2u);
    EXPECT_EQ(user.asked[0].text, "Please enter a number between 0 and 2.");
    dialog.In(factor).Type(10, "1.5").Press("F1");
    EXPECT_EQ(user.asked.back().text, "There is no help on this subject.");
    SaveTextFile(BuildPath("165.htm"), "<h1>Factors</h1><p>From 0 to 2.</p>");
    SetHelpFolder(BuildPath());
    dialog.Click(9);
    EXPECT_EQ(user.asked.size(), 3u);
    dialog.Choose(tabs, "Page 301").In(show).Click(11);
    dialog.Choose(tabs, "Design").Click(IDOK);
  });
  int result = 0;
  driver.Run([&] { result = sheet.DoModal(); });
  EXPECT_EQ(result, IDOK);
  EXPECT_EQ(factor.factor, 1.5);
  EXPECT_EQ(factor.calls, "init active active ok ");
  EXPECT_TRUE(show.loads);
  EXPECT_EQ(show.accepted, 1);
  EXPECT_EQ(unseen.accepted, 0);  // this page was never shown
}

TEST_F(DialogTest, HelpFindsWordsInAllPages) {
  const std::string folder = BuildPath("help/pages");
  CreateFolders(folder);
  SaveTextFile(JoinPath(folder, "contents.md"), "# First steps\nDraw a wall. The *roof* comes later.\n");
  SaveTextFile(JoinPath(folder, "walls.md"),
               "# Walls\nA wall.\n\nIs **roof uplift** included? No.\n\nUplift again.\n\nThe load case is LC #1.\n");
  SetHelpFolder(folder);
  ASSERT_TRUE(ShowFirstHelpPage());
  EXPECT_EQ(Driver::FindInHelp("ROOF"), "Draw a wall. The roof comes later.");
  EXPECT_EQ(Driver::FindInHelp("uplift roof"), "Is roof uplift included? No.");
  EXPECT_EQ(Driver::FindInHelp("uplift"), "Uplift again.");
  EXPECT_EQ(Driver::FindInHelp("LC #"), "The load case is LC #1.");
  EXPECT_EQ(Driver::FindInHelp("hurricane"), "The load case is LC #1.");  // not found, so the page doesn't scroll
  EXPECT_EQ(Driver::TakeHelpPage(), "walls.md");
  SetHelpFolder("");
}

TEST_F(DialogTest, LinksInTheHelpLeadToTheirSection) {
  const std::string folder = BuildPath("help/sections");
  CreateFolders(folder);
  std::string text = "# Loads\n[to wind](#wind) [to snow](#snow) [to beams](beams.md#steel)\n";
  for (const char* section : {"Snow", "Wind", "Rain"}) {
    text += std::string("\n## ") + section + "\n";
    for (int line = 0; line < 60; ++line) text += "A load.\n\n";
  }
  SaveTextFile(JoinPath(folder, "contents.md"), text);
  std::string beams = "# Beams\n";
  for (int line = 0; line < 60; ++line) beams += "A beam.\n\n";
  SaveTextFile(JoinPath(folder, "beams.md"), beams + "## Steel\n" + beams);
  SetHelpFolder(folder);
  ASSERT_TRUE(ShowFirstHelpPage());
  for (const auto& [link, section] : {std::pair{"to wind", "Wind"}, {"to snow", "Snow"}, {"to beams", "Steel"}})
    EXPECT_EQ(Driver::ClickInHelp(link), section) << link;
  EXPECT_EQ(Driver::TakeHelpPage(), "beams.md");
  SetHelpFolder("");
}

TEST_F(DialogTest, FileNamesMayContainQuotes) {
  FileChoice choice{.folder = BuildPath(), .filters = {"Beams (*.qzb)"}};
  const std::string path = BuildPath("Beam \"B1\" 12\" deep.qzb");
  RemoveFile(path);
  std::string chosen;
  ScriptedUser user{Answer::Yes};
  CDialog window(320);
  Driver driver(window);
  driver.InFileDialog("Beam \"B1\" 12\" deep").Run([&] { chosen = ChooseFileToSave(choice, nullptr); });
  EXPECT_EQ(chosen, path);
  SaveTextFile(path, "");
  driver.InFileDialog(GetFileName(path)).Run([&] { chosen = ChooseFileToSave(choice, nullptr); });
  EXPECT_EQ(chosen, path);
  EXPECT_EQ(user.asked.size(), 1u);  // the question whether to replace the file
  driver.InFileDialog(GetFileName(path)).Run([&] { chosen = ChooseFileToOpen(choice, nullptr); });
  EXPECT_EQ(chosen, path);
}

// Saving adds the extension to a typed name. Opening has to find the file by the same name.
TEST_F(DialogTest, AFileIsOpenedByTheNameThatItWasSavedBy) {
  const std::string folder = BuildPath("names");
  CreateFolders(folder);
  for (const char* name : {"house1.qzbu", "house v1.2.qzcu", "both.qzcu", "both.qzbu"})
    SaveTextFile(JoinPath(folder, name), "");
  FileChoice choice{.folder = folder, .filters = {"Beams (*.qzb *.qzbu)", "Columns (*.qzc *.qzcu)"}};
  const ScriptedUser user;  // file dialogs only open if there is a user
  CDialog window(320);
  Driver driver(window);
  for (const auto& [typed, name] : {std::pair("house1", "house1.qzbu"), std::pair("house v1.2", "house v1.2.qzcu"),
                                    std::pair("both", "both.qzbu"), std::pair("both.qzcu", "both.qzcu")}) {
    std::string chosen;
    driver.InFileDialog(typed).Run([&] { chosen = ChooseFileToOpen(choice, nullptr); });
    EXPECT_EQ(GetFileName(chosen), name);
  }
}

TEST_F(DialogTest, SheetWithManyPagesListsThem) {
  std::vector<std::unique_ptr<ShowPage>> pages;
  CPropertySheet sheet("Settings", nullptr, 2);
  for (int form = 301; form < 310; ++form) sheet.AddPage(*pages.emplace_back(std::make_unique<ShowPage>(form)));
  Driver driver(sheet);
  driver.InDialog([&](Driver& dialog) {
    EXPECT_EQ(sheet.GetActiveIndex(), 2);
    dialog.Choose(entries, "Page 307");
    EXPECT_EQ(sheet.GetActiveIndex(), 6);
    dialog.In(*pages[6]).Click(11);
    dialog.Grab(BuildPath("sheet.png"));
    EXPECT_EQ(dialog.FindClipped(), std::vector<std::string>());
    dialog.Press("Escape");
  });
  int result = 0;
  driver.Run([&] { result = sheet.DoModal(); });
  EXPECT_EQ(result, IDCANCEL);
  EXPECT_FALSE(pages[6]->loads);
}

// Designs a hundred members behind a progress window, and shows a menu that is made at run time.
class RunDialog : public CDialog {
 public:
  RunDialog() : CDialog(320) {
    On(20, Notify::Clicked, &RunDialog::OnDesign);
    On(21, Notify::Clicked, &RunDialog::OnMore);
  }
  int designed = 0, chosen = 0;
  bool posted = false, postedDuringRun = false;

 private:
  void OnDesign() {
    Post([this] { posted = true; });
    CProgressDialog progress("Designing", this);
    progress.Open(100, "Determining sections for each group...");
    for (designed = 0; designed < 100;) {
      ++designed;
      const auto until = std::chrono::steady_clock::now() + std::chrono::milliseconds(5);
      while (std::chrono::steady_clock::now() < until) continue;
      if (!progress.Step()) break;
    }
    postedDuringRun = posted;
  }
  void OnMore() {
    chosen = TrackPopupMenu({{5, "&Beam"}, {}, {0, "Columns", true, false, {{7, "Wood"}}}, {6, "Wall", false}}, {});
  }
};

TEST_F(DialogTest, LongRunStopsWhenItsUserCancels) {
  RunDialog dialog;
  dialog.Create();
  dialog.ShowWindow();
  Driver user(dialog);
  ScriptedUser answers;
  user.InDialog([&](Driver& progress) {
    progress.Grab(BuildPath("progress.png"));
    EXPECT_EQ(progress.FindClipped(), std::vector<std::string>());
    EXPECT_THROW(user.Click(20), SuiteError);  // behind the progress window, the dialog takes no input
    progress.Click(IDCANCEL);
  });
  user.Click(20);
  EXPECT_GT(dialog.designed, 0);
  EXPECT_LT(dialog.designed, 100);
  EXPECT_FALSE(dialog.postedDuringRun);
  EXPECT_TRUE(dialog.posted);
  EXPECT_TRUE(dialog.GetDlgItem(20)->HasFocus());  // keys go to the dialog again

  user.InMenu("Beam").Click(21);
  EXPECT_EQ(dialog.chosen, 5);
  user.InMenu("Wall");
  EXPECT_THROW(user.Click(21), SuiteError);  // the menu entry "Wall" is disabled
  EXPECT_EQ(dialog.chosen, 0);
}

TEST_F(DialogTest, AFormLargerThanTheScreenIsScrolledByTheKeyboardAboveItsButtons) {
  std::string form = "form 330 \"Long\"\n";
  for (int edit = 1001; edit <= 1060; ++edit) form += "  edit " + std::to_string(edit) + " \"Value:\"\n";
  form += "  buttons\n    button 1 \"OK\"\n";
  CResources::Program().LoadText(form, "long");
  CDialog dialog(330);
  dialog.Create();
  dialog.ShowWindow();
  const double height = dialog.GetClientRect().Height();
  EXPECT_LT(height, dialog.GetDlgItem(1001)->GetWindowRect().Height() * 60);
  const CRect ok = dialog.GetDlgItem(IDOK)->GetWindowRect();
  EXPECT_LT(ok.bottom, dialog.GetWindowRect().bottom + 1);
  Driver user(dialog);
  user.Click(1001).Press("Shift+Tab").Press("Shift+Tab").Settle();
  EXPECT_TRUE(dialog.GetDlgItem(1060)->HasFocus());
  EXPECT_LT(dialog.GetDlgItem(1060)->GetWindowRect().bottom, ok.top + 1);
}

class FailingDialog : public CDialog {
 public:
  FailingDialog() : CDialog(320) {
    On(20, Notify::Clicked, [] { throw SuiteError("The disk is full."); });
  }
};

TEST_F(DialogTest, AnUncaughtFailureIsReportedAndTheProgramContinues) {
  FailingDialog dialog;
  dialog.Create();
  dialog.ShowWindow();
  ScriptedUser user;
  Driver(dialog).Click(20).Click(20);
  ASSERT_EQ(user.asked.size(), 2u);
  EXPECT_EQ(user.asked[0].text, "The disk is full.");
}

}  // namespace
