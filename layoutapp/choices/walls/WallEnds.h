#pragma once
// How the ends of the selected walls are held down, with the studs there.
#include "layoutapp/choices/walls/WallChanges.h"

void DescribeWallEnds(const LayoutInput& input, const WallFormChoices& choices, const ShownWalls& shown,
                      FieldStates& fields);
Refusal ApplyWallEnds(LayoutInput& input, WallFormChoices& choices, const ShownWalls& shown, const FieldEntry& entry);
