// Milliseconds for the forces and for the design of buildings with many walls.
#include <chrono>
#include <cstdio>

#include "building/design/DesignBuilding.h"
#include "common/materials/WLMaterialData.h"
#include "common/units/RegionScope.h"
#include "tests/building/SmallBuilding.h"
#include "tests/building/forces/Loads.h"

namespace {

struct Case {
  const char* name;
  int levels, walls;  // inside, in either direction and on each level
};
constexpr Case Cases[] = {{"house", 2, 2}, {"ten storeys", 10, 18}};

WStructure MakeBuilding(const Case& c) {
  SmallBuilding building(c.levels);
  for (int level = 1; level <= c.levels; ++level) {
    for (int i = 0; i < c.walls; ++i) {
      const float x = 20 + 432.0f / c.walls * i, y = 15 + 324.0f / c.walls * i;
      AddWall(building.structure, {x, 20}, {x, 160}, level);
      AddWall(building.structure, {20, y}, {200, y}, level);
    }
    for (WFaceIndex face : {WFaceIndex::South, WFaceIndex::West}) {
      AddFaceLoad(building.structure, {.face = face, .end = 360, .atStart = 10, .atEnd = 10, .level = level});
      for (WLateralCase slot : {WLateralCase::WindSide1, WLateralCase::WindSide0, WLateralCase::FromSouthEast,
                                WLateralCase::FromNorthWest, WLateralCase::Minimum, WLateralCase::Partial})
        for (WWindSide side : {WWindSide::Side0, WWindSide::Side1})
          AddFaceLoad(building.structure, {.type = WLoadType::WindShear,
                                           .face = face,
                                           .end = 360,
                                           .atStart = 5,
                                           .atEnd = 5,
                                           .level = level,
                                           .side = side,
                                           .slot = slot});
    }
  }
  building.Update();
  return building.structure;
}

double Measure(const WStructure& structure, RunExtent extent) {
  DesignInput input;
  input.extent = extent;
  WProgress progress;
  std::chrono::duration<double, std::milli> best(1e9);
  for (int run = 0; run < 3; ++run) {
    const auto start = std::chrono::steady_clock::now();
    if (DesignBuilding(structure, input, progress).outcome != LateralOutcome::Done) return -1;
    best = std::min<decltype(best)>(best, std::chrono::steady_clock::now() - start);
  }
  return best.count();
}

}  // namespace

int main() {
  RegionScope region(REGION::USA);
  if (!GetMaterialData().LoadInstalled()) return 1;
  for (const Case& c : Cases) {
    const WStructure structure = MakeBuilding(c);
    const double forces = Measure(structure, RunExtent::Forces), design = Measure(structure, RunExtent::Design);
    std::printf("%-12s %4d walls   forces %7.1f   design %7.1f ms\n", c.name, structure.walls.GetSize(), forces,
                design);
  }
}
