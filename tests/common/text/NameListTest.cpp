#include <gtest/gtest.h>

#include "common/text/NameList.h"

TEST(NameList, JoinsNamesWithCommasAndAnd) {
  EXPECT_EQ(JoinTexts({"a", "", "b", "c"}), "a, b, c");
  EXPECT_EQ(JoinTexts({"a", "b"}, ","), "a,b");
  EXPECT_EQ(JoinTexts({}), "");
  EXPECT_EQ(JoinInSentence({"a", "b", "c"}), "a, b and c");
  std::string levels;
  for (const char* level : {"1", "2", "3"}) AppendToList(levels, level);
  EXPECT_EQ(levels, "1, 2, 3");
}
