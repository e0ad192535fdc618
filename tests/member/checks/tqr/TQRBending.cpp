#include "member/checks/tqr/AdjustmentFactors.h"
#include "member/checks/tqr/Bending.h"
#include "tests/member/design/DesignFixture.h"

namespace {

class TQRBending : public TQRDesign {
 protected:
  // A 2 x 12 of Douglas Fir-Larch No.2: Fb 900, CF 1, E 1 600 000.
  TQRBending() {
    candidate_.grade.Fb = 900;
    candidate_.grade.E = 1.6e6f;
    SetSection(1.5f, 11.25f);
    LoadSimpleBeam(192, 10);
  }
  bool Check(int entry = 1) { return TQRCheckBending(run_, candidate_, entry, 0, results_); }
  const BendingResults::Sign& Positive() const { return results_.bending.sign[0]; }
};

// Moment M = 10 x 192² / 8 = 46 080 lb.in. Resistance M' = 28 477 lb.in, with S = 31.64 in³ and Fb' = 900 psi.
TEST_F(TQRBending, BracedJoist) {
  run_.member.lateral.top = LateralSupport::Continuous;
  EXPECT_FALSE(Check());
  EXPECT_FALSE(results_.bending.passed);
  EXPECT_NEAR(Positive().ratio, 46080 / 28476.6f, 0.001f);
  EXPECT_EQ(Positive().entry, 1);
  EXPECT_EQ(Positive().point, Points / 2);
  EXPECT_EQ(Positive().location, MomentLocation::Maximum);
}

// A notch is 2.8 in deep and 48 in long. At its inner end the moment is 10 x 48 x 144 / 2 = 34 560 lb.in, and the
// section modulus 1.5 x 8.45² / 6 = 17.85 in³.
TEST_F(TQRBending, ReducedSectionAtTheInnerEndOfANotch) {
  run_.member.lateral.top = LateralSupport::Continuous;
  run_.member.supports[1].notch = {NotchKind::Top, 2.8f, 48, false, false};
  Check();
  EXPECT_NEAR(Positive().ratio, 34560 / (900 * 17.85f), 0.002f);
  EXPECT_EQ(Positive().location, MomentLocation::RightEnd);
  run_.member.supports[1].notch.length = 10;  // now the middle of the span governs again
  results_ = {};
  Check();
  EXPECT_NEAR(Positive().ratio, 46080 / 28476.6f, 0.001f);
}

// With a brace every 96 in, the joist has an effective length of 190.2 in and a slenderness ratio RB of 30.84. The
// buckling stress FbE is 731.7 psi, with Emin 580 000 psi, and Fb* is 900 psi. With r = FbE / Fb* = 0.813, the
// stability factor is CL = 0.954 - sqrt(0.9105 - 0.8558) = 0.720.
TEST_F(TQRBending, BucklesBetweenSupports) {
  run_.member.lateral.top = 96;
  Check();
  EXPECT_NEAR(Positive().stabilityFactor, 0.7203f, 0.001f);
  EXPECT_NEAR(Positive().slendernessRatio, 30.84f, 0.01f);
  EXPECT_NEAR(Positive().resistance, 900 * 31.64f * 0.7203f, 40);
  EXPECT_EQ(results_.bending.emin[0], 0);
  EXPECT_EQ(results_.bending.emin[1], 580000);
}

TEST_F(TQRBending, ABeamThatIsTooSlenderFailsUnderAnyLoad) {
  SetSection(1.5f, 23.25f);
  LoadSimpleBeam(480, 0.001f);
  EXPECT_FALSE(Check());
  EXPECT_NEAR(Positive().ratio, 10.05f, 0.001f);
  EXPECT_EQ(Positive().stabilityFactor, InvalidSlenderness);
  ASSERT_EQ(results_.messages.size(), 1u);
  EXPECT_EQ(results_.messages[0].text, "TQR 3.3.3.7: Bending slenderness ratio RB > 50");
}

TEST_F(TQRBending, OwnWeightIsAddedWithTheFactorOnDeadLoad) {
  run_.member.lateral.top = LateralSupport::Continuous;
  candidate_.weight = 2;
  analysis_.results[1].factors[0] = 0.6f;
  Prepare();
  Check();
  EXPECT_NEAR(Positive().moment, 46080, 1);
  EXPECT_NEAR(Positive().selfWeightMoment, 0.6f * 2 * 192 * 192 / 8, 1);
}

TEST_F(TQRBending, ResistanceInStrengthDesignAndInFire) {
  run_.member.lateral.top = LateralSupport::Continuous;
  run_.gravity.Procedure = DesignProcedure::LRFD;
  analysis_.results[1].durationFactor = 0.8f;
  Check();
  EXPECT_NEAR(Positive().resistance, 900 * 31.64f * 2.54f * 0.85f * 0.8f, 40);

  results_ = {};
  analysis_.results[1].durationFactor = 1;
  analysis_.results[1].isFire = true;
  candidate_.factors.WetServiceFb = candidate_.factors.TemperatureFactor = 0.5f;
  Check();
  EXPECT_NEAR(Positive().resistance, 900 * 31.64f * 2.85f, 40);
}

// A braced beam turned by 30 degrees: the ratios about both axes are added, M cos / Mx' + M sin / My'.
TEST_F(TQRBending, TurnedBeamBendsAboutBothAxes) {
  run_.member.lateral.top = LateralSupport::Continuous;
  run_.member.service.orientationAngle = 30;
  candidate_.factors.FlatUseFactor = 1.2f;
  Check();
  const float Mx = 900 * 31.64f, My = 900 * 1.2f * 11.25f * 1.5f * 1.5f / 6;
  EXPECT_NEAR(Positive().ratio, 46080 * (0.8660f / Mx + 0.5f / My), 0.02f);
  EXPECT_NEAR(Positive().resistanceWeak, My, 1);
}

// The size factor makes a shallow section stronger on edge. It must not count if the section lies on its flat.
TEST_F(TQRBending, CompositeLumberOnItsFlatHasNoSizeFactorOfItsDepth) {
  run_.member.lateral.top = LateralSupport::Continuous;
  run_.member.service.orientationAngle = 30;
  candidate_.material.materialType = MaterialType::SCL;
  candidate_.grade.Fby = 800;
  std::vector<float> edge, flat;
  for (const float factor : {1.0f, 1.2f, 0.9f}) {
    candidate_.factors.SizeFactorFb = factor;
    results_ = {};
    Check();
    edge.push_back(Positive().resistance);
    flat.push_back(Positive().resistanceWeak);
  }
  EXPECT_NEAR(edge[1], 1.2f * edge[0], 1);
  EXPECT_NEAR(flat[0], 800 * 11.25f * 1.5f * 1.5f / 6, 1);
  EXPECT_EQ(flat[1], flat[0]);
  EXPECT_NEAR(flat[2], 0.9f * flat[0], 1);
}

// A turned member that is too slender fails, also where the ratios about both axes are added.
TEST_F(TQRBending, ATurnedBeamThatIsTooSlenderFails) {
  SetSection(1.5f, 23.25f);
  LoadSimpleBeam(480, 0.001f);
  run_.member.service.orientationAngle = 30;
  EXPECT_FALSE(Check());
  results_ = {};
  run_.member.service.orientationAngle = 90;  // on its flat it cannot buckle sideways
  EXPECT_TRUE(Check());
  EXPECT_TRUE(results_.messages.empty());
}

// Five 2 x 4 plies side by side are thicker than wide. But each ply bends on its flat, and cannot buckle sideways.
TEST_F(TQRBending, PliesOnTheirFlatDoNotBuckleSideways) {
  SetSection(7.5f, 3.5f);
  candidate_.plies = 5;
  LoadSimpleBeam(120, 1);
  run_.member.service.usage = Usage::Column;
  run_.member.service.bendsAboutWeakAxis = true;
  Check();
  EXPECT_EQ(Positive().stabilityFactor, 1);
  EXPECT_NEAR(Positive().resistance, 900 * 5 * 3.5f * 1.5f * 1.5f / 6, 1);
}

// 24F glulam of 5.125 x 24 over 32 ft. While the beam is braced, the volume factor
// CV of 0.8945 is less than CL and governs.
TEST_F(TQRBending, GlulamGetsTheLesserOfVolumeAndStabilityFactor) {
  candidate_.material.materialType = MaterialType::Glulam;
  candidate_.material.coeffVarE = 0.1f;
  candidate_.grade.Fb = 2400;
  candidate_.grade.FbComp = 1850;
  candidate_.grade.E = 1.8e6f;
  candidate_.grade.E2 = 1.6e6f;
  SetSection(5.125f, 24);
  LoadSimpleBeam(384, 50);
  run_.member.lateral.top = LateralSupport::Continuous;
  Check();
  EXPECT_NEAR(Positive().volumeFactor, 0.8945f, 0.0002f);
  EXPECT_NEAR(Positive().resistance, 2400 * 492 * 0.8945f, 400);

  results_ = {};
  run_.member.lateral.top = LateralSupport::AtSupports;  // effective length 1.84 x 384 in, slenderness ratio 25.4
  Check();
  EXPECT_LT(Positive().stabilityFactor, Positive().volumeFactor);
  EXPECT_NEAR(Positive().resistance, 2400 * 492 * Positive().stabilityFactor, 400);
  EXPECT_EQ(results_.bending.emin[1], 850000);  // Emin about the weak axis
}

TEST_F(TQRBending, MissingValuesNeverPass) {
  run_.member.lateral.top = LateralSupport::Continuous;
  candidate_.grade.Fb = 0;
  EXPECT_FALSE(Check());
  EXPECT_EQ(Positive().ratio, NoResistance);
  candidate_.grade.Fb = NAN;
  results_ = {};
  EXPECT_FALSE(Check());
}

}  // namespace
