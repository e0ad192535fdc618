#include <gtest/gtest.h>

#include "member/model/joist/WTaperedJoist.h"

namespace {

using V = WTaperedJoist::Variable;
using Outcome = WTaperedJoist::Outcome;

WTaperedJoist SymmetricJoist() {
  WTaperedJoist joist;
  joist.limits = {0, 20, 0, 1};
  joist.SetLengthValue(240);
  joist.StoreValue(V::LeftTaperedEnd, 10);
  joist.StoreValue(V::RightTaperedEnd, 10);
  joist.StoreValue(V::TaperCrest, 120);
  return joist;
}

TEST(TaperedJoist, AChangedValueChangesADependentOne) {
  WTaperedJoist joist = SymmetricJoist();
  EXPECT_TRUE(joist.IsConsistent());
  EXPECT_EQ(joist.SetValue(V::LeftTaperedEnd, 12), Outcome::Done);
  EXPECT_FLOAT_EQ(joist.GetValue(V::RightTaperedEnd), 12);
  // The left end keeps its depth, because the user entered it last. So a new depth of the
  // right end changes one of the slopes instead.
  EXPECT_EQ(joist.SetValue(V::RightTaperedEnd, 10), Outcome::Done);
  EXPECT_FLOAT_EQ(joist.GetValue(V::LeftTaperedEnd), 12);
  EXPECT_TRUE(joist.IsConsistent());
}

TEST(TaperedJoist, RefusesValuesOutOfRange) {
  WTaperedJoist joist = SymmetricJoist();
  EXPECT_EQ(joist.SetValue(V::LeftTaperedEnd, 21), Outcome::OutOfRange);
  EXPECT_FLOAT_EQ(joist.GetValue(V::LeftTaperedEnd), 10);
  EXPECT_EQ(joist.SetValue(V::TaperCrest, 241), Outcome::OutOfRange);
  for (const V each : {V::RightTaperedEnd, V::LeftTaper, V::TaperCrest, V::RightTaper}) joist.SetFixed(each, true);
  EXPECT_EQ(joist.SetValue(V::LeftTaperedEnd, 12), Outcome::Unsolved);
  EXPECT_FLOAT_EQ(joist.GetValue(V::LeftTaperedEnd), 12);
}

TEST(TaperedJoist, ANewLengthMovesTheCrest) {
  WTaperedJoist joist = SymmetricJoist();
  joist.ChangeLength(300);
  EXPECT_FLOAT_EQ(joist.GetValue(V::TaperCrest), 150);
  EXPECT_TRUE(joist.IsConsistent());
  joist.ChangeLength(1200);
  EXPECT_LE(joist.GetValue(V::LeftTaperedEnd) + joist.GetValue(V::LeftTaper) * joist.GetValue(V::TaperCrest), 20.001f);
}

}  // namespace
