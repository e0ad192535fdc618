#include "building/structure/LevelOutline.h"

#include <algorithm>
#include <iterator>

#include "building/structure/FloorAbove.h"
#include "common/geometry/PlanSegments.h"
#include "common/units/UnitConversion.h"

namespace {

// Coordinates that are closer to each other than this count as equal.
float GetNear() {
  return ToInternalLength(1, Imperial, Scale::Inch);
}

// Returns the least width of open ground, and the least length of a wall, that counts. Narrower strips are gaps between
// a wall and its block, and shorter walls are ends that stick out.
float GetLeast() {
  return ToInternalLength(1, Imperial, Scale::Foot);
}

using Field = std::array<int, 2>;  // column and row of a field in the grid
struct FieldRange {
  // The fields from column and row `from` up to those of `to`, which aren't included.
  Field from{}, to{};

  bool Has(const FieldRange& other) const {
    return from[0] <= other.from[0] && from[1] <= other.from[1] && to[0] >= other.to[0] && to[1] >= other.to[1];
  }
  bool Has(const Field& field) const { return Has({field, {field[0] + 1, field[1] + 1}}); }
};

struct Ground {
  std::array<bool, 2> walled{};  // true if a wall stands on the field's side of lower x, of lower y
  bool crossed = false;          // a skew wall runs through the field, so a part of the field is floor
  bool drawn = false;            // a block covers the field
  // Covered by the level above, by a roof on posts, or by a block that the user has declared to cover open ground.
  bool roofed = false;
  bool open = false;  // can be reached from outside the building

  bool IsFloor() const { return roofed || !open; }
};

// A grid through the ends of all walls and blocks. Each of its fields is either floor or open ground as a whole. The
// fields at the edge lie outside the building.
class LevelFields {
 public:
  // `above`: the rectangles that the next level covers.
  LevelFields(const WStructure& structure, int level, const std::vector<PlanRect>& above) {
    for (const WBlock* block : structure.blocks)
      if (block->GetTopStoreyIndex() >= level) blocks_.push_back(block);
    for (const WShearWall* wall : structure.walls)
      if (wall->level == level && !wall->IsInterior()) walls_.push_back({wall->GetLowEnd(), wall->GetHighEnd()});
    FindPlaces(above);
    if (!HasUsualSize()) return;
    grounds_.resize(static_cast<size_t>(GetCount(0)) * static_cast<size_t>(GetCount(1)));
    for (const WBlock* block : blocks_)
      VisitFields(GetFields(GetPlan(*block)), [&](const Field& field) {
        At(field).drawn = true;
        At(field).roofed |= block->coversOpenGround;
      });
    for (const PlanRect& part : above)
      VisitFields(GetFields(part), [&](const Field& field) { At(field).roofed = true; });
    for (const PlanSegment& wall : walls_) Build(wall);
    OpenFromOutside();
  }

  LevelOutline GetOutline() {
    LevelOutline outline{.closed = HasUsualSize() && IsClosed()};
    if (outline.closed) {
      RoofPosts();
      outline.parts = FindLargestParts();
    } else {
      for (const WBlock* block : blocks_) outline.parts.push_back(GetPlan(*block));
    }
    return outline;
  }

 private:
  void FindPlaces(const std::vector<PlanRect>& above) {
    const auto add = [&](const PlanRect& rect) {
      for (size_t axis : {0u, 1u}) places_[axis].insert(places_[axis].end(), {rect.low[axis], rect.high[axis]});
    };
    for (const PlanSegment& wall : walls_) add({{wall.from.x, wall.from.y}, {wall.to.x, wall.to.y}});
    for (const WBlock* block : blocks_) add(GetPlan(*block));
    for (const PlanRect& part : above) add(part);
    for (std::vector<float>& each : places_) {
      if (each.empty()) continue;
      const auto [low, high] = std::ranges::minmax(each);
      each.insert(each.end(), {low - 10 * GetLeast(), high + 10 * GetLeast()});
      std::ranges::sort(each);
      const auto [from, to] = std::ranges::unique(each, [](float one, float next) { return next - one < GetNear(); });
      each.erase(from, to);
    }
  }

  int GetCount(int axis) const { return std::max(static_cast<int>(places_.at(axis).size()) - 1, 0); }
  // False if a damaged file has more corners than any house.
  bool HasUsualSize() const {
    constexpr int most = 500;
    return std::max(GetCount(0), GetCount(1)) <= most;
  }
  bool IsOnPlan(const Field& field) const {
    return field[0] >= 0 && field[0] < GetCount(0) && field[1] >= 0 && field[1] < GetCount(1);
  }
  Ground& At(const Field& field) { return grounds_[static_cast<size_t>(field[1] * GetCount(0) + field[0])]; }
  const Ground& At(const Field& field) const { return const_cast<LevelFields*>(this)->At(field); }
  bool IsFloor(const Field& field) const { return IsOnPlan(field) && At(field).IsFloor(); }
  bool IsOpen(const Field& field) const { return !IsOnPlan(field) || (At(field).open && !At(field).roofed); }
  // Returns the rectangle from one field up to another, which isn't included.
  PlanRect GetRect(const Field& from, const Field& to) const {
    PlanRect rect;
    for (size_t axis : {0u, 1u})
      rect.low[axis] = places_[axis][static_cast<size_t>(from[axis])],
      rect.high[axis] = places_[axis][static_cast<size_t>(to[axis])];
    return rect;
  }
  PlanRect GetRect(const Field& field) const { return GetRect(field, {field[0] + 1, field[1] + 1}); }

