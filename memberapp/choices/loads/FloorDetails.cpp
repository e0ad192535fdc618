// Subfloor, topping and bracing of a floor, for vibration and composite action.
#include <algorithm>

#include "common/settings/SettingLimits.h"
#include "common/text/UnknownControl.h"
#include "common/units/Lengths.h"
#include "member/model/joist/CompositeFloor.h"
#include "memberapp/choices/InputLimits.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/loads/LoadControls.h"
#include "memberapp/choices/loads/MemberDetails.h"

namespace {

using namespace DetailsForm;
using Lines = std::vector<CodedText>;

const QuantityField Share{.atLeast = 0, .atMost = 1};

// The rules by which the floor of this member is checked for vibration. They decide which inputs have an effect.
struct FloorChecks {
  bool vibration = false;  // the design checks the vibration of the floor
  bool panel = false;      // the check uses the rules for massive panels
  // The check uses span tables, so the user can only choose the three thicknesses of subfloor that these cover.
  bool classic = false;
};

bool IsCheckedForVibration(const MemberInput& input) {
  const WMember& member = input.GetMember();
  return IsCanada() && member.data.usage != Usage::RoofJoist &&
         input.settings.gravity.GetVibrationCheck(member.data.usage, member.GetMaterialType(), member.GetProductCode());
}

FloorChecks GetLayout(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const WGravityDesignSettings& gravity = input.settings.gravity;
  if (IsCanada() && !GetEdition().floorLibrary) return {.vibration = true, .classic = true};
  if (!IsCheckedForVibration(input)) return {};
  if (member.IsCLT() || IsPemroseLamPanel(member, gravity)) return {.vibration = true, .panel = true};
  const int method = gravity.GetVibrationMethodForMaterial(member.GetMaterialType());
  return {.vibration = method >= 0, .classic = method > 0};
}

// True if the vibration check of an I-joist uses a floor assembly that is entered in another dialog. The
// fields of this form then have no effect.
bool HasAssemblyElsewhere(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const WGravityDesignSettings& gravity = input.settings.gravity;
  return IsCanada() && member.GetMaterialType() == MaterialType::IJoist &&
         gravity.GetVibrationMethodForMaterial(MaterialType::IJoist) > 0 &&
         GetCompositeFloor(member, gravity).source != CompositeFloor::Source::OwnSheathing;
}

// True if it matters how the joists are braced against each other, by strapping or bridging. Only the span tables for
// vibration depend on it, and they don't cover I-joists.
bool CountsBracing(const MemberInput& input) {
  const MaterialType type = input.GetMember().GetMaterialType();
  return type != MaterialType::IJoist && input.settings.gravity.GetVibrationMethodForMaterial(type) != 0;
}

// --- the choices in the lists of the form ---

std::vector<std::string> ListMaterials() {
  if (IsCanada()) return {"CS Plywood", "DF Plywood", "OSB"};
  return {"Plywood sheathing", "Plywood floor", "OSB sheathing", "OSB floor"};
}

Lines ListThicknesses(int material) {
  constexpr const char* inches[] = {"15/32", "1/2", "19/32", "5/8", "23/32", "23/32",
                                    "13/16", "7/8", "7/8",   "1",   "1-1/8", "1-1/4"};
  constexpr int threeQuarters = 5;
  Lines lines;
  for (int i = 0; i < std::ssize(WSSheathing::Thicknesses); ++i) {
    if (!IsPanelMade({.kind = material, .thicknessIndex = i, .plies = 2})) continue;
    lines.push_back({i, IsMetric()                      ? Format("%.1f", WSSheathing::Thicknesses[i])
                        : IsUSA() && i == threeQuarters ? "3/4"
                                                        : inches[i]});
  }
  return lines;
}

Lines ListClassicThicknesses() {
  if (IsMetric()) return {{1, "<15.5 mm (no design)"}, {3, "15.5 mm"}, {5, "18.5 mm"}};
  return {{1, "<5/8 in (no design)"}, {3, "5/8 in"}, {5, "23/32 in"}};
}

Lines ListSubfloorThicknesses(const WSSheathing& subfloor, const FloorChecks& layout) {
  return layout.classic ? ListClassicThicknesses() : ListThicknesses(subfloor.kind);
}

bool IsPlywood(const WSSheathing& subfloor) {
  return subfloor.kind == 0 || subfloor.kind == 1;
}

// Returns the numbers of plies to choose from. Thicker plywood has more plies,
// so its list begins with a greater number.
Lines ListPlies(const WSSheathing& subfloor) {
  if (!IsPlywood(subfloor)) return {{0, ""}};
  Lines lines{{0, "3"}, {1, "4"}, {2, "5 or more"}};
  const float thickness = WSSheathing::Thicknesses[std::max(subfloor.thicknessIndex, 0)];
  const bool thickFloor = subfloor.kind == 1 && thickness > 22;
  lines.erase(lines.begin(), lines.begin() + (thickFloor ? 2 : thickness > 16 ? 1 : 0));
  return lines;
}

Lines ListBracings() {
  using enum FloorConstruction;
  constexpr std::pair<FloorConstruction, const char*> kinds[] = {
      {NoVibrationDesign, "None (no design)"},
      {Strapping, "Strapping"},
      {Bridging, "Bridging"},
      {StrappingAndBridging, "Strapping & bridging"},
      {GypsumBoard, "Gypsum wall board"},
      {FurredCeiling, "Ceiling w/furring"},
      {BridgingAndFurredCeiling, "Ceiling w/furring & bridging"},
      {ConcreteTopping, "Concrete topping"}};
  Lines lines;
  for (const auto& [kind, name] : kinds) lines.push_back({static_cast<int>(kind), name});
  return lines;
}

std::string GetThicknessUnit() {
  return PositiveSize.GetUnit();
}

// --- the fields of the form ---

FieldStates DescribeSubfloor(const WJoistData& floor, const FloorChecks& layout) {
  const WSSheathing& subfloor = floor.sheathing;
  const bool library = GetEdition().floorLibrary;
  return {
      ShowLines(Material, ListMaterials(), subfloor.kind).ShownIf(library),
      ShowCodes(Thickness, ListSubfloorThicknesses(subfloor, layout), subfloor.thicknessIndex)
          .WithUnit(layout.classic ? "" : GetThicknessUnit()),
      ShowCodes(Plies, ListPlies(subfloor), subfloor.plies).EnabledIf(IsPlywood(subfloor)).ShownIf(IsUSA()),
      ShowCheck(Structural1, subfloor.structural1).ShownIf(IsUSA()),
      ShowLines(Connection, {"Nailed or screwed", "Nailed/screwed and glued"}, static_cast<int>(subfloor.attachment)),
      ShowQuantity(CompositeAction, Share, subfloor.compositeAction).ShownIf(library),
      ShowCodes(Bracing, ListBracings(), static_cast<int>(floor.floorConstruction)).ShownIf(layout.classic)};
}

FieldStates DescribeVibration(const WJoistData& floor, const FloorChecks& layout) {
  const bool concrete = floor.floorTopping == FloorTopping::Concrete, wood = floor.floorTopping == FloorTopping::Panel;
  FieldStates fields{
      ShowQuantity(PanelWidth, GetPanelWidthField(), floor.panelWidth),
      ShowControl(ToppingGroup),
      ShowLines(Topping, {"None", "Concrete", "Wood panel"}, static_cast<int>(floor.floorTopping)),
      ShowLines(ToppingMaterial, ListMaterials(), wood ? floor.overlayKind : -1).EnabledIf(wood),
      ShowCodes(ToppingPanel, wood ? ListThicknesses(floor.overlayKind) : Lines(), floor.overlayThicknessIndex)
          .WithUnit(GetThicknessUnit())
          .EnabledIf(wood)
          .ShownIf(!concrete),
      ShowQuantity(ToppingConcrete, GetToppingField(), floor.toppingThickness).ShownIf(concrete),
      ShowCheck(LateralBracing, floor.lateralBracing).EnabledIf(!concrete),
      ShowCheck(GypsumCeiling, floor.gypsumCeiling).EnabledIf(!concrete && !wood),
      ShowCheck(EndFixity, floor.multiSpanFixity).EnabledIf(!concrete)};
  for (FieldState& field : fields) {
    field.enabled = field.enabled && layout.vibration;
    field.shown = field.shown && IsCanada() && !layout.classic;
  }
  return fields;
}

FieldStates DescribeFloor(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const FloorChecks layout = GetLayout(input);
  const WJoistData floor = member.joist.value_or(WJoistData());
  FieldStates fields = DescribeSubfloor(floor, layout);
  for (FieldState& field : fields)
    if (HasAssemblyElsewhere(input) || (field.control == Bracing && !CountsBracing(input))) field.enabled = false;
  std::ranges::move(DescribeVibration(floor, layout), std::back_inserter(fields));
  if (!member.joist)
    for (FieldState& field : fields) {
      field.enabled = false;
      if (field.choices) field.choices->selected = -1;
      if (field.text) field.text = "";
    }
  const bool increases = IsCanada() && !layout.classic;
  fields.insert(fields.end(),
                {ShowText(Note, LoadText(LoadInputText::OnlyForJoists)).ShownIf(!member.joist),
                 ShowControl(IncreaseGroup).ShownIf(increases),
                 ShowCheck(NonStructural, member.data.vibrationIncrease).EnabledIf(layout.panel).ShownIf(increases),
                 ShowQuantity(SpanAdjustment, SettingLimits::SpanAdjustment(), input.settings.gravity.SpanAdjustment)
                     .EnabledIf(layout.panel && !GetEdition().fixedSpanAdjustment)
                     .ShownIf(increases)});
  return fields;
}

void SetTopping(WJoistData& floor, FloorTopping topping) {
  floor.floorTopping = topping;
  if (topping == FloorTopping::Concrete && floor.toppingThickness <= 0)
    floor.toppingThickness = ToInternalLength(IsMetric() ? 25 : 1, DisplayUnitSystem, 1);
}

Refusal ApplyToJoist(WJoistData& floor, const FloorChecks& layout, const FieldEntry& entry) {
  WSSheathing& subfloor = floor.sheathing;
  switch (entry.control) {
    case Material: subfloor.kind = entry.index; break;
    case Thickness: subfloor.SetThicknessIndex(ListSubfloorThicknesses(subfloor, layout).at(entry.index).code); break;
    case Plies: subfloor.plies = ListPlies(subfloor).at(entry.index).code; break;
    case Structural1: subfloor.structural1 = entry.checked; break;
    case Connection:
      subfloor.attachment = static_cast<PanelAttachment>(entry.index);
      subfloor.compositeAction = subfloor.attachment == PanelAttachment::NailedAndGlued ? GluedShare : 0;
      break;
    case CompositeAction: return TakeQuantity(entry, Share, subfloor.compositeAction);
    case Bracing: floor.floorConstruction = static_cast<FloorConstruction>(ListBracings().at(entry.index).code); break;
    case PanelWidth: return TakeQuantity(entry, GetPanelWidthField(), floor.panelWidth);
    case Topping: SetTopping(floor, static_cast<FloorTopping>(entry.index)); break;
    case ToppingMaterial: floor.overlayKind = entry.index; break;
    case ToppingPanel: floor.overlayThicknessIndex = ListThicknesses(floor.overlayKind).at(entry.index).code; break;
    case ToppingConcrete: return TakeQuantity(entry, GetToppingField(), floor.toppingThickness);
    case LateralBracing: floor.lateralBracing = entry.checked; break;
    case GypsumCeiling: floor.gypsumCeiling = entry.checked; break;
    case EndFixity: floor.multiSpanFixity = entry.checked; break;
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}

Refusal ApplyFloor(MemberInput& input, const FieldEntry& entry) {
  WMember& member = input.GetMember();
  if (entry.control == SpanAdjustment)
    return TakeQuantity(entry, SettingLimits::SpanAdjustment(), input.settings.gravity.SpanAdjustment);
  if (entry.control != NonStructural) return ApplyToJoist(member.joist.value(), GetLayout(input), entry);
  member.data.vibrationIncrease = entry.checked;
  return {};
}

int KeepOrFirst(const Lines& lines, int code) {
  return std::ranges::count(lines, code, &CodedText::code) > 0 ? code : lines.front().code;
}
// Returns the listed thickness `code`, or the next thinner one if the material
// or the method doesn't have this thickness.
int KeepOrThinner(const Lines& lines, int code) {
  int kept = lines.front().code;
  for (const CodedText& line : lines)
    if (line.code <= code) kept = line.code;
  return kept;
}
int KeepMaterial(int kind) {
  return kind >= 0 && kind < std::ssize(ListMaterials()) ? kind : 0;
}

// Clears the inputs that have no effect on the vibration check under this topping: a gypsum ceiling under any topping,
// and under concrete also lateral bracing and continuity over several spans.
void FollowTopping(WJoistData& floor) {
  if (floor.floorTopping != FloorTopping::None) floor.gypsumCeiling = false;
  if (floor.floorTopping == FloorTopping::Concrete) floor.lateralBracing = floor.multiSpanFixity = false;
  if (floor.floorTopping != FloorTopping::Panel) return;
  floor.overlayKind = KeepMaterial(floor.overlayKind);
  floor.overlayThicknessIndex = KeepOrThinner(ListThicknesses(floor.overlayKind), floor.overlayThicknessIndex);
}

void FollowFloor(MemberInput& input) {
  if (!input.GetMember().joist) return;
  WJoistData& floor = *input.GetMember().joist;
  WSSheathing& subfloor = floor.sheathing;
  const FloorChecks layout = GetLayout(input);
  subfloor.kind = KeepMaterial(subfloor.kind);
  subfloor.SetThicknessIndex(KeepOrThinner(ListSubfloorThicknesses(subfloor, layout), subfloor.thicknessIndex));
  if (subfloor.attachment == PanelAttachment::NotSet) subfloor.attachment = PanelAttachment::Nailed;
  if (IsUSA()) subfloor.plies = KeepOrFirst(ListPlies(subfloor), subfloor.plies);
  if (IsCanada() && !layout.classic) FollowTopping(floor);
}

// --- the floor details of a design group, whose file can store only three kinds of bracing ---

Lines ListGroupBracings() {
  Lines lines = ListBracings();
  std::erase_if(lines, [](const CodedText& line) {
    return line.code > static_cast<int>(FloorConstruction::StrappingAndBridging);
  });
  return lines;
}

FieldStates DescribeGroupFloor(const MemberInput& input) {
  const int bracing = static_cast<int>(input.GetMember().joist.value_or(WJoistData()).floorConstruction);
  FieldStates fields = DescribeFloor(input);
  for (FieldState& field : fields) {
    if (field.control == Bracing) field.choices = ShowCodes(Bracing, ListGroupBracings(), bracing).choices;
    if (field.control == NonStructural) field.enabled = false;
  }
  return fields;
}

Refusal ApplyGroupFloor(MemberInput& input, const FieldEntry& entry) {
  if (entry.control != Bracing) return ApplyFloor(input, entry);
  input.GetMember().joist->floorConstruction = static_cast<FloorConstruction>(ListGroupBracings().at(entry.index).code);
  return {};
}

}  // namespace

// Limits the width of panels, which is entered in metres or feet. If a user enters 1200 and means
// millimetres, the panel would be 1200 m wide, and the floor too stiff. The limit of 3050 mm, or 10 ft,
// also refuses 48 that was meant as inches.
QuantityField GetPanelWidthField() {
  return {.kind = Quantity::Length, .above = 0, .atMost = Millimetres(3050)};
}

// Limits the thickness of the topping. US users enter it in inches. If a user enters 38 and means millimetres, the
// topping would be 38 in thick, and any floor extremely stiff. The limit of 12 in refuses this.
QuantityField GetToppingField() {
  return {.kind = Quantity::ShortLength, .above = 0, .atMost = IsMetric() ? Millimetres(300) : Inches(12)};
}

const InputSubject FloorDetails{DescribeFloor, ApplyFloor, FollowFloor};
const InputSubject GroupFloorDetails{DescribeGroupFloor, ApplyGroupFloor, FollowFloor};

bool HasFloorDetails(const WMember& member) {
  return !member.IsColumnLike() && (GetEdition().floorLibrary || IsCanada());
}

int GetFloorDetailsTitle(const MemberInput& input) {
  if (input.GetMember().data.usage == Usage::RoofJoist) return LoadInputText::RoofDetailsTitle;
  return GetLayout(input).vibration ? LoadInputText::VibrationDetailsTitle : LoadInputText::CompositeDetailsTitle;
}
