#include <gtest/gtest.h>

#include "platform/core/AskUser.h"
#include "platform/core/Errors.h"
#include "platform/ui/Controls.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/Form.h"
#include "platform/ui/driver/Driver.h"

namespace {

constexpr const char* forms = R"(
form 400 "Exchange"
  edit 401 "Name:" limit 5
  edit 402 "Plies:"
  edit 403 "Span:"
  check 404 "Wet"
  check 405 "Treated" three
  choice
    radio 406 "Dry"
    radio 407 "Moist"
    radio 408 "Wet"
  combo 409 "Species:" entries "D.Fir-L" "Hem-Fir" "S-P-F"
  combo 410 "Grade:" editable entries "No.1" "No.2"
  list 411 "Loads" entries "Dead" "Live"
form 420 "Controls"
  edit 421 "Depth:"
  edit 422 "Plies:" width 4 spin 423 range 1 6
  combo 424 "Type:" entries "Beam" "Joist"
  combo 425 "Size:" editable entries "38" "89"
  list 426 columns "Opening" "Place" lines 4
  tree 427 "Groups" lines 4
  button 428 "Close me"
  check 429 "By hand" manual
  tabs 430 entries "Exterior" "Interior"
form 440 "Growing"
  edit 441 "Plies:"
  edit 442 "Nails:" hidden
  check 443 "Wet"
  button 444 "Add"
form 460 "Suggesting"
  edit 461 "From:"
  edit 462 "To:"
  combo 463 "Size:" editable entries "60" "89"
  combo 464 "Length:" editable
)";

class ControlsTest : public testing::Test {
 protected:
  static void SetUpTestSuite() { CResources::Program().LoadText(forms, "controls"); }
};

class ExchangeDialog : public CDialog {
 public:
  ExchangeDialog() : CDialog(400) {}
  std::string name = "B1", species = "hem", grade = "Select", load = "live";
  int plies = 2, treated = 2, service = 1;
  float span = 4.2F;
  bool wet = true;
  int missing = 7;

 protected:
  void DoDataExchange(CDataExchange& exchange) override {
    exchange.skipMissing = true;
    exchange.Text(401, name, 5);
    exchange.Number(402, plies, {1, 6});
    exchange.Number(403, span, {0.5, 30});
    exchange.Check(404, wet);
    exchange.Check(405, treated);
    exchange.Radio(406, service);
    exchange.ListText(409, species);
    exchange.ShownText(410, grade);
    exchange.ListTextExact(411, load);
    exchange.Number(499, missing);
  }
};

TEST_F(ControlsTest, ExchangeMovesEveryKindOfValueBothWays) {
  ExchangeDialog dialog;
  dialog.Create();
  dialog.ShowWindow();
  Driver user(dialog);
  EXPECT_EQ(user.Text(403), "4.2");
  EXPECT_EQ(user.Text(409), "Hem-Fir");  // the value is "hem": the first entry that starts with it is chosen
  EXPECT_EQ(user.Text(410), "Select");   // the value isn't in the list, but is shown
  EXPECT_TRUE(user.IsOn(407));
  user.Type(401, "Girder").Type(402, "3").Click(404).Click(405).Click(408);
  user.Choose(409, "S-P-F").Type(410, "No.3").Choose(411, "Dead");
  ASSERT_TRUE(dialog.UpdateData());
  EXPECT_EQ(dialog.name, "Girde");  // the field accepts no more characters
  EXPECT_EQ(std::tuple(dialog.plies, dialog.span, dialog.wet, dialog.treated, dialog.service),
            std::tuple(3, 4.2F, false, 0, 2));
  EXPECT_EQ(dialog.species + "," + dialog.grade + "," + dialog.load, "S-P-F,No.3,Dead");
  EXPECT_EQ(dialog.missing, 7);

  const std::tuple<int, const char*, const char*> refused[] = {
      {402, "", "Please enter a number."},
      {402, "two", "Please enter a number."},
      {402, "2.5", "Please enter an integer."},
      {402, "7", "Please enter an integer between 1 and 6."},
      {403, "0.4", "Please enter a number between 0.5 and 30."}};
  for (const auto& [control, text, message] : refused) {
    const std::string former = user.Text(control);
    ScriptedUser answers;
    user.Type(control, text).Click(401);
    EXPECT_FALSE(dialog.UpdateData()) << text;
    EXPECT_EQ(answers.asked.size(), 1u);
    EXPECT_EQ(answers.asked[0].text, message);
    EXPECT_EQ(dialog.GetFocus(), dialog.GetDlgItem(control));
    user.Type(control, former);
  }
  EXPECT_EQ(dialog.plies, 3);
}

