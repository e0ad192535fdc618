#pragma once
// Edits that change a whole building.
#include <functional>

#include "building/structure/WStructure.h"

// Moves the sides of the blocks to their outermost walls, after outer walls have moved. `areRoofsShaped`:
// the user has shaped the roofs, so sides that stood apart from the walls stay where they are. Call this
// while the faces are still those from before the edit. Returns a text for the user about framing that was
// deleted because no roof needs it any more.
std::string FitBlocksToWalls(WStructure& structure, bool areRoofsShaped = false);

// Assigns each outer wall to the block on whose side it stands, after roofs were drawn, moved or
// deleted. The wall then gets the wind on that block's roof, and the block's side follows the wall.
// Walls that stand on no side keep their block.
void GiveWallsToBlocks(WStructure& structure);

// Moves the whole building in plan, together with its loads.
void MoveBuilding(WStructure& structure, const WPoint& offset);

// Moves entered loads along with the face or the walls on which they stood in `before`. Loads that reached to an end of
// a face or wall, or covered the height of a storey, still do so afterwards. `before` needs its shear lines and faces.
// `findWall`: returns the wall of today for the index of a wall in `before`, or null if that wall is gone.
void CarryEnteredLoads(const WStructure& before, WStructure& structure,
                       const std::function<const WShearWall*(int)>& findWall);

// Keeps walls on the shear lines that the user chose for them, as long as the wall and the other walls of
// the line move together, or stand no farther apart than `near`. Otherwise the choice is dropped, and the
// program finds the wall's shear line again.
void CarryChosenLines(const WStructure& before, WStructure& structure,
                      const std::function<const WShearWall*(int)>& findWall, float near);
