#include "building/structure/GableHeight.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <vector>

#include "building/blocks/BlockPieces.h"
#include "building/structure/BuildingQueries.h"
#include "common/geometry/PlanSegments.h"
#include "common/units/Numerics.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
// True if no other outer wall of the same side stands in front of this one, as the wall of an entrance
// may do in the middle of the end of a house.
bool IsOutermost(const WStructure& structure, const WShearWall& wall) {
  const float outwards = Sign(wall.faceIndex), near = GetPlanResolution();
  return std::ranges::none_of(structure.walls, [&](const WShearWall* other) {
    return other->level == wall.level && other->faceIndex == wall.faceIndex &&
           outwards * (other->GetPlaneCoordinate() - wall.GetPlaneCoordinate()) > near &&
           std::min(other->GetEnd(), wall.GetEnd()) - std::max(other->GetStart(), wall.GetStart()) > near;
  });
}

// Returns how far a wall stands behind a side of a block, or nothing if it doesn't carry the end of the roof there.
// Some distance is allowed: inner walls are drawn by hand and may miss the line where two blocks meet, and a block
// extends to the outermost of its outer walls, while others may be set back.
std::optional<float> FindSetback(const WStructure& structure, const WBlock& block, const WRoofPanel& panel,
                                 const WShearWall& wall) {
  if (block.GetTopStoreyIndex() < wall.level || panel.GetEaveOrientation() != wall.GetOrientation()) return {};
  const float near = ToInternalLength(1, Imperial, Scale::Foot);
  const float behind = Sign(panel.side) * (block.GetSideCoordinate(panel.side) - wall.GetPlaneCoordinate());
  if (std::abs(behind) <= near) return behind;
  const bool isOfSide = !wall.IsInterior() && wall.faceIndex == panel.side;
  const float depth = block.GetSideLength(Next(panel.side));
  if (!isOfSide || behind < 0 || behind > depth - near || !IsOutermost(structure, wall)) return {};
  return behind;
}

enum class RoofEnds {
  All,    // finds the mean height of gables and of the high sides of shed roofs
  Sheds,  // finds the greatest height of shed roofs, at their high sides and at their ends
};

// Returns the greatest height of a panel's upper edge above the top of a wall, over the length of that wall.
float GetGreatestHeight(const WRoofPanel& panel, float top, const WLine& along) {
  const int axis = along.GetOrientation() == WLineOrientation::ConstantY ? 0 : 1;
  const auto [from, to] = std::minmax({along.GetPoint1()[axis], along.GetPoint2()[axis]});
  float greatest = 0;
  for (int vertex = 1; vertex < panel.GetVertexCount(); ++vertex) {
    const WPoint low = panel.GetVertex(vertex - 1), high = panel.GetVertex(vertex);
    const float length = high[axis] - low[axis];
    for (const float place : {std::max(from, low[axis]), std::min(to, high[axis])})
      if (length > 0 && place >= low[axis] && place <= high[axis])
        greatest = std::max(greatest, low.z + (place - low[axis]) / length * (high.z - low.z) - top);
  }
  return greatest;
}

// Returns the height of the roof above a wall. Below the high side of a shed roof that slopes down over the wall, the
// height at the wall is less than at the edge of the roof.
float GetRoofHeight(const WRoofPanel& panel, const WBlock& block, const WLine& along, float top, float setback,
                    RoofEnds which) {
  const float slope = block.panels[Opposite(panel.side)].slope;
  const float drop = panel.type == WRoofPanelType::Plane ? setback * std::tan(DegreesToRadians(slope)) : 0;
  const float height =
      which == RoofEnds::Sheds ? GetGreatestHeight(panel, top, along) : panel.GetMeanHeightAboveWall(top, along);
  return std::max(height - std::max(drop, 0.0f), 0.0f);
}

// Returns the height of the block's surface whose wind load goes to the top of this wall.
float GetHeightOverWall(const WBlock& block, Side side, const WShearWall& wall) {
  const float height = wall.GetHeight(WHeightOf::Lower);
  if (block.GetTopStoreyIndex() > wall.level) return height;
  const float roof = block.IsPlaneSide(side) ? block.GetRoofHeight(WRoofHeight::Mean) : block.GetRidgeElevation();
  return roof - wall.GetBaseElevation() - height / 2;
}