class ControlsDialog : public CDialog {
 public:
  ControlsDialog() : CDialog(420) {
    for (int control : {421, 422, 424, 425, 426, 427, 430})
      for (Notify what : {Notify::Changed, Notify::Selected, Notify::Chosen, Notify::Edited, Notify::FocusLost})
        On(control, what, [this, control, what] {
          static constexpr const char* names[] = {"clicked", "double", "changed", "selected", "chosen", "edited"};
          log += std::to_string(control) + " " + (what == Notify::FocusLost ? "left" : names[int(what)]) + "; ";
          // A change that the handler makes itself must not call the handler again.
          if (control == 421 && what == Notify::Changed) SetDlgItemText(421, GetDlgItemText(421) + "0");
        });
    On(428, Notify::Clicked, [this] {
      DestroyWindow();
      log += "closed; ";
    });
    On(429, Notify::Clicked, [this] { log += Control<CButton>(429).GetCheck() ? "on; " : "off; "; });
  }
  std::string Log() { return std::exchange(log, {}); }
  std::string log;
};

TEST_F(ControlsTest, WhatIsTypedAfterAClickReplacesTheEntryOfAList) {
  ControlsDialog dialog;
  dialog.Create();
  dialog.ShowWindow();
  dialog.Control<CComboBox>(425).SetWindowText("(unknown)");
  Driver(dialog).Click(421);
  Driver size(*dialog.GetDlgItem(425));
  size.ClickAt({8, 8}).TypeKeys("140");
  EXPECT_EQ(dialog.GetDlgItemText(425), "140");
  size.ClickAt({8, 8}).TypeKeys("5");  // a second click only places the cursor, so the 5 is inserted
  EXPECT_NE(dialog.GetDlgItemText(425), "5");
  dialog.Control<CComboBox>(425).SetWindowText("(unknown)");  // the text that a field shows after a refused entry
  size.ClickAt({8, 8}).TypeKeys("38");
  EXPECT_EQ(dialog.GetDlgItemText(425), "38");
  dialog.Control<CComboBox>(425).SetWindowText("At supports");
  size.DoubleClickAt({8, 8}).TypeKeys("24");
  EXPECT_EQ(dialog.GetDlgItemText(425), "24");
  for (const auto& [text, typed] : {std::pair{"12'-6\"", "14"}, {"5,2", "14"}, {"Post 3", "14 3"}}) {
    dialog.SetDlgItemText(422, text);
    Driver(*dialog.GetDlgItem(422)).DoubleClickAt({8, 8}).TypeKeys("14");
    EXPECT_EQ(dialog.GetDlgItemText(422), typed) << text;
  }
}

TEST_F(ControlsTest, OnlyTheUserCausesNoticesExceptInEditControls) {
  ControlsDialog dialog;
  dialog.Create();
  dialog.ShowWindow();
  Driver user(dialog);
  dialog.Log();

  dialog.SetDlgItemText(421, "24");
  EXPECT_EQ(dialog.Log(), "421 changed; ");
  EXPECT_EQ(user.Text(421), "240");
  dialog.SetDlgItemText(421, "240");
  dialog.Control<CComboBox>(424).SetCurSel(0);
  dialog.Control<CComboBox>(425).SetWindowText("64");
  EXPECT_EQ(dialog.Log(), "");

  user.Choose(424, "Joist");
  EXPECT_EQ(dialog.Log(), "421 left; 424 selected; 424 chosen; ");
  user.Type(425, "5");
  EXPECT_EQ(dialog.Log(), "424 left; 425 changed; ");
  dialog.SetDlgItemText(422, "5");
  dialog.Log();
  user.Type(422, "5").Press("Up").Press("Up");
  EXPECT_EQ(user.Text(422), "6");  // 6 is the greatest value of the range

  user.Click(429);
  // A click on this box only calls the handler, which doesn't tick it. So the box stays off.
  EXPECT_TRUE(dialog.log.ends_with("off; ")) << dialog.log;
  user.Click(428);
  EXPECT_TRUE(dialog.log.ends_with("closed; ")) << dialog.log;
}

