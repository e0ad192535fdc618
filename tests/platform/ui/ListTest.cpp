#include <gtest/gtest.h>

#include <functional>

#include "platform/ui/Controls.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/Form.h"
#include "platform/ui/driver/Driver.h"

namespace {

struct ListDialog : CDialog {
  explicit ListDialog(int form = 990) : CDialog(form) {
    On(991, Notify::Selected, [this] { ++selections; });
  }
  int selections = 0;
};

TEST(ListTest, EnterDoesWhatADoubleClickDoes) {
  CResources::Program().LoadText("form 996 \"Sections\"\n  list 991 entries \"2x8\" \"2x10\"\n", "enter.form");
  struct Opening : ListDialog {
    Opening() : ListDialog(996) {
      On(991, Notify::DoubleClicked, [this] { opened = Control<CListCtrl>(991).GetCurSel(); });
    }
    int opened = -1;
  } dialog;
  dialog.Create();
  dialog.ShowWindow();
  Driver(dialog).Select(991, 1).Press("Return");
  EXPECT_EQ(dialog.opened, 1);
}

TEST(ListTest, CellStaysOpenUntilItsTextIsTaken) {
  CResources::Program().LoadText("form 990 \"Loads\"\n  list 991 columns \"Load\" \"Width\" wide lines 5\n",
                                 "list.form");
  ListDialog dialog;
  dialog.Create();
  dialog.ShowWindow();
  auto& list = dialog.Control<CListCtrl>(991);
  list.AddRow({"Dead", "12"});
  list.SetColumnEditable(1);
  list.SetCellCheck([](int, int, const std::string& text) { return !text.empty(); });

  Driver user(dialog);
  const auto type = [&](const std::string& key) { user.Press(key).Press("Return").Settle(); };
  list.SetColumnEditable(0);
  user.Select(991, 0);
  EXPECT_FALSE(list.IsEditing()) << "a click in the first column only selects";
  user.DoubleClick(991, 0, 1);  // the first click of the double click opens the cell
  type("Delete");
  EXPECT_EQ(list.GetText(0, 1), "12");
  type("7");
  EXPECT_EQ(list.GetText(0, 1), "7");

  user.DoubleClick(991, 0, 1);
  type("Delete");
  user.Press("Escape").Settle();
  EXPECT_EQ(list.GetText(0, 1), "7");

  user.DoubleClick(991, 0, 1);
  user.TypeKeys("8");
  EXPECT_TRUE(CommitInput()) << "as before saving";
  EXPECT_EQ(list.GetText(0, 1), "8");
  EXPECT_FALSE(list.IsEditing());
}

TEST(ListTest, TheFirstArrowKeySelectsTheFirstRow) {
  CResources::Program().LoadText("form 992 \"Grades\"\n  edit 993 \"Name\"\n  list 991 \"Grades\"\n", "arrows.form");
  ListDialog dialog(992);
  dialog.Create();
  dialog.ShowWindow();
  auto& list = dialog.Control<CListCtrl>(991);
  for (const char* grade : {"SS", "No.1"}) list.AddString(grade);
  Driver user(dialog);
  user.Click(993).Press("Tab");
  EXPECT_EQ(list.GetCurSel(), -1);
  user.Press("Down");
  EXPECT_EQ(list.GetCurSel(), 0);
  user.Press("Down");
  EXPECT_EQ(list.GetCurSel(), 1);
  EXPECT_EQ(dialog.selections, 2);
}

// The form still shows the values of the selected row.
TEST(ListTest, AClickBelowTheRowsKeepsTheSelectedRow) {
  CResources::Program().LoadText("form 988 \"Spans\"\n  list 991 entries \"16'\" \"20'\" lines 8\n", "below.form");
  ListDialog dialog(988);
  dialog.Create();
  dialog.ShowWindow();
  auto& list = dialog.Control<CListCtrl>(991);
  Driver(dialog).Select(991, 1).In(list).ClickAt(list.GetClientRect().BottomRight() - CSize(20, 20));
  EXPECT_EQ(list.GetCurSel(), 1);
}

// The form may replace the rows after an edit, or show a message. So it is told when the cell has closed, but before
// the next control that the user clicks.
TEST(ListTest, AnEditedCellIsClosedBeforeTheFormIsTold) {
  CResources::Program().LoadText(
      "form 997 \"Loads\"\n  button 998 \"Delete\"\n  combo 999 \"Level\" entries \"1\" \"2\"\n  edit 993 \"From\"\n"
      "  list 991 columns \"Type\" \"Name\"\n",
      "renaming.form");
  struct Renaming : CDialog {
    Renaming() : CDialog(997) {
      On(991, Notify::Edited, [this] {
        events += List().IsEditing() ? "open " : "closed ";
        Fill();
      });
      On(998, Notify::Clicked, [this] { events += "button", Fill(); });
      On(999, Notify::Chosen, [this] { events += "choice", Fill(); });
    }
    CListCtrl& List() { return Control<CListCtrl>(991); }
    void Fill() {
      List().ResetContent();
      for (const char* name : {"Roof", "Wall"}) List().AddRow({"Dead", name});
      List().SetColumnEditable(1);
    }
    std::string events;
  };
  struct Next {
    const char* events;
    std::function<void(Driver&)> action;
  };
  for (const Next& next : {Next{"closed button", [](Driver& user) { user.Click(998); }},
                           {"closed choice", [](Driver& user) { user.Choose(999, "2"); }},
                           {"closed ", [](Driver& user) { user.Click(993); }},
                           {"closed ", [](Driver& user) { user.Select(991, 1); }},
                           {"closed ", [](Driver& user) { user.Press("Tab"); }},
                           {"closed ", [](Driver& user) { user.Press("Return"); }}}) {
    Renaming dialog;
    dialog.Create();
    dialog.ShowWindow();
    dialog.Fill();
    Driver user(dialog);
    user.DoubleClick(991, 0, 1).TypeKeys("Sign");
    ASSERT_TRUE(dialog.List().IsEditing());
    next.action(user);
    user.Settle();
    EXPECT_EQ(dialog.events, next.events);
    EXPECT_FALSE(dialog.List().IsEditing());
  }
}

}  // namespace
