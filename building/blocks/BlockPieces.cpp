#include "building/blocks/BlockPieces.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "common/units/UnitConversion.h"

std::vector<BlockPiece> GetBlockPieces(const WShearWall& wall, const WBlockArray& blocks) {
  const float near = ToInternalLength(25, Metric, Scale::Millimetre);
  const float start = wall.GetStart(), end = wall.GetEnd();
  if (wall.GetOrientation() == WLineOrientation::Skew) return {{wall.blockIndex, start, end}};
  const int along = wall.GetAlongAxis();
  const float plane = wall.GetPlaneCoordinate();

  struct Reach {
    int block;
    float low, high;
  };
  std::vector<Reach> reached;
  std::vector<float> cuts{start, end};
  for (int i = 0; i < blocks.GetSize(); ++i) {
    const WBlock& block = *blocks.GetAt(i);
    const WPoint &low = block.GetLow(), &high = block.GetHigh();
    const bool touches = plane >= low[1 - along] - near && plane <= high[1 - along] + near;
    if (!touches || block.GetTopStoreyIndex() < wall.level) continue;
    const Reach reach{i, low[along], high[along]};
    reached.push_back(reach);
    for (float cut : {reach.low, reach.high}) {
      if (cut > start + near && cut < end - near) cuts.push_back(cut);
    }
  }
  // The wall's own block comes first, so that it is taken where two blocks overlap.
  std::stable_partition(reached.begin(), reached.end(),
                        [&](const Reach& reach) { return reach.block == wall.blockIndex; });
  std::sort(cuts.begin(), cuts.end());
  std::vector<BlockPiece> pieces;
  for (size_t i = 1; i < cuts.size(); ++i) {
    const float middle = (cuts[i - 1] + cuts[i]) / 2;
    const auto found = std::find_if(reached.begin(), reached.end(),
                                    [&](const Reach& reach) { return reach.low < middle && middle < reach.high; });
    const int block = found == reached.end() ? wall.blockIndex : found->block;
    if (!pieces.empty() && pieces.back().block == block)
      pieces.back().end = cuts[i];
    else
      pieces.push_back({block, cuts[i - 1], cuts[i]});
  }
  return pieces;
}

std::vector<const WBlock*> GetAdjoiningBlocks(const WBlockArray& blocks, const WBlock& block, int level) {
  const std::vector<WBlock*> neighbours = blocks.GetNeighbours(block, level);
  std::vector<const WBlock*> found(neighbours.begin(), neighbours.end());
  std::ranges::copy_if(blocks, std::back_inserter(found), [&](const WBlock* other) {
    return other != &block && other->GetTopStoreyIndex() >= level &&
           block.Classify(*other).relation == WBlockRelation::Contained;
  });
  return found;
}

std::vector<const WBlock*> GetJoinedBlocks(const WBlockArray& blocks, const WBlock& block, int level) {
  std::vector<const WBlock*> reached{&block};
  if (block.GetTopStoreyIndex() < level) return reached;
  for (size_t i = 0; i < reached.size(); ++i)
    for (const WBlock* next : GetAdjoiningBlocks(blocks, *reached[i], level))
      if (std::ranges::find(reached, next) == reached.end()) reached.push_back(next);
  return reached;
}

WBlockArray::Extents GetExtents(const std::vector<const WBlock*>& blocks) {
  WBlockArray::Extents extents;
  for (const WBlock* block : blocks) {
    const bool first = block == blocks.front();
    extents.low = first ? block->GetLow() : extents.low.Min(block->GetLow());
    extents.high = first ? block->GetHigh() : extents.high.Max(block->GetHigh());
  }
  return extents;
}

static bool StandTogether(const WBlock& one, const WBlock& other) {
  const float near = ToInternalLength(1, Imperial, Scale::Foot), least = ToInternalLength(1, Metric, Scale::Millimetre);
  const WPoint common = one.GetHigh().Min(other.GetHigh()) - one.GetLow().Max(other.GetLow());
  return std::min(common.x, common.y) >= -near && std::max(common.x, common.y) > least;
}

std::vector<const WBlock*> GetBlocksTogether(const WBlockArray& blocks, const WBlock& block, int level) {
  std::vector<const WBlock*> reached{&block};
  if (block.GetTopStoreyIndex() < level) return reached;
  for (size_t i = 0; i < reached.size(); ++i)
    for (const WBlock* next : blocks)
      if (next->GetTopStoreyIndex() >= level && StandTogether(*reached[i], *next) &&
          std::ranges::find(reached, next) == reached.end())
        reached.push_back(next);
  return reached;
}

