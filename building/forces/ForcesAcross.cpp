#include "building/forces/ForcesAcross.h"

#include <algorithm>
#include <cmath>

#include "building/lateral/PieceEnds.h"
#include "building/lateral/SheathedLength.h"
#include "common/units/Tolerances.h"

namespace {

// Finds the vertical forces from overturning with which walls act on the level below.
class OverturningAbove : LineCase {
 public:
  explicit OverturningAbove(const LineCase& of) : LineCase(of) {}

  // Returns the forces with which the walls of a level and of all levels above it act on the level below.
  std::vector<AnchorPlace> Find(int from) const {
    const std::vector<LevelAnchorage>& levels = run.loads.lines[static_cast<size_t>(line)].anchorage;
    if (from > run.GetLevelCount() || levels.size() < static_cast<size_t>(from)) return {};
    std::vector<AnchorPlace> places =
        levels[static_cast<size_t>(from - 1)].Get(row, diaphragm, AnchorageUse::Strength).places;
    if (!HasPerforatedWall(from)) return places;
    // The hold-downs at the ends of a perforated wall are designed for all that stands on the wall. But its segments
    // are anchored along their whole length, and forces from above go straight down through them.
    for (AnchorPlace& place : places) {
      place.overturning.above = place.pull = 0;
      if (IsPerforated(place.wall)) place.overturning.own *= GetFactor(place.wall, from);
    }
    AddInnerCouples(from, places);
    for (const AnchorPlace& above : Find(from + 1)) Carry(above, from, places);
    return places;
  }

  // True if a force from above stands on this wall. If walls of the line stand next to one another, only the nearest
  // wall carries it.
  bool StandsOn(const WShearWall& wall, const AnchorPlace& above) const {
    const auto isBelow = [&](const WShearWall& each) {
      return above.position >= each.GetStart() - DefaultTolerance && above.position <= each.GetEnd() + DefaultTolerance;
    };
    const auto getDistance = [&](const WShearWall& each) { return std::abs(each.GetPlaneCoordinate() - above.plane); };
    return isBelow(wall) && std::ranges::none_of(run.GetWalls(line, wall.level), [&](int other) {
             const WShearWall& each = *run.structure.walls.GetAt(other);
             return isBelow(each) && getDistance(each) < getDistance(wall) - DefaultTolerance;
           });
  }

 private:
  bool IsPerforated(int wall) const {
    return wall >= 0 && run.structure.walls.GetAt(wall)->type == WallType::Perforated;
  }
  bool HasPerforatedWall(int from) const {
    for (int each = from; each <= run.GetLevelCount(); ++each)
      if (std::ranges::any_of(run.GetShearWalls(line, each), [&](int wall) { return IsPerforated(wall); })) return true;
    return false;
  }
  float GetFactor(int wall, int of) const {
    return GetPerforationFactor(*run.structure.walls.GetAt(wall), GetGroup(row), run.GetPieceRules(line, of));
  }

  // Adds the forces of perforated walls at the sides of their openings: each segment overturns, lifts one end and
  // compresses the other (LTRP 4.3.6.4.2.1 anchors such a wall over its whole length). `places` already has the forces
  // at the ends of the walls.
  void AddInnerCouples(int of, std::vector<AnchorPlace>& places) const {
    const int lifted = GetTensionEnd(row);
    const PieceRules rules = run.GetPieceRules(line, of);
    const std::vector<AnchorPlace> ofEnds = places;
    for (const AnchorPlace& end : ofEnds) {
      if (end.IsPost() || !IsPerforated(end.wall) || end.end != lifted) continue;
      const WShearWall& wall = *run.structure.walls.GetAt(end.wall);
      const std::optional<CountedExtent> extent = GetCountedExtent(wall, GetGroup(row), rules);
      if (!extent) continue;
      for (const WallPiece& piece : GetPieces(wall)) {
        if (GetBuiltLength(wall, piece, GetGroup(row), rules) <= 0) continue;
        const auto add = [&](float position, bool isLifted) {
          AnchorPlace& place = places.emplace_back();
          place.wall = end.wall;
          place.position = position;
          place.plane = wall.GetPlaneCoordinate();
          place.overturning.own = isLifted ? end.overturning.own : -end.overturning.own;
        };
        if (!AreEqual(piece.start, extent->start)) add(piece.start, lifted == 0);
        if (!AreEqual(piece.end, extent->end)) add(piece.end, lifted == 1);
      }
    }
  }

  // True if the place is an end of a segment that bears forces at this position. A perforated wall bears them all
  // along.
  bool IsEndOfSegmentAt(const AnchorPlace& place, float position) const {
    if (place.IsPost() || IsPerforated(place.wall)) return false;
    const SegmentResults& segment = run.results.walls[place.wall].segments[place.segment];
    return position >= segment.start - DefaultTolerance && position <= segment.end + DefaultTolerance;
  }

  // Carries a force from above to the ends of the segment below, or to the places next to it on both sides if it stands
  // above an opening or a perforated wall. If no wall is below, the force stays where it is.
  void Carry(const AnchorPlace& above, int to, std::vector<AnchorPlace>& places) const {
    const float force = above.overturning.GetSum() - above.pull;
    const std::vector<int> below = run.GetWalls(line, to);
    const auto wall =
        std::ranges::find_if(below, [&](int each) { return StandsOn(*run.structure.walls.GetAt(each), above); });
    const auto isOfWall = [&](const AnchorPlace& place) { return wall != below.end() && place.wall == *wall; };
    const bool onSegment = std::ranges::any_of(
        places, [&](const AnchorPlace& place) { return isOfWall(place) && IsEndOfSegmentAt(place, above.position); });
    AnchorPlace *before = nullptr, *after = nullptr;
    for (AnchorPlace& place : places) {
      if (!isOfWall(place) || (onSegment && !IsEndOfSegmentAt(place, above.position))) continue;
      if (place.position <= above.position && (!before || place.position > before->position)) before = &place;
      if (place.position >= above.position && (!after || place.position < after->position)) after = &place;
    }
    if (!before) before = after;
    if (!after) after = before;
    if (!before) {
      AnchorPlace& post = places.emplace_back();
      post.position = above.position;
      post.plane = above.plane;
      post.overturning.above = force;
      return;
    }
    const float gap = after->position - before->position;
    const float share = gap > DefaultTolerance ? (above.position - before->position) / gap : 0;
    before->overturning.above += (1 - share) * force;
    after->overturning.above += share * force;
  }
};

}  // namespace

std::vector<float> FindForcesAcross(const LineCase& of, const WShearWall& wall) {
  WOpeningArray openings = wall.openings;
  openings.SortByStart();
  std::vector<float> across(openings.size());
  const OverturningAbove walls(of);
  const bool liftsStart = GetTensionEnd(of.row) == 0;
  for (const AnchorPlace& place : walls.Find(of.level + 1)) {
    if (!walls.StandsOn(wall, place)) continue;
    const float force = place.overturning.GetSum() - place.pull;
    const float far = (place.position - wall.GetStart()) / wall.GetLength();
    for (size_t i = 0; i < across.size(); ++i) {
      const WOpening& opening = openings[static_cast<int>(i)];
      // A force above the opening is carried by the lintel to the studs on both sides.
      const float beyond = std::clamp((place.position - opening.GetStart()) / opening.GetSpan(), 0.0f, 1.0f);
      const float passing = (beyond - far) * force;
      across[i] += liftsStart ? passing : -passing;
    }
  }
  return across;
}
