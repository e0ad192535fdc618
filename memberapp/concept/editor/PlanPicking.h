#pragma once
// What lies under the mouse in a plan. Stored lengths.
#include <optional>

#include "memberapp/concept/ConceptContent.h"

struct PlanPointer {
  WPoint position;
  float tolerance = 0;  // the pick tolerance at the present scale
  bool ctrl = false;
  bool inLeftMargin = false, inBottomMargin = false;  // where a click makes one gridline, not two
};

// Each half is NoSlot where no gridline of that axis lies within the tolerance.
GRIDPOINT FindNearestGridlines(const ConceptPlan& plan, const PlanPointer& pointer);
std::optional<GRIDPOINT> SnapToGridpoint(const ConceptPlan& plan, const PlanPointer& pointer);

// Within the tolerance; an area when it lies around the pointer.
std::optional<PlanItem> FindNearestItem(const ConceptPlan& plan, const std::vector<PlanItem>& items,
                                        const PlanPointer& pointer);
// The nearest column, wall or beam of the level within the tolerance, or the joist area around the pointer.
std::optional<PlanItem> FindMemberAt(const ConceptPlan& plan, PlanItemKind kind, int level, const PlanPointer& pointer);

struct LoadPick {
  int load = NoSlot;
  std::vector<int> near;  // all that the pointer touches
};
// On a gridpoint only point loads count, so that other loads can begin there. Overlapping area loads take turns after
// `previous`.
LoadPick PickLoad(const ConceptPlan& plan, int level, const PlanPointer& pointer, int previous);

float GetSnapStep(const ConceptViewOptions& options, GridAxis axis);
WPoint SnapToGrid(const ConceptViewOptions& options, const WPoint& position);
inline float GetCoordinate(const WPoint& point, GridAxis axis) {  // that a gridline of the axis fixes
  return axis == GridAxis::NorthSouth ? point.x : point.y;
}
inline constexpr GridAxis BothGridAxes[] = {GridAxis::NorthSouth, GridAxis::EastWest};
inline GridAxis GetCrossAxis(GridAxis axis) {
  return axis == GridAxis::NorthSouth ? GridAxis::EastWest : GridAxis::NorthSouth;
}
std::vector<int> SortGridlines(const ConceptPlan& plan, GridAxis axis);  // slots, by position
float GetLastGridPosition(const ConceptPlan& plan, GridAxis axis);       // 0 without gridlines
