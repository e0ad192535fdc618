#pragma once
// What is told of single members of a building plan, by their names.
#include "memberapp/concept/run/BuildingDesign.h"
#include "memberapp/report/notes/NoteList.h"

// Loads that are missing, then what bears or holds less than it seems to.
void AddConceptFindings(const BuildingDesign& design, NoteList& notes);
bool HasFlatRoof(const BuildingDesign& design);
