#pragma once
// Shear plates in the two face plates of a hanger on a sloped girder: upright rows, at an angle to the grain.
//
// Depths are measured square to the grain from the girder's lower, loaded edge. The edge distance is that of the uphill
// plate's lowest outer shear plate; the downhill plate's highest outer one is the nearest to the upper edge.
#include "connection/module/dowels/IBoltSkewed.h"
#include "connection/module/host/IMethod.h"
#include "connection/module/shearplates/IShearPlate.h"

class IBeamToBeamSloped;

// The values along and across the grain as one, by Hankinson's formula (TQR 13.2.5).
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
  // The plate ends flush with the purlin where the shear plates and the girder's edge allow it.
  FacePlatePlace PlaceFacePlate(const ShearPlateLayout& layout) const;

  // Each beside the other values of a complete layout. The spacings need two rows, and two in a row.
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
  const bool abovePurlinBottom_;  // no face plate may reach below the purlin
  const int leastPulled_;
};
