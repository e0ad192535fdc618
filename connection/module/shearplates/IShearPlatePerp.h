#pragma once
// Shear plates under a load perpendicular to the grain. Their rows run perpendicular to the grain.
#include "connection/module/shearplates/IShearPlate.h"

class IShearPlatePerp : public IShearPlate {
 public:
  struct Use {
    bool bothEdgesLoaded = false;  // true: both edges count as loaded, so the search centres the group between them
    // the search chooses an edge distance of at least this much, unless there is no room for it
    float minLoadedEdge = 0;
  };
  IShearPlatePerp(const ShearPlateTask& task, const ShearPlateRoom& room, Use use)
      : IShearPlate(task), room_(room), use_(use) {}

  JointRefusal CheckConnection() const override { return CheckMember(room_.loadedOffset + room_.unloadedOffset); }

 protected:
  bool HasRoom(const ShearPlateLayout& layout) const override;
  std::vector<Level> GetSearchOrder() const override;
  ShearPlateResistance ComputeResistance(const ShearPlateLayout& layout) const override;
  std::optional<MemberShearCheck> CheckMemberShear(const ShearPlateLayout& layout) const override;

 private:
  // Returns the least and greatest distance from a shear plate's centre to the loaded edge.
  Span GetReach(const ShearPlateSize& size) const;
  float GetMaxRowSpread(const ShearPlateSize& size) const;
  float GetLengthForRows(const ShearPlateLayout& layout) const;
  DepthCase ClassifyEffectiveDepth() const;
  Span GetSpacingsToTry(const ShearPlateLayout& layout) const;
  float PlaceGroup(const ShearPlateLayout& layout) const;

  ShearPlateRoom room_;
  Use use_;
};
