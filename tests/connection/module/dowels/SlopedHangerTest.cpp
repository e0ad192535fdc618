// Compares hangers with bolts and lag screws with hand calculations. In inches, pounds and psi.
#include <algorithm>

#include "DowelJoints.h"
#include "common/connections/CWorksheet.h"
#include "tests/Folders.h"

namespace {

using SlopedHanger = DowelTest;

void Fix(IBoltDetails& details, float diameter, int rows, int perRow, float spacing) {
  details.diameter = diameter * Inch;
  details.rowsPerPlate = rows;
  details.perRow = perRow;
  details.spacingPar = spacing * Inch;
  details.plateThickness = Inch / 4;
}

// Hand calculation of two bolts in each face plate. Bearing strength of the wood at 60 degrees to the grain: Fem = 5600
// x 2578 / (5600 x 0.75 + 2578 x 0.25) = 2980 psi, so Re = 0.03425. K theta = 1.167. Strength of a bolt in yield mode
// IIIs, with k3 = 14.64: 14.64 x 0.75 x 0.25 x 2980 / (2.034 x 3.733) = 1077 lb.
// Group action, with the bolts as two springs: slip modulus x spacing 175370 x 3; stiffness of the steel 29e6 x 0.25 x
// 2.375, of the wood 1.8e6 x 5.125 x 3.75. The bolts share the load as 1.03056 to 1.01521, so the group action factor
// Cg is 0.9926, and four bolts resist 4277 lb.
// Shear in the girder: at the purlin's downhill face, the purlin's bottom is 15.71 in above the girder's lower edge.
// The upper bolt of the uphill plate is 4 in higher, and 3.125 + 1.684 = 4.809 in further uphill. So the effective
// depth de is 19.71 cos 30 - 4.809 sin 30 = 14.67 in there. The shear strength Vr is 2/3 x 265 x 0.8 x 0.72 x 5.125 x
// 14.67 = 7649 lb. Near the end of the girder it is multiplied by (14.67 / 24)², which gives 2856 lb.
TEST_F(SlopedHanger, TwoBoltsInEachFacePlate) {
  TestHanger hanger(JointFastener::Bolt);
  Fix(hanger.Face().GetDetails(), 0.75f, 1, 2, 3);
  ASSERT_FALSE(hanger.Design());
  EXPECT_TRUE(hanger.IsSelectionAdequate() && hanger.IsDesignAdequate());
  const DowelSelection& face = hanger.Face().GetSelection();
  EXPECT_NEAR(Lb(face.resistance.yield.Z), 1077.3, 0.3);
  EXPECT_NEAR(Lb(face.resistance.lateral.capacity), 4277, 1);
  EXPECT_NEAR(face.shear->effectiveDepth / Inch, 14.67, 0.01);
  EXPECT_NEAR(hanger.GetHanger()->plateOffset, 0, 0.01);
  for (const char* line : {"1 row of 2 Bolts =  4 Bolts in total.", "Z' =  4277 lbs  Ratio: 0.70", "Q  =  2598 lbs",
                           "Fv'= 152.6 psi", "Vr =  7649 lbs  (> 5d);   2856 lbs  (< 5d)", "3000 lbs at 60.0 degrees"})
    EXPECT_TRUE(Says(hanger.Report(), line));
}

TEST_F(SlopedHanger, TheInstalledGlulamGivesTheSameValues) {
  CWorksheet sheet;
  CConnection& connection = *sheet.GetConnection(sheet.AddConnection());
  for (const auto& [breadth, depth] : {std::pair{5.125f, 24.0f}, {3.125f, 12.0f}}) {
    const int index = sheet.Add<CBeam>();
    CMaterial& glulam = sheet.GetMember(index)->material;
    glulam.databaseFile = "US glulam.oxb";
    glulam.speciesName = "Western Species";
    glulam.gradeName = "24F-V4";
    glulam.width = breadth * Inch;
    glulam.depth = depth * Inch;
    glulam.serviceCode = ServiceCode::USDry;
    connection.AddMember(sheet.GetMember(index), index);
  }
  sheet.SetDatabaseFolder(BuildPath("installed/USA/Database"));
  connection.items[0] = {.isMainMember = true, .isSloped = true, .slopeAngle = 30};
  CPointLoad& load = sheet.GetMember(1)->AddPointLoad();
  load.force2 = Kn(3000);
  load.duration2 = ConnectionDuration::TenYears;

  IConnector connector(GetConnectorKind(JointFastener::Bolt));
  Fix(static_cast<IDowel&>(connector.GetFaceGroup()).GetDetails(), 0.75f, 1, 2, 3);
  ASSERT_FALSE(connector.Design(sheet));
  EXPECT_TRUE(Says(connector.WriteResults({}), "Z' =  4277 lbs"));
  EXPECT_TRUE(Says(connector.WriteResults({}), "Vr =  7649 lbs"));
}

// The load is 3000 lb. One bolt in each face plate resists only 2155 lb. Two bolts, three diameters
// apart, suffice with 0.75 of their full value.
TEST_F(SlopedHanger, TheSearchEndsWithTheFirstSufficientLayout) {
  TestHanger hanger(JointFastener::Bolt);
  ASSERT_FALSE(hanger.Design());
  const DowelSelection& face = hanger.Face().GetSelection();
  EXPECT_FLOAT_EQ(face.layout.diameter, 0.75f * Inch);
  EXPECT_FLOAT_EQ(face.layout.thickness, 0.25f * Inch);
  EXPECT_EQ(face.layout.GetCount(), 2);
  EXPECT_FLOAT_EQ(face.resistance.lateral.Cdelta, 0.75f);
  EXPECT_EQ(hanger.Face().GetDetails().diameter, 0) << "the user's record is left alone";

  hanger.GetJoint().settings.faceBoltSize = "5/8 in";
  ASSERT_FALSE(hanger.Design());
  EXPECT_FLOAT_EQ(face.layout.diameter, 0.625f * Inch);
}

TEST_F(SlopedHanger, ServiceConditionsReduceTheBolts) {
  const struct {
    int service, temperature, duration;
    float treatment, factor;
  } cases[] = {{ServiceCode::USWetService, 1, 101, 1, 0.7f * 0.7f},
               {ServiceCode::USWetFabrication, 1, 101, 1, 0.4f * 0.8f},
               {ServiceCode::USWetService, 2, 101, 1, 0.7f * 0.5f},
               {ServiceCode::USWetBoth, 0, 100, 1, 0.7f * 0.9f},
               {ServiceCode::USDry, 2, 104, 0.9f, 0.7f * 1.6f * 0.9f}};
  for (const auto& c : cases) {
    TestHanger hanger(JointFastener::Bolt);
    Fix(hanger.Face().GetDetails(), 0.75f, 1, 2, 3);
    IMember& girder = hanger.GetJoint().girder;
    girder.serviceCode = c.service;
    girder.temperatureClass = c.temperature;
    girder.treatmentFactor = c.treatment;
    girder.duration = c.duration;
    ASSERT_FALSE(hanger.Design());
    EXPECT_NEAR(Lb(hanger.Face().GetSelection().resistance.lateral.capacity), 4277 * c.factor, 1)
        << "TQR 2.3.2 and tables 11.3.3 and 11.3.4, service " << c.service << ", temperature " << c.temperature;
    EXPECT_EQ(hanger.IsSelectionAdequate(), 4277 * c.factor >= 3000);
  }
}

// Hand calculation of the side plates for 3000 lb, with two rows of one bolt. Strength of a bolt in
// double shear, mode Im: 0.75 x 3.125 x 5600 / 4 = 3281 lb at the full end distance of 7 D. Here
// this distance is 4.5 D, which is 3.375 in.
// The shear strength of the wood is Fv' = 265 x 0.8 x 0.72 = 152.6 psi, so each row tears out at 152.6 x 3.125 x 3.375
// = 1610 lb. With an end distance of 4 D, two rows would resist only 2862 lb. The rows are 2 in apart, and the holes
// are 0.8125 in wide. As a group, the rows tear out at 1610 + 1100 x (2 - 0.8125) x 3.125 = 5692 lb. The net section
// resists 1100 x (12 - 2 x 0.8125) x 3.125 = 35664 lb in tension.
TEST_F(SlopedHanger, TearOutDeterminesTheEndDistanceOfTheSidePlates) {
  TestHanger hanger(JointFastener::Bolt, 5000, 3000);
  hanger.Side().GetDetails().rowsPerPlate = 2;
  ASSERT_FALSE(hanger.Design());
  const DowelSelection& side = hanger.Side().GetSelection();
  EXPECT_EQ(side.layout.rows, 2);
  EXPECT_EQ(side.layout.perRow, 1);
  EXPECT_FLOAT_EQ(side.layout.endDistance, 3.375f * Inch);
  EXPECT_NEAR(Lb(side.resistance.lateral.capacity), 2 * 3281.25 * 4.5 / 7, 1);
  EXPECT_NEAR(Lb(*side.resistance.rowTearOut), 3220, 1);
  EXPECT_NEAR(Lb(*side.resistance.groupTearOut), 5692, 1);
  EXPECT_NEAR(Lb(*side.resistance.netTension), 35664, 3);
}

TEST_F(SlopedHanger, TheJointFailsIfItsSidePlatesFail) {
  TestHanger hanger(JointFastener::Bolt, 3000, 40000);
  ASSERT_FALSE(hanger.Design());
  EXPECT_TRUE(hanger.Face().outcome.selectionAdequate);
  EXPECT_FALSE(hanger.IsSelectionAdequate());
  EXPECT_TRUE(Says(hanger.Report(), "Side Plates: Strongest possible connection failed"));
  EXPECT_TRUE(Says(hanger.Report(), "Tensile capacity at net area (Tr) insufficient"));
}

// The girder resists a shear force of 521.5 lb for each inch of effective depth. So Q = 12124 lb needs 23.25 in, which
// no fastener on a girder of 24 in can reach.
TEST_F(SlopedHanger, ShearInTheGirderMayGovernOverTheBolts) {
  TestHanger hanger(JointFastener::Bolt, 14000);
  ASSERT_FALSE(hanger.Design());
  EXPECT_GE(Lb(hanger.Face().GetSelection().resistance.lateral.capacity), 14000);
  EXPECT_FALSE(hanger.IsSelectionAdequate());
  EXPECT_TRUE(Says(hanger.Report(), "Largest possible de does not provide"));
  EXPECT_TRUE(Says(hanger.Report(), "23-1/4\""));
}

// Large bolts have to be further from the lower edge. But the girder's shear needs fasteners close to the upper edge.
TEST_F(SlopedHanger, SmallerBoltsAreChosenIfShearInTheGirderNeedsTheDepth) {
  TestHanger hanger(JointFastener::Bolt, 2800);
  hanger.GetJoint().girder = GlulamMember(3.125f, 12);
  hanger.GetJoint().Place(30, 0);
  ASSERT_FALSE(hanger.Design());
  EXPECT_TRUE(hanger.IsSelectionAdequate() && hanger.IsDesignAdequate());
  EXPECT_LT(hanger.Face().GetSelection().layout.diameter, Inch * 3 / 4);
  hanger.Face().GetDetails().diameter = Inch * 3 / 4;
  ASSERT_FALSE(hanger.Design());
  EXPECT_FALSE(hanger.IsSelectionAdequate());
}

// The shear force in the girder is Q = 2598 lb. Near the end of the girder, its shear strength is 2856 lb if the
// purlin's top is as high as the girder's top. With the purlin 3 in lower, the effective depth is only 13.69 in, and
// this strength is 7140 x (13.69 / 24)² = 2323 lb.
TEST_F(SlopedHanger, AJointTooWeakNearTheEndOfTheGirderCausesAWarning) {
  for (const float offset : {0, 3}) {
    TestHanger hanger(JointFastener::Bolt);
    hanger.GetJoint().Place(30, offset * Inch);
    Fix(hanger.Face().GetDetails(), 0.75f, 1, 2, 3);
    ASSERT_FALSE(hanger.Design());
    EXPECT_TRUE(hanger.IsSelectionAdequate());
    EXPECT_EQ(static_cast<bool>(Says(hanger.Report(), "at least 120\" from the ends of the girder")), offset == 3);
  }
}

// If the purlin is high enough, the fasteners of the uphill face plate are centred at the girder's mid-depth, 12 in.
// They can't be higher than the purlin, since fasteners above it resist no moment of the seat. The effective depth de
// extends to the rim of a shear plate, 1-5/16 in above its centre.
TEST_F(SlopedHanger, FastenersBelowTheGirdersMidDepthAreReported) {
  for (const auto& [fastener, depth] :
       {std::pair{JointFastener::Bolt, "de =       12\""}, {JointFastener::ShearPlate, "de =  13-5/16\""}})
    for (const auto& [offset, isBelow] : {std::pair{10 * Inch, false}, {15 * Inch, true}}) {
      TestHanger hanger(fastener, 500);
      hanger.GetJoint().Place(30, offset);
      ASSERT_FALSE(hanger.Design());
      EXPECT_TRUE(hanger.IsSelectionAdequate());
      EXPECT_EQ(static_cast<bool>(Says(hanger.Report(), depth)), !isBelow);
      EXPECT_EQ(static_cast<bool>(Says(hanger.Report(), "below mid-depth of the girder")), isBelow);
    }
}

// The steel has to resist 1.4 times the pull-out load of a heavy wall. These face plates resist a pull of 2915 lb in
// bending. The design load pulls them with 2868 lb, and 1.4 times the pull-out load with 900 lb more.
TEST_F(SlopedHanger, FacePlatesTooThinToAnchorAHeavyWallCauseAWarning) {
  const struct {
    float pullout, sixteenths;
    int duration;
    bool warns;
  } cases[] = {{4500, 4, 104, true}, {4500, 4, 103, false}, {4500, 6, 104, false}, {900, 4, 104, false}};
  for (const auto& [pullout, sixteenths, duration, warns] : cases) {
    TestHanger hanger(JointFastener::Bolt);
    hanger.GetJoint().girder = GlulamMember(6.75f, 33);
    hanger.GetJoint().purlin = GlulamMember(5.125f, 15);
    hanger.GetJoint().Place(1.2f, 0);
    hanger.GetJoint().SetLoads(Kn(6000), 103, Kn(pullout), duration);
    hanger.Face().GetDetails().plateThickness = sixteenths * Inch / 16;
    ASSERT_FALSE(hanger.Design());
    EXPECT_TRUE(hanger.IsSelectionAdequate() && hanger.IsDesignAdequate());
    EXPECT_EQ(static_cast<bool>(Says(hanger.Report(), "the steel must resist 1.4 times this load")), warns) << pullout;
  }
}

// Each bolt hole removes 13/16 in of the girder's depth of 24 or 12 in.
TEST_F(SlopedHanger, HolesThatWeakenTheGirderCauseAWarning) {
  for (const float depth : {24.0f, 12.0f}) {
    TestHanger hanger(JointFastener::Bolt);
    hanger.GetJoint().girder = GlulamMember(5.125f, depth);
    hanger.GetJoint().Place(5, 0);
    Fix(hanger.Face().GetDetails(), 0.75f, 1, 4, 2.25f);
    ASSERT_FALSE(hanger.Design());
    EXPECT_EQ(static_cast<bool>(Says(hanger.Report(), "reduce the girder's bending strength")), depth < 20)
        << hanger.Report();
  }
}

// The wood between the purlin's lower edge and the bolts of its side plates shrinks. Then the purlin may hang from
// these bolts instead of resting on the seat. The report warns of this if the bolts are more than 5 in above the seat
// in sawn lumber, or 10 in in dry glulam. With a pull-out load, the side plates have their bolts as high as the bolts
// in the girder, here at mid-height of the plates.
TEST_F(SlopedHanger, APurlinThatMayShrinkAwayFromItsSeatCausesAWarning) {
  const struct {
    float pullout;
    bool isGlulam, warns;
  } cases[] = {{2400, true, false}, {2400, false, true}, {0, false, false}};
  for (const auto& [pullout, isGlulam, warns] : cases) {
    TestHanger hanger(JointFastener::Bolt);
    hanger.GetJoint().girder = GlulamMember(6.75f, 36);
    hanger.GetJoint().purlin = GlulamMember(5.125f, 18);
    if (!isGlulam) hanger.GetJoint().purlin.materialType = MaterialType::Sawn;
    hanger.GetJoint().Place(14, 0);
    hanger.GetJoint().SetLoads(Kn(8100), 101, Kn(pullout), 104);
    ASSERT_FALSE(hanger.Design());
    EXPECT_EQ(static_cast<bool>(Says(hanger.Report(), "hangs from the bolts")), warns) << hanger.Report();
  }
}

TEST_F(SlopedHanger, AFailedSearchReturnsTheStrongestLayout) {
  TestHanger hanger(JointFastener::Bolt, 200000);
  hanger.GetJoint().Place(10, 0);
  ASSERT_FALSE(hanger.Design());
  const float strongest = hanger.Face().GetSelection().resistance.lateral.capacity;
  hanger.Load(Lb(strongest) * 1.001f);
  ASSERT_FALSE(hanger.Design());
  EXPECT_FLOAT_EQ(hanger.Face().GetSelection().resistance.lateral.capacity, strongest);
}

// Each face plate has a single row of twelve lag screws of 1/4 x 1-1/2 in, 1 in apart. Their group action depends on
// the width of the plate, which follows from the penetration of the screws.
TEST_F(SlopedHanger, TheWidthOfAPlateFollowsFromThePenetrationOfItsLagScrews) {
  TestHanger hanger(JointFastener::LagScrew, 1000);
  Fix(hanger.Face().GetDetails(), 0.25f, 1, 12, 1);
  static_cast<ILagScrewDetails&>(hanger.Face().GetDetails()).lagScrewLength = 1.5f * Inch;
  ASSERT_FALSE(hanger.Design());
  EXPECT_NEAR(Lb(hanger.Face().GetSelection().resistance.lateral.capacity), 2666, 2);
}

// Hand calculation of eight lag screws of 1/2 x 4 in. The thread is 4 - 1.5 - 0.3126 = 2.187 in long. It resists a
// withdrawal load of 1800 x 0.5^1.5 x 0.5^0.75 = 378.4 lb per inch, so eight screws resist 6622 lb.
// Lateral strength of a screw with Fem = 3544 psi and a root diameter of 0.371 in, in yield mode IIIs with k3 = 8.441:
// 8.441 x 0.371 x 0.25 x 3544 / (2.041 x 3.733) = 364 lb.
// Withdrawal load: the seat is 1.5 in long, so 1000 lb in each plate have a moment of 750 lb in about the girder's
// face. A pull-out load of 750 lb in each plate lifts the foot of the plate, so the screws resist the moment about
// their centre. Two of the four screws are 1 in from this centre, and two are 3 in from it: the sum of the squares is
// 20. So the uppermost screw gets 750/4 + 750 x 3/20 = 300 lb.
TEST_F(SlopedHanger, LagScrewsResistGravityLoadAndWithdrawalTogether) {
  TestHanger hanger(JointFastener::LagScrew, 2000, 1500);
  Fix(hanger.Face().GetDetails(), 0.5f, 1, 4, 2);
  static_cast<ILagScrewDetails&>(hanger.Face().GetDetails()).lagScrewLength = 4 * Inch;
  ASSERT_FALSE(hanger.Design());
  const DowelResistance& screws = hanger.Face().GetSelection().resistance;
  EXPECT_NEAR(Lb(screws.yield.Z), 364, 1);
  EXPECT_NEAR(Lb(*screws.withdrawal), 6622, 2);
  const float Z = Lb(screws.lateral.capacity);
  EXPECT_NEAR(Lb(screws.withdrawalLoad), 8 * 300, 1);
  EXPECT_NEAR(Lb(screws.combined->resistance), Z * 6622 / (6622 * 0.41f + Z * 0.59f), 3);
  EXPECT_TRUE(Says(hanger.Report(), "Nα =  3124 lbs"));
  EXPECT_TRUE(Says(hanger.Report(), "50.2 degrees"));

  hanger.Load(3000, 0);
  EXPECT_TRUE(Says(hanger.Design(), "of a lateral load of 3000 lbs"));
  hanger.Load(1000, 7000);
  EXPECT_TRUE(Says(hanger.Design(), "of a withdrawal load of 7000 lbs"));
  hanger.Load(2500, 5000);
  EXPECT_TRUE(Says(hanger.Design(), "combined lateral and withdrawal load"));
}

// A hanger in wet service with snow load, pull-out by wind, and plates of 3/8 in. The strengths that its tests expect
// were calculated separately from the program: the yield modes from the general dowel equations (a quadratic equation
// for the dowel's load), and the group action factor Cg from fasteners as a chain of springs.
struct WetHanger : TestHanger {
  explicit WetHanger(JointFastener fastener) : TestHanger(fastener) {
    IBeamToBeamSloped& joint = GetJoint();
    joint.girder = GlulamMember(6.75f, 30);
    joint.purlin = GlulamMember(5.125f, 15);
    joint.girder.serviceCode = joint.purlin.serviceCode = ServiceCode::USWetService;
    joint.Place(20, 0);
    joint.SetLoads(Kn(6000), ConnectionDuration::TwoMonths, Kn(4000), ConnectionDuration::TenMinutes);
  }
  void FixTwoRows(DowelMethod& group, float diameter, int perRow, float spacing, float rowSpacing) {
    Fix(group.GetDetails(), diameter, 2, perRow, spacing);
    group.GetDetails().spacingPerp = rowSpacing * Inch;
    group.GetDetails().plateThickness = Inch * 3 / 8;
  }
};

void ExpectModes(const DowelResistance& resistance, const std::array<float, 6>& pounds) {
  for (size_t mode = 0; mode < pounds.size(); ++mode) EXPECT_NEAR(Lb(resistance.yield.modes[mode]), pounds[mode], 0.2);
}

// Strengths are products of the number of bolts, the strength of one bolt, and the factors for load duration, wet
// service, group action and distances. The bolts in the face plates resist 12 x 1420.7 x 1.15 x 0.7 x 0.9915 x 3 / 3.5
// lb, and those in the side plates 4 x 2776.4 x 1.6 x 0.7 x 0.9997 x 6 / 7 lb.
TEST_F(SlopedHanger, AWetBoltedHangerWithPullOut) {
  WetHanger hanger(JointFastener::Bolt);
  hanger.FixTwoRows(hanger.Face(), 0.875f, 3, 3, 4.5f);
  hanger.FixTwoRows(hanger.Side(), 0.625f, 2, 2.5f, 2);
  hanger.Side().GetDetails().endDistanceSteps = 12;
  ASSERT_FALSE(hanger.Design());
  const DowelResistance &face = hanger.Face().GetSelection().resistance,
                        &side = hanger.Side().GetSelection().resistance;
  ExpectModes(face, {3162.9f, 5974.9f, 1519.2f, 1888.7f, 1420.7f, 1729.7f});
  ExpectModes(side, {4484.4f, 10195.3f, 0, 0, 2776.4f, 3067.2f});
  EXPECT_NEAR(Lb(face.lateral.capacity), 11663.5, 1);
  EXPECT_NEAR(Lb(side.lateral.capacity), 10657.7, 1);
  EXPECT_NEAR(Lb(*side.rowTearOut), 10952, 1);
  EXPECT_NEAR(Lb(*side.groupTearOut), 14947, 1);
  EXPECT_NEAR(Lb(*side.netTension), 98318, 5);
}

// Hand calculation of lag screws of 5/8 x 6 in. Lateral strength of 16 screws: Z' = 16 x 541.2 x
// 1.15 x 0.7 x 0.9784 lb. Withdrawal strength of the 8 screws next to the purlin, with 3.094 in of
// thread: W'p = 8 x 447.3 x 3.094 x 1.6 x 0.7 lb.
// Withdrawal load of the uppermost screw: (3000 x 1.7 + 2000 x 4.625) x 8.375 / 116.8 lb. In each plate, the gravity
// load of 3000 lb acts in the middle of the seat, 1.7 in from the girder's face. The pull-out load of 2000 lb acts at
// the centre of the screws, 4.625 in above the purlin's bottom. The uppermost screw is 8.375 in above the purlin's
// bottom, and the squares of the heights of all four screws add up to 116.8.
// The row next to the purlin also gets half of the gravity load. It resists 3410 lb laterally and 12400 lb in
// withdrawal. Under both loads, whose resultant is at 70 degrees to the girder's face, it resists 3410 x
// 12400 / (3410 x 0.883 + 12400 x 0.117) lb.
TEST_F(SlopedHanger, AWetLagScrewedHangerWithPullOut) {
  WetHanger hanger(JointFastener::LagScrew);
  hanger.FixTwoRows(hanger.Face(), 0.625f, 4, 2.5f, 3.25f);
  static_cast<ILagScrewDetails&>(hanger.Face().GetDetails()).lagScrewLength = 6 * Inch;
  ASSERT_FALSE(hanger.Design());
  const DowelResistance& screws = hanger.Face().GetSelection().resistance;
  ExpectModes(screws, {1602.4f, 3216.2f, 782.1f, 873.5f, 585.6f, 541.2f});
  EXPECT_NEAR(Lb(screws.lateral.capacity), 6819.8, 1);
  EXPECT_NEAR(Lb(*screws.withdrawal), 12400.3, 1);
  EXPECT_NEAR(Lb(screws.withdrawalLoad), 8 * 1028.6f, 1);
  EXPECT_NEAR(Lb(screws.combined->resistance), 9470, 2);
  EXPECT_TRUE(Says(hanger.Report(), "4 of 8 in each plate), with their share of the lateral load"));
  EXPECT_TRUE(Says(hanger.Report(), "Nα =  8759 lbs"));
  EXPECT_TRUE(Says(hanger.Report(), "70.0 degrees"));
  IBeamToBeamSloped& joint = hanger.GetJoint();
  joint.SetLoads(joint.GetGravityLoad(), ConnectionDuration::TwoMonths, 0.1f, ConnectionDuration::TenMinutes);
  ASSERT_FALSE(hanger.Design());
  EXPECT_TRUE(Says(hanger.Report(), "The gravity load alone governs."));
}

// Compares purlins with a bearing strength of 650 and 100 psi perpendicular to the grain. The weaker purlin
// needs a longer seat, so its load of 3000 lb acts 4.8 in from the girder's face instead of 0.75 in. This
// increases the withdrawal load of the screws.
TEST_F(SlopedHanger, ALongerSeatNeedsMoreOrStrongerScrews) {
  float before = 0;
  for (const float psi : {650, 100}) {
    TestHanger hanger(JointFastener::LagScrew);
    hanger.GetJoint().purlin.Fcp = PsiToMegapascals(psi);
    ASSERT_FALSE(hanger.Design());
    EXPECT_TRUE(hanger.IsSelectionAdequate() && hanger.IsDesignAdequate()) << hanger.Report();
    const DowelResistance& screws = hanger.Face().GetSelection().resistance;
    EXPECT_GT(*screws.withdrawal, before);
    EXPECT_LE(screws.combined->load, screws.combined->resistance);
    EXPECT_TRUE(Says(hanger.Report(), "Withdrawal load:"));
    before = *screws.withdrawal;
  }
}

// Calculated as a chain of springs, a row of five screws of 1-1/8 x 6 in has a group action factor Cg of 0.8233. Each
// screw resists 1200.2 lb in yield mode II.
TEST_F(SlopedHanger, GroupActionOfThickLagScrews) {
  TestHanger hanger(JointFastener::LagScrew);
  hanger.GetJoint().girder = GlulamMember(6.75f, 36);
  hanger.GetJoint().Place(30, 0);
  Fix(hanger.Face().GetDetails(), 1.125f, 1, 5, 4.5f);
  static_cast<ILagScrewDetails&>(hanger.Face().GetDetails()).lagScrewLength = 6 * Inch;
  ASSERT_FALSE(hanger.Design());
  EXPECT_NEAR(Lb(hanger.Face().GetSelection().resistance.lateral.capacity), 10 * 1200.2 * 0.8233, 2);
}

// The weakest steel has a bearing strength of Fes = 1.5 x 351 MPa = 76362 psi, instead of 87000 psi. This lowers the
// strength of a 3/8 in bolt at 60 degrees to the grain, in yield mode IIIs.
TEST_F(SlopedHanger, PlatesOfWeakerSteelLowerTheResistanceOfBolts) {
  TestHanger hanger(JointFastener::Bolt, 500);
  Fix(hanger.Face().GetDetails(), 0.375f, 1, 1, 0);
  for (const auto& [Fu, Z] : {std::pair{400, 389.86f}, {450, 389.86f}, {351, 374.16f}}) {
    const auto steels = GetPlateSteels(hanger.GetJoint().settings);
    hanger.Face().GetDetails().steelGrade = std::ranges::find(steels, Fu, &PlateSteel::Fu)->key;
    ASSERT_FALSE(hanger.Design());
    EXPECT_NEAR(Lb(hanger.Face().GetSelection().resistance.yield.Z), Z, 0.1) << Fu;
  }
}

// In dry glulam, bolts may restrain up to 10 in perpendicular to the grain, and lag screws up to 6 in. Both
// face plates belong to one hanger: their inner rows are 3.125 + 2 x 1.684 = 6.49 in apart, which is 3.25
// in perpendicular to the grain. With a spacing of 3 in, rows of two fasteners then restrain 5.8 in, rows
// of three 8.4 in, and rows of four 11.0 in.
TEST_F(SlopedHanger, ALongVerticalRowCausesAWarningAboutShrinkage) {
  const struct {
    JointFastener fastener;
    int perRow;
    bool warned;
  } cases[] = {{JointFastener::Bolt, 3, false},
               {JointFastener::Bolt, 4, true},
               {JointFastener::LagScrew, 2, false},
               {JointFastener::LagScrew, 3, true}};
  for (const auto& c : cases) {
    TestHanger hanger(c.fastener, 1000);
    Fix(hanger.Face().GetDetails(), 0.75f, 1, c.perRow, 3);
    ASSERT_FALSE(hanger.Design());
    EXPECT_EQ(static_cast<bool>(Says(hanger.Report(), "cross-grain shrinkage")), c.warned);
  }
}

// On a level girder, the bolts of a row keep distances of 4 D and 1.5 D from the edges. So a row can be 24 - 4 D - 1.5
// D = 19.875 in long. The part of the section that holes may remove also limits the number of bolts in a row.
TEST_F(SlopedHanger, ALevelGirderHasTheRulesForLoadsPerpendicularToGrain) {
  TestHanger hanger(JointFastener::Bolt);
  hanger.GetJoint().Place(0, 0);
  IBoltDetails& details = hanger.Face().GetDetails();
  Fix(details, 0.75f, 1, 2, 3);
  EXPECT_FALSE(hanger.Face().CheckConnection());
  EXPECT_NEAR(hanger.Face().GetMaxSpacingInRow(details) / Inch, 19.875, 0.001);
  hanger.GetJoint().settings.materialRemoved = 0.1f;
  EXPECT_EQ(hanger.Face().GetMaxPerRow(details), 2);
  hanger.GetJoint().girder.depth = 1.25f * Inch;
  EXPECT_TRUE(Says(hanger.Face().CheckConnection(), "not wide enough"));
}

// Shear strength of a bolt with a section of 0.4418 sq in: its grip of 5.375 in is 41.3 mm more than 5 D, which reduces
// its strength by the factor 0.794. So it resists 27 x 0.794 x 0.4418 / 2 = 4.73 kips. Bearing strength of the plate at
// a bolt 1 in from its edge, with a hole radius of 0.406 in: 1.2 x (1 - 0.406) x 0.25 x 58 / 2 = 5.17 kips.
TEST_F(SlopedHanger, SteelStrengthOfBoltsIsChecked) {
  TestHanger hanger(JointFastener::Bolt, 8000, 16000);
  Fix(hanger.Face().GetDetails(), 0.75f, 1, 1, 0);
  ASSERT_FALSE(hanger.Design());
  const FastenerSteelResistance& bolt = hanger.Face().GetPlate().fastenerResistance;
  EXPECT_NEAR(Lb(bolt.shear), 4733, 2);
  EXPECT_NEAR(Lb(bolt.bearing), 5167, 2);
  EXPECT_NEAR(Lb(bolt.tension), 9940, 2);
  EXPECT_NEAR(Lb(bolt.tensionWithShear), (58500 - 4000 / 0.4418 * 90 / 27) * 0.4418 / 2, 3);
  EXPECT_FALSE(hanger.IsDesignAdequate());
  EXPECT_TRUE(Says(hanger.WriteResults({}), "Fastener failed in tension and shear"));
  EXPECT_TRUE(Says(hanger.WriteResults({}), "Face Plates: Connection capacity exceeded"));
}

// Bolts 2.25 in apart have no room for washers of 3 in, so they need a backing plate. This increases their grip to
// 5.625 in. The longer grip reduces their shear strength by the factor 0.762, to 27 x 0.762 x 0.4418 / 2 kips.
TEST_F(SlopedHanger, ABackingPlateLengthensTheGrip) {
  TestHanger hanger(JointFastener::Bolt, 3000, 500);
  Fix(hanger.Face().GetDetails(), 0.75f, 1, 2, 2.25f);
  ASSERT_FALSE(hanger.Design());
  EXPECT_FALSE(hanger.Face().GetPlate().washer->adequate);
  EXPECT_NEAR(Lb(hanger.Face().GetPlate().fastenerResistance.shear), 4544, 2);
}

// Two bolts are 2-31/32 in apart, as their washers need. The face plate bends at its weld, 1.375 - 0.375 = 1
// in from the bolts. Each bolt bends 1 in of the plate's length on one side, up to the end of the plate, and
// 1.375 in on the other side. Together these 4.75 in resist a moment of 0.6 x 35534 x 4.75 x 0.25² / 4 = 1583
// lb in, so the two bolts can pull with 1583 lb.
// Half of this strength is next to the upper bolt. This bolt gets half of the pull-out load, and the moment of the seat
// divided by the distance of the bolts: 2600/2 + 1125/2.969 = 1679 lb. So the plate has to be 3/8 in thick. The
// uppermost of five bolts pulls with only 620 lb, for which 1/4 in suffices.
TEST_F(SlopedHanger, APulloutLoadRequiresThickerFacePlatesOrMoreBolts) {
  TestHanger hanger(JointFastener::Bolt, 3000, 5200);
  IBoltDetails& details = hanger.Face().GetDetails();
  const struct {
    float given;
    int perRow;
    float thickness, pounds;
  } cases[] = {{Inch / 4, 2, Inch / 4, 1583}, {0, 0, Inch * 3 / 8, 1583 * 2.25f}, {Inch / 4, 0, Inch / 4, 3438}};
  for (const auto& c : cases) {
    details.plateThickness = c.given;
    details.perRow = c.perRow;
    ASSERT_FALSE(hanger.Design());
    const IPlate& plate = hanger.GetHanger()->face;
    EXPECT_TRUE(hanger.IsSelectionAdequate());
    EXPECT_EQ(hanger.IsDesignAdequate(), c.perRow == 0);
    EXPECT_EQ(details.plateThickness, c.given);
    EXPECT_FLOAT_EQ(plate.thickness, c.thickness);
    EXPECT_NEAR(Lb(plate.bendingResistance), c.pounds, 2);
    EXPECT_EQ(static_cast<bool>(Says(hanger.WriteResults({}), "Plate failed in bending")), c.perRow != 0);
  }
}

// A bolt pulls at the plate's weld over at most 1.375 in above and below the bolt, and lengths that overlap count once.
// The weld is 15 in long, and the last bolt is 1 in from its end. Three bolts 2.25 in apart pull at 1 + 4.5 + 1.375 in
// of the weld; two bolts 9 in apart pull at 1 + 3 x 1.375 in.
TEST_F(SlopedHanger, OverlappingPlateWidthsOfBoltsCountOnce) {
  for (const auto& [count, spacing, held] : {std::tuple(3, 2.25f, 6.875f), {2, 9, 5.125f}}) {
    IBoltPlate plate(PlateRole::Face);
    plate.steel = {0, "", 245, 400};
    plate.SetEdgeDistance(PlateEdge::Inner, 1.375f * Inch);
    plate.SetEdgeDistance(PlateEdge::Bottom, (14 - spacing * static_cast<float>(count - 1)) * Inch);
    plate.SetEdgeDistance(PlateEdge::Top, Inch);
    plate.SetLayout(
        {.diameter = 0.75f * Inch, .rows = 1, .perRow = count, .spacing = spacing * Inch, .thickness = Inch / 4});
    plate.weldLength = 15 * Inch;
    plate.ComputeResistances(ReadModuleSettings(""), GlulamMember(5, 24));
    EXPECT_NEAR(Lb(plate.bendingResistance), 0.6f * 35534 * held * 0.0625f / 4, 2) << count;
    IPlate side(PlateRole::Side), seat(PlateRole::Bearing);
    side.SetSize(100, 100, plate.thickness);
    side.forces.tension = 100;
    EXPECT_NEAR(CheckEccentricWeld(side, plate, &seat, ReadModuleSettings("")).weldSize,
                std::max(Inch / 8, 100000 / (held * Inch) / (102 * 1.5f)), 0.01f);
  }
}

// A bolt of 1/4 in resists 22.5 x 0.0491 kips = 1104 lb in tension. The wood needs fewer bolts, but with two in
// each face plate, each would get 1500 lb.
TEST_F(SlopedHanger, BoltsTooWeakInTensionAreNotChosen) {
  TestHanger hanger(JointFastener::Bolt, 150, 6000);
  hanger.Face().GetDetails().diameter = Inch / 4;
  ASSERT_FALSE(hanger.Design());
  EXPECT_TRUE(hanger.IsSelectionAdequate() && hanger.IsDesignAdequate()) << hanger.Report();
  EXPECT_EQ(hanger.Face().GetSelection().layout.GetCount(), 3);
  EXPECT_LT(Lb(hanger.GetHanger()->face.pull.onFasteners.all), 1104);
}

// Only the row next to the purlin resists a pull-out load. If there are two rows, it has four of the eight
// fasteners, and gets half of the gravity load. The fasteners of a row are 0.75 and 2.75 in above the purlin's
// bottom, and the pull-out load in each plate is 500 lb.
// With one row the moment of the seat is 187.5 lb in. The pull-out load lifts the foot of the plate, and the
// upper fastener gets 250 + 187.5/2 lb. With two rows the moment is 375 lb in, and the plate rotates about
// its foot. The pull-out load acts 1.75 in above the foot, and 0.75² + 2.75² is 8.125. So the upper fastener
// gets (375 + 500 x 1.75) x 2.75 / 8.125 lb.
TEST_F(SlopedHanger, OnlyTheFirstRowResistsAPulloutLoad) {
  for (const int rows : {1, 2}) {
    TestHanger bolts(JointFastener::Bolt, 500.0f * rows, 1000), screws(JointFastener::LagScrew, 500.0f * rows, 1000);
    for (const TestHanger* hanger : {&bolts, &screws}) Fix(hanger->Face().GetDetails(), 0.5f, rows, 2, 2);
    static_cast<ILagScrewDetails&>(screws.Face().GetDetails()).lagScrewLength = 4 * Inch;
    ASSERT_FALSE(bolts.Design());
    ASSERT_FALSE(screws.Design());
    const float pull = rows == 1 ? 343.75f : 423.08f;
    EXPECT_NEAR(Lb(bolts.Face().GetPlate().washer->load), pull, 0.1);
    const DowelResistance& resistance = screws.Face().GetSelection().resistance;
    EXPECT_NEAR(Lb(*resistance.withdrawal), 3311, 1);  // 4 screws x 378.4 lb/in x 2.1875 in of thread
    EXPECT_NEAR(Lb(resistance.combined->load), std::hypot(500, 4 * pull), 0.1);
  }
}

// The lag screws are 2 in apart. The centre of four screws is at the girder's mid-depth of 18 in. The screws of the
// uphill plate are 4.69 in from the purlin's downhill face, where the purlin's bottom is 14.56 in above the girder's
// lower edge. So their centre is (18 + 4.69 sin 10) / cos 10 - 14.56 = 4.55 in above the purlin's bottom, and the face
// plates reach up to 8.30 in. The lowest of ten screws is 0.75 in above the purlin's bottom.
// The side plates are as high as the face plates, but at most as high as the purlin, 12 in. They pull at screws up to
// 1.25 in above their own top, which are seven of ten. Each screw resists 378.4 x 2.1875 = 827.8 lb in withdrawal.
TEST_F(SlopedHanger, OnlyFastenersNextToThePurlinResistAPulloutLoad) {
  for (const auto& [screws, pulled, height] : {std::tuple(4, 4, 8.299f), {10, 7, 12.0f}}) {
    TestHanger hanger(JointFastener::LagScrew, 2000, 3000);
    hanger.GetJoint().girder = GlulamMember(5.125f, 36);
    hanger.GetJoint().Place(10, 10 * Inch);
    Fix(hanger.Face().GetDetails(), 0.5f, 1, screws, 2);
    static_cast<ILagScrewDetails&>(hanger.Face().GetDetails()).lagScrewLength = 4 * Inch;
    ASSERT_FALSE(hanger.Design());
    EXPECT_NEAR(Lb(*hanger.Face().GetSelection().resistance.withdrawal), 2 * pulled * 827.8f, 5) << screws;
    EXPECT_NEAR(hanger.GetHanger()->side.width / Inch, height, 0.01);
    EXPECT_NEAR(hanger.GetHanger()->face.weldLength / Inch, height, 0.01);
    EXPECT_EQ(static_cast<bool>(Says(hanger.Report(), "7 of 10 in each plate")), pulled < screws);
  }
}

// With bolts of 3/4 in, a face plate extends 2.6875 in from the purlin. On this steep girder it then has only 5.5 -
// 2.6875 tan 53 = 1.93 in for its weld, which needs 2 in.
TEST_F(SlopedHanger, SmallerBoltsAreChosenIfWidePlatesLeaveNoRoomForTheWeld) {
  TestHanger hanger(JointFastener::Bolt);
  hanger.GetJoint().purlin = GlulamMember(3.125f, 5.5f);
  hanger.GetJoint().Place(53, 0);
  hanger.Load(3000);
  ASSERT_FALSE(hanger.Design());
  EXPECT_TRUE(hanger.IsSelectionAdequate() && hanger.IsDesignAdequate()) << hanger.Report();
  EXPECT_LT(hanger.Face().GetSelection().layout.diameter, 0.75f * Inch);

  // With a tenth of the load, the room for the weld is the only reason for the failure, and it has no ratio.
  hanger.Face().GetDetails().diameter = 0.75f * Inch;
  hanger.Load(300);
  ASSERT_FALSE(hanger.Design());
  EXPECT_FALSE(hanger.IsDesignAdequate());
  EXPECT_TRUE(Says(hanger.Report(), "FAIL"));
  EXPECT_FALSE(Says(hanger.Report(), "Governing:"));
}

// Even the narrowest face plate has only 5.5 - 2 tan 60.3 = 1.99 in for its weld. That is displayed as the 2
// in that the weld needs, so it suffices. With three screws in each plate, each gets 700 / 6 = 117 lb, just
// less than its shear strength of 117.5 lb.
TEST_F(SlopedHanger, SteelStrengthOfScrewsIsCheckedWhereTheWeldJustFits) {
  TestHanger hanger(JointFastener::LagScrew);
  hanger.GetJoint().purlin = GlulamMember(3.125f, 5.5f);
  hanger.GetJoint().Place(60.3f, 0);
  hanger.Load(700);
  ASSERT_FALSE(hanger.Design());
  EXPECT_TRUE(hanger.IsSelectionAdequate() && hanger.IsDesignAdequate()) << hanger.Report();
  EXPECT_EQ(hanger.Face().GetSelection().layout.GetCount(), 3);
}

// Under tension, bolts of 3/4 in have washers of at least 75 mm, which is 2.953 in.
TEST_F(SlopedHanger, WashersFitAtTheReportedSpacing) {
  TestHanger hanger(JointFastener::Bolt, 1000, 1000);
  Fix(hanger.Face().GetDetails(), 0.75f, 1, 2, 2.25f);
  ASSERT_FALSE(hanger.Design());
  EXPECT_TRUE(Says(hanger.Report(), "Require 2-31/32\" diameter washer"));
  Fix(hanger.Face().GetDetails(), 0.75f, 1, 2, 2 + 31 / 32.0f);
  ASSERT_FALSE(hanger.Design());
  EXPECT_TRUE(Says(hanger.Report(), "Round Washers: Diameter: 2-31/32\""));
}

// The least spacing of screws of 7/16 in is 3.25 diameters, which is 1-27/64 in, displayed as 1-7/16
// in. The length of the plate has to follow from the displayed spacing. Otherwise the last of seven
// screws would be too close to the plate's edge.
TEST_F(SlopedHanger, TheDesignUsesTheDisplayedSpacings) {
  TestHanger hanger(JointFastener::LagScrew, 3000, 1500);
  auto& details = static_cast<ILagScrewDetails&>(hanger.Face().GetDetails());
  details.diameter = Inch * 7 / 16;
  details.lagScrewLength = 3 * Inch;
  ASSERT_FALSE(hanger.Design());
  EXPECT_FLOAT_EQ(hanger.Face().GetSelection().layout.spacing, 1.4375f * Inch);
  EXPECT_FLOAT_EQ(hanger.Face().GetPlate().length, (6 * 1.4375f + 2 * 0.75f) * Inch);
}

// Short load durations increase the strength of the wood, but not the shear strength of
// the screws: 10000 / 2 x 0.0235 = 117.5 lb.
TEST_F(SlopedHanger, ScrewsTooWeakInShearAreNotChosen) {
  TestHanger hanger(JointFastener::LagScrew);
  hanger.Face().GetDetails().diameter = Inch / 4;
  hanger.GetJoint().SetLoads(Kn(3000), ConnectionDuration::TenMinutes, 0, ConnectionDuration::TenMinutes);
  ASSERT_FALSE(hanger.Design());
  EXPECT_TRUE(hanger.IsSelectionAdequate() && hanger.IsDesignAdequate());
  EXPECT_EQ(hanger.Face().GetSelection().layout.GetCount(), 13);  // the steel needs 13 screws, the wood only 11
}

TEST_F(SlopedHanger, RefusedDetailsReportTheReason) {
  TestHanger hanger(JointFastener::Bolt);
  Fix(hanger.Face().GetDetails(), 0.75f, 1, 12, 3);
  EXPECT_TRUE(Says(hanger.Design(), "face plates do not fit"));
  Fix(hanger.Face().GetDetails(), 0.75f, 1, 2, 2);
  EXPECT_TRUE(Says(hanger.Design(), "face plates do not fit")) << "closer than three diameters";
  Fix(hanger.Face().GetDetails(), 0.75f, 1, 2, 3);
  hanger.Side().GetDetails().rowsPerPlate = 10;
  EXPECT_FALSE(hanger.Design());  // no refusal: the design uses bolts that are small enough for ten rows
  EXPECT_FLOAT_EQ(hanger.Side().GetPlate().layout.diameter, 3 * Inch / 8);
  hanger.Side().GetDetails().diameter = Inch / 2;
  EXPECT_TRUE(Says(hanger.Design(), "side plates do not fit"));

  hanger.GetJoint().girder = GlulamMember(5.125f, 6);
  hanger.GetJoint().Place(60, 0);
  EXPECT_TRUE(Says(hanger.Face().CheckConnection(), "Bolts are not available because the slope angle"));
  EXPECT_TRUE(Says(hanger.Design(), "not enough room for even one fastener"));

  TestHanger screws(JointFastener::LagScrew);
  screws.GetJoint().girder.breadth = Inch;
  EXPECT_TRUE(Says(screws.Face().CheckConnection(), "minimum penetration"));
}

TEST_F(SlopedHanger, TheLargestOfferedCountsAndSpacingsCanBeDesigned) {
  for (const bool side : {false, true}) {
    TestHanger hanger(JointFastener::Bolt, 3000, 2000);
    DowelMethod& group = side ? hanger.Side() : hanger.Face();
    IBoltDetails& details = group.GetDetails();
    Fix(details, 0.75f, 2, 2, 3);
    details.spacingPerp = group.GetMinRowSpacing(details.diameter);
    const auto check = [&](auto& value, auto most, auto step) {
      const SetRevert restored(value, most);
      EXPECT_FALSE(hanger.Design()) << most;
      value += step;
      EXPECT_TRUE(hanger.Design()) << most;
    };
    check(details.rowsPerPlate, group.GetMaxRows(details), 1);
    check(details.perRow, group.GetMaxPerRow(details), 1);
    check(details.spacingPerp, group.GetMaxRowSpacing(details), 2.0f);
    check(details.spacingPar, group.GetMaxSpacingInRow(details), 2.0f);
  }
}

// On a steep girder eight rows have room only below the purlin, where a pull-out load doesn't reach them.
TEST_F(SlopedHanger, ScrewsThatAPulloutLoadCannotReachAreRefusedWithTheReason) {
  TestHanger screws(JointFastener::LagScrew, 1000, 500);
  screws.GetJoint().Place(50, 0);
  screws.Face().GetDetails().rowsPerPlate = 8;
  EXPECT_TRUE(Says(screws.Design(), "No lag screw is next to the purlin"));
  screws.Load(1000);
  EXPECT_TRUE(Says(screws.Design(), "but not the withdrawal from its eccentricity"));
}

}  // namespace
