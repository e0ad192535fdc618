#include "member/checks/csa/MaterialFactors.h"
#include "member/checks/csa/Shear.h"
#include "member/checks/shared/Notches.h"
#include "tests/member/design/CanadianDesign.h"

namespace {

class CSAShear : public CanadianDesign {
 protected:
  // Loads a span of 4 m with 0.2 kN/m of dead load and 0.8 kN/m of live load, or 1.45 kN/m factored.
  CSAShear() { Analyse({4000}, {Uniform(0.2f), Uniform(0.8f, LoadCode::Live)}); }

  void UseGlulam(float b, float d) {
    candidate_.material.materialType = MaterialType::Glulam;
    candidate_.grade.Fv = 1.75f;
    SetSection(b, d);
  }
  void NotchLeftEnd(NotchKind face, float depth, float length) {
    run_.member.supports[0].notch = {face, depth, length + 89};  // the notch's length includes the bearing of 89 mm
    run_.member.supports[0].bearingLength = 89;
  }
  bool Check(int entry = WithLive) {
    candidate_.factors = ComputeCSAFactors(run_.member.service, candidate_);
    results_ = {};
    CheckNotchesAndTaperCuts(run_, candidate_, results_);
    bool passed = true;
    for (int span = 0; span < std::ssize(run_.member.spans); ++span)
      passed = CSACheckShear(run_, candidate_, entry, span, results_) && passed;
    return passed;
  }
  const ShearResults& Result() const { return results_.shear; }
};

// The shear is checked at a distance of the depth from the support: Vf = 1.45 (2000 - 235) = 2559 N. Resistance: Vr =
// 0.9 x 1.5 x 2/3 x 38 x 235 x 1.1 = 8841 N.
TEST_F(CSAShear, LoadsWithinTheDepthDoNotCount) {
  EXPECT_TRUE(Check());
  EXPECT_NEAR(Result().force, 2559, 1);
  EXPECT_NEAR(Result().supportForce, 2900, 1);
  EXPECT_NEAR(Result().resistance, 8841, 1);
  run_.member.supports[0].isConnection = true;  // at a connection, loads near the support count for shear, too
  Check();
  EXPECT_NEAR(Result().force, 2900, 1);
}

// A dead load of 10 kN, or 14 kN factored, acts on a simple span of 4 m near the section 235 mm from a support. The
// shear there is the reaction of this support if the load counts, else that of the other one.
TEST_F(CSAShear, APointLoadAtTheCheckedSectionCountsAtBothEnds) {
  for (const bool atRight : {false, true})
    for (const float near : {234.0f, 235.0f, 236.0f}) {
      Analyse({4000}, {Point(10000, atRight ? 4000 - near : near)});
      Check(DeadAlone);
      EXPECT_NEAR(Result().force, 14000 * (near < 235 ? near : 4000 - near) / 4000, 1) << near << atRight;
    }
  // Over two spans, the moment at the middle support adds to it: 14 kN x 3765 x 235 x 7765 / (4 x 4000^3) = 376 N.
  for (const float place : {4000 - 235.0f, 4000 + 235.0f}) {
    Analyse({4000, 4000}, {Point(10000, place)});
    Check(DeadAlone);
    EXPECT_NEAR(Result().force, 14000 * 3765 / 4000.0f + 376, 2) << place;
  }
}

// A point load of 10 kN acts 1 m from the left end, so that the left support carries 3/4 of it.
TEST_F(CSAShear, DeadLoadAloneHasTheLongTermFactor) {
  Analyse({4000}, {Point(10000, 1000)});
  Check(DeadAlone);
  EXPECT_NEAR(Result().force, 1.4f * 7500, 1);
  EXPECT_NEAR(Result().resistance, 8841 * 0.65f, 1);
  EXPECT_FALSE(Result().passed);
}

// A notch 40 mm deep ends 60 mm beyond a bearing of 89 mm, 104.5 mm from its centre: KN 1.220, Fr = 0.9 x 0.5 x 8930 x
// 1.220 = 4902 N against the whole reaction of 2900 N.
TEST_F(CSAShear, NotchOnTheTensionFaceSplits) {
  NotchLeftEnd(NotchKind::Bottom, 40, 60);
  EXPECT_TRUE(Check());
  EXPECT_NEAR(Result().notchRule.resistance, 4902, 2);
  EXPECT_NEAR(Result().ratio, 2900 / 4902.0f, 0.001f);
  run_.member.service.treatment = Treatment::Preservative;  // KT 0.75
  Check();
  EXPECT_NEAR(Result().notchRule.resistance, 0.75f * 4902, 2);
  run_.member.service.treatment = Treatment::None;
  // At a notch in the compression face, the remaining depth counts: Vf = 1.45 (2000 -
  // 195 - 44.5) = 2553 N, Vr = 8841 x 195/235.
  NotchLeftEnd(NotchKind::Top, 40, 60);
  Check();
  EXPECT_FALSE(Result().notchRule.ran);
  EXPECT_NEAR(Result().ratio, 2553 / 7336.0f, 0.001f);
}

// A notch adds to the deflection if it is deeper than d / 6 = 39 mm or longer than d / 3 = 78 mm.
TEST_F(CSAShear, OnlySmallNotchesLeaveTheDeflectionAsItIs) {
  for (const auto& [depth, length] : {std::pair{39.0f, 78.0f}, {40.0f, 78.0f}, {39.0f, 79.0f}}) {
    NotchLeftEnd(NotchKind::Bottom, depth, length);
    EXPECT_EQ(GetNotchDeflectionFactor(run_, candidate_, 0) > 1, depth + length > 117.5f) << depth << " x " << length;
  }
}

// A dead load of 3 kN acts 100 mm from the support, where only the notch rule counts it. The ratio of long-term to
// standard-term load is then (400 + 2925) / 1600 = 2.078, and the load duration factor KD is 1 - log(2.078) / 2 =
// 0.841. Without a notch the live load is greater than the dead load, and KD is 1.
TEST_F(CSAShear, TheListedDurationIsThatOfTheRuleThatGoverns) {
  Analyse({4000}, {Uniform(0.2f), Uniform(0.8f, LoadCode::Live), Point(3000, 100)});
  for (const bool notched : {false, true}) {
    if (notched) NotchLeftEnd(NotchKind::Bottom, 40, 60);
    Check();
    EXPECT_NEAR(results_.kdFactors.at(WithLive).rows[0][KdFactors::Shear].factor, notched ? 0.841f : 1, 0.001f);
  }
}

TEST_F(CSAShear, NotchDeeperThanAQuarterFails) {
  NotchLeftEnd(NotchKind::Bottom, 58.75f, 60);
  EXPECT_TRUE(Check());
  NotchLeftEnd(NotchKind::Bottom, 60, 60);
  EXPECT_FALSE(Check());
  EXPECT_FALSE(results_.notch.accepted);
  EXPECT_NEAR(Result().ratio, 10.05f, 0.001f);
  ASSERT_EQ(results_.messages.size(), 1u);
  EXPECT_EQ(results_.messages[0].text, "O86 6.5.4.4.2: Notch depth exceeds 25% of d");
}

// Glulam of 130 x 608 mm over 12 m carries 2 kN/m of dead load and 6 kN/m of live load, or 11.5 kN/m
// factored. Simplified rule: a shear force of 62.0 kN against Vr = 0.9 x 1.75 x 2/3 x 79 040 = 83.0 kN. Rule
// for the total load: 138 kN against 0.9 x 0.48 x 1.75 x 79 040 x 3.565 x 0.9485^-0.18 = 215.1 kN. Beams
// below 2 m³ have to meet only one of these rules.
TEST_F(CSAShear, GlulamIsCheckedByShearForceOrByTotalLoad) {
  UseGlulam(130, 608);
  Analyse({12000}, {Uniform(2), Uniform(6, LoadCode::Live)});
  Check();
  EXPECT_EQ(Result().glulam.rule, GlulamShearRule::TotalLoad);
  EXPECT_NEAR(Result().glulam.loadCoefficient, 3.565f, 0.002f);
  EXPECT_NEAR(Result().ratio, 138 / 215.1f, 0.001f);
  run_.gravity.GlulamCasebGreaterThana = false;
  Check();
  EXPECT_EQ(Result().glulam.rule, GlulamShearRule::Simplified);
  EXPECT_NEAR(Result().ratio, 62.008f / 82.992f, 0.001f);
  UseGlulam(215, 836);  // a beam of 2.16 m³ has to meet the rule for the total load
  Check();
  EXPECT_EQ(Result().glulam.rule, GlulamShearRule::TotalLoad);
  candidate_.plies = 2;
  Check();
  EXPECT_EQ(Result().glulam.rule, GlulamShearRule::TotalLoad) << "both plies count";
}

// Strength at the notch: ff = 2.5 x 130^-0.2 = 0.944 MPa. Notch factor KN: 0.8405 for a notch 100 mm deep in 608 mm
// that ends 194.5 mm from the centre of the bearing.
TEST_F(CSAShear, NotchedGlulam) {
  UseGlulam(130, 608);
  Analyse({12000}, {Uniform(2), Uniform(6, LoadCode::Live)});
  NotchLeftEnd(NotchKind::Bottom, 100, 150);
  Check();
  EXPECT_EQ(Result().glulam.rule, GlulamShearRule::Notch);
  EXPECT_NEAR(Result().notchRule.strength, 0.9443f, 0.0005f);
  EXPECT_NEAR(Result().notchRule.resistance, 0.9f * 0.9443f * 79040 * 0.8405f, 50);
  EXPECT_NEAR(CSAGlulamNotchReduction(608, 100, 200, false, 2019), 1 - 100 * 200 / (508.0f * 608), 0.0001f);
  EXPECT_NEAR(CSAGlulamNotchReduction(608, 100, 550, false, 2019), 508 / 608.0f, 0.0001f);
  EXPECT_NEAR(CSAGlulamNotchReduction(608, 100, 0, true, 2009), 0.6981f, 0.0001f);
}

// From 2019 on, the system factor KH of 1.1 doesn't apply to glulam with a notch on the compression face.
TEST_F(CSAShear, SystemFactorOfNotchedGlulam) {
  UseGlulam(130, 608);
  Analyse({12000}, {Uniform(2), Uniform(6, LoadCode::Live)});
  NotchLeftEnd(NotchKind::Top, 100, 1000);
  run_.gravity.GlulamCasebGreaterThana = false;
  run_.member.service.usage = Usage::FloorJoist;
  run_.member.service.spacing = 600;
  const auto getRatio = [&](LoadSharing sharing) {
    run_.member.service.loadSharing = sharing;
    Check();
    return Result().ratio;
  };
  for (const int edition : {2014, 2019}) {
    run_.gravity.O86Version = edition;
    EXPECT_NEAR(getRatio(LoadSharing::None) / getRatio(LoadSharing::Case1), edition < 2019 ? 1.1f : 1, 0.001f)
        << edition;
  }
}

TEST_F(CSAShear, MissingStrengthNeverPasses) {
  for (const float Fv : {0.0f, NAN}) {
    candidate_.grade.Fv = Fv;
    EXPECT_FALSE(Check()) << Fv;
  }
}

}  // namespace
