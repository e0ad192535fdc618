#include "memberapp/choices/floors/FloorLayers.h"

#include <algorithm>

#include "common/text/UnknownControl.h"
#include "common/units/Lengths.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/floors/FloorControls.h"

namespace {

using Names = std::vector<std::string>;

enum LayerText : int { OSB = 1733, Plywood = 4281, None = 11071 };
constexpr float ConcreteMegapascals[] = {20, 25, 30, 35}, ConcretePsi[] = {3000, 3600, 4300, 5000};

QuantityField GetLayerField(float thickest) {
  return {.kind = Quantity::ShortLength,
          .style = {.precision = IsMetric() ? 1 : 3},
          .above = 0,
          .atMost = ToInternalLength(IsMetric() ? 25 * thickest : thickest, DisplayUnitSystem, 1)};
}

// --- the fields for the subfloor ---

// Returns the kinds of subfloor to choose from. One edition only distinguishes OSB and plywood.
std::vector<CodedText> ListSubfloorKinds(const IJoistOwner& joist) {
  const auto line = [](SubfloorKind kind, std::string text) {
    return CodedText{static_cast<int>(kind), std::move(text)};
  };
  if (joist.HasOwnFloor() && GetEdition().subfloorsByThicknessClass)
    return {line(SubfloorKind::OSB, LoadText(OSB)), line(SubfloorKind::CSPlywood, LoadText(Plywood))};
  return {line(SubfloorKind::CSPlywood, "CS Plywood"), line(SubfloorKind::DFPlywood, "DF Plywood"),
          line(SubfloorKind::OSB, LoadText(OSB))};
}

const QuantityField CompositeActionField{.atLeast = 0, .atMost = 1};

FieldStates DescribeSubfloor(const WFloor& floor, const IJoistOwner& joist) {
  using namespace FloorForm;
  const CustomerOptions& customer = GetEdition();
  const bool own = joist.HasOwnFloor(), open = own || !floor.standard;
  return {ShowCodes(SubfloorMaterial, ListSubfloorKinds(joist), static_cast<int>(floor.subfloor.kind))
              .EnabledIf(open && (!own || customer.subfloorsByThicknessClass)),
          ShowSubfloorThickness(SubfloorThickness, floor.subfloor)
              .EnabledIf(open && (IsCanada() || customer.sixSubfloors || customer.fourSubfloors)),
          ShowFastening(SubfloorFastening, floor.subfloor.fastening).EnabledIf(open),
          // Editions for one manufacturer have a fixed factor for composite
          // action, so their form doesn't show this field.
          ShowQuantity(CompositeAction, CompositeActionField, GetCompositeShare(floor))
              .EnabledIf(!own && floor.subfloor.fastening == PanelAttachment::NailedAndGlued)
              .ShownIf(customer.compositeShare < 0)};
}

// --- the fields for the ceiling ---

const float CeilingInches[] = {0, 0.5f, 0.625f};

FieldStates DescribeCeiling(const WCeiling& ceiling, bool open) {
  const QuantityField field = GetLayerField(1.25f);
  const float board = ceiling.thickness / static_cast<float>(ceiling.GetPlyCount());
  ChoiceList boards;
  for (const float inches : CeilingInches)
    boards.Add(inches == 0 ? LoadText(None) : field.Write(Inches(inches)), AreEqual(Inches(inches), board));
  return {ShowControl(FloorForm::CeilingGroup).EnabledIf(open),
          ShowEditableChoices(FloorForm::CeilingThickness, boards, field.Write(board))
              .WithUnit(field.GetUnit())
              .EnabledIf(open),
          // Shows whether the ceiling has two boards. Only the total thickness is stored, and the number of boards
          // follows from it. So the user can't choose two boards that are together as thick as a single thick one.
          ShowCheck(FloorForm::TwoPlyCeiling, ceiling.GetPlyCount() == 2)
              .EnabledIf(open && WCeiling{2 * board}.GetPlyCount() == 2)
              .ShownIf(GetEdition().twoPlyCeilings)};
}

Refusal TakeCeilingBoard(const FieldEntry& entry, WCeiling& ceiling) {
  float board = entry.index >= 0 ? Inches(CeilingInches[entry.index]) : 0;
  if (entry.index < 0)
    if (Refusal refusal = TakeQuantity(entry, GetLayerField(1.25f), board)) return refusal;
  ceiling.thickness = WCeiling{board}.GetPlyCount() > 1 ? board : board * static_cast<float>(ceiling.GetPlyCount());
  return {};
}

// --- the fields for bracing and strongbacks ---

FieldStates DescribeBracing(const WBracing& bracing, bool open) {
  using namespace FloorForm;
  const bool braced = open && bracing.type != ::BracingType::None;
  Names types{"None", "Blocking"};
  if (GetEdition().bridging) types.push_back("Bridging");
  return {ShowControl(BracingGroup).EnabledIf(open),
          ShowLines(FloorForm::BracingType, types, static_cast<int>(bracing.type)).EnabledIf(open),
          ShowLines(BracingRows, {"1", "2", "3"}, bracing.rows - 1).EnabledIf(braced),
          ShowCheck(BracingDoubled, bracing.doubleRow && bracing.rows == 1).EnabledIf(braced && bracing.rows == 1),
          ShowCheck(StrappingAtBracing, bracing.strapping).EnabledIf(open).ShownIf(GetEdition().strappingAtBracing)};
}

Names FillStrongbackSizes(float joistDepth) {
  if (IsNearZero(joistDepth) || joistDepth > Inches(5.5f)) return {"2x4", "2x6"};
  return joistDepth > Inches(3.5f) ? Names{"2x4"} : Names();
}

// Describes the strongbacks, which pass through the opening of a trussed joist.
FieldStates DescribeStrongbacks(const WStrapping& strapping, const IJoistOwner& joist) {
  using namespace FloorForm;
  const Names sizes = FillStrongbackSizes(joist.depth);
  const bool shown = GetEdition().strongbacks, fit = !sizes.empty() && (!joist.grade || joist.grade->windowLength > 0);
  return {ShowControl(StrongbackGroup).EnabledIf(fit).ShownIf(shown),
          ShowLines(StrongbackRows, {"0", "1", "2", "3", "4"}, strapping.strongbackRows).EnabledIf(fit).ShownIf(shown),
          ShowLines(StrongbackSize, sizes, strapping.strongback2x6)
              .EnabledIf(fit && strapping.strongbackRows > 0)
              .ShownIf(shown)};
}

// --- the fields for the concrete topping ---

float GetConcreteStrength(int line, UNIT_SYSTEM system) {
  if (system == StoredUnitSystem) return (system == Metric ? ConcreteMegapascals : ConcretePsi)[line];
  return system == Metric ? MegapascalsToPsi(ConcreteMegapascals[line]) : PsiToMegapascals(ConcretePsi[line]);
}

FieldStates DescribeTopping(const WConcrete& topping, bool open) {
  using namespace FloorForm;
  const bool exists = topping.thickness > 0;
  ChoiceList strengths;
  for (int line = 0; line < std::ssize(ConcretePsi); ++line)
    strengths.Add(Format("%.0f", (IsMetric() ? ConcreteMegapascals : ConcretePsi)[line]),
                  AreEqual(topping.strength, GetConcreteStrength(line, Metric)) ||
                      AreEqual(topping.strength, GetConcreteStrength(line, Imperial)));
  return {ShowControl(ToppingGroup).EnabledIf(open),
          ShowCheck(HasTopping, exists).EnabledIf(open && !GetEdition().noTopping),
          ShowText(ToppingThickness, exists ? GetLayerField(12).Write(topping.thickness) : "")
              .WithUnit(PositiveSize.GetUnit())
              .EnabledIf(open && exists),
          ShowChoices(ToppingStrength, strengths).WithUnit(IsMetric() ? "MPa" : "psi").EnabledIf(open && exists)};
}

// --- the fields for strapping of the joists ---

QuantityField GetStrapSpacingField() {
  return {.kind = Quantity::Length, .atLeast = Inches(1)};
}

FieldStates DescribeStrapping(const WStrapping& strapping, bool open) {
  using namespace FloorForm;
  const bool exists = open && strapping.present;
  const IProduct strap = exists ? strapping.GetProduct() : IProduct();
  ChoiceList widths, depths;
  const auto write = [](float actual, float nominal) {
    return IsMetric() ? Format("%.0f", actual) : Format("%g", nominal);
  };
  if (strap.GetGrade())
    for (const WidthEntry& width : strap.GetGrade()->GetWidths())
      widths.Add(write(width.actual, width.nominal), AreEqual(width.nominal, strapping.width));
  if (strap.GetWidthRecord())
    for (const SectionEntry& section : strap.GetWidthRecord()->sections)
      depths.Add(write(section.d, section.nominalD), AreEqual(section.nominalD, strapping.depth));
  return {ShowControl(StrappingGroup).EnabledIf(open),
          ShowCheck(HasStrapping, exists).EnabledIf(open),
          ShowLines(StrappingSpecies, {strap.GetSpeciesName()}, 0).EnabledIf(false),
          ShowLines(StrappingGrade, {strap.GetGradeName()}, 0).EnabledIf(false),
          ShowChoices(StrappingWidth, widths).WithUnit(PositiveSize.GetUnit()).EnabledIf(!widths.texts.empty()),
          ShowChoices(StrappingDepth, depths).WithUnit(PositiveSize.GetUnit()).EnabledIf(!depths.texts.empty()),
          ShowText(StrappingSpacing, exists ? GetStrapSpacingField().Write(strapping.spacing) : "")
              .WithUnit(GetStrapSpacingField().GetUnit())
              .EnabledIf(exists)};
}

void OnChangeStrappingWidth(WStrapping& strapping, int line) {
  const IProduct strap = strapping.GetProduct();
  const WidthEntry& width = strap.GetGrade()->GetWidths().at(line);
  strapping.width = width.nominal;
  if (!width.sections.empty()) strapping.depth = width.sections.front().nominalD;
}

}  // namespace

