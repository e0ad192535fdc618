#pragma once
// Gridlines and gridpoints: names, making, moving, deleting, elevations.
#include <map>
#include <optional>
#include <string_view>

#include "memberapp/concept/ConceptPlan.h"
#include "memberapp/concept/edit/PlanEdit.h"

std::string GetGridlineName(const GRIDLINE& line);                           // "A", "AA", "12"
std::string GetGridpointName(const ConceptPlan& plan, GRIDPOINT point);      // "B.2"
std::optional<int> ParseGridlineName(std::string_view name, GridAxis axis);  // its number
int NextFreeGridlineNumber(const ConceptPlan& plan, GridAxis axis);          // NoSlot when all are taken
int FindGridlineByName(const ConceptPlan& plan, std::string_view name, GridAxis axis);
int FindGridlineNear(const ConceptPlan& plan, GridAxis axis, float position, float within);  // the nearest, or NoSlot
// "B.2, C.3". Nothing where a gridpoint is unknown or comes twice: ConceptText::GridpointsInvalid says so.
std::optional<std::vector<GRIDPOINT>> ParseGridpointList(const ConceptPlan& plan, std::string_view text, int minimum,
                                                         int maximum);

// `leastDistance`: to the other gridlines of the axis.
PlanEdit AddGridline(ConceptPlan& plan, GridAxis axis, float position, float leastDistance);
PlanEdit RenameGridline(ConceptPlan& plan, int slot, std::string_view name);
// To new positions, by slot; `leastDistance` by GridAxis. Several in use move only when all move.
PlanEdit MoveGridlines(ConceptPlan& plan, const std::map<int, float>& positions, std::array<float, 2> leastDistance);
bool IsGridlineInUse(const ConceptPlan& plan, int slot);
PlanEdit DeleteGridline(ConceptPlan& plan, int slot);  // with the elevations of its gridpoints; refused while in use

// `elevation` above ground. That of the level takes the offset away.
PlanEdit SetGridpointElevation(ConceptPlan& plan, GRIDPOINT point, int level, float elevation);
