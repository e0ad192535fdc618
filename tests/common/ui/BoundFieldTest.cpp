#include <gtest/gtest.h>

#include <thread>

#include "common/ui/BoundField.h"
#include "common/units/RegionScope.h"
#include "platform/core/AskUser.h"
#include "platform/ui/Controls.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/Form.h"
#include "platform/ui/driver/Driver.h"

namespace {

enum : int { Span = 11, Width = 12, Wet = 13, Name = 14, Rows = 15, Add = 16 };
constexpr const char* Form = R"(
form 700 "Bound"
  edit 11 "&Span:" unit
  combo 12 "Width:" editable
  check 13 "&Wet"
  edit 14 "Name:"
  list 15 columns "No." "Span"
  button 16 "Add"
  button 1 "OK"
)";
const QuantityField SpanLength{.kind = Quantity::Length, .above = 0, .atMost = 720};
const QuantityField SectionWidth{.kind = Quantity::ShortLength, .above = 0};

class BeamDialog : public CDialog {
 public:
  BeamDialog() : CDialog(700) {
    fields.Add({.describe = [this] { return Describe(); }, .apply = [this](auto& entry) { return Apply(entry); }});
    Create();
    fields.Show();
    ShowWindow();
  }
  float span = 144.0001f, width = 3.5;
  bool wet = false, closed = false;
  std::string name;
  ChoiceList rows;
  int changes = 0;
  BoundFields fields{*this, [this] { ++changes; }};

 private:
  void OnOK() override { closed = fields.Commit(); }
  FieldStates Describe() const {
    ChoiceList widths;
    for (const float listed : {1.5f, 3.5f}) widths.Add(SectionWidth.Write(listed), listed == width);
    return {ShowQuantity(Span, SpanLength, span),
            ShowEditableChoices(Width, widths, SectionWidth.Write(width)),
            ShowCheck(Wet, wet),
            ShowText(Name, name).EnabledIf(!wet),
            ShowChoices(Rows, rows),
            ShowControl(Add)};
  }
  Refusal Apply(const FieldEntry& entry) {
    switch (entry.control) {
      case Span:
        if (Refusal refusal = TakeQuantity(entry, SpanLength, span)) return refusal;
        if (rows.selected >= 0) rows.texts[rows.selected] = "1\t" + SpanLength.Write(span);
        break;
      case Width: return TakeQuantity(entry, SectionWidth, width);
      case Name: return TakeText(entry, name);
      case Wet: wet = entry.checked; break;
      case Rows: rows.selected = entry.index; break;
      case Add: rows.Add("1\t" + SpanLength.Write(span)); break;
    }
    return {};
  }
};

class BoundFieldTest : public testing::Test {
 protected:
  static void SetUpTestSuite() { CResources::Program().LoadText(Form, "bound"); }
  RegionScope region{REGION::USA};
  ScriptedUser told;
  BeamDialog form;
  Driver user{form};
};

TEST_F(BoundFieldTest, AnEntryChangesTheValueOnceAndTabbingThroughDoesNot) {
  user.Click(Span).Press("Tab").Press("Tab");
  EXPECT_EQ(form.changes, 0);
  EXPECT_EQ(form.span, 144.0001f);
  EXPECT_EQ(form.GetDlgItem(Span)->GetUnit(), "ft");

  user.Type(Span, "12' 6-1/2\t").Type(Width, "5-1/8\n");
  EXPECT_EQ(form.span, 150.5f);
  EXPECT_EQ(form.width, 5.125f);
  user.Choose(Width, "1-1/2").Click(Wet).Click(Add).Click(Add).Select(Rows, 1);
  EXPECT_EQ(form.width, 1.5f);
  EXPECT_FALSE(user.IsEnabled(Name));
  EXPECT_EQ(form.rows.selected, 1);
  EXPECT_EQ(form.changes, 7);
  user.Type(Width, "5-1/8\n").Choose(Width, "1-1/2");
  EXPECT_EQ(form.width, 1.5f) << "taken at once, though it was selected before";

  user.Type(Span, "20");
  EXPECT_TRUE(CommitInput());
  EXPECT_EQ(form.span, 240);
  EXPECT_TRUE(told.asked.empty());
}

TEST_F(BoundFieldTest, ARefusedEntryNamesTheFieldAndKeepsTheOldValue) {
  const std::string good = user.Text(Span);
  user.Type(Span, "61\n").Type(Name, "Świerk\t").Type(Span, "long");
  EXPECT_FALSE(CommitInput());
  user.Settle();
  ASSERT_EQ(told.asked.size(), 3u);
  EXPECT_EQ(told.asked[0].text, "\"Span\" takes a length above 0', up to 60'.");
  EXPECT_EQ(told.asked[1].text, "\"Name\" cannot contain \"Ś\": only Western European letters can be saved.");
  EXPECT_EQ(user.Text(Span), good);
  EXPECT_EQ(form.changes, 0);
  EXPECT_FALSE(form.closed);
  user.Click(IDOK);
  EXPECT_TRUE(form.closed);
}

