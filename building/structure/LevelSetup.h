#pragma once
// The walls of a level: along the outlines of the blocks, or those of the level below.
#include "building/structure/WStructure.h"

// What new walls are built like.
struct WallModels {
  WShearWall exterior, interior, skew;
  std::optional<WShearWall> topStorey;  // on the highest level of a block, where it is not higher than usual
};

// Along the outline of the blocks that reach the level, without what two of them share.
void SetUpLevel(WStructure& structure, int level, const WallModels& models);

// Copied openings for which the upper walls have no room.
struct UnfitOpenings {
  std::string lost = {};      // where they would stand
  std::string narrowed = {};  // likewise: a wall ends within them
};
// Walls with their openings, and the beams, of one level for all up to another. Where a lower block ended them, the
// outline is closed. Interior walls go up as far as the upper level covers them, beams only where every block goes up.
UnfitOpenings CopyLevelUp(WStructure& structure, int from, int to, const WallModels& models);
// The names of the level's interior walls over which the building goes on without a wall.
std::string NameWallsWithoutUpperOne(const WStructure& structure, int level);

// Canada: walls below another storey that have hold-downs only at their ends or where required get them on all
// segments. Returns the names of these walls. Walls without hold-downs stay as they are.
std::string HoldAllSegmentsBelow(WStructure& structure, int level);

// Joist areas of one level for all up to another, where every block goes up; the roof has its own.
void CopyJoistAreasUp(WStructure& structure, int from, int to);

int GetHighestLevelWithWalls(const WStructure& structure);  // 0 without any
