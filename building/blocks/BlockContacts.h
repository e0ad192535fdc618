#pragma once
// Finds where two blocks stand side by side, as house and garage do, and whether a wall is drawn between them.
#include <vector>

#include "building/blocks/WBlock.h"
#include "building/walls/WShearWall.h"

// The side that two blocks have in common on a level.
struct BlockContact {
  const WBlock *first = nullptr, *second = nullptr;
  int axis = 0;                         // the side is perpendicular to this axis: 0 for x, 1 for y
  float place = 0, start = 0, end = 0;  // coordinate of the side on `axis`, and its ends on the other axis

  WLineOrientation GetOrientation() const;
  // True if the side lies between two planes that are parallel to it.
  bool IsIn(float low, float high) const;
  // True if the wall stands on this side, even if it is longer or shorter.
  bool HasWall(const WShearWall& wall) const;
  // Returns the share of the side along which walls of any kind stand on a level.
  float GetWalledShare(const WWallArray& walls, int level) const;
};

// Returns the common sides of all blocks on a level that are at least 4 ft long.
std::vector<BlockContact> FindBlockContacts(const WBlockArray& blocks, int level);
