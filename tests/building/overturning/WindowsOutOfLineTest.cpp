#include "tests/building/PlainHouse.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {
// Canada, with hold-downs where required. Upper windows that are a few millimetres out of line with those below hardly
// change the design: an end that is held by dead load alone adds no force to a hold-down below.
TEST(HolddownsWhereRequired, HardlyChangeIfWindowsAreSlightlyOutOfLine) {
  const Country country(REGION::Canada);
  std::vector<float> ratios;
  for (const float millimetres : {0, 1, 10}) {
    DesignedHouse house;
    house.structure = Build({.levels = 2, .roof = WRoofStyle::Flat});
    house.structure.rigidAnalysis = false;
    for (int i = 0; i < house.structure.walls.GetSize(); ++i) {
      WShearWall& wall = *house.structure.walls[i];
      Sheathe(wall, 6);
      wall.type = WallType::Segmented;
      wall.holddownArrangement = HolddownArrangement::WhereRequired;
      const float at = 140 + (wall.level == 2 ? millimetres / 25.4f : 0);
      house.AddOpening(i, at, at + 60, 24, 72);
    }
    UpdateShearLines(house.structure, house.input.settings.design);
    const float load = ToInternalForcePerLength(120, Imperial, Scale::Pound, Scale::Foot);
    for (const int level : {1, 2})
      AddFaceLoad(house.structure,
                  {.type = WLoadType::WindShear, .end = Inches(480), .atStart = load, .atEnd = load, .level = level});
    WProgress progress;
    float& largest = ratios.emplace_back();
    for (const WallResults& wall : DesignBuilding(house.structure, house.input, progress).walls)
      for (const WallDesign& each : wall.designs) largest = std::max(largest, each.ratio);
  }
  EXPECT_GT(ratios[0], 0.5f);
  for (const float ratio : ratios) EXPECT_NEAR(ratio, ratios[0], 0.01f * ratios[0]);
}
}  // namespace
