#include "building/lines/LineQueries.h"

#include <algorithm>
#include <tuple>

#include "building/walls/WallConstruction.h"
#include "common/geometry/PlanSegments.h"
#include "common/units/Tolerances.h"

std::vector<int> GetLineWalls(const WShearLine& line, const WWallArray& walls, const WallWhere::Test& test) {
  std::vector<int> found;
  std::copy_if(line.walls.begin(), line.walls.end(), std::back_inserter(found),
               [&](int wall) { return test(*walls.GetAt(wall)); });
  return found;
}

std::vector<int> GetShearWalls(const WShearLine& line, const WWallArray& walls, int level) {
  return GetLineWalls(line, walls, [&](const WShearWall& wall) { return wall.IsShearWall() && wall.level == level; });
}

bool HasUniformDesign(const WShearLine& line, const WWallArray& walls) {
  const std::vector<int> shearWalls = GetLineWalls(line, walls, WallWhere::IsShearWall());
  if (shearWalls.empty()) return true;
  const WShearWall& first = *walls.GetAt(shearWalls.front());
  return std::all_of(shearWalls.begin(), shearWalls.end(), [&](int wall) {
    return walls.GetAt(wall)->level != first.level ||
           IsSameDesign(GetConstruction(*walls.GetAt(wall)), GetConstruction(first));
  });
}

float GetShearWallSpan(const WShearLine& line, const WWallArray& walls, int level) {
  float span = 0;
  for (int wall : GetShearWalls(line, walls, level)) span += walls.GetAt(wall)->GetLength();
  return span;
}

LineExtent GetWallExtent(const WShearLine& line, const WWallArray& walls, int level, bool onlyShearWalls) {
  const std::vector<int> found =
      onlyShearWalls ? GetShearWalls(line, walls, level) : GetLineWalls(line, walls, WallWhere::OnLevel(level));
  if (found.empty()) return {};
  LineExtent extent{walls.GetAt(found[0])->GetStart(), walls.GetAt(found[0])->GetEnd()};
  for (int wall : found) {
    extent.start = std::min(extent.start, walls.GetAt(wall)->GetStart());
    extent.end = std::max(extent.end, walls.GetAt(wall)->GetEnd());
  }
  return extent;
}

namespace {

bool IsWithin(float value, float from, float to) {
  return (from <= value && value <= to) || AreEqual(value, from) || AreEqual(value, to);
}

// Returns the planes of the exterior walls that run perpendicular to the wall `met` and cross its plane.
// Leaves out the walls on face `otherEnd`.
std::vector<float> FindClosingPlanes(const WWallArray& walls, const WShearWall& met, WFaceIndex otherEnd) {
  std::vector<float> planes;
  for (const WShearWall* wall : walls) {
    const WLineOrientation orientation = wall->GetOrientation();
    const bool across = orientation != met.GetOrientation() && orientation != WLineOrientation::Skew;
    if (wall->level == met.level && across && !wall->IsInterior() && wall->GetStoreyWallIndex() != otherEnd &&
        IsWithin(met.GetPlaneCoordinate(), wall->GetStart(), wall->GetEnd()))
      planes.push_back(wall->GetPlaneCoordinate());
  }
  std::sort(planes.begin(), planes.end());
  return planes;
}

}  // namespace

LineExtent GetExtentOnLevel(const WShearLine& line, const WWallArray& walls, int level) {
  LineExtent extent{line.GetStart(), line.GetEnd()};
  const std::vector<int> shearWalls = GetShearWalls(line, walls, level);
  if (shearWalls.empty()) return extent;
  const LineExtent ofWalls = GetWallExtent(line, walls, level, false);
  const auto first = *std::min_element(shearWalls.begin(), shearWalls.end(), [&](int a, int b) {
    return walls.GetAt(a)->GetStart() < walls.GetAt(b)->GetStart();
  });
  const auto last = *std::max_element(shearWalls.begin(), shearWalls.end(), [&](int a, int b) {
    return walls.GetAt(a)->GetEnd() < walls.GetAt(b)->GetEnd();
  });
  const bool alongX = line.GetOrientation() == WLineOrientation::ConstantY;

  const auto below = FindClosingPlanes(walls, *walls.GetAt(first), alongX ? WFaceIndex::East : WFaceIndex::North);
  if (!below.empty()) {
    const auto beyond = std::upper_bound(below.begin(), below.end(), ofWalls.start + DefaultTolerance);
    extent.start = beyond == below.begin() ? below.front() : *std::prev(beyond);
  }
  const auto above = FindClosingPlanes(walls, *walls.GetAt(last), alongX ? WFaceIndex::West : WFaceIndex::South);
  if (!above.empty()) {
    const auto closing = std::lower_bound(above.begin(), above.end(), ofWalls.end - DefaultTolerance);
    extent.end = closing == above.end() ? above.back() : *closing;
  }
  return extent;
}

