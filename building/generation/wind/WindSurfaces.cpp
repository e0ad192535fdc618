#include "building/generation/wind/WindSurfaces.h"

#include <algorithm>
#include <iterator>

#include "building/blocks/BlockPieces.h"
#include "building/blocks/CoveredRoofs.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
constexpr auto Start = static_cast<size_t>(WLoadEnd::Start), End = static_cast<size_t>(WLoadEnd::End);

float GetTolerance() {
  return ToInternalLength(1, Metric, Scale::Millimetre);
}

// Adds a wall. Walls of the same block and plane that meet become one strip, if the same roofs are above them.
void AddWall(std::vector<WindStrip>& strips, const WindStrip& wall) {
  for (WindStrip& known : strips) {
    const bool sameWall = known.level == wall.level && known.side == wall.side && known.block == wall.block &&
                          AreEqual(known.constant, wall.constant, GetTolerance());
    const bool meet = wall.start <= known.end + GetTolerance() && known.start <= wall.end + GetTolerance();
    if (!sameWall || !meet || known.crossing != wall.crossing) continue;
    WindStrip joined = known;
    joined.start = std::min(known.start, wall.start);
    joined.end = std::max(known.end, wall.end);
    joined.wallBlocks.insert(joined.wallBlocks.end(), wall.wallBlocks.begin(), wall.wallBlocks.end());
    strips.erase(strips.begin() + (&known - strips.data()));
    return AddWall(strips, joined);
  }
  strips.push_back(wall);
}

WindStrip SetSlice(WindStrip strip, const FaceSlice& slice) {
  strip.start = slice.start;
  strip.end = slice.end;
  for (const auto& [end, index] : {std::pair(Start, 0), std::pair(End, 1)}) {
    strip.base[end] = slice.low[index];
    strip.height[end] = std::max(slice.high[index] - slice.low[index], 0.0f);
  }
  return strip;
}

// Returns which part of a panel between hips this slice is: the triangle at either hip, or the rectangle between.
WindTarget GetPiece(const WRoofPanel& panel, const FaceSlice& slice) {
  const float middle = (slice.start + slice.end) / 2;
  const int along = Axis(panel.side);
  if (middle < std::max(panel.GetVertex(0)[along], panel.GetVertex(1)[along])) return WindTarget::LeftHipPiece;
  if (middle > std::min(panel.GetVertex(2)[along], panel.GetVertex(3)[along])) return WindTarget::RightHipPiece;
  return panel.GetEaveLength() - panel.GetRidgeLength() > GetTolerance() ? WindTarget::CentrePiece : WindTarget::None;
}

// True if the roof of a block is above a wall. It may project beyond the wall, or end slightly short of it.
bool StandsOver(const WBlock& block, const WindStrip& wall) {
  const float outwards = Sign(wall.side), near = ToInternalLength(1, Imperial, Scale::Foot);
  const auto getDistance = [&](Side side) { return outwards * (wall.constant - block.GetSideCoordinate(side)); };
  return getDistance(wall.side) <= near && getDistance(Opposite(wall.side)) > near;
}

// Returns the other blocks whose roofs are above this wall. `within`: returns blocks that lie inside the block of
// the wall; otherwise those that cross it.
std::vector<int> FindBlocksOnWall(const WBlockArray& blocks, const WindStrip& wall, bool within) {
  std::vector<int> found;
  const int along = Axis(wall.side);
  for (int i = 0; i < blocks.GetSize(); ++i) {
    const WBlock& block = *blocks.GetAt(i);
    const float overlap = std::min(wall.end, block.GetHigh()[along]) - std::max(wall.start, block.GetLow()[along]);
    if (i != wall.block && block.GetTopStoreyIndex() >= wall.level && overlap > GetTolerance() &&
        StandsOver(block, wall) &&
        (block.Classify(*blocks.GetAt(wall.block)).relation == WBlockRelation::Contained) == within)
      found.push_back(i);
  }
  return found;
}

// Returns the higher blocks that stand behind this wall and overlap its block in plan.
std::vector<int> FindHigherBlocksOnGround(const WBlockArray& blocks, const WindStrip& wall) {
  std::vector<int> found;
  const WBlock& own = *blocks.GetAt(wall.block);
  const int along = Axis(wall.side);
  for (int i = 0; i < blocks.GetSize(); ++i) {
    const WBlock& block = *blocks.GetAt(i);
    const auto overlaps = [&](int axis, float from, float to) {
      return std::min(to, block.GetHigh()[axis]) - std::max(from, block.GetLow()[axis]) > GetTolerance();
    };
    const int across = 1 - along;
    if (block.GetTopStoreyIndex() > wall.level && overlaps(along, wall.start, wall.end) &&
        overlaps(across, own.GetLow()[across], own.GetHigh()[across]))
      found.push_back(i);
  }
  return found;
}

