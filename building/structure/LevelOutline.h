#pragma once
// Finds the area that each level covers in plan. The exterior walls determine it, so that results don't depend on the
// blocks with which the walls were drawn. Roofs, and the wind on them, are still found by blocks.
#include "building/structure/PlanRect.h"
#include "building/structure/WStructure.h"

struct LevelOutline {
  // True if the exterior walls form a closed outline. Otherwise the parts are the blocks that reach this level.
  bool closed = false;
  std::vector<PlanRect> parts;  // the largest rectangles in the outline; they overlap

  float GetArea() const;
  // Returns the parts of a surface that lie outside the outline, without strips narrower than 1 in.
  std::vector<PlanRect> FindOpenGround(const PlanRect& surface) const;
};

// Returns the outlines of all levels, from the lowest up. Four kinds of area count as floor: what exterior walls
// enclose, what the level above covers (as over a recessed entry), blocks that the user has declared to cover open
// ground, and roofs on posts that stand completely outside.
std::vector<LevelOutline> FindOutlines(const WStructure& structure);
