#pragma once
// Adds joists to a joist area besides those at its regular spacing. Where a beam that carries joists ends inside the
// area, two joists lie next to each other. Where a wall that stands on the floor ends, one joist lies below this end.
#include "building/structure/WStructure.h"

// Adds the joists below the ends of beams and walls to `area`. Its regular joists must be laid out already, but none
// may have been added yet. The framing of the level has to be up to date.
void AddJoistsBelowEnds(const WStructure& structure, WDiaphragm& area);