  // Returns the index of the grid line that is nearest to a coordinate.
  int FindPlace(size_t axis, float place) const {
    const auto next = std::ranges::lower_bound(places_[axis], place);
    const bool isBefore =
        next == places_[axis].end() || (next != places_[axis].begin() && place - *std::prev(next) < *next - place);
    return static_cast<int>(next - places_[axis].begin()) - (isBefore ? 1 : 0);
  }
  FieldRange GetFields(const PlanRect& rect) const {
    return {{FindPlace(0, rect.low[0]), FindPlace(1, rect.low[1])},
            {FindPlace(0, rect.high[0]), FindPlace(1, rect.high[1])}};
  }
  static void VisitFields(const FieldRange& range, const auto& visit) {
    for (int row = range.from[1]; row < range.to[1]; ++row)
      for (int column = range.from[0]; column < range.to[0]; ++column) visit(Field{column, row});
  }
  void VisitAll(const auto& visit) const { VisitFields({{0, 0}, {GetCount(0), GetCount(1)}}, visit); }
  // Calls `visit` for each neighbour of a field, and passes whether a wall stands between the two.
  void VisitNeighbours(const Field& field, const auto& visit) const {
    for (size_t axis : {0u, 1u})
      for (const int step : {-1, 1}) {
        Field next = field;
        next[axis] += step;
        if (IsOnPlan(next)) visit(next, At(step < 0 ? field : next).walled[axis]);
      }
  }

  void Build(const PlanSegment& wall) {
    const Field from{FindPlace(0, wall.from.x), FindPlace(1, wall.from.y)},
        to{FindPlace(0, wall.to.x), FindPlace(1, wall.to.y)};
    for (size_t along : {0u, 1u}) {
      const size_t across = 1 - along;
      if (from[across] != to[across]) continue;
      Field field = from;
      for (field[along] = std::min(from[along], to[along]); field[along] < std::max(from[along], to[along]);
           ++field[along])
        if (IsOnPlan(field)) At(field).walled[across] = true;
    }
    VisitCrossed(wall, [&](const Field& field) { At(field).crossed = true; });
  }

  // Visits the fields that a wall runs through. Only skew walls do that: others run along the borders of fields.
  void VisitCrossed(const PlanSegment& wall, const auto& visit) const {
    const WPoint low = wall.from.Min(wall.to), high = wall.from.Max(wall.to);
    const PlanAxis axis(wall);
    VisitFields(GetFields({{low.x, low.y}, {high.x, high.y}}), [&](const Field& field) {
      const PlanRect rect = GetRect(field);
      double left = 0, right = 0;  // how far the field extends on each side of the wall
      for (const float x : {rect.low[0], rect.high[0]})
        for (const float y : {rect.low[1], rect.high[1]}) {
          left = std::max(left, axis.Across({x, y}));
          right = std::max(right, -axis.Across({x, y}));
        }
      if (std::min(left, right) > GetNear()) visit(field);
    });
  }

  // Marks the open ground: all fields that can be reached from outside the blocks without crossing a wall. Courtyards
  // are open ground too, since no block covers them.
  void OpenFromOutside() {
    std::vector<Field> reached;
    const auto open = [&](const Field& field) {
      Ground& ground = At(field);
      if (ground.open || ground.crossed) return;
      ground.open = true;
      reached.push_back(field);
    };
    VisitAll([&](const Field& field) {
      const PlanRect rect = GetRect(field);
      if (!At(field).drawn && std::min(rect.GetExtent(0), rect.GetExtent(1)) >= GetLeast()) open(field);
    });
    while (!reached.empty()) {
      const Field from = reached.back();
      reached.pop_back();
      VisitNeighbours(from, [&](const Field& next, bool walled) {
        if (!walled) open(next);
      });
    }
  }

  // True if no wall has open ground on both sides.
  bool IsClosed() const {
    bool closed = true;
    VisitAll([&](const Field& field) {
      const PlanRect rect = GetRect(field);
      for (size_t axis : {0u, 1u}) {
        Field before = field;
        --before[axis];
        if (At(field).walled[axis] && IsOpen(field) && IsOpen(before) &&
            rect.GetExtent(axis == 0 ? 1 : 0) >= GetLeast())
          closed = false;
      }
    });
    return closed && std::ranges::none_of(walls_, [&](const PlanSegment& wall) { return IsSkewAndFree(wall); });
  }
  bool IsSkewAndFree(const PlanSegment& wall) const {
    const PlanAxis axis(wall);
    std::array<bool, 2> open{};  // open ground on the right and on the left of the wall
    VisitCrossed(wall, [&](const Field& field) {
      VisitNeighbours(field, [&](const Field& next, bool walled) {
        const PlanRect rect = GetRect(next);
        const WPoint middle((rect.low[0] + rect.high[0]) / 2, (rect.low[1] + rect.high[1]) / 2);
        if (!walled && !At(next).crossed && IsOpen(next)) open[axis.Across(middle) > 0 ? 1 : 0] = true;
      });
    });
    return open[0] && open[1];
  }

