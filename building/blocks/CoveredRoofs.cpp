#include "building/blocks/CoveredRoofs.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "building/blocks/BlockPieces.h"
#include "common/units/Numerics.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

// The space behind a plane. `closed`: points in the plane itself count as inside.
struct HalfSpace {
  WPoint place, outwards;
  bool closed = true;
};
using Solid = std::vector<HalfSpace>;  // a convex body: what lies inside all its half-spaces

void AddSides(Solid& solid, const WPoint& low, const WPoint& high) {
  solid.push_back({low, -X_AXIS});
  solid.push_back({low, -Y_AXIS});
  solid.push_back({high, X_AXIS});
  solid.push_back({high, Y_AXIS});
}

Solid GetStoreys(const WBlock& block) {
  Solid solid;
  const WPoint low = block.GetOrigin();
  WPoint high(low.x + block.GetWidthX(), low.y + block.GetDepthY(), block.GetEaveElevation());
  AddSides(solid, low, high);
  solid.push_back({high, Z_AXIS});
  return solid;
}

// Limits the part of a roof that continues over a neighbour: in plan it ends at the valleys on both sides of its ridge.
void AddValleys(Solid& solid, const WBlock& block, const WRoofPanel& joined, Side seenSide) {
  const WPoint low = block.GetOrigin();
  const WPoint middle(low.x + block.GetWidthX() / 2, low.y + block.GetDepthY() / 2, low.z);
  for (const auto& [eave, ridge] : {std::pair(0, 1), std::pair(3, 2)}) {
    const WPoint from = joined.GetVertex(eave), along = (joined.GetVertex(ridge) - from).InPlan();
    if (along.GetLength() < ToInternalLength(1, Metric, Scale::Millimetre)) continue;
    WPoint outwards = along.Cross(Z_AXIS).GetUnitVector();
    if ((middle - from).Dot(outwards) > 0) outwards = -outwards;
    solid.push_back({from, outwards});
  }
  // On the slope that this roof runs into, everything below the roof is sheltered from the wind, so the space needs no
  // lower limit there. But the end of the roof may also hang over another slope of the neighbour, beyond a hip. The
  // wind blows in below this hanging end, so only what lies above the end is sheltered.
  if (seenSide == Opposite(joined.side)) return;
  WPoint below =
      (joined.GetVertex(2) - joined.GetVertex(0)).Cross(joined.GetVertex(3) - joined.GetVertex(1)).GetUnitVector();
  if (below.z > 0) below = -below;
  solid.push_back({joined.GetVertex(0), below});
}

// Returns the space between the eaves and the slopes of a block's roof, where panels of other roofs are sheltered from
// the wind. If the roof continues over a neighbour, the space reaches to the end of the ridge there. `closed`: points
// in the slopes themselves count as inside. `seenSide`: the side of their block on which the panels in question lie.
Solid GetAttic(const WBlock& block, bool closed, Side seenSide) {
  Solid solid;
  constexpr float most = std::numeric_limits<float>::max();
  WPoint low(most, most, most), high(-most, -most, -most);
  for (const WRoofPanel& panel : block.panels) {
    for (int i = 0; i < panel.GetVertexCount(); ++i) {
      low = low.Min(panel.GetVertex(i));
      high = high.Max(panel.GetVertex(i));
    }
    if (panel.type == WRoofPanelType::Joined && !panel.IsVertical()) AddValleys(solid, block, panel, seenSide);
    const bool slopes = panel.type == WRoofPanelType::Plane || panel.type == WRoofPanelType::Hip;
    if (!slopes || panel.IsVertical() || panel.GetVertexCount() != 4) continue;
    WPoint normal =
        (panel.GetVertex(2) - panel.GetVertex(0)).Cross(panel.GetVertex(3) - panel.GetVertex(1)).GetUnitVector();
    if (normal.z < 0) normal = -normal;
    solid.push_back({panel.GetVertex(0), normal, closed});
  }
  AddSides(solid, low, high);
  solid.push_back({low, -Z_AXIS});
  return solid;
}

bool LiesInGable(const WRoofPanel& panel, const WBlock& block) {
  const WRoofPanel& beside = block.panels[panel.side];
  return panel.IsVertical() && beside.IsVertical() && beside.type != WRoofPanelType::Joined &&
         AreEqual(panel.block->GetSideCoordinate(panel.side), block.GetSideCoordinate(panel.side),
                  ToInternalLength(1, Metric, Scale::Millimetre));
}

WPointArray Clip(const WPointArray& polygon, const HalfSpace& space) {
  const float tolerance = ToInternalLength(1, Metric, Scale::Millimetre);
  const float limit = space.closed ? tolerance : -tolerance;
  WPointArray inside;
  for (size_t i = 0; i < polygon.size(); ++i) {
    const WPoint &from = polygon[i], &to = polygon[(i + 1) % polygon.size()];
    const float before = (from - space.place).Dot(space.outwards) - limit;
    const float after = (to - space.place).Dot(space.outwards) - limit;
    if (before <= 0) inside.push_back(from);
    if ((before <= 0) != (after <= 0)) inside.push_back(from + (to - from) * (before / (before - after)));
  }
  return inside;
}

FaceOutline LookAt(const WPointArray& polygon, Side side) {
  FaceOutline outline;
  for (const WPoint& point : polygon) outline.push_back({point[Axis(side)], point.z});
  return outline;
}

WPointArray GetVertices(const WRoofPanel& panel) {
  WPointArray vertices;
  for (int i = 0; i < panel.GetVertexCount(); ++i) vertices.push_back(panel.GetVertex(i));
  return vertices;
}

