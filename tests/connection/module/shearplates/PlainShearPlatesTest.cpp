// Tests the rules for shear plates, and groups loaded parallel or perpendicular to the grain of a single member.
#include "connection/module/host/JointReport.h"
#include "connection/module/shearplates/IShearPlatePar.h"
#include "connection/module/shearplates/IShearPlatePerp.h"
#include "connection/module/shearplates/ShearPlateReport.h"
#include "tests/connection/module/dowels/DowelJoints.h"

namespace {

struct PlainShearPlates : DowelTest {
  std::string Report(const IShearPlate& group, const ShearPlateSelection& selection) const {
    JointReport report(settings);
    WriteShearPlateResults(report, 0, group.task, selection);
    return report.GetText();
  }
  const ModuleSettings settings = ReadModuleSettings("");
  const IMember member = GlulamMember(5.125f, 12);
  const ShearPlateRoom room{.length = 30 * Inch, .endToPlateEnd = 30 * Inch};
};

TEST_F(PlainShearPlates, ValuesFollowTheThicknessOfTheMember) {
  const struct {
    int size, faces;
    float thickness, P, Q;
  } cases[] = {{1, 1, 1.5f, 2670, 1860}, {1, 2, 1.75f, 2080, 1450}, {1, 2, 2, 2730, 1910}, {2, 1, 1.4f, 0, 0},
               {2, 1, 1.6f, 3750, 2620}, {3, 2, 1.5f, 0, 0},        {3, 2, 9, 4320, 3000}};
  for (const auto& c : cases) {
    const ShearPlateValues values =
        LookupShearPlateValue(GetShearPlateSize(c.size), GlulamMember(c.thickness, 12), c.faces);
    EXPECT_NEAR(Lb(values.P), c.P, 0.1f) << c.thickness;
    EXPECT_NEAR(Lb(values.Q), c.Q, 0.1f) << c.thickness;
  }
  for (const int unknownGroup : {-1, 4}) {
    IMember other = GlulamMember(5.125f, 12);
    other.speciesGroup = unknownGroup;
    EXPECT_EQ(LookupShearPlateValue(GetShearPlateSize(2), other, 1).P, 0);
    EXPECT_EQ(GetShearPlateSpeciesFactor(GetShearPlateSize(2), other), 0);
  }
  const FullShearPlateSpacings between = GetShearPlateFullSpacings(GetShearPlateSize(2), RightAngle / 4);
  EXPECT_NEAR(between.along / Inch, 7.5f, 0.001f);
  EXPECT_NEAR(between.across / Inch, 5.375f, 0.001f);
}

// In inches. In tension the full end distance is twice the least one.
TEST_F(PlainShearPlates, DistancesFollowTheSizeOfTheShearPlate) {
  const struct {
    int size;
    float thicknessWithTwo, spacing, edge, loadedEdge, unloadedEdge, edgeAlongLoad, tensionEnd, otherEnd;
  } cases[] = {{1, 1.5f, 3.5f, 1.5f, 2.75f, 1.75f, 1.75f, 2.75f, 2.5f},
               {2, 1.75f, 5, 2.5f, 3.75f, 2.5f, 2.75f, 3.5f, 3.25f}};
  for (const auto& c : cases) {
    const ShearPlateSize& size = GetShearPlateSize(c.size);
    EXPECT_FLOAT_EQ(GetShearPlateMinThickness(size, 1), 1.5f * Inch);
    EXPECT_FLOAT_EQ(GetShearPlateMinThickness(size, 2), c.thicknessWithTwo * Inch);
    EXPECT_FLOAT_EQ(GetShearPlateMinSpacing(size), c.spacing * Inch);
    EXPECT_FLOAT_EQ(GetShearPlateMinEdgeDistance(size), c.edge * Inch);
    EXPECT_FLOAT_EQ(GetShearPlateFullEdgeDistance(size, WoodEdge::Loaded), c.loadedEdge * Inch);
    EXPECT_FLOAT_EQ(GetShearPlateFullEdgeDistance(size, WoodEdge::Unloaded), c.unloadedEdge * Inch);
    EXPECT_FLOAT_EQ(GetShearPlateFullEdgeDistance(size, WoodEdge::AlongLoad), c.edgeAlongLoad * Inch);
    EXPECT_FLOAT_EQ(GetShearPlateMinEndDistance(size, true), c.tensionEnd * Inch);
    EXPECT_FLOAT_EQ(GetShearPlateMinEndDistance(size, false), c.otherEnd * Inch);
    EXPECT_FLOAT_EQ(GetShearPlateFullEndDistance(size, true), 2 * c.tensionEnd * Inch);
  }
}

// One shear plate of 4 in with a bolt of 3/4 in resists 4360 x 1.11 = 4840 lb in the wood, but less in the steel.
TEST_F(PlainShearPlates, CapacityIsLimitedByTheSteel) {
  const ShearPlateTask task{.settings = settings, .member = member, .load = Kn(4000)};
  const ShearPlateSelection found = IShearPlatePar(task, room, {.endInTension = true})
                                        .SelectFasteners({.size = 2, .total = 1, .endDistance = 7 * Inch});
  EXPECT_NEAR(Lb(found.resistance.capacity), 4400, 0.1f) << "TQR table 13.2B, note: limit of the steel";
}

TEST_F(PlainShearPlates, RowsAddUpToTheTotalNumber) {
  EXPECT_FALSE((ShearPlateLayout{.total = 4, .rows = 3}.IsArrangementAllowed()));
  EXPECT_TRUE((ShearPlateLayout{.total = 6, .rows = 4, .staggered = true}.IsArrangementAllowed()));
  for (int n = 0; n < 2 * 30 * 15; ++n) {
    const ShearPlateLayout layout{.total = n % 30 + 1, .rows = n / 30 % 15 + 1, .staggered = n >= 30 * 15};
    if (!layout.IsArrangementAllowed()) continue;
    int sum = 0;
    for (int row = 0; row < layout.rows; ++row)
      sum += layout.IsShortRow(row) ? layout.GetShortRowCount() : layout.GetPerRow();
    EXPECT_EQ(sum, layout.total) << n;
  }
}

// 4000 lb need two shear plates with at least 0.78 of their full value (the group action factor Cg is 0.963). The end
// distance has eight steps, and the fourth gives a factor of 0.81. The spacing has five steps, and the third gives 0.8:
// 5.45 in, rounded up to 5-15/32 in. The net area is the section of the member without the groove of the shear plate
// and the bolt hole: 61.5 - 0.82 - 5.125 x 0.811 = 56.52 sq in.
TEST_F(PlainShearPlates, ParallelToGrainTheShortestSufficientDistancesAreChosen) {
  IMember tough = member;
  tough.Fv *= 2;  // so that tear-out does not govern
  const ShearPlateTask task{.settings = settings, .member = tough, .load = Kn(4000)};
  const IShearPlatePar group(task, room, {.endInTension = true});
  const ShearPlateSelection found = group.SelectFasteners({});
  ASSERT_TRUE(found.adequate);
  EXPECT_EQ(found.layout.total, 2);
  EXPECT_NEAR(found.layout.endDistance / Inch, 4.125f, 0.001f);
  EXPECT_NEAR(found.layout.spacing / Inch, 5 + 15 / 32.0f, 0.001f);
  EXPECT_NEAR(Lb(*found.resistance.netTension), 1100 * 56.52f, 10);
  // A row of two shear plates tears out at a shear strength of 305.2 / 2 psi. The area for each shear plate is 3.461 x
  // 4.125 sq in towards the member's end, and 2.692 - 1.302 - 0.518 = 0.872 sq in below the shear plate.
  EXPECT_NEAR(Lb(*found.resistance.rowTearOut), 4624, 3);
  EXPECT_TRUE(Says(Report(group, found), "Row tear out"));
  EXPECT_FALSE(Says(Report(group, found), "Group tear out"));

  const ShearPlateSelection side = IShearPlatePar(task, room, {true, true}).SelectFasteners({});
  EXPECT_EQ(side.layout.rows, 2);
  EXPECT_TRUE(side.adequate && side.resistance.groupTearOut > task.load);
}

TEST_F(PlainShearPlates, WoodTearsOutOnlyInTheFacesThatHaveShearPlates) {
  const ShearPlateLayout layout{
      .size = 1, .total = 4, .rows = 2, .rowSpacing = 4 * Inch, .spacing = 6 * Inch, .endDistance = 5.5f * Inch};
  for (const int faces : {1, 2}) {
    const ShearPlateTask task{.settings = settings, .member = member, .load = Kn(7000), .faces = faces};
    const ShearPlateSelection found = IShearPlatePar(task, room, {.endInTension = true}).SelectFasteners(layout);
    // Four shear plates tear out at a shear strength of 152.6 / 2 psi. The area for each one is 3.461 x 5.5 sq in
    // towards the member's end, and 0.872 sq in below the shear plate.
    EXPECT_NEAR(Lb(*found.resistance.rowTearOut), faces * 6076, 10);
    // As a group, the wood resists 1100 psi in tension on the 0.421 x 1.382 sq in between the rows, and 152.6 / 2 psi
    // in shear on 7.461 x 11 sq in around the rows and 4 x 0.872 sq in below the shear plates.
    EXPECT_NEAR(Lb(*found.resistance.groupTearOut), faces * 7168, 10);
    EXPECT_EQ(found.adequate, faces == 2);
  }
}

TEST_F(PlainShearPlates, ANetSectionThatIsTooWeakFailsWithAWarning) {
  IMember weak = member;
  weak.Ft /= 100;
  for (const float pounds : {500.0f, 1000.0f}) {  // the resistance in tension is 622 lb, so only the second load fails
    const ShearPlateTask task{.settings = settings, .member = weak, .load = Kn(pounds)};
    const ShearPlateSelection found = IShearPlatePar(task, room, {.endInTension = true}).SelectFasteners({});
    JointReport report(settings);
    WriteShearPlateWarnings(report, "Side Plates", task, found);
    EXPECT_EQ(found.adequate, pounds == 500);
    EXPECT_EQ(Says(report.GetText(), "Tensile capacity at net area") ? 1000 : 500, pounds);
  }
}

// 3500 lb need an effective depth of 3500 / (2/3 x 152.6 x 5.125) = 6.71 in,
// and two shear plates at their full spacing.
TEST_F(PlainShearPlates, PerpendicularToGrainTheGroupMovesToTheRequiredDepth) {
  const ShearPlateTask task{.settings = settings, .member = member, .load = Kn(3500), .angle = RightAngle};
  const IShearPlatePerp group(task, room, {});
  const ShearPlateSelection found = group.SelectFasteners({});
  ASSERT_TRUE(found.adequate);
  EXPECT_NEAR(found.layout.spacing / Inch, 4.25f, 0.001f);
  EXPECT_NEAR(found.layout.edgeDistance / Inch, 2.75f, 0.001f);
  EXPECT_NEAR(Lb(found.resistance.capacity), 2 * 1860 * found.resistance.Cg, 0.1f);
  EXPECT_TRUE(Says(Report(group, found), "Loaded edge distance"));

  const ShearPlateSelection level = group.SelectFasteners({.rows = 2});
  EXPECT_TRUE(level.adequate);
  EXPECT_NEAR(level.shear->effectiveDepth / Inch, 6.71f, 0.01f);
  const ShearPlateSelection centred = IShearPlatePerp(task, room, {.bothEdgesLoaded = true}).SelectFasteners({});
  EXPECT_NEAR(centred.layout.edgeDistance / Inch, (12 - 4.25f) / 2, 0.001f);
}

}  // namespace
