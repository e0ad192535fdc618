#pragma once
// Canada: finds decks and balconies. People don't use them under deep snow, so live load and snow aren't combined there
// (NBC 9.4.2.3).
#include <set>

#include "memberapp/concept/PlanIndex.h"

// True if a roof or an upper floor lies above the joists and keeps snow off them.
bool AreBelowOthers(const ConceptPlan& plan, int joists);
bool CoversMiddleOf(const ConceptPlan& plan, int joists, PlanItem item);

// Returns the members that support nothing but decks, and the joists of these decks. A joist area is a deck if it has
// wet service and nothing above it, and if all its snow is an area load. Snow that was entered as a line load or point
// load on a member below the joists comes from a roof that wasn't drawn: then the area is the floor of a porch.
std::set<PlanItem> FindMembersOfDecks(const ConceptPlan& plan);
