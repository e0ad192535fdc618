#include "building/structure/BuildingLimits.h"

#include <cmath>

#include "building/anchorage/ProductLimits.h"
#include "building/site/SiteLimits.h"
#include "building/walls/WallLimits.h"
#include "common/units/FieldLimits.h"
#include "common/units/StoredLimits.h"

QuantityField BuildingLimits::Slope() {
  return {.style = {.precision = 1}, .atLeast = 0, .atMost = WRoofPanel::Vertical};
}

QuantityField BuildingLimits::Magnitude(const WLoad& load) {
  switch (load.GetDistribution()) {
    case WDistribution::Point: return LimitedField::Load(Quantity::Force);
    case WDistribution::Area: return LimitedField::Load(Quantity::AreaLoad);
    case WDistribution::Moment: return {.kind = Quantity::Moment};
    default: return LimitedField::Load(Quantity::LineLoad);
  }
}

QuantityField BuildingLimits::Place() {
  QuantityField field = LimitedField::Distance();
  field.atLeast = -*field.atMost;
  return field;
}

QuantityField BuildingLimits::TributaryWidth() {
  QuantityField field = LimitedField::Distance();
  field.atLeast = {}, field.above = 0;
  return field;
}

namespace {

using enum StoredLimits::Unset;

std::string FindStoreyFault(const WStoreyArray& storeys) {
  for (const WStorey& storey : storeys) {
    const bool isRoof = &storey == &storeys.back();
    StoredLimits limits(isRoof ? "Roof level" : "Level " + std::to_string(storey.level));
    limits.Check("The elevation", storey.elevation, BuildingLimits::Place);
    limits.Check("The floor depth", storey.floorDepth, LimitedField::Measure);
    if (!isRoof) limits.Check("The wall height", storey.height, LimitedField::Height);
    if (!isRoof) limits.Check("The length subject to shrinkage", storey.shrinkageLength, LimitedField::Measure);
    if (!isRoof)
      limits.Check("The length of the hold-down bolt through the floor", storey.boltLength, LimitedField::Measure);
    if (!limits.GetFault().empty()) return limits.GetFault();
  }
  return {};
}

std::string FindRoofFault(const WBlock& block) {
  StoredLimits limits(block.name);
  for (const WRoofPanel& panel : block.panels) {
    limits.CheckCode("The type of the roof end", static_cast<int>(panel.type), -1,
                     static_cast<int>(WRoofPanelType::Plane));
    // Where a roof continues over a neighbouring block, its end panel may lean outwards. The slope of this panel is
    // stored as an angle above 90 degrees, so its distance from 180 degrees is checked.
    const bool leansOut = panel.type == WRoofPanelType::Joined && panel.slope > WRoofPanel::Vertical;
    limits.Check("The slope of the roof", leansOut ? 180 - panel.slope : panel.slope, BuildingLimits::Slope);
    limits.Check("The overhang of the roof", std::fabs(panel.overhang), LimitedField::Distance);
  }
  return limits.GetFault();
}

std::string FindAreaFault(const WDiaphragm& area) {
  StoredLimits limits("Joist area " + area.name);
  limits.Check("The joist spacing", area.spacing, WallLimits::FrameSpacing, ZeroOrMinusOne);
  return limits.GetFault();
}

// Returns a message if a number of the load is outside its limits, or else an empty text. Valid levels run from 0,
// below the lowest storey, to the number of storeys plus one, which is the roof.
std::string FindLoadFault(const WLoad& load, const WStructure& structure) {
  StoredLimits limits("Load " + load.GetName());
  if (!structure.storeys.empty())
    limits.CheckCode("The level", load.GetLevel(), 0, static_cast<int>(structure.storeys.size()));
  // The limits for the magnitude of an entered load. Generated loads aren't checked: they follow from the building, and
  // may exceed what can be typed for one load.
  const auto magnitude = [&] { return BuildingLimits::Magnitude(load); };
  if (load.GetOrigin() != WLoadOrigin::Generated)
    for (const WLoadEnd end : {WLoadEnd::Start, WLoadEnd::End})
      limits.Check("The magnitude", load.GetMagnitude(end), magnitude);
  limits.Check("The width", load.GetTributaryWidth(), BuildingLimits::TributaryWidth, ZeroOrMinusOne);
  return limits.GetFault();
}

}  // namespace

std::string FindValueFault(const WStructure& structure) {
  std::string fault = FindStoreyFault(structure.storeys);
  const auto check = [&](const auto& find, const auto& record) {
    if (fault.empty()) fault = find(record);
  };
  const auto find = [](const auto& record) { return FindValueFault(record); };
  check(find, structure.site);
  for (const WBlock* block : structure.blocks) check(FindStoreyFault, block->storeys);
  for (const WBlock* block : structure.blocks) check(FindRoofFault, *block);
  for (const WShearWall* wall : structure.walls) check(find, *wall);
  for (const WDiaphragm* area : structure.joistAreas) check(FindAreaFault, *area);
  for (const WHolddown& holddown : structure.holddowns) check(find, holddown);
  for (const WTiedownComponents& tiedown : structure.tiedownComponents) check(find, tiedown);
  for (const WLoad* load : structure.loads)
    check([&](const WLoad& each) { return FindLoadFault(each, structure); }, *load);
  return fault;
}