// Cuts a wall where the blocks that cross its own block begin and end.
std::vector<WindStrip> CutAtCrossingBlocks(const WBlockArray& blocks, const WindStrip& wall) {
  std::vector<float> borders{wall.start, wall.end};
  for (const int index : FindBlocksOnWall(blocks, wall, false)) {
    const WBlock::PlanExtent face = blocks.GetAt(index)->GetExtentAlong(wall.side);
    for (const float border : {face.start, face.end})
      if (border > wall.start + GetTolerance() && border < wall.end - GetTolerance()) borders.push_back(border);
  }
  std::ranges::sort(borders);
  std::vector<WindStrip> parts;
  for (size_t i = 1; i < borders.size(); ++i) {
    WindStrip part = wall;
    part.start = borders[i - 1];
    part.end = borders[i];
    part.crossing = FindBlocksOnWall(blocks, part, false);
    // If several blocks cross above a part of the wall, the part belongs to the highest one.
    const auto highest =
        std::ranges::max_element(part.crossing, {}, [&](int block) { return blocks.GetAt(block)->GetEaveElevation(); });
    if (highest != part.crossing.end() &&
        blocks.GetAt(*highest)->GetEaveElevation() > blocks.GetAt(part.block)->GetEaveElevation())
      std::swap(*highest, part.block);
    std::ranges::copy(part.crossing, std::back_inserter(part.wallBlocks));
    parts.push_back(part);
  }
  return parts;
}
}  // namespace

std::vector<WindStrip> FindWalls(const WStructure& structure) {
  std::vector<WindStrip> strips;
  for (int level = 1; level <= structure.GetLevelCount(); ++level) {
    const WStorey& storey = structure.GetStorey(level);
    for (const Side side : Sides) {
      for (int index : storey.faces[side].GetWalls()) {
        const WShearWall& wall = *structure.walls.GetAt(index);
        WindStrip strip;
        strip.level = level;
        strip.side = side;
        strip.constant = wall.GetPlaneCoordinate();
        strip.base.fill(storey.elevation);
        strip.height.fill(storey.height);
        const std::vector<BlockPiece> pieces = GetBlockPieces(wall, structure.blocks);
        if (pieces.size() > 1)
          for (const BlockPiece& piece : pieces) strip.wallBlocks.push_back(piece.block);
        for (const BlockPiece& piece : pieces) {
          if (piece.block < 0 || piece.block >= structure.blocks.GetSize()) continue;
          strip.block = piece.block;
          strip.start = piece.start;
          strip.end = piece.end;
          WindStrip part = strip;
          std::ranges::copy(FindBlocksOnWall(structure.blocks, part, true), std::back_inserter(part.wallBlocks));
          for (const WindStrip& stretch : CutAtCrossingBlocks(structure.blocks, part)) AddWall(strips, stretch);
        }
      }
    }
  }
  return strips;
}

std::vector<WindStrip> FindWallStrips(const WStructure& structure) {
  std::vector<WindStrip> strips;
  for (const WindStrip& wall : FindWalls(structure)) {
    const WStorey& storey = structure.GetStorey(wall.level);
    const float half = storey.height / 2;
    WindStrip upper = wall;
    upper.base.fill(storey.elevation + half);
    float top = structure.storeys.at(static_cast<size_t>(wall.level)).elevation;
    const WBlock& block = *structure.blocks.GetAt(wall.block);
    const float eave = block.GetEaveElevation();
    if (block.GetTopStoreyIndex() == wall.level && eave > top) {
      top = eave;  // the wall reaches up to the eave if that is above the next floor
    } else if (block.GetTopStoreyIndex() == wall.level && eave > upper.base[Start] && eave < top) {
      // Above the eave the wind meets the wall of a higher block that overlaps this
      // block. This wall becomes a strip of its own.
      WindStrip above = upper;
      std::ranges::copy(FindHigherBlocksOnGround(structure.blocks, wall), std::back_inserter(above.wallBlocks));
      if (above.wallBlocks.size() > wall.wallBlocks.size()) {
        above.base.fill(eave);
        above.height.fill(top - eave);
        strips.push_back(above);
        top = eave;
      }
    }
    upper.height.fill(top - upper.base[Start]);
    strips.push_back(upper);
    if (wall.level == 1) continue;
    WindStrip lower = wall;
    lower.level = wall.level - 1;
    lower.height.fill(half);
    strips.push_back(lower);
  }
  return strips;
}