const WBlock* FindNextUnderRoof(const WBlockArray& blocks, const WBlock& block, Side side) {
  const auto isAlike = [near = ToInternalLength(25, Metric, Scale::Millimetre)](float one, float other) {
    return AreEqual(one, other, near);
  };
  // A roof can continue only at the ends of its ridge: between roofs with parallel ridges there is a
  // valley, or the high wall of a shed roof.
  const auto isOpenEnd = [](const WBlock& roof, Side end) {
    return !roof.IsPlaneSide(end) && roof.panels[end].type != WRoofPanelType::Hip;
  };
  const auto hasSamePlanes = [&](const WBlock& next) {
    return !next.IsFlatRoof() && next.ridge == block.ridge && isOpenEnd(block, side) &&
           isOpenEnd(next, Opposite(side)) && isAlike(next.GetRidgeCoordinate(), block.GetRidgeCoordinate()) &&
           isAlike(next.GetRidgeElevation(), block.GetRidgeElevation());
  };
  const int along = Axis(side);
  const auto goesOn = [&](const WBlock* next) {
    return isAlike(next->GetEaveElevation(), block.GetEaveElevation()) &&
           isAlike(next->GetLow()[along], block.GetLow()[along]) &&
           isAlike(next->GetHigh()[along], block.GetHigh()[along]) &&
           (block.IsFlatRoof() ? next->IsFlatRoof() : hasSamePlanes(*next));
  };
  const std::vector<WBlock*> beside = blocks.GetSideNeighbours(block, side);
  const auto next = std::ranges::find_if(beside, goesOn);
  return next == beside.end() ? nullptr : *next;
}

const WBlock& FindLastUnderRoof(const WBlockArray& blocks, const WBlock& block, Side side) {
  const WBlock* next = FindNextUnderRoof(blocks, block, side);
  return next ? FindLastUnderRoof(blocks, *next, side) : block;
}

const WBlock* FindBackToBack(const WBlockArray& blocks, const WBlock& block, Side side) {
  const float near = ToInternalLength(25, Metric, Scale::Millimetre);
  const Side facing = Opposite(side);
  const auto isHighSide = [](const WBlock& shed, Side end) {
    return !shed.IsFlatRoof() && shed.IsPlaneSide(end) && shed.panels[end].IsVertical();
  };
  const auto endsAlike = [&](const WBlock& next, Side end) {
    return AreEqual(GetRoofEnd(blocks, next, end), GetRoofEnd(blocks, block, end), near);
  };
  if (!isHighSide(block, side)) return nullptr;
  const std::vector<WBlock*> beside = blocks.GetSideNeighbours(block, side);
  const auto next = std::ranges::find_if(beside, [&](const WBlock* other) {
    return isHighSide(*other, facing) && AreEqual(other->GetRidgeElevation(), block.GetRidgeElevation(), near) &&
           endsAlike(*other, Next(side)) && endsAlike(*other, Previous(side));
  });
  return next == beside.end() ? nullptr : *next;
}

float GetRoofEnd(const WBlockArray& blocks, const WBlock& block, Side side) {
  return FindLastUnderRoof(blocks, block, side).GetSideCoordinate(side);
}

float GetRoofLength(const WBlockArray& blocks, const WBlock& block, Side side) {
  const Side high = GetHighSide(Axis(side));
  return GetRoofEnd(blocks, block, high) - GetRoofEnd(blocks, block, Opposite(high));
}

const WBlock& FindFirstUnderRoof(const WBlockArray& blocks, const WBlock& block) {
  return FindLastUnderRoof(blocks, FindLastUnderRoof(blocks, block, Side::South), Side::West);
}

static std::vector<const WBlock*> GetBlocksUnderRoof(const WBlockArray& blocks, const WBlock& block) {
  std::vector<const WBlock*> found{&FindFirstUnderRoof(blocks, block)};
  const Side high = GetHighSide(Axis(block.GetFirstPlane()));
  while (const WBlock* next = FindNextUnderRoof(blocks, *found.back(), high)) found.push_back(next);
  return found;
}

float GetRidgeLength(const WBlockArray& blocks, const WBlock& block) {
  // Planes that end at a neighbour may overlap it, so their lengths can't be added up.
  const Side plane = block.GetFirstPlane();
  const std::vector<const WBlock*> roof = GetBlocksUnderRoof(blocks, block);
  return roof.back()->panels[plane].GetRidgeEnd() - roof.front()->panels[plane].GetRidgeStart();
}

bool HasHip(const WBlockArray& blocks, const WBlock& block) {
  return std::ranges::any_of(GetBlocksUnderRoof(blocks, block), &WBlock::HasHip);
}
