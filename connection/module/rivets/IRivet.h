#pragma once
// Searches a layout for a group of timber rivets, within the room that the joint has. A layout is stored in a details
// record. A value of 0 there is still unknown, and counts as the least possible one.
#include "connection/module/dowels/LayoutSearch.h"
#include "connection/module/rivets/RivetResistance.h"

struct RivetDistanceRange {
  float least = 0, most = 0;
  // Stores an edge or end distance in the layout, or returns false if it is outside this range. A distance outside by
  // no more than the tolerance is set to the end of the range, since it will be rounded for display.
  bool PlaceAt(float distance, float tolerance, IRivetDetails& layout) const;
};

struct RivetShearCheck {
  float effectiveDepth, requiredDepth;
  float resistance;
  bool passes;
  bool reachable;  // true: rivets at the edge of the member would have enough effective depth
  // Returns the ratio of the required effective depth to the actual one. Returns 0 if the check passes.
  // Also returns 0 if the check fails wherever the rivets are, since the search then can't improve this
  // ratio and judges layouts by their other checks.
  float GetRatio() const;
};

struct RivetSelection {
  JointRefusal refusal = {};  // if set, the other fields are empty
  IRivetDetails layout = {};  // the first one that carries the loads, or else the strongest
  RivetResistance resistance = {};
  std::optional<RivetShearCheck> shear = {};
  bool adequate = false;
  float GetRatio() const;  // greatest ratio of load to resistance, for the rivets and for the member in shear
};

class IRivet {
 public:
  explicit IRivet(const RivetTask& task);
  virtual ~IRivet() = default;
  const RivetTask task;

  // Returns the rivets that a search finds, or a refusal if none are possible,
  // for instance with the details of the user.
  RivetSelection SelectFasteners(const IRivetDetails& details) const;
  virtual JointRefusal CheckDetails(const IRivetDetails& details) const;

  virtual int GetMaxRows() const = 0;
  virtual int GetMaxRivetsPerRow() const = 0;
  // True if the standard has factors for rivets with these two spacings: Sp
  // perpendicular to grain, and Sq parallel to it.
  virtual bool AreSpacingsAllowed(float /*Sp*/, float /*Sq*/) const { return true; }
  // Returns the range of the free edge distance Ep if the load acts perpendicular
  // to grain, or else of the end distance a.
  virtual RivetDistanceRange GetEdgeEndRange(const IRivetDetails& layout) const = 0;
  static IRivetDetails WithLeastPattern(IRivetDetails layout);  // sets unknown counts and spacings to the least ones

 protected:
  using Level = SearchLevel<IRivetDetails>;
  // The search varies plate thickness and rivet length first, then `outer`, then the
  // edge or end distance, and finally `inner`.
  struct SearchOrder {
    std::vector<Level> outer, inner;
  };
  virtual SearchOrder GetSearchOrder() const = 0;
  // Returns the edge or end distances that the search tries, in this order. The lateral resistance of a layout never
  // decreases from one distance to the next.
  virtual std::vector<float> GetEdgeEndChoices(const IRivetDetails& layout) const = 0;
  virtual RivetDistanceRange GetFittingDistances(const IRivetDetails& layout) const { return GetEdgeEndRange(layout); }
  virtual bool Fits(const IRivetDetails& layout) const = 0;
  virtual std::optional<RivetShearCheck> CheckMemberShear(const IRivetDetails&) const { return {}; }
  virtual RivetPlace GetPlace(const IRivetDetails& layout) const {
    return {layout.edgeEndDistance, layout.rowsPerPlate * layout.perRow};
  }

  Level Rows() const;
  Level PerRow() const;
  Level SpacingsPar() const;
  Level SpacingsPerp() const;

  static constexpr float DistanceStep = 10;
  static constexpr float UsualThickness = 6;  // mm; assumed for a plate that isn't chosen yet
  const float tolerance;                      // mm; for comparing distances

 private:
  Level Counts(int IDetails::*field, int most) const;
  Level Spacings(float IDetails::*field, const float (&spacings)[4]) const;
  std::vector<float> GetThicknesses(const IRivetDetails& details) const;
  Level RivetLengthsFor(const IRivetDetails& details) const;
  std::vector<float> GetDistances(const IRivetDetails& layout) const;
  bool IsTabulated(const IRivetDetails& details) const;
  RivetResistance ComputeResistance(const IRivetDetails& layout) const {
    return ComputeRivetResistance(task, layout, GetPlace(layout));
  }
  float GetShearRatio(const IRivetDetails& layout) const;
  float FindLeastRatio(IRivetDetails layout, const std::vector<float>& distances) const;
  float RateChoices(const IRivetDetails& chosen, const std::vector<Level>& inner, float toBeat,
                    std::vector<IRivetDetails>& strongest) const;
  std::optional<IRivetDetails> Search(const IRivetDetails& details) const;
};
