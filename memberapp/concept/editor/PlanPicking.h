#pragma once
// Finds the gridlines, members and loads under the mouse in a plan. The position of the mouse and the tolerance are
// lengths in the building, in stored units, and not pixels.
#include <optional>

#include "memberapp/concept/ConceptContent.h"

struct PlanPointer {
  WPoint position;
  float tolerance = 0;  // distance that counts as a hit at the present scale
  bool ctrl = false;
  bool inLeftMargin = false, inBottomMargin = false;  // in a margin, a click makes one gridline instead of two
};

// Returns the nearest gridline of each axis within the tolerance, or NoSlot.
GRIDPOINT FindNearestGridlines(const ConceptPlan& plan, const PlanPointer& pointer);
std::optional<GRIDPOINT> SnapToGridpoint(const ConceptPlan& plan, const PlanPointer& pointer);

// Returns the nearest item within the tolerance, or an area that contains the pointer.
std::optional<PlanItem> FindNearestItem(const ConceptPlan& plan, const std::vector<PlanItem>& items,
                                        const PlanPointer& pointer);
// Returns the nearest column, wall or beam of the level within the tolerance, or the joist area around the pointer.
std::optional<PlanItem> FindMemberAt(const ConceptPlan& plan, PlanItemKind kind, int level, const PlanPointer& pointer);

struct LoadPick {
  int load = NoSlot;
  std::vector<int> near;  // all loads under the pointer
};
// Finds the load that a click at the pointer selects. At a gridpoint only point loads are found, so that
// the user can draw other loads from there. If area loads overlap, the one after `previous` is found, so
// that repeated clicks select them in turn.
LoadPick PickLoad(const ConceptPlan& plan, int level, const PlanPointer& pointer, int previous);

float GetSnapStep(const ConceptViewOptions& options, GridAxis axis);
WPoint SnapToGrid(const ConceptViewOptions& options, const WPoint& position);
// Returns the coordinate that is the same along a whole gridline: x for NorthSouth, y for EastWest.
inline float GetCoordinate(const WPoint& point, GridAxis axis) {
  return axis == GridAxis::NorthSouth ? point.x : point.y;
}
inline constexpr GridAxis BothGridAxes[] = {GridAxis::NorthSouth, GridAxis::EastWest};
inline GridAxis GetCrossAxis(GridAxis axis) {
  return axis == GridAxis::NorthSouth ? GridAxis::EastWest : GridAxis::NorthSouth;
}
std::vector<int> SortGridlines(const ConceptPlan& plan, GridAxis axis);  // returns slots, ordered by position
float GetLastGridPosition(const ConceptPlan& plan, GridAxis axis);       // returns 0 if there are no gridlines
