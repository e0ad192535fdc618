#include <gtest/gtest.h>

#include <random>

#include "common/base/SetRevert.h"
#include "common/settings/FormatSettings.h"
#include "common/units/QuantityField.h"
#include "common/units/QuantityText.h"
#include "common/units/RegionScope.h"
#include "common/units/UnitConversion.h"

namespace {
constexpr auto Fractions = FRACTION_FORMAT::Fractions;
constexpr auto Decimals = FRACTION_FORMAT::Decimal;
}  // namespace

TEST(QuantityText, WritesFeetAndInches) {
  struct {
    float inches;
    UNITS scale, style;
    FRACTION_FORMAT fractions;
    const char* text;
  } const cases[] = {
      {66.5f, 1, 12, Decimals, "5'-6.5\""}, {66.5f, 1, 12, Fractions, "5' 6-1/2\""},
      {66.5f, 1, 1, Decimals, "66.5\""},    {60, 1, 12, Decimals, "5'-0\""},
      {6.5f, 1, 12, Decimals, "6.5\""},     {-66.5f, 1, 12, Decimals, "-5'-6.5\""},
      {0, 1, 12, Decimals, "0\""},          {60, 12, 1, Decimals, "5'"},
      {66.5f, 12, 1, Decimals, "5'-6.5\""}, {6.5f, 12, 1, Decimals, "0'-6.5\""},
      {66.5f, 12, 12, Decimals, "5.54'"},   {0, 12, 1, Decimals, "0'"},
      {59.98f, 1, 12, Fractions, "5' 0\""}, {59.98f, 12, 1, Fractions, "5'"},
      {-59.999f, 12, 1, Decimals, "-5'"},   {59.999999f, 1, 12, Decimals, "5'-0\""},
      {-0.001f, 1, 1, Decimals, "0\""},     {-0.01f, 12, 1, Fractions, "0'"},
      {0.375f, 1, 1, Fractions, "3/8\""},   {-71.97f, 1, 12, Fractions, "-6' 0\""},
  };
  RegionScope usa(REGION::USA);
  for (const auto& c : cases) {
    Formats.ImperialLengthStyle = c.style;
    const NumberStyle style{.length = c.scale,
                            .precision = 2,
                            .fractions = c.fractions,
                            .denominator = c.fractions == Fractions ? 16 : 1,
                            .label = true};
    EXPECT_EQ(FormatLength(c.inches, style), c.text) << c.inches << " style " << c.style;
  }
  Formats.ImperialLengthStyle = 1;
  Formats.ForceInchPart = true;
  EXPECT_EQ(FormatLength(72, {.length = 12, .precision = 2, .label = true}), "6'-0\"");
  EXPECT_FALSE(
      FormatLength(1e30f, {.precision = 2, .fractions = FRACTION_FORMAT::Fractions, .denominator = 16}).empty());
}

TEST(QuantityText, ReadsTypedLengths) {
  struct {
    const char* text;
    UNITS scale;
    float inches;
  } const cases[] = {
      {"5'6\"", 1, 66},     {"5'-6 1/2\"", 1, 66.5f}, {"5' 6-1/2", 1, 66.5f}, {"-5'6.25", 1, -66.25f},
      {"6 1/2", 1, 6.5f},   {"3/8", 1, 0.375f},       {"66.5", 1, 66.5f},     {"5.5", 12, 66},
      {"5 6 8", 12, 66.5f}, {"050608", 12, 66.5f},    {"5'", 1, 60},          {"5'-6", 1, 66},
      {"8\"", 12, 8},       {"-0'-6\"", 12, -6},      {" 12 ft ", 1, 144},    {"1.5E1\"", 12, 15},
  };
  RegionScope usa(REGION::USA);
  for (const auto& c : cases) {
    const ParsedNumber read = ParseLength(c.text, c.scale, true);
    EXPECT_TRUE(read) << c.text << ": " << read.reason;
    EXPECT_FLOAT_EQ(read.value, c.inches) << c.text;
  }
  for (const char* text : {"abc", "5'x", "1/0", "6 1/0", "12 mm", "5,5", "1.2.3", "5 6 8", "-", "nan", "1e999", "--5",
                           "5'3.5 1/2", "5e"}) {
    const ParsedNumber read = ParseLength(text, 12);
    EXPECT_FALSE(read) << text;
    EXPECT_FALSE(read.empty);
    EXPECT_EQ(read.value, 0);
  }
  // Someone who leaves out the unit of the example means the unit of the field.
  EXPECT_EQ(ParseLength("abc", 12).reason, "\"abc\" is not a length. Type it like 12'-6 1/2\" or 12.5.");
  EXPECT_EQ(ParseLength("abc", 1).reason, "\"abc\" is not a length. Type it like 12'-6 1/2\" or 5.5\".");
  EXPECT_EQ(ParseForce("-1,200 lbs", 1).reason,
            "\"-1,200 lbs\" may mean 1.2 or 1200. Type the number without a comma.");
  EXPECT_TRUE(ParseLength("  ", 12).empty);
  StoredUnitSystem = Metric;
  for (const char* text : {"1e39", "1e308"}) {
    EXPECT_FALSE(ParseLength(text, 12)) << text;
    EXPECT_FALSE(ParseForce(text, 1)) << text;
    EXPECT_FALSE(ParseScaledLength(text, Scale::Mile, 3600)) << text;
  }
}

