#include <gtest/gtest.h>

#include "platform/core/Text.h"

TEST(Format, PrintsWhatPrintfDoesAndShowsWhatIsWrong) {
  EXPECT_EQ(Format("%-6.3s|%6s|", "größer", "é"), "grö   |     é|");
  EXPECT_EQ(Format("%*.*f|%#.0f|%+d|%05d|%x|%%", 8, 2, 3.14159, 2.0, 7, 42, 255), "    3.14|2.|+7|00042|ff|%");
  EXPECT_EQ(Format("%ld %u %5.1f%c", -3L, 7u, 2, 'x'), "-3 7   2.0x");
  EXPECT_EQ(Format("%d of %d, %s, %n, %", 1), "1 of (?), (?), (?), (?)");
  EXPECT_EQ(Format("%d|%s", "text", 5), "(?)|(?)");
  EXPECT_EQ(Format("%s", "%s%n%d"), "%s%n%d");
  EXPECT_LT(Format("%999999999d%*f", 1, 2000000000, 1.0).size(), 100000u);
  EXPECT_EQ(FormatNumbered("%2 before %1, 100% %3", "a", 2), "2 before a, 100% (?)");
}

TEST(Text, ComparesWithoutCaseAlsoAccentedLetters) {
  EXPECT_TRUE(EqualNoCase("ÉPINETTE Ÿ", "épinette ÿ"));
  EXPECT_LT(CompareNoCase("beam", "Beams"), 0);
  EXPECT_GT(CompareNoCase("b", "A"), 0);
  EXPECT_TRUE(StartsWithNoCase("Épinette", "éPI"));
  EXPECT_EQ(ToUpper("Œuvre × ÿ"), "ŒUVRE × Ÿ");
}

TEST(Text, ConvertsToAndFromWindows1252) {
  std::string all;
  for (int i = 1; i < 256; ++i) all += static_cast<char>(i);
  EXPECT_EQ(ToWindows1252(FromWindows1252(all)), all);
  EXPECT_EQ(ToWindows1252("½ – € 木 \xC3"), "\xBD \x96 \x80 ? ?");
  EXPECT_FALSE(IsUtf8("d\xE9j\xE0"));
  EXPECT_TRUE(IsUtf8("déjà"));
}

TEST(Text, ParsesOnlyWholeNumbersWithAPoint) {
  double value = -1;
  EXPECT_TRUE(ParseNumber(" +1.5 ", value));
  EXPECT_EQ(value, 1.5);
  for (const char* wrong : {"", " ", "1,5", "1.5x", "nan", "inf", "1e999", "0x10", "+-1"}) {
    EXPECT_FALSE(ParseNumber(wrong, value)) << wrong;
  }
  EXPECT_EQ(value, 1.5);
  long long integer = 0;
  EXPECT_TRUE(ParseInteger("-12", integer));
  EXPECT_EQ(integer, -12);
  EXPECT_FALSE(ParseInteger("99999999999999999999", integer));
}
