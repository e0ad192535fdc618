#include <gtest/gtest.h>

#include <cmath>
#include <set>

#include "building/structure/FramingEdits.h"
#include "building/structure/LevelSetup.h"
#include "building/structure/StoreyEdits.h"
#include "building/structure/SupportSearch.h"
#include "common/base/SetRevert.h"
#include "tests/building/loadpath/FramedHouse.h"

namespace {

class Supports : public testing::Test {
 protected:
  SupportState Of(const WMember& member) { return static_cast<SupportState>(member.results.supportState); }

  const RegionScope us_{REGION::USA};
  FramedHouse house_{2};
};

}  // namespace

TEST_F(Supports, ColumnsExtendFromTheirSupportToTheBeamAbove) {
  WMember& lower = house_.AddColumn("c1", {240, 180});
  WMember& onColumn = house_.AddColumn("c2", {240, 180}, 2);
  WMember& onBeam = house_.AddColumn("c3", {100, 180}, 2);
  house_.AddColumn("c4", {0, 180});
  house_.AddBeam("b1", {0, 180}, {240, 180});
  house_.Update();
  EXPECT_EQ(lower.GetPoint1().z, 24);  // the column begins at the foundation, below the floor at 34
  EXPECT_EQ(lower.GetPoint2().z, 130);
  for (const WMember* column : {&onColumn, &onBeam}) {
    EXPECT_EQ(column->GetPoint1().z, 130);
    EXPECT_EQ(Of(*column), SupportState::Supported);
  }
  EXPECT_EQ(onBeam.carryingMembers, std::vector<WMember*>{house_.structure.beams[0]});
}

TEST_F(Supports, ColumnsBelongToAllLevelsBetweenTheirEnds) {
  FramedHouse tall(3);
  const WStructure& structure = tall.structure;
  WMember& turned = tall.AddColumn("c1", {240, 180});
  const float top = turned.GetPoint2().z;
  turned.SetPoint1({240, 180, GetCeilingElevation(structure, 2)});  // enters the lower end of the column above its top
  tall.AddBeam("b1", {0, 180}, {480, 180}, 2);
  const WMember& tallest = tall.AddColumn("c2", {100, 100}, 3);
  for (const char* framing : {"first", "again"}) {
    SCOPED_TRACE(framing);
    tall.Update();
    EXPECT_EQ(turned.GetPoint2().z, top) << "not up to the beam of the next storey";
    EXPECT_EQ(turned.data.topLevel, 1);
    EXPECT_EQ(tallest.GetPoint1().z, GetFoundationElevation(structure));
    EXPECT_EQ(tallest.data.bottomLevel, 1);
    EXPECT_EQ(tallest.data.topLevel, 3);
  }
}

TEST_F(Supports, BeamsRestOnColumnsAndOnEarlierBeams) {
  house_.AddColumn("c1", {240, 0});
  house_.AddColumn("c2", {240, 360});
  house_.AddColumn("c3", {60, 180});
  WMember& girder = house_.AddBeam("b1", {240, 0}, {240, 360});
  WMember& joined = house_.AddBeam("b2", {20, 180}, {240, 180}, 1, 1);
  house_.Update();
  EXPECT_EQ(Of(girder), SupportState::Supported);
  EXPECT_EQ(girder.GetSpanCount(), 1);
  EXPECT_EQ(Of(joined), SupportState::Supported);
  EXPECT_EQ(joined.GetSpanCount(), 2);  // the beam has a free end of 40 in
  EXPECT_EQ(joined.GetCantilevers(), Cantilevers::First);
  EXPECT_EQ(joined.GetSupportLocation(1), 40);

  joined.beam->beamOrder = 0;  // both beams now have the same order, so neither carries the other
  house_.Update();
  EXPECT_EQ(Of(joined), SupportState::TooFew);
  ASSERT_EQ(FindUnsupportedParts(house_.structure).size(), 1u);
  EXPECT_EQ(DescribePart(house_.structure, FindUnsupportedParts(house_.structure)[0].part), "beam b1")
      << "the first from the left";
}

