#include "building/structure/PlanShape.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "building/structure/BuildingQueries.h"
#include "building/structure/PieceRulesOnLine.h"
#include "building/walls/PostReach.h"
#include "common/geometry/PlanSegments.h"
#include "common/units/UnitConversion.h"

namespace {
// A grid through all edges of the rectangles that make up a level.
class PlanGrid {
 public:
  explicit PlanGrid(const LevelOutline& outline) : parts_(outline.parts) {
    for (const auto& [low, high] : parts_) {
      x_.insert(x_.end(), {low[0], high[0]});
      y_.insert(y_.end(), {low[1], high[1]});
    }
    JoinEdges(x_);
    JoinEdges(y_);
  }

  std::pair<float, float> GetSize() const {
    return parts_.empty() ? std::pair(0.0f, 0.0f) : std::pair(x_.back() - x_.front(), y_.back() - y_.front());
  }
  bool HasReentrantCorner() const {
    for (int i = 1; i + 1 < std::ssize(x_); ++i)
      for (int j = 1; j + 1 < std::ssize(y_); ++j)
        for (const int right : {0, 1})
          for (const int up : {0, 1})
            if (IsReentrant(i, j, right, up)) return true;
    return false;
  }

 private:
  static void JoinEdges(std::vector<float>& edges) {
    const float near = ToInternalLength(1, Imperial, Scale::Inch);
    std::ranges::sort(edges);
    const auto last = std::unique(edges.begin(), edges.end(), [&](float a, float b) { return b - a < near; });
    edges.erase(last, edges.end());
  }

  // True if the cell whose low corner lies at the edges `i` and `j` is part of the building.
  bool IsBuilt(int i, int j) const {
    if (i < 0 || j < 0 || i + 1 >= std::ssize(x_) || j + 1 >= std::ssize(y_)) return false;
    const float x = (x_[i] + x_[i + 1]) / 2, y = (y_[j] + y_[j + 1]) / 2;
    return std::ranges::any_of(parts_, [&](const PlanRect& part) {
      return x > part.low[0] && x < part.high[0] && y > part.low[1] && y < part.high[1];
    });
  }

  // True if only one of the four cells around a corner is open, namely the one on the side of `right` and `up`, and
  // both wings beyond the corner are long enough.
  bool IsReentrant(int i, int j, int right, int up) const {
    for (const int a : {0, 1})
      for (const int b : {0, 1})
        if (IsBuilt(i - 1 + a, j - 1 + b) == (a == right && b == up)) return false;
    int endX = i, endY = j;  // ends of the wings beyond the corner
    while (IsBuilt(right ? endX : endX - 1, j - up)) endX += right ? 1 : -1;
    while (IsBuilt(i - right, up ? endY : endY - 1)) endY += up ? 1 : -1;
    constexpr float share = 0.15f;
    return std::abs(x_[endX] - x_[i]) > share * (x_.back() - x_.front()) &&
           std::abs(y_[endY] - y_[j]) > share * (y_.back() - y_.front());
  }

  const std::vector<PlanRect>& parts_;
  std::vector<float> x_, y_;
};
}  // namespace

bool HasReentrantCorner(const std::vector<LevelOutline>& outlines) {
  return std::ranges::any_of(outlines,
                             [](const LevelOutline& outline) { return PlanGrid(outline).HasReentrantCorner(); });
}

bool HasSetback(const std::vector<LevelOutline>& outlines) {
  constexpr float most = 1.3f;
  for (size_t level = 1; level < outlines.size(); ++level) {
    const auto [x, y] = PlanGrid(outlines[level]).GetSize();
    const auto [belowX, belowY] = PlanGrid(outlines[level - 1]).GetSize();
    if (belowX > most * x || belowY > most * y) return true;
  }
  return false;
}

std::vector<const WShearWall*> GetWallsInEarthquakes(const WStructure& structure, const PieceRules& rules, int line,
                                                     int level) {
  std::vector<const WShearWall*> resisting;
  for (const int index : structure.lines[static_cast<size_t>(line)].walls) {
    const WShearWall& wall = *structure.walls.GetAt(index);
    if (wall.level != level || !wall.IsShearWall()) continue;
    if (wall.IsProprietary() || wall.type == WallType::ForceTransfer ||
        (!AreBothSidesExcluded(wall, WForceGroup::Seismic, rules) &&
         !AreAllSegmentsExcluded(wall, WForceGroup::Seismic, rules)))
      resisting.push_back(&wall);
  }
  return resisting;
}

float GetOffsetFromBelow(const WShearWall& wall, const std::vector<const WShearWall*>& below) {
  std::vector<float> edges{wall.GetStart(), wall.GetEnd()};
  for (const WShearWall* lower : below)
    for (const float edge : {lower->GetStart(), lower->GetEnd()})
      if (edge > wall.GetStart() && edge < wall.GetEnd()) edges.push_back(edge);
  std::ranges::sort(edges);
  float farthest = 0;
  for (size_t i = 1; i < edges.size(); ++i) {
    // Walls that only overlap at a corner of the building don't stand on one another.
    if (edges[i] - edges[i - 1] <= GetPostReach()) continue;
    const float middle = (edges[i - 1] + edges[i]) / 2;
    std::optional<float> nearest;
    for (const WShearWall* lower : below) {
      if (lower->GetStart() > middle || lower->GetEnd() < middle) continue;
      const float distance = std::abs(lower->GetPlaneCoordinate() - wall.GetPlaneCoordinate());
      nearest = std::min(distance, nearest.value_or(distance));
    }
    farthest = std::max(farthest, nearest.value_or(0));
  }
  return farthest;
}

bool IsFarBeside(const WStructure& structure, const WShearWall& wall, float offset) {
  return offset > GetMinFloorDepth(structure, wall.level - 1, wall.level) + GetPlanResolution();
}

bool HasEndingLine(const WStructure& structure, const LayoutDesignSettings& settings) {
  const int category = GetWallCategory(structure.site, settings);
  for (int line = 0; line < std::ssize(structure.lines); ++line) {
    std::vector<const WShearWall*> below;
    for (int level = 1; level <= structure.GetLevelCount(); ++level) {
      std::vector<const WShearWall*> walls =
          GetWallsInEarthquakes(structure, GetPieceRules(structure, settings, category, line, level), line, level);
      const bool ends = std::ranges::any_of(walls, [&](const WShearWall* wall) {
        return below.empty() || IsFarBeside(structure, *wall, GetOffsetFromBelow(*wall, below));
      });
      if (ends && level > 1) return true;
      below = std::move(walls);
    }
  }
  return false;
}

bool HasIrregularPlan(const WStructure& structure, const std::vector<LevelOutline>& outlines,
                      const LayoutDesignSettings& settings) {
  return structure.site.seismic.HasIrregularity(SiteIrregularity::PlanShape) || HasReentrantCorner(outlines) ||
         HasEndingLine(structure, settings);
}
