// Compares the deflection of a wall segment with results worked out by hand.
#include <random>

#include "building/deflection/DeflectionFormula.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {
SideBehaviour MakeSide(float capacity, float panelStiffness, float nailSlip, float apparentStiffness = 0) {
  SideBehaviour side;
  side.acts = true;
  side.capacity = capacity;
  side.panelStiffness = panelStiffness;
  side.slip = [=](float) { return NailSlip{.slip = nailSlip}; };
  side.apparentStiffness = apparentStiffness;
  return side;
}
// Returns a side whose nails slip in proportion to their load.
SideBehaviour MakeSoftSide(float capacity, float panelStiffness, float slipPerShear) {
  SideBehaviour side = MakeSide(capacity, panelStiffness, 0);
  side.slip = [=](float unitShear) { return NailSlip{.slip = slipPerShear * unitShear, .slope = slipPerShear}; };
  return side;
}

// The segment is 8 ft high and 4 ft long, under a unit shear v of 400 lb/ft. With E = 1.6e6 psi, A = 16.5 in2, Ga = 16
// kips/in and a hold-down displacement da of 0.10 in, it deflects by 8 v h^3 / (E A b) = 0.016 in from bending, v h /
// (1000 Ga) = 0.200 in from shear, and h da / b = 0.200 in from the hold-down.
TEST(Deflection, HasThreeTermsInTheUS) {
  const Country country(REGION::USA);
  BySide<SideBehaviour> sides;
  DeflectionCase which{
      .sides = sides, .unitShear = 400 / 12.0f, .height = 96, .length = 48, .modulus = 1.6e6f, .chordArea = 16.5f};
  sides[0] = MakeSide(500, 83500, 0, 16000);
  DeflectionSteps steps = GetShearDeflection(which);
  AddHolddownTerm(steps, {.total = 0.1f}, 48, false);
  EXPECT_NEAR(steps.bending, 0.0155, 1e-4);
  EXPECT_NEAR(steps.shear[0], 0.2, 1e-5);
  EXPECT_NEAR(steps.holddown, 0.2, 1e-5);
  EXPECT_NEAR(steps.total, 0.4155, 1e-4);
  // A wall of fibreboard (`true`) that is twice as high as long deflects sqrt(2) times as far.
  AddHolddownTerm(steps, {.total = 0.1f}, 48, true);
  EXPECT_NEAR(steps.total, 0.4155 * std::sqrt(2.0), 1e-4);
}

// The wall is 8 x 8 ft, of Structural I marked 24/16 with 8d nails at 6 in. It deflects by 0.0139 in from bending,
// 0.0383 in from shear in the panels and 0.75 x 8 x (200 / 616)^3.018 = 0.201 in from the slip of nails.
TEST(Deflection, HasFourTermsIfChosenInTheUS) {
  const Country country(REGION::USA);
  BySide<SideBehaviour> sides;
  DeflectionCase which{.sides = sides,
                       .unitShear = 400 / 12.0f,
                       .height = 96,
                       .length = 96,
                       .modulus = 1.4e6f,
                       .chordArea = 10.5f,
                       .fourTerm = true};
  sides[0] = MakeSide(500, 83500, 0);
  sides[0].slip = [](float unitShear) { return GetUsNailSlip(8, unitShear * 6, true, true); };
  const DeflectionSteps steps = GetShearDeflection(which);
  EXPECT_NEAR(steps.bending, 0.0139, 1e-4);
  EXPECT_NEAR(steps.shear[0], 0.0383, 1e-4);
  EXPECT_NEAR(steps.slip[0], 0.2012, 1e-4);
}

// The wall is 2400 mm high and 1800 mm long, with a unit shear of 6 N/mm. It deflects by 0.30 mm from bending
// (E 9500 MPa, A 10640 mm2), 2.03 mm from shear (Bv 7100 N/mm), 3.00 mm from nails (slip en 0.5 mm) and 2.67
// mm from hold-downs (displacement da 2 mm).
TEST(Deflection, HasTheTermsOfTheCanadianStandard) {
  const Country country(REGION::Canada);
  BySide<SideBehaviour> sides;
  DeflectionCase which{.sides = sides,
                       .unitShear = 6,
                       .height = 2400,
                       .length = 1800,
                       .modulus = 9500,
                       .chordArea = 10640,
                       .fourTerm = true};
  sides[0] = MakeSide(9, 7100, 0.5f);
  DeflectionSteps steps = GetShearDeflection(which);
  AddHolddownTerm(steps, {.total = 2}, 1800, false);
  EXPECT_NEAR(steps.bending, 0.304, 1e-3);
  EXPECT_NEAR(steps.shear[0], 2.028, 1e-3);
  EXPECT_NEAR(steps.slip[0], 3, 1e-5);
  EXPECT_NEAR(steps.holddown, 2.667, 1e-3);
  EXPECT_NEAR(steps.total, 8.00, 0.005);
  sides[0].unblockedFactor = 0.8f;
  steps = GetShearDeflection(which);
  AddHolddownTerm(steps, {.total = 2}, 1800, false);
  EXPECT_NEAR(steps.total, 8.00 / 0.8, 0.005);  // O86 11.7.1.3: missing blocking increases the deflection
  // The storey above adds a moment M of 2e6 N mm, and this adds M h^2 / (2 E I) to the deflection from bending. With E
  // I = E A b^2 / 2, this is 2e6 x 2400^2 / (9500 x 10640 x 1800^2) = 0.0352 mm.
  which.upperMoment = 2e6f;
  EXPECT_NEAR(GetShearDeflection(which).bending, 0.304 + 0.0352, 1e-3);
}

