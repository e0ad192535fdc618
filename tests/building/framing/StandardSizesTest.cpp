#include <gtest/gtest.h>

#include "building/framing/Fasteners.h"
#include "building/framing/SheathingTables.h"
#include "building/framing/StandardSizes.h"
#include "common/base/SetRevert.h"
#include "common/units/RegionScope.h"

namespace {

TEST(StandardSizes, SpacingsAreFoundByValue) {
  RegionScope us(REGION::USA);
  EXPECT_EQ(FindSpacingIndex(GetStandardSpacings(), 16), 1);
  EXPECT_EQ(FindSpacingIndex(GetStandardSpacings(), 18), 2);
  EXPECT_EQ(FindSpacingIndex(GetStandardSpacings(), 30), -1);
  EXPECT_EQ(FindSpacingIndex(GetAlternateSpacings(), 12), -1);
  RegionScope canada(REGION::Canada);
  EXPECT_EQ(FindSpacingIndex(GetStandardSpacings(), 400), 1);
  EXPECT_EQ(FindSpacingIndex(GetAlternateSpacings(), 400), 0);
}

TEST(StandardSizes, ThicknessesAreFoundByValue) {
  struct Case {
    REGION region;
    float thickness;
    int index;
  };
  for (const Case& c : {Case{REGION::USA, 0, NoThickness},
                        {REGION::USA, 0.2f, BelowStandardThickness},
                        {REGION::USA, 0.3125f, 0},
                        {REGION::USA, 0.4f, 1},
                        {REGION::USA, 2, 10},
                        {REGION::Canada, 7.5f, 0},
                        {REGION::Canada, 13.5f, 4},
                        {REGION::Canada, 15.9f, 6}}) {
    RegionScope region(c.region);
    EXPECT_EQ(FindStandardThicknessIndex(c.thickness), c.index) << c.thickness;
  }
}

TEST(StandardSizes, DimensionTextsFollowTheCountry) {
  RegionScope canada(REGION::Canada);
  SetUnitFormats(false);
  EXPECT_EQ(FormatRoundedDimensionText(487, false), "480");
  EXPECT_EQ(FormatRoundedDimensionText(487.68f, false), "500");  // 487.68 mm are 19.2 in, a usual spacing of studs
  SetRevert display(DisplayUnitSystem, Imperial);
  SetUnitFormats(false);
  EXPECT_EQ(FormatRoundedDimensionText(510, false), "20");
}

// Metric spacings are named after the nominal spacings in inches. Any other spacing is converted to inches.
TEST(StandardSizes, MetricSpacingsAreNamedInInches) {
  RegionScope canada(REGION::Canada);
  SetRevert display(DisplayUnitSystem, Imperial);
  SetUnitFormats(false);
  const SetRevert places(Formats.LengthPrecision, 1);
  const std::pair<float, const char*> spacings[] = {{75, "3"},     {150, "6"},  {300, "12"},     {400, "16"},
                                                    {500, "19.2"}, {600, "24"}, {139.7f, "5.5"}, {152.4f, "6"}};
  for (const auto& [spacing, text] : spacings) EXPECT_EQ(FormatFastenerSpacing(spacing, false), text);
}

// Even if distances are shown in halves of an inch, a nail of 0.131 in isn't shown as 0, nor one of 2-3/8 as 2-1/2.
TEST(StandardSizes, AreNotRoundedToTheFormatOfDistances) {
  RegionScope usa(REGION::USA);
  const SetRevert fractions(Formats.FractionFormat, FRACTION_FORMAT::Fractions);
  const SetRevert halves(Formats.FractionDenominator, 2), feet(Formats.ImperialLengthStyle, Scale::Inch);
  INailing nailing;
  nailing.kind = FastenerKind::CommonNail;
  EXPECT_EQ(DescribeFastener(nailing, 8, FastenerText::Long), "8d (0.131\" x 2-1/2\")");
  EXPECT_EQ(FormatFastenerLength(2.375f, true), "2.375\"");
  EXPECT_EQ(FormatSheathingThickness(0.469f, true), "15/32\"");
}

}  // namespace
