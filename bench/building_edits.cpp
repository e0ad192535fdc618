// Measures an edit of a building with 400 walls, without its views: the copy
// for undo, the edit itself, and all updates.
#include <chrono>
#include <cstdio>

#include "building/structure/SupportSearch.h"
#include "building/structure/WallMoves.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/units/RegionScope.h"
#include "tests/building/SmallBuilding.h"

namespace {

template <class Work>
void Measure(const char* name, int rounds, Work work) {
  const auto start = std::chrono::steady_clock::now();
  for (int i = 0; i < rounds; ++i) work(i);
  const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
  printf("%-28s %7.3f ms\n", name, time.count() / rounds);
}

}  // namespace

int main() {
  RegionScope us(REGION::USA);
  constexpr int Levels = 4, Rows = 24;
  SmallBuilding house(Levels);
  WStructure& structure = house.structure;
  for (int level = 1; level <= Levels; ++level) {
    for (int i = 1; i <= Rows; ++i) {
      const float y = 14.0f * static_cast<float>(i);
      for (float x : {0.0f, 120.0f, 240.0f, 360.0f}) AddWall(structure, {x, y}, {x + 100, y}, level);
    }
  }
  const auto noBolts = [](int) { return false; };
  for (WShearWall* wall : structure.walls) {
    const WPoint from = wall->GetLowEnd(), along = wall->GetBaseDirection().GetUnitVector();
    (void)wall->AddOpening(from + along * 20 + WPoint(0, 0, 80), from + along * 56, wall->GetNewOpeningSides(noBolts));
  }
  Measure("shear lines", 20, [&](int) { house.Update(); });
  printf("%d walls on %zu lines\n", structure.walls.GetSize(), structure.lines.size());
  Measure("copy", 20, [&](int) { const WStructure copy = structure; });
  const int wall = structure.walls.GetSize() - 1;
  const float plane = structure.walls[wall]->GetPlaneCoordinate();
  Measure("move a wall", 20, [&](int i) {
    (void)MoveAcross(structure, wall, plane + (i % 2 == 0 ? 4.0f : 0.0f), {6, 6});
  });
  Measure("whether it could be moved", 100, [&](int) { (void)CanMoveAcross(structure, wall, plane + 5, {6, 6}); });

  const SetRevert framed(RunningProgram, ProgramId::ShearWalls);
  for (int level = 1; level <= Levels; ++level) {
    WDiaphragm floor(FloorArea);
    floor.level = level;
    for (float y : {0.0f, 180.0f}) {
      const float top = structure.storeys[level].elevation;
      floor.SetPoints({{0, y, top}, {480, y, top}, {480, y + 180, top}, {0, y + 180, top}});
      structure.joistAreas.AddCopy(floor);
    }
  }
  for (int level = 1; level <= Levels; ++level) {  // creates 300 beams and columns
    const float floor = structure.GetStorey(level).elevation, top = GetCeilingElevation(structure, level);
    for (int i = 0; i < 25; ++i) {
      const float x = 9 + 18.5f * static_cast<float>(i);
      structure.beams.Add(std::make_unique<WBeam>(WPoint(x, 0, top), WPoint(x, 360, top)))->data.level = level;
      for (const float y : {5.0f, 200.0f})
        structure.columns.Add(std::make_unique<WColumn>(WPoint(x, y, floor), WPoint(x, y, top)))->data.level = level;
    }
  }
  house.Update();
  int members = structure.beams.GetSize() + structure.columns.GetSize();
  for (const WShearWall* each : structure.walls) members += each->members.GetSize();
  for (const WDiaphragm* area : structure.joistAreas) members += area->members.GetSize();
  printf("%d members, with studs, plates and joists\n", members);
  Measure("framing", 5, [&](int) { UpdateFraming(structure); });
  Measure("all that follows an edit", 5, [&](int) { house.Update(); });
  Measure("copy with framing", 5, [&](int) { const WStructure copy = structure; });
  Measure("copy for undo", 5, [&](int) {
    const FramingAside aside(structure);
    const WStructure copy = structure;
  });
}