TEST(QuantityText, ReadsDecimalFeetAsTheInchesThatItWrote) {
  RegionScope usa(REGION::USA);
  const QuantityField length{.kind = Quantity::Length};
  struct {
    const char* typed;
    float inches;
  } const cases[] = {{"6.667", 80},  {"6.67", 80},    {"6.67'", 80},       {"-6.667 ft", -80},   {"6.688", 80.25f},
                     {"6.7", 80.4f}, {"6.35", 76.2f}, {"6.6670", 80.004f}, {"80.004\"", 80.004f}};
  for (const auto& c : cases) EXPECT_FLOAT_EQ(length.Read(c.typed).value, c.inches) << c.typed;
  for (const float inches : {80.f, 80.004f, 80.0625f}) EXPECT_FLOAT_EQ(length.Read(length.Write(inches)).value, inches);
  const SetRevert<UNITS> feetAlone(Formats.ImperialLengthStyle, Scale::Foot);
  EXPECT_EQ(length.Write(80), "6.667");  // not rounded to 6.5 or 7 ft
}

TEST(QuantityText, ReadsTypedMetricUnits) {
  RegionScope canada(REGION::Canada);
  EXPECT_FLOAT_EQ(ParseLength("2.5 m", 1).value, 2500);
  EXPECT_FLOAT_EQ(ParseLength("25 cm", 1).value, 250);
  EXPECT_FLOAT_EQ(ParseLength("2.5", Scale::Metre).value, 2500);
  EXPECT_FLOAT_EQ(ParseForce("5 kN", 1).value, 5000);
  EXPECT_FLOAT_EQ(ParseForce("5", 1000).value, 5000);
  EXPECT_FLOAT_EQ(ParseForce("5e-1 kN").value, 500);
  EXPECT_FLOAT_EQ(ParseForcePerLength("3.5 kN/m", 1000, 1000).value, 3.5f);
  EXPECT_FALSE(ParseLength("5'", 1));
  EXPECT_FLOAT_EQ(ParseLength("2,5 m", 1).value, 2500);
  EXPECT_FLOAT_EQ(ParseForce("-0,125 kN", 1).value, -125);
  EXPECT_FLOAT_EQ(ParsePlainNumber("1,25").value, 1.25f);
  for (const char* text : {"1,200", "1,2,5", "1,200.5", "1.2,5", ",", "5,"})
    EXPECT_FALSE(ParsePlainNumber(text)) << text;
  EXPECT_FALSE(ParseForcePerLength("3.5 plf", 1000, 1000));
  // 100 km/h = 27777.8 mm/s
  EXPECT_FLOAT_EQ(ParseScaledLength("100", Scale::Kilometre, 3600).value, 27777.777f);
}

TEST(QuantityText, ReadsPastedNumbers) {
  const QuantityField length{.kind = Quantity::Length}, plain{};
  {
    RegionScope usa(REGION::USA);
    for (const char* text : {"12\u2019 6\u201D", "12\u2032\u00A06\u2033", "12'\u20136\"\r\n", "12.5\n", "\t12.5"})
      EXPECT_EQ(length.Read(text).value, 150) << text;
    EXPECT_EQ(length.Read("6.667\n").value, 80);
    EXPECT_EQ(plain.Read("6 1/2").value, 6.5f);
    EXPECT_EQ(ParseLength("5 6 8", Scale::Foot, true).value, 66.5f);
    for (const char* text : {"12\n13", "5\n6\n8", "1 200"}) EXPECT_FALSE(ParseLength(text, Scale::Foot, true)) << text;
  }
  RegionScope canada(REGION::Canada);
  for (const auto& [text, value] : {std::pair{"1 200", 1200.f},
                                    {"1\u202F200", 1200},
                                    {"-1 200,5\n", -1200.5f},
                                    {"1 200 300", 1200300},
                                    {"6 1/2", 6.5f},
                                    {"6 125/1000", 6.125f}})
    EXPECT_EQ(ParsePlainNumber(text).value, value) << text;
  EXPECT_EQ(ParseLength("2 440 mm", 1).value, 2440);
  for (const char* text : {"1\n200", "1 20", "12 3456", "1 200 30", "1200 300", "0 200", "1  200"})
    EXPECT_FALSE(ParsePlainNumber(text)) << text;
}

