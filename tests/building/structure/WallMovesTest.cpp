#include <gtest/gtest.h>

#include <random>

#include "building/structure/NewWalls.h"
#include "building/structure/WallMoves.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/units/RegionScope.h"
#include "tests/building/SmallBuilding.h"

namespace {

const WallMoveRules rules{6, 6};

// Returns x and y of the low end of a wall, then x and y of its high end.
std::vector<float> GetEnds(const WShearWall& wall) {
  return {wall.GetLowEnd().x, wall.GetLowEnd().y, wall.GetHighEnd().x, wall.GetHighEnd().y};
}
using Ends = std::vector<float>;

class WallMoves : public testing::Test {
 protected:
  RegionScope us{REGION::USA};
  SmallBuilding house{2};
  WStructure& structure = house.structure;
};

TEST_F(WallMoves, AdjoiningExteriorWallsFollow) {
  ASSERT_FALSE(MoveAcross(structure, 0, 400, rules));
  EXPECT_EQ(GetEnds(*structure.walls[0]), (Ends{0, 400, 480, 400}));
  EXPECT_EQ(GetEnds(*structure.walls[1]), (Ends{480, 0, 480, 400}));
  EXPECT_EQ(GetEnds(*structure.walls[3]), (Ends{0, 0, 0, 400}));
  EXPECT_EQ(GetEnds(*structure.walls[4]), (Ends{0, 360, 480, 360}));  // the wall on the upper level doesn't move
  EXPECT_EQ(structure.walls.GetSize(), 8);
  EXPECT_EQ(structure.walls[0]->GetHeight(WHeightOf::Lower), 96);

  // Moving the end of the north wall moves the east wall.
  ASSERT_FALSE(MoveEnd(structure, 0, WallEnd::End, 500, rules));
  EXPECT_EQ(GetEnds(*structure.walls[1]), (Ends{500, 0, 500, 400}));
  EXPECT_EQ(GetEnds(*structure.walls[2]), (Ends{0, 0, 500, 0}));
}

TEST_F(WallMoves, AnExtendedWallIsConnectedByNewWalls) {
  ASSERT_FALSE(MoveEnd(structure, 4, WallEnd::End, 480, rules));
  WShearWall& north = *structure.walls[0];
  WShearWall west = north, east = north;
  west.SetFromCorners({0, 360, 34}, {100, 360, 130}, structure.points);
  north.SetFromCorners({100, 360, 34}, {300, 360, 130}, structure.points);
  east.SetFromCorners({300, 360, 34}, {480, 360, 130}, structure.points);
  structure.walls.AddCopy(west);
  structure.walls.AddCopy(east);
  for (float to : {420.0f, 300.0f}) {  // moves the wall outwards, then into the building
    WStructure moved = structure;
    ASSERT_FALSE(MoveAcross(moved, 0, to, rules));
    ASSERT_EQ(moved.walls.GetSize(), 12);
    const WShearWall &low = *moved.walls[10], &high = *moved.walls[11];
    EXPECT_EQ(GetEnds(low), (Ends{100, std::min(to, 360.0f), 100, std::max(to, 360.0f)}));
    EXPECT_EQ(GetEnds(high), (Ends{300, std::min(to, 360.0f), 300, std::max(to, 360.0f)}));
    EXPECT_EQ(low.faceIndex, to > 360 ? WFaceIndex::West : WFaceIndex::East);
    EXPECT_EQ(high.faceIndex, to > 360 ? WFaceIndex::East : WFaceIndex::West);
    EXPECT_TRUE(low.IsShearWall());
  }
  WShearWall standard = north;
  standard.sides[0].fastening.edgeSpacing = 3;
  WStructure moved = structure;
  ASSERT_FALSE(MoveAcross(moved, 0, 420, {6, 6, &standard}));
  EXPECT_EQ(moved.walls[10]->sides[0].fastening.edgeSpacing, 3);
  EXPECT_NE(moved.walls[0]->sides[0].fastening.edgeSpacing, 3);
  structure.walls[0]->standardWall = 4;
  ASSERT_FALSE(MoveAcross(structure, 0, 365, rules));
  EXPECT_FALSE(structure.walls[10]->IsShearWall());  // the new wall is only 5 in long
  EXPECT_EQ(structure.walls[10]->standardWall, -1);  // a new wall belongs to no design group
  EXPECT_EQ(structure.walls[0]->standardWall, 4);
}

// Tests that the parts of a divided proprietary wall share its capacity, and that new walls get none.
// Otherwise the capacity would count twice.
TEST_F(WallMoves, NoNewWallHasTheCapacityOfAProprietaryOne) {
  WShearWall& north = *structure.walls[0];
  north.type = WallType::Proprietary;
  north.proprietary.capacity = {1000, 800};
  const auto sum = [&] {
    float all = 0;
    for (const WShearWall* wall : structure.walls) all += wall->IsProprietary() ? wall->proprietary.capacity[0] : 0;
    return all;
  };
  const int rest = SplitWall(structure, 0, north.GetStart() + north.GetLength() / 4);
  EXPECT_EQ(north.proprietary.capacity[0], 250);
  EXPECT_EQ(structure.walls[rest]->proprietary.capacity[1], 600);
  ASSERT_FALSE(MoveAcross(structure, 0, 420, rules));  // not refused; a new wall connects the divided wall's parts
  EXPECT_EQ(sum(), 1000);
  ASSERT_FALSE(MoveAcross(structure, 0, 360, rules));
  WStructure other = structure;
  EXPECT_NE(JoinWalls(structure, {0, rest}), -1);
  EXPECT_EQ(sum(), 1000);
  EXPECT_TRUE(DeleteWall(other, rest));
  EXPECT_EQ(other.walls[0]->proprietary.capacity[0], 250);
}

TEST_F(WallMoves, AdjoiningInteriorWallsFollow) {
  const int across = AddWall(structure, {200, 0}, {200, 360});
  const int beside = AddWall(structure, {200, 100}, {480, 100});
  ASSERT_FALSE(MoveAcross(structure, across, 240, rules));
  EXPECT_EQ(GetEnds(*structure.walls[across]), (Ends{240, 0, 240, 360}));
  EXPECT_EQ(GetEnds(*structure.walls[beside]), (Ends{240, 100, 480, 100}));
  EXPECT_TRUE(MoveAcross(structure, across, 480, rules));
  EXPECT_TRUE(MoveAcross(structure, across, 500, rules));
  EXPECT_TRUE(MoveAcross(structure, 2, 100, rules));  // moves the south wall onto the interior one
  EXPECT_TRUE(MoveAcross(structure, 2, 120, rules));
  ASSERT_FALSE(MoveAcross(structure, 2, 60, rules));
  EXPECT_EQ(GetEnds(*structure.walls[across]), (Ends{240, 60, 240, 360}));
  EXPECT_FALSE(CheckJoinedWalls(structure, across));
  // The start of the wall `across` may move away from the south wall, but not beyond the start of `beside`.
  EXPECT_TRUE(MoveEnd(structure, across, WallEnd::Start, 110, rules));
  ASSERT_FALSE(MoveEnd(structure, across, WallEnd::Start, 90, rules));
  EXPECT_TRUE(MoveEnd(structure, beside, WallEnd::Start, 478, rules));  // the wall would be only 2 in long
}

TEST_F(WallMoves, AMovedExteriorWallLeavesNoGap) {
  AddWall(structure, {0, 240}, {200, 240});
  // Sets the north part of the west wall back by 100 in. This part begins at the interior wall.
  WShearWall end = *structure.walls[3];
  structure.walls[3]->SetFromCorners({0, 0, 34}, {0, 240, 130}, structure.points);
  end.SetFromCorners({100, 240, 34}, {100, 360, 130}, structure.points);
  const WShearWall* const added = structure.walls.AddCopy(end);
  const int wall = structure.walls.IndexOf(added);
  EXPECT_TRUE(MoveEnd(structure, wall, WallEnd::Start, 300, rules));
  EXPECT_EQ(GetEnds(*added), (Ends{100, 240, 100, 360}));
}

TEST_F(WallMoves, AnInteriorWallCannotLeaveTheBuilding) {
  const int inside = AddWall(structure, {0, 120}, {300, 120});
  EXPECT_TRUE(MoveEnd(structure, inside, WallEnd::End, 600, rules));
  SplitWall(structure, 1, 120);  // two exterior walls now meet at the end of the interior wall's line
  EXPECT_TRUE(MoveEnd(structure, inside, WallEnd::End, 600, rules));
  EXPECT_FALSE(MoveEnd(structure, inside, WallEnd::End, 480, rules));
}

// Half of the south wall is moved inwards along an interior wall. A part of the interior wall then has the outdoors on
// one side, and becomes an exterior wall. When the moved wall comes back, this part becomes interior again.
TEST_F(WallMoves, AnInteriorWallBecomesExteriorNextToAWallMovedInwards) {
  const int inside = AddWall(structure, {200, 0}, {200, 360});
  const int south = SplitWall(structure, 2, 200);  // the east half of the south wall
  ASSERT_FALSE(MoveAcross(structure, south, 100, rules));
  const WShearWall& outer = *structure.walls[inside];
  EXPECT_EQ(GetEnds(outer), (Ends{200, 0, 200, 100}));
  EXPECT_FALSE(outer.IsInterior());
  EXPECT_EQ(outer.faceIndex, WFaceIndex::East);
  EXPECT_EQ(outer.blockIndex, 0);
  const WShearWall& rest = *structure.walls[structure.walls.GetSize() - 1];
  EXPECT_EQ(GetEnds(rest), (Ends{200, 100, 200, 360}));
  EXPECT_TRUE(rest.IsInterior());
  const int walls = structure.walls.GetSize();
  // The end of the remaining interior wall is now at a corner of the building. If
  // the end moves, the corner moves with it.
  for (const float to : {150.0f, 100.0f}) {
    ASSERT_FALSE(MoveEnd(structure, walls - 1, WallEnd::Start, to, rules));
    EXPECT_EQ(GetEnds(outer), (Ends{200, 0, 200, to}));
    EXPECT_EQ(GetEnds(*structure.walls[south]), (Ends{200, to, 480, to}));
  }
  ASSERT_FALSE(MoveAcross(structure, south, 0, rules));
  ASSERT_EQ(structure.walls.GetSize(), walls - 1);
  EXPECT_EQ(GetEnds(*structure.walls[walls - 2]), (Ends{200, 0, 200, 360}));
  EXPECT_TRUE(structure.walls[walls - 2]->IsInterior());
}

// If two walls don't meet exactly because of a rounding error, the gap between
// them doesn't grow, however far a wall moves.
TEST_F(WallMoves, RoundingErrorsDontGrow) {
  WShearWall& west = *structure.walls[3];
  west.SetPoints({{0, 0, 34}, {0.0005f, 12, 34}, {0.0005f, 12, 130}, {0, 0, 130}}, structure.points);
  structure.walls[0]->SetFromCorners({0.0005f, 12, 34}, {480, 12, 130}, structure.points);
  structure.walls[1]->SetFromCorners({480, 0, 34}, {480, 12, 130}, structure.points);
  ASSERT_FALSE(MoveAcross(structure, 0, 1200, rules));
  EXPECT_NEAR(structure.walls[0]->GetStart(), 0, 0.001f);
  EXPECT_EQ(structure.walls[0]->GetPlaneCoordinate(), 1200);
}

TEST_F(WallMoves, SkewWallsMovePerpendicularToThemselves) {
  const int skew = AddWall(structure, {100, 60}, {180, 120});
  const int beside = AddWall(structure, {180, 120}, {300, 120});
  const WPoint to(100, 80);  // moving by 20 in along y moves the wall by 16 in perpendicular to itself
  ASSERT_FALSE(MoveAcross(structure, skew, 0, rules, to));
  EXPECT_NEAR(structure.walls[skew]->GetBaseLine().GetPlanLength(), 78.667f, 0.01f);
  EXPECT_NEAR(structure.walls[beside]->GetStart(), 153.333f, 0.01f);  // the adjoining wall stays on its line
  EXPECT_EQ(structure.walls[beside]->GetOrientation(), WLineOrientation::ConstantY);
  EXPECT_FALSE(CheckJoinedWalls(structure, skew));
  ASSERT_FALSE(MoveEndToPoint(structure, skew, WallEnd::Start, {40, 40}, rules));
  EXPECT_EQ(structure.walls[skew]->GetLowEnd().x, 40);
  EXPECT_TRUE(MoveEndToPoint(structure, beside, WallEnd::Start, {40, 40}, rules));
  EXPECT_TRUE(MoveEndToPoint(structure, skew, WallEnd::Start, {600, 40}, rules));  // this point is outside the building
}

TEST_F(WallMoves, AWallAtTheEndOfABlockBelongsToTheNextBlock) {
  structure.blocks.AddNewBlock({480, 0}, {600, 200}, structure.storeys, 1, {});
  WShearWall wing = *structure.walls[2];
  wing.SetFromCorners({480, 0, 34}, {600, 0, 130}, structure.points);
  wing.blockIndex = 1;
  structure.walls.AddCopy(wing);
  structure.RemoveWall(1);  // the wing is open to the house
  ASSERT_FALSE(MoveAcross(structure, 1, 40, rules));
  const WShearWall& piece = *structure.walls[structure.walls.GetSize() - 1];
  EXPECT_EQ(GetEnds(piece), (Ends{480, 0, 480, 40}));
  EXPECT_EQ(piece.faceIndex, WFaceIndex::West);
  EXPECT_EQ(piece.blockIndex, 1);
}

TEST_F(WallMoves, OpeningsGoWithTheirWall) {
  const auto none = [](int) { return false; };
  for (int i : {0, 1}) {
    WShearWall& wall = *structure.walls[i];
    const WPoint from = i == 0 ? WPoint(100, 360, 120) : WPoint(480, 300, 120);
    const WPoint to = i == 0 ? WPoint(136, 360, 40) : WPoint(480, 336, 40);
    ASSERT_TRUE(wall.AddOpening(from, to, wall.GetNewOpeningSides(none)));
  }
  ASSERT_FALSE(MoveAcross(structure, 0, 340, rules));
  EXPECT_EQ(structure.walls[0]->openings[0].GetVertex(0).y, 340);
  EXPECT_EQ(structure.walls[1]->openings.size(), 1u);
  ASSERT_FALSE(MoveAcross(structure, 0, 320, rules));
  EXPECT_TRUE(structure.walls[1]->openings.empty());  // the moved corner has reached the opening, which is removed
}

// The west wall becomes longer in the north and shorter in the south. Loads on the
// wall stay where they are in the building.
TEST_F(WallMoves, LoadsOnALengthenedWallKeepTheirPosition) {
  const SetRevert program(RunningProgram, ProgramId::ShearWalls);
  WShearWall& west = *structure.walls[3];
  for (const auto& [start, end] : {std::pair(100.0f, 200.0f), {300.0f, 360.0f}}) {
    WLoad& load = *west.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load.SetStart(start);
    load.SetEnd(end);
  }
  ASSERT_FALSE(MoveAcross(structure, 0, 400, rules));
  ASSERT_FALSE(MoveAcross(structure, 2, 60, rules));
  EXPECT_EQ(west.loads[0]->GetStart(), 40);
  EXPECT_EQ(west.loads[0]->GetEnd(), 140);
  EXPECT_EQ(west.loads[1]->GetStart(), 240);
  EXPECT_EQ(west.loads[1]->GetEnd(), 340);
}

TEST_F(WallMoves, JoistAreasFollowTheirWall) {
  structure.joistAreas.AddRectangularArea({0, 0, 34}, {480, 40, 34}, WDiaphragm(FloorArea));
  structure.joistAreas.AddRectangularArea({0, 40, 34}, {480, 360, 34}, WDiaphragm(FloorArea));
  const std::string narrow = structure.joistAreas[0]->name;
  std::vector<std::string> removed;
  const WLine before = structure.walls[2]->GetBaseLine();
  ASSERT_FALSE(MoveAcross(structure, 2, 20, rules));
  ASSERT_FALSE(ResizeJoistAreas(structure, 2, before, removed));
  EXPECT_FLOAT_EQ(structure.joistAreas[0]->GetPlanArea(), 480 * 20);
  const WLine then = structure.walls[2]->GetBaseLine();
  ASSERT_FALSE(MoveAcross(structure, 2, 60, rules));
  ASSERT_FALSE(ResizeJoistAreas(structure, 2, then, removed));
  EXPECT_EQ(removed, std::vector{narrow});
  EXPECT_EQ(structure.joistAreas.GetSize(), 1);
}

// Half of the south wall moves outwards. The floor behind the other half keeps its size.
TEST_F(WallMoves, AFloorStaysAtTheHalfOfAWallThatDidNotMove) {
  SplitWall(structure, 2, 240);
  structure.joistAreas.AddRectangularArea({0, 0, 34}, {240, 360, 34}, WDiaphragm(FloorArea));
  structure.joistAreas.AddRectangularArea({240, 0, 34}, {480, 360, 34}, WDiaphragm(FloorArea));
  std::vector<std::string> removed;
  const WLine before = structure.walls[2]->GetBaseLine();
  ASSERT_FALSE(MoveAcross(structure, 2, -40, rules));
  ASSERT_FALSE(ResizeJoistAreas(structure, 2, before, removed));
  EXPECT_FLOAT_EQ(structure.joistAreas[0]->GetPlanArea(), 240 * 400);
  EXPECT_FLOAT_EQ(structure.joistAreas[1]->GetPlanArea(), 240 * 360);
}

// The floor area has a short north edge. When the west wall moves, this edge is cut off, and three edges are left.
TEST_F(WallMoves, JoistsKeepTheirDirectionWhenTheirAreaLosesACorner) {
  structure.joistAreas.AddRectangularArea({0, 0, 34}, {480, 360, 34}, WDiaphragm(FloorArea));
  WDiaphragm& area = *structure.joistAreas[0];
  area.SetPoints({{0, 0, 34}, {480, 0, 34}, {40, 360, 34}, {0, 360, 34}}, structure.points);
  std::vector<std::string> removed;
  for (area.referenceEdge = 0; area.GetReferenceEdge()->GetOrientation() != WLineOrientation::ConstantX;)
    ++area.referenceEdge;
  const float joists = area.GetJoistAngle(false);
  const WLine before = structure.walls[3]->GetBaseLine();
  ASSERT_FALSE(MoveAcross(structure, 3, 60, rules));
  ASSERT_FALSE(ResizeJoistAreas(structure, 3, before, removed));
  EXPECT_EQ(area.cornerCount, 3);
  EXPECT_NEAR(std::sin(area.GetJoistAngle(false) - joists), 0, 1e-5);
}

// Moves a wall until it is flush with the next one. The short wall between the two then disappears, and
// other walls take its position in the list.
TEST_F(WallMoves, AFloorFollowsAWallThatBecomesFlushWithAnother) {
  const SetRevert program(RunningProgram, ProgramId::Tolvane);
  const int upper = SplitWall(structure, 1, 120);
  ASSERT_FALSE(MoveAcross(structure, upper, 500, rules));
  structure.walls.AddCopy(*structure.walls[1]);
  structure.RemoveWall(1);
  structure.joistAreas.AddRectangularArea({0, 0, 34}, {480, 120, 34}, WDiaphragm(FloorArea));
  const int count = structure.walls.GetSize();
  std::vector<std::string> removed;
  ASSERT_EQ(MoveWithFloors(structure, count - 1, 500, rules, {}, removed), Refusal());
  EXPECT_EQ(structure.walls.GetSize(), count - 1);
  EXPECT_FLOAT_EQ(structure.joistAreas[0]->GetPlanArea(), 500 * 120);
}

// Returns everything that a refused move must leave unchanged.
std::vector<float> GetPicture(const WStructure& structure) {
  std::vector<float> picture;
  for (const WShearWall* wall : structure.walls) {
    const Ends ends = GetEnds(*wall);
    picture.insert(picture.end(), ends.begin(), ends.end());
    picture.push_back(static_cast<float>(wall->openings.size()));
    picture.push_back(static_cast<float>(wall->type));
  }
  picture.push_back(static_cast<float>(structure.points.size()));
  return picture;
}

TEST_F(WallMoves, RandomMovesKeepTheWallsConnected) {
  for (unsigned seed = 0; seed < 20; ++seed) {
    SCOPED_TRACE(seed);
    std::mt19937 random(seed);
    const auto draw = [&](int count) { return static_cast<int>(random() % static_cast<unsigned>(count)); };
    SmallBuilding drawn(2);
    WStructure& building = drawn.structure;
    AddWall(building, {200, 0}, {200, 360});
    AddWall(building, {200, 120}, {480, 120});
    AddWall(building, {0, 240}, {200, 240}, 1, WallType::NotShearWall);
    int done = 0;
    for (int step = 0; step < 200; ++step) {
      const int wall = draw(building.walls.GetSize());
      const float to = 12.0f * static_cast<float>(draw(50) - 5);
      const bool across = draw(2) == 0;
      const WallEnd end = draw(2) == 0 ? WallEnd::Start : WallEnd::End;
      const auto before = GetPicture(building);
      const bool possible =
          across ? !CanMoveAcross(building, wall, to, rules) : !CanMoveEnd(building, wall, end, to, rules);
      ASSERT_EQ(GetPicture(building), before);
      const Refusal reason = across ? MoveAcross(building, wall, to, rules) : MoveEnd(building, wall, end, to, rules);
      ASSERT_EQ(!reason, possible);
      if (reason) {
        ASSERT_EQ(GetPicture(building), before) << *reason;
        continue;
      }
      ++done;
      drawn.Update();
      std::vector<int> seen(building.walls.GetSize());
      for (const WShearLine& line : building.lines) {
        for (int i : line.walls) ++seen.at(i);
      }
      for (int i = 0; i < building.walls.GetSize(); ++i)  // each wall is on one shear line
        ASSERT_EQ(seen[i], 1) << i << testing::PrintToString(GetEnds(*building.walls[i])) << " after moving wall "
                              << wall << " to " << to;
      for (int i = 0; i < building.walls.GetSize(); ++i) {
        const Refusal fault = CheckJoinedWalls(building, i);
        ASSERT_FALSE(fault) << step << ": " << *fault;
      }
    }
    EXPECT_GT(done, 20);
  }
}

}  // namespace
