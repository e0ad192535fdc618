#pragma once
// Names, makes, moves and deletes gridlines, and sets the elevations of gridpoints.
#include <map>
#include <optional>
#include <string_view>

#include "memberapp/concept/ConceptPlan.h"
#include "memberapp/concept/edit/PlanEdit.h"

std::string GetGridlineName(const GRIDLINE& line);                       // for example A, AA or 12
std::string GetGridpointName(const ConceptPlan& plan, GRIDPOINT point);  // for example B.2
// Returns the number of the gridline; nothing if the name is invalid.
std::optional<int> ParseGridlineName(std::string_view name, GridAxis axis);
int NextFreeGridlineNumber(const ConceptPlan& plan, GridAxis axis);  // returns NoSlot when all are taken
int FindGridlineByName(const ConceptPlan& plan, std::string_view name, GridAxis axis);
// Returns the nearest gridline of this axis at a distance below `within`, or NoSlot.
int FindGridlineNear(const ConceptPlan& plan, GridAxis axis, float position, float within);
// Reads a list such as B.2, C.3. Returns nothing if a gridpoint is unknown or listed twice; the message
// for that is ConceptText::GridpointsInvalid.
std::optional<std::vector<GRIDPOINT>> ParseGridpointList(const ConceptPlan& plan, std::string_view text, int minimum,
                                                         int maximum);

// Adds a gridline, unless another one of its axis is closer than `leastDistance`.
PlanEdit AddGridline(ConceptPlan& plan, GridAxis axis, float position, float leastDistance);
PlanEdit RenameGridline(ConceptPlan& plan, int slot, std::string_view name);
// Moves gridlines. `positions`: the new position of each gridline, by its slot in the plan. Several gridlines may
// only move together if none of them has members or loads, or if the whole grid moves. `leastDistance`: the least
// distance between two gridlines, by GridAxis.
PlanEdit MoveGridlines(ConceptPlan& plan, const std::map<int, float>& positions, std::array<float, 2> leastDistance);
bool IsGridlineInUse(const ConceptPlan& plan, int slot);
// Deletes a gridline and the elevations of its gridpoints. Refused while the gridline is in use.
PlanEdit DeleteGridline(ConceptPlan& plan, int slot);

// Sets the elevation of a gridpoint above ground. If it equals that of the level, the gridpoint has no offset any more.
PlanEdit SetGridpointElevation(ConceptPlan& plan, GRIDPOINT point, int level, float elevation);
