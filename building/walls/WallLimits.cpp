#include "building/walls/WallLimits.h"

#include <cmath>

#include "building/anchorage/ProductLimits.h"
#include "building/framing/Fasteners.h"
#include "building/framing/SheathingTables.h"
#include "common/units/FieldLimits.h"
#include "common/units/Lengths.h"
#include "common/units/StoredLimits.h"
#include "common/units/UnitConversion.h"

namespace {

// Returns the limits of a nail spacing. In imperial units they are whole inches.
QuantityField SpacingField(float most) {
  const auto limit = [](float each) { return IsMetric() ? Millimetres(each) : Inches(each / 25); };
  return {.kind = Quantity::ShortLength, .atLeast = limit(50), .atMost = limit(most)};
}

}  // namespace

QuantityField WallLimits::PanelThickness() {
  return {.kind = Quantity::ShortLength, .above = 0, .atMost = Inches(1.25f)};
}
QuantityField WallLimits::NailLength() {
  return {.kind = Quantity::ShortLength, .atLeast = Inches(1.75f), .atMost = Inches(4)};
}
QuantityField WallLimits::NailDiameter(float thinnest) {
  return {.atLeast = thinnest, .atMost = 3.76f};
}
QuantityField WallLimits::EdgeSpacing() {
  return SpacingField(MostEdgeSpacing);
}
QuantityField WallLimits::FieldSpacing() {
  return SpacingField(MostFieldSpacing);
}

// Returns the limits for the width of a stud. Under the edges of two panels it has to be 38 mm wide for their nails.
QuantityField WallLimits::StudWidth() {
  return {.kind = Quantity::ShortLength, .atLeast = Millimetres(38), .atMost = Inches(20)};
}
QuantityField WallLimits::StudDepth() {
  return {.kind = Quantity::ShortLength, .atLeast = Inches(1), .atMost = Inches(20)};
}

QuantityField WallLimits::FrameSpacing() {
  return {.kind = Quantity::ShortLength, .atLeast = Inches(2), .atMost = Inches(120)};
}

QuantityField WallLimits::DeadLoad() {
  QuantityField field = LimitedField::Load(Quantity::LineLoad);
  field.atLeast = 0;
  return field;
}

QuantityField WallLimits::Rigidity() {
  return {.style = {.precision = 0}, .atLeast = 0, .atMost = 1e7f};
}
float WallLimits::GetRigidityUnit() {
  return ToInternalAreaLoad(1, DisplayUnitSystem, 1, 1) / (IsMetric() ? Scale::Metre : Scale::Foot);
}

namespace {

using enum StoredLimits::Unset;

void CheckSheathing(StoredLimits& limits, const ISheathing& sheathing) {
  limits.CheckCode("The sheathing", static_cast<int>(sheathing.material), -1, GetSheathingMaterialCount() - 1);
  limits.Check("The thickness of the sheathing", sheathing.thickness, WallLimits::PanelThickness, ZeroOrMinusOne);
  limits.Check("The thickness of the layer between sheathing and studs", sheathing.underlayThickness,
               WallLimits::PanelThickness, Zero);
  limits.CheckCode("The direction of the sheathing", static_cast<int>(sheathing.orientation), -1,
                   static_cast<int>(SheathingOrientation::DoubleDiagonal));
}

// Checks a nail spacing. In the US forms list spacings in inches, or numbers of nails in a board. In Canada edge
// spacings have the limits of field spacings, since gypsum board has wide ones at its edges.
void CheckSpacing(StoredLimits& limits, const char* name, float spacing) {
  const auto listed = [] { return QuantityField{.atLeast = 1, .atMost = 24}; };
  limits.Check(name, spacing, IsUSA() ? +listed : WallLimits::FieldSpacing, ZeroOrMinusOne);
}

void CheckFastener(StoredLimits& limits, const INailing& nailing) {
  limits.CheckCode("The fastener", static_cast<int>(nailing.kind), -1, static_cast<int>(FastenerKind::WallboardNail));
  const int largest = IsCanada() ? GetFastenerRowCount() - 1 : GetSizeOfFastenerRow(GetFastenerRowCount() - 1);
  limits.CheckCode("The size of the fastener", nailing.size, INailing::UnsetSize, largest);
  CheckSpacing(limits, "The edge spacing", nailing.edgeSpacing);
  CheckSpacing(limits, "The field spacing", nailing.fieldSpacing);
  if (IsUSA() || nailing.kind != FastenerKind::PowerDrivenNail) return;
  limits.Check("The length of the nails", nailing.customLength, WallLimits::NailLength, ZeroOrMinusOne);
  limits.Check(
      "The diameter of the nails in mm", nailing.customDiameter, [] { return WallLimits::NailDiameter(); },
      ZeroOrMinusOne);
}

void CheckEnd(StoredLimits& limits, const WOpeningSide& end) {
  limits.CheckCode("The number of end studs", end.endStuds, -1, WallLimits::MostEndStuds);
  limits.CheckCode("The kind of hold-down", static_cast<int>(end.restraint), 1, 2);
  if (end.restraint == EndRestraint::Tiedown) CheckTiedownPlace(limits, end.tiedown);
}

void CheckProprietary(StoredLimits& limits, const ProprietaryWall& wall) {
  for (const size_t group : {0u, 1u}) {
    limits.Check("The capacity", wall.capacity[group], LimitedField::Strength, ZeroOrMinusOne);
    if (wall.notDesigned)
      limits.Check("The rigidity", wall.deflection[group] / WallLimits::GetRigidityUnit(), WallLimits::Rigidity, Zero);
    else
      limits.Check("The deflection", wall.deflection[group], LimitedField::Movement, ZeroOrMinusOne);
  }
}

}  // namespace

std::string FindValueFault(const WShearWall& wall) {
  StoredLimits limits("Wall " + wall.name);
  limits.CheckCode("The type", static_cast<int>(wall.type), -1,
                   static_cast<int>(wall.IsProprietary() ? WallType::Proprietary : WallType::ForceTransfer));
  limits.CheckCode("The place of the hold-downs", static_cast<int>(wall.holddownArrangement), -1,
                   static_cast<int>(HolddownArrangement::WhereRequired));
  limits.Check("The stud spacing", wall.spacing, WallLimits::FrameSpacing, ZeroOrMinusOne);
  limits.Check("The dead load", wall.lineLoad, WallLimits::DeadLoad, ZeroOrMinusOne);
  for (const WOpeningSide& end : wall.ends) CheckEnd(limits, end);
  for (const WOpening& opening : wall.openings)
    for (const WOpeningSide& side : opening.sides) CheckEnd(limits, side);
  if (wall.IsProprietary()) CheckProprietary(limits, wall.proprietary);
  if (wall.IsProprietary()) return limits.GetFault();
  limits.Check("The width of the studs", wall.studModel.GetWidthValue(), WallLimits::StudWidth, ZeroOrMinusOne);
  limits.Check("The depth of the studs", wall.studModel.GetDepthValue(), WallLimits::StudDepth, ZeroOrMinusOne);
  for (const SheathingSide& side : wall.sides) {
    if (!side.HasSheathing()) continue;
    CheckSheathing(limits, side.sheathing);
    CheckFastener(limits, side.fastening);
  }
  return limits.GetFault();
}
