#pragma once
// Which standard wall the selected ones are built as, and the library of these.
#include "layoutapp/choices/walls/WallLists.h"

// The standard wall that new walls are built like.
int FindModelOfNewWalls(const LayoutInput& input, const StandardWalls& library);

void DescribeStandardWall(const LayoutInput& input, const WallFormChoices& choices, const ShownWalls& shown,
                          FieldStates& fields);
Refusal ApplyStandardWall(LayoutInput& input, WallFormChoices& choices, const ShownWalls& shown,
                          const FieldEntry& entry);
