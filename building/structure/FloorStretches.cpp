#include "building/structure/FloorStretches.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "common/units/UnitConversion.h"

namespace {

// Coordinates that are closer to each other than this count as equal.
float GetNear() {
  return ToInternalLength(1, Imperial, Scale::Inch);
}

// Narrower strips of floor, and narrower gaps in it, don't count.
float GetLeast() {
  return ToInternalLength(1, Imperial, Scale::Foot);
}

using Range = std::array<float, 2>;  // from the lower to the higher coordinate

bool Overlap(const Range& one, const Range& other) {
  return std::min(one[1], other[1]) - std::max(one[0], other[0]) > GetNear();
}

// A part of the floor between two neighbouring cuts. Its width is constant.
struct Piece {
  size_t cut = 0;  // the cut at its start; the next cut is at its end
  Range across{};
  float GetWidth() const { return across[1] - across[0]; }
};

struct End {
  float place = 0;
  bool free = false;
  int line = -1;  // the shear line that holds the end, if one does
};

class FloorPieces {
 public:
  FloorPieces(const std::vector<PlanRect>& floor, int axis, const std::vector<HoldingWall>& walls) : walls_(walls) {
    const auto along = static_cast<size_t>(axis);
    for (const PlanRect& part : floor) cuts_.insert(cuts_.end(), {part.low[along], part.high[along]});
    if (cuts_.empty()) return;
    const auto [low, high] = std::ranges::minmax(cuts_);
    for (const HoldingWall& wall : walls)
      if (wall.place > low && wall.place < high) cuts_.push_back(wall.place);
    std::ranges::sort(cuts_);
    const auto [from, to] = std::ranges::unique(cuts_, [](float one, float next) { return next - one < GetNear(); });
    cuts_.erase(from, to);
    for (size_t cut = 0; cut + 1 < cuts_.size(); ++cut) AddPieces(floor, along, cut);
  }

  std::vector<FloorStretch> FindStretches() const {
    std::vector<FloorStretch> stretches;
    for (const Piece& widest : pieces_)
      for (const End& start : FindEnds(widest, false))
        for (const End& end : FindEnds(widest, true)) {
          const FloorStretch found{.start = start.place,
                                   .end = end.place,
                                   .width = widest.GetWidth(),
                                   .free = start.free || end.free,
                                   .line = std::max(start.line, end.line)};
          if (std::ranges::find(stretches, found) == stretches.end()) stretches.push_back(found);
        }
    return stretches;
  }

 private:
  void AddPieces(const std::vector<PlanRect>& floor, size_t along, size_t cut) {
    const float middle = (cuts_[cut] + cuts_[cut + 1]) / 2;
    std::vector<Range> ranges, joined;
    for (const PlanRect& part : floor)
      if (part.low[along] < middle && part.high[along] > middle)
        ranges.push_back({part.low[1 - along], part.high[1 - along]});
    std::ranges::sort(ranges);
    for (const Range& range : ranges)
      if (joined.empty() || range[0] > joined.back()[1] + GetLeast() - GetNear())
        joined.push_back(range);
      else
        joined.back()[1] = std::max(joined.back()[1], range[1]);
    for (const Range& range : joined)
      if (range[1] - range[0] >= GetLeast()) pieces_.push_back({cut, range});
  }

  // Follows the floor from a piece towards higher or lower coordinates, over pieces that are not wider. Returns the
  // farthest end that a wall or wider floor holds, and the farthest free end, if they exist.
  std::vector<End> FindEnds(const Piece& widest, bool upwards) const {
    std::vector<const Piece*> reached{&widest};
    std::optional<End> held, free;
    const auto add = [&](const End& end) {
      std::optional<End>& farthest = end.free ? free : held;
      if (!farthest || (upwards ? end.place > farthest->place : end.place < farthest->place)) farthest = end;
    };
    for (size_t i = 0; i < reached.size(); ++i) {
      const Piece& last = *reached[i];
      const float place = cuts_[last.cut + (upwards ? 1 : 0)];
      const HoldingWall* own = FindWall(place, last);
      bool joins = false;
      for (const Piece& next : pieces_) {
        if (upwards ? next.cut != last.cut + 1 : next.cut + 1 != last.cut) continue;
        if (!Overlap(next.across, last.across)) continue;
        joins = true;
        const HoldingWall* wall = own ? own : FindWall(place, next);
        if (wall || next.GetWidth() > widest.GetWidth() + GetNear())
          add({.place = place, .line = wall ? wall->line : -1});
        else if (std::ranges::find(reached, &next) == reached.end())
          reached.push_back(&next);
      }
      if (joins) continue;
      // Walls may be drawn a little beyond the end of the floor that they hold.
      const HoldingWall* beyond = own ? own : FindWall(place, last, GetLeast());
      add({.place = place, .free = !beyond, .line = beyond ? beyond->line : -1});
    }
    std::vector<End> ends;
    for (const std::optional<End>& end : {held, free})
      if (end) ends.push_back(*end);
    return ends;
  }

  // Returns a wall that stands on a piece of floor at one of its ends; null if there is none. `near`: how far from the
  // end it may stand.
  const HoldingWall* FindWall(float place, const Piece& piece, float near = GetNear()) const {
    const auto wall = std::ranges::find_if(walls_, [&](const HoldingWall& each) {
      return std::abs(each.place - place) < near && Overlap(each.across, piece.across);
    });
    return wall == walls_.end() ? nullptr : &*wall;
  }

  const std::vector<HoldingWall>& walls_;
  std::vector<float> cuts_;  // in rising order
  std::vector<Piece> pieces_;
};

}  // namespace

std::vector<FloorStretch> FindFloorStretches(const std::vector<PlanRect>& floor, int axis,
                                             const std::vector<HoldingWall>& walls) {
  return FloorPieces(floor, axis, walls).FindStretches();
}
