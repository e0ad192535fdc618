#include <gtest/gtest.h>

#include <limits>
#include <stdexcept>

#include "common/units/AreaLoads.h"
#include "common/units/Numerics.h"
#include "common/units/RegionScope.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

TEST(Units, ScopesRestoreUnitsAfterExceptions) {
  const UNIT_SYSTEM display = DisplayUnitSystem;
  const int precision = Formats.LengthPrecision;
  try {
    RegionScope usa(REGION::USA);
    SetRevert metric(DisplayUnitSystem, Metric);
    Formats.LengthPrecision = 17;
    GetCustomer().suiteFolders = 99;
    throw std::runtime_error("leaves the scope");
  } catch (const std::runtime_error&) {
  }
  EXPECT_EQ(DisplayUnitSystem, display);
  EXPECT_EQ(Formats.LengthPrecision, precision);
  EXPECT_NE(GetCustomer().suiteFolders, 99);
}

TEST(Units, FormatsDependOnTheDisplayUnits) {
  RegionScope usa(REGION::USA);
  EXPECT_EQ(Formats.LengthScale, Scale::Foot);
  EXPECT_EQ(Formats.LengthPrecision, 2);
  EXPECT_EQ(Formats.ForcePrecision, 3);
  EXPECT_EQ(Formats.MomentScales, UnitScales(Scale::Kip, Scale::Foot));
  SetUnitFormats(false);
  EXPECT_EQ(Formats.LengthScale, Scale::Inch);
  EXPECT_EQ(Formats.LengthPrecision, 3);
  EXPECT_EQ(Formats.FractionDenominator, 16);

  SetRevert pounds(UnitFormatTable[Imperial][static_cast<int>(Quantity::Force)].scales, UnitScales(Scale::Pound, -1));
  SetUnitFormats(true);
  EXPECT_EQ(Formats.MomentScales, UnitScales(Scale::Pound, Scale::Foot));
}

TEST(Units, ValuesConvertToStoredUnitsAndBack) {
  RegionScope usa(REGION::USA);
  EXPECT_FLOAT_EQ(ToInternalLength(30, Imperial, Scale::Foot), 360);
  EXPECT_FLOAT_EQ(FromInternalLength(360, Imperial, Scale::Foot), 30);
  EXPECT_NEAR(FromInternalLength(360, Imperial, Scale::Mile), 0.00568, 0.000005);
  EXPECT_FLOAT_EQ(ToInternalLength(24, Imperial, -12), 2);
  EXPECT_FLOAT_EQ(FromInternalLength(2, Imperial, -12), 24);
  EXPECT_NEAR(ToInternalForcePerLength(2, Metric, Scale::Kilonewton, Scale::Metre), 11.42, 0.005);
  EXPECT_FLOAT_EQ(ToInternalForcePerLength(300, Imperial, Scale::Pound, Scale::Foot), 25);
  EXPECT_FLOAT_EQ(Psf(1), 1 / 144.0f);
  EXPECT_NEAR(InKilopascals(Psf(100)), 4.788, 0.001);
  EXPECT_NEAR(InPsf(Kilopascals(1)), 20.885, 0.001);
  EXPECT_EQ(FromInternalLength(std::numeric_limits<float>::infinity(), Metric, 1), 0);
  // 1 MPa = 145.04 psi; 1 kN.m = 8850.7 lb.in
  EXPECT_NEAR(ToInternalStress(1, Metric, 1, 1), 145.04, 0.01);
  EXPECT_NEAR(ToInternalMoment(1, Metric, Scale::Kilonewton, Scale::Metre), 8850.7, 0.1);

  for (UNIT_SYSTEM stored : {Imperial, Metric})
    for (UNIT_SYSTEM system : {Imperial, Metric})
      for (int forceFactor : {1, 1000}) {
        SetRevert basis(StoredUnitSystem, stored);
        SetRevert factor(StoredForceFactor, forceFactor);
        EXPECT_FLOAT_EQ(FromInternalForce(ToInternalForce(7, system, 1000), system, 1000), 7);
        EXPECT_FLOAT_EQ(FromInternalMoment(ToInternalMoment(7, system, 1, 12), system, 1, 12), 7);
        EXPECT_FLOAT_EQ(FromInternalAreaLoad(ToInternalAreaLoad(7, system, 1, 12), system, 1, 12), 7);
        EXPECT_FLOAT_EQ(FromInternalForcePerLength(ToInternalForcePerLength(7, system, 1000, 1000), system, 1000, 1000),
                        7);
      }
}

