#pragma once
// Makes, changes and deletes members and loads of a plan. Each change updates the supports of all members. A member
// that loses its supports stays in the plan, and ValidateConceptPlan reports it.
#include <string_view>

#include "memberapp/concept/ConceptPlan.h"
#include "memberapp/concept/edit/PlanEdit.h"

int FindColumnAt(const ConceptPlan& plan, GRIDPOINT point, int level);  // returns NoSlot if there is no column

PlanEdit CreateColumn(ConceptPlan& plan, GRIDPOINT point, int group, int level);
PlanEdit CreateWall(ConceptPlan& plan, GRIDPOINT from, GRIDPOINT to, int group, int level);
// Adds a beam. Columns on its line support it. If it crosses another beam, the one with the lower
// load-transfer number supports the other.
PlanEdit CreateBeam(ConceptPlan& plan, GRIDPOINT from, GRIDPOINT to, int group, int level);

// The corners of a joist area or area load while the user clicks them. They aren't part of the plan yet.
struct PlanOutline {
  std::vector<GRIDPOINT> corners;
  // True after the last corner: the fourth one, or the first one again after three.
  bool complete = false;
  // Returns false if the gridpoint is a corner already, or if the outline is complete.
  bool AddCorner(GRIDPOINT point);
};
// Adds a joist area with three or four corners, given in any order.
PlanEdit PlaceJoistArea(ConceptPlan& plan, std::span<const GRIDPOINT> corners, int group, int level);
PlanEdit SetJoistDirection(ConceptPlan& plan, int area, int direction);

struct PlanLoadValue {
  WMemberLoadType type = WMemberLoadType::Dead;
  float magnitude = 0;  // stored units: force, force per length or force per area
};
// Adds a point load at a gridpoint on a beam or a column.
PlanEdit AddPointLoad(ConceptPlan& plan, PlanLoadValue value, GRIDPOINT point, int level);
// Adds a load between two gridpoints of a beam. On a wall the load covers the whole wall.
PlanEdit AddLineLoad(ConceptPlan& plan, PlanLoadValue value, GRIDPOINT from, GRIDPOINT to, int level);
// Adds a load along a whole beam or wall.
PlanEdit AddLineLoad(ConceptPlan& plan, PlanLoadValue value, PlanItem beamOrWall);
PlanEdit AddAreaLoad(ConceptPlan& plan, PlanLoadValue value, std::span<const GRIDPOINT> corners, int level);
void SetLoadValue(ConceptPlan& plan, int load, PlanLoadValue value);
void DeleteLoadFromLevel(ConceptPlan& plan, int load, int level);  // deletes the load itself if it is on no other level

PlanEdit RenamePlanItem(ConceptPlan& plan, PlanItem item, std::string_view name);
PlanEdit SetMemberGroup(ConceptPlan& plan, PlanItem member, int group);
PlanEdit SetMembersGroup(ConceptPlan& plan, std::span<const PlanItem> members, int group);

// True if the member supports another one. Before such a member is deleted, the plan editor asks the user, or refuses
// to delete it: the preference `DeleteSupports` decides.
bool IsBeamInUse(const ConceptPlan& plan, int slot);
bool IsColumnOrWallInUse(const ConceptPlan& plan, int slot);
void DeletePlanItem(ConceptPlan& plan, PlanItem item);
void DeletePlanItems(ConceptPlan& plan, std::span<const PlanItem> items);
