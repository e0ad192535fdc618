#pragma once
// The base of tests that try all controls of a form, and check whether each entry changes the report of a house.
#include <gtest/gtest.h>

#include "common/text/FieldState.h"
#include "tests/layoutapp/TolvaneTexts.h"
#include "tests/layoutapp/report/ReportHouse.h"
#include "tests/member/Country.h"

class EveryInput : public testing::TestWithParam<REGION> {
 protected:
  // Returns the report of the house, with new loads and a new design.
  static std::string Print(ReportHouse& house) {
    house.GenerateAll();
    house.Design();
    return Describe(house.Write());
  }

  // Returns the entry that a user makes in a field, and checks that the form offers
  // this choice. "+" ticks a box, "-" clears it.
  static FieldEntry Enter(const FieldStates& fields, int control, const char* text) {
    const FieldState& field = *FindField(fields, control);
    EXPECT_TRUE(field.IsOffered()) << control;
    FieldEntry entry = MakeEntry(field, text);
    entry.checked = text[0] == '+';
    if (field.choices && !field.choices->texts.empty() && !field.editable.value_or(false))
      EXPECT_NE(entry.index, -1) << control << " " << text << ": " << testing::PrintToString(field.choices->texts);
    return entry;
  }

  Country country_{GetParam()};
  TolvaneTexts texts_;
  LayoutSettings settings_;
};