TEST_F(ControlsTest, AnEntryOfAListThatIsTypedIsSelectedHoweverTheEntryEnds) {
  ControlsDialog dialog;
  dialog.Create();
  dialog.ShowWindow();
  Driver user(dialog);
  for (const bool leaves : {true, false}) {
    dialog.Control<CComboBox>(425).SetCurSel(0);
    user.Click(425);
    dialog.Log();
    user.Type(425, "89");
    leaves ? void(user.Press("Tab")) : void(CommitInput());
    EXPECT_EQ(dialog.Log(), "425 changed; 425 changed; 425 selected; 425 chosen; 425 left; ") << leaves;
  }
}

TEST_F(ControlsTest, EscapeChoosesNoEntryWhoseTextWasTyped) {
  ControlsDialog owner, dialog;
  owner.Create();
  owner.ShowWindow();
  Driver(owner)
      .InDialog([&](Driver& user) {
        user.Type(425, "89");
        dialog.Log();
        user.Press("Escape");
      })
      .Run([&] { dialog.DoModal(); });
  EXPECT_EQ(dialog.Log(), "");
}

TEST_F(ControlsTest, TheTabKeyStopsOnceInAGroupOfOptionsAtTheChosenOne) {
  ExchangeDialog dialog;
  dialog.Create();
  dialog.ShowWindow();
  Driver user(dialog);
  for (const int chosen : {407, 408, 406}) {
    dialog.service = chosen - 406;
    dialog.UpdateData(false);
    user.Click(401).Click(405).Press("Tab");
    EXPECT_EQ(dialog.GetFocus(), dialog.GetDlgItem(chosen));
    user.Press("Tab");
    EXPECT_EQ(dialog.GetFocus(), dialog.GetDlgItem(409));
    user.Press("Shift+Tab");
    EXPECT_EQ(dialog.GetFocus(), dialog.GetDlgItem(chosen));
  }
}

// Suggests what was typed in a field for the fields after it, when the user leaves the field.
class SuggestingDialog : public CDialog {
 public:
  SuggestingDialog() : CDialog(460) {
    On(461, Notify::FocusLost, [this] { SetDlgItemText(462, GetDlgItemText(461)); });
    On(462, Notify::FocusLost, [this] {
      auto& sizes = Control<CComboBox>(463);
      sizes.SetCurSel(sizes.FindStringExact(GetDlgItemText(462)));
    });
    On(463, Notify::FocusLost, [this] {
      auto& lengths = Control<CComboBox>(464);
      lengths.ResetContent();
      lengths.AddString(GetDlgItemText(463));
      lengths.SetWindowText(GetDlgItemText(463));
    });
    Create();
    ShowWindow();
  }
};

TEST_F(ControlsTest, ASuggestionIsReplacedByWhatIsTypedAfterTheTabKey) {
  for (const bool isFast : {false, true}) {
    SuggestingDialog dialog;
    Driver user(dialog);
    user.Click(461);
    const std::string keys = "60\t89\t5\t7";
    if (isFast) user.TypeKeys(keys);  // all keys wait, as if the program was busy
    for (const char key : isFast ? "" : keys) user.TypeKeys({key});
    for (const auto& [control, text] : {std::pair{461, "60"}, {462, "89"}, {463, "5"}, {464, "7"}})
      EXPECT_EQ(user.Text(control), text) << isFast;
  }
}

// Shows another line above its buttons when the user leaves a field.
class GrowingDialog : public CDialog {
 public:
  GrowingDialog() : CDialog(440) {
    On(441, Notify::FocusLost, [this] { ShowDlgItem(442); });
    for (const int control : {443, 444}) On(control, Notify::Clicked, [this, control] { clicked = control; });
    Create();
    ShowWindow();
  }
  int clicked = 0;
};

TEST_F(ControlsTest, AClickWorksAlthoughTheEntryBeforeItMovesTheControl) {
  for (const int control : {443, 444}) {
    GrowingDialog dialog;
    Driver user(dialog);
    const double top = dialog.GetDlgItem(control)->GetWindowRect().top;
    user.Settle().Type(441, "2").Click(control);
    EXPECT_GT(dialog.GetDlgItem(control)->GetWindowRect().top, top + 10);
    EXPECT_EQ(dialog.clicked, control);
  }
}

// Shows a question in a dialog when the user leaves a field, and then returns to this field.
class AskingDialog : public CDialog {
 public:
  AskingDialog() : CDialog(420) {
    On(421, Notify::FocusLost, [this] {
      ++left;
      if (GetDlgItemText(421) != "wrong") return;
      CDialog(400, this).DoModal();
      GetDlgItem(421)->SetFocus();
    });
    On(422, Notify::FocusLost, [this] { ++other; });
  }
  int left = 0, other = 0;
};

