// Tests which upper shear walls count as standing on the walls below. A wall end may stand 5.5 in beside a full-height
// part of the lower wall, and a wall at most the depth of the floor, 10 in, beside the lower wall.
#include "building/lateral/Discontinuity.h"
#include "building/structure/PlanShape.h"
#include "tests/building/SmallBuilding.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {

void Open(WShearWall& wall, float start, float end) {
  const float floor = wall.GetBaseElevation();
  const WOpeningSide side(1);
  ASSERT_TRUE(wall.AddOpening({start, 0, floor + 80}, {end, 0, floor}, {side, side}));
}

// ASCE 7 table 12.3-2, irregularity 4. The door in the lower south wall reaches from 96 to 264 in.
TEST(WallEnds, AboveNoWallAreFound) {
  const RegionScope us(REGION::USA);
  struct Case {
    const char* what;
    bool expected;
    std::array<float, 2> window{};            // in the upper south wall
    float door = 1, shorter = 0, longer = 0;  // `shorter`: of the lower wall than the upper one
    WallType upper = WallType::Segmented, lower = WallType::Segmented;
  };
  const Case cases[] = {
      {"no window", false},
      {"above the lower segments", false, {90, 270}},
      {"in the middle of a lower segment", false, {300, 400}},
      {"5 in inside the door", false, {101, 259}},
      {"6 in inside the door", true, {102, 264}},
      {"at the other side", true, {96, 258}},
      {"a force-transfer wall has its forces at its ends", false, {120, 200}, 1, 0, 0, WallType::ForceTransfer},
      {"a perforated wall too", false, {120, 200}, 1, 0, 0, WallType::Perforated},
      {"above the opening of a force-transfer wall",
       true,
       {120, 200},
       1,
       0,
       0,
       WallType::Segmented,
       WallType::ForceTransfer},
      {"5 in beyond the lower wall", false, {}, 0, 5},
      {"6 in beyond the lower wall", true, {}, 0, 6},
      {"6 in beyond the lower wall, as a perforated wall", true, {}, 0, 6, 0, WallType::Perforated},
      {"a wall that doesn't resist isn't support enough", true, {}, 0, 100, 100},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.what);
    SmallBuilding house(2);
    for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 4);
    WShearWall &lower = house.GetWall(WFaceIndex::South), &upper = house.GetWall(WFaceIndex::South, 2);
    lower.type = each.lower;
    upper.type = each.upper;
    if (each.door > 0) Open(lower, 96, 264);
    if (each.window[1] > 0) Open(upper, each.window[0], each.window[1]);
    if (each.shorter > 0) {
      const float floor = lower.GetBaseElevation(), end = SmallBuilding::Length - each.shorter;
      lower.SetFromCorners({0, 0, floor}, {end, 0, floor + SmallBuilding::Height}, house.structure.points);
      if (each.longer > 0) AddWall(house.structure, {end, 0}, {SmallBuilding::Length, 0}, 1, WallType::NotShearWall);
    }
    house.Update();
    EXPECT_EQ(HasWallEndAboveNoWall(house.structure, house.settings), each.expected);
    EXPECT_FALSE(HasEndingLine(house.structure, house.settings)) << "this decides the redundancy factor";
    EXPECT_EQ(DescribeShape(house.structure, house.settings),
              each.expected ? "Irregular (in-plane discontinuity)" : "Regular");
  }
}

// ASCE 7 table 12.3-1, irregularity 4. The south wall of the upper storey, or a part of it, stands beside the lower one
// on the same shear line.
TEST(WallEnds, BesideTheWallBelowAreFound) {
  const RegionScope us(REGION::USA);
  const struct {
    float offset, from;  // `from`: start of the part of the lower wall that is offset
    bool expected;
  } cases[] = {{10, 0, false}, {10.5f, 0, true}, {24, 0, true}, {24, 240, true}, {24, 476, false}};
  for (const auto& each : cases) {
    SCOPED_TRACE(testing::Message() << each.offset << " " << each.from);
    SmallBuilding house(2);
    house.settings.levelOffsetFactor = 3;
    house.settings.lineTolerance = 30;
    WShearWall& lower = house.GetWall(WFaceIndex::South);
    const float floor = lower.GetBaseElevation();
    if (each.from > 0)
      lower.SetFromCorners({0, 0, floor}, {each.from, 0, floor + SmallBuilding::Height}, house.structure.points);
    else
      lower.type = WallType::NotShearWall;
    AddWall(house.structure, {each.from, each.offset}, {SmallBuilding::Length, each.offset});
    for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 4);
    house.Update();
    EXPECT_EQ(HasEndingLine(house.structure, house.settings), each.expected);
  }
}

}  // namespace
