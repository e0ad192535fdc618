#pragma once
// A group of timber rivets in the room that it has: what may be chosen, and the search for a layout.
// A layout is a details record. What is still unknown in it (0) counts as its least.
#include "connection/module/dowels/LayoutSearch.h"
#include "connection/module/rivets/RivetResistance.h"

struct RivetDistanceRange {
  float least = 0, most = 0;
  // False: the distance is outside the range. What is outside by no more than the tolerance becomes the end of the
  // range, since it is rounded once more when it is shown.
  bool PlaceAt(float distance, float tolerance, IRivetDetails& layout) const;
};

struct RivetShearCheck {
  float effectiveDepth, requiredDepth;
  float resistance;
  bool passes;
  bool reachable;          // by rivets at the member's very edge
  float GetRatio() const;  // 0 where it passes, or no place would do
};

struct RivetSelection {
  JointRefusal refusal = {};  // nothing else is set then
  IRivetDetails layout = {};  // the first that carries the loads, else the strongest
  RivetResistance resistance = {};
  std::optional<RivetShearCheck> shear = {};
  bool adequate = false;
  float GetRatio() const;  // of load to resistance, of the rivets or of the member in shear
};

class IRivet {
 public:
  explicit IRivet(const RivetTask& task);
  virtual ~IRivet() = default;
  const RivetTask task;

  RivetSelection SelectFasteners(const IRivetDetails& details) const;  // checks them first
  virtual JointRefusal CheckDetails(const IRivetDetails& details) const;

  virtual int GetMaxRows() const = 0;
  virtual int GetMaxRivetsPerRow() const = 0;
  virtual bool AreSpacingsAllowed(float /*Sp*/, float /*Sq*/) const { return true; }
  // The range of the free edge distance Ep under a load across the grain, else of the end distance a.
  virtual RivetDistanceRange GetEdgeEndRange(const IRivetDetails& layout) const = 0;
  static IRivetDetails WithLeastPattern(IRivetDetails layout);  // counts and spacings

 protected:
  using Level = SearchLevel<IRivetDetails>;
  // Plate thickness and rivet length come before all these, and the edge or end distance between the two lists.
  struct SearchOrder {
    std::vector<Level> outer, inner;
  };
  virtual SearchOrder GetSearchOrder() const = 0;
  // In the order of the search. A later one never makes a layout weaker laterally.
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
  static constexpr float UsualThickness = 6;  // of a plate that is not chosen yet
  const float tolerance;                      // on distances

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
