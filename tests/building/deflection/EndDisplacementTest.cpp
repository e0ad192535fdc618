// Tests how far the ends of walls lift, part by part.
#include "building/deflection/EndDisplacement.h"
#include "building/forces/ForceSteps.h"
#include "building/lateral/FindingCode.h"
#include "building/overturning/StudBearing.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {
TEST(EndDisplacement, IncludesTheElongationOfAHolddown) {
  const Country country(REGION::USA);
  HolddownSettings settings;
  settings.extraDeformation = 0.02f;
  WHolddown product;
  product.anchor = HolddownAnchor::Bolt;
  product.boltDiameter = 0.625f;
  product.boltMaximumLength = 5;
  product.fastenerCount = 2;
  product.fastenerDiameter = 0.625f;
  const LiftConditions conditions{.settings = settings,
                                  .tension = 2000,
                                  .compression = 3000,
                                  .bearing = 6000,
                                  .shrinkageLength = 14,
                                  .moistureLoss = 0.09f};
  HeldByHolddown held{.product = product, .capacity = 4000, .displacement = 0.12f, .force = 1000, .boltLength = 15};
  const EndDisplacement lifted = GetEndDisplacement(held, conditions);
  EXPECT_NEAR(lifted.device, 0.03, 1e-6);
  EXPECT_NEAR(lifted.rod, 2000 * 10 / (0.30680 * 29e6), 1e-6);
  EXPECT_NEAR(lifted.anchorSlip, 0.0075 + 0.0625, 1e-4);  // slip 1000 lb / (270000 D^1.5), and play in the hole
  EXPECT_NEAR(lifted.shrinkage, 0.002 * 14 * 9, 1e-5);
  EXPECT_NEAR(lifted.crushing, 0.5 / 0.73 * 0.02, 1e-5);
  EXPECT_NEAR(lifted.total,
              lifted.device + lifted.rod + lifted.anchorSlip + lifted.shrinkage + lifted.crushing + lifted.extra, 1e-6);

  held.throughFloor = true;  // a hold-down above the floor, and one below
  const EndDisplacement twice = GetEndDisplacement(held, conditions);
  EXPECT_NEAR(twice.device, 0.06, 1e-6);
  EXPECT_NEAR(twice.rod, lifted.rod / 2, 1e-6);
  EXPECT_NEAR(twice.anchorSlip, 0.0150 + 0.0625, 1e-4);

  product.slippageIncluded = product.compensatesShrinkage = true;
  const EndDisplacement whole = GetEndDisplacement(held, conditions);
  EXPECT_EQ(whole.anchorSlip, 0);
  EXPECT_EQ(whole.shrinkage, 0);

  settings.displacement = 0.3f;
  settings.shrinkage = 0.1f;
  settings.slippage = 0.2f;
  const EndDisplacement own = GetEndDisplacement(held, conditions);
  EXPECT_NEAR(own.device, 0.6, 1e-6);
  EXPECT_NEAR(own.shrinkage + own.anchorSlip, 0.3, 1e-6);
  // The displacement that the user entered for the hold-down occurs at once when the end lifts. Before the
  // end lifts, only the plate is compressed.
  EXPECT_NEAR(own.slack, 0.9 + settings.extraDeformation, 1e-6);
  LiftConditions tight = conditions;
  tight.tight = true;
  EXPECT_NEAR(GetEndDisplacement(held, tight).total, own.crushing, 1e-6);

  LiftConditions resting = conditions;
  resting.tension = 0;
  EXPECT_EQ(GetEndDisplacement(held, resting).total, 0);
  resting.lifts = true;
  EXPECT_NEAR(GetEndDisplacement(held, resting).shrinkage, 0.1, 1e-6);
}

// Each of two fasteners gets 100 lb. A bolt slips by F / (270000 D^1.5), with F in lb and D in inches, in both
// countries. A nail slips like the common nail of its diameter: LTRP table C4.2.2D for nails of 6d, 8d and 10d.
TEST(EndDisplacement, IncludesTheSlipOfTheFasteners) {
  struct Case {
    REGION region;
    bool bolts;
    float diameter;  // in
    double slip;     // in
  };
  for (const Case& each : {Case{REGION::USA, true, 0.5f, 100 / (270000 * 0.353553)},
                           Case{REGION::Canada, true, 0.5f, 100 / (270000 * 0.353553)},
                           Case{REGION::USA, false, 0.113f, std::pow(100 / 456.0, 3.144)},
                           Case{REGION::USA, false, 0.131f, std::pow(100 / 616.0, 3.018)},
                           Case{REGION::USA, false, 0.148f, std::pow(100 / 769.0, 3.276)}}) {
    const Country country(each.region);
    HolddownSettings settings;
    settings.boltSlip = 0;
    WHolddown product;
    product.boltFasteners = each.bolts;
    product.fastenerCount = 2;
    product.fastenerDiameter = Inches(each.diameter);
    const LiftConditions conditions{.settings = settings, .tension = ToInternalForce(200, Imperial, Scale::Pound)};
    const EndDisplacement found = GetEndDisplacement({.product = product}, conditions);
    EXPECT_NEAR(found.anchorSlip / Inches(1), each.slip, 0.002 * each.slip) << each.diameter;
  }
}

