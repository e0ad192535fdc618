#pragma once
// Adds joists to a joist area besides those at its regular spacing. Where a beam that carries joists ends inside the
// area, two joists lie next to each other. Where a wall that stands on the floor ends, one joist lies below this end.
#include "building/structure/WStructure.h"

// Call this when the joists of the area are laid out and none has been added yet. The
// framing of its level has to be up to date.
void AddJoistsBelowEnds(const WStructure& structure, WDiaphragm& area);
