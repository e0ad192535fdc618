#pragma once
// Makes the walls of a level along the outlines of the blocks, or copies them from the level below.
#include "building/structure/WStructure.h"

// The walls that new ones are modelled on.
struct WallModels {
  WShearWall exterior, interior, skew;
  // The model for walls on the highest level of a block, unless that level is higher than usual.
  // Empty: `exterior` is the model there too.
  std::optional<WShearWall> topStorey;
};

// Makes exterior walls around all blocks that reach this level, without walls between two of these blocks.
void SetUpLevel(WStructure& structure, int level, const WallModels& models);

// Copied openings that don't fit into the upper walls.
struct UnfitOpenings {
  std::string lost = {};      // names of openings for which the upper wall has no room
  std::string narrowed = {};  // names of openings that extended beyond the end of the upper wall
};
// Copies the walls with their openings, and the beams, from one level to all levels above it up to `to`. Where a
// lower block ends, new walls close the outline. Interior walls are copied as far as the upper level covers them, and
// beams only if all blocks reach that level.
UnfitOpenings CopyLevelUp(WStructure& structure, int from, int to, const WallModels& models);
// Returns the names of the level's interior walls above which the building continues, but no wall stands.
std::string NameWallsWithoutUpperOne(const WStructure& structure, int level);

// Canada: gives hold-downs on all segments to walls below this level that have them only at the wall's ends or where
// required. Returns the names of these walls. Walls without any hold-downs stay as they are.
std::string HoldAllSegmentsBelow(WStructure& structure, int level);

// Copies the joist areas from one level to all levels above it up to `to`, if all blocks reach these. The top level is
// left out, since its roof has joists of its own.
void CopyJoistAreasUp(WStructure& structure, int from, int to);

int GetHighestLevelWithWalls(const WStructure& structure);  // returns 0 if there are no walls
