#include "building/structure/NewWalls.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "building/structure/Restraints.h"
#include "building/walls/WallConstruction.h"
#include "building/walls/WallFraming.h"
#include "building/walls/WallQueries.h"
#include "common/geometry/PlanSegments.h"
#include "common/units/Tolerances.h"

namespace {

// Returns the point on the bottom edge of a wall at a coordinate along it.
WPoint GetPointAlong(const WShearWall& wall, float along) {
  const WPoint low = wall.GetLowEnd(), direction = wall.GetBaseDirection();
  const int axis = wall.GetAlongAxis();
  WPoint at = low + direction * ((along - low[axis]) / direction[axis]);
  // Sets the coordinate again, since a rounding error would make a wall that ends here skew.
  at[axis] = along;
  return at;
}

// Places the ends of a wall in plan. Its bottom and top elevations stay.
void Stretch(WStructure& structure, WShearWall& wall, WPoint from, WPoint to) {
  from.z = wall.GetBaseElevation();
  to.z = from.z + wall.GetHeight(WHeightOf::Higher);
  wall.SetFromCorners(from, to, structure.points, wall.GetOrientation() == WLineOrientation::Skew);
}

void RemoveWalls(WStructure& structure, std::vector<int> walls) {
  std::ranges::sort(walls, std::greater());
  for (int wall : walls) structure.RemoveWall(wall);
}

// Functions for the loads on a wall. The place of such a load is its distance from the low end of the wall.

// Returns a load with its start and end set, even if it covers the whole wall: such a load stores only a flag for that.
WLoad GetPlaced(const WLoad& load, float wallLength) {
  WLoad placed = load;
  if (load.IsFullLength()) placed.SetStart(0), placed.SetEnd(wallLength);
  return placed;
}

void AddPiece(WShearWall& wall, const WLoad& whole, float from, float to, float offset) {
  WLoad& piece = *wall.loads.AddCopy(whole, true);
  if (from < to) piece.SetMagnitudes(whole.GetMagnitudeAt(from), whole.GetMagnitudeAt(to));
  piece.SetStart(from + offset);
  piece.SetEnd(to + offset);
  piece.SetLocations(from + offset, to + offset);
  piece.SetSecondOwner(&wall);
}

// Divides the loads of a wall that is cut at `at`. Everything beyond this point
// goes to the second wall, which starts there.
void DivideLoads(WShearWall& first, WShearWall& second, float length, float at) {
  const WLoadArray whole = std::exchange(first.loads, {});
  const float near = GetPlanResolution();
  for (const WLoad* load : whole) {
    const WLoad placed = GetPlaced(*load, length);
    const float start = placed.GetStart(), end = placed.GetEnd();
    const bool before = start < at - near;
    if (before) AddPiece(first, placed, start, std::min(end, at), 0);
    if (!before || end > at + near) AddPiece(second, placed, std::max(start, at), std::max(end, at), -at);
  }
}

// Divides the entered capacity of a proprietary wall that is cut in two, since the value holds for the whole wall.
void DivideCapacity(WShearWall& first, WShearWall& second, float share) {
  if (!first.IsProprietary()) return;
  for (size_t group : {0u, 1u}) {
    const float whole = first.proprietary.capacity[group];
    first.proprietary.capacity[group] = whole * share;
    second.proprietary.capacity[group] = whole * (1 - share);
  }
  first.LeaveDesignGroup();
  second.LeaveDesignGroup();
}

// Adds the capacities of two proprietary walls that are joined, if both deflect equally under their capacity.
void AddCapacity(WShearWall& wall, const WShearWall& other) {
  const ProprietaryWall &own = wall.proprietary, &added = other.proprietary;
  const bool alike = own.notDesigned == added.notDesigned && AreEqual(own.deflection[0], added.deflection[0]) &&
                     AreEqual(own.deflection[1], added.deflection[1]);
  if (!wall.IsProprietary() || !other.IsProprietary() || !alike) return;
  for (size_t group : {0u, 1u}) wall.proprietary.capacity[group] += added.capacity[group];
  wall.LeaveDesignGroup();
}

void AddLoads(WShearWall& wall, const WLoadArray& loads, float length, float offset) {
  for (const WLoad* load : loads) {
    WLoad placed = GetPlaced(*load, length);
    placed.SetFullLength(false);
    AddPiece(wall, placed, placed.GetStart(), placed.GetEnd(), offset);
  }
}

bool IsOnWall(WWallContact contact) {
  return contact == WWallContact::OnWall || contact == WWallContact::OnWallFirstAtCorner ||
         contact == WWallContact::OnWallSecondAtCorner;
}

}  // namespace

