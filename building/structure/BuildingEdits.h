#pragma once
// Edits of the whole building.
#include "building/structure/WStructure.h"

// After outer walls have moved: the sides of the blocks stand where their outermost walls do.
void FitBlocksToWalls(WStructure& structure);

// In plan, with its loads.
void MoveBuilding(WStructure& structure, const WPoint& offset);
