#include <gtest/gtest.h>

#include "common/base/SetRevert.h"
#include "common/text/ChoiceList.h"
#include "common/text/TextTools.h"
#include "common/text/TypedSlope.h"
#include "common/units/FeetInchText.h"
#include "common/units/RegionScope.h"
#include "platform/core/File.h"
#include "tests/platform/core/TestFolder.h"

TEST(FeetAndInches, AreReadAndWritten) {
  const RegionScope region(REGION::USA);
  const SetRevert display(DisplayUnitSystem, Imperial);
  for (const char* text : {"5.5", " 5.5' ", "66\"", "5-6", "5'6", "5'-6\"", "5' 6\""})
    EXPECT_EQ(ParseFeetInchText(text), 5.5) << text;
  EXPECT_EQ(ParseFeetInchText("-5' 6\""), -5.5);
  for (const char* text : {"", "five", "5 6", "5' 6 1/2\"", "5'--6", "inf"})
    EXPECT_FALSE(ParseFeetInchText(text)) << text;
  EXPECT_EQ(FormatFeetInchText(5.5, 2), "5' 6.00\"");
  EXPECT_EQ(FormatFeetInchText(-5 - 10 / 12.0, -2), "-5' 10\"");
  EXPECT_EQ(FormatFeetInchText(4.999, 2), "5' ");
  EXPECT_EQ(FormatFeetInchText(4.98, 0), "5' ");
  EXPECT_EQ(FormatFeetInchText(-0.001, 1), "0.0\"");
  EXPECT_EQ(FormatFeetInchText(5.5, 1, false), "5.50");
}

TEST(Slopes, AreReadInDegreesOrAsRiseIn12) {
  for (const auto& [typed, degrees] : {std::pair{"6/12", "26.56505"},
                                       {" 12 : 12 ", "45.00000"},
                                       {"4-1/2/12", "20.55605"},
                                       {"-3:12", "-14.03624"},
                                       {"22.5", "22.5"},
                                       {"22-1/2", "22-1/2"},
                                       {"x/12", "x/12"}})
    EXPECT_EQ(InDegrees({.text = typed}).text, degrees);
}

TEST(Decimals, AreAsManyAsTheNumberNeeds) {
  for (const auto& [x, decimals] : {std::pair{3.0f, 0}, {0.7f, 1}, {-1.15f, 2}, {5.125f, 3}, {0.0625f, 4}})
    EXPECT_EQ(DecimalsNeeded(x), decimals) << x;
}

TEST(PlainText, HasItsRepeatedBlanksRemoved) {
  EXPECT_EQ(CollapseBlanks("\t D.Fir-L \t No.2  "), "D.Fir-L No.2");
  const TestFolder folder;
  const std::string path = folder / "measured.txt";
  SaveTextFile(path, "one\n\n12 kN·m");
  const TextFileSize size = MeasureTextFile(path);
  EXPECT_EQ(std::pair(size.width, size.lines), std::pair(8, 3));
}

TEST(LengthLists, AreMergedOrReadByPosition) {
  const RegionScope region(REGION::Canada);
  const SetRevert display(DisplayUnitSystem, Metric);
  const float millimetres[] = {0, 38, 89}, inches[] = {0, 1.75f};
  const NumberStyle style{.length = Scale::Millimetre, .precision = 0, .truncation = TRUNCATION_STYLE::RemoveZeros};
  const ChoiceList merged = FillMergedLengthCombo(millimetres, inches, style);
  ASSERT_EQ(merged.texts.size(), 4u);
  EXPECT_EQ(merged.texts[0], ZeroText());
  EXPECT_EQ(merged.texts[2], "44.45");
  const int places[] = {0, 2, 7, 1};
  EXPECT_EQ(FillIndexedLengthCombo(millimetres, places, 2, style, [](std::string& text, int) { text += '*'; }),
            (ChoiceList{{ZeroText(), "89*"}, 1}));
}