int AddWall(WStructure& structure, int level, const WPoint& from, const WPoint& to, const WShearWall& model) {
  const WStorey& storey = structure.GetStorey(level);
  const WPoint bottom(from.x, from.y, storey.elevation), top(to.x, to.y, storey.elevation + storey.height);
  auto wall = std::make_unique<WShearWall>(model);
  wall->name.clear();
  wall->level = level;
  wall->pinnedLine.reset();
  wall->openings.clear();
  wall->loads.RemoveAll();
  wall->members.RemoveAll();
  const bool skew = from.InPlan().GetOrientation(to.InPlan()) == WLineOrientation::Skew;
  if (!wall->SetFromCorners(bottom, top, structure.points, skew)) return -1;
  if (level != model.level) FitRestraintsToLevel(structure, *wall);
  wall->UpdateFramingMembers();
  structure.walls.Add(std::move(wall));
  return structure.walls.GetSize() - 1;
}

int SplitWall(WStructure& structure, int wall, float along) {
  WShearWall& first = *structure.walls.GetAt(wall);
  const WPoint low = first.GetLowEnd(), at = GetPointAlong(first, along), high = first.GetHighEnd();
  const int second = AddWall(structure, first.level, at, high, first);
  if (second == -1) return -1;
  Stretch(structure, *structure.walls.GetAt(second), at, high);
  const float length = GetWallLength(first), own = (at - low).GetPlanLength();
  DivideLoads(first, *structure.walls.GetAt(second), length, own);
  DivideCapacity(first, *structure.walls.GetAt(second), own / length);
  structure.walls.GetAt(second)->TakeOpeningsFrom(first);
  Stretch(structure, first, low, at);
  first.RemoveOpeningsOutside();
  return second;
}

void CutFromWall(WStructure& structure, int wall, float from, float to) {
  const WShearWall& whole = *structure.walls.GetAt(wall);
  const float tolerance = whole.GetLowEnd().GetResolution();
  const float start = whole.GetStart(), end = whole.GetEnd();
  if (to < end - tolerance) SplitWall(structure, wall, to);
  structure.RemoveWall(from > start + tolerance ? SplitWall(structure, wall, from) : wall);
}

// Functions that place a wall which the user draws.

namespace {

// Returns the coordinate of the wall's end that lies within `reach` of `along`, or else `along` itself.
float SnapAlong(const WShearWall& wall, float along, float reach) {
  if (std::abs(along - wall.GetStart()) <= reach) return wall.GetStart();
  if (std::abs(along - wall.GetEnd()) <= reach) return wall.GetEnd();
  return along;
}

bool IsInOpening(const WShearWall& wall, float along) {
  return std::ranges::any_of(wall.openings, [&](const WOpening& opening) {
    return IsStrictlyBetween(along, opening.GetStart(), opening.GetEnd());
  });
}

// True if a point lies inside the exterior walls: a line from this point to the
// outside crosses them an odd number of times.
bool IsInsideOutline(const WStructure& structure, int level, const WPoint& point, float thickness) {
  int crossed = 0;
  for (const WShearWall* wall : structure.walls) {
    if (wall->level != level) continue;
    if (wall->IsPointOn(point, thickness)) return true;
    if (wall->IsInterior()) continue;
    const WPoint low = wall->GetLowEnd(), high = wall->GetHighEnd();
    if ((low.y > point.y) == (high.y > point.y)) continue;
    const float x = low.x + (point.y - low.y) / (high.y - low.y) * (high.x - low.x);
    if (x > point.x) ++crossed;
  }
  return crossed % 2 == 1;
}

// Moves both ends of a new wall onto the line of an existing wall, and to the ends of that wall if they are near.
void FitToWall(const WShearWall& wall, NewWallPlace& place, float thickness) {
  const int along = wall.GetAlongAxis();
  for (WPoint* point : {&place.from, &place.to})
    *point = GetPointAlong(wall, SnapAlong(wall, (*point)[along], 2 * thickness)).InPlan();
}

}  // namespace

