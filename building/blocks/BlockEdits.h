#pragma once
// Edits of a building's blocks that are done, or refused and have changed nothing.
#include "building/blocks/WBlock.h"

struct BuildingDefaults;

WRoofDefaults GetRoofDefaults(const BuildingDefaults& defaults);

// The low and the high corner of a block. False where nothing would be left of it, or where it would lose or gain a
// neighbour.
bool SetBlockOutline(WBlockArray& blocks, WBlock& block, const WPoint& low, const WPoint& high, bool matchEaves = true);

// After a roof has changed: its hips are steep enough to meet, eaves meet at the corners unless each overhang is to
// stay as it was entered, and roofs that run on over other blocks follow.
void FitRoof(WBlock& block, bool matchEaves = true);
void FitAllRoofs(WBlockArray& blocks, bool matchEaves = true);
