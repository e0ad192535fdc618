#pragma once
#include "building/structure/UpdateShearLines.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// Replaces all blocks of a building by one block with the same extents. The walls stay where they are, so some no
// longer stand on the outline of the block.
inline void DrawAsOneBlock(WStructure& structure) {
  const auto [low, high] = structure.blocks.GetExtents();
  WBlock& block = *structure.blocks[0];
  for (const Side side : Sides) block.MoveSideTo(side, (Sign(side) > 0 ? high : low)[1 - Axis(side)]);
  while (structure.blocks.GetSize() > 1) structure.blocks.DeleteAt(1);
  for (WShearWall* wall : structure.walls) wall->blockIndex = 0;
  UpdateShearLines(structure, {});
}
