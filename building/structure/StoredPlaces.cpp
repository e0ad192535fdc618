#include "building/structure/StoredPlaces.h"

#include <algorithm>
#include <cmath>

#include "building/structure/WStructure.h"
#include "common/geometry/PlanSegments.h"

namespace {

using enum WQuadCorner;

bool IsUprightRectangle(const WQuadrilateral& plane) {
  if (plane.GetVertexCount() != 4) return false;
  const WPoint &lowTop = *plane.GetCorner(LowTop), &highTop = *plane.GetCorner(HighTop);
  const WPoint &low = *plane.GetCorner(LowBottom), &high = *plane.GetCorner(HighBottom);
  const float near = GetPlanTolerance();
  const auto isAbove = [&](const WPoint& top, const WPoint& bottom) {
    return PlanDistance(top, bottom) <= near && top.z > bottom.z;
  };
  return isAbove(lowTop, low) && isAbove(highTop, high) && std::fabs(lowTop.z - highTop.z) <= near &&
         std::fabs(low.z - high.z) <= near && PlanDistance(low, high) > GetPlanResolution();
}

bool IsInWall(const WOpening& opening, const WShearWall& wall) {
  const PlanAxis axis(wall.GetLowEnd(), wall.GetHighEnd());
  const float near = GetPlanTolerance();
  const auto isOnLine = [&](const WPoint& end) {
    return std::fabs(axis.Across(end)) <= near && axis.Along(end) >= -near && axis.Along(end) <= axis.length + near;
  };
  const float bottom = opening.GetBottomOffset(wall), top = bottom + opening.GetHeight(WHeightOf::Higher);
  return isOnLine(opening.GetLowEnd()) && isOnLine(opening.GetHighEnd()) && bottom >= -near &&
         top <= wall.GetHeight(WHeightOf::Higher) + near;
}

bool IsAsHighAsStorey(const WShearWall& wall, const WStructure& structure) {
  if (wall.level < 1 || wall.level > structure.GetLevelCount()) return true;
  const WStorey& storey = structure.GetStorey(wall.level);
  const float near = GetPlanTolerance();
  return std::fabs(wall.GetBaseElevation() - storey.elevation) <= near &&
         std::fabs(wall.GetHeight(WHeightOf::Lower) - storey.height) <= near;
}

}  // namespace

const char* FindStrayPlace(const WStructure& structure) {
  for (const WShearWall* wall : structure.walls) {
    if (!IsUprightRectangle(*wall)) return "The file is damaged: a wall is not a vertical rectangle.";
    if (!IsAsHighAsStorey(*wall, structure)) return "The file is damaged: a wall is not as high as its storey.";
    const bool areInWall = std::ranges::all_of(wall->openings, [&](const WOpening& opening) {
      return IsUprightRectangle(opening) && IsInWall(opening, *wall);
    });
    if (!areInWall) return "The file is damaged: an opening is not a vertical rectangle in its wall.";
  }
  return nullptr;
}
