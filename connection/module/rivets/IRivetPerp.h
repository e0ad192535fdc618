#pragma once
// Timber rivets loaded across the grain of a level member. Rows run across the grain, Sq apart.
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

  // Each for a layout whose counts and spacings are known.
  // The greatest free edge distance at which the rivets keep their distance from the loaded edge.
  virtual float GetRoomForEdge(const IRivetDetails& layout) const;
  // Where the search begins: the rivets as low as the member's shear allows.
  virtual float GetMaxEdgeDistance(const IRivetDetails& layout) const;
  virtual float GetEffectiveDepth(const IRivetDetails& layout) const;
  float GetRequiredDepth() const;

 private:
  int FindObstacle(const IRivetDetails& layout) const;  // its text; 0 when there is none
};
