// What a design chose becomes what was entered.
#include <gtest/gtest.h>

#include "building/lateral/results/BuildingDesignResults.h"
#include "common/units/RegionScope.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/document/LayoutResults.h"
#include "layoutapp/editor/TakeDesigns.h"
#include "tests/building/SmallBuilding.h"

// A wall around whose openings forces are to pass may get them later.
TEST(TakenDesigns, LeaveAWallOfItsType) {
  const RegionScope us(REGION::USA);
  SmallBuilding house;
  const int south = static_cast<int>(WFaceIndex::South);
  LayoutContent content;
  content.structure = house.structure;
  content.structure.walls[south]->type = WallType::ForceTransfer;
  auto design = std::make_shared<BuildingDesignResults>();
  design->walls.resize(4);
  design->lines.resize(house.structure.lines.size());
  design->structure = std::make_shared<const WStructure>(house.structure);
  for (WallDesign& made : design->walls[south].designs) {
    made.made = true;
    made.construction = GetConstruction(*content.structure.walls[south]);
    made.construction.type = WallType::Segmented;
    made.construction.studSpacing = 12;
  }
  LayoutResults results;
  results.design = design;
  EXPECT_FALSE(TakeDesigns(content, results));
  EXPECT_EQ(content.structure.walls[south]->type, WallType::ForceTransfer);
  EXPECT_EQ(content.structure.walls[south]->spacing, 12);
}

TEST(TakenDesigns, CladdingOfWallsThatTakeNoShear) {
  const RegionScope us(REGION::USA);
  SmallBuilding house;
  WShearWall& south = house.GetWall(WFaceIndex::South);
  south.type = WallType::NotShearWall;
  south.sides = {SheathingSide(0, 0, true), SheathingSide(0, 1, true)};
  LayoutContent content;
  content.structure = house.structure;

  auto design = std::make_shared<BuildingDesignResults>();
  design->structure = std::make_shared<const WStructure>(house.structure);
  design->walls.resize(4);
  WallDesign& cladding = design->walls[static_cast<int>(WFaceIndex::South)].cladding;
  cladding.made = true;
  cladding.construction = GetConstruction(south);
  cladding.construction.sides[0].sheathing.thickness = 0.5f;
  cladding.construction.sides[0].fastening.edgeSpacing = 4;
  LayoutResults results;
  results.design = design;
  EXPECT_FALSE(TakeDesigns(content, results));
  const WShearWall& taken = *content.structure.walls[static_cast<int>(WFaceIndex::South)];
  EXPECT_EQ(taken.type, WallType::NotShearWall);
  EXPECT_EQ(taken.sides, cladding.construction.sides);
}
