#include "connection/module/shearplates/WoodAtShearPlates.h"

#include <algorithm>
#include <numbers>

#include "connection/module/dowels/DowelDistances.h"
#include "connection/module/dowels/WoodAtFasteners.h"

namespace {

constexpr float NewtonsPerKilonewton = 1000;

float GetNetArea(const ShearPlateTask& task, const ShearPlateSize& size, int count) {
  const IMember& member = task.member;
  const float lost = static_cast<float>(task.faces) * size.grooveArea + member.breadth * size.boltHole;
  return member.breadth * member.depth - static_cast<float>(count) * lost;
}

float GetCircleArea(float diameter) {
  return std::numbers::pi_v<float> * diameter * diameter / 4;
}

// Returns the area that one shear plate adds to the shear plane of a tear-out. This plane lies below the strip of wood
// between the shear plates and the member's end. The strip is measured from the centre of the shear plate, so the half
// of its circle behind the centre is added. The wood is missing at its rim and at the bolt hole, so these are
// subtracted.
float GetAreaUnderShearPlate(const ShearPlateSize& size) {
  const float rim = GetCircleArea(size.diameter) - GetCircleArea(size.diameter - 2 * size.thickness);
  return GetCircleArea(size.diameter) / 2 - rim - GetCircleArea(GetHoleDiameter(size.boltDiameter));
}

float GetCriticalSpacing(const ShearPlateLayout& layout, int inRow) {
  return inRow > 1 ? std::min(layout.endDistance, layout.spacing) : layout.endDistance;
}

// Returns the mean stress at which a shear plane fails. It is half the shear strength: the stress is assumed to
// decrease evenly to 0 along the plane (TQR appendix E).
float GetMeanShearStrength(const IMember& member) {
  return GetAdjustedShear(member) / 2;
}

// Returns the tear-out resistance of one row in one face of the member.
float GetShearPlateRowShearOut(const IMember& member, const ShearPlateLayout& layout, int inRow) {
  const ShearPlateSize& size = layout.GetSize();
  const float area =
      (2 * size.depth + size.diameter) * GetCriticalSpacing(layout, inRow) + GetAreaUnderShearPlate(size);
  return static_cast<float>(inRow) * GetMeanShearStrength(member) * area / NewtonsPerKilonewton;
}

}  // namespace

float GetShareOfShearPlates(const ShearPlateTask& task, const ShearPlateSize& size, int count) {
  return 1 - GetNetArea(task, size, count) / (task.member.breadth * task.member.depth);
}

bool IsNetSectionAdequate(const ShearPlateTask& task, const ShearPlateSize& size, int count) {
  return GetShareOfShearPlates(task, size, count) <= task.settings.materialRemoved + ModuleTolerance;
}

float GetShearPlateNetTension(const ShearPlateTask& task, const ShearPlateLayout& layout) {
  if (!IsNetSectionAdequate(task, layout.GetSize(), layout.rows)) return 0;
  return GetAdjustedTension(task.member) * GetNetArea(task, layout.GetSize(), layout.rows) / NewtonsPerKilonewton;
}

float GetShearPlateRowsShearOut(const ShearPlateTask& task, const ShearPlateLayout& layout) {
  float sum = 0;
  for (int row = 0; row < layout.rows; ++row)
    sum += GetShearPlateRowShearOut(task.member, layout, layout.GetRowCount(row));
  return static_cast<float>(task.faces) * sum;
}

float GetShearPlateGroupShearOut(const ShearPlateTask& task, const ShearPlateLayout& layout) {
  const ShearPlateSize& size = layout.GetSize();
  const float length = static_cast<float>(layout.GetPerRow()) * GetCriticalSpacing(layout, layout.GetPerRow());
  const float tensionArea = size.depth * GetRowSpan(layout.rows, layout.rowSpacing - size.diameter);
  const float shearArea = (2 * size.depth + layout.GetRowSpread() + size.diameter) * length +
                          static_cast<float>(layout.total) * GetAreaUnderShearPlate(size);
  return static_cast<float>(task.faces) *
         (GetAdjustedTension(task.member) * tensionArea + GetMeanShearStrength(task.member) * shearArea) /
         NewtonsPerKilonewton;
}
