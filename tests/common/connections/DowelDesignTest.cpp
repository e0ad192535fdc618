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
  // Each case has the diameter of a common wire nail, the thickness of the side member, the specific
  // gravity of the wood, and the published strength in lb. The specific gravity is 0.50 for Douglas
  // Fir-Larch, and 0.42 for Spruce-Pine-Fir.
  for (const Case& c : {Case{0.131f, 1.5f, 0.5f, 97}, Case{0.148f, 1.5f, 0.5f, 118}, Case{0.162f, 1.5f, 0.5f, 141},
                        Case{0.162f, 1.5f, 0.42f, 120}, Case{0.131f, 0.75f, 0.5f, 90}})
    EXPECT_NEAR(YieldLimitValue(Nail(c.diameter, c.side, c.gravity)), c.pounds, 1) << c.diameter;
}

// A 1/2 in bolt connects two members of Douglas Fir-Larch, each 1.5 in thick. Published strengths: 480 lb parallel and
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

// A nail of 3.76 mm through a side member of 38 mm, with a penetration of 38 mm and a specific gravity of 0.49.
// Embedding strengths are f1 = f2 = 23.6 and f3 = 29.3 MPa, and the yield strength of the nail is fy = 612 MPa.
// Mode (g) governs: 23.6 x 3.76² sqrt(2/3 x 29.3/52.9 x 612/23.6) = 1032 N. Other modes: (d) 333.6 (sqrt(2.394)
// + 2.02) = 1190 N, (f) 1349 N, (a) 3372 N.
TEST(DowelDesign, UsesTheWeakestYieldMode) {
  const CSADowel nail = MakeNail(3.76f, 38, 38, 0.49f, 0.49f);
  EXPECT_NEAR(CSAUnitLateralYield(nail), 1032, 4);
  EXPECT_NEAR(GetYieldModes(nail)[3], 1190, 5);
  EXPECT_EQ(GetYieldModes(nail)[2], NoMode);
  EXPECT_EQ(CSAUnitLateralYield(MakeNail(3.76f, 38, 0, 0.49f, 0.49f)), 0) << "no penetration, no resistance";
}

}  // namespace
