#pragma once
// Timber rivets in the two face plates on a sloped girder. Rows stand upright; the spacings of the tables are
// stretched, so that they hold along and across the grain. The free edge distance is that of the downhill plate.
#include "connection/module/rivets/IRivetPerp.h"

class IBeamToBeamSloped;

class IRivetSkewed : public IRivetPerp {
 public:
  // `lengthLimit`: the depth at the girder's bottom that the plates keep free; 0 when they need not.
  IRivetSkewed(const RivetTask& task, const IBeamToBeamSloped& joint, float lengthLimit = 0);

  // Above 45 degrees the rows run more along the grain than across it, and the two spacings change places.
  bool IsSteepSlope() const;
  float GetRowPitch(const IRivetDetails& layout) const;
  float GetInRowPitch(const IRivetDetails& layout) const;
  float GetPlateWidth(const IRivetDetails& layout) const;
  int GetCountAcrossGrain(const IRivetDetails& layout) const override;

  struct PlatePlace {
    float bottomMargin;  // below the lowest rivets
    float plateOffset;   // the plate's bottom above the purlin's
  };
  PlatePlace LayOutFacePlate(const IRivetDetails& layout) const;
  JointRefusal CheckWeldRoom() const;  // beside the narrowest plate
  bool HasWeldRoom(const IRivetDetails& layout) const;

 protected:
  SearchOrder GetSearchOrder() const override;
  bool Fits(const IRivetDetails& layout) const override {
    return IRivetPerp::Fits(layout) && (!task.leavesWeldRoom || HasWeldRoom(layout));
  }
  float GetRoomForEdge(const IRivetDetails& layout) const override;
  float GetMaxEdgeDistance(const IRivetDetails& layout) const override;
  float GetEffectiveDepth(const IRivetDetails& layout) const override;
  RivetPlace GetPlace(const IRivetDetails& layout) const override;

 private:
  float ToLoadSpacing(float spacing) const;
  float GetRowLength(const IRivetDetails& layout) const;
  float GetInnerRowDistance(const IRivetDetails& layout) const;  // level, from the purlin's face
  float GetOuterRowDistance(const IRivetDetails& layout) const;
  float GetUphillEdgeDistance(const IRivetDetails& layout) const;
  float GetEdgeAtLengthLimit(const IRivetDetails& layout) const;
  float GetLowestRivet(const IRivetDetails& layout) const;
  FacePull GetFacePull(const IRivetDetails& layout) const;

  const IBeamToBeamSloped& joint_;
  const float lengthLimit_;
  const float shownStep_;  // of spacings
};