void AddPartWithin(const WRoofPanel& panel, const Solid& solid, std::vector<FaceOutline>& parts) {
  WPointArray part = GetVertices(panel);
  for (const HalfSpace& space : solid) part = Clip(part, space);
  if (part.size() > 2) parts.push_back(LookAt(part, panel.side));
}

}  // namespace

FaceOutline GetOutline(const WRoofPanel& panel) {
  return LookAt(GetVertices(panel), panel.side);
}

std::vector<FaceOutline> FindCoveredParts(const WRoofPanel& panel, const WBlockArray& blocks) {
  std::vector<FaceOutline> covered;
  bool isAfter = false;
  for (const WBlock* block : blocks) {
    if (block == panel.block) {
      isAfter = true;
      continue;
    }
    // Blocks under a common roof don't shelter each other's roof panels from the wind.
    if (&FindFirstUnderRoof(blocks, *block) == &FindFirstUnderRoof(blocks, *panel.block)) continue;
    std::vector<Solid> solids{GetStoreys(*block)};
    // Where gables or slopes of two blocks coincide, the wind acts on those of the first block.
    if (!block->IsFlatRoof() && !(isAfter && LiesInGable(panel, *block)))
      solids.push_back(GetAttic(*block, !isAfter, panel.side));
    for (const Solid& solid : solids) AddPartWithin(panel, solid, covered);
  }
  return covered;
}

std::vector<FaceOutline> FindPartsBehind(const WRoofPanel& panel, const WBlock& block) {
  const WRoofPanel& front = block.panels[panel.side];
  if (block.IsFlatRoof() || front.type == WRoofPanelType::Joined) return {};
  const WPointArray vertices = GetVertices(front);
  // `wind`: a vector that points against the wind.
  WPoint middle, wind = (Axis(panel.side) == 0 ? Y_AXIS : X_AXIS) * Sign(panel.side);
  for (const WPoint& vertex : vertices) middle = middle + vertex * (1.0f / static_cast<float>(vertices.size()));
  Solid solid;
  for (size_t i = 0; i < vertices.size(); ++i) {
    const WPoint& from = vertices[i];
    const WPoint edge = vertices[(i + 1) % vertices.size()] - from;
    // A triangular panel has an edge of length 0.
    if (edge.Cross(wind).GetLength() < ToInternalLength(1, Metric, Scale::Millimetre)) continue;
    WPoint outwards = edge.Cross(wind).GetUnitVector();
    if ((middle - from).Dot(outwards) > 0) outwards = -outwards;
    solid.push_back({from, outwards});
  }
  WPoint normal = (vertices[2] - vertices[0]).Cross(vertices[3] - vertices[1]).GetUnitVector();
  if (normal.Dot(wind) < 0) normal = -normal;
  solid.push_back({vertices[0], normal, false});
  std::vector<FaceOutline> parts;
  AddPartWithin(panel, solid, parts);
  return parts;
}

std::vector<const WRoofPanel*> FindEndsAgainst(const WBlockArray& blocks, const WRoofPanel& end) {
  std::vector<const WRoofPanel*> found;
  if (!end.IsVertical() || end.type == WRoofPanelType::Joined) return found;
  for (const WBlock* other : blocks.GetSideNeighbours(*end.block, end.side)) {
    const WRoofPanel& facing = other->panels[Opposite(end.side)];
    if (other->GetTopStoreyIndex() == end.block->GetTopStoreyIndex() && !other->IsFlatRoof() && facing.IsVertical() &&
        facing.type != WRoofPanelType::Joined)
      found.push_back(&facing);
  }
  return found;
}

std::vector<FaceOutline> FindRoofsAgainst(const WBlockArray& blocks, const WRoofPanel& end) {
  const float eave = end.block->GetEaveElevation();
  std::vector<FaceOutline> covers;
  for (const WRoofPanel* facing : FindEndsAgainst(blocks, end)) {
    const WBlock& other = *facing->block;
    const float top = other.GetEaveElevation();
    FaceOutline outline = GetOutline(*facing);
    // Where the blocks overlap, the high side of a shed roof may lie beyond the plane of `end`. In that plane the
    // shed roof is lower than at its high side.
    if (other.IsPlaneSide(facing->side)) {
      const float overlap = std::abs(other.GetSideCoordinate(facing->side) - end.block->GetSideCoordinate(end.side));
      const float drop = overlap * std::tan(DegreesToRadians(other.panels[end.side].slope));
      for (FacePoint& point : outline) point.elevation = std::max(point.elevation - drop, top);
    }
    covers.push_back(outline);
    const WBlock::PlanExtent face = other.GetExtentAlong(end.side);
    if (top > eave) covers.push_back({{face.start, eave}, {face.start, top}, {face.end, top}, {face.end, eave}});
  }
  return covers;
}

std::vector<FaceOutline> FindRoofsBeside(const WBlockArray& blocks, const WRoofPanel& end) {
  const WBlock& block = *end.block;
  const float low = block.GetEaveElevation();
  std::vector<FaceOutline> covers;
  for (const WBlock* other : blocks.GetSideNeighbours(block, end.side)) {
    const int above = other->GetTopStoreyIndex() - block.GetTopStoreyIndex();
    if (above < 0 || (above == 0 && other->IsFlatRoof())) continue;
    const WBlock::PlanExtent face = other->GetExtentAlong(end.side);
    const float eave = other->GetEaveElevation();
    if (above > 0) covers.push_back({{face.start, low}, {face.start, eave}, {face.end, eave}, {face.end, low}});
    if (other->IsFlatRoof()) continue;
    for (const Side side : {end.side, Opposite(end.side)}) {
      const WRoofPanel& panel = other->panels[side];
      if (panel.type != WRoofPanelType::Joined) covers.push_back(GetOutline(panel));
    }
  }
  return covers;
}
