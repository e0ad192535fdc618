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

// A message about things that a user has named must not be empty because their names are.
TEST(NameList, ShowsNamesThatNobodyCanRead) {
  std::string names;
  for (const char* name : {"", " ", "\u00A0\u00AD", "\u200B", "Wall 1"}) AppendName(names, name);
  EXPECT_EQ(names, "(no name), (no name), (no name), (no name), Wall 1");
}
