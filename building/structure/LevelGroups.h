#pragma once
// Groups of identical levels. In the program that only generates loads, the user enters the
// dimensions of all levels of a group at once.
#include "building/structure/WStructure.h"

// Returns the last level of each group in a block.
std::vector<int> GetLevelGroups(const WBlock& block);
// A range of levels, from the first to the last one.
struct LevelRange {
  int first = 0, last = 0;
};
// Returns the levels that have the same heights and floor depths as this one. Heights and depths belong to the whole
// building, so overlapping groups of different blocks count together.
LevelRange GetAlikeLevels(const WStructure& structure, int level);
// Makes the levels from `first` to `last` one group of the block. Levels that join it get the heights and depths of the
// first one. Levels that leave it form a group of their own.
void SetLastOfGroup(WStructure& structure, int block, int first, int last);
