#include "building/structure/HouseAndWings.h"

#include <algorithm>
#include <limits>

namespace {

using Field = std::array<int, 2>;  // column and row of a field in the grid

// A grid through all corners of the outline, with the borders between its fields.
class Fields {
 public:
  explicit Fields(const LevelOutline& outline) {
    for (size_t axis : {0u, 1u}) {
      for (const PlanRect& part : outline.parts)
        places_[axis].insert(places_[axis].end(), {part.low[axis], part.high[axis]});
      std::ranges::sort(places_[axis]);
      const auto [from, to] = std::ranges::unique(places_[axis]);
      places_[axis].erase(from, to);
    }
    const size_t count = places_[0].size() * places_[1].size();
    isFloor_.resize(count);
    for (std::vector<bool>& cut : cuts_) cut.resize(count);
    for (int row = 0; row + 1 < GetCount(1); ++row)
      for (int column = 0; column + 1 < GetCount(0); ++column) {
        const float x = GetMiddle(0, column), y = GetMiddle(1, row);
        isFloor_[GetIndex({column, row})] = std::ranges::any_of(outline.parts, [&](const PlanRect& part) {
          return part.low[0] < x && x < part.high[0] && part.low[1] < y && y < part.high[1];
        });
      }
  }

  std::vector<PlanRect> Divide() {
    while (CutShortest()) {
    }
    std::vector<PlanRect> parts;
    std::vector<bool> seen(isFloor_.size());
    for (int row = 0; row + 1 < GetCount(1); ++row)
      for (int column = 0; column + 1 < GetCount(0); ++column) {
        const Field from{column, row};
        if (!IsFloor(from) || seen[GetIndex(from)]) continue;
        Field to = from;  // the field in the opposite corner of this part, which is a rectangle
        while (!IsBorder(0, {to[0] + 1, row})) ++to[0];
        while (!IsBorder(1, {column, to[1] + 1})) ++to[1];
        for (int i = from[0]; i <= to[0]; ++i)
          for (int j = from[1]; j <= to[1]; ++j) seen[GetIndex({i, j})] = true;
        parts.push_back(
            {{GetPlace(0, from[0]), GetPlace(1, from[1])}, {GetPlace(0, to[0] + 1), GetPlace(1, to[1] + 1)}});
      }
    return parts;
  }

 private:
  int GetCount(size_t axis) const { return static_cast<int>(places_[axis].size()); }
  float GetPlace(size_t axis, int index) const { return places_[axis][static_cast<size_t>(index)]; }
  float GetMiddle(size_t axis, int index) const { return (GetPlace(axis, index) + GetPlace(axis, index + 1)) / 2; }
  size_t GetIndex(const Field& field) const { return static_cast<size_t>(field[1] * GetCount(0) + field[0]); }
  bool IsFloor(const Field& field) const {
    return field[0] >= 0 && field[1] >= 0 && field[0] + 1 < GetCount(0) && field[1] + 1 < GetCount(1) &&
           isFloor_[GetIndex(field)];
  }
  // True if the floor ends, or is cut, between this field and the previous one along the axis.
  bool IsBorder(size_t axis, const Field& field) const {
    Field before = field;
    --before[axis];
    return !IsFloor(field) || !IsFloor(before) || cuts_[axis][GetIndex(field)];
  }

  // True if a border starts at this corner and runs along the axis, in the direction of `step`.
  bool IsBorderFrom(const Field& corner, size_t along, int step) const {
    Field field = corner;
    if (step < 0) --field[along];
    return IsBorder(1 - along, field);
  }
  bool HasBorderAcross(const Field& corner, size_t along) const {
    return IsBorderFrom(corner, 1 - along, 1) || IsBorderFrom(corner, 1 - along, -1);
  }

  struct Cut {
    Field from{};
    size_t along = 0;
    int step = 0, count = 0;
    float length = std::numeric_limits<float>::max();
  };
  // Returns the cut from a corner across the floor to the next border.
  Cut FindCut(const Field& corner, size_t along, int step) const {
    Cut cut{.from = corner, .along = along, .step = step};
    Field at = corner;
    do {
      at[along] += step;
      ++cut.count;
    } while (!HasBorderAcross(at, along) && !IsBorderFrom(at, along, step));
    cut.length = std::abs(GetPlace(along, at[along]) - GetPlace(along, corner[along]));
    return cut;
  }
  bool CutShortest() {
    Cut shortest;
    for (int row = 1; row + 1 < GetCount(1); ++row)
      for (int column = 1; column + 1 < GetCount(0); ++column) {
        const Field corner{column, row};
        for (const int right : {-1, 1})
          for (const int up : {-1, 1}) {
            const bool pointsInwards = IsBorderFrom(corner, 0, right) && IsBorderFrom(corner, 1, up) &&
                                       !IsBorderFrom(corner, 0, -right) && !IsBorderFrom(corner, 1, -up);
            if (!pointsInwards) continue;
            for (const Cut& cut : {FindCut(corner, 0, -right), FindCut(corner, 1, -up)})
              if (cut.length < shortest.length) shortest = cut;
          }
      }
    Field field = shortest.from;
    if (shortest.step < 0) --field[shortest.along];
    for (int i = 0; i < shortest.count; ++i, field[shortest.along] += shortest.step)
      cuts_[1 - shortest.along][GetIndex(field)] = true;
    return shortest.count > 0;
  }

  std::array<std::vector<float>, 2> places_;
  std::vector<bool> isFloor_;
  // By axis and field. True: the floor is cut between this field and the previous one along the axis.
  std::array<std::vector<bool>, 2> cuts_;
};

// Returns the length of the border that two parts share perpendicular to an axis, or 0 if they don't touch. They may
// overlap, since a part can have grown over the other.
float GetCommonBorder(const PlanRect& one, const PlanRect& other, size_t axis) {
  const bool touches = one.low[axis] <= other.high[axis] && one.high[axis] >= other.low[axis];
  const size_t along = 1 - axis;
  return touches ? std::min(one.high[along], other.high[along]) - std::max(one.low[along], other.low[along]) : 0;
}

// Merges one part that is no deeper than `least` into the part behind it, which grows by this
// depth. Returns false if there is no such part.
bool MergeStep(std::vector<PlanRect>& parts, float least) {
  for (size_t i = 0; i < parts.size(); ++i)
    for (const size_t axis : {0u, 1u}) {
      const PlanRect step = parts[i];
      if (step.GetExtent(static_cast<int>(axis)) > least) continue;
      const auto behind = std::ranges::max_element(
          parts, {}, [&](const PlanRect& other) { return other == step ? 0 : GetCommonBorder(step, other, axis); });
      if (*behind == step || GetCommonBorder(step, *behind, axis) <= 0) continue;
      behind->low[axis] = std::min(behind->low[axis], step.low[axis]);
      behind->high[axis] = std::max(behind->high[axis], step.high[axis]);
      parts.erase(parts.begin() + static_cast<std::ptrdiff_t>(i));
      return true;
    }
  return false;
}

}  // namespace

std::vector<PlanRect> FindHouseAndWings(const LevelOutline& outline, float least) {
  if (outline.parts.size() < 2) return outline.parts;
  std::vector<PlanRect> parts = Fields(outline).Divide();
  while (MergeStep(parts, least)) {
  }
  return parts;
}
