#pragma once
#include <vector>

#include "building/blocks/WBlock.h"

// What of a wall stands at one block.
struct BlockPiece {
  int block = -1;
  float start = 0, end = 0;  // along the wall
};

// A wall may run on over several blocks: cut where they end. In order along it; a stretch at no block is that of the
// wall's own.
std::vector<BlockPiece> GetBlockPieces(const WShearWall& wall, const WBlockArray& blocks);

// Those that stand against a block or upon its ground on a storey. Where blocks are drawn, one within another is none
// of its neighbours.
std::vector<const WBlock*> GetAdjoiningBlocks(const WBlockArray& blocks, const WBlock& block, int level);
// The block, those that stand against it or upon one another's ground on a storey, and so on from block to block.
std::vector<const WBlock*> GetJoinedBlocks(const WBlockArray& blocks, const WBlock& block, int level = 1);
WBlockArray::Extents GetExtents(const std::vector<const WBlock*>& blocks);

// The block and those that stand together with it on a storey, as the wind sees them: also those that were drawn up to
// 1 ft apart.
std::vector<const WBlock*> GetBlocksTogether(const WBlockArray& blocks, const WBlock& block, int level);
// Which block goes on under the same roof at one of its sides.
const WBlock* FindNextUnderRoof(const WBlockArray& blocks, const WBlock& block, Side side);
// The last one of them, or the block itself.
const WBlock& FindLastUnderRoof(const WBlockArray& blocks, const WBlock& block, Side side);
// Which shed roof stands back to back with that of a block at its high side, under one ridge.
const WBlock* FindBackToBack(const WBlockArray& blocks, const WBlock& block, Side side);
// Where the roof of a block ends towards one of its sides.
float GetRoofEnd(const WBlockArray& blocks, const WBlock& block, Side side);
// How long the roof is at one of its sides.
float GetRoofLength(const WBlockArray& blocks, const WBlock& block, Side side);
// The same one for all blocks under a roof.
const WBlock& FindFirstUnderRoof(const WBlockArray& blocks, const WBlock& block);