  // Counts the ground below roofs on posts as floor. A block is such a roof if there is no floor below it,
  // except where another block extends into it.
  void RoofPosts() {
    std::vector<FieldRange> plans, onPosts;
    for (const WBlock* block : blocks_) plans.push_back(GetFields(GetPlan(*block)));
    for (const FieldRange& plan : plans) {
      bool hasFloor = false;
      VisitFields(plan, [&](const Field& field) {
        const auto isOfOther = [&](const FieldRange& other) { return !plan.Has(other) && other.Has(field); };
        hasFloor = hasFloor || (IsFloor(field) && std::ranges::none_of(plans, isOfOther));
      });
      if (!hasFloor) onPosts.push_back(plan);
    }
    for (const FieldRange& plan : onPosts) VisitFields(plan, [&](const Field& field) { At(field).roofed = true; });
  }

  std::vector<PlanRect> FindLargestParts() const {
    std::vector<PlanRect> parts;
    for (int first = 0; first < GetCount(1); ++first) {
      // For each column of the grid: true if all its fields in the rows from `first` to `last` are floor.
      std::vector<bool> common(static_cast<size_t>(GetCount(0)) + 1, true);
      common.back() = false;
      for (int last = first; last < GetCount(1); ++last) {
        int from = -1;  // first grid column of a stretch of floor; -1: none has begun
        bool any = false;
        for (int column = 0; column <= GetCount(0); ++column) {
          const auto index = static_cast<size_t>(column);
          common[index] = common[index] && IsFloor({column, last});
          any |= common[index];
          if (common[index] && from < 0) from = column;
          if (common[index] || from < 0) continue;
          if (!IsAllFloor(from, column, first - 1) && !IsAllFloor(from, column, last + 1))
            parts.push_back(GetRect({from, first}, {column, last + 1}));
          from = -1;
        }
        if (!any) break;
      }
    }
    return parts;
  }
  bool IsAllFloor(int from, int to, int row) const {
    for (int column = from; column < to; ++column)
      if (!IsFloor({column, row})) return false;
    return true;
  }

  std::vector<const WBlock*> blocks_;
  std::vector<PlanSegment> walls_;
  std::array<std::vector<float>, 2> places_;
  std::vector<Ground> grounds_;
};

}  // namespace

float LevelOutline::GetArea() const {
  float area = 0;
  for (size_t i = 0; i < parts.size(); ++i)
    for (const PlanRect& rest : CutOut(parts[i], {parts.begin(), parts.begin() + static_cast<std::ptrdiff_t>(i)}))
      area += rest.GetArea();
  return area;
}

std::vector<PlanRect> LevelOutline::FindOpenGround(const PlanRect& surface) const {
  std::vector<PlanRect> open = CutOut(surface, parts);
  std::erase_if(open, [](const PlanRect& each) { return std::min(each.GetExtent(0), each.GetExtent(1)) < GetNear(); });
  return open;
}

std::vector<LevelOutline> FindOutlines(const WStructure& structure) {
  const int levels = std::max(structure.GetLevelCount(), structure.blocks.GetMaxTopStoreyIndex());
  std::vector<LevelOutline> outlines(static_cast<size_t>(std::max(levels, 0)));
  // The area on which the next level above stands. Empty if the exterior walls there don't form a closed outline,
  // since blocks don't show what they cover.
  std::vector<PlanRect> above;
  for (int level = levels; level >= 1; --level) {
    LevelOutline& outline = outlines[static_cast<size_t>(level - 1)];
    outline = LevelFields(structure, level, above).GetOutline();
    if (!outline.closed) {
      above.clear();
      continue;
    }
    // Where a storey projects beyond this level, this level has no floor.
    const LevelOutline own = above.empty() ? outline : LevelFields(structure, level, {}).GetOutline();
    above = own.closed ? own.parts : outline.parts;
  }
  return outlines;
}

std::vector<PlanRect> FindFloorAbove(const WStructure& structure, const std::vector<LevelOutline>& outlines,
                                     int level) {
  const LevelOutline& own = outlines.at(static_cast<size_t>(level) - 1);
  if (level == std::ssize(outlines)) return own.parts;
  if (level + 1 < std::ssize(outlines)) {  // leaves out what only storeys further up cover
    const LevelOutline next = LevelFields(structure, level + 1, {}).GetOutline();
    const LevelOutline below = LevelFields(structure, level, next.parts).GetOutline();
    if (next.closed && below.closed) return below.parts;
  }
  std::vector<PlanRect> floor = own.parts;
  const LevelOutline& above = outlines[static_cast<size_t>(level)];
  // Between closed outlines, the lower one already has the storey that stands on it.
  if (!own.closed || !above.closed) std::ranges::copy(above.parts, std::back_inserter(floor));
  return floor;
}
