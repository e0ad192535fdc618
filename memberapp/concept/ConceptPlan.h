#pragma once
// The building of concept mode: gridlines, levels, design groups, members and loads, in stored units. Everything stands
// on gridpoints, so it moves with its gridlines. Read it freely; change it through the operations in edit/.
#include <array>
#include <span>
#include <string>
#include <vector>

#include "common/geometry/PlanSegments.h"
#include "member/records/DesignGroupRecord.h"
#include "memberapp/concept/RecordList.h"

inline constexpr int MostPlanLevels = 9;
inline constexpr float GreatestPlanLength = 1e7f;  // 10 km or 160 miles: files with more count as damaged
inline constexpr int LongestPlanName = 15;

enum class GridAxis : int { NorthSouth = 0, EastWest = 1 };  // lettered, at an x; numbered, at a y

struct GRIDLINE {
  int number = 1;  // within its axis; the name is made from it
  float position = 0;
  GridAxis axis = GridAxis::NorthSouth;
};

struct GRIDPOINTELEV {
  GRIDPOINT point;
  std::array<float, MostPlanLevels> offsets{};  // above the elevation of each level
};

struct JOISTAREA {
  static constexpr int EveryDirection = 0;
  static constexpr std::array<int, 6> NoSupports{NoSlot, NoSlot, NoSlot, NoSlot, NoSlot, NoSlot};

  std::string name;
  int level = 0, group = NoSlot;
  int direction = 1;           // the joists run parallel to the side from corner `direction` - 1 to the next
  int supportResult = NoSlot;  // the one direction that is supported, EveryDirection, or NoSlot for none
  int cornerCount = 0;         // 3 or 4
  std::array<GRIDPOINT, 4> corners{};
  std::array<int, 6> beams = NoSupports, walls = NoSupports;  // that carry it, in any direction
  int turnedFrom = 0;  // the direction that has lost its supports, and comes back with them

  std::span<const GRIDPOINT> GetCorners() const { return std::span(corners).first(cornerCount); }
};

// Columns and walls share the list `verticals`.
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
  RecordList<BEAM> beams;      // points 0 to spanCount: ends and supports
  RecordList<BEAM> verticals;  // a column stands at point 0, a wall runs on to point 1; they reach up to their level
  RecordList<JOISTAREA> joistAreas;
  RecordList<LOAD> loads;     // 1 point, 2 a line, 3 or 4 an area; each of startMagnitude
  std::vector<float> levels;  // elevations, ascending; the last is the roof

  int GetLevelCount() const { return static_cast<int>(levels.size()); }
  Usage GetGroupKind(int group) const { return groups[group].kind; }
  bool IsWall(const BEAM& vertical) const {
    return GetPlanItemKind(GetGroupKind(vertical.group)) == PlanItemKind::Wall;
  }

  std::vector<int> GetSlots(PlanItemKind kind) const;
  std::vector<int> GetSlots(PlanItemKind kind, int level) const;
  bool Has(PlanItem item) const;
  const std::string& GetName(PlanItem item) const;
  int GetGroup(PlanItem member) const;  // NoSlot of a load
  int GetLevel(PlanItem member) const;  // of a load the highest
  std::span<const GRIDPOINT> GetPoints(PlanItem item) const;

  WPoint GetGridPoint(GRIDPOINT point) const;  // z is 0
  std::vector<WPoint> GetGridPoints(std::span<const GRIDPOINT> points) const;
  float GetGridpointElevation(GRIDPOINT point, int level) const;
  WPoint GetGridPoint(GRIDPOINT point, int level) const;  // z is its elevation

  // A beam is straight through its first and last support, whatever the elevation of the gridpoint at a free end.
  PlanSegment GetBeamSegment(const BEAM& beam) const;
  PlanSegment GetWallSegment(const BEAM& wall) const;
  PlanSegment GetSegment(PlanItem beamOrWall) const;
  float GetBeamElevationAt(const BEAM& beam, const WPoint& point) const;
};

// The point of the k-th support from 1, counted from the start or from the end.
int SupportPointIndex(const BEAM& beam, int k, bool fromEnd = false);
WPoint GetJoistAreaCentroid(const ConceptPlan& plan, const JOISTAREA& area);