TEST(Tolerances, ComparisonIsRelativeUnlessAToleranceIsGiven) {
  EXPECT_TRUE(AreEqual(0, 0));
  EXPECT_FALSE(AreEqual(1e-6f, 0));
  EXPECT_TRUE(AreEqual(1.000005f, 1, 0.00001f));
  EXPECT_FALSE(AreEqual(0.0000101f, 0, 0.00001f));
  EXPECT_TRUE(IsStrictlyBetween(1, 0, 2));
  EXPECT_FALSE(IsStrictlyBetween(2, 0, 2));
  EXPECT_TRUE(IsUnset(-1));
  EXPECT_FALSE(IsUnset(0));
  EXPECT_FLOAT_EQ(GetTolerance(Quantity::Length, Imperial, 12), 0.004f / 12);
  EXPECT_FLOAT_EQ(GetTolerance(static_cast<Quantity>(8), Imperial, 12), 0.00001f);
}

TEST(Tolerances, PositionsAreComparedEquallyInBothCountries) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const RegionScope scope(region);
    for (const UNIT_SYSTEM display : {Imperial, Metric}) {
      DisplayUnitSystem = display;
      EXPECT_FLOAT_EQ(GetLengthStep(), region == REGION::USA ? 0.01f : 0.254f);
    }
  }
}

TEST(Tolerances, DisplayedValuesHaveAStep) {
  EXPECT_FLOAT_EQ(StepOf(3, 16, true), 0.0625f);
  EXPECT_FLOAT_EQ(StepOf(0, 2, false), 1.5f);
  EXPECT_FLOAT_EQ(StepOf(2, 2, false), 0.5f);
  EXPECT_FLOAT_EQ(HalfDisplayStep(2, 1, false, 12, 1, 12, Imperial, Imperial), 0.06f);       // half of 0.01 ft
  EXPECT_FLOAT_EQ(HalfDisplayStep(2, 1, false, 1000, 1, 1, Metric, Imperial), 5 / 25.4f);    // half of 0.01 m
  EXPECT_FLOAT_EQ(HalfDisplayStepOf(Quantity::Force, 2, 1000, 1, 1, 1, Metric, Metric), 5);  // half of 0.01 kN
}

TEST(Numerics, RoundingAndSteps) {
  EXPECT_DOUBLE_EQ(RoundToPower(123.4, 1), 120);
  EXPECT_DOUBLE_EQ(RoundToPower(125, 1), 130);
  EXPECT_DOUBLE_EQ(RoundToPower(-125, 1), -130);
  EXPECT_DOUBLE_EQ(RoundToPower(121, 1, Rounding::Up), 130);
  EXPECT_DOUBLE_EQ(RoundToPower(129, 1, Rounding::Down), 120);
  EXPECT_DOUBLE_EQ(RoundUpToMultiple(12, 4), 12);
  EXPECT_DOUBLE_EQ(RoundUpToMultiple(13, 4), 16);
  EXPECT_EQ(StepCount(-3, 1, 0.01f, false, 10), -3);
  EXPECT_EQ(StepCount(3.5f, 1, 0.01f, false, 10), 3);
  EXPECT_EQ(StepCount(50, 1, 0.01f, false, 10), 50);
  EXPECT_EQ(StepCount(4.96f, 1, 0.01f, true, 10), 5);  // at the fifth step, the tolerance has grown to 0.05
}

TEST(Numerics, AreaUnderAPolylineAndItsMidpoint) {
  const std::vector<float> x{0, 2, 4}, flat{2, 2, 2}, ramp{0, 2, 4}, negative{-2, -2, -2};
  EXPECT_FLOAT_EQ(AreaUnderPolyline(1, 3, x, flat).area, 4);
  // The part of the line from 1 to 4 begins within its first segment.
  EXPECT_FLOAT_EQ(AreaUnderPolyline(1, 4, x, flat).halfPosition, 2.5f);
  EXPECT_FLOAT_EQ(AreaUnderPolyline(1, 4, x, negative).halfPosition, 2.5f);
  EXPECT_FLOAT_EQ(AreaUnderPolyline(0, 4, x, ramp).area, 8);
  EXPECT_FALSE(AreaUnderPolyline(5, 6, x, flat).found);
}

TEST(Numerics, NewtonsMethodAndMerging) {
  double root = 1;
  EXPECT_TRUE(SolveNewton(
      root, [](double v) { return v * v - 2; }, [](double v) { return 2 * v; }, 1e-9, 20, true));
  EXPECT_NEAR(root, 1.41421356, 1e-8);
  const std::vector<float> millimetres{100, 254, 300}, inches{10, 20};
  EXPECT_EQ(MergeSortedValues(millimetres, inches, 0, true), (std::vector<float>{100, 254, 300, 508}));
}
