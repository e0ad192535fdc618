#pragma once
// The part of the wall form about the position of the selected walls and the dead load on them.
#include "layoutapp/choices/walls/WallLists.h"

std::string NameSelectedLines(const LayoutInput& input);  // "shear line 1", "shear lines 1, A"

void DescribeWallPlace(const LayoutInput& input, const WallFormChoices& choices, const ShownWalls& shown,
                       FieldStates& fields);
Refusal ApplyWallPlace(LayoutInput& input, WallFormChoices& choices, const ShownWalls& shown, const FieldEntry& entry);
