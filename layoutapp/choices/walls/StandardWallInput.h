#pragma once
// The part of the wall form that shows the standard wall of the selected walls,
// and edits the library of standard walls.
#include "layoutapp/choices/walls/WallLists.h"

// Returns the index of the standard wall on which new walls are based.
int FindModelOfNewWalls(const LayoutInput& input, const StandardWalls& library);

void DescribeStandardWall(const LayoutInput& input, const WallFormChoices& choices, const ShownWalls& shown,
                          FieldStates& fields);
Refusal ApplyStandardWall(LayoutInput& input, WallFormChoices& choices, const ShownWalls& shown,
                          const FieldEntry& entry);
