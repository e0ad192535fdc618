#pragma once
// The building in concept mode: gridlines, levels, design groups, members and loads, in stored units. All members and
// loads lie on gridpoints, so they move with their gridlines. Change the plan only through the functions in edit/.
#include <array>
#include <span>
#include <string>
#include <vector>

#include "common/geometry/PlanSegments.h"
#include "member/records/DesignGroupRecord.h"
#include "memberapp/concept/RecordList.h"

inline constexpr int MostPlanLevels = 9;
// In stored units: 160 miles in the US, where these are inches, and 10 km in Canada, where they are millimetres. No
// building is that long, so a file with a greater length counts as damaged.
inline constexpr float GreatestPlanLength = 1e7f;
inline constexpr int LongestPlanName = 15;

// NorthSouth gridlines are at an x and have letters; EastWest ones are at a y and have numbers.
enum class GridAxis : int { NorthSouth = 0, EastWest = 1 };

struct GRIDLINE {
  int number = 1;  // the gridline's name as a number: 1 for A or "1", 27 for AA or "27"
  float position = 0;
  GridAxis axis = GridAxis::NorthSouth;
};

struct GRIDPOINTELEV {
  GRIDPOINT point;
  std::array<float, MostPlanLevels> offsets{};  // height of the gridpoint above each level
};

struct JOISTAREA {
  static constexpr int EveryDirection = 0;
  static constexpr std::array<int, 6> NoSupports{NoSlot, NoSlot, NoSlot, NoSlot, NoSlot, NoSlot};

  std::string name;
  int level = 0, group = NoSlot;
  int direction = 1;  // joists are parallel to the side from corner `direction` - 1 to the next
  // The value of `direction` for which beams or walls support the joists. EveryDirection: they are
  // supported whatever the direction. NoSlot: they aren't supported in any direction. Areas with four
  // corners have the directions 1 and 2, triangles also 3.
  int supportResult = NoSlot;
  int cornerCount = 0;  // an area has 3 or 4 corners
  std::array<GRIDPOINT, 4> corners{};
  // Slots of the beams and walls that support the joists, for all directions that the joists can have.
  std::array<int, 6> beams = NoSupports, walls = NoSupports;
  // The former `direction` of the joists, in which the area lost its supports. The joists return to it when it is
  // supported again. 0: no direction is lost.
  int turnedFrom = 0;

  std::span<const GRIDPOINT> GetCorners() const { return std::span(corners).first(cornerCount); }
};

// The kinds of items in a plan. Columns and walls share the list `verticals`.
enum class PlanItemKind { Column, Wall, Beam, JoistArea, Load };
struct PlanItem {
  PlanItemKind kind = PlanItemKind::Beam;
  int slot = NoSlot;
  auto operator<=>(const PlanItem&) const = default;
};
PlanItemKind GetPlanItemKind(Usage groupKind);

struct ConceptPlan {
  RecordList<GRIDLINE> gridlines;
  RecordList<GRIDPOINTELEV> elevations;
  RecordList<DesignGroupRecord> groups;
  // The beams. Each runs from gridpoint points[0] to points[spanCount]. The gridpoints between
  // these two ends are its interior supports.
  RecordList<BEAM> beams;
  // Columns and walls. Their level is that of their top. A column is at points[0], and
  // a wall runs from points[0] to points[1].
  RecordList<BEAM> verticals;
  RecordList<JOISTAREA> joistAreas;
  // The magnitude of a load is its `startMagnitude`. A load with one gridpoint is a point load, with two a line
  // load, and with three or four an area load.
  RecordList<LOAD> loads;
  std::vector<float> levels;  // elevations, ascending; the last one is the roof

  int GetLevelCount() const { return static_cast<int>(levels.size()); }
  Usage GetGroupKind(int group) const { return groups[group].kind; }
  bool IsWall(const BEAM& vertical) const {
    return GetPlanItemKind(GetGroupKind(vertical.group)) == PlanItemKind::Wall;
  }

  std::vector<int> GetSlots(PlanItemKind kind) const;
  std::vector<int> GetSlots(PlanItemKind kind, int level) const;
  bool Has(PlanItem item) const;
  const std::string& GetName(PlanItem item) const;
  int GetGroup(PlanItem member) const;  // returns NoSlot for loads
  int GetLevel(PlanItem member) const;  // returns the highest level of a load that is on several levels
  std::span<const GRIDPOINT> GetPoints(PlanItem item) const;

  WPoint GetGridPoint(GRIDPOINT point) const;  // returns the place in the plan; z is 0
  std::vector<WPoint> GetGridPoints(std::span<const GRIDPOINT> points) const;
  float GetGridpointElevation(GRIDPOINT point, int level) const;
  WPoint GetGridPoint(GRIDPOINT point, int level) const;  // returns the place on this level, with its elevation as z

  // Returns the two ends of a beam. The beam is straight between its first and its last support, and continues in this
  // direction to a free end. The elevation of the gridpoint at a free end doesn't count.
  PlanSegment GetBeamSegment(const BEAM& beam) const;
  PlanSegment GetWallSegment(const BEAM& wall) const;
  PlanSegment GetSegment(PlanItem beamOrWall) const;
  float GetBeamElevationAt(const BEAM& beam, const WPoint& point) const;
};

// Returns the index in `points` of the beam's support number `k`. The first support has `k` 1; with `fromEnd`, it
// is the one nearest to the end of the beam.
int SupportPointIndex(const BEAM& beam, int k, bool fromEnd = false);
WPoint GetJoistAreaCentroid(const ConceptPlan& plan, const JOISTAREA& area);
