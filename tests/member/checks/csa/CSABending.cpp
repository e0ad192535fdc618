#include "member/checks/csa/Bending.h"
#include "member/checks/csa/MaterialFactors.h"
#include "tests/member/Country.h"
#include "tests/member/design/CanadianDesign.h"

namespace {

class CSABending : public CanadianDesign {
 protected:
  bool Check(int entry = WithLive, int span = 0) {
    candidate_.factors = ComputeCSAFactors(run_.member.service, candidate_);
    results_ = {};
    return CSACheckBending(run_, candidate_, entry, span, results_);
  }
  const BendingResults::Sign& Positive() const { return results_.bending.sign[0]; }
};

// A 38 x 235 joist over 4 m carries dead load of 0.2 kN/m and live load of 0.8 kN/m. Moment: Mf = (0.25 + 1.2) 4^2 / 8
// = 2.9 kNm. Resistance: Mr = 0.9 x 11.8 x 349 758 x 1.1 = 4.086 kNm.
TEST_F(CSABending, BracedJoist) {
  run_.member.lateral.top = LateralSupport::Continuous;
  Analyse({4000}, {Uniform(0.2f), Uniform(0.8f, LoadCode::Live)});
  EXPECT_TRUE(Check());
  EXPECT_NEAR(Positive().ratio, 2.9f / 4.086f, 0.001f);
  EXPECT_EQ(Positive().durationFactor, 1);
  // With dead load alone (1.4 D) the load duration factor KD is 0.65. With an own weight of 50 N/m, the moment is Mf =
  // 1.4 x 0.25 x 16 / 8 = 0.7 kNm and the resistance Mr = 2.656 kNm.
  candidate_.weight = 0.05f;
  Check(DeadAlone);
  EXPECT_NEAR(Positive().ratio, 0.7f / 2.656f, 0.001f);
  EXPECT_NEAR(Positive().selfWeightMoment, 0.14e6f, 100);
}

// A dead load of 1.2 kN/m, which includes an own weight of 0.3 kN/m, acts with a live load of 0.4 kN/m. The ratio of
// long-term to standard-term load is 3, so the load duration factor is KD = 1 - log 3 / 2.
TEST_F(CSABending, MostlyDeadLoadLowersTheStrength) {
  run_.member.lateral.top = LateralSupport::Continuous;
  candidate_.weight = 0.3f;
  Analyse({3000}, {Uniform(0.9f), Uniform(0.4f, LoadCode::Live)});
  Check();
  EXPECT_NEAR(Positive().durationFactor, 0.7614f, 0.0002f);
  EXPECT_NEAR(results_.kdFactors[WithLive].rows[0][KdFactors::PositiveMoment].longShortRatio, 3, 0.001f);
  EXPECT_TRUE(results_.kdFactors[WithLive].fromRatio);
}

// With the edge braced every 2400 mm, the lateral stability factor KL is 0.693. With braces only at the ends of the 4 m
// span, the slenderness ratio CB is 35.35, and KL = 0.65 x 9500 / (35.35^2 x 11.8) = 0.4187.
TEST_F(CSABending, LateralStability) {
  run_.member.lateral.top = 2400;
  Analyse({4000}, {Uniform(0.2f), Uniform(0.8f, LoadCode::Live)});
  Check();
  EXPECT_NEAR(Positive().stabilityFactor, 0.693f, 0.001f);
  EXPECT_NEAR(Positive().resistance, 4.086e6f * 0.693f, 5000);
  run_.member.lateral.top = LateralSupport::AtSupports;
  Check();
  EXPECT_NEAR(Positive().slendernessRatio, 35.35f, 0.01f);
  EXPECT_NEAR(Positive().stabilityFactor, 0.4187f, 0.0005f);

  // The size factor KZb of a thin board is 1.7, but together with KL only 1.2 counts. Resisting stress: 1.2 x 0.65 x
  // 9500 / CB², with CB² = 1.92 x 2000 x 89 / 19².
  SetSection(19, 89);
  Analyse({2000}, {Uniform(0.2f), Uniform(0.8f, LoadCode::Live)});
  Check();
  EXPECT_NEAR(Positive().resistance, 0.9f * 1.2f * 0.65f * 9500 / 946.7f * 19 * 89 * 89 / 6, 200);
  SetSection(38, 235);
  Analyse({4000}, {Uniform(0.2f), Uniform(0.8f, LoadCode::Live)});

  run_.gravity.CalculateKL = false;  // KL is 1, since the user braces the beam by the rules for this
  Check();
  EXPECT_EQ(Positive().stabilityFactor, 1);
  // The rules for KL = 1 do not apply to sections deeper than 9 times their width, so the slenderness ratio CB =
  // sqrt(1.92 x 4000 x 349) / 38 = 43.1 counts.
  SetSection(38, 349);
  Check();
  EXPECT_NEAR(Positive().slendernessRatio, 43.08f, 0.01f);
}

TEST_F(CSABending, ABeamThatIsTooSlenderFailsUnderAnyLoad) {
  SetSection(38, 286);
  Analyse({8000}, {Uniform(0.001f), Uniform(0.001f, LoadCode::Live)});
  EXPECT_FALSE(Check());
  EXPECT_NEAR(Positive().ratio, 10.05f, 0.001f);
  ASSERT_EQ(results_.messages.size(), 1u);
  EXPECT_EQ(results_.messages[0].text, "O86 7.5.6.4.3: Slenderness ratio CB > 50;\nThis member fails bending design");
}

// Braced 20f-E S-P-F glulam of 130 x 608 over 12 m: KZbg = (610/608 x 9100/12000)^0.1 = 0.9730.
TEST_F(CSABending, GlulamGetsTheLesserOfSizeAndStabilityFactor) {
  candidate_.material.materialType = MaterialType::Glulam;
  candidate_.grade.Fb = 25.6f;
  candidate_.grade.FbComp = 19.2f;
  candidate_.grade.E = 10300;
  SetSection(130, 608);
  run_.member.lateral.top = LateralSupport::Continuous;
  Analyse({12000}, {Uniform(2), Uniform(6, LoadCode::Live)});
  Check();
  EXPECT_NEAR(Positive().volumeFactor, 0.9730f, 0.0002f);
  EXPECT_NEAR(Positive().resistance, 0.9f * 25.6f * 8.0094e6f * 0.9730f, 50000);
  // O86-09: 1.03 x (0.13 x 12)^-0.18. Some grades of one maker have (305 / 608)^(1/9) instead.
  run_.gravity.O86Version = 2009;
  candidate_.material.productCode = ProductCode::Glulam16;
  for (const auto& [species, factor] : {std::pair{"S-P-F", 0.9508f}, {"1.8E", 0.9261f}}) {
    candidate_.species.name = species;
    Check();
    EXPECT_NEAR(Positive().volumeFactor, factor, 0.0002f);
  }
}

// Two equal spans have M = w L^2 / 8 over the middle support. The compression edge is at the bottom
// there, and is braced only at the supports.
TEST_F(CSABending, NegativeMomentOverTheSupport) {
  Analyse({3000, 3000}, {Uniform(0.2f), Uniform(0.8f, LoadCode::Live)});
  Check();
  EXPECT_NEAR(results_.bending.sign[1].moment, -1.45f * 9e6f / 8, 2000);
  EXPECT_EQ(results_.bending.sign[1].location, MomentLocation::RightEnd);
  EXPECT_NEAR(results_.bending.sign[1].unsupportedLength, 3000, 1);
}

// A beam turned by 30 degrees has the ratio Mf (cos / Mrx + sin / Mry), with Mry = 0.9 x 11.8 x 1.1 x 235 x 38^2 / 6.
TEST_F(CSABending, TurnedBeamBendsAboutBothAxes) {
  run_.member.lateral.top = LateralSupport::Continuous;
  run_.member.service.orientationAngle = 30;
  Analyse({2000}, {Uniform(0.2f), Uniform(0.8f, LoadCode::Live)});
  Check();
  EXPECT_NEAR(Positive().ratio, 0.725e6f * (0.8660f / 4.086e6f + 0.5f / 660693), 0.002f);

  // The size factor listed for bending on edge must not raise the strength on the flat.
  candidate_.material.materialType = MaterialType::SCL;
  for (const float listed : {1.2f, 0.9f}) {
    candidate_.section.CFbCanada = listed;
    Check();
    EXPECT_EQ(results_.bending.sizeFactor, listed);
    EXPECT_EQ(results_.bending.sizeFactorWeak, std::min(1.0f, listed));
  }
}

// Glulam that bends on the wide faces of its laminations, and has no listed strengths for this, counts as built-up
// lumber on edge: No.1/No.2, 10 MPa, system factor KH 1.1, pieces 130 mm deep.
TEST_F(CSABending, GlulamOnTheWideFacesOfItsLaminations) {
  const Country canada(REGION::Canada);
  run_.catalogue = &GetMaterialData();
  run_.member.service.usage = Usage::Column;
  run_.member.service.bendsAboutWeakAxis = true;
  candidate_.material.materialType = MaterialType::Glulam;
  candidate_.species.name = "D.Fir-L";
  candidate_.grade.Fb = 30.6f;
  SetSection(130, 152);
  Analyse({3000}, {Uniform(0.2f), Uniform(0.8f, LoadCode::Live)});
  Check();
  EXPECT_NEAR(Positive().resistance, 0.9f * 10 * 1.1f * 1.4385f * 152 * 130 * 130 / 6, 2000);
}

TEST_F(CSABending, MissingValuesNeverPass) {
  Analyse({2000}, {Uniform(0.2f), Uniform(0.8f, LoadCode::Live)});
  for (const float Fb : {0.0f, NAN}) {
    candidate_.grade.Fb = Fb;
    EXPECT_FALSE(Check()) << Fb;
  }
  // Glulam that bends on the wide faces of its laminations takes its strengths from lumber. This design has no list of
  // materials to find the lumber in, so the check fails.
  candidate_.grade.Fb = 25.6f;
  candidate_.material.materialType = MaterialType::Glulam;
  run_.member.service.orientationAngle = 90;
  EXPECT_FALSE(Check());
}

}  // namespace
