#pragma once
// Edits of a building's blocks. An edit that is refused changes nothing.
#include "building/blocks/WBlock.h"

struct BuildingDefaults;

WRoofDefaults GetRoofDefaults(const BuildingDefaults& defaults);

// Moves the low and the high corner of a block. Returns false, and changes nothing, if the block would have no area
// left, or would lose or gain a neighbour.
bool SetBlockOutline(WBlockArray& blocks, WBlock& block, const WPoint& low, const WPoint& high, bool matchEaves = true);

// Rebuild the roof of one block, or of all blocks, after a change. Hips become steep enough to meet. With
// `matchEaves` overhangs change so that eaves meet at the corners; otherwise overhangs stay as entered. FitAllRoofs
// also adjusts roofs that continue over other blocks.
void FitRoof(WBlock& block, bool matchEaves = true);
void FitAllRoofs(WBlockArray& blocks, bool matchEaves = true);
