#pragma once
#include "building/structure/UpdateShearLines.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// The same walls as if they had been dragged out of a single block, which is the rectangle around them.
inline void DrawAsOneBlock(WStructure& structure) {
  const auto [low, high] = structure.blocks.GetExtents();
  WBlock& block = *structure.blocks[0];
  for (const int side : {0, 1}) block.MoveSideTo(side, side == 0 ? high.y : high.x);
  for (const int side : {2, 3}) block.MoveSideTo(side, side == 2 ? low.y : low.x);
  while (structure.blocks.GetSize() > 1) structure.blocks.DeleteAt(1);
  for (WShearWall* wall : structure.walls) wall->blockIndex = 0;
  UpdateShearLines(structure, {});
}
