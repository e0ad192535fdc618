#include <gtest/gtest.h>

#include "building/structure/BuildingQueries.h"
#include "building/structure/PlanShape.h"
#include "building/structure/WallHeights.h"
#include "common/settings/layout/LayoutSettings.h"
#include "common/units/RegionScope.h"
#include "tests/building/SmallBuilding.h"

namespace {

TEST(BuildingQueries, DistancesAndHeightsOfTheSmallBuilding) {
  RegionScope us(REGION::USA);
  const SmallBuilding house(2);
  const WStructure& structure = house.structure;
  EXPECT_EQ(GetFaceDistance(structure, 1, 0), 480);
  EXPECT_EQ(GetFaceDistance(structure, 1, 1), 360);
  EXPECT_FALSE(GetFaceDistances(structure, 0).vary);
  EXPECT_FLOAT_EQ(GetFaceDistances(structure, 0).weighted, 480);
  EXPECT_EQ(GetCornerPoint(structure, 1, false), WPoint(480, 360, 34));
  EXPECT_EQ(GetHeightToNextFloor(structure, 1), 106);
  EXPECT_EQ(GetHeightToNextFloor(structure, 2, FloorOf::Above), 96);
  EXPECT_EQ(GetStoreyHeight(structure, 3), 96);
  EXPECT_EQ(GetShearLineSpread(structure, 1, WLineOrientation::ConstantX), 360);
  EXPECT_TRUE(IsShearLineSpacingWithinLimit(structure));  // the shear lines are 40 ft apart
}

TEST(BuildingQueries, OverlappingFloorsAndRoofsCountOnce) {
  RegionScope us(REGION::USA);
  WStructure structure = SmallBuilding(2).structure;
  const auto add = [&](const WPoint& low, const WPoint& high, int levels) {
    WBlock* block = structure.blocks.Add(std::make_unique<WBlock>());
    block->SetUp(low, high, structure.storeys, levels, {WRoofStyle::Flat});
  };
  add({400, 100}, {600, 200}, 2);
  add({500, 50}, {550, 300}, 1);
  add({100, 100}, {200, 200}, 2);  // a block inside the house adds no area
  constexpr float house = 480 * 360, wing = 120 * 100;
  EXPECT_EQ(GetFloorArea(structure, 2), house + wing);
  EXPECT_EQ(GetFloorArea(structure, 1), house + wing + 50 * 150);
  EXPECT_FLOAT_EQ(structure.blocks.GetTotalRoofArea(), house + wing + 50 * 150);
}

// If a front has no walls, the side walls still show how deep the building is.
TEST(BuildingQueries, AnOpenFrontDoesNotReduceTheDepthOfTheBuilding) {
  RegionScope us(REGION::USA);
  for (const bool bothOpen : {false, true}) {
    SmallBuilding house;
    for (const WFaceIndex face : {WFaceIndex::South, WFaceIndex::North})
      if (bothOpen || face == WFaceIndex::South)
        house.structure.walls.DeleteAt(house.structure.walls.IndexOf(
            house.structure.walls.FindMatch([&](const WShearWall& wall) { return wall.faceIndex == face; })));
    house.Update();
    EXPECT_EQ(GetFaceDistance(house.structure, 1, 1), 360) << bothOpen;
    EXPECT_EQ(GetFaceDistance(house.structure, 1, 0), 480) << bothOpen;
  }
}

TEST(BuildingQueries, WallsFurtherApartThan40Feet) {
  RegionScope us(REGION::USA);
  SmallBuilding house;
  for (WPoint& point : house.structure.points) {
    if (point.x > 0) point.x = 481;
  }
  house.Update();
  EXPECT_FALSE(IsShearLineSpacingWithinLimit(house.structure));
}

// ASCE 7: a building is partially enclosed if the openings in one wall exceed 4
// ft2 and the openings in all other walls.
TEST(BuildingQueries, EnclosureDependsOnOpeningsInExteriorWalls) {
  RegionScope us(REGION::USA);
  struct Opening {
    WFaceIndex face;
    float width, height = 48;
  };
  const auto classify = [](std::initializer_list<Opening> openings) {
    SmallBuilding house;
    house.structure.site.wind.method = WWindMethod::AsceGeneral;
    for (const auto& [face, width, top] : openings) {
      WShearWall& wall = house.GetWall(face);
      const WPoint start = wall.GetVertex(0), end = wall.GetVertex(1);
      const float base = wall.GetBaseElevation();
      const WPoint along = end - start;
      const float length = std::hypot(along.x, along.y);
      const auto at = [&](float place, float height) {
        return WPoint(start.x + along.x * place / length, start.y + along.y * place / length, base + height);
      };
      EXPECT_TRUE(wall.AddOpening(at(24, top), at(24 + width, 0), wall.GetNewOpeningSides([](int) { return false; })));
    }
    house.Update();
    return ClassifyEnclosure(house.structure);
  };
  EXPECT_EQ(classify({}), 0);
  EXPECT_EQ(classify({{WFaceIndex::North, 9}}), 0);  // an opening of 3 ft2, less than 1 % of the wall
  EXPECT_EQ(classify({{WFaceIndex::North, 40}}), 1);
  EXPECT_EQ(classify({{WFaceIndex::North, 440, 94}}), 1);  // an opening along nearly the whole wall
  EXPECT_EQ(classify({{WFaceIndex::North, 40}, {WFaceIndex::South, 40}}), 2);
  EXPECT_EQ(ClassifyEnclosure(WStructure()), std::nullopt);
}

// ASCE 7 table 12.3-1: a reentrant corner counts if both parts of the plan that project
// beyond it are longer than 15 % of the plan.
TEST(BuildingQueries, ReentrantCornersOfThePlan) {
  const RegionScope us(REGION::USA);
  struct Wing {
    const char* what;
    WPoint low, high;
    bool expected;
  };
  for (const auto& [what, low, high, expected] :
       {Wing{"none", {0, 0}, {480, 360}, false}, Wing{"a deep wing", {0, -120}, {240, 0}, true},
        Wing{"in the middle of a side", {120, 360}, {300, 480}, true}, Wing{"a shallow one", {0, -60}, {240, 0}, false},
        Wing{"nearly as wide as the house", {0, -120}, {420, 0}, false},
        Wing{"as wide", {480, 0}, {900, 360}, false}}) {
    SmallBuilding house;
    house.structure.blocks.AddNewBlock(low, high, house.structure.storeys, 1, {WRoofStyle::Flat});
    EXPECT_EQ(HasReentrantCorner(house.structure), expected) << what;
  }
}

// ASCE 7 table 12.3-2: the upper storey is 480 in long. The lower storey is longer by a wing, which
// counts as a setback if it is long enough.
TEST(BuildingQueries, SetbacksOfUpperLevels) {
  const RegionScope us(REGION::USA);
  for (const auto& [wing, expected] : {std::pair(120, false), {160, true}}) {
    SmallBuilding house(2);
    EXPECT_FALSE(HasSetback(house.structure));
    const auto length = static_cast<float>(wing);
    house.structure.blocks.AddNewBlock({480, 0}, {480 + length, 360}, house.structure.storeys, 1, {WRoofStyle::Flat});
    EXPECT_EQ(HasSetback(house.structure), expected) << wing;
  }
}

// ASCE 7 table 12.3-1: the shear line of an upper wall ends above the ground if no wall stands below it. A wall of
// gypsum board counts only if gypsum board resists earthquakes.
TEST(BuildingQueries, ShearLinesThatEndAboveTheGround) {
  const RegionScope us(REGION::USA);
  struct Case {
    int level;
    bool ofGypsum, woodOnly, expected;
  };
  for (const Case& each :
       {Case{1, false, false, false}, {2, false, false, true}, {2, true, false, true}, {2, true, true, false}}) {
    SmallBuilding house(2);
    for (WShearWall* wall : house.structure.walls)
      wall->sides[0].sheathing.material = SheathingMaterial::StructuralSheathing;
    const int inner = AddWall(house.structure, {240, 0}, {240, 360}, each.level);
    for (SheathingSide& side : house.structure.walls[inner]->sides)
      side.sheathing.material =
          each.ofGypsum ? SheathingMaterial::GypsumWallboard : SheathingMaterial::StructuralSheathing;
    house.settings.woodOnlySeismic = each.woodOnly;
    house.Update();
    EXPECT_EQ(HasEndingLine(house.structure, house.settings), each.expected) << each.level << each.woodOnly;
  }
}

}  // namespace

TEST(WallHeights, OutsideTheLimitsOfTheCodeAreReported) {
  const RegionScope us(REGION::USA);
  SmallBuilding house(3);
  LayoutParts settings;
  EXPECT_EQ(CheckWallHeights(house.structure, settings), "");
  house.structure.storeys[2].height = 120.5f;
  EXPECT_EQ(CheckWallHeights(house.structure, settings).find("Wall height for level 3 is outside the IBC limits of "),
            0u);
  house.structure.storeys[0].height = 90;
  EXPECT_EQ(CheckWallHeights(house.structure, settings).find("Wall heights for levels 1,3 are outside"), 0u);
  settings.buildingDefaults.leastWallHeight = 84;
  settings.buildingDefaults.greatestWallHeight = 144;
  settings.design.designCode = LateralCode::SBC;  // this code has the limits that the user enters
  EXPECT_EQ(CheckWallHeights(house.structure, settings), "");
  settings.design.designCode = LateralCode::UBC;
  EXPECT_NE(CheckWallHeights(house.structure, settings), "");
}
