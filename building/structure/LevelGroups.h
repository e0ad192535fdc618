#pragma once
// The program for loads alone enters levels that are alike as one.
#include "building/structure/WStructure.h"

// Of a block: the last level of each such group.
std::vector<int> GetLevelGroups(const WBlock& block);
// The levels that a group takes in get the measures of its first one; those that it gives up stay alike.
void SetLastOfGroup(WStructure& structure, int block, int first, int last);
