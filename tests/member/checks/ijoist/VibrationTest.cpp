#include "common/units/Lengths.h"
#include "member/checks/floor/JoistVibration.h"
#include "member/checks/ijoist/DesignedJoist.h"
#include "member/checks/ijoist/IJoistVibration.h"
#include "member/model/wmember/WMember.h"
#include "tests/member/Country.h"

namespace {

// A floor of I-joists 302 mm deep, with OSB of 18.5 mm that is nailed and glued.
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

TEST_F(IJoistVibration, IsNotCheckedWhenSwitchedOff) {
  UseFloor();
  ASSERT_TRUE(UsesIJoistVibrationCheck(run_, candidate_));
  DesignedJoist joist = *run_.member.joist;
  joist.vibrationSwitchedOff = true;
  run_.member.joist = std::make_shared<const DesignedJoist>(joist);
  EXPECT_FALSE(UsesIJoistVibrationCheck(run_, candidate_));
}

// Hand calculation in N and mm for joists at 16 in, whose span by the formulas is
// 5503 mm. The program allows an inch more.
// Joist: EI 1.0647e12, shear coefficient K 27.49e6, EA 60.90e6.
// OSB per mm of width: EI 1.811e6 and EA 79 990 along the joists, EI 4.508e6 across them.
// EI of the joist with its shear deflection = 1 / (1 / 1.0647e12 + 96 / (27.49e6 x 5503²)) = 9.483e11
// EA of the panel with its gaps = 3.251e7 / (1 + 3.251e8 / (344.7 x 1220²)) = 1.990e7, 160.1 from the joist's axis
// EI of the floor = 9.483e11 + 7.4e8 + 160.1² x 1.990e7 x 60.90 / 80.80 = 1.3333e12
// Stiffness of a joist kj = 1.3333e12 / 5503³ = 8.00, of the panel kt = 0.585 x 5503 x 4.508e6 / 406.4³ = 216.2
// Part of a point load that the loaded joist carries, with K1 = 0.03567: 0.3344
// Deflection under 1 kN = 0.3344 x 1000 x 5503³ / (48 x 1.3333e12) = 0.871 mm, as the limit of 2.55 / 5.503^0.63
TEST_F(IJoistVibration, SpansAgreeWithHandCalculations) {
  const struct { float spacing, span; } byHand[] = {{12, 5936}, {16, 5503}, {19.2f, 5302}};
  for (const auto& each : byHand) {
    run_.member.service.spacing = Inches(each.spacing);
    EXPECT_NEAR(FindVibrationSpan(run_, candidate_), each.span + Inches(1), 8) << each.spacing;
  }
  GetCustomer().vibrationSpanRounding = 2;  // one firm allows the next whole inch: 5302 mm are 208.7 in
  EXPECT_FLOAT_EQ(FindVibrationSpan(run_, candidate_), Inches(209));
}

TEST_F(IJoistVibration, MeetsTheLimitUnderOneKilonewton) {
  const float span = FindVibrationSpan(run_, candidate_) - Inches(1);
  EXPECT_NEAR(GetPointLoadDeflection(run_, candidate_, span), GetDeflectionLimit(span),
              0.02f * GetDeflectionLimit(span));
  const struct {
    float span, limit;
  } limits[] = {{2500, 2}, {3000, 2}, {4000, 1.3195f}, {6000, 0.8247f}, {7000, 0.7484f}, {12000, 0.6f}};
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

// The report writes out the calculation by the standard's own formulas.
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

// Joists of 38 x 235 mm, with E 9500 MPa and a density of 420 kg/m3, are 400 mm apart and carry 18 mm of OSB. The spans
// in metres are from a calculation by O86 A.5.4.5 outside the program. A topping of OSB has EA = 12 EI / t².
TEST_F(IJoistVibration, LumberJoistsAgreeWithHandCalculationsForEachFloor) {
  Candidate lumber;
  lumber.material.materialType = MaterialType::Sawn;
  lumber.grade.E = 9500;
  lumber.species.unitWeight = 420 * 9.80665e-9f;
  lumber.section.b = 38, lumber.section.d = 235;
  run_.gravity.VibrationMethodSawnLumber = 0;
  constexpr PanelAttachment Glued = PanelAttachment::NailedAndGlued;
  const struct {
    const char* floor;
    PanelAttachment attachment;
    FloorTopping topping;
    bool braced, ceiling;
    int spans;
    float span, mass;
  } byHand[] = {
      {"nailed", PanelAttachment::Nailed, FloorTopping::None, false, false, 1, 3.986f, 8.071f},
      {"braced", Glued, FloorTopping::None, true, false, 1, 4.476f, 8.071f},
      {"ceiling", Glued, FloorTopping::None, true, true, 1, 4.476f, 8.071f},
      {"two spans", Glued, FloorTopping::None, false, false, 2, 4.494f, 8.071f},
      {"concrete, which bracing doesn't help", Glued, FloorTopping::Concrete, true, true, 2, 3.917f, 43.03f},
      {"second panel, which a ceiling doesn't help", Glued, FloorTopping::Panel, false, true, 1, 4.150f, 12.39f},
      {"second panel, braced", Glued, FloorTopping::Panel, true, false, 1, 4.358f, 12.39f}};
  for (const auto& each : byHand) {
    SCOPED_TRACE(each.floor);
    DesignedJoist joist;
    WJoistData& floor = joist.floorData;
    floor.spacing = 400;
    floor.sheathing = {.kind = 2, .thicknessIndex = 4, .attachment = each.attachment};
    floor.floorTopping = each.topping;
    floor.toppingThickness = 38;
    floor.overlayKind = 2;
    floor.overlayThicknessIndex = 4;
    floor.lateralBracing = each.braced;
    floor.gypsumCeiling = each.ceiling;
    run_.member.joist = std::make_shared<const DesignedJoist>(joist);
    run_.member.spans = {{0, 4000}};
    if (each.spans > 1) run_.member.spans.push_back({4000, 4000});
    const CompositeJoist found = FindCompositeJoist(run_, lumber);
    EXPECT_NEAR(found.span, each.span, 0.005f);
    EXPECT_NEAR(found.linearMass, each.mass, 0.01f);
  }
}

// The sheathing was chosen for the span tables, which list only the thicknesses of
// plywood. OSB is not made in all of them.
TEST_F(IJoistVibration, OSBOfAnotherThicknessCountsAsTheNextThinnerOne) {
  run_.gravity.VibrationMethodIJoist = 0;
  const auto find = [&](int thickness) {
    DesignedJoist joist;
    joist.floorData.sheathing = {.kind = 2, .thicknessIndex = thickness, .attachment = PanelAttachment::Nailed};
    run_.member.joist = std::make_shared<const DesignedJoist>(joist);
    return FindCompositeJoist(run_, candidate_);
  };
  for (const auto& [entered, made] : {std::pair(3, 2), {5, 4}}) {
    EXPECT_NEAR(find(entered).span, find(made).span, 0.02f);
    EXPECT_GT(find(entered).linearMass, find(made).linearMass);  // the entered panel is thicker by half a millimetre
  }
}

}  // namespace
