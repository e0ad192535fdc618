#pragma once
// A joist area is cut, parallel to its joists, wherever a load begins, ends or has a corner. Within a strip the load on
// a joist changes linearly, so the joists at its two edges tell what all between them carry and hand on.
#include "analysis/CarriedLoads.h"
#include "memberapp/concept/JoistAreas.h"

struct LoadedJoist {
  double share = 0;  // 0 the first joist of the area, 1 the last
  BEAM record;       // spans and slope
  CarriedLoads loads;
  float ownWeightPart = 1;  // see LeaningCase

  std::span<const float> GetSupports() const;
  float GetShortestSpan() const;
};

// What stands on the joists: the part of an area load that lies on them, or what a wall hands down.
struct SurfaceLoad {
  std::string name;
  WMemberLoadType type;
  double pressure;
  PlanPolygon outline;
  bool opposes = false;  // see CarriedLoad
};
struct WallLoad {
  CarriedLoad load;  // along the wall
  PlanSegment wall;
};

class JoistStrips {
 public:
  // `spacing`: in the plane of the joists.
  JoistStrips(JoistField field, double spacing, std::vector<SurfaceLoad> surfaces, std::vector<WallLoad> walls);

  const JoistField& GetField() const { return field_; }
  // At the edges of the strips, as far as they have a length; and where joists begin to overhang.
  std::vector<LoadedJoist> GetJoists() const;
  // For each support the line loads along it. `weight`: of one joist, per length.
  std::vector<CarriedLoads> GetSupportLoads(const std::string& name, double weight) const;

 private:
  double GetShare(const WPoint& point) const;
  std::vector<double> GetSupportPlaces(double share) const;
  std::vector<float> GetSupportsWithRoom(const LoadedJoist& joist) const;
  std::vector<double> FindFirstTips() const;  // as shares
  LoadedJoist MakeJoist(double share, const PlanRange& strip) const;
  void AddSurfaceLoad(LoadedJoist& joist, const SurfaceLoad& load, double middle, double origin) const;
  void AddWallLoad(LoadedJoist& joist, const WallLoad& load, double middle, double origin) const;
  using EdgeReactions = std::array<std::vector<ForcesByType>, 2>;  // of the joists at both edges, by support
  EdgeReactions GetEdgeReactions(const PlanRange& strip, double weight) const;
  struct LoadedStrip {
    PlanRange strip;
    EdgeReactions reactions;
  };
  void CutByReactions(const PlanRange& strip, double weight, int cuts, const std::vector<ForcesByType>& greatest,
                      std::vector<LoadedStrip>& pieces) const;

  JoistField field_;
  PlanAxis axis_;       // of the first joist
  double planSpacing_;  // of the joists
  std::vector<SurfaceLoad> surfaces_;
  std::vector<WallLoad> walls_;
  std::vector<PlanRange> strips_;  // in shares
};