NoWallReason FindPlaceForWall(const WStructure& structure, int level, const WPoint& from, const WPoint& to,
                              float thickness, NewWallPlace& place) {
  place = {.from = from.InPlan(), .to = to.InPlan()};
  const float width = std::abs(to.x - from.x), depth = std::abs(to.y - from.y);
  if (std::max(width, depth) < thickness) return NoWallReason::TooShort;
  if (width <= thickness)
    place.to.x = from.x;
  else if (depth <= thickness)
    place.to.y = from.y;
  else
    place.skew = true;
  if (place.skew && !structure.AllowsSkewWalls()) return NoWallReason::SkewNotAllowed;
  const int along = width <= thickness ? 1 : 0;
  if (place.from[along] > place.to[along]) std::swap(place.from, place.to);

  for (int i = 0; i < structure.walls.GetSize(); ++i) {
    const WShearWall& wall = *structure.walls.GetAt(i);
    if (wall.level != level) continue;
    switch (const WWallContact contact = wall.LocateSegment(place.from, place.to, thickness)) {
      case WWallContact::None:
      case WWallContact::Tee:
      case WWallContact::CrossingAtEnd:
      case WWallContact::BeyondLowEnd:
      case WWallContact::BeyondHighEnd:
      case WWallContact::CornerJoint: continue;
      default:
        if (!IsOnWall(contact)) return NoWallReason::MeetsWalls;
    }
    FitToWall(wall, place, thickness);
    place.partOf = i;
    const int axis = wall.GetAlongAxis();
    for (const WPoint& end : {place.from, place.to})
      if (IsInOpening(wall, end[axis])) return NoWallReason::InOpening;
    const bool whole = AreEqual(place.from[axis], wall.GetStart()) && AreEqual(place.to[axis], wall.GetEnd());
    return whole ? NoWallReason::MeetsWalls : NoWallReason::None;
  }
  const bool inside = structure.walls.IsEmpty() || (IsInsideOutline(structure, level, place.from, thickness) &&
                                                    IsInsideOutline(structure, level, place.to, thickness));
  return inside ? NoWallReason::None : NoWallReason::Outside;
}

void BuildLike(WShearWall& wall, const WShearWall& standard) {
  SetConstruction(wall, GetConstruction(standard));
  wall.standardWall = standard.standardWall;
  wall.standardWallName = standard.standardWallName;
}

int DrawWall(WStructure& structure, int level, const NewWallPlace& place, const WShearWall& model) {
  if (place.partOf == -1) {
    const int made = AddWall(structure, level, place.from, place.to, model);
    if (made == -1) return -1;
    structure.walls.GetAt(made)->interior = WFrameInterior::Interior;
    structure.walls.GetAt(made)->blockIndex = -1;
    structure.walls.GetAt(made)->faceIndex = WFaceIndex::None;
    return made;
  }
  int made = place.partOf;
  const WShearWall& whole = *structure.walls.GetAt(made);
  const int axis = whole.GetAlongAxis();
  const float from = place.from[axis], to = place.to[axis];
  if (to < whole.GetEnd() - DefaultTolerance) SplitWall(structure, made, to);
  if (from > whole.GetStart() + DefaultTolerance) made = SplitWall(structure, made, from);
  return made;
}

// Functions that join several walls into one.

