#include "memberapp/concept/PlanGeometry.h"

bool CheckPolygonCorners(const ConceptPlan& plan, std::span<GRIDPOINT> corners) {
  if (corners.size() < 3 || corners.size() > 4) return false;
  if (IsConvex(plan.GetGridPoints(corners))) return true;
  if (corners.size() == 3) return false;
  for (size_t first : {2, 1}) {
    std::swap(corners[first], corners[first + 1]);
    if (IsConvex(plan.GetGridPoints(corners))) return true;
    std::swap(corners[first], corners[first + 1]);
  }
  return false;
}
