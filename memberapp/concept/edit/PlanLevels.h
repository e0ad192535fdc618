#pragma once
// Adds, moves and deletes levels of a plan. The dialog for this edits a copy of
// the plan until the user closes it with OK.
#include "memberapp/concept/ConceptPlan.h"
#include "memberapp/concept/edit/PlanEdit.h"

bool HasItemsOnLevel(const ConceptPlan& plan, int level);

// Add a level, or change its elevation. Refused if another level has this elevation, within `tolerance`. The result's
// slot is the index of the level. Members above a new level keep their elevation.
PlanEdit InsertLevel(ConceptPlan& plan, float elevation, float tolerance);
PlanEdit SetLevelElevation(ConceptPlan& plan, int level, float elevation, float tolerance);
// Copies members and loads, with new names, and the elevations of gridpoints onto an empty level. Refused if a
// kind of record would exceed MostPlanRecords.
PlanEdit CopyLevelMembers(ConceptPlan& plan, int newLevel, int sourceLevel);
// Deletes a level with its members and loads, but never the only level.
void DeleteLevel(ConceptPlan& plan, int level);
