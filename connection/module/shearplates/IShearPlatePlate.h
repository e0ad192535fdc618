#pragma once
// A face plate with shear plates. As steel it is a bolted plate: its bolts and their washers are checked as such.
#include "connection/module/dowels/IBoltPlate.h"
#include "connection/module/shearplates/ShearPlateTask.h"

class IShearPlatePlate : public IBoltPlate {
 public:
  IShearPlatePlate() : IBoltPlate(PlateRole::Face) { hasWashers = holdsShearPlates = true; }

  // `bottomDistance`: from the lowest shear plate to the plate's end.
  void LayOut(const ShearPlateLayout& shearPlates, float bottomDistance);

  FastenerLayout GetFastenerLayout() const override;
  void WriteReport(JointReport& report) const override;

 private:
  ShearPlateLayout shearPlates_;
};
