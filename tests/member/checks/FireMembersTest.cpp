// Designs whole members for a fire, with the values of the standards.
#include "member/model/Membrane.h"
#include "tests/member/design/TestedMember.h"

namespace {

using enum WMemberLoadType;

using BurntInTheUS = TestedInTheUS;
using BurntInCanada = TestedInCanada;

// The volume factor is that of the section before the fire, (21/40 x 12/36 x 5.125/8.75)^0.1.
TEST_F(BurntInTheUS, InAFireTheVolumeFactorIsThatOfTheOriginalSize) {
  WBeam girder = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-V4", 8.75f, 36), 480);
  Line(girder, Dead, 20);
  EXPECT_NEAR(Burn(girder, 3, 120).bending.sign[0].volumeFactor, 0.796f, 0.001f);
}

// The fire leaves 131 x 288 mm of the beam. Its moment resistance is 15.8 x 1.5 x 1.15 x 1.811e6 N-mm, with a size
// factor of 1.0. The size factor of the column is KZcg = 0.68 (0.315 x 0.38 x 4)^-0.13.
TEST_F(BurntInCanada, InAFireTheSizeFactorsAreThoseOfTheOriginalSize) {
  WBeam beam = BracedBeam(Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 241, 343), 5000);
  Line(beam, Dead, 5);
  const MemberDesignData burnt = Burn(beam, 3, 60);
  EXPECT_NEAR(burnt.bending.sign[0].resistance, 49.4e6, 0.1e6);
  EXPECT_FLOAT_EQ(burnt.shear.sizeFactor, 1);

  WColumn column = Make<WColumn>("Glulam", "D.Fir-L", "16c-E", 315, 380);
  Span(column, {0, 4000}, 1);
  Axial(column, Dead, 300000);
  EXPECT_NEAR(Burn(column, 4, 60).axial.sizeFactor, 0.7483f, 0.001f);
}

// By the rules of O86 6.5.3.2, timber of 191 x 394 mm needs no lateral support. But an hour of fire leaves 81 x 339 mm,
// which needs it. So the stability factor KL counts in a fire even if the user has chosen these rules. The slenderness
// is CB = (1.92 x 8000 x 339)^0.5 / 81 = 28.2.
TEST_F(BurntInCanada, RulesForBracingDontCoverTheSectionAfterAFire) {
  WBeam beam = BracedBeam(Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 191, 394), 8000);
  Line(beam, Live, 2);
  const auto getKL = [&](bool calculate, float support) {
    settings_.gravity.CalculateKL = calculate;
    beam.beam->topLateralSupport = support;
    return Burn(beam, 3, 60).bending.sign[0].stabilityFactor;
  };
  const float calculated = getKL(true, LateralSupport::AtSupports);
  EXPECT_NEAR(calculated, 0.36f, 0.01f);
  EXPECT_EQ(getKL(false, LateralSupport::AtSupports), calculated);
  EXPECT_EQ(getKL(false, LateralSupport::Continuous), 1);
}

// Dead load and roof live load are 300 lb/ft together, over 20 ft. With 200 lb/ft of live load from a floor, the
// load in a fire is 100 + 0.75 x 400 lb/ft.
TEST_F(BurntInTheUS, RoofLiveLoadActsInAFire) {
  WBeam girder = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-V4", 6.75f, 13.5f), 240);
  Line(girder, Dead, 100 / 12.0f);
  Line(girder, RoofLive, 200 / 12.0f);
  EXPECT_NEAR(Burn(girder, 3, 60).bending.sign[0].moment, 180000, 100);
  Line(girder, Live, 200 / 12.0f);
  EXPECT_NEAR(Burn(girder, 3, 60).bending.sign[0].moment, 240000, 100);
}

// The strength of this bearing in a fire is that of the post, 425 psi x 1.67. The girder has more, 650 psi x 1.67.
TEST_F(BurntInTheUS, InAFireABearingOnAPostHasThePerpendicularStrength) {
  WBeam girder = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-V4", 6.75f, 13.5f), 240);
  Line(girder, Dead, 10);
  StandOn(*girder.GetSupportAt(0), SupportType::Column, "Lumber-soft", "S-P-F", "No.2");
  girder.GetSupportAt(0)->SetBearingLength(8);
  Burn(girder, 3, 60);
  const auto fire = Design(girder).bearing.supports[0].fire;
  EXPECT_NEAR(fire.capacity / (fire.length * fire.width), 425 * 1.67f, 0.5f);
}

TEST_F(BurntInCanada, BoardsAddNoFireResistanceIfAnExposedTopHasNone) {
  settings_.gravity.FireMethod = 0;
  WBeam girder = BracedBeam(Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 175, 304), 3000);
  Line(girder, Dead, 5);
  WFireDesign& fire = girder.data.fireDesign;
  fire.exposedSides = 3;
  fire.exposed = {true, true, true, false};
  const float bare = Design(girder).fire.resistance;
  SetProtection(fire, BoardProtection::OneThick);
  EXPECT_FLOAT_EQ(Design(girder).fire.resistance, bare + 30);
  SetSideProtection(fire, FireSide::Top, BoardProtection::None);
  EXPECT_FLOAT_EQ(Design(girder).fire.resistance, bare);
}

