#pragma once
// Bolts and lag screws in the two face plates of a hanger on a sloped girder. Their
// rows are vertical, at an angle to the grain.
// Depths are measured perpendicular to grain from the lower edge of the girder, which is the loaded edge. Since the
// girder slopes, the uphill plate is nearer to its lower edge, and the downhill plate nearer to its upper edge. So the
// girder has its least effective depth at the uphill plate: up to the top fastener of the row next to the purlin.
#include "connection/module/dowels/IBoltCombined.h"

class IBeamToBeamSloped;

struct FacePlatePlace {
  float bottomDistance = 0;  // from the lowest fastener to the plate's end
  float plateOffset = 0;     // height of the plate's end above the purlin's bottom
};

class IBoltSkewed : public IBoltCombined {
 public:
  // `lengthLimit`: height of the strip along the girder's lower edge that the face plates must not cover, measured at
  // the downhill face of the purlin. 0: the plates may cover the whole girder.
  IBoltSkewed(const DowelTask& task, const IBeamToBeamSloped& joint, float lengthLimit = 0);

  JointRefusal CheckConnection() const override;
  // Returns the place of the face plate on the girder. The plate's lower edge is level with the bottom of the purlin if
  // the fasteners and the edge of the girder permit that.
  FacePlatePlace PlaceFacePlate(const DowelLayout& layout) const;
  float GetGroupLength(const DowelLayout& layout) const override;

 protected:
  static constexpr int SpacingSteps = 4;

  float GetAvailableLengthAtAngle(const DowelLayout& layout) const override;
  std::vector<Level> GetSearchOrder() const override;
  int GetStartSizeIndex() const override;
  float GetLeastWasher(float diameter) const override;
  FastenerPull GetPull(const DowelLayout& layout) const override { return GetFacePull(layout).onFasteners; }
  std::optional<MemberShearCheck> CheckMemberShear(const DowelLayout& layout) const override;
  float GetSteelRatio(const DowelLayout& layout) const override;

 private:
  // The least and the greatest effective depth of the girder at which the fasteners have room in it.
  struct DepthRange {
    float lowest, highest;
  };
  DepthRange GetDepthRange(const DowelLayout& layout) const;
  float GetCentreToTop(const DowelLayout& layout) const;
  float GetFallToUphill(const DowelLayout& layout) const;
  float GetInnerRowOffset(const DowelLayout& layout) const;  // horizontal distance from the purlin's face
  float GetDepthAtHeight(const DowelLayout& layout, float plateBottom) const;
  float GetEffectiveDepth(const DowelLayout& layout) const;
  DepthCase ClassifyLoadCase() const;
  FacePull GetFacePull(const DowelLayout& layout) const;

  const IBeamToBeamSloped& joint_;
  float lengthLimit_;
};

// Lag screws in the face plates of a skewed purlin. If even the strongest layout is too weak, the search may refuse it
// with a message that compares its resistance with the load. Bolts that are too weak are shown in the report of a
// failed design instead.
class ILagScrewSkewed : public ILagScrew<IBoltSkewed> {
 public:
  using ILagScrew::ILagScrew;
  JointRefusal CheckConnection() const override;
  DowelSelection SelectFasteners(const DowelLayout& seed, bool smallerSizesToo = true) const override;

 protected:
  std::vector<Level> GetSearchOrder() const override;
};