float GetReferenceCoordinate(const WShearLine& line, const WWallArray& walls, int level, LineReference place,
                             bool byStart) {
  std::vector<int> found = GetLineWalls(line, walls, WallWhere::OnLevel(level));
  const auto order = [&](int wall) {
    return byStart ? walls.GetAt(wall)->GetStart() : walls.GetAt(wall)->GetPlaneCoordinate();
  };
  std::stable_sort(found.begin(), found.end(), [&](int a, int b) { return order(a) < order(b); });
  const auto plane = [&](size_t i) { return walls.GetAt(found[i])->GetPlaneCoordinate(); };
  if (!found.empty()) {
    if (place == LineReference::First) return plane(0);
    if (place == LineReference::Last) return plane(found.size() - 1);
    if (!byStart) return plane(found.size() / 2);
    const float middle = (line.GetStart() + line.GetEnd()) / 2;
    for (size_t i = 0; i < found.size(); ++i) {
      const WShearWall& wall = *walls.GetAt(found[i]);
      if (wall.GetStart() > middle + DefaultTolerance) return plane(i == 0 ? 0 : i - 1);
      if (wall.GetEnd() >= middle - DefaultTolerance) return plane(i);
    }
  }
  if (place == LineReference::Last) return line.farCoordinate;
  return place == LineReference::Middle ? (line.GetConstant() + line.farCoordinate) / 2 : line.GetConstant();
}

std::vector<int> FindWallsAt(const WShearLine& line, const WWallArray& walls, int level, float position,
                             std::optional<float> plane) {
  return GetLineWalls(line, walls, [&](const WShearWall& wall) {
    return wall.level == level && IsWithin(position, wall.GetStart(), wall.GetEnd()) &&
           (!plane || AreEqual(wall.GetPlaneCoordinate(), *plane));
  });
}

namespace LineWhere {

Test Along(WLineOrientation orientation) {
  return [=](const WShearLine& line) { return line.GetOrientation() == orientation; };
}
Test CanHold(const WShearWall& wall) {
  const bool resists = wall.IsShearWall();
  const WLineOrientation orientation = wall.GetOrientation();
  const float plane = wall.GetPlaneCoordinate();
  return
      [=](const WShearLine& line) { return resists && line.GetOrientation() == orientation && line.HoldsPlane(plane); };
}
}  // namespace LineWhere

std::vector<int> FindLines(const std::vector<WShearLine>& lines, const LineWhere::Test& test) {
  std::vector<int> found;
  for (int i = 0; i < std::ssize(lines); ++i) {
    if (test(lines[i])) found.push_back(i);
  }
  return found;
}

int FindNearestLine(const std::vector<WShearLine>& lines, const WWallArray& walls, WLineOrientation orientation,
                    float coordinate, int level) {
  const std::vector<int> candidates = FindLines(lines, LineWhere::Along(orientation));
  const auto distance = [&](int line) {
    return std::abs(GetReferenceCoordinate(lines[line], walls, level, LineReference::First) - coordinate);
  };
  const auto nearest =
      std::min_element(candidates.begin(), candidates.end(), [&](int a, int b) { return distance(a) < distance(b); });
  return nearest == candidates.end() ? -1 : *nearest;
}

float GetDistance(const WShearLine& line, float plane) {
  return std::max({0.0f, line.GetConstant() - plane, plane - line.farCoordinate});
}

int FindLineOfPlane(const std::vector<WShearLine>& lines, const WWallArray& walls, WLineOrientation orientation,
                    float plane) {
  const auto countWalls = [&](const WShearLine& line) {
    int most = 0;
    for (const int index : line.walls) {
      const WShearWall& wall = *walls.GetAt(index);
      if (AreEqual(wall.GetPlaneCoordinate(), plane, GetPlanResolution()))
        most = std::max(most, wall.IsShearWall() ? 2 : 1);
    }
    return most;
  };
  int nearest = -1;
  // Values of the nearest line so far, by which lines are compared: its distance from `plane`; -2 if it has a shear
  // wall in `plane`, -1 if it has another wall there, 0 if it has none; its coordinate.
  std::tuple<float, int, float> least;
  for (int line = 0; line < static_cast<int>(lines.size()); ++line) {
    const WShearLine& candidate = lines[static_cast<size_t>(line)];
    const float distance = GetDistance(candidate, plane);
    if (candidate.GetOrientation() != orientation || (nearest >= 0 && distance > std::get<0>(least))) continue;
    const std::tuple own(distance, -countWalls(candidate), candidate.GetConstant());
    if (nearest >= 0 && own >= least) continue;
    nearest = line;
    least = own;
  }
  return nearest;
}

std::vector<int> FindLinesOfFace(const std::vector<WShearLine>& lines, const WWallArray& walls,
                                 WLineOrientation faceOrientation, int level, bool withOthers, bool anyWall) {
  const bool alongX = faceOrientation == WLineOrientation::ConstantY;
  const WLineOrientation across = alongX ? WLineOrientation::ConstantX : WLineOrientation::ConstantY;
  std::vector<int> resisting, others;
  for (int i : FindLines(lines, LineWhere::Along(across))) {
    const WShearLine& line = lines[i];
    if (HasShearWall(line, walls, level)) {
      resisting.push_back(i);
    } else if (std::any_of(line.walls.begin(), line.walls.end(),
                           [&](int wall) { return anyWall || !walls.GetAt(wall)->IsInterior(); })) {
      others.push_back(i);
    }
  }
  if (withOthers) resisting.insert(resisting.end(), others.begin(), others.end());
  return resisting;
}
