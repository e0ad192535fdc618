#pragma once
#include <vector>

#include "building/blocks/WBlock.h"

// The part of a wall that stands at one block.
struct BlockPiece {
  int block = -1;
  float start = 0, end = 0;  // where this part starts and ends along the wall
};

// Divides a wall at the ends of the blocks along which it stands, and returns the parts in order along the wall. A part
// that stands at no block gets the block to which the wall belongs.
std::vector<BlockPiece> GetBlockPieces(const WShearWall& wall, const WBlockArray& blocks);

// Returns the blocks that touch or overlap a block on a level. A block that lies within the other counts here, unlike
// in WBlockArray::GetNeighbours, which is for drawing blocks.
std::vector<const WBlock*> GetAdjoiningBlocks(const WBlockArray& blocks, const WBlock& block, int level);
// Returns the block and all blocks that are connected with it on a level, directly or through other blocks.
std::vector<const WBlock*> GetJoinedBlocks(const WBlockArray& blocks, const WBlock& block, int level = 1);
WBlockArray::Extents GetExtents(const std::vector<const WBlock*>& blocks);

// Returns the block and all blocks that form one building with it for the wind on a level. Blocks that were
// drawn up to 1 ft apart count as one building.
std::vector<const WBlock*> GetBlocksTogether(const WBlockArray& blocks, const WBlock& block, int level);
// Returns the block on which the same roof continues at one side of `block`, or null.
const WBlock* FindNextUnderRoof(const WBlockArray& blocks, const WBlock& block, Side side);
// Returns the last block under the same roof towards one side, or `block` itself.
const WBlock& FindLastUnderRoof(const WBlockArray& blocks, const WBlock& block, Side side);
// Returns the block whose shed roof stands back to back with that of `block` at its high side, so that
// both share a ridge; null if there is none.
const WBlock* FindBackToBack(const WBlockArray& blocks, const WBlock& block, Side side);
// Returns the coordinate at which the roof over a block ends towards one side. The roof may continue over other blocks.
float GetRoofEnd(const WBlockArray& blocks, const WBlock& block, Side side);
// Returns the length of the whole roof along one side of a block.
float GetRoofLength(const WBlockArray& blocks, const WBlock& block, Side side);
// Returns the first block under a roof: the same one for all blocks that share this roof.
const WBlock& FindFirstUnderRoof(const WBlockArray& blocks, const WBlock& block);
// Return the length of the ridge of the whole roof over a block, and whether this roof has a hip. The roof may continue
// over other blocks.
float GetRidgeLength(const WBlockArray& blocks, const WBlock& block);
bool HasHip(const WBlockArray& blocks, const WBlock& block);
