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
  // The free edge is the edge of the member opposite the loaded edge. Returns the largest distance to it at which the
  // rivets keep the required distance from the loaded edge.
  virtual float GetRoomForEdge(const IRivetDetails& layout) const;
  // Returns the largest distance to the free edge that the search tries; it begins there. Farther from the free edge,
  // the rivets would be so near to the loaded edge that the member fails in shear.
  virtual float GetMaxEdgeDistance(const IRivetDetails& layout) const;
  virtual float GetEffectiveDepth(const IRivetDetails& layout) const;
  float GetRequiredDepth() const;

 private:
  // Returns the number of the text that says why the layout has no room in the joint, or 0 if it has room.
  int FindObstacle(const IRivetDetails& layout) const;
};
