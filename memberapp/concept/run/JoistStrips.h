#pragma once
// Divides a joist area into strips parallel to its joists, wherever a load begins, ends or has a corner.
// Within a strip the load on the joists changes linearly. So the joists at its two edges determine what all
// joists between them carry and hand down.
#include "analysis/CarriedLoads.h"
#include "memberapp/concept/JoistAreas.h"

struct LoadedJoist {
  double share = 0;  // position in the area: 0 is its first joist, 1 its last
  BEAM record;       // spans and slope
  CarriedLoads loads;
  PlanRange strip{};        // the joists that this one represents, as a range of `share`
  float ownWeightPart = 1;  // share of the own weight that bends the joist, see LeaningCase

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
  CarriedLoad load;  // on the joists; its positions are measured along the wall
  PlanSegment wall;
};

class JoistStrips {
 public:
  // `spacing`: of the joists, measured in their plane.
  JoistStrips(JoistField field, double spacing, std::vector<SurfaceLoad> surfaces, std::vector<WallLoad> walls);

  const JoistField& GetField() const { return field_; }
  // Returns the joists at the edges of the strips if these have a length, and the first joists with a cantilever.
  std::vector<LoadedJoist> GetJoists() const;
  // Returns the line loads along each support. `weight`: own weight of one joist per length.
  std::vector<CarriedLoads> GetSupportLoads(const std::string& name, double weight) const;

 private:
  double GetShare(const WPoint& point) const;
  std::vector<double> GetSupportPlaces(double share) const;
  std::vector<float> GetSupportsWithRoom(const LoadedJoist& joist) const;
  std::vector<double> FindFirstTips() const;  // positions as in LoadedJoist::share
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
  PlanAxis axis_;       // along the first joist
  double planSpacing_;  // spacing of the joists in plan
  std::vector<SurfaceLoad> surfaces_;
  std::vector<WallLoad> walls_;
  std::vector<PlanRange> strips_;  // ranges of LoadedJoist::share
};
