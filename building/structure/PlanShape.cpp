#include "building/structure/PlanShape.h"

#include <algorithm>
#include <vector>

#include "building/structure/PieceRulesOnLine.h"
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

bool HasEndingLine(const WStructure& structure, const LayoutDesignSettings& settings) {
  const int category = GetWallCategory(structure.site, settings);
  const auto resists = [&](int line, int level) {
    const PieceRules rules = GetPieceRules(structure, settings, category, line, level);
    return std::ranges::any_of(structure.lines[static_cast<size_t>(line)].walls, [&](int index) {
      const WShearWall& wall = *structure.walls.GetAt(index);
      if (wall.level != level || !wall.IsShearWall()) return false;
      return wall.IsProprietary() || wall.type == WallType::ForceTransfer ||
             (!AreBothSidesExcluded(wall, WForceGroup::Seismic, rules) &&
              !AreAllSegmentsExcluded(wall, WForceGroup::Seismic, rules));
    });
  };
  for (int line = 0; line < std::ssize(structure.lines); ++line) {
    bool below = true;
    for (int level = 1; level <= structure.GetLevelCount(); ++level) {
      const bool hasWall = resists(line, level);
      if (hasWall && !below) return true;
      below = hasWall;
    }
  }
  return false;
}

bool HasIrregularPlan(const WStructure& structure, const std::vector<LevelOutline>& outlines,
                      const LayoutDesignSettings& settings) {
  return structure.site.seismic.HasIrregularity(SiteIrregularity::PlanShape) || HasReentrantCorner(outlines) ||
         HasEndingLine(structure, settings);
}

std::string DescribeShape(const WStructure& structure, const LayoutDesignSettings& settings) {
  const std::vector<LevelOutline> outlines = FindOutlines(structure);
  if (HasReentrantCorner(outlines)) return "Irregular (re-entrant corner)";
  if (HasSetback(outlines)) return "Irregular (setback)";
  return HasEndingLine(structure, settings) ? "Irregular (out-of-plane offset)" : "Regular";
}
