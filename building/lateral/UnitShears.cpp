#include "building/lateral/UnitShears.h"

#include <algorithm>
#include <cmath>

std::vector<int> GetShearWalls(const BuildingDesignResults& results, const LinePlace& place) {
  const WWallArray& walls = results.structure->walls;
  std::vector<int> found = results.structure->lines.at(place.line).walls;
  std::erase_if(found,
                [&](int wall) { return walls.GetAt(wall)->level != place.level || !walls.GetAt(wall)->IsShearWall(); });
  std::stable_sort(found.begin(), found.end(),
                   [&](int a, int b) { return walls.GetAt(a)->GetStart() < walls.GetAt(b)->GetStart(); });
  return found;
}

int FindGoverningWall(const BuildingDesignResults& results, const LinePlace& place) {
  int governing = -1;
  float largest = -1;
  for (int wall : GetShearWalls(results, place)) {
    const WallDesign& design = results.walls.at(wall).designs(place.row, place.diaphragm);
    if (!design.made || design.ratio <= largest) continue;
    governing = wall;
    largest = design.ratio;
  }
  return governing;
}