std::vector<WindStrip> FindRoofStrips(const WStructure& structure,
                                      const std::function<bool(const WRoofPanel&)>& isCut) {
  std::vector<WindStrip> strips;
  for (int index = 0; index < structure.blocks.GetSize(); ++index) {
    const WBlock& block = *structure.blocks.GetAt(index);
    if (block.IsFlatRoof() || block.GetTopStoreyIndex() < 1) continue;
    for (const WRoofPanel& panel : block.panels) {
      WindStrip strip;
      strip.level = std::min(block.GetTopStoreyIndex(), structure.GetLevelCount());
      strip.block = index;
      strip.side = panel.side;
      strip.constant = block.GetSideCoordinate(panel.side);
      switch (panel.type) {
        case WRoofPanelType::Gable: strip.target = WindTarget::Wall | WindTarget::GableEnd; break;
        case WRoofPanelType::Hip:
        case WRoofPanelType::Plane:
          strip.target = panel.IsVertical() ? WindTarget::Roof | WindTarget::AtticWall : WindTarget::Roof;
          break;
        case WRoofPanelType::Joined: strip.target = WindTarget::Wall | WindTarget::GableEnd; break;
        default: continue;
      }
      std::vector<FaceOutline> covers;
      if (panel.type == WRoofPanelType::Joined)
        covers = FindRoofsBeside(structure.blocks, panel);
      else if (panel.IsVertical() && FindNextUnderRoof(structure.blocks, block, panel.side))
        continue;
      else if (isCut && isCut(panel))
        covers = FindCoveredParts(panel, structure.blocks);
      if (panel.IsVertical() && panel.type != WRoofPanelType::Joined)
        std::ranges::copy(FindRoofsAgainst(structure.blocks, panel), std::back_inserter(covers));
      for (const FaceSlice& slice : CutAway(GetOutline(panel), covers)) {
        strips.push_back(SetSlice(strip, slice));
        strips.back().target = strip.target | GetPiece(panel, slice);
      }
    }
  }
  return strips;
}

std::vector<WindStrip> FindFlatRoofs(const WStructure& structure) {
  std::vector<WindStrip> strips;
  for (int index = 0; index < structure.blocks.GetSize(); ++index) {
    const WBlock& block = *structure.blocks.GetAt(index);
    if (!block.IsFlatRoof() || block.GetTopStoreyIndex() < 1) continue;
    for (const Side side : {Side::South, Side::West}) {
      const WBlock::PlanExtent face = block.GetExtentAlong(side);
      WindStrip strip;
      strip.level = std::min(block.GetTopStoreyIndex(), structure.GetLevelCount());
      strip.block = index;
      strip.side = side;
      strip.constant = block.GetSideCoordinate(side);
      strip.start = face.start;
      strip.end = face.end;
      strip.base.fill(block.GetEaveElevation());
      strip.height.fill(block.GetSideLength(Next(side)));
      strip.target = WindTarget::Roof;
      strips.push_back(strip);
    }
  }
  return strips;
}

FaceOutline GetOutline(const WindStrip& strip) {
  return {{strip.start, strip.base[Start]},
          {strip.start, strip.base[Start] + strip.height[Start]},
          {strip.end, strip.base[End] + strip.height[End]},
          {strip.end, strip.base[End]}};
}

std::vector<WindStrip> CutAway(const WindStrip& strip, const std::vector<FaceOutline>& covers) {
  std::vector<WindStrip> parts;
  for (const FaceSlice& slice : CutAway(GetOutline(strip), covers)) parts.push_back(SetSlice(strip, slice));
  return parts;
}

std::vector<WindStrip> CutAtElevation(const WindStrip& strip, float elevation, bool below) {
  const auto [low, high] = std::minmax({elevation, below ? strip.GetTop() : strip.GetBottom()});
  const FaceOutline rest{{strip.start, low}, {strip.start, high}, {strip.end, high}, {strip.end, low}};
  const bool reaches = below ? strip.GetTop() > elevation : strip.GetBottom() < elevation;
  return CutAway(strip, reaches ? std::vector<FaceOutline>{rest} : std::vector<FaceOutline>());
}
