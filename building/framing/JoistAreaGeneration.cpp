#include "building/framing/JoistAreaGeneration.h"

#include <algorithm>

#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

// A rectangle between two parallel walls: from the first to the last cross wall that joins them.
bool AddAreaBetweenWalls(const WFrame& wallA, const WFrame& wallB, const std::vector<const WFrame*>& crossWalls,
                         const WDiaphragm& model, WDiaphragmArray& areas) {
  const float planeA = wallA.GetPlaneCoordinate(), planeB = wallB.GetPlaneCoordinate();
  if (AreEqual(planeA, planeB)) return false;
  const float allowance = ToInternalLength(25, Metric, Scale::Millimetre);
  const float from = std::max(wallA.GetStart(), wallB.GetStart()) - allowance;
  const float to = std::min(wallA.GetEnd(), wallB.GetEnd()) + allowance;
  std::vector<float> joined;
  for (const WFrame* cross : crossWalls) {
    const float place = cross->GetPlaneCoordinate();
    const bool reaches = cross->GetStart() <= std::min(planeA, planeB) + allowance &&
                         cross->GetEnd() >= std::max(planeA, planeB) - allowance;
    if (reaches && place >= from && place <= to) joined.push_back(place);
  }
  if (joined.size() < 2) return false;
  const auto [low, high] = std::minmax_element(joined.begin(), joined.end());
  const int along = wallA.GetAlongAxis();
  WPoint corner, opposite;
  corner[along] = *low, opposite[along] = *high;
  corner[1 - along] = planeA, opposite[1 - along] = planeB;

  WDiaphragm like;
  like.CopyFrom(model);
  like.supportOrientation = wallA.GetOrientation();
  like.level = wallA.level;
  return areas.AddRectangularArea(corner, opposite, like) != nullptr;
}

}  // namespace

void GenerateAreasBetweenWalls(std::vector<const WFrame*> walls, const std::vector<const WFrame*>& crossWalls,
                               const WDiaphragm& model, WDiaphragmArray& areas) {
  std::stable_sort(walls.begin(), walls.end(),
                   [](const WFrame* a, const WFrame* b) { return a->GetPlaneCoordinate() < b->GetPlaneCoordinate(); });
  // Each wall with the nearest one beyond it that can carry the other end of the joists.
  for (size_t i = 0; i < walls.size(); ++i) {
    for (size_t j = i + 1; j < walls.size(); ++j) {
      if (AddAreaBetweenWalls(*walls[i], *walls[j], crossWalls, model, areas)) break;
    }
  }
}
