#pragma once
// Divides a joist area into strips parallel to its joists, wherever a load begins, ends or has a corner.
// Within a strip the load on the joists changes linearly. So the joists at its two edges determine what all
// joists between them carry and hand down.
#include "analysis/CarriedLoads.h"
#include "memberapp/concept/JoistAreas.h"

struct LoadedJoist {
  double share = 0;  // position in the area: 0 is its first joist, 1 its last
  BEAM record;       // spans and slope of the joist
  CarriedLoads loads;
  // The part of the area whose joists this one represents: from the first to the
  // last position, in the measure of `share`.
  PlanRange strip{};
  // Share of the own weight that bends the joist. It is below 1 if wind lifts the joist of a sloped roof: only the
  // component of the weight perpendicular to the roof acts against the wind.
  float ownWeightPart = 1;

  std::span<const float> GetSupports() const;
  float GetShortestSpan() const;
};

// Loads on the joists: the part of an area load that lies on them, or the loads that a wall hands down.
struct SurfaceLoad {
  std::string name;
  WMemberLoadType type;
  double pressure;
  PlanPolygon outline;
  bool opposes = false;  // uplift that may be from another wind or earthquake than the downward loads
};
struct WallLoad {
  CarriedLoad load;  // load of the wall on the joists, with positions along the wall
  PlanSegment wall;
};

class JoistStrips {
 public:
  // `spacing`: the distance between joists, measured in their plane.
  JoistStrips(JoistField field, double spacing, std::vector<SurfaceLoad> surfaces, std::vector<WallLoad> walls);

  const JoistField& GetField() const { return field_; }
  // Returns the joists that have to be designed: those at the edges of each strip. The second joist of the area and the
  // last but one are added if they have a cantilever and the outermost joist next to them has none, or the reverse. If
  // a joist at an edge has no length, that in the middle of the strip takes its place.
  std::vector<LoadedJoist> GetJoists() const;
  // Returns the distance between the joists along one of the supports. It is greater than their spacing if they cross
  // the support at an angle.
  double GetSpacingAlong(size_t support) const;
  // Returns the line loads along each support. `weight`: own weight of one joist per length.
  std::vector<CarriedLoads> GetSupportLoads(const std::string& name, double weight) const;

 private:
  double GetShare(const WPoint& point) const;
  std::vector<double> GetSupportPlaces(double share) const;
  std::vector<float> GetSupportsWithRoom(const LoadedJoist& joist) const;
  // Returns the positions of the second joist and the last but one, if their cantilevers differ from those of the
  // outermost joist next to them. 0 is the first joist of the area, 1 the last.
  std::vector<double> FindFirstTips() const;
  LoadedJoist MakeJoist(double share, const PlanRange& strip) const;
  void AddSurfaceLoad(LoadedJoist& joist, const SurfaceLoad& load, double middle, double origin) const;
  void AddWallLoad(LoadedJoist& joist, const WallLoad& load, double middle, double origin) const;
  // Reactions of the joists at both edges of a strip, by support.
  using EdgeReactions = std::array<std::vector<ForcesByType>, 2>;
  EdgeReactions GetEdgeReactions(const PlanRange& strip, double weight) const;
  struct LoadedStrip {
    PlanRange strip;
    EdgeReactions reactions;
  };
  void CutByReactions(const PlanRange& strip, double weight, int cuts, const std::vector<ForcesByType>& greatest,
                      std::vector<LoadedStrip>& pieces) const;

  JoistField field_;
  PlanAxis axis_;       // the axis along the first joist
  double planSpacing_;  // spacing of the joists in plan
  std::vector<SurfaceLoad> surfaces_;
  std::vector<WallLoad> walls_;
  std::vector<PlanRange> strips_;  // ranges of positions in the area: 0 is the first joist, 1 the last
};