// A beam of 80 x 228 mm needs lateral support, since d/b is above 2.5. The section that a fire from below leaves has a
// lower d/b. It still counts as needing support, so that the fire doesn't make the beam stronger.
TEST_F(BurntInCanada, AfterAFireFromBelowABeamStillNeedsLateralSupport) {
  WBeam beam = Make<WBeam>("Glulam", "D.Fir-L", "20f-EX", 80, 228);
  Span(beam, {0, 8000}, 1);
  Line(beam, Dead, 0.3f);
  beam.data.fireDesign.exposed = {true, false, false, false};
  float resistance = INFINITY;
  for (const int minutes : {30, 45, 60}) {
    const float left = Burn(beam, 1, minutes).bending.sign[0].resistance;
    EXPECT_LT(left, resistance) << minutes;
    resistance = left;
  }
}

// An hour of fire leaves 40 x 137 mm of a beam of 89 x 235 mm. Its slenderness is CB = (1.92 x 5000 x 137)^0.5
// / 40 = 28.7. So it buckles at a stress of 0.65 E / CB² = 10.4 MPa, which is a moment of 1.3 kN.m. With
// lateral support, the beam resists 6.1 kN.m.
TEST_F(BurntInCanada, TheSectionAfterAFireMayBuckleSideways) {
  WBeam beam = Make<WBeam>("LVL generic", "LVL", "1.9E generic", 89, 235);
  Span(beam, {0, 5000}, 1);
  Line(beam, Dead, 0.5f);
  beam.data.fireDesign.exposed = {true, true, true, false};
  const float resistance = Burn(beam, 3, 60).bending.sign[0].resistance;
  EXPECT_NEAR(resistance, 1.31e6f, 0.03e6f);
  beam.beam->topLateralSupport = LateralSupport::Continuous;
  EXPECT_NEAR(Burn(beam, 3, 60).bending.sign[0].resistance, 6.09e6f, 0.02e6f);
}

// The time that a column resists a fire depends on its ratio for axial force and bending together. With four exposed
// sides the time is 0.1 f B (3 - B / D) minutes, where f = 0.7 + 0.3 / ratio.
TEST_F(BurntInCanada, BendingReducesTheFireResistanceOfAColumn) {
  settings_.gravity.FireMethod = 0;
  WColumn column = Make<WColumn>("Glulam", "D.Fir-L", "16c-E", 175, 190);
  column.data.fireDesign.exposedSides = 4;
  Span(column, {0, 4000}, 1);
  Axial(column, Live, 100000);
  Line(column, Live, 2.8f);
  const MemberDesignData found = Design(column);
  EXPECT_GT(found.combined.ratio, 1.2f * std::max(found.axial.ratio, found.bending.sign[0].ratio));
  EXPECT_FLOAT_EQ(found.fire.loadRatio, found.combined.ratio);
  EXPECT_NEAR(found.fire.resistance, 0.1f * (0.7f + 0.3f / found.combined.ratio) * 175 * (3 - 175 / 190.0f), 0.1f);
}

TEST_F(BurntInTheUS, OnlyAGivenBuiltUpSectionIsCheckedForFire) {
  WBeam beam = BracedBeam(Make<WBeam>("Built-up", "D.Fir-L", "No.2", 1.5f, 11.25f, 5), 120);
  Line(beam, Live, 20);
  EXPECT_NEAR(Burn(beam, 3, 60).fire.residualWidth, 7.5f - 3.6f, 0.01f);
  EXPECT_TRUE(beam.results.passed);
  beam.data.depth = {};
  EXPECT_EQ(DesignMember(beam, settings_, log_), DesignOutcome::NoSection);
}

TEST_F(BurntInTheUS, NoBuiltUpSectionIsOfferedForAFire) {
  WBeam beam = BracedBeam(Make<WBeam>("LVL generic", "LVL", "1.9E generic", 1.75f, 9.25f, 2), 144);
  beam.data.width = beam.data.depth = {};
  beam.data.plies = {1, 5};
  Line(beam, Live, 20);
  Burn(beam, 3, 30);
  EXPECT_GT(beam.results.candidates.size(), 1u);
  for (const WProduct& offered : beam.results.candidates) EXPECT_EQ(offered.plies, 1) << offered.GetSection()->d;
}

// The studs resist a fire for 20 min. Two thin boards add 50 min on a load-bearing wall and 80 min on
// others, and one thick board adds 40 min.
TEST_F(BurntInCanada, FireResistanceOfBoardsOnALoadBearingWall) {
  WWallStud stud = Make<WWallStud>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 140);
  Span(stud, {0, 2400}, 1);
  stud.column->widthLateralSupport = LateralSupport::Continuous;
  Axial(stud, Live, 5000);
  WFireDesign& fire = stud.data.fireDesign;
  fire.membrane = FireMembrane::GypsumBoard;
  fire.requiredMinutes = 60;
  EXPECT_FLOAT_EQ(Design(stud).fire.resistance, 60);
  EXPECT_EQ(fire.membraneThickness, MembraneThickness::ThickBoard);
  fire.membraneThickness = MembraneThickness::ThinBoard;
  fire.membranePlies = 2;
  EXPECT_FLOAT_EQ(Design(stud).fire.resistance, 70);
  stud.SetSpacing(800);
  Design(stud);
  EXPECT_EQ(fire.limitStatus, FramingLimit::StudSpacing);
  EXPECT_FALSE(stud.results.passed);
}

}  // namespace
