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

// The heights of a roof panel's outline, seen along the wind, at a place of its side.
struct Chord {
  float low = 0, high = 0;
};
Chord GetChord(const std::array<WPoint, 4>& outline, int axis, float position) {
  Chord chord;
  bool any = false;
  for (size_t i = 0; i < outline.size(); ++i) {
    const WPoint &from = outline[i], &to = outline[(i + 1) % outline.size()];
    const float a = from[axis], b = to[axis];
    if (position < std::min(a, b) || position > std::max(a, b) || a == b) continue;
    const float height = from.z + (to.z - from.z) * (position - a) / (b - a);
    chord.low = any ? std::min(chord.low, height) : height;
    chord.high = any ? std::max(chord.high, height) : height;
    any = true;
  }
  return chord;
}

void AddPanel(std::vector<WindStrip>& strips, const WRoofPanel& panel, WindStrip strip) {
  const int axis = strip.side % 2;  // along the side
  std::array<WPoint, 4> outline;
  std::array<float, 4> cuts{};
  for (int i = 0; i < 4; ++i) {
    outline[i] = panel.GetVertex(i);
    cuts[i] = outline[i][axis];
  }
  std::sort(cuts.begin(), cuts.end());
  for (size_t i = 1; i < cuts.size(); ++i) {
    const float length = cuts[i] - cuts[i - 1];
    if (length <= GetTolerance()) continue;
    // The chord changes evenly between the corners, and is measured clear of them.
    const Chord first = GetChord(outline, axis, cuts[i - 1] + length / 4);
    const Chord second = GetChord(outline, axis, cuts[i] - length / 4);
    const float a = first.high - first.low, b = second.high - second.low;
    strip.start = cuts[i - 1];
    strip.end = cuts[i];
    strip.height[Start] = std::max(1.5f * a - 0.5f * b, 0.0f);
    strip.height[End] = std::max(1.5f * b - 0.5f * a, 0.0f);
    strip.base = std::min(first.low, second.low);
    if (std::max(strip.height[0], strip.height[1]) > GetTolerance()) strips.push_back(strip);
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
