#pragma once
// Reports problems of single members in a building, by their names.
#include "memberapp/concept/run/BuildingDesign.h"
#include "memberapp/report/notes/NoteList.h"

// Adds notes about missing loads, then about members that resist less than it seems.
void AddConceptFindings(const BuildingDesign& design, NoteList& notes);
bool HasFlatRoof(const BuildingDesign& design);
