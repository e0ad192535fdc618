#pragma once
// Makes names for members and loads, such as c1, w1, b1, j1 and Load1.
#include <string_view>

#include "memberapp/concept/ConceptPlan.h"

// The greatest number of records in each of the four lists of a plan: beams, joist areas, loads, and one list for
// columns and walls together. The names that the program gives to new records end in a number up to this one.
inline constexpr int MostPlanRecords = 1000;

std::string GetKindText(PlanItemKind kind);                    // returns a word for messages, such as Wall
std::string JoinNames(const std::vector<std::string>& names);  // shortens the text if it is too long for a message box

// Returns the next free name for this kind, or an empty text if the list is full.
// `prefix`: replaces the usual prefix of the kind.
std::string MakePlanItemName(const ConceptPlan& plan, PlanItemKind kind, std::string_view prefix = {});