TEST_F(ControlsTest, AFieldMayAskWhenItIsLeftAndTakeTheFocusBack) {
  AskingDialog dialog;
  dialog.Create();
  dialog.ShowWindow();
  Driver user(dialog);
  user.InDialog([](Driver& question) { question.Press("Escape"); });
  user.Type(421, "wrong\t");
  EXPECT_EQ(dialog.left, 1);  // opening the question doesn't count as leaving another field
  EXPECT_EQ(dialog.other, 1);
  EXPECT_EQ(dialog.GetFocus(), dialog.GetDlgItem(421));
  user.Type(421, "right\t");
  EXPECT_EQ(dialog.left, 2);
  EXPECT_EQ(dialog.GetFocus(), dialog.GetDlgItem(422));
}

TEST_F(ControlsTest, ListsAreEditedSortedAndSelected) {
  ControlsDialog dialog;
  dialog.Create();
  dialog.ShowWindow();
  Driver user(dialog);
  auto& list = dialog.Control<CListCtrl>(426);
  list.AddRow({"Door", "2.5"}, 11);
  list.AddRow({"Window", "0.8"}, 12);
  list.SetColumnEditable(1);
  dialog.Log();
  user.DoubleClick(426, 0, 0);
  EXPECT_FALSE(list.IsEditing());  // names can't be edited
  user.DoubleClick(426, 1, 1);
  EXPECT_TRUE(list.IsEditing());
  user.TypeKeys("1.2\n");
  EXPECT_EQ(list.GetText(1, 1), "1.2");
  EXPECT_TRUE(dialog.log.ends_with("426 edited; ")) << dialog.log;
  EXPECT_EQ(list.GetLastEdit().former, "0.8");
  list.Reorder({1, 0});
  EXPECT_EQ(list.GetItemData(0), 12);
  EXPECT_EQ(list.GetCurSel(), 0);  // the selected row is still selected at its new place

  auto& sides = dialog.Control<CTabCtrl>(430);
  sides.SetItemText(1, "Other side");
  dialog.Log();
  user.Choose(430, "Other side");
  EXPECT_TRUE(dialog.log.ends_with("430 selected; ")) << dialog.log;
  EXPECT_EQ(sides.GetCurSel(), 1);

  auto& tree = dialog.Control<CTreeCtrl>(427);
  const CTreeCtrl::Item floor = tree.InsertItem("Floor 1"), beam = tree.InsertItem("B1", floor, 21);
  tree.Expand(floor);
  dialog.Log();
  tree.SelectItem(floor);
  EXPECT_EQ(dialog.Log(), "");
  user.Choose(427, "B1");
  EXPECT_TRUE(dialog.log.ends_with("427 selected; ")) << dialog.log;
  EXPECT_EQ(tree.GetSelectedItem(), beam);
  tree.DeleteItem(floor);
  EXPECT_EQ(tree.GetItemText(beam), "");  // the beam was deleted together with the floor above it
}

// Fills its list again after each edit, like a form that displays its changed data.
class RefillingDialog : public CDialog {
 public:
  RefillingDialog() : CDialog(420) {
    On(426, Notify::Edited, [this] { Fill(); });
  }
  void Fill() {
    auto& list = Control<CListCtrl>(426);
    std::vector<std::string> places;
    for (int row = 0; row < list.GetCount(); ++row) places.push_back(list.GetText(row, 1));
    if (places.empty()) places = {"2.5", "0.8", "1"};
    list.ResetContent();
    for (const std::string& place : places) list.AddRow({"Opening", place});
  }
};

TEST_F(ControlsTest, AListMayBeRefilledDuringItsOwnNotices) {
  RefillingDialog dialog;
  dialog.Create();
  dialog.ShowWindow();
  dialog.Fill();
  auto& list = dialog.Control<CListCtrl>(426);
  list.SetColumnEditable(1);
  Driver user(dialog);
  for (const int row : {0, 1, 2}) {
    // Types a new value into the second column of a row. Then chooses the first row, which ends the
    // edit, so the dialog fills its list again.
    user.DoubleClick(426, row, 1).TypeKeys("7").Choose(426, "Opening");
    EXPECT_EQ(list.GetText(row, 1), "7");
    EXPECT_EQ(list.GetCount(), 3);
  }
}

}  // namespace