// A text that the program wrote is read as the same value, within half a display step.
TEST(QuantityText, ReadsLengthsThatItWrote) {
  for (REGION region : {REGION::USA, REGION::Canada})
    for (UNIT_SYSTEM display : {Imperial, Metric}) {
      RegionScope scope(region);
      DisplayUnitSystem = display;
      for (UNITS scale : {1, display == Metric ? 1000 : 12})
        for (UNITS style : {1, 12})
          for (FRACTION_FORMAT fractions : {Decimals, Fractions})
            for (bool label : {false, true})
              for (float inches : {0.0f, 0.03f, 3.1875f, 11.97f, 11.999f, 12.0f, 59.98f, 66.5f, 119.995f, 1234.567f,
                                   -0.4f, -6.5f, -59.98f, -66.5f}) {
                Formats.ImperialLengthStyle = style;
                const int denominator = fractions == Fractions ? 16 : 1;
                const float stored = region == REGION::USA ? inches : inches * 25.4f;
                const std::string text = FormatLength(stored, {.length = scale,
                                                               .precision = 2,
                                                               .fractions = fractions,
                                                               .denominator = denominator,
                                                               .label = label});
                const ParsedNumber read = ParseLength(text, scale);
                const float unit = display == Metric ? scale : scale == 12 && style == 12 ? 12 : 1;
                const float step = display == Imperial && fractions == Fractions ? 1.0f / 16 : 0.01f;
                const float half = ToInternalLength(unit * step / 2, display, 1);
                EXPECT_TRUE(read) << text << read.reason;
                EXPECT_NEAR(read.value, stored, half * 1.001f + 0.0001f) << text;
              }
    }
}

TEST(QuantityText, ReadsOtherQuantitiesThatItWrote) {
  for (REGION region : {REGION::USA, REGION::Canada})
    for (UNIT_SYSTEM display : {Imperial, Metric}) {
      RegionScope scope(region);
      DisplayUnitSystem = display;
      SetUnitFormats(true);
      for (Quantity kind :
           {Quantity::Force, Quantity::Stress, Quantity::Moment, Quantity::LineLoad, Quantity::AreaLoad})
        for (UNITS force : {1, 1000})
          for (float shown : {0.0f, 7.25f, -12.5f, 12345678.0f}) {
            const UNITS length = display == Metric ? 1000 : 12;
            const float stored = ToInternal(kind, shown, display, force, length);
            const std::string text =
                FormatQuantity(kind, stored, {.force = force, .length = length, .precision = 2, .label = true});
            const ParsedNumber read =
                kind == Quantity::Force ? ParseForce(text, force) : ParseQuantity(kind, text, force, length);
            EXPECT_TRUE(read) << text << read.reason;
            EXPECT_NEAR(read.value, stored, std::abs(stored) * 1e-6f) << text;
          }
    }
}

TEST(QuantityText, ShowsEnoughDigitsForTheStoredValue) {
  struct {
    Quantity kind;
    float pounds;  // the stored value, in pounds and inches
    const char* shown;
  } const cases[] = {
      {Quantity::LineLoad, 5 / 12.f, "0.073"},                                             // 5 plf, not rounded to 0.07
      {Quantity::LineLoad, 40 / 12.f, "0.584"},                                            // not rounded to 0.58
      {Quantity::AreaLoad, 50 / 144.f, "2.39"}, {Quantity::Force, 0.5f, "0.0022"},         // not rounded to 0
      {Quantity::Force, 1000, "4.45"},          {Quantity::ShortLength, 1 / 16.f, "1.6"},  // not rounded to 2
  };
  RegionScope usa(REGION::USA);
  DisplayUnitSystem = Metric;
  SetUnitFormats(true);
  for (const auto& c : cases) EXPECT_EQ(QuantityField{.kind = c.kind}.Write(c.pounds), c.shown);
  DisplayUnitSystem = Imperial;
  const QuantityField size{.kind = Quantity::ShortLength};
  EXPECT_EQ(size.Write(1.4961234f), "1-1/2");
  EXPECT_EQ(size.Write(0.0345678f), "0.0346");  // not rounded to 1/16
}

