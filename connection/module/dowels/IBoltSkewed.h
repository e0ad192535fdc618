#pragma once
// Bolts and lag screws in the two face plates of a hanger on a sloped girder: upright rows, at an angle to the grain.
//
// Depths are measured square to the grain from the girder's lower, loaded edge. The uphill plate's lowest outer
// fastener is the nearest to that edge, the downhill plate's highest outer fastener the nearest to the upper edge. The
// girder has its least effective depth beside the uphill plate, up to the top fastener next to the purlin.
#include "connection/module/dowels/IBoltCombined.h"

class IBeamToBeamSloped;

struct FacePlatePlace {
  float bottomDistance = 0;  // from the lowest fastener to the plate's end
  float plateOffset = 0;     // of that end above the purlin's bottom
};

class IBoltSkewed : public IBoltCombined {
 public:
  // `lengthLimit` above 0: no plate comes lower than this above the girder's edge at the purlin's downhill face.
  IBoltSkewed(const DowelTask& task, const IBeamToBeamSloped& joint, float lengthLimit = 0);

  JointRefusal CheckConnection() const override;
  // The plate ends flush with the purlin where the fasteners and the girder's edge allow it.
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
  // Effective depths that there is room for.
  struct DepthRange {
    float lowest, highest;
  };
  DepthRange GetDepthRange(const DowelLayout& layout) const;
  float GetCentreToTop(const DowelLayout& layout) const;
  float GetFallToUphill(const DowelLayout& layout) const;
  float GetInnerRowOffset(const DowelLayout& layout) const;  // level, from the purlin's face
  float GetDepthAtHeight(const DowelLayout& layout, float plateBottom) const;
  float GetEffectiveDepth(const DowelLayout& layout) const;
  DepthCase ClassifyLoadCase() const;
  FacePull GetFacePull(const DowelLayout& layout) const;

  const IBeamToBeamSloped& joint_;
  float lengthLimit_;
};

// Unlike bolts, screws that are too weak give no design to look at.
class ILagScrewSkewed : public ILagScrew<IBoltSkewed> {
 public:
  using ILagScrew::ILagScrew;
  JointRefusal CheckConnection() const override;
  DowelSelection SelectFasteners(const DowelLayout& seed, bool smallerSizesToo = true) const override;

 protected:
  std::vector<Level> GetSearchOrder() const override;
};
