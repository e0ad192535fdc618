#include "memberapp/choices/floors/FloorRules.h"

#include "memberapp/choices/InputRules.h"

namespace {

struct ThicknessList {
  std::vector<float> inches, millimetres;
};

ThicknessList GetThicknessList(SubfloorKind kind) {
  const CustomerOptions& customer = GetEdition();
  if (customer.subfloorsByThicknessClass) return {{0.625f, 0.75f}, {15.875f, 19}};
  if (customer.sixSubfloors)
    return {{0.59375f, 0.625f, 0.71875f, 0.75f, 0.875f, 1}, {15.08125f, 15.875f, 18.2626f, 19.05f, 22.225f, 25.4f}};
  if (customer.fourSubfloors) return {{0.59375f, 0.625f, 0.71875f, 0.75f}, {15.08125f, 15.875f, 18.2626f, 19.05f}};
  if (IsUSA() || kind == SubfloorKind::OSB)
    return {{0.5f, 0.59375f, 0.625f, 0.71875f, 0.75f, 0.875f, 1, 1.125f}, {12.5f, 15, 15.5f, 18, 18.5f, 22, 25, 28.5f}};
  return {{0.5f, 0.625f, 0.71875f, 0.8125f, 0.875f, 1, 1.125f}, {12.5f, 15.5f, 18.5f, 20.5f, 22.5f, 25.5f, 28.5f}};
}

std::vector<float> FillSubfloorThicknesses(SubfloorKind kind) {
  const ThicknessList list = GetThicknessList(kind);
  std::vector<float> stored;
  for (const float size : IsMetric() ? list.millimetres : list.inches)
    stored.push_back(ToInternalLength(size, DisplayUnitSystem, 1));
  return stored;
}

}  // namespace

QuantityField GetSubfloorField() {
  const NumberStyle inches{.fractions = FRACTION_FORMAT::Fractions, .denominator = 32};
  return {.kind = Quantity::ShortLength,
          .style = IsMetric() ? NumberStyle{.precision = 1} : inches,
          .atLeast = ToInternalLength(IsMetric() ? 12.5f : 0.5f, DisplayUnitSystem, 1),
          .atMost = ToInternalLength(IsMetric() ? 100 : 4, DisplayUnitSystem, 1)};
}

IJoistOwner IJoistOwner::Of(const WMember& member) {
  return {member.data.usage, member.GetGrade(), member.GetDepthValue()};
}

FieldState ShowFloorNames(int control, const std::string& chosen) {
  ChoiceList names;
  for (const WFloor& floor : GetFloorAssemblies()) names.Add(floor.name, floor.name == chosen);
  return ShowChoices(control, std::move(names));
}

FieldState ShowSubfloorThickness(int control, const WSubfloor& subfloor) {
  const QuantityField field = GetSubfloorField();
  ChoiceList list;
  for (const float thickness : FillSubfloorThicknesses(subfloor.kind))
    list.Add(field.Write(thickness), AreEqual(thickness, subfloor.thickness));
  return ShowEditableChoices(control, std::move(list), field.Write(subfloor.thickness)).WithUnit(field.GetUnit());
}

Refusal TakeSubfloorThickness(const FieldEntry& entry, WSubfloor& subfloor) {
  if (entry.index < 0) return TakeQuantity(entry, GetSubfloorField(), subfloor.thickness);
  subfloor.thickness = FillSubfloorThicknesses(subfloor.kind).at(entry.index);
  return {};
}

FieldState ShowFastening(int control, PanelAttachment fastening) {
  return ShowLines(control, {"Nailed", "Nailed and glued"}, static_cast<int>(fastening));
}
