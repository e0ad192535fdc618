// Finds out which walls form a shear line: parallel walls whose planes are close to each other.
#include <algorithm>
#include <limits>
#include <numeric>

#include "building/structure/BuildingQueries.h"
#include "building/structure/UpdateShearLines.h"
#include "common/edition/Program.h"
#include "common/geometry/PlanSegments.h"
#include "common/settings/layout/BuildingDefaults.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/Tolerances.h"

namespace {

// Finds the shear lines of one orientation, ordered by coordinate.
class LineFinder {
 public:
  LineFinder(const WStructure& structure, const LayoutDesignSettings& settings, WLineOrientation orientation)
      : structure_(structure),
        orientation_(orientation),
        tolerance_(settings.lineTolerance + GetPlanResolution()),
        joinTolerance_(GetJoinTolerance(settings)),
        levelFactor_(settings.levelOffsetFactor),
        places_(structure.walls.GetSize()) {
    for (int i = 0; i < structure.walls.GetSize(); ++i) {
      const WShearWall& wall = *structure.walls.GetAt(i);
      if (wall.GetOrientation() != orientation) continue;
      places_[i] = {wall.GetPlaneCoordinate(), wall.GetStart(), wall.GetEnd()};
      walls_.push_back(i);
    }
    std::stable_sort(walls_.begin(), walls_.end(), [&](int a, int b) { return Plane(a) < Plane(b); });
  }

  std::vector<WShearLine> Find() {
    FindPinnedBands();
    GroupShearWalls();
    for (int wall : walls_) {
      if (!Wall(wall).IsShearWall()) PlaceOtherWall(wall);
    }
    MergeLinesOfOnePlane();
    int number = 0;
    for (WShearLine& line : lines_) line.name = MakeLineName(orientation_, ++number);
    return std::move(lines_);
  }

 private:
  struct Place {
    float plane = 0, start = 0, end = 0;
  };
  const WShearWall& Wall(int wall) const { return *structure_.walls.GetAt(wall); }
  float Plane(int wall) const { return places_[wall].plane; }
  // True if the user has put this shear wall on a line. The choice doesn't count for a wall that no longer resists
  // shear: such walls are placed by distance, since the wind on them is checked with their line.
  bool IsPinned(int wall) const { return Wall(wall).pinnedLine && Wall(wall).IsShearWall(); }

  WShearLine MakeLine(int wall) const {
    WShearLine line(orientation_, Plane(wall));
    line.farCoordinate = Plane(wall);
    line.SetStart(places_[wall].start);
    line.SetEnd(places_[wall].end);
    return line;
  }

  void Add(WShearLine& line, int wall) const {
    line.SetStart(std::min(line.GetStart(), places_[wall].start));
    line.SetEnd(std::max(line.GetEnd(), places_[wall].end));
    line.walls.push_back(wall);
  }

  // For each wall that the user has assigned to a line, finds the range of coordinates in which other walls join this
  // line too. It runs from the wall towards the line, up to the last wall within the tolerance.
  void FindPinnedBands() {
    const int count = static_cast<int>(walls_.size());
    for (int i = 0; i < count; ++i) {
      const int wall = walls_[i];
      const float plane = Plane(wall);
      const bool known =
          std::any_of(pinned_.begin(), pinned_.end(), [&](const WShearLine& band) { return band.HoldsPlane(plane); });
      if (!IsPinned(wall) || known) continue;
      WShearLine band = MakeLine(wall);
      const int step = plane > *Wall(wall).pinnedLine ? -1 : 1;
      for (int k = i; k >= 0 && k < count && std::abs(plane - Plane(walls_[k])) <= tolerance_; k += step) {
        if (step < 0)
          band.SetConstant(Plane(walls_[k]));
        else
          band.farCoordinate = Plane(walls_[k]);
      }
      pinned_.push_back(band);
    }
  }

  // True if the plane of a wall is close enough to every wall of the line. `byFloorDepth`: the limit between walls of
  // different levels depends on the depth of the floors between them.
  bool CanJoin(int wall, const WShearLine& line, bool byFloorDepth) const {
    return std::all_of(line.walls.begin(), line.walls.end(), [&](int other) {
      const int level = Wall(wall).level, otherLevel = Wall(other).level;
      const bool byDepth = byFloorDepth && level != otherLevel;
      const float allowed = byDepth ? levelFactor_ * GetMinFloorDepth(structure_, level, otherLevel) : joinTolerance_;
      return std::abs(Plane(wall) - Plane(other)) <= allowed + GetPlanResolution();  // exactly at the limit is allowed
    });
  }

  void GroupShearWalls() {
    std::vector<int> lineOfBand(pinned_.size(), -1);
    int current = -1;
    for (int wall : walls_) {
      bool inBand = false;
      for (size_t i = 0; i < pinned_.size(); ++i) {
        if (!pinned_[i].HoldsPlane(Plane(wall))) continue;
        if (lineOfBand[i] == -1) {
          lineOfBand[i] = static_cast<int>(lines_.size());
          lines_.push_back(pinned_[i]);
        }
        current = lineOfBand[i];
        inBand = true;
      }
      if (!Wall(wall).IsShearWall()) continue;
      if (!inBand && (current == -1 || !CanJoin(wall, lines_[current], true))) {
        current = static_cast<int>(lines_.size());
        lines_.push_back(MakeLine(wall));
      }
      Add(lines_[current], wall);
      if (!inBand) lines_[current].farCoordinate = Plane(wall);
    }
  }

