#pragma once
// Storeys of the building and of its blocks, which have equal measures: they are changed here alone. Walls with their
// openings, joist areas, members and roofs move up and down with them.
#include "building/structure/WStructure.h"

struct BuildingDefaults;
struct HolddownSettings;

// What new storeys are like.
struct StoreyDefaults {
  float height = 0, floorDepth = 0;
  float shrinkageLength = 0;
};
StoreyDefaults GetStoreyDefaults(const BuildingDefaults& defaults, const HolddownSettings& holddowns);

// Each stands on the walls of the one below.
void UpdateElevations(WStoreyArray& storeys);
// A new building has one storey, 24 in or 1000 mm above the ground.
void ResetStoreys(WStructure& structure, const StoreyDefaults& defaults);

// Changes the height of a block: its uppermost storeys come, or go with their walls. The building has as many as its
// highest block. Where the block stands beside others, these too lose the walls of the levels in question: their
// outline is another one.
void SetLevelCount(WStructure& structure, int block, int count, const StoreyDefaults& defaults);
// After a block was deleted: levels go that no other one reaches, nor any wall.
void LowerToBlocks(WStructure& structure);

// What an opening leaves free below the top of a wall that is too low for it.
float GetTopPlates();
// Measures of the level, counted from 1.
void SetWallHeight(WStructure& structure, int level, float height);
// Below its walls. Above the last level that of all roofs, also on lower blocks.
void SetFloorDepth(WStructure& structure, int level, float depth);
void SetFoundationElevation(WStructure& structure, float elevation);
void SetAnchorLengths(WStructure& structure, int level, float shrinkageLength, float boltLength);
