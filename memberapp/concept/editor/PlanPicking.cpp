#include "memberapp/concept/editor/PlanPicking.h"

#include "common/geometry/Segments.h"
#include "common/units/UnitConversion.h"
#include "memberapp/concept/edit/Gridlines.h"

namespace {

bool IsInside(const std::vector<WPoint>& corners, const WPoint& point) {
  bool left = false, right = false;
  for (size_t i = 0; i < corners.size(); ++i) {
    const float side = (corners[(i + 1) % corners.size()] - corners[i]).Cross(point - corners[i]).z;
    left |= side > 0;
    right |= side < 0;
  }
  return left != right;
}

// Returns the distance from the pointer to an item; 0 inside an area.
float GetDistance(const ConceptPlan& plan, PlanItem item, const PlanPointer& pointer) {
  const std::vector<WPoint> points = plan.GetGridPoints(plan.GetPoints(item));
  if (points.size() == 1) return (points[0] - pointer.position).GetPlanLength();
  if (points.size() == 2 || item.kind == PlanItemKind::Beam)
    return GetPlanDistanceToSegment(pointer.position, points.front(), points.back(), pointer.tolerance);
  return IsInside(points, pointer.position) ? 0 : FarFromSegment;
}

}  // namespace

GRIDPOINT FindNearestGridlines(const ConceptPlan& plan, const PlanPointer& pointer) {
  return {FindGridlineNear(plan, GridAxis::NorthSouth, pointer.position.x, pointer.tolerance),
          FindGridlineNear(plan, GridAxis::EastWest, pointer.position.y, pointer.tolerance)};
}

std::optional<GRIDPOINT> SnapToGridpoint(const ConceptPlan& plan, const PlanPointer& pointer) {
  const GRIDPOINT nearest = FindNearestGridlines(plan, pointer);
  if (nearest.northSouth == NoSlot || nearest.eastWest == NoSlot) return {};
  return nearest;
}

std::optional<PlanItem> FindNearestItem(const ConceptPlan& plan, const std::vector<PlanItem>& items,
                                        const PlanPointer& pointer) {
  std::optional<PlanItem> nearest;
  float least = FarFromSegment;
  for (const PlanItem item : items) {
    const float distance = GetDistance(plan, item, pointer);
    if (distance > pointer.tolerance || distance >= least) continue;
    nearest = item;
    least = distance;
  }
  return nearest;
}

std::optional<PlanItem> FindMemberAt(const ConceptPlan& plan, PlanItemKind kind, int level,
                                     const PlanPointer& pointer) {
  std::vector<PlanItem> members;
  for (const int slot : plan.GetSlots(kind, level)) members.push_back({kind, slot});
  return FindNearestItem(plan, members, pointer);
}

LoadPick PickLoad(const ConceptPlan& plan, int level, const PlanPointer& pointer, int previous) {
  const bool onGridpoint = SnapToGridpoint(plan, pointer).has_value();
  std::vector<int> points, lines, areas;
  const auto distance = [&](int slot) { return GetDistance(plan, {PlanItemKind::Load, slot}, pointer); };
  for (const int slot : plan.GetSlots(PlanItemKind::Load, level)) {
    const int count = plan.loads[slot].pointCount;
    if ((count > 1 && onGridpoint) || distance(slot) > pointer.tolerance) continue;
    (count == 1 ? points : count == 2 ? lines : areas).push_back(slot);
  }
  LoadPick pick;
  for (const std::vector<int>* loads : {&points, &lines, &areas})
    pick.near.insert(pick.near.end(), loads->begin(), loads->end());
  if (!points.empty()) {
    pick.load = points.back();
  } else if (!lines.empty()) {
    pick.load = std::ranges::min(lines, {}, distance);
  } else if (!areas.empty()) {
    const auto next = std::ranges::upper_bound(areas, previous);
    pick.load = next == areas.end() ? areas.front() : *next;
  }
  return pick;
}

float GetSnapStep(const ConceptViewOptions& options, GridAxis axis) {
  return ToInternalLength(axis == GridAxis::NorthSouth ? options.SnapX : options.SnapY, DisplayUnitSystem,
                          IsMetric() ? Scale::Metre : Scale::Foot);
}

WPoint SnapToGrid(const ConceptViewOptions& options, const WPoint& position) {
  return {RoundToIncrement(position.x, GetSnapStep(options, GridAxis::NorthSouth)),
          RoundToIncrement(position.y, GetSnapStep(options, GridAxis::EastWest))};
}

std::vector<int> SortGridlines(const ConceptPlan& plan, GridAxis axis) {
  std::vector<int> slots = plan.gridlines.Slots([&](const GRIDLINE& line) { return line.axis == axis; });
  std::ranges::stable_sort(slots, {}, [&](int slot) { return plan.gridlines[slot].position; });
  return slots;
}

float GetLastGridPosition(const ConceptPlan& plan, GridAxis axis) {
  const std::vector<int> slots = SortGridlines(plan, axis);
  return slots.empty() ? 0 : plan.gridlines[slots.back()].position;
}
