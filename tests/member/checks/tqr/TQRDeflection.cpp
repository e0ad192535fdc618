#include "member/checks/shared/Deflection.h"
#include "member/checks/tqr/Deflection.h"
#include "tests/member/design/DesignFixture.h"

namespace {

class TQRDeflection : public TQRDesign {
 protected:
  // A 2 x 12 with E 1 600 000 has I 178 and EI 2.848e8. Over 16 ft under 10 lb/in it
  // deflects by 5 w L^4 / (384 EI) = 0.6213 in.
  TQRDeflection() {
    candidate_.grade.E = 1.6e6f;
    SetSection(1.5f, 11.25f);
    LoadSimpleBeam(192, 10);
  }
  bool Check() { return TQRCheckDeflection(run_, candidate_, 1, 0, results_); }
  const DeflectionResults& Result() const { return results_.deflection; }
};

TEST_F(TQRDeflection, LiveLoadOfASimpleBeam) {
  EXPECT_FALSE(Check());
  EXPECT_NEAR(Result().worst[LiveDeflection].value, -0.6213f, 0.001f);
  EXPECT_NEAR(Result().worst[LiveDeflection].ratio, 0.6213f * 360 / 192, 0.002f);
  EXPECT_NEAR(Result().worst[TotalDeflection].ratio, 0.6213f * 240 / 192, 0.002f);
  EXPECT_TRUE(Result().liveGoverns);
}

// The deflection from the own weight of 2 lb/in counts 1.5 times because of creep, unless
// the load combination has a short duration.
TEST_F(TQRDeflection, CreepUnderLastingLoads) {
  candidate_.weight = 2;
  Check();
  EXPECT_NEAR(Result().worst[TotalDeflection].value, -0.6213f * (1 + 0.2f * 1.5f), 0.001f);
  results_ = {};
  analysis_.results[1].flags.hasW = true;
  Check();
  EXPECT_NEAR(Result().worst[TotalDeflection].value, -0.6213f * 1.2f, 0.001f);
}

// Wet wood and panels creep twice as much. By IBC table 1604.3, note d, only the creep part of dead load counts, so
// that a factor of 1 is enough for them. A greater factor of the user holds in any case.
TEST_F(TQRDeflection, CreepOfWetWoodByEachRule) {
  const struct {
    float entered;
    bool byIBC;
    float factor;
  } cases[] = {{0.5f, false, 2}, {1.5f, false, 2}, {2.5f, false, 2.5f}, {0.5f, true, 1}, {1.5f, true, 1.5f}};
  for (const auto& each : cases) {
    run_.gravity.TotalDeflectionFactor = each.entered;
    run_.settings.IBCDeflection = each.byIBC;
    EXPECT_EQ(GetCreepFactor(run_.gravity, run_.settings, true), each.factor) << &each - cases;
  }
}

TEST_F(TQRDeflection, AbsoluteLimitAndCantilever) {
  run_.member.deflection.absolute = 0.25f;
  Check();
  EXPECT_NEAR(Result().ratio, 0.6213f / 0.25f, 0.005f);
  EXPECT_TRUE(Result().absoluteGoverns[LiveDeflection]);

  results_ = {};
  run_.member.deflection.absolute.reset();
  run_.member.spans[0].freeEnd = true;
  Check();
  EXPECT_NEAR(Result().cantilever.ratio, 0.6213f * 180 / 192, 0.002f);
  for (const float ofMember : {0.0f, 0.5f}) {  // the stricter of the limits for member and cantilever governs
    results_ = {};
    run_.member.deflection.absolute = ofMember;
    run_.member.deflection.cantileverAbsolute = 0.25f;
    Check();
    EXPECT_NEAR(Result().ratio, 0.6213f / 0.25f, 0.005f);
  }
  run_.gravity.IgnoreCantileverDeflection = true;
  results_ = {};
  EXPECT_TRUE(Check());
  EXPECT_TRUE(Result().cantileverIgnored);
}

TEST_F(TQRDeflection, ADeflectionWithoutALimitIsStillReported) {
  run_.member.deflection.total = 0;
  Check();
  EXPECT_EQ(Result().worst[TotalDeflection].ratio, 0);
  EXPECT_NEAR(Result().worst[TotalDeflection].value, -0.6213f, 0.001f);
}

// On its side the beam has I = 11.25 x 1.5³ / 12. At 45 degrees it deflects along both axes of its section, and the
// total is the vector sum of the two deflections.
TEST_F(TQRDeflection, TurnedBeams) {
  const float strong = 1.6e6f * 177.98f, weak = 1.6e6f * 3.164f;
  run_.member.service.orientationAngle = 90;
  EXPECT_NEAR(TQRBendingStiffness({run_, candidate_, 1}) / weak, 1, 0.001f);
  run_.member.service.orientationAngle = 45;
  const float flexibility = std::hypot(0.7071f / strong, 0.7071f / weak);
  EXPECT_NEAR(TQRBendingStiffness({run_, candidate_, 1}) * flexibility, 1, 0.001f);
}

TEST_F(TQRDeflection, ShearDeflectionByProduct) {
  candidate_.material.materialType = MaterialType::IJoist;
  candidate_.section.EI = 2e8f;
  candidate_.section.K = 5;
  EXPECT_NEAR(TQREffectiveStiffness({run_, candidate_, 1}, {0, 240}), 2e8f / 1.05333f, 2e3f);
  EXPECT_EQ(TQREffectiveStiffness({run_, candidate_, 1}, {0, 95.9f}), 2e8f);
  // The temperature factor lowers the stiffness of the panel.
  candidate_.factors.TemperatureFactorE = 0.9f;
  EXPECT_NEAR(TQRBendingStiffness({run_, candidate_, 1}), 1.8e8f, 100);
}

// TQR 10.4.1: shear divides the bending stiffness of CLT by 1 + Ks EI / (GA L²). The factor Ks depends on the ends.
TEST_F(TQRDeflection, ShearDeflectionOfPanelsByTheirEnds) {
  candidate_.material.materialType = MaterialType::CLT;
  candidate_.section.cltGA = 0.92e6f;
  for (const auto& [ends, ks] : {std::pair{EndConditions::Pinned, 11.5f}, {EndConditions::FixedBaseFreeTop, 4.8f}}) {
    run_.member.endConditions = ends;
    EXPECT_NEAR(GetShearDeflectionFactor(run_, candidate_, {0, 240}, 440e6f), 1 + ks * 440 / (0.92f * 240 * 240), 3e-4f)
        << ks;
  }
}

TEST_F(TQRDeflection, FailsWithoutStiffness) {
  candidate_.grade.E = 0;
  EXPECT_FALSE(Check());
  EXPECT_EQ(Result().ratio, NoResistance);
}

}  // namespace
