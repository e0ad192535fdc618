// Tests the strength of bolts and lag screws against published values, and how the design chooses their number and
// places in a level member, for loads parallel or perpendicular to the grain.
#include "DowelJoints.h"
#include "connection/module/dowels/DowelDistances.h"
#include "connection/module/dowels/DowelReport.h"
#include "connection/module/dowels/GroupAction.h"
#include "connection/module/dowels/IBoltPar.h"
#include "connection/module/dowels/IBoltPerp.h"
#include "connection/module/dowels/LagScrew.h"
#include "connection/module/dowels/WoodAtFasteners.h"

namespace {

struct PlainJoint : DowelTest {
  ModuleSettings settings = ReadModuleSettings("");
  IMember wood = GlulamMember(5.125f, 12);

  DowelTask Along(float pounds, bool screws = false) {
    return {.settings = settings, .member = wood, .isLagScrew = screws, .load = Kn(pounds), .endInTension = true};
  }
  DowelTask Across(float pounds, bool screws = false) {
    return {.settings = settings, .member = wood, .isLagScrew = screws, .load = Kn(pounds), .angle = RightAngle};
  }
  std::string Lines(const IBolt& group, const DowelSelection& selection) {
    JointReport report(settings);
    WriteMemberResults(report, 0, group.task, selection);
    return report.GetText();
  }
  const ParallelRoom strap{.length = 24 * Inch, .width = 12 * Inch};
  const PerpendicularRoom tab{.length = 8 * Inch, .width = 12 * Inch};
};

// Compares yield limits with the standard's tables for Douglas Fir-Larch, whose values are rounded to 10 lb.
TEST_F(PlainJoint, YieldLimitsAreThoseOfThePublishedTables) {
  const IMember side = GlulamMember(1.5f, 12);
  const struct {
    float diameter, breadth;
    int planes;
    DowelJointForm form;
    float parallel, perpendicular;
  } cases[] = {{0.5f, 1.5f, 2, {}, 1050, 470},
               {0.75f, 3.5f, 1, {}, 1670, 0},
               {0.5f, 1.5f, 1, {.woodSideMember = &side}, 480, 220},
               {0.5f, 1.5f, 1, {.concreteEmbedment = 6 * Inch}, 650, 380}};
  for (const auto& c : cases) {
    wood.breadth = c.breadth * Inch;
    for (DowelTask task : {Along(1), Across(1)}) {
      task.shearPlanes = c.planes;
      task.form = c.form;
      const float published = task.IsParallelOnly() ? c.parallel : c.perpendicular;
      if (published == 0) continue;
      EXPECT_NEAR(Lb(ComputeYieldLimit(task, {.diameter = c.diameter * Inch, .thickness = Inch / 4}).Z), published, 6);
    }
  }
}

// Checks a bolt of 1/2 in with a plate of 1/4 in between two members of 1.5 in. In yield mode Im the plate resists 0.5
// x 0.25 x 87000 / 4 lb. In mode Is both members together resist 2 x 0.5 x 1.5 x 5600 / 4 lb.
TEST_F(PlainJoint, BothMembersNextToACentrePlateResistTheLoad) {
  wood.breadth = 1.5f * Inch;
  DowelTask task = Along(1);
  task.shearPlanes = 2;
  task.form = {.threeMember = true, .centrePlate = true, .checksBothMembers = true};
  const DowelLayout bolt{.diameter = Inch / 2, .rows = 1, .perRow = 1, .thickness = Inch / 4};
  EXPECT_NEAR(Lb(ComputeYieldLimit(task, bolt).modes[0]), 2718.75, 0.1);
  EXPECT_NEAR(Lb(ComputeYieldLimit(task, bolt).modes[1]), 2100, 0.1);
  EXPECT_NEAR(Lb(GetNetSectionTension(task, bolt)), 2 * 1100 * 1.5 * (12 - 0.5625), 2);
  task.form = {.holesAcrossThickness = true};
  EXPECT_NEAR(Lb(GetNetSectionTension(task, bolt)), 1100 * 12 * (1.5 - 0.5625), 2);
}

// The screw yields in mode IV, with a bearing strength Fem of 4466 psi and a reduction term Rd of (10 x 0.173 + 0.5) x
// 1.25. Without the factor of 1.25 for the angle, the result would be 189 lb.
TEST_F(PlainJoint, SmallLagScrewsHaveTheFactorForTheAngleToGrain) {
  const DowelLayout screw{.diameter = Inch / 4, .thickness = Inch / 4, .screwLength = 3 * Inch};
  EXPECT_NEAR(Lb(ComputeYieldLimit(Across(1, true), screw).Z), 151.2, 0.2);
}

// Compares the group action factor Cg with table 11.3.6A, for bolts of 1 in, 4 in apart. E is 1.4e6 psi, and the
// cross-sections of the members are As = 5 and Am = 10 sq in.
TEST_F(PlainJoint, GroupActionIsThatOfThePublishedTable) {
  int count = 2;
  for (const float Cg : {0.98f, 0.92f, 0.84f, 0.75f, 0.68f, 0.61f, 0.55f, 0.50f, 0.45f, 0.41f, 0.38f})
    EXPECT_NEAR(GetGroupActionFactor({count++, 4, 14e6f, 7e6f, GetDowelSlipModulus(1, true)}), Cg, 0.0051);
  EXPECT_EQ(GetGroupActionFactor({2, 4, 14e6f, 0, 180000}), 0);
}

TEST_F(PlainJoint, ALagScrewPenetratesFourDiametersButNotThroughTheMember) {
  const DowelLayout screw{.diameter = 19.05f, .thickness = 9.525f, .screwLength = 101.6f};
  EXPECT_FLOAT_EQ(GetLagPenetration(screw), 85.725f);
  EXPECT_FLOAT_EQ(GetLagPenetration({.diameter = 6.35f, .thickness = 6.35f, .screwLength = 76.2f}), 69.85f);
  EXPECT_NEAR(Lb(ComputeWithdrawalDesignValue(Across(1, true), screw)), 513 * 2, 1);  // published: 513 lb per inch
  EXPECT_EQ(GetFittingLagLengths(19.05f, 6.35f, 5.75f * Inch), (std::vector{101.6f, 127.0f}));
}

TEST_F(PlainJoint, TheGeometryFactorIsTheSmallestForSpacingAndEndDistance) {
  const IMember side = GlulamMember(1.5f, 12);
  const DowelLayout layout{.diameter = 10, .rows = 2, .perRow = 2, .rowSpacing = 24, .spacing = 36, .endDistance = 28};
  const struct {
    bool screws, tension;
    DowelJointForm form;
    float factor;
    int fullEnd = 7;  // end distance for full strength, in diameters
    float angle = 0;
  } cases[] = {
      {false, false, {}, 0.9f},
      {false, true, {}, 0.5f},
      {true, true, {}, 0.4f},
      {false, false, {.checksBothMembers = true, .twoLoadedEnds = true}, 0.7f, 4},
      {false, false, {.woodSideMember = &side, .checksBothMembers = true, .sideMemberOffset = true}, 0.6f},
      {false, false, {.checksBothMembers = true, .angled = true, .memberAngle = 30}, 18 / 30.0f, 4},
      {false,
       false,
       {.woodSideMember = &side, .checksBothMembers = true, .mainEnd = LoadedEnd::Compression},
       28 / 40.0f,
       7,
       RightAngle / 2},
      {false,
       false,
       {.woodSideMember = &side, .checksBothMembers = true, .sideEnd = LoadedEnd::Tension, .sideEndDistance = 56},
       0.8f}};
  for (const auto& c : cases) {
    DowelTask task = Along(1, c.screws);
    task.endInTension = c.tension;
    task.form = c.form;
    task.angle = c.angle;
    EXPECT_NEAR(GetGeometryFactor(task, layout), c.factor, 1e-5);
    EXPECT_EQ(GetFullEndDistanceMultiple(task), c.fullEnd);
  }
}

// One bolt of 3/4 in resists 1671 lb at the full end distance, so 3000 lb need two bolts.
TEST_F(PlainJoint, ParallelToGrainBoltsGetMoreRowsAndScrewsLongerRows) {
  const DowelSelection bolts = IBoltPar(Along(3000), strap).SelectFasteners({});
  EXPECT_TRUE(bolts.adequate);
  EXPECT_EQ(bolts.layout.rows, 2);
  EXPECT_EQ(bolts.layout.perRow, 1);
  EXPECT_EQ(bolts.layout.endSteps, 13);

  const ILagScrewPar group(Along(3000, true), strap);
  const DowelSelection screws = group.SelectFasteners({});
  EXPECT_TRUE(screws.adequate);
  EXPECT_EQ(screws.layout.rows, 1);
  EXPECT_EQ(screws.layout.perRow, 3);
  EXPECT_FLOAT_EQ(screws.layout.spacing, 3 * Inch);
  EXPECT_FLOAT_EQ(screws.layout.screwLength, 4 * Inch);
  EXPECT_LT(Lines(group, screws).find("Row tear out"), Lines(group, screws).find("Lateral capacity"));
  EXPECT_NEAR(group.GetMaxRowSpacing({.diameter = 19.05f}), 5 * Inch, 0.5f);
  EXPECT_EQ(ILagScrewPar(group.task, strap, true).SelectFasteners({}).layout.perRow, 1);
}

// A bolt of 3/4 in needs 1 in to the end of a steel plate. From the other end of the row, the distance to the member's
// end is at least 3.5 diameters in tension, and 2 diameters in compression. A plate of 1/4 in that is welded on there
// leaves room for a wrench only 1.375 + 0.5 + 0.25 in away.
TEST_F(PlainJoint, ARowLeavesRoomForTheEndDistanceAndForTheWrench) {
  const DowelLayout bolts{.diameter = 0.75f * Inch};
  DowelTask task = Along(1000);
  ParallelRoom room{.length = 8 * Inch, .width = 12 * Inch, .crossPlateThickness = Inch / 4};
  EXPECT_NEAR(IBoltPar(task, room).GetMaxSpacingInRow(bolts) / Inch, 8 - 1 - 2.625f, 0.001f);
  task.endInTension = false;
  EXPECT_NEAR(IBoltPar(task, room).GetMaxSpacingInRow(bolts) / Inch, 8 - 1 - 2.125f, 0.001f);
  room.crossPlateThickness.reset();
  EXPECT_NEAR(IBoltPar(task, room).GetMaxSpacingInRow(bolts) / Inch, 8 - 1 - 1.5f, 0.001f);
}

// The plate leaves an end distance of 4.9 in instead of the full 5.25 in. So the
// bolt resists 1671 x 4.9 / 5.25 = 1560 lb.
TEST_F(PlainJoint, TheEndDistanceIsLimitedByThePlate) {
  const IBoltPar group(Along(1555), {.length = 5.9f * Inch, .width = 12 * Inch});
  const DowelSelection found = group.SelectFasteners({.rows = 1});
  EXPECT_NEAR(found.layout.endDistance, 4.9f * Inch, 0.01f);
  EXPECT_TRUE(found.adequate && group.SelectFasteners(found.layout).adequate);
}

// The member resists a shear force of 521.5 lb for each inch of effective depth. So 5000 lb need 9.59 in.
TEST_F(PlainJoint, PerpendicularToGrainARowExtendsToTheDepthThatShearNeeds) {
  const IBoltPerp group(Across(5000), tab);
  const DowelSelection bolts = group.SelectFasteners({});
  EXPECT_TRUE(bolts.adequate);
  EXPECT_EQ(bolts.layout.rows, 2);
  EXPECT_EQ(bolts.layout.perRow, 3);
  EXPECT_NEAR(bolts.layout.spacing / Inch, (9.588 - 3) / 2, 0.002);
  EXPECT_NEAR(Lb(bolts.shear->farFromEnd), 5000, 0.1);
  EXPECT_TRUE(Says(Lines(group, bolts), "Q  =  5000 lbs"));

  const DowelSelection screws = ILagScrewPerp(Across(1000, true), tab).SelectFasteners({});
  EXPECT_TRUE(screws.adequate);
  EXPECT_EQ(screws.layout.GetCount(), 2);
  EXPECT_FLOAT_EQ(screws.layout.spacing, 2.25f * Inch);

  // 5900 lb need 11.31 in, which leaves 0.69 in for 1.5 diameters. The design begins with the largest such bolt.
  const DowelSelection small = IBoltPerp(Across(5900), tab).SelectFasteners({});
  EXPECT_TRUE(small.adequate);
  EXPECT_FLOAT_EQ(small.layout.diameter, 0.375f * Inch);

  EXPECT_EQ(IBoltPerp(Across(6200), tab).SelectFasteners({}).shear->depthCase, DepthCase::Unreachable);
}

TEST_F(PlainJoint, MembersThatCannotHaveFastenersAreRefused) {
  EXPECT_FALSE(IBoltPar(Along(1), strap).CheckConnection());
  EXPECT_TRUE(
      Says(IBoltPar(Along(1), {.length = 500, .width = 25}).CheckConnection(), "Bolts not available because a"));
  EXPECT_TRUE(Says(ILagScrewPar(Along(1, true), {.length = 20, .width = 300}).CheckConnection(), "even one bolt"));
  EXPECT_TRUE(Says(ILagScrewPerp(Across(1, true), {.length = 500, .width = 30}).CheckConnection(), "not wide enough"));
  EXPECT_TRUE(IBoltPar(Along(1), strap).SelectFasteners({.thickness = 100}).refusal) << "no such plate is sold";
  settings.materialRemoved = 0.02f;
  EXPECT_TRUE(Says(IBoltPerp(Across(1), tab).CheckConnection(), "more than 25% of the member"));
  settings.materialRemoved = 0.25f;
  EXPECT_TRUE(Says(ILagScrewPar(Along(1), strap).SelectFasteners({.diameter = Inch, .rows = 3}).refusal,
                   "Details selected require removal of more than 25% of material"));
}

}  // namespace
