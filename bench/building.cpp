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
  // Two wind loads of the other buildings contradict their load case, so these buildings fail by their loads alone.
  bool passes = false;
};
constexpr Case Cases[] = {{"house", 2, 2}, {"house, passes", 2, 2, true}, {"ten storeys", 10, 18}};

// Holds down the ends of all walls. Otherwise the design fails.
WHolddown MakeHolddown() {
  WHolddown product;
  product.id = 1;
  product.name = "hold-down";
  product.slippageIncluded = product.compensatesShrinkage = true;
  const float capacity = ToInternalForce(10000, Imperial, Scale::Pound);
  product.displacements.push_back({.capacity = capacity,
                                   .capacitySPF = capacity,
                                   .displacement = Inches(0.1f),
                                   .displacementAtStrength = Inches(0.14f),
                                   .note = {}});
  return product;
}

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
    if (c.passes) {
      for (const WFaceIndex face : {WFaceIndex::South, WFaceIndex::West})
        for (const WLoadType type : {WLoadType::Seismic, WLoadType::WindShear})
          AddFaceLoad(building.structure,
                      {.type = type, .face = face, .end = end, .atStart = wind, .atEnd = wind, .level = level});
      continue;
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
  if (c.passes)
    for (WShearWall* wall : building.structure.walls)
      for (WOpeningSide& end : wall->ends) end.holddown = DefaultRestraint;
  building.Update();
  return building.structure;
}

// Returns the processor time, or -1 if there is no result, or if the building should pass and fails.
double Measure(const WStructure& structure, RunExtent extent, bool passes) {
  DesignInput input;
  input.extent = extent;
  if (passes) input.defaultHolddown = MakeHolddown();
  WProgress progress;
  double best = 1e9;
  for (int run = 0; run < 3; ++run) {
    const std::clock_t start = std::clock();
    const BuildingDesignResults results = DesignBuilding(structure, input, progress);
    if (results.outcome != LateralOutcome::Done || (passes && results.designed && !results.passed)) return -1;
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
      const double forces = Measure(structure, RunExtent::Forces, c.passes),
                   design = Measure(structure, RunExtent::Design, c.passes);
      std::printf("%-6s %-13s %4d walls   forces %7.1f   design %7.1f ms\n", IsCanada() ? "Canada" : "US", c.name,
                  structure.walls.GetSize(), forces, design);
    }
  }
}
