// Tests that values chosen by a design replace those that were entered.
#include <gtest/gtest.h>

#include "building/lateral/results/BuildingDesignResults.h"
#include "common/units/RegionScope.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/document/LayoutResults.h"
#include "layoutapp/editor/TakeDesigns.h"
#include "tests/building/capacity/DesignedHouse.h"
#include "tests/layoutapp/report/ReportHouse.h"

// A force-transfer wall without openings keeps its type, since it may get openings later.
TEST(TakenDesigns, KeepTheTypeOfAWall) {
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

TEST(TakenDesigns, ContainTheCladdingOfWallsWithoutShear) {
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

// If walls are entered as they were designed, with nothing left to choose, they have the same strength.
TEST(TakenDesigns, HaveTheSameStrengthWhenEntered) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    ReportHouse house(DrawPlainHouse());
    house.SetWallTypes(WallType::Segmented);
    house.SetHolddown(MakeElasticHolddown());
    for (WShearWall* wall : house.content.structure.walls) {
      wall->sides[0].sheathing.thickness = wall->sides[0].fastening.edgeSpacing = 0;
      wall->sides[0].fastening.size = 0;
    }
    house.GenerateWind();
    house.Design();
    const std::shared_ptr<const BuildingDesignResults> designed = house.results.design;
    ASSERT_FALSE(TakeDesigns(house.content, house.results));
    house.Design();
    for (size_t wall = 0; wall < designed->walls.size(); ++wall) {
      const WallDesign &before = designed->walls[wall].designs(DesignRow::WindSide1, WDiaphragmMode::Flexible),
                       &now = house.results.design->walls[wall].designs(DesignRow::WindSide1, WDiaphragmMode::Flexible);
      EXPECT_GT(house.content.structure.walls[static_cast<int>(wall)]->sides[0].fastening.edgeSpacing, 0);
      EXPECT_EQ(before.shear, CheckStatus::Passed);
      EXPECT_EQ(now.shear, before.shear);
      EXPECT_NEAR(now.capacity, before.capacity, 1e-4f * before.capacity);
    }
  }
}