int JoinWalls(WStructure& structure, std::vector<int> walls) {
  if (walls.size() < 2) return -1;
  const int base = walls.front();
  WShearWall& first = *structure.walls.GetAt(base);
  const int axis = first.GetAlongAxis();
  std::vector<int> joined;
  // Joins the walls one after the other, starting with those that touch the first one.
  for (bool found = true; std::exchange(found, false);) {
    for (int each : walls) {
      const WShearWall& wall = *structure.walls.GetAt(each);
      const WWallContact contact = first.LocateBottomEdge(wall);
      const bool continues = contact == WWallContact::BeyondLowEnd || contact == WWallContact::BeyondHighEnd;
      if (each == base || !continues || wall.level != first.level || std::ranges::count(joined, each)) continue;
      const bool below = contact == WWallContact::BeyondLowEnd;
      const float length = GetWallLength(first), added = GetWallLength(wall);
      const WLoadArray loads = std::exchange(first.loads, {});
      AddLoads(first, loads, length, below ? added : 0);
      AddLoads(first, wall.loads, added, below ? 0 : length);
      AddCapacity(first, wall);
      Stretch(structure, first, below ? wall.GetLowEnd() : first.GetLowEnd(),
              below ? first.GetHighEnd() : wall.GetHighEnd());
      if (!wall.IsInterior()) first.interior = WFrameInterior::Exterior;
      const auto lengthOf = [&](int block) {
        return structure.blocks[block] ? structure.blocks[block]->GetSideLength(axis == 0 ? Side::North : Side::East)
                                       : 0;
      };
      if (lengthOf(wall.blockIndex) > lengthOf(first.blockIndex) + DefaultTolerance) {
        first.blockIndex = wall.blockIndex;
        first.faceIndex = wall.faceIndex;
      }
      // The end of the joined wall that the second wall brings along. It keeps the hold-down of the second wall.
      const size_t outer = below ? 0 : 1;
      if (first.IsProprietary() == wall.IsProprietary()) first.ends[outer] = wall.ends[outer];
      first.TakeOpeningsFrom(*structure.walls.GetAt(each));
      joined.push_back(each);
      found = true;
    }
  }
  if (joined.empty()) return -1;
  const int before = static_cast<int>(std::ranges::count_if(joined, [&](int wall) { return wall < base; }));
  RemoveWalls(structure, joined);
  return base - before;
}

namespace {

// True if an outer wall ends at this wall and touches no other wall there.
bool HoldsOuterWall(const WStructure& structure, const WShearWall& wall) {
  const float tolerance = wall.GetLowEnd().GetResolution();
  const auto endsOnlyHere = [&](const WPoint& end) {
    return wall.IsPointOn(end, tolerance) && structure.walls
                                                     .MatchIndices([&](const WShearWall& other) {
                                                       return other.level == wall.level &&
                                                              other.IsPointOn(end, tolerance);
                                                     })
                                                     .size() == 2;
  };
  return structure.walls.FindMatch([&](const WShearWall& outer) {
    return !outer.IsInterior() && outer.level == wall.level &&
           (endsOnlyHere(outer.GetLowEnd().InPlan()) || endsOnlyHere(outer.GetHighEnd().InPlan()));
  });
}

}  // namespace

bool DeleteWall(WStructure& structure, int wall) {
  const WShearWall& gone = *structure.walls.GetAt(wall);
  if (gone.IsInterior()) {
    if (HoldsOuterWall(structure, gone)) return false;
    structure.RemoveWall(wall);
    return true;
  }
  for (int i = 0; i < structure.walls.GetSize(); ++i) {
    const WShearWall& other = *structure.walls.GetAt(i);
    const WWallContact contact = other.LocateBottomEdge(gone);
    const bool continues = contact == WWallContact::BeyondLowEnd || contact == WWallContact::BeyondHighEnd;
    if (i == wall || other.level != gone.level || other.IsInterior() || !continues) continue;
    const std::array<WOpeningSide, 2> ends = other.ends;
    // The wall that continues the deleted one is extended over its length. This
    // extension must not add shear resistance.
    structure.walls.GetAt(wall)->StopResisting();
    const int left = JoinWalls(structure, {i, wall});
    if (left != -1) structure.walls.GetAt(left)->ends = ends;
    return left != -1;
  }
  return false;
}
