#include "common/units/UnitConversion.h"
#include "member/checks/floor/JoistVibration.h"
#include "member/checks/ijoist/DesignedJoist.h"
#include "member/checks/ijoist/IJoistVibration.h"
#include "member/model/wmember/WMember.h"
#include "tests/member/Country.h"

namespace {

float Inches(float value) {
  return ToInternalLength(value, Imperial, Scale::Inch);
}

// OSB of 18.5 mm nailed and glued to I-joists of 302 mm.
class IJoistVibration : public testing::Test {
 protected:
  explicit IJoistVibration(const std::string& grade = "Generic 60") {
    WJoist joist;
    EXPECT_TRUE(joist.SetMaterial("I-joist generic"));
    joist.SetSpecies("Generic");
    EXPECT_TRUE(joist.SetGrade(grade));
    joist.SetWidth(Inches(2.5f), SizeForm::Actual);
    EXPECT_TRUE(joist.SetDepth(Inches(11.875f), SizeForm::Actual));
    candidate_.material = *joist.GetMaterial();
    candidate_.species = *joist.GetSpecies();
    candidate_.grade = *joist.GetGrade();
    candidate_.section = *joist.GetSection();
    run_.member.service.usage = Usage::FloorJoist;
    run_.member.service.spacing = Inches(16);
    run_.member.spans = {{0, 5000}};
    floor_.subfloor = {SubfloorKind::OSB, 18.5f, PanelAttachment::NailedAndGlued};
    floor_.bracing.type = BracingType::None;
    UseFloor();
  }
  void UseFloor() {
    DesignedJoist joist;
    joist.floor = floor_;
    run_.member.joist = std::make_shared<const DesignedJoist>(joist);
  }

  Country canada_{REGION::Canada};
  DesignRun run_;
  Candidate candidate_;
  WFloor floor_;
  MemberDesignData results_;
};

TEST_F(IJoistVibration, IsNotCheckedWhereItsSwitchIsOff) {
  UseFloor();
  ASSERT_TRUE(UsesIJoistVibrationCheck(run_, candidate_));
  DesignedJoist joist = *run_.member.joist;
  joist.vibrationSwitchedOff = true;
  run_.member.joist = std::make_shared<const DesignedJoist>(joist);
  EXPECT_FALSE(UsesIJoistVibrationCheck(run_, candidate_));
}

// Joists of this class are listed with 18'-4", 17'-3" and 16'-7" under 5/8 in of OSB.
TEST_F(IJoistVibration, SpansAsListed) {
  floor_.subfloor.thickness = 15.875f;
  UseFloor();
  const struct { float spacing, span; } listed[] = {{12, 18 * 12 + 4}, {16, 17 * 12 + 3}, {19.2f, 16 * 12 + 7}};
  for (const auto& each : listed) {
    run_.member.service.spacing = Inches(each.spacing);
    EXPECT_NEAR(FindVibrationSpan(run_, candidate_), Inches(each.span), Inches(2)) << each.spacing;
  }
}

TEST_F(IJoistVibration, MeetsTheLimitUnderOneKilonewton) {
  const float span = FindVibrationSpan(run_, candidate_) - Inches(1);
  EXPECT_NEAR(GetPointLoadDeflection(run_, candidate_, span), GetDeflectionLimit(span),
              0.02f * GetDeflectionLimit(span));
  const struct {
    float span, limit;
  } limits[] = {{2500, 2}, {3000, 2}, {4000, 1.3195f}, {7000, 0.7484f}, {12000, 0.6f}};
  for (const auto& each : limits) EXPECT_NEAR(GetDeflectionLimit(each.span), each.limit, 1e-3f) << each.span;
}

TEST_F(IJoistVibration, IsCheckedSpanBySpan) {
  ASSERT_TRUE(UsesIJoistVibrationCheck(run_, candidate_));
  run_.member.spans = {{0, 1500, true, false}, {1500, 5000}};
  EXPECT_TRUE(CheckIJoistVibration(run_, candidate_, results_));
  EXPECT_FLOAT_EQ(results_.vibration.span, 5000);
  run_.member.spans = {{0, 6000}};
  EXPECT_FALSE(CheckIJoistVibration(run_, candidate_, results_));
  run_.member.service.usage = Usage::RoofJoist;
  EXPECT_TRUE(CheckIJoistVibration(run_, candidate_, results_));
}

TEST_F(IJoistVibration, FailsWithoutAFloor) {
  run_.member.joist = std::make_shared<const DesignedJoist>();
  EXPECT_FALSE(CheckIJoistVibration(run_, candidate_, results_));
  EXPECT_EQ(results_.messages.size(), 1u);
}

// The same floor by the standard's own formulas.
TEST_F(IJoistVibration, CalculationIsWrittenOut) {
  DesignedJoist joist;
  joist.floorData.sheathing = {.kind = 2, .thicknessIndex = 4, .attachment = PanelAttachment::NailedAndGlued};
  run_.member.joist = std::make_shared<const DesignedJoist>(joist);
  run_.gravity.VibrationMethodIJoist = 0;
  ASSERT_TRUE(VibrationApplies(run_, candidate_));
  const std::string text = DescribeVibrationCalculation(run_, candidate_);
  for (const char* line : {"   Subfloor - OSB\n", "   Connection - Glued\n", "   Longest span         L = 5.000 m\n",
                           "   EIs,perp   = 720 N-m^2/m\n", "   Load slip modulus  s1  = 100000000 N/m/m\n",
                           "   Ec         = n/a\n", "   L1      = 1.200 m\n"})
    EXPECT_NE(text.find(line), std::string::npos) << line << text;
}

}  // namespace
