// Compares nails and bolts in single shear between wood members with published values.
#include <gtest/gtest.h>

#include "common/connections/DowelDesign.h"

namespace {

TQRDowel Nail(float diameter, float side, float gravity) {
  TQRDowel nail;
  nail.diameter = diameter;
  nail.bendingYield = GetNailBendingYield(diameter);
  nail.mainStrength = nail.sideStrength = DowelBearingStrength(gravity, diameter, GrainAngle::Parallel);
  nail.sideBearing = side;
  nail.mainBearing = 10 * diameter;
  return nail;
}

TEST(DowelDesign, HasTheTabulatedValuesOfCommonNails) {
  struct Case {
    float diameter, side, gravity, pounds;
  };
  // Common wire nails, side members of 1.5 in and 3/4 in. Douglas Fir-Larch 0.50, Spruce-Pine-Fir 0.42.
  for (const Case& c : {Case{0.131f, 1.5f, 0.5f, 97}, Case{0.148f, 1.5f, 0.5f, 118}, Case{0.162f, 1.5f, 0.5f, 141},
                        Case{0.162f, 1.5f, 0.42f, 120}, Case{0.131f, 0.75f, 0.5f, 90}})
    EXPECT_NEAR(YieldLimitValue(Nail(c.diameter, c.side, c.gravity)), c.pounds, 1) << c.diameter;
}

// 1/2 in bolts, both members 1.5 in thick, Douglas Fir-Larch. Published: 480 lb parallel and
// 300 lb perpendicular to the grain of both.
TEST(DowelDesign, HasTheTabulatedValuesOfBolts) {
  TQRDowel bolt{0.5f, 45000, 5600, 5600, 1.5f, 1.5f, 1};
  EXPECT_NEAR(YieldLimitValue(bolt), 480, 5);
  bolt.mainStrength = bolt.sideStrength = DowelBearingStrength(0.5f, 0.5f, GrainAngle::Perpendicular);
  bolt.angleFactor = 1.25f;
  EXPECT_NEAR(bolt.mainStrength, 3150, 25);
  bolt.doubleShear = true;
  EXPECT_EQ(GetYieldLimits(bolt)[2], NoMode);
}

// 3.76 mm nail, 38 mm side member, 38 mm penetration, G 0.49: f1 = f2 = 23.6, f3 = 29.3, fy = 612.
//   (g) 23.6 x 3.76² sqrt(2/3 x 29.3/52.9 x 612/23.6) = 1032 N; (d) 333.6 (sqrt(2.394) + 2.02) = 1190; (f) 1349; (a)
//   3372
TEST(DowelDesign, UsesTheWeakestYieldMode) {
  const CSADowel nail = MakeNail(3.76f, 38, 38, 0.49f, 0.49f);
  EXPECT_NEAR(CSAUnitLateralYield(nail), 1032, 4);
  EXPECT_NEAR(GetYieldModes(nail)[3], 1190, 5);
  EXPECT_EQ(GetYieldModes(nail)[2], NoMode);
  EXPECT_EQ(CSAUnitLateralYield(MakeNail(3.76f, 38, 0, 0.49f, 0.49f)), 0) << "no penetration, no resistance";
}

}  // namespace