// If the two sides of a wall differ, either the stronger side resists the force alone, or the wall counts as two sides
// like the weaker one, whichever is stronger. But if `add` is true, the strengths of both sides are added.
TEST(Deflection, UsesTheStrongerSideOrTwiceTheWeaker) {
  const Country country(REGION::USA);
  struct Sides {
    float first, second;
    bool add;
    DeflectionSides rule;
    double stiffness, ofFirst;  // stiffness of the wall, and the part of 30 lb/in that its first side resists
  };
  const Sides cases[] = {{500, 300, false, DeflectionSides::TwiceWeaker, 2 * 6000, 15},
                         {500, 250, false, DeflectionSides::TwiceWeaker, 2 * 6000, 15},
                         {500, 200, false, DeflectionSides::Stronger, 16000, 30},
                         {200, 500, false, DeflectionSides::Stronger, 6000, 0},
                         {500, 200, true, DeflectionSides::Both, 22000, 30 * 16 / 22.0}};
  for (const Sides& each : cases) {
    BySide<SideBehaviour> sides;
    DeflectionCase which{
        .sides = sides, .unitShear = 30, .height = 96, .length = 96, .modulus = 1.4e6f, .chordArea = 10.5f};
    sides = {MakeSide(each.first, 83500, 0, 16000), MakeSide(each.second, 40000, 0, 6000)};
    which.sidesAdd = each.add;
    const DeflectionSteps steps = GetShearDeflection(which);
    EXPECT_EQ(steps.sides, each.rule);
    EXPECT_NEAR(steps.shear[0], 30 * 96 / each.stiffness, 1e-5) << each.first << " and " << each.second;
    EXPECT_NEAR(steps.sideShear[0], each.ofFirst, 1e-4);
    EXPECT_NEAR(steps.sideShear[0] + steps.sideShear[1], 30, 1e-4);
  }
}

// The weaker side governs the deflection from bending: 0.0139 in under 400 lb/ft on a wall of 8 x 8
// ft. If this side has no blocking, the deflection is divided by the factor Cub of 0.6. Missing
// blocking on the stronger side changes nothing.
TEST(Deflection, HasTheBendingTermOfTheGoverningSide) {
  const Country country(REGION::USA);
  for (const int unblocked : {0, 1}) {
    BySide<SideBehaviour> sides{MakeSide(500, 83500, 0, 16000), MakeSide(300, 40000, 0, 6000)};
    sides[static_cast<size_t>(unblocked)].unblockedFactor = 0.6f;
    const DeflectionSteps steps = GetShearDeflection(
        {.sides = sides, .unitShear = 400 / 12.0f, .height = 96, .length = 96, .modulus = 1.4e6f, .chordArea = 10.5f});
    EXPECT_EQ(steps.governingSide, 1);
    EXPECT_NEAR(steps.bending, 0.01393 / (unblocked == 1 ? 0.6 : 1), 1e-4);
  }
}

// Both sides of a wall deflect equally, so the stiffer side resists more of the force.
TEST(Deflection, DividesTheForceSoThatBothSidesDeflectEqually) {
  std::mt19937 random(7);
  std::uniform_real_distribution<float> stiffness(5000, 90000), slip(0.0001f, 0.002f), shear(1, 80);
  for (REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    for (int i = 0; i < 300; ++i) {
      BySide<SideBehaviour> sides;
      DeflectionCase which{
          .sides = sides, .height = 96, .length = 96, .modulus = 1.4e6f, .chordArea = 10.5f, .fourTerm = true};
      which.unitShear = shear(random);
      for (SideBehaviour& side : sides) {
        const float panel = stiffness(random);
        side = MakeSoftSide(300, panel, slip(random));
      }
      const DeflectionSteps steps = GetShearDeflection(which);
      EXPECT_NEAR(steps.sideShear[0] + steps.sideShear[1], which.unitShear, which.unitShear * 1e-5);
      EXPECT_NEAR(steps.shear[0] + steps.slip[0], steps.shear[1] + steps.slip[1],
                  (steps.shear[0] + steps.slip[0]) * 1e-4);
      which.unitShear *= 2;
      EXPECT_GE(GetShearDeflection(which).slip[0], steps.slip[0] * 1.9999f);
    }
  }
}

TEST(Deflection, IsUnknownIfAValueIsMissing) {
  const Country country(REGION::USA);
  BySide<SideBehaviour> sides;
  DeflectionCase which{
      .sides = sides, .unitShear = 30, .height = 96, .length = 96, .modulus = 1.4e6f, .chordArea = 10.5f};
  sides[0] = MakeSide(500, 83500, 0, 16000);
  EXPECT_FALSE(GetShearDeflection(which).noPublishedValue);
  which.modulus = 0;
  EXPECT_TRUE(GetShearDeflection(which).noPublishedValue);
  which.modulus = 1.4e6f;
  sides[0].panelStiffness = {};
  EXPECT_TRUE(GetShearDeflection(which).noPublishedValue);
  sides = {};
  EXPECT_TRUE(GetShearDeflection(which).noPublishedValue);
}
}  // namespace
