#pragma once
#include "building/structure/UpdateShearLines.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// The same walls as if they had been dragged out of a single block, which is the rectangle around them.
inline void DrawAsOneBlock(WStructure& structure) {
  const auto [low, high] = structure.blocks.GetExtents();
  WBlock& block = *structure.blocks[0];
  for (const Side side : Sides) block.MoveSideTo(side, (Sign(side) > 0 ? high : low)[1 - Axis(side)]);
  while (structure.blocks.GetSize() > 1) structure.blocks.DeleteAt(1);
  for (WShearWall* wall : structure.walls) wall->blockIndex = 0;
  UpdateShearLines(structure, {});
}
