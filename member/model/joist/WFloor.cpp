#include "member/model/joist/WFloor.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/StoredValues.h"

WFloor::WFloor() : name("default floor") {
  subfloor.thickness = IsMetric() ? ToInternalLength(15.5f, Metric, Scale::Millimetre) : Inches(0.625f);
  topping.strength = IsMetricBasis() ? 20.0f : 3000.0f;  // MPa, psi
  strapping.spacing = Inches(48);
  if (EditionHas(EditionTrait::OwnFloors)) {
    subfloor.fastening = PanelAttachment::NailedAndGlued;
    if (IsCanada()) {
      subfloor.kind = SubfloorKind::OSB;
      bracing.type = BracingType::None;
    } else {
      subfloor.thickness = Inches(0.59375f);
    }
  } else if (GetEdition().newBeamsAreJoists) {
    subfloor = {SubfloorKind::OSB, Inches(0.75f), PanelAttachment::NailedAndGlued};
  }
}

bool WSubfloor::operator==(const WSubfloor& other) const {
  return kind == other.kind && fastening == other.fastening && AreEqual(thickness, other.thickness);
}

bool WBracing::operator==(const WBracing& other) const {
  return type == other.type && rows == other.rows && doubleRow == other.doubleRow && strapping == other.strapping &&
         AreEqual(endOffset, other.endOffset);
}

bool WConcrete::operator==(const WConcrete& other) const {
  return AreEqual(strength, other.strength) && AreEqual(thickness, other.thickness);
}

IProduct WStrapping::GetProduct() const {
  IProduct strap;
  const auto materials = GetMaterialData().GetMaterialsInOrder(DatabaseType::Strapping);
  strap.SetMaterial(DatabaseType::Strapping,
                    material.empty() && !materials.empty() ? materials.front()->name : material);
  if (!strap.GetMaterial()) return strap;
  const auto& allSpecies = strap.GetMaterial()->GetSpecies();
  strap.SetSpecies(species.empty() && !allSpecies.empty() ? allSpecies.front().name : species);
  if (!strap.GetSpecies()) return strap;
  const auto& grades = strap.GetSpecies()->grades;
  strap.SetGrade(grade.empty() && !grades.empty() ? grades.front().name : grade);
  strap.SetWidth(width, SizeForm::Nominal);
  strap.SetDepth(depth, SizeForm::Nominal);
  return strap;
}

bool WStrapping::operator==(const WStrapping& other) const {
  return present == other.present && AreEqual(spacing, other.spacing) && strongbackRows == other.strongbackRows &&
         strongback2x6 == other.strongback2x6 && GetProduct().IsSameSelection(other.GetProduct());
}

bool WCeiling::operator==(const WCeiling& other) const {
  return AreEqual(thickness, other.thickness);
}

bool WFloor::IsEqual(const WFloor& other) const {
  return name == other.name && ceiling == other.ceiling && subfloor == other.subfloor && bracing == other.bracing &&
         topping == other.topping && strapping == other.strapping && AreEqual(factor, other.factor);
}

const CRuntimeClass& WFloor::Class() {
  static const CRuntimeClass& known = RegisterClass({"WFloor", 4, nullptr, nullptr});
  return known;
}

void WFloor::Serialize(CArchive& archive) {
  const int schema = archive.GetSchema(Class());
  archive& name;
  if (schema >= 3) archive& standard& deflectionLimit& liveLoad& deadLoad& spanCode;
  if (schema >= 4) archive& factor;
  archive& subfloor.kind& subfloor.thickness& subfloor.fastening;
  archive& bracing.type& bracing.endOffset& bracing.rows& bracing.doubleRow;
  if (archive.IsLoading() && (bracing.type < BracingType::None || bracing.type > BracingType::Bridging))
    bracing.type = BracingType::None;  // unknown types add no stiffness
  if (schema >= 1) archive& bracing.strapping;
  archive& topping.strength& topping.thickness;
  archive& strapping.material& strapping.species& strapping.grade& strapping.width& strapping.depth;
  if (schema >= 2) {
    archive& strapping.materialFile;
  } else {
    int32_t unused = 0;
    archive& unused& unused;
  }
  archive& strapping.present& strapping.spacing;
  const FloorLayout* layout = archive.context.Borrow<FloorLayout>();
  if (layout ? layout->strongbacks : GetEdition().strongbacks)
    archive& strapping.strongbackRows& strapping.strongback2x6;
  archive& ceiling.thickness;
  StoredValues::RequireAll(archive, "a floor", deflectionLimit, liveLoad, deadLoad, factor, subfloor.thickness,
                           bracing.endOffset, topping.strength, topping.thickness, strapping.width, strapping.depth,
                           strapping.spacing, ceiling.thickness);
  const auto isRowCount = [](int rows) { return rows >= 0 && rows <= 99; };
  const auto isThickness = [](float thickness) { return thickness >= 0 && thickness <= Inches(48); };
  const bool strapsFit = strapping.spacing <= 0 || strapping.spacing >= Inches(1);
  const bool rowsFit = isRowCount(bracing.rows) && isRowCount(strapping.strongbackRows);
  const bool layersFit =
      isThickness(subfloor.thickness) && isThickness(topping.thickness) && isThickness(ceiling.thickness);
  StoredValues::Require(archive, "a floor", strapsFit && rowsFit && layersFit);
}

WFloor& WFloorArray::AddDefaultFloor() {
  return emplace_back();
}

const WFloor* WFloorArray::Find(const std::string& floorName) const {
  const auto found = std::ranges::find(*this, floorName, &WFloor::name);
  return found == end() ? nullptr : &*found;
}

WFloorArray& GetFloorAssemblies() {
  static WFloorArray floors;
  return floors;
}