// Tests every format of both countries. A typed value stays the same, even if it is
// displayed in the other units in between.
TEST(QuantityText, KeepsATypedValueInEveryFormat) {
  std::mt19937 random(1);
  constexpr Quantity kinds[] = {Quantity::Length, Quantity::ShortLength, Quantity::Force,    Quantity::Stress,
                                Quantity::Moment, Quantity::LineLoad,    Quantity::AreaLoad, Quantity::Area};
  WFormatSettings format;
  for (int round = 0; round < 20000; ++round) {
    const RegionScope region(random() % 2 ? REGION::USA : REGION::Canada);
    format.UnitSystem = random() % 2 ? Imperial : Metric;
    format.LengthUnits = random() % 2 ? Scale::Inch : Scale::Foot;
    format.ForceUnits = random() % 2 ? Scale::Pound : Scale::Kip;
    format.SectionFormat = random() % 2 ? Fractions : Decimals;
    format.DistanceFormat = random() % 2 ? Fractions : Decimals;
    format.Apply();
    const QuantityField field{.kind = kinds[random() % std::size(kinds)]};
    const int decimals = static_cast<int>(random() % 3);
    const std::string typed = FormatNumber(10 + random() % 90000 / 100.0, decimals, TRUNCATION_STYLE::KeepZeros);
    const float value = field.Read(typed).value;
    const std::string shown = field.Write(value);
    EXPECT_NEAR(field.Read(shown).value, value, 1e-5f * value) << typed << " is shown as " << shown;

    format.UnitSystem = IsMetric() ? Imperial : Metric;
    format.Apply();
    const std::string other = field.Write(value);
    EXPECT_NEAR(field.Read(other).value, value, 0.01f * value) << typed << " is shown in other units as " << other;
  }
}

TEST(QuantityText, WritesPlainNumbers) {
  RegionScope usa(REGION::USA);
  EXPECT_EQ(FormatNumber(7, 0), " 7");
  EXPECT_EQ(FormatNumber(3, 3, TRUNCATION_STYLE::KeepOneDecimal), "3.0");
  EXPECT_EQ(FormatNumber(3, 3, TRUNCATION_STYLE::RemoveZeros), "3");
  EXPECT_EQ(FormatNumber(3, 3, TRUNCATION_STYLE::KeepZeros), "3.000");
  EXPECT_EQ(FormatNumber(-0.001, 2, TRUNCATION_STYLE::KeepZeros), "0.00");
  EXPECT_EQ(FormatNumber(1.21, 1, TRUNCATION_STYLE::KeepZeros, Rounding::Up), "1.3");
  EXPECT_EQ(FormatNumber(1234567890123456.0, 2), "1234567890123456");
  EXPECT_EQ(FormatExponent(12345, "12345", 4, 1), "1.23e+04");
  EXPECT_EQ(FormatExponent(123, "123", 4, 1), "123");
}

TEST(QuantityText, HasTheLabelsOfUnits) {
  EXPECT_EQ(GetUnitLabel(Quantity::LineLoad, Imperial, 1, 12), "plf");
  EXPECT_EQ(GetUnitLabel(Quantity::LineLoad, Imperial, 1, 1), "lbs/in");
  EXPECT_EQ(GetUnitLabel(Quantity::LineLoad, Imperial, 1000, 12), "kips/ft");
  EXPECT_EQ(GetUnitLabel(Quantity::AreaLoad, Metric, 1000, 1000), "kN/m^2");
  EXPECT_EQ(GetUnitLabel(Quantity::AreaLoad, Imperial, 1, 12), "psf");
  EXPECT_EQ(GetUnitLabel(Quantity::Moment, Imperial, 1000, 12), "kip-ft");
  EXPECT_EQ(GetUnitLabel(Quantity::Stress, Metric, 1, 1), "MPa");
  EXPECT_EQ(GetUnitLabel(Quantity::Stress, Metric, 1000, 1000), "kPa");
  EXPECT_EQ(GetSpeedUnitLabel(Scale::Mile, 3600, Imperial), "mph");
  RegionScope usa(REGION::USA);
  DisplayUnitSystem = Metric;
  EXPECT_EQ(FormatLength(120, {.length = 1000, .precision = 2, .label = true}), "3.05 m");
}
