#pragma once
// Making, changing and deleting the members and loads of a plan. After each change every member knows what carries it
// now; one that has lost its supports stays, and ValidateConceptPlan names it.
#include <string_view>

#include "memberapp/concept/ConceptPlan.h"
#include "memberapp/concept/edit/PlanEdit.h"

int FindColumnAt(const ConceptPlan& plan, GRIDPOINT point, int level);  // or NoSlot

PlanEdit CreateColumn(ConceptPlan& plan, GRIDPOINT point, int group, int level);
PlanEdit CreateWall(ConceptPlan& plan, GRIDPOINT from, GRIDPOINT to, int group, int level);
// It rests on the columns in its line and on the crossing beams of a lower load-transfer number.
PlanEdit CreateBeam(ConceptPlan& plan, GRIDPOINT from, GRIDPOINT to, int group, int level);

// The corners of a joist area or an area load while they are being clicked; no part of the plan.
struct PlanOutline {
  std::vector<GRIDPOINT> corners;
  bool complete = false;            // four corners, or three and the first again
  bool AddCorner(GRIDPOINT point);  // false: it is a corner already, or the outline is complete
};
// Three or four corners in any order.
PlanEdit PlaceJoistArea(ConceptPlan& plan, std::span<const GRIDPOINT> corners, int group, int level);
PlanEdit SetJoistDirection(ConceptPlan& plan, int area, int direction);

struct PlanLoadValue {
  WMemberLoadType type = WMemberLoadType::Dead;
  float magnitude = 0;  // stored units: force, force per length or force per area
};
PlanEdit AddPointLoad(ConceptPlan& plan, PlanLoadValue value, GRIDPOINT point, int level);  // on a beam or a column
// Between two gridpoints of a beam; on a wall it takes the whole wall.
PlanEdit AddLineLoad(ConceptPlan& plan, PlanLoadValue value, GRIDPOINT from, GRIDPOINT to, int level);
PlanEdit AddLineLoad(ConceptPlan& plan, PlanLoadValue value, PlanItem beamOrWall);  // from end to end
PlanEdit AddAreaLoad(ConceptPlan& plan, PlanLoadValue value, std::span<const GRIDPOINT> corners, int level);
void SetLoadValue(ConceptPlan& plan, int load, PlanLoadValue value);
void DeleteLoadFromLevel(ConceptPlan& plan, int load, int level);  // the record goes with its last level

PlanEdit RenamePlanItem(ConceptPlan& plan, PlanItem item, std::string_view name);
PlanEdit SetMemberGroup(ConceptPlan& plan, PlanItem member, int group);
PlanEdit SetMembersGroup(ConceptPlan& plan, std::span<const PlanItem> members, int group);

// Whether something needs it as a support: the caller asks or refuses, as the preferences say.
bool IsBeamInUse(const ConceptPlan& plan, int slot);
bool IsColumnOrWallInUse(const ConceptPlan& plan, int slot);
void DeletePlanItem(ConceptPlan& plan, PlanItem item);
void DeletePlanItems(ConceptPlan& plan, std::span<const PlanItem> items);
