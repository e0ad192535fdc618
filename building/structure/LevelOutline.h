#pragma once
// What each level covers in plan, by its exterior walls: a verdict doesn't depend on the blocks that these were drawn
// with. Roofs, and the wind on them, stay with the blocks.
#include "building/structure/PlanRect.h"
#include "building/structure/WStructure.h"

struct LevelOutline {
  bool closed = false;          // by its walls; else the parts are the blocks that reach the level
  std::vector<PlanRect> parts;  // the largest rectangles in it, which overlap

  float GetArea() const;
  // What of a surface lies beside the outline, but for strips of less than 1 in.
  std::vector<PlanRect> FindOpenGround(const PlanRect& surface) const;
};

// The outlines of all levels, from the lowest. Floor is what exterior walls enclose, what the level above covers, as
// over a recessed entry, blocks of which the user says that they cover open ground, and roofs on posts that stand
// wholly outside.
std::vector<LevelOutline> FindOutlines(const WStructure& structure);
