#include "building/lateral/UnitShears.h"

#include <algorithm>
#include <cmath>

std::vector<int> GetShearWalls(const BuildingDesignResults& results, const LinePlace& place) {
  const WWallArray& walls = results.structure->walls;
  std::vector<int> found = results.structure->lines.at(place.line).walls;
  std::erase_if(found, [&](int wall) { return walls[wall]->level != place.level || !walls[wall]->IsShearWall(); });
  std::stable_sort(found.begin(), found.end(),
                   [&](int a, int b) { return walls[a]->GetStart() < walls[b]->GetStart(); });
  return found;
}

float GetMaxUnitShear(const BuildingDesignResults& results, const LinePlace& place, int wall) {
  float largest = 0;
  for (int each : wall >= 0 ? std::vector{wall} : GetShearWalls(results, place))
    for (const SegmentResults& segment : results.walls.at(each).segments)
      largest = std::max(largest, std::abs(segment.cases(place.row, place.diaphragm).designShear));
  return largest;
}

ShearOver GetWallShearOver(const BuildingDesignResults& results, const LinePlace& place, float from, float to) {
  ShearOver sum;
  for (int wall : GetShearWalls(results, place)) {
    for (const SegmentResults& segment : results.walls.at(wall).segments) {
      const SegmentCase& own = segment.cases(place.row, place.diaphragm);
      const float length = std::min(to, segment.end) - std::max(from, segment.start);
      if (!own.counts || length <= 0) continue;
      sum.length += length;
      // Of walls that are one piece less than the whole length counts.
      sum.force += own.designShear * length * own.length / segment.GetLength();
    }
  }
  return sum;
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
