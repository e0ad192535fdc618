#include "member/checks/shared/BearingCheck.h"
#include "member/checks/tqr/Bearing.h"
#include "tests/member/design/DesignFixture.h"

namespace {

class TQRBearing : public TQRDesign {
 protected:
  // A 2 x 12 with Fc perpendicular 625 and a reaction of 960 lb at each support needs 1.024 in of bearing.
  TQRBearing() {
    candidate_.grade.Fcp = 625;
    candidate_.grade.Fc = 1350;
    SetSection(1.5f, 11.25f);
    LoadSimpleBeam(192, 10);
    for (DesignSupport& support : run_.member.supports) support.bearing.type = SupportType::Wall;
  }
  bool Check() {
    results_ = {};
    return TQRCheckBearing(run_, candidate_, results_);
  }
  const BearingResults::Support& At(int support) const { return results_.bearing.supports[support]; }
  DesignBearing& Bearing(int support) { return run_.member.supports[support].bearing; }

  static Candidate Wood(float Fcp, float Fc) {
    Candidate wood;
    wood.material.materialType = MaterialType::Sawn;
    wood.grade.Fcp = Fcp;
    wood.grade.Fc = Fc;
    return wood;
  }
};

TEST_F(TQRBearing, AreaFactor) {
  EXPECT_NEAR(BearingAreaFactor(5.99f), 1.0626f, 0.0001f);
  EXPECT_EQ(BearingAreaFactor(6), 1);
  EXPECT_EQ(BearingAreaFactor(0.4f), 1.75f);
  for (float needed : {0.3f, 0.9f, 3.0f, 6.2f, 6.5f}) {
    const float length = ReducedBearingLength(needed);
    EXPECT_NEAR(length * BearingAreaFactor(length), needed, 0.001f) << needed;
  }
}

TEST_F(TQRBearing, GlulamHasTheStrengthOfItsLowerFace) {
  Candidate glulam = Wood(740, 1600);
  glulam.material.materialType = MaterialType::Glulam;
  glulam.grade.FcpComp = 740;
  glulam.grade.Fcpy = 575;
  for (const auto& [angle, strength] : {std::pair{20.0f, 740.0f}, {80, 575}, {90, 575}})
    EXPECT_EQ(CompressionPerpValue(glulam, angle, true), strength) << angle;
}

TEST_F(TQRBearing, RequiredLengthAndItsRounding) {
  EXPECT_TRUE(Check());
  EXPECT_NEAR(At(0).requiredLength, 1.024f, 0.001f);
  EXPECT_NEAR(At(0).ratio, 1, 0.001f);
  run_.member.bearingRule = UnknownBearingRule::Rounded;
  run_.member.bearingIncrement = 0.5f;
  Check();
  EXPECT_EQ(At(0).length, 1.5f);
  Bearing(0).listedLengths = {1.75f, 2.5f};
  run_.member.bearingRule = UnknownBearingRule::NextListed;
  Check();
  EXPECT_EQ(At(0).length, 1.75f);
  Bearing(0).minimumLength = 2;
  Check();
  EXPECT_EQ(At(0).requiredLength, 2);
  EXPECT_TRUE(At(0).minimumApplied);
  EXPECT_EQ(results_.bearing.minimumMode, MinimumBearingAt::End);
}

TEST_F(TQRBearing, GivenLengthTooShortFails) {
  Bearing(0).givenLength = 1;
  EXPECT_FALSE(Check());
  EXPECT_NEAR(At(0).ratio, 1.024f, 0.001f);
  EXPECT_FALSE(results_.bearing.passed);
}

// A plate with a bearing strength (Fc perpendicular) of 335 psi governs. The plate extends beyond the member, whose
// bearing is 1.5 in wide, so it is 1.25 times as strong.
TEST_F(TQRBearing, WeakerWoodBelowGoverns) {
  Bearing(0).wood = Wood(335, 1350);
  TQRPrepareSupports(run_);
  EXPECT_TRUE(Check());
  EXPECT_NEAR(At(0).requiredLength, 960 / (335 * 1.25f * 1.5f), 0.001f);
  EXPECT_EQ(At(0).lengthGovernedBy, BearingGovernedBy::SupportingMember);
  // On top of a post the load acts along the grain of the post.
  Bearing(0).type = SupportType::Column;
  Bearing(0).wood->section.b = Bearing(0).wood->section.d = 5.5f;
  Bearing(0).wood->section.nominalB = Bearing(0).wood->section.nominalD = 6;
  TQRPrepareSupports(run_);
  Check();
  EXPECT_NEAR(At(0).requiredLength, 1.024f, 0.001f);
  EXPECT_NEAR(At(0).supportRatio, 625 / 1350.0f, 0.001f);
}

// The member needs a bearing of 6.2 in, or 5.83 in with the factor for short bearings. But the beam below needs 6.1 in,
// and bearings of 6 in and more don't get this factor. So the member needs its full 6.2 in.
TEST_F(TQRBearing, TheAreaFactorDoesNotApplyToTheLengthThatTheWoodBelowNeeds) {
  LoadSimpleBeam(96, 10);
  run_.member.spans.push_back({96, 96});
  analysis_.spanStiffness.push_back(analysis_.spanStiffness[0]);
  run_.member.supports = {{0}, {96}, {192}};
  for (WAnalysisResults& result : analysis_.results) {
    result.spans = {result.spans[0], result.spans[0]};
    result.supports.resize(3);
    result.supports[1].reaction = 6.2f * 625 * 1.5f;
  }
  Prepare();
  Bearing(1).type = SupportType::Beam;
  Check();
  EXPECT_NEAR(At(1).requiredLength, 5.825f, 0.001f);
  Bearing(1).wood = Wood(6.2f / 6.1f * 625 / 1.25f, 1350);
  TQRPrepareSupports(run_);
  EXPECT_TRUE(Check());
  EXPECT_NEAR(At(1).requiredLength, 6.2f, 0.001f);
  EXPECT_EQ(At(1).length, At(1).requiredLength);
  EXPECT_EQ(At(1).lengthGovernedBy, BearingGovernedBy::Member);
}

// The bearing of a rafter at 30 degrees is loaded at 60 degrees to its grain:
// Hankinson formula between 1350 and 625 psi.
TEST_F(TQRBearing, SlopedMember) {
  EXPECT_NEAR(StrengthAtAngle(1350, 625, 60), 721.93f, 0.05f);
  run_.member.slopeAngle = 30;
  Check();
  EXPECT_NEAR(At(0).requiredLength, 960 / (721.93f * 1.5f), 0.001f);
}

TEST_F(TQRBearing, AHangerHasItsOwnCapacity) {
  Bearing(0).hanger = {.capacity = 900, .steel = 950};
  EXPECT_FALSE(Check());
  EXPECT_NEAR(At(0).ratio, 960 / 900.0f, 0.001f);
  analysis_.results[1].durationFactor = 1.25f;
  EXPECT_FALSE(Check());
  EXPECT_NEAR(At(0).ratio, 960 / 1125.0f, 0.001f);
  EXPECT_NEAR(At(0).supportRatio, 960 / 950.0f, 0.001f);
}

// An hour of fire chars 2.25 in. A beam 5.5 in wide keeps 1 in of its width, and its
// end loses 2.25 in of the bearing length.
TEST_F(TQRBearing, AFireReducesTheBearingArea) {
  SetSection(5.5f, 11.25f);
  Bearing(0).givenLength = Bearing(1).givenLength = 3.5f;
  run_.member.fire = {
      .method = FireMethod::ResidualSection, .minutes = 60, .exposedSides = 3, .sides = {true, false, true, true}};
  EXPECT_TRUE(Check());  // there is no load combination for fire yet
  analysis_.results.push_back(analysis_.results[1]);
  analysis_.results[2].isFire = true;
  Prepare();
  EXPECT_TRUE(Check());
  EXPECT_NEAR(At(0).fire.width, 1, 0.001f);
  EXPECT_NEAR(At(0).fire.length, 1.25f, 0.001f);
  EXPECT_NEAR(At(0).fire.ratio, 960 / (1.25f * 625 * 1.67f), 0.002f);
  // A wall 4 in wide lies under one side of the beam. On the other side the beam projects beyond the wall by 1.5 in,
  // which protects the bearing for 47 minutes.
  Bearing(0).width = 4;
  run_.member.fire.sides = {true, false, true, true};  // this wood doesn't protect the bearing from a fire below
  run_.member.fire.minutes = 30;
  Check();
  EXPECT_NEAR(At(0).fire.width, 4 - 2 * 2.25f * std::pow(0.5f, 0.813f), 0.001f);
  run_.member.fire.minutes = 60;
  run_.member.fire.sides = {false, false, true, true};
  Check();
  EXPECT_NEAR(At(0).fire.width, 4 - 2.25f - 2.25f * std::pow(1 - std::pow(1.5f / 1.8f, 1.23f), 0.813f), 0.001f);
  run_.gravity.Procedure = DesignProcedure::LRFD;  // the fire check still uses allowable stresses
  const float ratio = At(0).fire.ratio;
  Check();
  EXPECT_NEAR(At(0).fire.ratio, ratio, 1e-5f);
  candidate_.factors.WetServiceFcPerp = 0.67f;
  candidate_.factors.TemperatureFactor = 0.7f;
  Check();
  EXPECT_NEAR(At(0).fire.ratio, ratio / (0.67f * 0.7f), 0.001f);
}

// The fire may leave a very narrow bearing. The length that the design finds has to pass the fire check all the same.
TEST_F(TQRBearing, ALengthThatTheDesignFindsPassesTheFireCheck) {
  SetSection(5.5f, 11.25f);
  run_.member.fire = {
      .method = FireMethod::ResidualSection, .minutes = 35, .exposedSides = 3, .sides = {true, false, true, true}};
  analysis_.results.emplace_back();
  for (float load = 0.01f; load < 100; load *= 1.07f) {
    LoadSimpleBeam(192, load);
    analysis_.results[2] = analysis_.results[1];
    analysis_.results[2].isFire = true;
    for (const int support : {0, 1}) Bearing(support).type = SupportType::Wall;
    Prepare();
    EXPECT_TRUE(Check()) << load << ": " << At(0).fire.ratio;
  }
}

// A beam 5.5 in wide on a post 4 in wide, half an hour of fire: both sides of the post char,
// whichever sides of the beam are exposed.
TEST_F(TQRBearing, FireAroundANarrowerPost) {
  SetSection(5.5f, 11.25f);
  Bearing(0).givenLength = 3.5f;
  Bearing(0).width = 4;
  Bearing(0).type = SupportType::Column;
  analysis_.results.push_back(analysis_.results[1]);
  analysis_.results[2].isFire = true;
  Prepare();
  for (const std::array<bool, 4>& sides : {std::array{true, false, false, false}, {true, false, true, false}}) {
    run_.member.fire = {.method = FireMethod::ResidualSection, .minutes = 30, .exposedSides = 2, .sides = sides};
    Check();
    EXPECT_NEAR(At(0).fire.width, 4 - 2 * 2.25f * std::pow(0.5f, 0.813f), 0.001f) << sides[2];
  }
}

// One side of a 6 x 12 post burns. The bearing loses this side, whichever way the post is placed on its plate.
TEST_F(TQRBearing, FireAtTheBaseOfAPost) {
  SetSection(5.5f, 11.5f);
  run_.member.service.usage = Usage::Column;
  run_.member.fire = {
      .method = FireMethod::ResidualSection, .minutes = 60, .exposedSides = 1, .sides = {true, false, false, false}};
  Bearing(0).wood = Wood(625, 1350);
  analysis_.results.push_back(analysis_.results[1]);
  analysis_.results[2].isFire = true;
  for (WAnalysisResults& result : analysis_.results) result.axialForce = -1000;
  Prepare();
  for (const bool widthAlongGrain : {true, false}) {
    Bearing(0).widthAlongGrain = widthAlongGrain;
    Check();
    const auto& [length, width] = std::pair{At(0).fire.length, At(0).fire.width};
    EXPECT_NEAR(widthAlongGrain ? length : width, 5.5f, 0.001f);
    EXPECT_NEAR(widthAlongGrain ? width : length, 11.5f - 2.25f, 0.001f);
  }
}

// A 6 x 12 beam lies on its side. Its exposed sides are named as if it stood upright, so a fire at its bottom and top
// reduces the width of the bearing. For a glulam floor panel, the bottom is the side that faces down.
TEST_F(TQRBearing, FireUnderAMemberOnItsSide) {
  SetSection(5.5f, 11.5f);
  Bearing(0).givenLength = Bearing(1).givenLength = 3.5f;
  run_.member.service.orientationAngle = 90;
  analysis_.results.push_back(analysis_.results[1]);
  analysis_.results[2].isFire = true;
  Prepare();
  struct Case {
    Usage usage;
    std::array<bool, 4> sides;
    float lengthLost, widthLost;
  };
  for (const auto& [usage, sides, lengthLost, widthLost] :
       {Case{Usage::Beam, {true, true, false, false}, 0, 4.5f},
        Case{Usage::Beam, {false, true, false, false}, 0, 2.25f},
        Case{Usage::Beam, {true, false, true, true}, 2.25f, 2.25f},
        Case{Usage::Beam, {true, true, true, true}, 2.25f, 4.5f},
        Case{Usage::FloorPanel, {true, false, false, false}, 2.25f, 0}}) {
    SCOPED_TRACE(testing::PrintToString(sides));
    run_.member.service.usage = usage;
    run_.member.fire = {.method = FireMethod::ResidualSection, .minutes = 60, .exposedSides = 1, .sides = sides};
    Check();
    EXPECT_NEAR(At(0).fire.length, 3.5f - lengthLost, 0.001f);
    EXPECT_NEAR(At(0).fire.width, 11.5f - widthLost, 0.001f);
  }
}

// Three sides of a beam 12 in wide and 6 in deep are exposed to a fire. They are stored as bottom, top and right, but
// count as the underside and both vertical sides.
TEST_F(TQRBearing, FireOnThreeSidesOfAWideBeam) {
  SetSection(11.5f, 5.5f);
  Bearing(0).givenLength = Bearing(1).givenLength = 3.5f;
  run_.member.fire = {
      .method = FireMethod::ResidualSection, .minutes = 60, .exposedSides = 3, .sides = {true, true, true, false}};
  analysis_.results.push_back(analysis_.results[1]);
  analysis_.results[2].isFire = true;
  Prepare();
  Check();
  EXPECT_NEAR(At(0).fire.width, 11.5f - 4.5f, 0.001f);
  EXPECT_NEAR(At(0).fire.length, 3.5f - 2.25f, 0.001f);
}

TEST_F(TQRBearing, MissingStrengthNeverPasses) {
  candidate_.grade.Fcp = 0;
  EXPECT_FALSE(Check());
  EXPECT_EQ(At(0).ratio, NoResistance);
  EXPECT_TRUE(std::isfinite(At(0).length));
}

}  // namespace
