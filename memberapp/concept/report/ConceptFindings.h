#pragma once
// Reports what may be wrong with a building, such as missing loads, and names the members concerned.
#include "memberapp/concept/run/BuildingDesign.h"
#include "memberapp/report/notes/NoteList.h"

// Adds notes about missing loads, then about members that resist less than it seems.
void AddConceptFindings(const BuildingDesign& design, NoteList& notes);
// Returns the most important findings as messages after a run.
std::vector<std::string> DescribeUrgentFindings(const BuildingDesign& design);
// Returns a message with the groups whose lumber has the grade of new groups, Select Structural; empty if there are
// none.
std::string DescribeSelectGrade(const ConceptPlan& plan);
bool HasFlatRoof(const BuildingDesign& design);
