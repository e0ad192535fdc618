#pragma once
// The program for loads alone enters levels that are alike as one.
#include "building/structure/WStructure.h"

// The last level of each such group in a block.
std::vector<int> GetLevelGroups(const WBlock& block);
// Those that have the measures of a level, which are the building's: by the groups of all blocks.
struct LevelRange {
  int first = 0, last = 0;
};
LevelRange GetAlikeLevels(const WStructure& structure, int level);
// The levels that a group takes in get the measures of its first one; those that it gives up stay alike.
void SetLastOfGroup(WStructure& structure, int block, int first, int last);