// Beams rest on the exterior walls, and on an interior wall of 100 in that this test adds.
TEST_F(Supports, BeamsAndColumnsRestOnWalls) {
  struct Row {
    const char* name;
    WPoint from, to;
    std::vector<float> bearings;
    Cantilevers freeEnds = Cantilevers::None;
    // `lift`: height of the beam above the walls. `rise`: height of its second end above its first.
    float lift = 0, rise = 0;
  };
  const Row rows[] = {
      {"from wall to wall, over one between them", {0, 200}, {480, 200}, {0, 240, 480}},
      {"beyond a wall", {-40, 50}, {480, 50}, {40, 520}, Cantilevers::First},
      {"between two walls in one line", {240, 250}, {240, 360}, {0, 110}},
      {"a hand's breadth on a wall", {240, 246}, {240, 360}, {0, 114}},
      {"along a part of a wall", {240, 200}, {240, 360}, {0, 50, 160}},
      {"a roof's ridge above them", {0, 100}, {480, 100}, {}, Cantilevers::None, 60},
      {"a rafter that rises from a wall in its line", {240, 150}, {240, 300}, {0}, Cantilevers::None, 0, 60},
  };
  AddWall(house_.structure, {240, 150}, {240, 250}, 1);
  for (const Row& row : rows) {
    WMember& beam = house_.AddBeam(row.name, row.from, row.to);
    beam.WLine::operator=(
        WLine(beam.GetPoint1() + WPoint(0, 0, row.lift), beam.GetPoint2() + WPoint(0, 0, row.lift + row.rise)));
  }
  WMember& onWall = house_.AddColumn("c1", {0, 300}, 2);
  house_.Update();
  for (int i = 0; i < static_cast<int>(std::size(rows)); ++i) {
    SCOPED_TRACE(rows[i].name);
    const WMember& beam = *house_.structure.beams[i];
    std::set<float> places;
    for (const WContact& contact : beam.contacts)
      if (contact.role == ContactRole::Bears) places.insert(std::round(contact.GetPositionOnMember(true)));
    EXPECT_EQ(std::vector<float>(places.begin(), places.end()), rows[i].bearings);
    EXPECT_EQ(Of(beam), rows[i].bearings.size() < 2 ? SupportState::TooFew : SupportState::Supported);
    EXPECT_EQ(beam.GetCantilevers(), rows[i].freeEnds);
  }
  EXPECT_EQ(onWall.GetPoint1().z, 130);
  EXPECT_EQ(Of(onWall), SupportState::Supported);

  WMember& column = house_.AddColumn("c2", {0, 200});  // the column stands inside the wall, below the first beam
  house_.Update();
  EXPECT_EQ(house_.structure.beams[0]->carryingMembers.front(), &column);
  EXPECT_EQ(house_.structure.beams[0]->carryingMembers.size(), 3u);
}

TEST_F(Supports, AWallNeedsSupportAlongItsWholeLength) {
  const int above = AddWall(house_.structure, {100, 100}, {300, 100}, 2);
  const FramingPart wall{FramingKind::Wall, above};
  house_.Update();
  EXPECT_EQ(GetSupportState(house_.structure, wall), SupportState::TooFew);
  AddWall(house_.structure, {100, 100}, {200, 100}, 1);
  house_.Update();
  EXPECT_EQ(GetSupportState(house_.structure, wall), SupportState::Partly);
  // Adds a floor whose joists run below the rest of the wall.
  house_.AddArea("F1", {{0, 0}, {0, 360}, {480, 360}, {480, 0}});
  house_.Update();
  EXPECT_EQ(GetSupportState(house_.structure, wall), SupportState::Supported);
}

TEST_F(Supports, FramingIsAddedAndRemovedWithLevels) {
  const StoreyDefaults storey{.height = 96, .floorDepth = 10, .shrinkageLength = 10};
  WStructure& structure = house_.structure;
  house_.AddArea("lower", {{0, 0}, {0, 360}, {480, 360}, {480, 0}});
  house_.AddArea("upper", {{0, 0}, {0, 360}, {480, 360}, {480, 0}}, 2);
  house_.AddBeam("b", {0, 180}, {480, 180}, 2);
  SetLevelCount(structure, 0, 3, storey);
  house_.Update();
  EXPECT_TRUE(std::ranges::none_of(FindUnsupportedParts(structure), [](const UnsupportedPart& open) {
    return open.part.kind == FramingKind::JoistArea;
  })) << "on the floor that has become deeper";
  SetLevelCount(structure, 0, 1, storey);
  house_.Update();
  EXPECT_EQ(structure.joistAreas.GetSize(), 1);
  EXPECT_EQ(structure.beams.GetSize(), 0);
  EXPECT_EQ(structure.joistAreas[0]->supportStatus, SupportState::Supported);
}

