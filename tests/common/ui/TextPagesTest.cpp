#include <gtest/gtest.h>

#include "common/ui/pages/TextPages.h"
#include "platform/core/Text.h"

namespace {

using Lines = std::vector<std::string>;
const std::string Rule(20, '='), Underline = "------|-------------", Dashes(20, '-');

// Returns the pages as texts, with a blank between the lines and "/" between the pages.
std::string Print(const Lines& lines, int linesPerPage) {
  std::string text;
  for (const std::vector<int>& page : BreakIntoPages(lines, 0, linesPerPage)) {
    if (!text.empty()) text += "/ ";
    for (const int line : page) text += Trim(lines[line]) + " ";
  }
  return ReplaceAll(ReplaceAll(ReplaceAll(Trim(text), Rule, "="), Underline, "-"), Dashes, "-");
}

TEST(TextPages, ATableThatGoesOnRepeatsItsHead) {
  const Lines table{"",  "SHEARS:", Rule, "Span|Shear", Underline, "1",    "2",   "3",
                    "4", "5",       "6",  Rule,         "",        "Text", "more"};
  EXPECT_EQ(Print(table, 9), "SHEARS: = Span|Shear - 1 2 3 4 / SHEARS: = Span|Shear - 5 6 =  Text / more");
  // The last row stays with the rule that closes the table.
  EXPECT_EQ(Print(table, 11), "SHEARS: = Span|Shear - 1 2 3 4 5 / SHEARS: = Span|Shear - 6 =  Text more");
  // The title may stand between two rules. The rule below a table then also begins the next one.
  const Lines check{Rule, "FACTORS", Rule, "Fb", "Fv", "E", "G", Rule, "DATA", Rule, "a", "b"};
  EXPECT_EQ(Print(check, 6), "= FACTORS = Fb Fv E / = FACTORS = G / = DATA = a b");
  // In the list of materials, all rules are single. A sum below a table is no title of the next one.
  const Lines list{"LIST",   Dashes, "Beams", Dashes, "a", "b", "c", Dashes,
                   "Joists", Dashes, "d",     "e",    "f", "g", "",  "            Total",
                   Dashes,   "h",    "i"};
  EXPECT_EQ(Print(list, 8), "LIST - Beams - a b c / - Joists - d e f g  / Total - h i");
  // The eccentric moments of a column have only the rule below their heads.
  const Lines moments{"a", "b", "", "Load|Moment", Underline, "1", "2", "3", Rule, "", "c"};
  for (const int lines : {4, 5}) EXPECT_TRUE(Print(moments, lines).starts_with("a b  / Load|Moment - 1 ")) << lines;
  EXPECT_EQ(Print(moments, 7), "a b  Load|Moment - 1 2 / Load|Moment - 3 =  c");
  // A rule between two spans stays with the rows above, since the repeated heads end with a rule, too.
  const Lines spans{Rule, "Span|Shear", Underline, "1", "1", "1", Underline, "2", "2", Rule};
  EXPECT_EQ(Print(spans, 6), "= Span|Shear - 1 1 / = Span|Shear - 1 - 2 / = Span|Shear - 2 =");
  // Load duration factors have other columns above than below.
  const Lines factors{"LC 4", Rule, "KD", Underline, "1", "2", Dashes, "Pl/Ps", Underline, "3", "4", Rule};
  for (const int lines : {7, 8, 9}) {
    const std::string pages = Print(factors, lines);
    EXPECT_TRUE(pages.starts_with("LC 4 = KD - 1 2 - / LC 4 = Pl/Ps - 3 4 =")) << pages;
  }
  EXPECT_EQ(Print(factors, 10), "LC 4 = KD - 1 2 - Pl/Ps - 3 / LC 4 = Pl/Ps - 4 =");
  // Short tables of logs have no rule at all.
  EXPECT_EQ(Print({"a", "", "Force", "L  R  Avg", "1 2 3", "4 5 6", "7 - 9", "", "a 1 2 3"}, 5),
            "a  Force L  R  Avg 1 2 3 / Force L  R  Avg 4 5 6 7 - 9  / a 1 2 3");
  EXPECT_EQ(Print({"a", "b", "", "Yield limits:", "Im Is", "1 2 3"}, 5), "a b  / Yield limits: Im Is 1 2 3");
  // The load combinations have no rule below their heads. In Canada there are also blank lines.
  EXPECT_EQ(Print({"LOADS", Rule, "LC#  ASCE#", "1: D", "2: D+L", "3: L", "4: S", "", "a"}, 6),
            "LOADS = LC#  ASCE# 1: D 2: D+L 3: L / LOADS = LC#  ASCE# 4: S  a");
  const Lines states{"LOADS", Rule, "", "LC#  State", "--- ---", "", "None", "", "1: D", "2: L", "3: S", "", "a"};
  EXPECT_EQ(
      Print(states, 8),
      "LOADS =  LC#  State --- ---  / LOADS = LC#  State --- --- None  1: D 2: L / LOADS = LC#  State --- --- 3: S  a");
  EXPECT_EQ(Print(states, 10), "LOADS =  LC#  State --- ---  None  1: D 2: L / LOADS = LC#  State --- --- 3: S  a");
}

TEST(TextPages, APageDoesNotEndWithAHeading) {
  const Lines table{"a", "b", "", "SHEARS", Rule, "Span|Shear", Underline, "1", "2", "3"};
  for (const int lines : {4, 5, 6, 7}) EXPECT_TRUE(Print(table, lines).starts_with("a b  / SHEARS = ")) << lines;
  EXPECT_EQ(Print({"a", "Plates:", "Face: ", "b", "c"}, 3), "a / Plates: Face: b / c");
  EXPECT_EQ(Print({"a", "Forces:", "", "", "b", "c"}, 4), "a / Forces:   b / c");
  EXPECT_EQ(Print({"a", "b", "", "LEVEL 2  ____", "c", "d"}, 4), "a b  / LEVEL 2  ____ c d");
  EXPECT_EQ(Print({"a", "b", "", "Forces", "", "c", "d"}, 5), "a b  / Forces  c d");
  EXPECT_EQ(Print({"a", "", "b", "", "c", "", "d"}, 4), "a  b  / c  d");  // no headings
  EXPECT_EQ(Print({"a:", "b:"}, 1), "a: / b:");
  EXPECT_EQ(Print({"a", "b"}, 2), "a b");
}

TEST(TextPages, LongLinesAreBrokenBelowTheirText) {
  EXPECT_EQ(BreakLongLines({"  one two three", "short"}, 10), (Lines{"  one two", "  three", "short"}));
  EXPECT_EQ(BreakLongLines({"Note:  one two three  "}, 16), (Lines{"Note:  one two", "       three"}));
  EXPECT_EQ(BreakLongLines({"é é é é"}, 5), (Lines{"é é é", "é"}));
  EXPECT_EQ(BreakLongLines({"  0123456789 a", ""}, 5), (Lines{"  0123456789 a", ""}));
}

}  // namespace
