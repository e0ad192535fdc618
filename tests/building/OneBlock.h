#pragma once
#include "building/structure/UpdateShearLines.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// Replaces the blocks by one with the same extent, as if the user had moved the walls out of a single block.
inline void DrawAsOneBlock(WStructure& structure) {
  const auto [low, high] = structure.blocks.GetExtents();
  WBlock& block = *structure.blocks[0];
  for (const Side side : Sides) block.MoveSideTo(side, (Sign(side) > 0 ? high : low)[1 - Axis(side)]);
  while (structure.blocks.GetSize() > 1) structure.blocks.DeleteAt(1);
  for (WShearWall* wall : structure.walls) wall->blockIndex = 0;
  UpdateShearLines(structure, {});
}