// Returns how far above the wall the force of the roofs acts: at the mean height of the gable on this part of
// the wall. An inner wall may have a gable on each side, like that of a house and that of its garage. Then the
// heights of both are averaged, weighted by the forces of the two roofs. These forces are taken as
// proportional to the depth of the roof and, for wind, to its height. Returns 0 if one roof continues over
// both blocks, since there is no gable between them.
float GetHeightOfRoofs(const WStructure& structure, const WShearWall& wall, float start, float end, bool inWind,
                       RoofEnds which) {
  struct Roofs {
    // For each half of the segment: the length below roofs, and this length
    // times the height of the roofs above the wall.
    std::array<float, 2> raised{}, length{};
    float force = 0, greatest = 0;
    float GetMeanHeight() const { return (raised[0] + raised[1]) / std::max(length[0] + length[1], DefaultTolerance); }
  };
  if (std::ranges::none_of(structure.blocks, [&](const WBlock* block) { return HasEaveOnTop(*block, wall); })) return 0;
  std::array<Roofs, 2> sides;
  const float top = wall.GetBaseElevation() + wall.GetHeight(WHeightOf::Lower);
  const int along = wall.GetAlongAxis();
  const std::array places{start, (start + end) / 2, end};
  WPoint from = wall.GetLowEnd(), to = from;
  for (const WBlock* block : structure.blocks)
    for (const WRoofPanel& panel : block->panels) {
      const std::optional<float> setback = FindSetback(structure, *block, panel, wall);
      if (!setback) continue;
      const WPoint &low = block->GetLow(), &high = block->GetHigh();
      const bool bears = (which == RoofEnds::All || block->HasVerticalPlane()) &&
                         StandsOnWall(panel, *block, wall, std::abs(*setback)) &&
                         !FindNextUnderRoof(structure.blocks, *block, panel.side);
      const float roofEnd = GetRoofEnd(structure.blocks, *block, Opposite(panel.side));
      const float reach = std::abs(roofEnd - block->GetSideCoordinate(panel.side));
      Roofs& side = sides[Sign(panel.side) > 0 ? 0 : 1];
      for (const size_t half : {0u, 1u}) {
        from[along] = std::max(places.at(half), low[along]);
        to[along] = std::min(places.at(half + 1), high[along]);
        const float length = to[along] - from[along];
        if (length <= 0) continue;
        side.length.at(half) += length;
        side.force += length * reach * (inWind ? GetHeightOverWall(*block, panel.side, wall) : 1);
        if (!bears) continue;
        const float height = GetRoofHeight(panel, *block, {from, to}, top, *setback, which);
        side.raised.at(half) += length * height;
        side.greatest = std::max(side.greatest, height);
      }
    }
  const auto& [first, second] = sides;
  // True if the roofs on both sides of the wall are alike over this half of the segment. Over the whole segment, two
  // equal roofs would seem alike even if one is a little offset from the other.
  const auto isAlike = [&](size_t half) {
    const float near = ToInternalLength(25, Metric, Scale::Millimetre), length = first.length.at(half);
    return length > 0 && AreEqual(length, second.length.at(half)) &&
           AreEqual(first.raised.at(half) / length, second.raised.at(half) / length, near);
  };
  if (isAlike(0) && isAlike(1)) return 0;
  // The studs of an inner wall reach up to the higher one of two roofs.
  if (which == RoofEnds::Sheds) return std::max(first.greatest, second.greatest);
  const float force = first.force + second.force;
  return force > 0 ? (first.GetMeanHeight() * first.force + second.GetMeanHeight() * second.force) / force : 0;
}

struct WallPart {
  float start = 0, end = 0;
};

// Returns the parts of a wall between two coordinates on which no wall of the next storey stands.
std::vector<WallPart> FindPartsBesideUpperWalls(const WStructure& structure, const WShearWall& wall, float start,
                                                float end) {
  const float near = ToInternalLength(1, Imperial, Scale::Foot);
  std::vector<WallPart> parts{{start, end}};
  for (const WShearWall* above : structure.walls) {
    if (above->level != wall.level + 1 || above->GetOrientation() != wall.GetOrientation() ||
        !AreEqual(above->GetPlaneCoordinate(), wall.GetPlaneCoordinate(), near))
      continue;
    std::vector<WallPart> left;
    for (const WallPart& part : parts) {
      left.push_back({part.start, std::min(part.end, above->GetStart())});
      left.push_back({std::max(part.start, above->GetEnd()), part.end});
    }
    std::erase_if(left, [](const WallPart& part) { return part.end - part.start <= GetPlanTolerance(); });
    parts = std::move(left);
  }
  return parts;
}

float GetRise(const WStructure& structure, const WShearWall& wall, const WallPart& part) {
  return GetHeightOfRoofs(structure, wall, part.start, part.end, false, RoofEnds::Sheds);
}

bool HasShedRoof(const WStructure& structure) {
  return std::ranges::any_of(structure.blocks, [](const WBlock* block) { return block->HasVerticalPlane(); });
}
}  // namespace

float GetGableHeight(const WStructure& structure, const WShearWall& wall, float start, float end, bool inWind) {
  return GetHeightOfRoofs(structure, wall, start, end, inWind, RoofEnds::All);
}

float GetRiseToShedRoof(const WStructure& structure, const WShearWall& wall, float start, float end) {
  float rise = 0;
  if (!HasShedRoof(structure)) return rise;
  for (const WallPart& part : FindPartsBesideUpperWalls(structure, wall, start, end))
    rise = std::max(rise, GetRise(structure, wall, part));
  return rise;
}

float GetRiseOfStuds(const WStructure& structure, const WShearWall& wall, float place) {
  if (!HasShedRoof(structure)) return 0;
  const float beside = ToInternalLength(1, Imperial, Scale::Foot);
  const float at = std::clamp(place, wall.GetStart(), wall.GetEnd());
  const float start = std::max(at - beside, wall.GetStart()), end = std::min(at + beside, wall.GetEnd());
  for (const WallPart& part : FindPartsBesideUpperWalls(structure, wall, start, end))
    if (at >= part.start && at <= part.end) return GetRise(structure, wall, part);
  return 0;
}
