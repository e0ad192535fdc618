#pragma once
// Edits the storeys of a building and those of its blocks, which always have the same heights and depths. Only these
// functions change them. Walls with their openings, joist areas, members and roofs move up and down with the storeys.
#include "building/structure/WStructure.h"

struct BuildingDefaults;
struct HolddownSettings;

// The dimensions of new storeys.
struct StoreyDefaults {
  float height = 0, floorDepth = 0;
  float shrinkageLength = 0;
};
StoreyDefaults GetStoreyDefaults(const BuildingDefaults& defaults, const HolddownSettings& holddowns);

// Computes the elevation of each storey from the walls and the floor below it.
void UpdateElevations(WStoreyArray& storeys);
// Gives a new building a single storey, 24 in or 1000 mm above the ground.
void ResetStoreys(WStructure& structure, const StoreyDefaults& defaults);

// Sets the number of storeys of a block, by adding or deleting the uppermost ones. The building has as many storeys as
// its highest block. Deleted storeys lose their walls. If the block stands next to others, these lose their walls on
// the same levels too, since the outline of these levels changes.
void SetLevelCount(WStructure& structure, int block, int count, const StoreyDefaults& defaults);
// Removes the levels that no block and no wall reaches any more, after a block was deleted.
void LowerToBlocks(WStructure& structure);

// Returns the height for top plates that has to remain above an opening when its wall gets lower.
float GetTopPlates();
// Set a dimension of a level. Levels count from 1.
void SetWallHeight(WStructure& structure, int level, float height);
// Sets the depth of the floor below the walls of a level. For the level above the last one this is the depth of
// all roofs, those of lower blocks included.
void SetFloorDepth(WStructure& structure, int level, float depth);
void SetFoundationElevation(WStructure& structure, float elevation);
void SetAnchorLengths(WStructure& structure, int level, float shrinkageLength, float boltLength);
