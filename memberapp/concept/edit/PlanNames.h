#pragma once
// Names of members and loads: c1, w1, b1, j1, Load1.
#include <string_view>

#include "memberapp/concept/ConceptPlan.h"

inline constexpr int MostPlanRecords = 1000;  // of beams, of columns and walls, of joist areas, of loads

std::string GetKindText(PlanItemKind kind);                    // "Wall", for messages
std::string JoinNames(const std::vector<std::string>& names);  // "c1, c2", and "..." for more than a box can hold

// The first free one behind the number of its kind; empty when the list is full. `prefix`: in place of the kind's.
std::string MakePlanItemName(const ConceptPlan& plan, PlanItemKind kind, std::string_view prefix = {});
