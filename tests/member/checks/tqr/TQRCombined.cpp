#include "member/checks/tqr/Combined.h"
#include "tests/member/design/DesignFixture.h"

namespace {

class TQRCombined : public TQRDesign {
 protected:
  // A 4 x 4 post of 8 ft with Fc 1500 psi and E 1 600 000 psi. Its slenderness ratio le/d is 27.43, the buckling stress
  // FcE 633.7 psi, the column stability factor CP 0.377, and the axial resistance P' 6930 lb.
  TQRCombined() {
    candidate_.grade.Fc = 1500;
    candidate_.grade.Ft = 800;
    candidate_.grade.Fb = 1350;
    candidate_.grade.E = 1.6e6f;
    run_.member.service.usage = Usage::Column;
    SetSection(3.5f, 3.5f);
    Load(-5000, 0);
  }
  void Load(float axial, float side, float eccentricity = 0) {
    LoadSimpleBeam(96, side);
    analysis_.results[1].axialForce = axial;
    analysis_.results[1].eccentricity = eccentricity;
    for (CurvePoint& point : analysis_.results[1].spans[0].moments) point.value += -axial * eccentricity * point.x / 96;
    Prepare();
  }
  bool Check() {
    results_ = {};
    return TQRCheckCombined(run_, candidate_, 1, 0, results_);
  }
  const CombinedResults& Combined() const { return results_.combined; }
};

TEST_F(TQRCombined, PostUnderAxialLoad) {
  EXPECT_TRUE(Check());
  EXPECT_NEAR(results_.axial.stabilityFactor, 0.377f, 0.001f);
  EXPECT_NEAR(results_.axial.ratio, 5000 / 6930.0f, 0.002f);
  EXPECT_EQ(results_.axial.force, -5000);
  run_.member.lateral.width = run_.member.lateral.depth = LateralSupport::Continuous;
  Check();
  EXPECT_NEAR(results_.axial.resistance, 1500 * 12.25f, 1);
}

// The axis about which the post buckles first governs, not the one with the larger slenderness.
// Here E2, for the weak axis, is half of E.
TEST_F(TQRCombined, TheWeakerAxisGoverns) {
  candidate_.material.materialType = MaterialType::Glulam;
  candidate_.material.coeffVarE = 0.1f;
  candidate_.grade.E2 = 0.8e6f;
  run_.member.lateral.width = 90;  // the effective length is shorter across the width
  Check();
  EXPECT_EQ(results_.axial.governing, AxialMode::FullWidth);
}

// Appendix D.4: Emin = E (1 - 1.645 COV) / 1.66, without the factor 1.03, since the listed E of composite lumber has no
// part for shear deflection.
TEST_F(TQRCombined, MinimumModulusOfCompositeLumber) {
  candidate_.material.materialType = MaterialType::SCL;
  candidate_.material.coeffVarE = 0.1f;
  candidate_.grade.ETrue = 2e6f;
  EXPECT_NEAR(TQRCase(run_, candidate_, 1).MinimumModulus(SectionAxis::Strong), 1.00663e6f, 100);
}

TEST_F(TQRCombined, SlendernessLimit) {
  SetSection(1.5f, 5.5f);
  Load(-1, 0);
  EXPECT_FALSE(Check());  // slenderness ratio le/d = 96 / 1.5 = 64
  EXPECT_EQ(results_.axial.stabilityFactor, InvalidSlenderness);
  ASSERT_EQ(results_.messages.size(), 1u);
  EXPECT_EQ(results_.messages[0].text,
            "TQR 3.7.1.4: slenderness ratio le/b > 50; \nThis member fails the axial compression design.");
  run_.member.service.underConstruction = true;
  EXPECT_TRUE(Check());
}

// Three nailed 2 x 6 resist axial force either as one column of the whole width, with the factor Kf 0.6, or as three
// slender pieces. The larger resistance counts.
TEST_F(TQRCombined, BuiltUpColumn) {
  SetSection(4.5f, 5.5f);
  candidate_.plies = 3;
  run_.member.service.fastener = BuiltUpFastener::Nailed;
  run_.member.lateral.width = 60;
  Check();
  const float full = results_.axial.direction[1].stabilityFactor, ply = results_.axial.direction[2].stabilityFactor;
  EXPECT_GT(0.6f * full, ply);
  EXPECT_NEAR(results_.axial.stabilityFactor, std::min(0.6f * full, results_.axial.direction[0].stabilityFactor),
              1e-4f);
  run_.member.service.fastener = BuiltUpFastener::NotConnected;
  Check();
  EXPECT_NEAR(results_.axial.stabilityFactor, ply, 1e-5f);
}

// TQR 15.3.1: fasteners join only plies that are at least 1-1/2 in thick.
TEST_F(TQRCombined, ThinPliesResistAxialForceOneByOne) {
  run_.member.service.fastener = BuiltUpFastener::Nailed;
  run_.member.lateral.width = 48;
  for (const auto& [thickness, governing] :
       {std::pair{1.5f, AxialMode::FullWidth}, std::pair{1.25f, AxialMode::SinglePly}}) {
    SetSection(3 * thickness, 5.5f);
    candidate_.plies = 3;
    Check();
    EXPECT_EQ(results_.axial.governing, governing) << thickness;
  }
}

// Two nailed 2 x 6 of 8 ft bend across their plies, under 2500 lb with an eccentricity of 0.4 in. Both checks take fc =
// 151.5 psi and fc/Fc' = 0.586. As loose plies that buckle as one solid piece (FcE 465.6 psi, S 4.125 in3) they have a
// ratio of 0.63. As one piece with the factor Kf 0.6 (FcE 279.4 psi, S 4.95 in3) they have 0.71, which governs.
TEST_F(TQRCombined, JoinedPliesBuckleMoreEasilyThanOneSolidPiece) {
  SetSection(3, 5.5f);
  candidate_.plies = 2;
  run_.member.service.fastener = BuiltUpFastener::Nailed;
  run_.member.service.bendsAboutWeakAxis = true;
  Load(-2500, 0, 0.4f);
  Check();
  const float buckling = 151.5f / 279.4f, fb = 1000 / 4.95f;
  EXPECT_NEAR(Combined().ratioEccentric, 0.586f * 0.586f + fb * (1 + 0.234f * buckling) / (1350 * (1 - buckling)),
              0.01f);
}

// The axial stress fc is 408.2 psi: fc/Fc' is 0.7215, and fc/FcE is 408.2 / 633.7 = 0.644. The ratio for axial force
// and bending is 0.7215² + fb / (Fb' (1 - 0.644)).
TEST_F(TQRCombined, AxialForceAmplifiesTheMoment) {
  Load(-5000, 1);  // moment 1152 lb.in, section modulus 7.146 in³, bending stress fb 161 psi
  EXPECT_TRUE(Check());
  EXPECT_NEAR(Combined().ratio, 0.5206f + 161.2f / (1350 * 0.3559f), 0.004f);
  EXPECT_NEAR(Combined().eulerRatio, 0.6441f, 0.001f);
  EXPECT_EQ(Combined().ratioEccentric, 0);
}

// A 2 x 12 of 6 ft with Fb 2700 psi carries an axial force of 1200 lb and a side load of 38 lb/in. Stresses: fc 71.1
// and fb 778.2 psi. Buckling stresses: FcE2 206.9 and FbE 938.5 psi. The condition for bending and axial force gives a
// ratio of 0.981, and passes. The condition for buckling sideways gives 0.344 + 0.829², and fails.
TEST_F(TQRCombined, BucklesSidewaysUnderAxialForceAndMoment) {
  candidate_.grade.Fb = 2700;
  SetSection(1.5f, 11.25f);
  LoadSimpleBeam(72, 38);
  analysis_.results[1].axialForce = -1200;
  Prepare();
  EXPECT_FALSE(Check());
  EXPECT_NEAR(Combined().ratio, 1.0313f, 0.001f);
  EXPECT_EQ(Combined().amplification, 0);
  run_.member.lateral.width = LateralSupport::Continuous;  // a braced member cannot buckle sideways
  EXPECT_TRUE(Check());
  EXPECT_GT(Combined().amplification, 1);

  run_.member.lateral.width = LateralSupport::AtSupports;
  run_.member.service.bendsAboutWeakAxis = true;  // the same piece, but entered with its width and depth exchanged
  SetSection(11.25f, 1.5f);
  EXPECT_FALSE(Check());
  EXPECT_NEAR(Combined().ratio, 1.0313f, 0.001f);
}

// Two nailed 2 x 12 of 12 ft bend edgewise. Both together buckle sideways under a stress of Kf x 206.9 psi = 124.1 psi.
TEST_F(TQRCombined, JoinedPliesBuckleSidewaysMoreEasilyThanOneSolidPiece) {
  candidate_.grade.Fb = 2700;
  SetSection(3, 11.25f);
  candidate_.plies = 2;
  run_.member.service.fastener = BuiltUpFastener::Nailed;
  LoadSimpleBeam(144, 15);
  analysis_.results[1].axialForce = -1500;
  Prepare();
  Check();
  EXPECT_NEAR(Combined().widthEulerStress, 0.6f * 206.9f, 0.5f);
}

TEST_F(TQRCombined, EccentricLoad) {
  Load(-3000, 0, 0.5f);  // axial stress fc 244.9 psi, moment 1500 lb.in, bending stress fb 209.9 psi
  Check();
  const float axial = 3000 / 6930.0f, buckling = 244.9f / 633.7f;
  EXPECT_NEAR(Combined().ratioEccentric, axial * axial + 209.9f * (1 + 0.234f * buckling) / (1350 * (1 - buckling)),
              0.004f);
  const float alone = Combined().ratioEccentric;
  // A side load that acts against the moment of the eccentric load relieves the middle of the post, but not its top.
  Load(-3000, -1, 0.5f);
  Check();
  EXPECT_NEAR(Combined().ratioEccentric, alone, 0.001f);
  Load(-3000, 1, 0.5f);
  Check();
  EXPECT_GT(Combined().ratioEccentric, alone + 0.1f);
}

TEST_F(TQRCombined, FailsAtTheBucklingLoad) {
  EXPECT_EQ((TQRInteraction{0.9f, 0.01f, 0, 1}.Ratio()), NoResistance);
  EXPECT_EQ((TQRInteraction{0.9f, 0.01f, 0, NAN}.Ratio()), NoResistance);
  Load(-8000, 1);
  EXPECT_FALSE(Check());
  EXPECT_FALSE(Combined().eulerMarginOk);
}

TEST_F(TQRCombined, Tension) {
  Load(4000, 1);
  EXPECT_TRUE(Check());
  EXPECT_NEAR(results_.axial.ratio, 4000 / 9800.0f, 0.001f);
  EXPECT_NEAR(Combined().ratio, 4000 / 9800.0f + 161.2f / 1350, 0.002f);
  EXPECT_EQ(results_.axial.governing, AxialMode::Tension);
}

TEST_F(TQRCombined, MissingValuesNeverPass) {
  candidate_.grade.Fc = 0;
  EXPECT_FALSE(Check());
  SetSection(0, 0);
  EXPECT_FALSE(Check());
  EXPECT_TRUE(std::isfinite(results_.axial.ratio));
}

}  // namespace