TEST_F(BoundFieldTest, WhatIsTypedAfterEnterOrARefusalReplacesTheOldValue) {
  user.Type(Span, "10\n").TypeKeys("12\n").Type(Width, "5-1/8\n").TypeKeys("3\n");
  EXPECT_EQ(form.span, 144);
  EXPECT_EQ(form.width, 3);
  for (const char* end : {"\t", "\n"}) {
    user.Type(Span, std::string("61") + end).TypeKeys("10\n");
    EXPECT_EQ(form.span, 120);
    user.Type(Width, std::string("3.5x") + end).TypeKeys("5\n");
    EXPECT_EQ(form.width, 5);
    form.span = 144;
    form.width = 3.5;
    form.fields.Show();
  }
  EXPECT_EQ(told.asked.size(), 4u);
}

TEST_F(BoundFieldTest, AnEntryIsTakenBeforeTheNextControlIsUsed) {
  const auto selectedRow = [&] { return form.Control<CListCtrl>(Rows).GetCurSel(); };
  user.Type(Span, "10").Click(Add).Type(Span, "20").Click(Add).Select(Rows, 0);
  user.Type(Span, "30").Select(Rows, 1);
  EXPECT_EQ(form.span, 360);
  EXPECT_EQ(form.rows.texts, (std::vector<std::string>{"1\t30", "1\t20"}));
  EXPECT_EQ(form.rows.selected, 1);
  EXPECT_EQ(selectedRow(), 1);

  user.Type(Span, "31").Press("Alt+W");
  EXPECT_EQ(form.span, 372);
  std::this_thread::sleep_for(std::chrono::milliseconds(150));  // Qt shows the box pressed for a moment, then ticks it
  user.Settle();
  EXPECT_TRUE(form.wet);
  user.Type(Span, "30").Click(Wet);
  EXPECT_FALSE(form.wet);

  // The next action doesn't happen if the entry is refused.
  for (const auto& next : std::initializer_list<std::function<void()>>{
           [&] { user.Select(Rows, 0); }, [&] { user.DoubleClick(Rows, 0); }, [&] { user.Click(Add); },
           [&] { user.Click(Wet); }, [&] { user.Press("Alt+W"); }, [&] { user.Click(IDOK); }}) {
    told.asked.clear();
    user.Type(Span, "61");
    next();
    EXPECT_EQ(told.asked.size(), 1u);
    EXPECT_EQ(user.Text(Span), "30");
    EXPECT_TRUE(form.GetDlgItem(Span)->HasFocus());
    EXPECT_EQ(selectedRow(), 1);
    EXPECT_EQ(form.rows.texts.size(), 2u);
    EXPECT_FALSE(form.wet || user.IsOn(Wet) || form.closed);
  }
  user.Type(Span, "61").Press("Escape");
  EXPECT_EQ(told.asked.size(), 1u) << "Escape drops the entry";
}

TEST_F(BoundFieldTest, TheNextRowOfALongListIsTheOneUnderTheMouse) {
  constexpr int Count = 60, Edited = 40, Next = 38;
  for (int row = 0; row < Count; ++row) form.rows.Add("1\t10");
  form.fields.Show();
  user.Select(Rows, Edited).Type(Span, "20").Select(Rows, Next);
  EXPECT_EQ(form.rows.texts[Edited], "1\t20");
  EXPECT_EQ(form.rows.selected, Next);
}

// A click changes a box before the form reads the text that was typed last. Reading this text must not reset the box.
TEST_F(BoundFieldTest, AClickedBoxStaysTickedWhenAPendingEntryIsRead) {
  form.SetDlgItemText(Span, "10");
  form.Control<CButton>(Wet).SetCheck(1);
  EXPECT_TRUE(form.fields.Commit());
  EXPECT_EQ(form.span, 120);
  EXPECT_EQ(form.Control<CButton>(Wet).GetCheck(), 1);
}

// A deflection limit of 1 / 3e38 gave a file that couldn't be opened.
TEST(QuantityField, RefusesValuesThatFilesCannotContain) {
  EXPECT_FALSE((QuantityField{.above = 0}).Read("3e38"));
  EXPECT_FALSE((QuantityField{.kind = Quantity::Force}).Read("1e12"));
  EXPECT_FALSE((QuantityField{.above = 0}).Read("1e-45"));
  EXPECT_FALSE(SpanLength.Read("1e-30"));
  EXPECT_TRUE((QuantityField{.above = 0}).Read("2500000"));
}

TEST(QuantityField, WritesAndReadsTheSameValueInBothUnitSystems) {
  const RegionScope region(REGION::USA);
  const QuantityField lineLoad{.kind = Quantity::LineLoad}, factor{.atLeast = 0.1f, .atMost = 2, .name = "Factor"};
  EXPECT_EQ(SectionWidth.Write(1.55f), "1.55");
  EXPECT_EQ(factor.Write(1.125f), "1.125");
  EXPECT_EQ(factor.Read("1-1/2").value, 1.5f);
  EXPECT_EQ(factor.Read("3").reason, "Factor takes a number from 0.1 to 2.");
  EXPECT_EQ(lineLoad.GetUnit(), "plf");
  EXPECT_FLOAT_EQ(lineLoad.Read("120").value, 10);

  DisplayUnitSystem = Metric;
  SetUnitFormats(true);
  EXPECT_EQ(SpanLength.Write(144), "3.6576");
  EXPECT_EQ(SpanLength.Read(SpanLength.Write(720)).value, 720);
  EXPECT_EQ(SectionWidth.GetUnit(), "mm");
  EXPECT_NEAR(lineLoad.Read("1.7513").value, 10, 0.001);
}

}  // namespace
