#pragma once
// A face plate with shear plates. Its steel is checked as that of a bolted plate, including bolts and washers.
#include "connection/module/dowels/IBoltPlate.h"
#include "connection/module/shearplates/ShearPlateTask.h"

class IShearPlatePlate : public IBoltPlate {
 public:
  IShearPlatePlate() : IBoltPlate(PlateRole::Face) { hasWashers = holdsShearPlates = true; }

  // Places the shear plates, and makes the steel plate fit them. `bottomDistance`: from the centre of the lowest
  // shear plate to the bottom of the steel plate.
  void LayOut(const ShearPlateLayout& shearPlates, float bottomDistance);

  FastenerLayout GetFastenerLayout() const override;
  void WriteReport(JointReport& report) const override;

 private:
  ShearPlateLayout shearPlates_;
};
