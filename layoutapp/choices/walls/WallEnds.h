#pragma once
// The part of the wall form about the ends of the selected walls: what holds them down, and their studs.
#include "layoutapp/choices/walls/WallChanges.h"

void DescribeWallEnds(const LayoutInput& input, const WallFormChoices& choices, const ShownWalls& shown,
                      FieldStates& fields);
Refusal ApplyWallEnds(LayoutInput& input, WallFormChoices& choices, const ShownWalls& shown, const FieldEntry& entry);