// An earthquake would lift one end of the wall with 2000 x 8 / 29.75 = 538 lb. A dead load of 48 lb/ft restrains this
// end with 720 lb, so the end doesn't lift. But the design compares factored forces: an uplift of 0.7 x 538 = 377 lb,
// and a restraint of 0.6 x 720 lb of dead load less 0.084 x 720 lb of vertical seismic load, which is 372 lb. So the
// wall has a hold-down, and the drift includes the slack of this hold-down.
// Under 49.5 lb/ft the wall has no hold-down, but a little more force would lift the end, so the end counts as lifted.
// Under 51 lb/ft the end doesn't count as lifted, but a warning reports that it is close to lifting.
TEST(EndDisplacement, IncludesSlackIfTheEndNeedsAHolddown) {
  const Country country(REGION::USA);
  for (const float plf : {48.0f, 49.5f, 51.0f, 60.0f}) {
    SCOPED_TRACE(plf);
    DesignedHouse house;
    house.structure.rigidAnalysis = false;
    for (int wall : {1, 3}) house.HoldDown(wall, plf);
    house.input.settings.holddowns.shrinkage = 10;  // causes a drift of 10 x 8 / 30 = 2.7 in; 2.4 in are allowed
    const BuildingDesignResults results = house.Design(100);
    const SegmentCase& piece = results.walls[1].segments[0].cases(DesignRow::SeismicSide1, WDiaphragmMode::Flexible);
    EXPECT_EQ(piece.deflectionEnds[1][0].tension, 0);
    EXPECT_EQ(piece.ends[0].tension > 0, plf < 49);
    EXPECT_EQ(piece.deflection[1].endDisplacement.shrinkage > 0, plf < 50);
    EXPECT_EQ(HasFinding(results.findings, FindingCode::DriftFailed), plf < 50);
    EXPECT_EQ(HasFinding(results.findings, FindingCode::DriftNearlyFails), plf == 51);
  }
}

// The east wall has 500 lb/ft of dead load, so its ends never lift. The west wall has little. It resists only as much
// force as its ends can without lifting, and the east wall resists the rest. The less dead load the west wall has, the
// more of the slack in its hold-down is used up, which allows a drift of up to 1 x 8 / 30 = 0.27 in. The test uses
// wind, as earthquakes would add accidental torsion to a house that rotates like this.
TEST(EndDisplacement, GrowsSteadilyAsDeadLoadDecreases) {
  const Country country(REGION::USA);
  float before = 0;
  int partly = 0;
  for (float plf = 37; plf >= 33; plf -= 0.5f) {
    SCOPED_TRACE(plf);
    DesignedHouse house;
    house.input.defaultHolddown = MakeElasticHolddown();
    house.input.settings.holddowns.shrinkage = 1;
    house.HoldDown(1, 500);
    house.HoldDown(3, plf);
    const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
    const DeflectionSteps& steps =
        results.walls[3].segments[0].cases(DesignRow::WindSide1, WDiaphragmMode::Rigid).deflection[0];
    if (before > 0) EXPECT_NEAR(steps.total, before, 0.1);
    before = steps.total;
    partly += steps.endDisplacement.shrinkage > 0 && steps.endDisplacement.shrinkage < 0.99f ? 1 : 0;
  }
  EXPECT_GT(partly, 2);
}

TEST(EndDisplacement, IncludesTheElongationOfATiedownRod) {
  const Country country(REGION::USA);
  const HolddownSettings settings;
  WTiedownComponents rod;
  rod.rod.rodDiameter = 0.75f;
  rod.takeupDevice.allowableLoad = 10000;
  rod.takeupDevice.deflection = 0.04f;
  rod.takeupDevice.seatingIncrement = 0.01f;
  const EndDisplacement lifted = GetEndDisplacement(
      rod, 110, {.settings = settings, .tension = 5000, .shrinkageLength = 14, .moistureLoss = 0.09f});
  EXPECT_NEAR(lifted.device, 0.03, 1e-6);
  EXPECT_NEAR(lifted.rod, 5000 * 110 / (0.44179 * 29e6), 1e-5);
  EXPECT_EQ(lifted.shrinkage, 0);  // removed by the take-up device
  EXPECT_NEAR(lifted.slack, 0.01, 1e-6);
}

// O86 11.7.1.2: without a hold-down, nails let the end lift by 2.5 d Km ((v H - P) s / (L nu))^1.7. d, s and nu are the
// diameter, the spacing and the strength of the nails. v H is the uplift, P the dead load that restrains it, and L the
// length of the segment. Km is the factor for moisture.
TEST(EndDisplacement, WithoutAHolddownIsTheSlipOfNails) {
  const Country country(REGION::Canada);
  HeldByNails held{
      .overturning = 4 * 2400, .dead = 3600, .length = 1800, .diameter = 3, .spacing = 150, .strength = 700};
  EXPECT_NEAR(GetEndDisplacement(held), 2.5 * 3 * std::pow(6000.0 * 150 / 1800 / 700, 1.7), 1e-4);
  held.dead = 9600;
  EXPECT_EQ(GetEndDisplacement(held), 0);
}

