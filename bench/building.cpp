// Measures the processor time in ms for the forces and for the design of buildings with many walls.
#include <cstdio>
#include <ctime>

#include "building/design/DesignBuilding.h"
#include "common/materials/WLMaterialData.h"
#include "common/units/Lengths.h"
#include "common/units/RegionScope.h"
#include "tests/building/SmallBuilding.h"
#include "tests/building/forces/Loads.h"

namespace {

struct Case {
  const char* name;
  int levels, walls;  // `walls`: interior walls in each direction on each level
};
constexpr Case Cases[] = {{"house", 2, 2}, {"ten storeys", 10, 18}};

WStructure MakeBuilding(const Case& c) {
  SmallBuilding building(c.levels, Inches(1));
  const auto add = [&](float x1, float y1, float x2, float y2, int level) {
    AddWall(building.structure, {Inches(x1), Inches(y1)}, {Inches(x2), Inches(y2)}, level);
  };
  const auto perFoot = [](float pounds) {
    return ToInternalForcePerLength(pounds, Imperial, Scale::Pound, Scale::Foot);
  };
  const float end = Inches(360), quake = perFoot(120), wind = perFoot(60);
  for (int level = 1; level <= c.levels; ++level) {
    for (int i = 0; i < c.walls; ++i) {
      const float x = 20 + 432.0f / c.walls * i, y = 15 + 324.0f / c.walls * i;
      add(x, 20, x, 160, level);
      add(20, y, 200, y, level);
    }
    for (WFaceIndex face : {WFaceIndex::South, WFaceIndex::West}) {
      AddFaceLoad(building.structure, {.face = face, .end = end, .atStart = quake, .atEnd = quake, .level = level});
      for (WLateralCase slot : {WLateralCase::WindSide1, WLateralCase::WindSide0, WLateralCase::FromSouthEast,
                                WLateralCase::FromNorthWest, WLateralCase::Minimum, WLateralCase::Partial})
        for (WWindSide side : {WWindSide::Side0, WWindSide::Side1})
          AddFaceLoad(building.structure, {.type = WLoadType::WindShear,
                                           .face = face,
                                           .end = end,
                                           .atStart = wind,
                                           .atEnd = wind,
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
  double best = 1e9;
  for (int run = 0; run < 3; ++run) {
    const std::clock_t start = std::clock();
    if (DesignBuilding(structure, input, progress).outcome != LateralOutcome::Done) return -1;
    best = std::min(best, 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC);
  }
  return best;
}

}  // namespace

int main() {
  for (const REGION country : {REGION::USA, REGION::Canada}) {
    RegionScope region(country);
    GetMaterialData().Clear();
    if (!GetMaterialData().LoadInstalled()) return 1;
    for (const Case& c : Cases) {
      const WStructure structure = MakeBuilding(c);
      const double forces = Measure(structure, RunExtent::Forces), design = Measure(structure, RunExtent::Design);
      std::printf("%-6s %-12s %4d walls   forces %7.1f   design %7.1f ms\n", IsCanada() ? "Canada" : "US", c.name,
                  structure.walls.GetSize(), forces, design);
    }
  }
}
