#include <gtest/gtest.h>

#include "building/blocks/BlockPieces.h"
#include "building/lines/LineQueries.h"
#include "building/structure/LineViews.h"
#include "common/units/RegionScope.h"
#include "tests/building/SmallBuilding.h"

namespace {

class LineQueries : public testing::Test {
 protected:
  RegionScope us{REGION::USA};
  SmallBuilding house{2};
  WStructure& structure = house.structure;

  const WShearLine& Line(const char* name) {
    return *std::find_if(structure.lines.begin(), structure.lines.end(),
                         [&](const WShearLine& line) { return line.name == name; });
  }
};

TEST_F(LineQueries, ALineExtendsToTheExteriorWallsAtItsEnds) {
  const int first = AddWall(structure, {100, 120}, {200, 120});
  const int second = AddWall(structure, {250, 120}, {300, 120});
  house.Update();
  const WShearLine& line = Line("B");
  EXPECT_EQ(GetWallExtent(line, structure.walls, 1, true).GetLength(), 200);
  EXPECT_EQ(GetShearWallSpan(line, structure.walls, 1), 150);
  const LineExtent extent = GetExtentOnLevel(line, structure.walls, 1);
  EXPECT_EQ(extent.start, 0);
  EXPECT_EQ(extent.end, 480);
  // On level 2 the line has no wall, so its extent there is that of its walls on level 1.
  EXPECT_EQ(GetExtentOnLevel(line, structure.walls, 2).GetLength(), 200);
  EXPECT_EQ(FindWallsAt(line, structure.walls, 1, 200), std::vector{first});
  EXPECT_EQ(FindWallsAt(line, structure.walls, 1, 260), std::vector{second});
  EXPECT_TRUE(FindWallsAt(line, structure.walls, 1, 220).empty());
  EXPECT_TRUE(HasUniformDesign(line, structure.walls));
  structure.walls[second]->sides[0].fastening.edgeSpacing = 3;
  EXPECT_FALSE(HasUniformDesign(line, structure.walls));
}

TEST_F(LineQueries, FindTheLinesThatResistLoadsOnAFace) {
  AddWall(structure, {240, 0}, {240, 360}, 1, WallType::NotShearWall);
  house.Update();
  const auto names = [&](bool withOthers, bool anyWall) {
    std::string found;
    for (int line :
         FindLinesOfFace(structure.lines, structure.walls, WLineOrientation::ConstantY, 1, withOthers, anyWall))
      found += structure.lines[line].name;
    return found;
  };
  EXPECT_EQ(names(false, false), "13");
  EXPECT_EQ(names(true, false), "13");
  EXPECT_EQ(names(true, true), "132");
  EXPECT_EQ(FindNearestLine(structure.lines, structure.walls, WLineOrientation::ConstantX, 300, 1), 1);
}

TEST_F(LineQueries, FindTheAreaThatAnElevationShows) {
  const ElevationBox box = GetElevationBox(structure, Line("A"), 1, 2);
  EXPECT_EQ(box.low.x, 0);
  EXPECT_EQ(box.high.x, 480);
  EXPECT_EQ(box.low.z, 24);
  EXPECT_EQ(box.high.z, 24 + 2 * (10 + 96));
  EXPECT_EQ(GetCrossingCoordinates(structure, Line("A"), 1), (std::vector<float>{0, 480}));
}

TEST_F(LineQueries, AWallAlongTwoBlocksIsDividedBetweenThem) {
  structure.blocks.AddNewBlock({480, 0}, {600, 200}, structure.storeys, 1, {});
  WShearWall& south = house.GetWall(WFaceIndex::South);
  south.SetFromCorners({0, 0, 34}, {600, 0, 130}, structure.points);
  const std::vector<BlockPiece> pieces = GetBlockPieces(south, structure.blocks);
  ASSERT_EQ(pieces.size(), 2u);
  EXPECT_EQ(pieces[0].block, 0);
  EXPECT_EQ(pieces[0].end, 480);
  EXPECT_EQ(pieces[1].block, 1);
  EXPECT_EQ(GetBlockPieces(house.GetWall(WFaceIndex::North), structure.blocks).size(), 1u);
}

}  // namespace