  // Assigns a wall that is no shear wall to the line of the nearest shear wall on its level, or on another level, or
  // else to the line of the nearest wall of its own kind.
  void PlaceOtherWall(int wall) {
    for (const auto& find : {&LineFinder::FindOnLevel, &LineFinder::FindOnOtherLevels, &LineFinder::FindOfOtherWalls}) {
      const int line = (this->*find)(wall);
      if (line == -1 || !CanJoin(wall, lines_[line], false)) continue;
      Add(lines_[line], wall);
      lines_[line].SetConstant(std::min(lines_[line].GetConstant(), Plane(wall)));
      lines_[line].farCoordinate = std::max(lines_[line].farCoordinate, Plane(wall));
      return;
    }
    WShearLine line = MakeLine(wall);
    line.walls.push_back(wall);
    const auto after = std::find_if(lines_.begin(), lines_.end(),
                                    [&](const WShearLine& other) { return other.GetConstant() > Plane(wall); });
    lines_.insert(after, line);
  }

  template <class Test>
  int FindNearest(int wall, Test counts) const {
    int nearest = -1;
    float best = std::numeric_limits<float>::max();
    for (int i = 0; i < std::ssize(lines_); ++i) {
      for (int other : lines_[i].walls) {
        const float distance = std::abs(Plane(wall) - Plane(other));
        if (!counts(Wall(other)) || distance >= best) continue;
        best = distance;
        nearest = i;
      }
    }
    return nearest;
  }
  int FindOnLevel(int wall) const {
    const int level = Wall(wall).level;
    return FindNearest(wall, [=](const WShearWall& other) { return other.IsShearWall() && other.level == level; });
  }
  int FindOnOtherLevels(int wall) const {
    const int level = Wall(wall).level;
    return FindNearest(wall, [=](const WShearWall& other) { return other.IsShearWall() && other.level != level; });
  }
  int FindOfOtherWalls(int wall) const {
    return FindNearest(wall, [](const WShearWall& other) { return !other.IsShearWall(); });
  }

  // Puts walls of one plane on one line, if they are spread over two neighbouring lines. The line with more
  // walls in this plane takes those of the other.
  void MergeLinesOfOnePlane() {
    for (size_t i = 1; i < lines_.size(); ++i) {
      WShearLine &low = lines_[i - 1], &high = lines_[i];
      const std::optional<float> plane = FindCommonPlane(high, low);
      if (!plane) continue;
      const bool lowTakes = CountInPlane(low, *plane) > CountInPlane(high, *plane);
      MoveWalls(lowTakes ? high : low, lowTakes ? low : high, *plane);
    }
    std::erase_if(lines_, [&](const WShearLine& line) { return line.walls.empty(); });
  }

  std::optional<float> FindCommonPlane(const WShearLine& a, const WShearLine& b) const {
    std::optional<float> lowest;
    for (int wall : a.walls) {
      const bool shared = Wall(wall).IsShearWall() && std::any_of(b.walls.begin(), b.walls.end(), [&](int other) {
                            return Wall(other).IsShearWall() && AreEqual(Plane(wall), Plane(other));
                          });
      if (shared) lowest = std::min(lowest.value_or(Plane(wall)), Plane(wall));
    }
    return lowest;
  }
  int CountInPlane(const WShearLine& line, float plane) const {
    return static_cast<int>(
        std::count_if(line.walls.begin(), line.walls.end(), [&](int wall) { return AreEqual(Plane(wall), plane); }));
  }

  void MoveWalls(WShearLine& from, WShearLine& to, float plane) const {
    const auto moved = std::stable_partition(from.walls.begin(), from.walls.end(),
                                             [&](int wall) { return IsPinned(wall) || !AreEqual(Plane(wall), plane); });
    to.walls.insert(to.walls.end(), moved, from.walls.end());
    from.walls.erase(moved, from.walls.end());
    UpdateExtents(to);
    UpdateExtents(from);
  }

  void UpdateExtents(WShearLine& line) const {
    if (line.walls.empty()) return;
    const Place& first = places_[line.walls[0]];
    float low = first.plane, high = first.plane, start = first.start, end = first.end;
    for (int wall : line.walls) {
      const Place& place = places_[wall];
      low = std::min(low, place.plane), high = std::max(high, place.plane);
      start = std::min(start, place.start), end = std::max(end, place.end);
    }
    line.Set(orientation_, low, start, end);
    line.farCoordinate = high;
  }

  const WStructure& structure_;
  const WLineOrientation orientation_;
  const float tolerance_;
  float joinTolerance_;
  const float levelFactor_;
  std::vector<Place> places_;  // plane, start and end of each wall, by its index
  std::vector<int> walls_;     // indices of the walls, ordered by plane
  std::vector<WShearLine> lines_, pinned_;
};

}  // namespace

float GetJoinTolerance(const LayoutDesignSettings& settings) {
  const bool betweenFaces = IsForBracedWalls();
  return settings.lineTolerance - (betweenFaces ? BuildingDefaults().wallThickness : 0);
}

std::vector<WShearLine> FindShearLines(const WStructure& structure, const LayoutDesignSettings& settings) {
  std::vector<WShearLine> lines;
  for (WLineOrientation orientation : {WLineOrientation::ConstantX, WLineOrientation::ConstantY}) {
    std::vector<WShearLine> found = LineFinder(structure, settings, orientation).Find();
    lines.insert(lines.end(), found.begin(), found.end());
  }
  return lines;
}
