// Defaults and stored forms of what joists carry: sheathing, floor assembly, reinforcement.
#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"
#include "member/WIJoist.h"
#include "platform/core/Archive.h"

namespace {

float Inches(float value) { return ToInternalLength(value, Imperial, Scale::Inch); }
float Millimetres(float value) { return ToInternalLength(value, Metric, Scale::Millimetre); }

}  // namespace

float WSSheathing::GetStandardThickness(int index) {
  return index >= 0 && index < std::ssize(Thicknesses) ? Millimetres(Thicknesses[index]) : 0;
}

void WSSheathing::SetThicknessIndex(int index) {
  thicknessIndex = index;
  thickness = GetStandardThickness(index);
}

void WSSheathing::Serialize(CArchive& archive) {
  archive & kind & thicknessIndex & thickness & attachment & plies & structural1 & compositeAction;
}

WFloor::WFloor() : name("default floor") {
  subfloor.thickness = IsMetric() ? Millimetres(15.5f) : Inches(0.625f);
  topping.strength = IsMetricBasis() ? 20.0f : 3000.0f;  // MPa, psi
  strapping.spacing = Inches(48);
}

const CRuntimeClass& WFloor::Class() {
  static const CRuntimeClass& known = RegisterClass({"WFloor", 4, nullptr, nullptr});
  return known;
}

void WFloor::Serialize(CArchive& archive) {
  const int schema = archive.GetSchema(Class());
  archive & name;
  if (schema >= 3) archive & standard & deflectionLimit & liveLoad & deadLoad & spanCode;
  if (schema >= 4) archive & factor;
  archive & subfloor.kind & subfloor.thickness & subfloor.fastening;
  archive & bracing.type & bracing.endOffset & bracing.rows & bracing.doubleRow;
  if (schema >= 1) archive & bracing.strapping;
  archive & topping.strength & topping.thickness;
  archive & strapping.material & strapping.species & strapping.grade & strapping.width & strapping.depth;
  if (schema >= 2) {
    archive & strapping.materialFile;
  } else {
    int32_t unused = 0;
    archive & unused & unused;
  }
  archive & strapping.present & strapping.spacing;
  if (GetCustomer().ijoistOptionE) archive & strapping.strongbackRows & strapping.strongback2x6;
  archive & ceilingThickness;
}

WReinforcement::WReinforcement() {
  if (GetCustomer().ijoistHardwareSet == 7) backSpanLength = Inches(24);
  nailSpacing = IsCanada() ? 150.0f : 6.0f;
  nailDiameter = IsCanada() ? 3.33f : 0.131f;
  thicknessIndices.fill(panel.thicknessIndex);
}

const CRuntimeClass& WReinforcement::Class() {
  static const CRuntimeClass& known = RegisterClass({"WReinforcement", 2, nullptr, nullptr});
  return known;
}

void WReinforcement::Serialize(CArchive& archive) {
  panel.Serialize(archive);
  archive & iJoistCutoff & backSpanLength & nailSpacing & kind & onlyIfNeeded;
  if (archive.GetSchema(Class()) >= 2) archive & nailDiameter;
}

WIJoist::WIJoist()
    : webStiffeners(static_cast<WebStiffeners>(GetCustomer().supportingMemberValue)),
      loadSharing(GetCustomer().ijoistDefaultA != 0) {
  if (!GetFloorAssemblies().empty()) floorName = GetFloorAssemblies().front().name;
}

const CRuntimeClass& WIJoist::Class() {
  static const CRuntimeClass& known = RegisterClass({"WIJoist", 5, nullptr, nullptr});
  return known;
}

const WFloor* WIJoist::GetFloor(bool hasOwnFloor) const {
  if (hasOwnFloor) return &ownFloor;
  for (const WFloor& floor : GetFloorAssemblies())
    if (floor.name == floorName) return &floor;
  return nullptr;
}

void WIJoist::Serialize(CArchive& archive, bool hasOwnFloor) {
  const int schema = archive.GetSchema(Class());
  archive & floorName & loadSharing & header & sheathingChoice;
  if (schema < 5) archive & reinforcement.kind & reinforcement.panel.thicknessIndex;
  archive & reinforcedOpenings;
  if (schema >= 5) reinforcement.Serialize(archive);
  if (GetCustomer().floorAssemblyInFiles) {
    // Read into the joist's own floor: the document enters it into the library.
    const WFloor* floor = archive.IsStoring() ? GetFloor(hasOwnFloor) : nullptr;
    WFloor copy = floor ? *floor : WFloor();
    copy.Serialize(archive);
    if (archive.IsLoading()) ownFloor = copy;
  } else if (GetCustomer().ijoistDataCanada && schema >= 4) {
    archive & ownFloor.subfloor.thickness & ownFloor.subfloor.fastening;
  }
}

WFloorArray& GetFloorAssemblies() {
  static WFloorArray floors;
  return floors;
}
