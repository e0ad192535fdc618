#pragma once
// Joists that an area needs beside those that stand at its spacing: two where a beam that carries joists ends between
// its edges, one more beside a joist that lies there; one below the end of a wall that stands on the floor.
#include "building/structure/WStructure.h"

// The area's joists are laid out, and nothing was added to them yet. Its level is framed.
void AddJoistsBelowEnds(const WStructure& structure, WDiaphragm& area);
