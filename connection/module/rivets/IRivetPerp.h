#pragma once
// Timber rivets under a load perpendicular to the grain of a horizontal member. Their rows run
// perpendicular to grain, at a distance of Sq.
#include "connection/module/rivets/IRivet.h"

class IRivetPerp : public IRivet {
 public:
  using IRivet::IRivet;

  JointRefusal CheckDetails(const IRivetDetails& details) const override;
  int GetMaxRows() const override;
  int GetMaxRivetsPerRow() const override;
  bool AreSpacingsAllowed(float Sp, float Sq) const override;
  RivetDistanceRange GetEdgeEndRange(const IRivetDetails& layout) const override;
  virtual int GetCountAcrossGrain(const IRivetDetails& layout) const { return layout.perRow; }

 protected:
  SearchOrder GetSearchOrder() const override;
  std::vector<float> GetEdgeEndChoices(const IRivetDetails& layout) const override;
  RivetDistanceRange GetFittingDistances(const IRivetDetails& layout) const override;
  bool Fits(const IRivetDetails& layout) const override { return FindObstacle(layout) == 0; }
  std::optional<RivetShearCheck> CheckMemberShear(const IRivetDetails& layout) const override;

  // The following functions need a layout with known counts and spacings.
  // Returns the largest free edge distance at which the rivets keep the required distance from the loaded edge.
  virtual float GetRoomForEdge(const IRivetDetails& layout) const;
  // Returns the edge distance at which the search begins. It is the greatest one, with the rivets as near to the loaded
  // edge as the member's shear resistance allows.
  virtual float GetMaxEdgeDistance(const IRivetDetails& layout) const;
  virtual float GetEffectiveDepth(const IRivetDetails& layout) const;
  float GetRequiredDepth() const;

 private:
  // Returns the number of the text that says why the layout has no room in the joint, or 0 if it has room.
  int FindObstacle(const IRivetDetails& layout) const;
};
