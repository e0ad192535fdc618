#pragma once
// Adding, moving and deleting the levels of a plan. A dialog works on a copy of the plan until OK.
#include "memberapp/concept/ConceptPlan.h"
#include "memberapp/concept/edit/PlanEdit.h"

bool HasItemsOnLevel(const ConceptPlan& plan, int level);

// Elevations within `tolerance` are the same. The answer's slot is the index of the level. What stands above the new
// level keeps its elevation.
PlanEdit InsertLevel(ConceptPlan& plan, float elevation, float tolerance);
PlanEdit SetLevelElevation(ConceptPlan& plan, int level, float elevation, float tolerance);
// Members and loads, with new names, and the heights of the gridpoints, onto an empty level. Refused where a kind would
// exceed MostPlanRecords.
PlanEdit CopyLevelMembers(ConceptPlan& plan, int newLevel, int sourceLevel);
void DeleteLevel(ConceptPlan& plan, int level);  // with what stands on it; the only level stays