// Dead load resists a part of the uplift, and the nails of both sides resist the rest. The dead load counts once, not
// for each side. So a wall with twice the panels, force and dead load lifts equally far.
TEST(EndDisplacement, WithPanelsOnBothSidesCountsDeadLoadOnce) {
  const Country country(REGION::Canada);
  constexpr int East = 1;
  const auto find = [&](float times) {
    DesignedHouse house;
    house.HoldDown(East, 10 * times);
    WShearWall& wall = *house.structure.walls[East];
    Sheathe(wall, 6);
    if (times > 1) wall.sides[1] = wall.sides[0];
    wall.holddownArrangement = HolddownArrangement::None;
    for (WOpeningSide& end : wall.ends) end.holddown = NoRestraint;
    const BuildingDesignResults results = house.Design(150 * times);
    return results.walls[East].segments[0].cases(DesignRow::SeismicSide1, WDiaphragmMode::Flexible);
  };
  const SegmentCase single = find(1), both = find(2);
  EXPECT_NEAR(both.deflectionShear, 2 * single.deflectionShear, 0.001f * both.deflectionShear);
  EXPECT_GT(single.upliftRestraint, 0);
  EXPECT_NEAR(both.upliftRestraint, 2 * single.upliftRestraint, 0.01f * both.upliftRestraint);
  const EndDisplacement &one = single.deflection[0].endDisplacement, &two = both.deflection[0].endDisplacement;
  ASSERT_TRUE(one.nailed && two.nailed);
  EXPECT_GT(one.total, 0.05f);
  EXPECT_NEAR(two.total, one.total, 0.01f * one.total);
}

TEST(Crushing, GrowsFasterBeyondTheResistance) {
  for (REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    const double full = region == REGION::Canada ? 1 : 0.04;
    EXPECT_EQ(GetCrushing(0), 0);
    EXPECT_NEAR(GetCrushing(0.365f), full / 4, 1e-5);
    EXPECT_NEAR(GetCrushing(0.73f), full / 2, 1e-5);
    EXPECT_NEAR(GetCrushing(1), full, 1e-5);
    EXPECT_NEAR(GetCrushing(2), full * 8, 1e-5);
  }
}

// The studs are of spruce, 1.5 x 3.5 in each, on a plate with Fc-perp 425 psi.
TEST(StudBearing, HasTheStrengthOfThePlate) {
  const Country country(REGION::USA);
  DesignedHouse house;
  for (WShearWall* wall : house.structure.walls) ASSERT_TRUE(wall->studModel.data.product.GetGrade());
  house.AddOpening(1, 120, 168, 24, 72);
  WProgress progress;
  house.input.settings.design.moisture = {0.1f, 0.15f};
  // TQR 3.10.4: studs next to a window bear on more than their own length of plate, if this is shorter than 6 in.
  for (const auto& [studs, help] : {std::pair(2, 3.375f / 3), std::pair(3, 4.875f / 4.5f), std::pair(4, 1.0f)}) {
    house.structure.walls.GetAt(1)->openings[0].sides[0].endStuds = studs;
    LateralRun run(house.structure, house.input, progress);
    BuildSegments(run);
    const WShearWall& wall = *run.structure.walls[1];
    EXPECT_NEAR(GetEndStudBearing(run, 1, 0, 0, WForceGroup::Wind), 425 * wall.GetStudArea(2), 1);
    EXPECT_NEAR(GetEndStudBearing(run, 1, 0, 1, WForceGroup::Wind), 425 * wall.GetStudArea(studs) * help, 1) << studs;
  }
}

// A plate of LVL has less bearing strength on its face than on its edge: 480 instead of 750 psi, 6 instead of 9.4
// MPa, without the factor for flat lumber.
TEST(StudBearing, OnALvlPlateHasTheStrengthOfItsFace) {
  for (const auto& [region, strength] : {std::pair(REGION::USA, 480.0f), {REGION::Canada, 6 * 0.8f * 1.15f}}) {
    const Country country(region);
    DesignedHouse house;
    for (WShearWall* wall : house.structure.walls)
      ASSERT_TRUE(wall->studModel.SetMaterial("LVL generic") && wall->studModel.SetSpecies("LVL") &&
                  wall->studModel.SetGrade("1.9E generic"));
    WProgress progress;
    LateralRun run(house.structure, house.input, progress);
    BuildSegments(run);
    IBearingPlate plate;
    plate.width = plate.length = 10;
    EXPECT_NEAR(GetRodPlateBearing(run, 0, plate) / 100, strength, 0.001f * strength);
  }
}
}  // namespace
