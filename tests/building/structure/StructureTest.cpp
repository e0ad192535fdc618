#include <gtest/gtest.h>

#include "common/units/RegionScope.h"
#include "tests/building/SmallBuilding.h"

namespace {

std::vector<std::string> GetNames(const WStructure& structure) {
  std::vector<std::string> names;
  for (const WShearWall* wall : structure.walls) names.push_back(wall->name);
  return names;
}

TEST(ShearLines, AreNamedByDirectionAndOrder) {
  RegionScope us(REGION::USA);
  SmallBuilding house;
  ASSERT_EQ(house.structure.lines.size(), 4u);
  const std::pair<const char*, float> expected[] = {{"1", 0}, {"2", 480}, {"A", 0}, {"B", 360}};
  for (int i = 0; i < 4; ++i) {
    EXPECT_EQ(house.structure.lines[i].name, expected[i].first);
    EXPECT_EQ(house.structure.lines[i].GetConstant(), expected[i].second);
    EXPECT_EQ(house.structure.lines[i].GetLength(), i < 2 ? 360 : 480);
  }
  EXPECT_EQ(GetNames(house.structure), (std::vector<std::string>{"B-1-1", "2-1-1", "A-1-1", "1-1-1"}));
  EXPECT_EQ(MakeLineName(WLineOrientation::ConstantY, 27), "AA");
  EXPECT_EQ(MakeLineName(WLineOrientation::ConstantY, 702), "ZZ");
  EXPECT_EQ(MakeLineName(WLineOrientation::ConstantY, 703), "AAA");
}

// `walls`: interior walls along x in the small building, each given by its y. They are far from the exterior walls.
struct LineCase {
  const char* about;
  struct Wall {
    float y;
    int level = 1;
    WallType type = WallType::Segmented;
    std::optional<float> pinned = {};
  };
  std::vector<Wall> walls;
  // The expected shear lines. Each one lists the positions of its walls in `walls`.
  std::vector<std::vector<int>> lines;
};

TEST(ShearLines, NearbyWallsShareALine) {
  RegionScope us(REGION::USA);
  constexpr WallType none = WallType::NotShearWall;
  const LineCase cases[] = {
      {"each must be near to every other one", {{100}, {106}, {112}}, {{0, 1}, {2}}},
      {"from one level to the next the floor's depth counts", {{100}, {110, 2}, {121, 2}}, {{0, 1}, {2}}},
      {"what resists nothing joins the nearest line", {{100}, {104, 1, none}, {150, 1, none}}, {{0, 1}, {2}}},
      {"alone they have a line of their own", {{100, 1, none}, {103, 1, none}}, {{0, 1}}},
      {"the user put the last one on the line before it",
       {{100}, {104}, {109, 1, WallType::Segmented, 104}},
       {{0}, {1, 2}}},
      {"but a wall that resists nothing any more", {{100}, {140, 1, none, 130}, {160}}, {{0}, {1}, {2}}},
  };
  for (const LineCase& c : cases) {
    SCOPED_TRACE(c.about);
    SmallBuilding house(2);
    const int first = house.structure.walls.GetSize();
    for (const auto& wall : c.walls) {
      const int added = AddWall(house.structure, {50, wall.y}, {200, wall.y}, wall.level, wall.type);
      house.structure.walls[added]->pinnedLine = wall.pinned;
    }
    house.Update();
    std::vector<std::vector<int>> found;
    for (const WShearLine& line : house.structure.lines) {
      if (line.GetOrientation() != WLineOrientation::ConstantY || line.walls[0] < first) continue;
      std::vector<int> walls;
      for (int wall : line.walls) walls.push_back(wall - first);
      std::sort(walls.begin(), walls.end());
      found.push_back(walls);
    }
    EXPECT_EQ(found, c.lines);
  }
}

TEST(ShearLines, WallsAtTheGreatestAllowedOffsetShareALine) {
  const RegionScope us(REGION::USA);
  for (float place = 20.1f; place < 340; place += 13.7f) {
    SmallBuilding house;
    const int first = AddWall(house.structure, {50, place}, {200, place}),
              second = AddWall(house.structure, {250, place + 6}, {400, place + 6});
    house.Update();
    EXPECT_EQ(FindLineOfWall(house.structure.lines, first), FindLineOfWall(house.structure.lines, second)) << place;
  }
}

// A shear line extends from the lowest to the highest coordinate of its walls, so
// that loads on any of them lie on the line.
TEST(ShearLines, IncludeThePositionsOfAllTheirWalls) {
  const RegionScope us(REGION::USA);
  SmallBuilding house;
  const int wall = AddWall(house.structure, {50, 100}, {200, 100});
  for (const float plane : {98.0f, 103.0f})
    AddWall(house.structure, {250, plane}, {400, plane}, 1, WallType::NotShearWall);
  house.Update();
  const WShearLine& line = house.structure.lines.at(FindLineOfWall(house.structure.lines, wall));
  EXPECT_EQ(line.walls.size(), 3);
  EXPECT_EQ(line.GetConstant(), 98);
  EXPECT_EQ(line.farCoordinate, 103);
}

TEST(Structure, ACopyRefersOnlyToItsOwnObjects) {
  RegionScope us(REGION::USA);
  auto original = std::make_unique<SmallBuilding>(2);
  WStructure& structure = original->structure;
  WShearWall& wall = original->GetWall(WFaceIndex::South);
  ASSERT_TRUE(wall.AddOpening({100, 0, 120}, {136, 0, 40}, wall.GetNewOpeningSides([](int) { return false; })));
  structure.joistAreas.AddRectangularArea({0, 0, 34}, {480, 360, 34}, WDiaphragm(FloorArea));
  structure.joistAreas[0]->RebuildFraming();
  structure.beams.Add(std::make_unique<WBeam>(WPoint(0, 100, 30), WPoint(480, 100, 30)));
  structure.beams.Add(std::make_unique<WBeam>(WPoint(0, 200, 30), WPoint(480, 200, 30)));
  structure.columns.Add(std::make_unique<WColumn>(WPoint(240, 100, 0), WPoint(240, 100, 30)));
  structure.beams[0]->AttachToSupport(*structure.columns[0], {240, 100, 30}, {});
  structure.joistAreas[0]->members[1]->AttachToSupport(*structure.beams[0], {16, 100, 30}, {});
  WLoad* load = wall.loads.AddNew();
  load->SetSecondOwner(&wall);

  WStructure copy = structure;
  WStructure assigned;
  assigned = copy;
  original.reset();
  for (WStructure* each : {&copy, &assigned}) {
    const WShearWall& south = *each->walls[2];
    EXPECT_EQ(south.GetSharedPoints(), &each->points);
    EXPECT_EQ(south.openings[0].GetSharedPoints(), &each->points);
    EXPECT_EQ(south.openings[0].GetLength(), 36);
    EXPECT_EQ(south.loads[0]->GetSecondOwner(), &south);
    EXPECT_EQ(south.studModel.results.frame, &south);
    EXPECT_EQ(each->beams[0]->carryingMembers, std::vector<WMember*>{each->columns[0]});
    const WMember& joist = *each->joistAreas[0]->members[1];
    EXPECT_EQ(joist.carryingMembers, std::vector<WMember*>{each->beams[0]});
    EXPECT_EQ(joist.results.frame, each->joistAreas[0]);
    EXPECT_EQ(each->columns[0]->GetSupportedMembers(), std::vector<WMember*>{each->beams[0]});
    EXPECT_EQ(each->blocks[0]->panels[1].block, each->blocks[0]);
    EXPECT_EQ(GetNames(*each)[6], "A-1-2");
    each->walls[2]->SetTopElevation(200);  // moves the corners of adjoining walls in this copy only
  }
  copy.walls[2]->SetTopElevation(220);
  EXPECT_EQ(assigned.walls[1]->GetVertex(0).z, 200);
}

TEST(Structure, RemovedObjectsLeaveNoReference) {
  RegionScope us(REGION::USA);
  SmallBuilding house(2);
  WStructure& structure = house.structure;
  structure.blocks.AddNewBlock({480, 0}, {600, 200}, structure.storeys, 1, {});
  const int wing = AddWall(structure, {480, 200}, {600, 200});
  structure.walls[wing]->blockIndex = 1;
  for (int block : {0, 1, -1}) structure.loads.AddNew()->SetBlockIndex(block);
  house.Update();

  EXPECT_EQ(structure.RemoveWall(1), (NewPositions{0, -1, 1, 2, 3, 4, 5, 6, 7}));
  for (const WShearLine& line : structure.lines) {
    for (int wall : line.walls) EXPECT_LT(wall, structure.walls.GetSize());
  }
  EXPECT_EQ(structure.RemoveBlock(0), (NewPositions{-1, -1, -1, -1, -1, -1, -1, 0}));
  ASSERT_EQ(structure.walls.GetSize(), 1);
  EXPECT_EQ(structure.walls[0]->blockIndex, 0);
  ASSERT_EQ(structure.loads.GetSize(), 2);
  EXPECT_EQ(structure.loads[0]->GetBlockIndex(), 0);
  EXPECT_EQ(structure.loads[1]->GetBlockIndex(), -1);
}

}  // namespace
