#pragma once
// The part of the wall form about the position of the selected walls and the dead load on them.
#include "layoutapp/choices/walls/WallLists.h"

// Returns the names of the shear lines on which the selected walls stand, such as: shear lines 1, A.
std::string NameSelectedLines(const LayoutInput& input);

void DescribeWallPlace(const LayoutInput& input, const WallFormChoices& choices, const ShownWalls& shown,
                       FieldStates& fields);
Refusal ApplyWallPlace(LayoutInput& input, WallFormChoices& choices, const ShownWalls& shown, const FieldEntry& entry);
