// Compares steel beams and columns with the handbook.
#include "tests/member/design/TestedMember.h"

namespace {

using enum WMemberLoadType;

using SteelInCanada = TestedInCanada;

// Returns a wide-flange beam by its name: a W310x45 has the depth 310 and the mass 45.
WBeam SteelBeam(float depth, float mass) {
  WBeam beam;
  EXPECT_TRUE(beam.SetMaterial("Steel") && beam.SetSpecies("350W") && beam.SetGrade("W shapes"));
  beam.SetWidth(depth, SizeForm::SteelMetric);
  beam.SetDepth(mass, SizeForm::SteelMetric);
  beam.data.width = {depth, depth};
  beam.data.depth = {mass, mass};
  return beam;
}

// `Mr`: moment resistance from the steel handbook in kN.m, for a beam that is braced at its supports and at midspan,
// with the unbraced length `unbraced`.
TEST_F(SteelInCanada, SteelBeamsAgreeWithTheHandbook) {
  struct Case {
    float depth, mass, unbraced, Mr;
  };
  for (const Case& c :
       {Case{610, 82, 4500, 364}, {610, 82, 12000, 83.4f}, {360, 147, 7000, 773}, {360, 147, 16000, 467}}) {
    WBeam beam = SteelBeam(c.depth, c.mass);
    Span(beam, {0, 2 * c.unbraced}, 1);
    beam.beam->topLateralSupport = c.unbraced;
    Line(beam, Live, 1);
    EXPECT_NEAR(Design(beam).bending.sign[0].resistance / 1e6, c.Mr, 0.005 * c.Mr);
    EXPECT_EQ(StoreAndRead(beam)->GetSection(), beam.GetSection());
    WProduct copy;
    copy.SetFrom(beam.data.databaseType, beam.data.product);
    EXPECT_EQ(copy.GetSection(), beam.GetSection());
  }
}

// Loads on the top flange make a beam buckle sooner if this flange is free between the supports. By S16 13.6 the
// unsupported length of 6 m then counts as 7.2 m for a single span, and as 8.4 m for other beams. The moments
// are 0.9 times the elastic critical moments of a W310x45 at 6, 7.2 and 8.4 m.
TEST_F(SteelInCanada, LoadsOnAFreeTopFlangeMakeSteelBeamsBuckleSooner) {
  const auto resistance = [&](int spans, float load, float topSupport) {
    WBeam beam = SteelBeam(310, 45);
    Span(beam, {0, 6000, 12000}, spans);
    for (const auto& at : beam.data.supportingMembers) at->support.laterallySupported = true;
    beam.beam->topLateralSupport = topSupport;
    Line(beam, Live, load);
    return Design(beam).bending.sign[load < 0].resistance / 1e6;
  };
  EXPECT_NEAR(resistance(1, 1, LateralSupport::AtSupports), 76.4f, 0.3f);
  EXPECT_NEAR(resistance(1, 1, 6000), 76.4f, 0.3f);
  EXPECT_NEAR(resistance(2, 1, LateralSupport::AtSupports), 62.5f, 0.3f);
  EXPECT_NEAR(resistance(1, -5, LateralSupport::AtSupports), 98.2f, 0.3f);  // uplift pulls the top flange back
  EXPECT_NEAR(resistance(1, 1, 3000), 200.1f, 0.3f);                        // a brace at midspan
  settings_.gravity.LuZeroMoment = true;                                    // points of zero moment don't brace steel
  EXPECT_NEAR(resistance(2, 1, LateralSupport::AtSupports), 62.5f, 0.3f);
}

// Nothing holds the bottom flange of a cantilever at its free end. So an unsupported length of 3 m counts as 9 m, or as
// 7.5 m if the top flange is held. Braces of the bottom flange don't help if the top flange is free. Between two
// cantilevers of 1.2 m, the bottom flange buckles over 6 + 1.2 m. The moments are 0.9 times the elastic critical
// moments of a W310x45 at these lengths.
TEST_F(SteelInCanada, SteelCantileversBuckleAtTheirFreeEnd) {
  const auto resistance = [&](float topSupport, float bottomSupport, float second = 0) {
    WBeam beam = SteelBeam(310, 45);
    if (second > 0)
      Span(beam, {0, 1200, 7200, 7200 + second}, 3, Cantilevers::Both);
    else
      Span(beam, {0, 3000, 6000}, 2, Cantilevers::Last);
    beam.beam->topLateralSupport = topSupport;
    beam.beam->bottomLateralSupport = bottomSupport;
    Line(beam, Live, 1);
    return Design(beam).bending.sign[1].resistance / 1e6;
  };
  EXPECT_NEAR(resistance(LateralSupport::AtSupports, LateralSupport::AtSupports), 57.3f, 0.3f);
  EXPECT_NEAR(resistance(LateralSupport::Continuous, LateralSupport::AtSupports), 72.4f, 0.3f);
  EXPECT_NEAR(resistance(LateralSupport::Continuous, 1200), 200.1f, 0.3f);  // as for 3 m
  EXPECT_NEAR(resistance(LateralSupport::AtSupports, LateralSupport::Continuous), 57.3f, 0.3f);
  EXPECT_NEAR(resistance(LateralSupport::Continuous, LateralSupport::AtSupports, 1200), 76.4f, 0.3f);
  // The moment of a cantilever of 0.9 m is 0.5625 times as great: 6 + 0.5625 x 1.2 m.
  EXPECT_NEAR(resistance(LateralSupport::Continuous, LateralSupport::AtSupports, 900), 84.6f, 0.3f);
}

// Only the first support holds the bottom flange, so the overhang counts as 25 m long. The section lists its resistance
// up to 20 m, but a beam with a load this small must not fail for that.
TEST_F(SteelInCanada, SteelBeamsOfTwoSpansMayHaveAnOverhang) {
  WBeam beam = SteelBeam(310, 45);
  Span(beam, {0, 4500, 9000, 10000}, 3, Cantilevers::Last);
  for (int i = 0; i < 3; ++i) beam.GetSupportAt(i)->support.laterallySupported = i == 0;
  beam.beam->topLateralSupport = LateralSupport::Continuous;
  beam.beam->bottomLateralSupport = LateralSupport::AtSupports;
  Line(beam, Live, 1);
  EXPECT_LT(Design(beam).bending.sign[1].ratio, 0.5f);
}

// S16 13.8.5: a moment may only be reduced if it decreases along the column.
// This is certain for an eccentric load only.
TEST_F(SteelInCanada, AMomentCountsOverTheFullHeightOfASteelColumn) {
  WColumn column = Make<WColumn>("Hollow steel", "350W", "Rectangular", 76.2f, 127);
  Span(column, {0, 3000}, 1);
  Axial(column, Dead, 20000);
  column.data.loads[0]->SetEccentricity(50);
  EXPECT_FLOAT_EQ(Design(column).combined.steel.omega1[0], 0.6f);
  Load(column, Dead, WDistribution::Moment, 1e6f);
  EXPECT_FLOAT_EQ(Design(column).combined.steel.omega1[0], 1);
}

}  // namespace
