#pragma once
// Timber rivets in the two face plates on a sloped girder. Their rows are vertical, so the tabulated spacings are
// increased: their components parallel and perpendicular to grain are then large enough. Both plates are at the same
// height, but the girder slopes: the plate on the downhill side of the purlin is nearer to its top edge. So the free
// edge distance is measured at that plate.
#include "connection/module/rivets/IRivetPerp.h"

class IBeamToBeamSloped;

class IRivetSkewed : public IRivetPerp {
 public:
  // `lengthLimit`: height of the strip along the girder's lower edge that the face plates must not cover; 0: none.
  IRivetSkewed(const RivetTask& task, const IBeamToBeamSloped& joint, float lengthLimit = 0);

  // True if the slope is more than 45 degrees. The rows then run more along the grain than perpendicular
  // to it, and the two spacings are exchanged.
  bool IsSteepSlope() const;
  float GetRowPitch(const IRivetDetails& layout) const;
  float GetInRowPitch(const IRivetDetails& layout) const;
  float GetPlateWidth(const IRivetDetails& layout) const;
  int GetCountAcrossGrain(const IRivetDetails& layout) const override;

  struct PlatePlace {
    float bottomMargin;  // distance from the lowest rivets to the lower end of the plate
    float plateOffset;   // height of the plate's lower end above the purlin's bottom
  };
  PlatePlace LayOutFacePlate(const IRivetDetails& layout) const;
  JointRefusal CheckWeldRoom() const;  // refuses if even the narrowest plate has no room for its weld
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
  float GetInnerRowDistance(const IRivetDetails& layout) const;  // horizontal distance from the purlin's face
  float GetOuterRowDistance(const IRivetDetails& layout) const;
  float GetUphillEdgeDistance(const IRivetDetails& layout) const;
  float GetEdgeAtLengthLimit(const IRivetDetails& layout) const;
  float GetLowestRivet(const IRivetDetails& layout) const;
  FacePull GetFacePull(const IRivetDetails& layout) const;

  const IBeamToBeamSloped& joint_;
  const float lengthLimit_;
  const float shownStep_;  // rounding step of displayed spacings
};
