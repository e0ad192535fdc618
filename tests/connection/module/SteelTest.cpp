#include "connection/module/dowels/IBoltPlate.h"
#include "connection/module/plates/Washer.h"
#include "tests/connection/module/PurlinJob.h"

namespace {

struct HangerSteel : USJointTest {
  ModuleSettings us = ReadModuleSettings(""), csa = ReadCanadian();

  static ModuleSettings ReadCanadian() {
    const RegionScope canada(REGION::Canada);
    return ReadModuleSettings("");
  }
  static IPlate Plate(PlateRole role, float length, float width, float thickness, PlateForces forces = {}) {
    IPlate plate(role);
    plate.SetSize(length, width, thickness);
    plate.steel = {0, "", 248, 351};
    plate.forces = forces;
    return plate;
  }
  IBeamToBeamSloped ReadJoint() {
    IBeamToBeamSloped joint;
    joint.settings = us;
    EXPECT_FALSE(joint.SetConnection(job));
    return joint;
  }
};

TEST_F(HangerSteel, APlateYieldsInTensionAndTearsAlongItsWeld) {
  IPlate plate = Plate(PlateRole::Face, 200, 100, 10, {.tension = 149, .shear = -50});
  EXPECT_NEAR(plate.GetWeight(), 1.57, 1e-4);
  plate.weldLength = 100;
  plate.weldSize = 5;
  plate.ComputeResistances(us, {});
  EXPECT_NEAR(plate.tensionResistance, 148.8, 0.01);  // 0.6 x 248 N/mm2 x 1000 mm2 of section
  EXPECT_NEAR(plate.shearResistance, 52.65, 0.01);    // 0.3 x 351 N/mm2 x 500 mm2 of weld
  EXPECT_TRUE(plate.CheckStrength(us).tensionFails);
  EXPECT_FALSE(plate.CheckStrength(us).shearFails);
  plate.forces.shear = -53;
  EXPECT_TRUE(plate.CheckStrength(us).shearFails);
  plate.ComputeResistances(csa, {});
  EXPECT_NEAR(plate.tensionResistance, 223.2, 0.01);  // 0.9 x 248 N/mm2 x 1000 mm2 of section
  EXPECT_NEAR(plate.shearResistance, 78.975, 0.01);   // 0.45 x 351 N/mm2 x 500 mm2 of weld
}

TEST_F(HangerSteel, APlateTearsThroughItsHoles) {
  struct Pierced : IPlate {
    using IPlate::IPlate;
    float GetNetArea(PlateSection section) const override { return 0.7f * GetGrossArea(section); }
  } plate(PlateRole::Face);
  plate.SetSize(200, 100, 10);
  plate.steel = {0, "", 248, 351};
  plate.ComputeResistances(us, {});
  EXPECT_NEAR(plate.tensionResistance, 0.5 * 351 * 700 / 1000, 0.01) << "AISC 360 D2 (b): 0.5 Fu on the net area";
  plate.ComputeResistances(csa, {});
  EXPECT_NEAR(plate.tensionResistance, 0.75 * 351 * 700 / 1000, 0.01) << "CSA S16 13.2: 0.75 Fu on the net area";
}

TEST_F(HangerSteel, TheLengthOfTheSeatFollowsFromTheBearingStrength) {
  const IPlate side = Plate(PlateRole::Side, 150, 100, 6.35f);
  const struct {
    int service, temperature;
    float inches;
  } cases[] = {{100, 0, 3.0f}, {104, 0, 3.0f}, {102, 0, 3 / 0.53f}, {100, 2, 3 / 0.7f}, {105, 1, 3 / 0.53f / 0.7f}};
  job.SetPounds(650 * 3.125f * 3, 0);
  for (const auto& [service, temperature, inches] : cases) {
    job.Purlin().serviceCode = service;
    job.GetConnection(0)->temperatureClass = temperature;
    IBearingPlate seat;
    seat.Design(ReadJoint().purlin, side, us);
    EXPECT_NEAR(seat.length / Inch, inches, 0.003) << service;
    // The thickness t of the seat follows from its bending moment: W l / 8 = 0.6 Fy b t^2 / 4.
    const float moment = 27106 * seat.width / 8;
    EXPECT_NEAR(seat.thickness, std::max(6.35f, std::sqrt(4 * moment / (0.6f * 248 * seat.length))), 0.01);
    EXPECT_GE(seat.RoundedUp(us.formats).thickness, seat.thickness - 0.01f);
  }
}

TEST_F(HangerSteel, TheSeatHasAStandardThickness) {
  const struct {
    const ModuleSettings& settings;
    float needed, sold;
  } cases[] = {{us, 6.35f, 6.35f}, {us, 13.4f, 15.875f}, {csa, 13.4f, 14}, {csa, 14.1f, 15}, {csa, 45, 45}};
  for (const auto& [settings, needed, sold] : cases) {
    IBearingPlate seat;
    seat.SetSize(80, 90, needed);
    seat.TakeStockThickness(settings);
    EXPECT_FLOAT_EQ(seat.thickness, sold) << needed;
  }
}

TEST_F(HangerSteel, TheSeatMayBeSupportedOnThreeEdges) {
  job.SetPounds(650 * 3.125f * 3.25f, 0);  // a square seat with a pressure of 4.482 MPa
  IBearingPlate seat;
  seat.DesignAsTwoWayPlate(ReadJoint().purlin, Plate(PlateRole::Side, 150, 100, 6.35f), us);
  EXPECT_NEAR(seat.thickness, 9.58, 0.01);  // moment 0.1118 q b^2 = strength 0.6 Fy t^2 / 4
  // The load on the weld is 0.5 x 80000 N / 60 mm = 667 N/mm. The factor is 0.5 because the span of the plate, 60
  // mm, is shorter than its height of 100 mm.
  EXPECT_NEAR(CheckPlateWeld(Plate(PlateRole::Side, 100, 100, 6), Plate(PlateRole::Face, 1, 1, 6, {.tension = 80}),
                             Plate(PlateRole::Bearing, 60, 80, 6), us)
                  .weldSize,
              666.7 / 153, 0.001);
  EXPECT_NEAR(GetTwoWayCoefficient(100, 125), 0.09735, 1e-5);
  EXPECT_NEAR(GetTwoWayCoefficient(250, 100), 0.1323, 1e-5);
}

TEST_F(HangerSteel, WeldSizesAreBetweenTheMinimumAndTheThinnerPlate) {
  const struct {
    const ModuleSettings& code;
    float computed, thinner, thicker, size;
    bool ok, fullThroat;
  } cases[] = {
      {us, 1, 6.35f, 6.35f, 3.175f, true, false},
      {us, 1, 6.35f, 9.525f, 4.7625f, true, false},
      {us, 1, 6.35f, 25, 6.35f, true, true},
      {us, 1, 6.3f, 25, 6.3f, true, false},
      {us, 7.6f, 6.35f, 6.35f, 7.6f, false, false},
      {us, 9, 9.525f, 9.525f, 9, true, true},
      {csa, 1, 4, 14, 4, true, false},
      {csa, 7, 8, 8, 7, false, false},
      {csa, 7, 10, 10, 7, true, false},
  };
  for (const auto& c : cases) {
    const PlateWeldCheck weld = CheckWeldSize(c.computed, 100, c.thicker, c.thinner, c.code);
    EXPECT_NEAR(weld.weldSize, c.size, 1e-4) << c.computed << " on " << c.thinner;
    EXPECT_EQ(std::pair(weld.ok, weld.fullThroat), std::pair(c.ok, c.fullThroat)) << c.computed << " on " << c.thinner;
  }

  // The load of 40 kN is 400 N/mm parallel to the weld. Its moment adds 40000 x 30 x 6 / 100^2 = 720 N/mm
  // perpendicular to the weld, so the resultant is 823.7 N/mm. A weld 1 mm in size resists 102 N/mm,
  // times 1.4087 for the direction of the load.
  IPlate face = Plate(PlateRole::Face, 200, 100, 6.35f, {.tension = 40});
  const IPlate side = Plate(PlateRole::Side, 100, 100, 6.35f, {.shear = 40}),
               seat = Plate(PlateRole::Bearing, 60, 80, 6);
  EXPECT_FALSE(CheckEccentricWeld(side, face, &seat, us).ok);  // the weld has no length
  face.weldLength = 100;
  EXPECT_NEAR(CheckEccentricWeld(side, face, &seat, us).weldSize, 5.732, 0.002);
  EXPECT_NEAR(CheckTransverseWeld(seat, side, us).weldSize, 40000 / 60.0 / 153, 0.001);
}

// The fasteners are 40 and 60 mm from the weld, so the load of 40 kN has a moment about the weld. This adds 40000 x 50
// x 6 / 100^2 = 1200 N/mm perpendicular to the weld, and the resultant is 1455 N/mm. A weld 1 mm in size resists 102
// N/mm, times 1.4714 for the direction of the load. The lower end of the weld also pulls the side plate off the seat.
TEST_F(HangerSteel, WeldsResistTheMomentOnWideFacePlates) {
  struct FastenedPlate : IPlate {
    using IPlate::IPlate;
    FastenerLayout GetFastenerLayout() const override { return {.centres = {{40, 50}, {60, 50}}}; }
  } face(PlateRole::Face);
  face.forces.tension = 40;
  face.weldLength = 100;
  const IPlate side = Plate(PlateRole::Side, 100, 100, 6.35f, {.shear = 40}),
               seat = Plate(PlateRole::Bearing, 60, 80, 6);
  EXPECT_NEAR(CheckEccentricWeld(side, face, &seat, us).weldSize, 9.695, 0.005);
  EXPECT_NEAR(CheckTransverseWeld(seat, side, us, 30).weldSize, 72111 / 60.0 / 153, 0.001);
}

TEST_F(HangerSteel, WashersBecomeLargerThenSquareThenFail) {
  WasherDemand demand{19.05f, 20.6375f, 28.575f, 0, 305, 4.48f, 245};
  Washer washer = DesignWasher(demand, us);
  EXPECT_EQ(std::tuple(washer.adequate, washer.size, washer.thickness), std::tuple(true, 50, 4));
  demand.load = 25;  // the washer needs 5580 mm2, and 334.5 more for the hole
  washer = DesignWasher(demand, us);
  EXPECT_NEAR(washer.size, 86.78, 0.01);
  EXPECT_NEAR(washer.thickness, 7.18, 0.01);  // moment 4.48 N/mm2 x 29.1^2 / 2 = strength 0.6 x 245 x t^2 / 4
  demand.maxSize = 80;
  washer = DesignWasher(demand, us);
  EXPECT_TRUE(washer.adequate && washer.square);
  EXPECT_NEAR(washer.size, 76.91, 0.01);
  demand.maxSize = 76;
  EXPECT_FALSE(DesignWasher(demand, us).adequate);
  demand.maxSize = 305;
  demand.roomAtEdge = 76;
  EXPECT_TRUE(!DesignWasher(demand, us).adequate && DesignWasher(demand, us).passesEdge);
  demand.roomAtEdge = 77;
  EXPECT_TRUE(DesignWasher(demand, us).adequate && !DesignWasher(demand, us).passesEdge);
}

// Checks the pull on two fasteners, 50 and 150 mm above the foot of their plate. The upper fastener gets three times
// the pull of the lower one, so the resultant acts (50^2 + 150^2) / (50 + 150) = 25000 / 200 = 125 mm above the foot.
// The pull-out load acts 100 mm above the foot in all cases but the last one.
TEST_F(HangerSteel, TheMomentOfTheSeatPullsMostOnTheUpperFasteners) {
  constexpr float Firm = 1000;
  const struct {
    float moment, pullout;  // moment of the seat in kN mm; pull-out load in kN
    PlateFoot foot;
    // Pull on the upper fastener and on the plate in kN; moment at the foot as a share of its resistance.
    float onUppermost, onPlate, footRatio;
    PulloutPlace place = {};
  } cases[] = {
      {100, 0, {Firm, 1}, 0.6f, 0.8f, 0},  // pull on fastener: 100 x 150 / (50^2 + 150^2); on plate: 100 / 125
      {100, 1, {Firm, 1}, 1.2f, 1.8f, 0},  // pull on fastener, with a compressed foot: (100 + 1 x 100) x 150 / 25000
      {100, 4, {Firm, 1}, 3, 4.8f, 0},     // pull on fastener, with a lifted foot: 4/2 + 100/100
      // The foot is compressed over 15.3 mm of its height. So the plate gets a pull of 18 / (125 - 7.67) kN, and the
      // upper fastener 18 x 142.5 / (42.5^2 + 142.5^2) kN. The foot resists a moment of 0.01 x 125^2 / 2 = 78.1 kN mm.
      {18, 0, {0, 0.01f}, 0.116f, 0.1534f, 0.2304f},
      {49, 0, {0, 0.01f}, 0.3665f, 0.4868f, 0.6272f},
      {49, 0.001f, {0, 0.01f}, 0.367f, 0.4878f, 0.6272f},  // a small pull-out load doesn't relieve the upper fastener
      {0, 4, {Firm, 1}, 2, 4, 0},
      // The pull-out load of 1 kN acts 150 mm above the foot. Pull on fastener: (100 + 1 x 150) x 150 / 25000; on
      // plate: 1 + (100 + 1 x 25) / 125, since the load acts 25 mm above the resultant of the fasteners.
      {100, 1, {Firm, 1}, 1.5f, 2, 0, {50}},
      // The pull-out load acts 50 mm below the middle of the fasteners, whose uppermost is 30 mm below the plate's top.
      // So it presses this top on the wood, over 0.45 mm. Pull on the lowest fastener: (50 + 80) x 130 / (30^2 +
      // 130^2); on the plate: 1 + 50 / 111. The top resists a moment of 111.25^2 / 2 kN mm.
      {0, 1, {Firm, 1}, 0.949f, 1.4504f, 0.0081f, {-50, 30}},
      // A greater moment of the seat counts alone: it isn't certain that its load acts together with the pull-out load.
      {100, 1, {Firm, 1}, 1.2f, 1.8f, 0.0081f, {-50, 30}},
  };
  const PulledRow row{2, 50, 100};
  for (const auto& c : cases) {
    const FacePull pull = ComputeFacePull(row, c.moment, c.pullout, c.foot, c.place);
    EXPECT_NEAR(pull.onFasteners.all, c.onUppermost, 0.001) << c.moment << ' ' << c.pullout;
    EXPECT_NEAR(pull.onPlate, c.onPlate, 0.001) << c.moment << ' ' << c.pullout;
    EXPECT_NEAR(pull.GetFootRatio(), c.footRatio, 0.002);
  }
  EXPECT_GT(ComputeFacePull(row, 79, 0, {0, 0.01f}).GetFootRatio(), 1);
  EXPECT_EQ(ComputeFacePull({}, 1, 0, {Firm, 1}).onFasteners.all, std::numeric_limits<float>::infinity());
}

// Increases the pull-out load to about the one that lifts the foot of the plate off the girder. In three of the four
// rows of fasteners, 1 or 2 fasteners are below the foot.
TEST_F(HangerSteel, AGreaterPulloutLoadNeverRelievesTheFasteners) {
  const struct {
    PulledRow row;
    float moment, pullout, strip;
  } cases[] = {{{2, 50, 100}, 83, 6, 0.17f},
               {{3, -36, 69}, 83, 6, 0.17f},
               {{6, -36, 47}, 83, 6, 0.17f},
               {{5, -21, 12}, 2, 0.15f, 0.332f}};  // the pull-out load acts 3 mm above the foot
  for (const auto& [row, moment, most, strip] : cases) {
    float last = 0;
    for (float pullout = 0; pullout < most; pullout += most / 120) {
      const float pull = ComputeFacePull(row, moment, pullout, {0, strip}).onFasteners.all;
      EXPECT_GE(pull, last) << row.count << ' ' << pullout;
      last = pull;
    }
  }
}

// The fasteners are 40 mm below and 20 mm above the foot. A moment of 40 kN mm pulls the upper one with 40 / 20 kN. A
// pull-out load of 1 kN acts 10 mm below the foot, and takes 10 / 20 kN off. The plate and the steel of the fastener
// also have to resist the moment alone.
TEST_F(HangerSteel, APulloutLoadBelowTheFootRelievesNoSteel) {
  const FacePull pull = ComputeFacePull({2, -40, 60}, 40, 1, {.seatEnd = 1000, .strip = 1});
  EXPECT_NEAR(pull.onFasteners.all, 1.5f, 0.001);
  EXPECT_NEAR(pull.onFasteners.gravity, 2, 0.001);
  IBoltPlate plate(PlateRole::Face);
  plate.bendingResistance = 100;
  plate.bendingResistanceAtTopFastener = 1;
  EXPECT_NEAR(plate.GetBending(pull).force, 2, 0.001);
}

// Checks the moment that the wood resists at the foot of a face plate. A plate 1 in thick can compress the wood over
// 111.5 mm of its width, but one of 60 mm only over these 60 mm and the 25.4 mm of the side plate: 3.861 N/mm2 x (25.4
// + 60) x 50^2 / 2 = 412.2 kN mm. The end of a seat 10 mm thick resists 77 kN mm more.
TEST_F(HangerSteel, TheFootOfAPlateBearsOnlyWhereItMeetsTheWood) {
  const struct {
    float width, seat, woodBehindSeat, footRatio;
  } cases[] = {{60, 0, 99, 0.4047f}, {300, 0, 99, 0.2525f}, {60, 10, 99, 0.3413f}, {60, 10, 5, 0.3703f}};
  for (const auto& c : cases) {
    IBeamToBeamSloped joint = ReadJoint();
    joint.Place(
        30, joint.GetVerticalDepth() - joint.purlin.depth - joint.purlin.breadth * joint.tangent - c.woodBehindSeat);
    joint.seat.SetSize(50, 80, c.seat);
    joint.seat.steel = {0, "", 248, 351};
    EXPECT_NEAR(joint.GetFacePull({1, 50}, 0, c.width, Inch).GetFootRatio(), c.footRatio, 0.001) << c.width;
  }
}

TEST_F(HangerSteel, PlatesGrowUntilTheirWeldIsLongEnough) {
  const struct {
    // Before the plates grow, in mm: how far the purlin's top is below the girder's top, and how far the foot of the
    // face plate is above the purlin's bottom.
    float purlinOffset, plateOffset;
    // After the plates have grown, in mm: the height of the face plate's foot above the purlin's bottom, the length of
    // the face plate, and the height of the side plate.
    float faceBottom, faceLength, sideWidth;
    bool room;
  } cases[] = {
      {0, 20, 20, 100, 100, true},         // the face plate and the side plate overlap by 80 mm, which suffices
      {0, 120, 49.2f, 170.8f, 100, true},  // the face plate grows down until it overlaps the side plate by 50.8 mm
      {0, -80, -80, 130.8f, 100, true},    // the face plate is below the purlin, and grows up to overlap by 50.8 mm
      // The face plate grows down to the girder's lower edge, and then the side plate grows up. The purlin's bottom is
      // 0.9 mm above this edge at the purlin's downhill face. The outer corner of the uphill face plate is 79.4 mm
      // (purlin) + 87.9 mm (plates) further uphill. So the face plates can't extend further down than (79.4 + 87.9) tan
      // 30 - 0.9 = 95.7 mm above the purlin's bottom.
      {398.2f, 150, 95.7f, 154.3f, 146.5f, true},
      {-250, -80, -80, 100, 100, false},  // the girder's top edge leaves no room for longer plates
  };
  for (const auto& c : cases) {
    IBeamToBeamSloped joint = ReadJoint();
    joint.Place(30, c.purlinOffset);
    IPlate face = Plate(PlateRole::Face, 100, 80, 6.35f), side = Plate(PlateRole::Side, 150, 100, 6.35f);
    const PlateHanger hanger(joint, face, side, c.plateOffset);
    EXPECT_NEAR(hanger.plateOffset, c.faceBottom, 0.1) << c.plateOffset;
    EXPECT_NEAR(face.length, c.faceLength, 0.1) << c.plateOffset;
    EXPECT_NEAR(side.width, c.sideWidth, 0.1) << c.plateOffset;
    EXPECT_EQ(hanger.IsAdequate(), c.room) << c.plateOffset;
    // Although the plates have grown, the fasteners are at the same height.
    EXPECT_NEAR(hanger.plateOffset + face.GetEdgeDistance(PlateEdge::Bottom), c.plateOffset, 0.01);
  }
}

}  // namespace
