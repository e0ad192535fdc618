#pragma once
// Edits of the whole building.
#include <functional>

#include "building/structure/WStructure.h"

// After outer walls have moved: the sides of the blocks stand where their outermost walls do. `areRoofsShaped`: the
// user may have drawn a roof over more than the walls; such sides stay. The faces are those of before the edit. Returns
// framing that no roof needs any more and that is gone, for the user.
std::string FitBlocksToWalls(WStructure& structure, bool areRoofsShaped = false);

// After roofs were drawn, moved or deleted: outer walls belong to the block on whose side they stand, so that the ends
// of its roof have their wind and its sides follow them. Those on no side stay with theirs.
void GiveWallsToBlocks(WStructure& structure);

// In plan, with its loads.
void MoveBuilding(WStructure& structure, const WPoint& offset);

// Entered loads go with the face or the walls on which they stood `before`, which has lines and faces too; where they
// reached to an end of these, or over the height of a storey, they still do. `findWall`: a wall of before as it is now,
// null for one that is gone.
void CarryEnteredLoads(const WStructure& before, WStructure& structure,
                       const std::function<const WShearWall*(int)>& findWall);

// A wall that the user put on a line stays there while the walls of both move together, or no farther apart than
// `near`; else its line is found by itself again.
void CarryChosenLines(const WStructure& before, WStructure& structure,
                      const std::function<const WShearWall*(int)>& findWall, float near);
