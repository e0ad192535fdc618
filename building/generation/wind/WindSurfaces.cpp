#include "building/generation/wind/WindSurfaces.h"

#include <algorithm>

#include "building/blocks/BlockPieces.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
constexpr auto Start = static_cast<size_t>(WLoadEnd::Start), End = static_cast<size_t>(WLoadEnd::End);

float GetTolerance() {
  return ToInternalLength(1, Metric, Scale::Millimetre);
}

// Walls of one block and plane that meet are one stretch.
void AddWall(std::vector<WindStrip>& strips, const WindStrip& wall) {
  for (WindStrip& known : strips) {
    const bool sameWall = known.level == wall.level && known.side == wall.side && known.block == wall.block &&
                          AreEqual(known.constant, wall.constant, GetTolerance());
    const bool meet = wall.start <= known.end + GetTolerance() && known.start <= wall.end + GetTolerance();
    if (!sameWall || !meet) continue;
    WindStrip joined = known;
    joined.start = std::min(known.start, wall.start);
    joined.end = std::max(known.end, wall.end);
    strips.erase(strips.begin() + (&known - strips.data()));
    return AddWall(strips, joined);
  }
  strips.push_back(wall);
}

void AddPanel(std::vector<WindStrip>& strips, const WRoofPanel& panel, WindStrip strip) {
  constexpr int Upwards = 2;
  for (const WPanelStretch& stretch : panel.GetStretches(strip.side % 2, Upwards)) {
    strip.start = stretch.start;
    strip.end = stretch.end;
    strip.height[Start] = stretch.atStart;
    strip.height[End] = stretch.atEnd;
    strip.base = stretch.low;
    strips.push_back(strip);
  }
}
}  // namespace

std::vector<WindStrip> FindWalls(const WStructure& structure) {
  std::vector<WindStrip> strips;
  for (int level = 1; level <= structure.GetLevelCount(); ++level) {
    const WStorey& storey = structure.GetStorey(level);
    for (int side = 0; side < 4; ++side) {
      for (int index : storey.faces[static_cast<size_t>(side)].GetWalls()) {
        const WShearWall& wall = *structure.walls[index];
        WindStrip strip;
        strip.level = level;
        strip.side = side;
        strip.constant = wall.GetPlaneCoordinate();
        strip.base = storey.elevation;
        strip.height.fill(storey.height);
        for (const BlockPiece& piece : GetBlockPieces(wall, structure.blocks)) {
          if (piece.block < 0 || piece.block >= structure.blocks.GetSize()) continue;
          strip.block = piece.block;
          strip.start = piece.start;
          strip.end = piece.end;
          AddWall(strips, strip);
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
    upper.base = storey.elevation + half;
    upper.height.fill(half + structure.storeys.at(static_cast<size_t>(wall.level)).floorDepth);
    strips.push_back(upper);
    if (wall.level == 1) continue;
    WindStrip lower = wall;
    lower.level = wall.level - 1;
    lower.height.fill(half);
    strips.push_back(lower);
  }
  return strips;
}

std::vector<WindStrip> FindRoofStrips(const WStructure& structure) {
  std::vector<WindStrip> strips;
  for (int index = 0; index < structure.blocks.GetSize(); ++index) {
    const WBlock& block = *structure.blocks[index];
    if (block.IsFlatRoof() || block.GetTopStoreyIndex() < 1) continue;
    for (const WRoofPanel& panel : block.panels) {
      WindStrip strip;
      strip.level = std::min(block.GetTopStoreyIndex(), structure.GetLevelCount());
      strip.block = index;
      strip.side = panel.side;
      strip.constant = block.GetSideCoordinate(panel.side);
      switch (panel.type) {
        case WRoofPanelType::Gable: strip.target = WindTarget::Wall | WindTarget::GableEnd; break;
        case WRoofPanelType::Hip: strip.target = WindTarget::Roof; break;
        case WRoofPanelType::Plane:
          strip.target = panel.IsVertical() ? WindTarget::Roof | WindTarget::AtticWall : WindTarget::Roof;
          break;
        default: continue;
      }
      AddPanel(strips, panel, strip);
    }
  }
  return strips;
}