FieldStates DescribeFloorLayers(const WFloor& floor, const IJoistOwner& joist) {
  const bool whole = !joist.HasOwnFloor(), open = whole && !floor.standard;
  FieldStates fields;
  for (const FieldStates& layer : {DescribeSubfloor(floor, joist), DescribeCeiling(floor.ceiling, open),
                                   DescribeBracing(floor.bracing, open), DescribeStrongbacks(floor.strapping, joist),
                                   DescribeTopping(floor.topping, whole), DescribeStrapping(floor.strapping, whole)})
    fields.insert(fields.end(), layer.begin(), layer.end());
  return fields;
}

void TakeKnownStrap(WFloor& floor, const IJoistOwner& joist) {
  WStrapping& strapping = floor.strapping;
  if (joist.HasOwnFloor() || !strapping.present || strapping.GetProduct().GetGrade()) return;
  const WStrapping first;
  strapping.material = first.material;
  strapping.species = first.species;
  strapping.grade = first.grade;
  strapping.materialFile = first.materialFile;
  if (strapping.GetProduct().GetSection()) return;
  strapping.width = first.width;
  strapping.depth = first.depth;
}

Refusal ApplyFloorLayers(WFloor& floor, const IJoistOwner& joist, const FieldEntry& entry) {
  using namespace FloorForm;
  WBracing& bracing = floor.bracing;
  WStrapping& strapping = floor.strapping;
  switch (entry.control) {
    case SubfloorMaterial:
      floor.subfloor.kind = static_cast<SubfloorKind>(ListSubfloorKinds(joist).at(entry.index).code);
      break;
    case SubfloorThickness: return TakeSubfloorThickness(entry, floor.subfloor);
    case SubfloorFastening: floor.subfloor.fastening = static_cast<PanelAttachment>(entry.index); break;
    case CompositeAction: return TakeQuantity(entry, CompositeActionField, floor.factor);
    case CeilingThickness: return TakeCeilingBoard(entry, floor.ceiling);
    case TwoPlyCeiling: floor.ceiling.thickness *= entry.checked ? 2 : 0.5f; break;
    case FloorForm::BracingType: bracing.type = static_cast<::BracingType>(entry.index); break;
    case BracingRows:
      bracing.rows = entry.index + 1;
      bracing.doubleRow = bracing.doubleRow && bracing.rows == 1;
      break;
    case BracingDoubled: bracing.doubleRow = entry.checked; break;
    case StrappingAtBracing: bracing.strapping = entry.checked; break;
    case StrongbackRows: strapping.strongbackRows = entry.index; break;
    case StrongbackSize: strapping.strongback2x6 = entry.index > 0; break;
    case HasTopping: floor.topping.thickness = !entry.checked ? 0 : Inches(1.5f); break;
    case ToppingThickness: return TakeQuantity(entry, GetLayerField(12), floor.topping.thickness);
    case ToppingStrength: floor.topping.strength = GetConcreteStrength(entry.index, DisplayUnitSystem); break;
    case HasStrapping:
      strapping.present = entry.checked;
      if (IsNearZero(strapping.spacing)) strapping.spacing = Inches(48);
      break;
    case StrappingWidth: OnChangeStrappingWidth(strapping, entry.index); break;
    case StrappingDepth:
      strapping.depth = strapping.GetProduct().GetWidthRecord()->sections.at(entry.index).nominalD;
      break;
    case StrappingSpacing: return TakeQuantity(entry, GetStrapSpacingField(), strapping.spacing);
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}
