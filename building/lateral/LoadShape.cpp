// Computes a number for the shape of a building, to detect changes since its loads were generated.
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <map>

#include "building/blocks/BlockPieces.h"
#include "building/lateral/GeneratedLoads.h"

namespace {

class Hash {
 public:
  void Add(float value) {
    const auto number = static_cast<uint32_t>(std::lround(value * 16));
    for (int byte = 0; byte < 4; ++byte) hash_ = (hash_ ^ (number >> (8 * byte) & 255)) * 16777619;
  }
  int Get() const { return static_cast<int>(std::max(hash_, 1u)); }

 private:
  uint32_t hash_ = 2166136261;
};

using RoofMeasures = LastGeneration::RoofMeasures;

Hash HashBlocks(const WStructure& structure, const std::vector<RoofMeasures>& roofs) {
  Hash hash;
  for (const WStorey& storey : structure.storeys)
    for (float measure : {storey.elevation, storey.height}) hash.Add(measure);
  for (int i = 0; i < structure.blocks.GetSize(); ++i) {
    const WBlock* block = structure.blocks[i];
    const RoofMeasures& roof = roofs[static_cast<size_t>(i)];
    for (float place : {block->GetOrigin().x, block->GetOrigin().y, block->GetWidthX(), block->GetDepthY()})
      hash.Add(place);
    hash.Add(static_cast<float>(block->GetTopStoreyIndex()));
    for (float ridge : {static_cast<float>(block->ridge), roof[0], roof[1]}) hash.Add(ridge);
    for (size_t side = 0; side < std::size(block->panels); ++side) {
      const WRoofPanel& panel = block->panels[side];
      for (float measure : {static_cast<float>(panel.type), roof[2 + side], panel.overhang}) hash.Add(measure);
    }
  }
  return hash;
}

// Returns a number for the direction of a wall. If the building has several blocks, it also depends on
// the side to which the wall faces, and on the blocks that it belongs to, as its position doesn't
// determine these where blocks meet or overlap.
int GetOuterKind(const WShearWall& wall, const WBlockArray& blocks) {
  constexpr int factor = 31, most = 65521;
  int kind = 2 * static_cast<int>(wall.GetOrientation());
  if (blocks.GetSize() < 2) return kind;
  const std::vector<BlockPiece> pieces = GetBlockPieces(wall, blocks);
  kind = (kind * factor + static_cast<int>(wall.faceIndex)) * factor + static_cast<int>(pieces.size());
  for (const BlockPiece& piece : pieces) kind = (kind * factor + piece.block) % most;
  return kind;
}

// Finds the ends of exterior walls on a level. Where a wall continues in another one of the same kind, there is no end.
std::map<std::array<float, 4>, int> FindOuterEnds(const WStructure& structure) {
  std::map<std::array<float, 4>, int> ends;
  for (const WShearWall* wall : structure.walls) {
    if (wall->IsInterior()) continue;
    const int kind = GetOuterKind(*wall, structure.blocks);
    const auto count = [&](const WPoint& end, int change) {
      const std::array place{static_cast<float>(wall->level), static_cast<float>(kind), std::round(end.x),
                             std::round(end.y)};
      if ((ends[place] += change) == 0) ends.erase(place);
    };
    count(wall->GetLowEnd(), 1);
    count(wall->GetHighEnd(), -1);
  }
  return ends;
}

int HashShape(const WStructure& structure, const std::vector<RoofMeasures>& roofs) {
  Hash hash = HashBlocks(structure, roofs);
  for (const auto& [place, count] : FindOuterEnds(structure)) {
    for (float value : place) hash.Add(value);
    hash.Add(static_cast<float>(count));
  }
  return hash.Get();
}

// True if the roofs differ only by rounding, as when the user enters the displayed values again.
bool AreRoofsAlike(const std::vector<RoofMeasures>& one, const std::vector<RoofMeasures>& other) {
  const float length = ToInternalLength(0.5f, Imperial, Scale::Inch);
  constexpr float degrees = 0.1f;
  return std::ranges::equal(one, other, [&](const RoofMeasures& a, const RoofMeasures& b) {
    for (size_t i = 0; i < a.size(); ++i)
      if (!(std::abs(a[i] - b[i]) <= (i < 2 ? length : degrees))) return false;
    return true;
  });
}

}  // namespace

std::vector<RoofMeasures> GetRoofMeasures(const WStructure& structure) {
  std::vector<RoofMeasures> roofs;
  for (const WBlock* block : structure.blocks) {
    const auto& panels = block->panels;
    roofs.push_back({block->ridgeOffset, block->rise, panels[Side::North].slope, panels[Side::East].slope,
                     panels[Side::South].slope, panels[Side::West].slope});
  }
  return roofs;
}

int GetLoadShape(const WStructure& structure) {
  return HashShape(structure, GetRoofMeasures(structure));
}

bool HasShapeChanged(const WStructure& structure) {
  const LastGeneration& last = structure.generation;
  const std::vector<RoofMeasures> now = GetRoofMeasures(structure);
  const auto isSame = [&](const std::vector<RoofMeasures>& roofs) {
    return last.shape == HashShape(structure, roofs) ||
           last.shape == HashBlocks(structure, roofs).Get();  // older files hold the checksum of the blocks alone
  };
  return last.shape != 0 && !isSame(now) && !(AreRoofsAlike(last.roofs, now) && isSame(last.roofs));
}
