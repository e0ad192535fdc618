#pragma once
// Shear plates in the two face plates of a hanger on a sloped girder. Their
// rows are vertical, at an angle to the grain.
//
// Depths are perpendicular to the grain, measured from the lower edge of the girder, which is the loaded one. Two shear
// plates are nearest to the edges of the girder, so they decide whether the group has room. The lowest one in the outer
// row of the uphill plate is nearest to the lower edge: its distance is the edge distance of the layout. The highest
// one in the outer row of the downhill plate is nearest to the upper edge.
#include "connection/module/dowels/IBoltSkewed.h"
#include "connection/module/host/IMethod.h"
#include "connection/module/shearplates/IShearPlate.h"

class IBeamToBeamSloped;

// Combines the strengths parallel and perpendicular to the grain by Hankinson's formula (TQR 13.2.5).
class IShearPlateCombined : public IShearPlate {
 public:
  using IShearPlate::IShearPlate;

 protected:
  virtual float GetUnloadedEdgeDistance(const ShearPlateLayout& layout) const = 0;
  ShearPlateResistance ComputeResistance(const ShearPlateLayout& layout) const final;
};

class IShearPlateSkewed : public IShearPlateCombined {
 public:
  explicit IShearPlateSkewed(const IBeamToBeamSloped& joint, const DesignPass& pass = {});

  JointRefusal CheckConnection() const override;
  // Returns where the steel plate lies. Its bottom is flush with that of the purlin if the shear
  // plates and the girder's edge permit that.
  FacePlatePlace PlaceFacePlate(const ShearPlateLayout& layout) const;

  // Each of these functions returns how small or large one distance may be if all others stay as in `layout`. The row
  // spacing needs at least two rows, and the spacing in a row at least two shear plates in it.
  float GetMinEdgeDistance(const ShearPlateLayout& layout) const;
  float GetMaxEdgeDistance(const ShearPlateLayout& layout) const;
  float GetMaxRowSpacing(const ShearPlateLayout& layout) const;
  float GetMaxSpacingInRow(const ShearPlateLayout& layout) const;

 protected:
  bool HasRoom(const ShearPlateLayout& layout) const override { return GetSpareDepth(layout) >= -tolerance; }
  std::vector<Level> GetSearchOrder() const override;
  float GetUnloadedEdgeDistance(const ShearPlateLayout& layout) const override;
  float GetSteelRatio(const ShearPlateLayout& layout) const override;
  std::optional<MemberShearCheck> CheckMemberShear(const ShearPlateLayout& layout) const override;

 private:
  float GetLeastToEitherEdge(const ShearPlateSize& size) const;
  float GetOuterRowOffset(const ShearPlateLayout& layout) const;
  float GetGroupDepth(const ShearPlateLayout& layout) const;
  float GetSpareDepth(const ShearPlateLayout& layout) const;
  float GetEdgeDistanceAtPurlinBottom(const ShearPlateLayout& layout) const;
  float GetDepthBeyondEdgeDistance(const ShearPlateLayout& layout) const;
  float GetCentreAboveEdgeDistance(const ShearPlateLayout& layout) const;
  float GetFallToUphill(const ShearPlateLayout& layout) const;
  Span GetSpacingsToTry(ShearPlateLayout layout) const;
  float PlaceGroup(const ShearPlateLayout& layout) const;
  PulledRow FindPulled(const ShearPlateLayout& layout, const FacePlatePlace& place) const;
  DepthCase ClassifyLoadCase() const;

  const IBeamToBeamSloped& joint_;
  const bool abovePurlinBottom_;  // true: no face plate may reach below the purlin
  // The least number of shear plates that must resist the pull off the girder.
  const int leastPulled_;
};
