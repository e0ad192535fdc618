#include "building/generation/wind/CoveredRoofs.h"

#include <algorithm>
#include <limits>

#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

// Everything behind a plane. What lies in the plane itself counts as inside where `closed`.
struct HalfSpace {
  WPoint place, outwards;
  bool closed = true;
};
using Solid = std::vector<HalfSpace>;  // convex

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

// Below the slopes, within the outline of the roof. One that runs on over a neighbour reaches as far as its ridge.
Solid GetAttic(const WBlock& block) {
  Solid solid;
  constexpr float most = std::numeric_limits<float>::max();
  WPoint low(most, most, most), high(-most, -most, -most);
  for (const WRoofPanel& panel : block.panels) {
    for (int i = 0; i < panel.GetVertexCount(); ++i) {
      low = low.Min(panel.GetVertex(i));
      high = high.Max(panel.GetVertex(i));
    }
    const bool slopes = panel.type == WRoofPanelType::Plane || panel.type == WRoofPanelType::Hip;
    if (!slopes || panel.IsVertical() || panel.GetVertexCount() != 4) continue;
    WPoint normal =
        (panel.GetVertex(2) - panel.GetVertex(0)).Cross(panel.GetVertex(3) - panel.GetVertex(1)).GetUnitVector();
    if (normal.z < 0) normal = -normal;
    // Two roofs in one plane don't cover one another.
    solid.push_back({panel.GetVertex(0), normal, false});
  }
  AddSides(solid, low, high);
  solid.push_back({low, -Z_AXIS});
  return solid;
}

bool LiesInGable(const WRoofPanel& panel, const WBlock& block) {
  const WRoofPanel& beside = block.panels[static_cast<size_t>(panel.side)];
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

FaceOutline LookAt(const WPointArray& polygon, int side) {
  FaceOutline outline;
  for (const WPoint& point : polygon) outline.push_back({point[side % 2], point.z});
  return outline;
}

WPointArray GetVertices(const WRoofPanel& panel) {
  WPointArray vertices;
  for (int i = 0; i < panel.GetVertexCount(); ++i) vertices.push_back(panel.GetVertex(i));
  return vertices;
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
    std::vector<Solid> solids{GetStoreys(*block)};
    // Of gables that lie upon one another the first one has the wind.
    if (!block->IsFlatRoof() && !(isAfter && LiesInGable(panel, *block))) solids.push_back(GetAttic(*block));
    for (const Solid& solid : solids) {
      WPointArray part = GetVertices(panel);
      for (const HalfSpace& space : solid) part = Clip(part, space);
      if (part.size() > 2) covered.push_back(LookAt(part, panel.side));
    }
  }
  return covered;
}