TEST_F(Supports, FloorsAreCopiedUpOnlyWhereAllBlocksHaveTheLevel) {
  WStructure& structure = house_.structure;
  SetLevelCount(structure, 0, 3, {.height = 96, .floorDepth = 10, .shrinkageLength = 10});
  house_.AddArea("lower", {{0, 0}, {0, 360}, {480, 360}, {480, 0}});
  ASSERT_TRUE(structure.blocks.AddNewBlock({480, 0}, {600, 120}, structure.storeys, 1, {}));
  CopyJoistAreasUp(structure, 1, 2);
  EXPECT_EQ(structure.joistAreas.GetSize(), 1);  // the joist area isn't copied up: it might reach over the low wing
  structure.RemoveBlock(1);
  structure.joistAreas[0]->loads.AddNew()->SetName("lower");
  CopyJoistAreasUp(structure, 1, 2);
  ASSERT_EQ(structure.joistAreas.GetSize(), 2);
  const WDiaphragm& upper = *structure.joistAreas[1];
  EXPECT_NE(upper.name, "lower");  // names must differ: reports identify joist areas and their joists by name
  EXPECT_EQ(upper.label, upper.name);
  EXPECT_EQ(upper.loads[0]->GetName(), upper.name);
}

// Joist areas that were copied up share corner points with each other, and with the walls on them.
// Moving one area must not move the others.
TEST(JoistAreas, AreMovedWithoutNeighboursAndWalls) {
  const RegionScope us(REGION::USA);
  SmallBuilding house(3);
  WStructure& structure = house.structure;
  const std::vector<WPoint> south{{0, 0}, {480, 0}, {480, 100}, {0, 100}},
      north{{0, 100}, {480, 100}, {480, 200}, {0, 200}};
  for (const auto& corners : {south, north}) ASSERT_FALSE(AddJoistArea(structure, 1, corners, WDiaphragm(FloorArea)));
  CopyJoistAreasUp(structure, 1, 2);
  ASSERT_EQ(structure.joistAreas.GetSize(), 4);
  const WPointArray wall = house.GetWall(WFaceIndex::South, 3).GetPoints(),
                    lower = structure.joistAreas[2]->GetPoints();

  ASSERT_FALSE(MoveJoistArea(structure, 3, {0, 50}));
  EXPECT_TRUE(structure.joistAreas[2]->GetPoints().IsEqual(lower));
  ASSERT_FALSE(ReshapeJoistArea(structure, 2, {3, 2}, {17, 18}, 5));  // the picked point is 3 in from the corner
  EXPECT_TRUE(structure.joistAreas[2]->HasCornerAt({20, 20}, 0.001f));
  ASSERT_FALSE(ReshapeJoistArea(structure, 2, {480, 50}, {-30, 0}, 1));
  ASSERT_FALSE(MoveJoistArea(structure, 2, {0, 10}));
  EXPECT_TRUE(house.GetWall(WFaceIndex::South, 3).GetPoints().IsEqual(wall));
}

TEST(JoistAreas, CannotBecomeTooNarrow) {
  const RegionScope us(REGION::USA);
  const SetRevert feet(Formats.LengthScale, Scale::Foot);
  SmallBuilding house;
  ASSERT_FALSE(AddJoistArea(house.structure, 1, {{0, 0}, {480, 0}, {480, 100}, {0, 100}}, WDiaphragm(FloorArea)));
  WStructure tried = house.structure;
  EXPECT_TRUE(ReshapeJoistArea(tried, 0, {240, 100}, {0, -90}, 1));
  EXPECT_FALSE(ReshapeJoistArea(house.structure, 0, {240, 100}, {0, -80}, 1));
}

TEST_F(Supports, NewJoistsSpanTheShorterWay) {
  house_.Update();
  ASSERT_FALSE(AddJoistArea(house_.structure, 1, {{0, 0}, {480, 0}, {480, 360}, {0, 360}}, WDiaphragm(FloorArea)));
  const WDiaphragm& area = *house_.structure.joistAreas[0];
  EXPECT_EQ(area.members[0]->GetLength(), 360);
  EXPECT_TRUE(AddJoistArea(house_.structure, 1, {{100, 100}, {200, 100}, {200, 200}, {100, 200}}, WDiaphragm()));
}
