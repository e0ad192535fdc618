#include "tests/building/PlainHouse.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {
// Tests a Canadian house that has hold-downs only where they are required. Its upper windows are a few millimetres
// out of line with the lower ones. This must hardly change the design: where dead load alone holds an upper segment
// down, no force is added to a hold-down below.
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
