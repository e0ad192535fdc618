#pragma once
// Shear plates under a load parallel to the grain. Their rows run along the grain, centred on the member.
#include "connection/module/shearplates/IShearPlate.h"

class IShearPlatePar : public IShearPlate {
 public:
  struct Use {
    bool endInTension = false;  // the load pulls the shear plates towards the end of the member
    bool isSidePlate = false;   // side plates are kept short: more rows are tried before longer ones
  };
  IShearPlatePar(const ShearPlateTask& task, const ShearPlateRoom& room, Use use)
      : IShearPlate(task), room_(room), use_(use) {}

  JointRefusal CheckConnection() const override { return CheckMember(room_.loadedOffset + room_.unloadedOffset); }

 protected:
  bool HasRoom(const ShearPlateLayout& layout) const override;
  std::vector<Level> GetSearchOrder() const override;
  bool TriesMostRowsFirst() const override { return use_.isSidePlate; }
  ShearPlateResistance ComputeResistance(const ShearPlateLayout& layout) const override;

 private:
  ShearPlateRoom room_;
  Use use_;
};
