#include <gtest/gtest.h>

#include "common/edition/EditionTable.h"
#include "common/units/RegionScope.h"
#include "member/checks/tqr/AdjustedValues.h"
#include "member/checks/tqr/SizeFactors.h"
#include "member/checks/tqr/Stability.h"

namespace {

// The expected values are calculated by hand from the formulas of the standard,
// with lengths in inches and stresses in psi.

TEST(TQRStability, EffectiveLengthOfBeams) {
  // `length`: the effective length, calculated from the unsupported length lu and the depth d.
  struct Case {
    float unsupported, depth;
    bool cantilever;
    float length;
  };
  for (const Case& c : {
           Case{69.9f, 10, false, 143.994f},  // 2.06 lu if lu is below 7 d
           Case{70, 10, false, 144.1f},       // 1.63 lu + 3 d from lu = 7 d on
           Case{143, 10, false, 263.12f},     // 1.84 lu from lu = 14.3 d on
           Case{60, 10, true, 112.2f},        // cantilever: 1.87 lu if lu is below 7 d
           Case{96, 11.25f, true, 171.99f},   // cantilever: 1.44 lu + 3 d from lu = 7 d on
       })
    EXPECT_NEAR(TQREffectiveBendingLength(c.unsupported, c.depth, c.cantilever), c.length, 0.01f) << c.unsupported;
}

// A 2 x 12 that is braced every 8 ft, with Fb* 1000 and Emin' 580 000.
TEST(TQRStability, BeamStabilityFactor) {
  const float le = TQREffectiveBendingLength(96, 11.25f, false);
  const float RB = TQRBendingSlendernessRatio(le, 11.25f, 1.5f);
  const float FbE = TQRBeamBucklingStress(580000, RB);
  EXPECT_NEAR(le, 190.23f, 0.01f);
  EXPECT_NEAR(RB, 30.84f, 0.01f);
  EXPECT_NEAR(FbE, 731.7f, 0.5f);
  EXPECT_NEAR(TQRBeamStability(FbE, 1000), 0.666f, 0.001f);
}

// A 4 x 4 post of 8 ft with Fc* 1500 and Emin' 580 000.
TEST(TQRStability, ColumnStabilityFactor) {
  const float FcE = TQRColumnBucklingStress(580000, 96 / 3.5f);
  EXPECT_NEAR(FcE, 633.7f, 0.2f);
  EXPECT_NEAR(TQRStabilityFactor(FcE / 1500, 0.8), 0.377f, 0.001f);
}

TEST(TQRStability, StabilityFactorStaysANumber) {
  EXPECT_EQ(TQRStabilityFactor(0, 0.8), 0);
  EXPECT_EQ(TQRBeamStability(0, 0), 0);
  EXPECT_NEAR(TQRStabilityFactor(1e12, 0.8), 1, 1e-6);
  EXPECT_EQ(TQRBeamStability(1000, 0), 1);
  EXPECT_EQ(TQRBeamBucklingStress(580000, TQRBendingSlendernessRatio(100, 10, 0)), 0);
  EXPECT_GT(TQRBeamBucklingStress(0, 0), 1e30f);
}

TEST(TQRStability, MinimumModulusAsPublished) {
  // Minimum moduli in the published tables: No.2 Douglas Fir-Larch, and glulam 24F-1.8E.
  EXPECT_EQ(TQRPublishedModulus(TQRMinimumModulus(1.6e6f, 0.25f, false)), 580000);
  EXPECT_EQ(TQRPublishedModulus(TQRMinimumModulus(1.8e6f, 0.10f, true)), 950000);
}

// One firm's glulam of the highest grades has a lower modulus above 18 in.
TEST(TQRStability, ModulusOfDeepGlulamOfOneFirm) {
  const RegionScope us(REGION::USA);
  const struct {
    OXRCustomer firm;
    const char* grade;
    float depth, listed, E;
  } cases[] = {{OXRCustomer::Kestrom, "30F-2.1E", 18, 2.1e6f, 2.1e6f},
               {OXRCustomer::Kestrom, "30F-2.1E", 20, 2.1e6f, 2.0e6f},
               {OXRCustomer::Kestrom, "24F-1.8E", 20, 1.8e6f, 1.8e6f},
               {OXRCustomer::Standard, "30F-2.1E", 20, 2.1e6f, 2.1e6f}};
  for (const auto& each : cases) {
    InitEdition(each.firm, REGION::USA);
    Candidate glulam;
    glulam.material.materialType = MaterialType::Glulam;
    glulam.material.name = "KSW glulam";
    glulam.grade.name = each.grade;
    glulam.grade.E = each.listed;
    glulam.section.d = each.depth;
    EXPECT_EQ(TQRGlulamModulus(glulam), each.E) << each.grade << ", " << each.depth;
  }
}

TEST(TQRStability, GlulamVolumeFactor) {
  EXPECT_NEAR(TQRGlulamVolumeFactor(384, 24, 5.125f, GlulamVolumeRule::Standard), 0.8945f, 0.0002f);
  EXPECT_NEAR(TQRGlulamVolumeFactor(384, 24, 5.125f, GlulamVolumeRule::SouthernPine), 0.9458f, 0.0002f);
  EXPECT_EQ(TQRGlulamVolumeFactor(120, 9, 3.125f, GlulamVolumeRule::Standard), 1);
  EXPECT_NEAR(TQRGlulamVolumeFactor(120, 9, 3.125f, GlulamVolumeRule::DepthOnly), 1.0325f, 0.0002f);
}

TEST(TQRStability, ShearStressFactorOfLargeBeams) {
  EXPECT_NEAR(TQRShearStressFactor(240, 5.125f), 0.9288f, 0.0001f);
  EXPECT_LT(TQRShearStressFactor(2400, 8.75f), 0.6f);
  EXPECT_EQ(TQRShearStressFactor(100, 3), 1);
}

// Published size factors of dimension lumber: Fb, Ft, Fc.
TEST(TQRSizeFactors, DimensionLumber) {
  struct Case {
    const char* grade;
    float b, d, Fb, Ft, Fc;
  };
  for (const Case& c : {
           Case{"No.2", 2, 4, 1.5f, 1.5f, 1.15f},
           Case{"No.2", 2, 10, 1.1f, 1.1f, 1},
           Case{"No.2", 4, 10, 1.2f, 1.1f, 1},
           Case{"Select Structural", 2, 14, 0.9f, 0.9f, 0.9f},
           Case{"Select Structural", 4, 14, 1, 0.9f, 0.9f},
           Case{"Stud", 2, 4, 1.1f, 1.1f, 1.05f},
           Case{"Stud", 2, 6, 1, 1, 1},
           Case{"Standard", 2, 4, 1, 1, 1},
           Case{"Utility", 2, 3, 0.4f, 0.4f, 0.6f},
       }) {
    const TQRSizeFactors factors = TQRDimensionLumberSizeFactors(c.grade, c.b, c.d);
    EXPECT_EQ(factors.Fb, c.Fb) << c.grade << " " << c.b << "x" << c.d;
    EXPECT_EQ(factors.Ft, c.Ft) << c.grade << " " << c.b << "x" << c.d;
    EXPECT_EQ(factors.Fc, c.Fc) << c.grade << " " << c.b << "x" << c.d;
  }
}

TEST(TQRSizeFactors, ThickAndWideSouthernPine) {
  EXPECT_NEAR(TQRSouthernPineSizeFactors({}, 4, 10).Fb, 1.1f, 1e-6);
  EXPECT_EQ(TQRSouthernPineSizeFactors({1.2f, 1.2f, 1.2f}, 2, 14).Fc, 0.9f);
}

TEST(TQRSizeFactors, TimbersAndWideFaces) {
  EXPECT_EQ(TQRTimberSizeFactor(12), 1);
  EXPECT_NEAR(TQRTimberSizeFactor(14), 0.9830f, 0.0001f);
  EXPECT_EQ(TQRBeamsAndStringersOnWideFace("Select Structural").Fb, 0.86f);
  EXPECT_EQ(TQRBeamsAndStringersOnWideFace("Dense No.1").E, 0.9f);
  EXPECT_EQ(TQRBeamsAndStringersOnWideFace("No.2").Fb, 1);
  EXPECT_EQ(TQRBeamsAndStringersOnWideFace("Mill 1").Fb, 0.74f);  // a grade that only a user's database has
}

TEST(TQRSizeFactors, FlatUse) {
  EXPECT_EQ(TQRLumberFlatUseFactor(2, 6), 1.15f);
  EXPECT_EQ(TQRLumberFlatUseFactor(2, 12), 1.2f);
  EXPECT_EQ(TQRLumberFlatUseFactor(4, 10), 1.1f);
  EXPECT_EQ(TQRLumberFlatUseFactor(2, 3), 1);
  EXPECT_EQ(TQRLumberFlatUseFactor(5, 8), 1);  // only dimension lumber has the factor
  EXPECT_NEAR(TQRGlulamFlatUseFactor(5.125f), 1.0991f, 0.0001f);
}

}  // namespace
