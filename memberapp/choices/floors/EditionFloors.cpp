// The floor inputs in editions for one manufacturer: predefined floors by number, sheathing, composite action.
#include "memberapp/choices/floors/EditionFloors.h"

#include <algorithm>

#include "common/edition/EditionTraits.h"
#include "common/edition/FormTemplates.h"
#include "common/text/UnknownControl.h"
#include "common/units/AreaLoads.h"
#include "member/model/joist/CompositeFloor.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/PanelChoices.h"
#include "memberapp/choices/floors/FloorControls.h"
#include "memberapp/choices/floors/FloorRules.h"
#include "memberapp/document/MemberServices.h"

namespace {

using namespace FloorPageForm;
using Names = std::vector<std::string>;

enum BeamForm : int { StandardCanadian = 914, CanadianEdition = 923, USEdition = 925, StandardUS = 928 };
enum FloorText : int { NoSuchFloor = 27215, LoadsGone = 27220 };
constexpr int MultipleSpans = 1;  // value of WFloor::spanCode for floors with several spans
const Names Undersides{"Bare", "With ceiling", "With blocking", "With blocking/ceiling"};

// --- the predefined floors of a manufacturer ---

Names ListNumbers(const WMember& member) {
  const int spanCode = member.GetSpanCount() > 1 ? MultipleSpans : 0;
  Names numbers;
  for (const WFloor& floor : GetFloorAssemblies())
    if (floor.standard && floor.spanCode == spanCode && floor.GetNameTail() == Undersides.front())
      numbers.push_back(floor.GetNameHead());
  return numbers;
}

Names ListCustomFloors() {
  Names names;
  for (const WFloor& floor : GetFloorAssemblies())
    if (!floor.standard) names.push_back(floor.name);
  return names;
}

int Find(const Names& names, const std::string& name) {
  const auto found = std::ranges::find(names, name);
  return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

// Each predefined floor has one number for joists with a single span, and another for joists with several spans. A1 and
// A2 are such a pair, and so are A3 and A4. Returns the other number of the pair.
std::string GetPartnerNumber(const std::string& number) {
  const size_t digits = number.find_first_of("0123456789");
  const int row = digits == std::string::npos ? 0 : std::atoi(number.c_str() + digits);
  return row > 0 ? Format("%s%d", number.substr(0, digits), row % 2 ? row + 1 : row - 1) : "";
}

// Returns the thickness with which the tables of the building code cover this subfloor, 15.5 or 18.5 mm, as an index
// into WSSheathing::Thicknesses. -1: they don't cover it.
int GetTabulatedThickness(const WSubfloor& subfloor) {
  constexpr int thinnest = 2, thin = 3, thick = 5;  // indices into WSSheathing::Thicknesses, for 15, 15.5 and 18.5 mm
  const float millimetres = FromInternalLength(subfloor.thickness, Metric, Scale::Millimetre);
  for (const int index : GetPanelThicknesses(static_cast<int>(subfloor.kind)))
    if (WSSheathing::Thicknesses[index] >= millimetres - 1.1f)
      return index < thinnest ? -1 : index <= thin ? thin : thick;
  return -1;
}

void ApplyFloorToJoist(const WFloor& floor, WJoistData& joist) {
  using enum FloorConstruction;
  joist.sheathing.kind = static_cast<int>(floor.subfloor.kind);
  joist.sheathing.SetThicknessIndex(GetTabulatedThickness(floor.subfloor));
  joist.sheathing.attachment = floor.subfloor.fastening;
  const bool concrete = floor.topping.thickness > 0;
  joist.floorTopping = concrete ? FloorTopping::Concrete : FloorTopping::None;
  joist.toppingThickness = floor.topping.thickness;
  joist.gypsumCeiling = floor.ceiling.thickness > 0.001f;
  joist.lateralBracing = floor.bracing.type != BracingType::None && floor.bracing.rows > 0;
  joist.multiSpanFixity = floor.spanCode == MultipleSpans;
  joist.floorConstruction = concrete ? ConcreteTopping
                            : joist.lateralBracing
                                ? (joist.gypsumCeiling ? BridgingAndFurredCeiling : StrappingAndBridging)
                                : (joist.gypsumCeiling ? FurredCeiling : NoVibrationDesign);
}

// Sets the default area load of this type. Returns a message about a load that was replaced.
std::string SetDefaultAreaLoad(WMember& member, WMemberLoadType type, float intensity) {
  const bool live = type == WMemberLoadType::Live;
  std::string replaced;
  bool found = false;
  for (WLoad* load : member.data.loads) {
    if (load->GetMemberLoadType() != type || load->GetDistribution() != WDistribution::Area || !load->IsFullLength())
      continue;
    found = true;
    if (AreEqual(load->GetMagnitude(WLoadEnd::Start), intensity)) continue;
    load->SetMagnitudes(intensity);
    replaced += Format("\n%s area load has been replaced by a %.0f psf load", live ? "Live" : "Dead", InPsf(intensity));
  }
  if (found) return replaced;
  WLoad& load = *member.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  load.SetName(live ? "Default live load" : "Default dead load");
  load.SetMemberLoadType(type);
  load.SetDistribution(WDistribution::Area);
  load.SetFullLength(true);
  load.SetMagnitudes(intensity);
  load.SetDefaultMark(true);
  return "";
}

bool HasOwnLoads(const WMember& member) {
  return !std::ranges::all_of(member.data.loads, &WLoad::HasDefaultMark);
}

void TakeLimitAndLoads(MemberInput& input, const WFloor& floor) {
  WMember& member = input.GetMember();
  member.data.liveDeflectionLimit = floor.deflectionLimit;
  if (HasOwnLoads(member)) return;
  const std::string live = SetDefaultAreaLoad(member, WMemberLoadType::Live, floor.liveLoad);
  const std::string replaced = live + SetDefaultAreaLoad(member, WMemberLoadType::Dead, floor.deadLoad);
  MatchTributaryWidths(member);
  member.PrepareLoads({.markedOnly = true});
  if (!replaced.empty()) input.Tell(Trim(replaced));
}

// Resets the deflection limit and the loads that came with the predefined floor `before` to the usual values.
void DropLimitAndLoads(MemberInput& input, const WFloor& before) {
  WMember& member = input.GetMember();
  if (AreEqual(member.data.liveDeflectionLimit, before.deflectionLimit)) {
    WMember usual(member);
    ApplyDefaultDeflectionLimits(usual, input.application.defaults);
    member.data.liveDeflectionLimit = usual.data.liveDeflectionLimit;
  }
  if (HasOwnLoads(member) || member.data.loads.IsEmpty()) return;
  RemoveDefaultLoads(member);
  if (input.defaults) CopyDefaultLoads(*input.content, *input.defaults);
  input.Tell(Format(LoadText(LoadsGone), before.name));
}

void ChooseFloor(MemberInput& input, const std::string& name) {
  WIJoist& joist = input.GetMember().iJoist;
  const WFloor* before = GetFloorAssemblies().Find(joist.floorName);
  joist.floorName = name;
  TakeFloor(input, before);
}

Refusal OnFloorNumber(MemberInput& input, const std::string& number, const std::string& underside) {
  const std::string name = number + " " + underside;
  if (!GetFloorAssemblies().Find(name)) return LoadText(NoSuchFloor);
  ChooseFloor(input, name);
  return {};
}

FieldStates DescribeNumberedFloors(const WMember& member) {
  if (!ListsFloorsByNumber(member)) return HideControls({Custom, Predefined, Number, Underside, CustomFloor});
  const WFloor* floor = member.iJoist.GetFloor(false);
  const bool predefined = floor && floor->standard;
  const Names numbers = ListNumbers(member), custom = ListCustomFloors();
  return {
      ShowCheck(Custom, floor && !predefined).EnabledIf(!custom.empty()),
      ShowCheck(Predefined, predefined).EnabledIf(!numbers.empty()),
      ShowLines(Number, numbers, predefined ? Find(numbers, floor->GetNameHead()) : -1).ShownIf(predefined),
      ShowLines(CustomFloor, custom, Find(custom, member.iJoist.floorName)).ShownIf(!predefined),
      ShowLines(Underside, Undersides, predefined ? Find(Undersides, floor->GetNameTail()) : -1).EnabledIf(predefined)};
}

// --- the fields for floors, sheathing and composite action ---

// True if the form asks for the subfloor of the joist. It does so for I-joists, and wherever the subfloor makes the
// joist stiffer.
bool AsksForSheathing(const MemberInput& input) {
  const WMember& member = input.GetMember();
  return IsUSEditionForm() &&
         (UsesEditionIJoistData(member.GetMaterialType()) ||
          GetCompositeFloor(member, input.settings.gravity).source == CompositeFloor::Source::Subfloor);
}

bool AsksForCompositeAction(const WMember& member) {
  return IsUSA() && EditionHas(EditionTrait::PinnedTrusses) && !HasUsage(member, {Usage::RoofJoist, Usage::Beam}) &&
         !HasProduct(member, {ProductCode::PlatedTrussEndPosts, ProductCode::PlatedTruss});
}

FieldStates DescribeEditionFloors(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const WIJoist& joist = member.iJoist;
  const bool sheathing = AsksForSheathing(input), composite = AsksForCompositeAction(member);
  FieldState thickness = ShowSubfloorThickness(SheathingThickness, joist.ownFloor.subfloor).ShownIf(sheathing);
  if (GetEdition().typedSheathingThickness) thickness.choices = ChoiceList();
  if (GetEdition().sheathingOnlyChosen) thickness.editable = false;

  FieldStates fields = DescribeNumberedFloors(member);
  fields.insert(fields.end(), {ShowControl(SheathingGroup).ShownIf(sheathing), thickness,
                               ShowFastening(SheathingFastening, joist.ownFloor.subfloor.fastening).ShownIf(sheathing),
                               ShowCheck(Composite19, joist.sheathingChoice == Deck19).ShownIf(composite),
                               ShowCheck(Composite23, joist.sheathingChoice == Deck23).ShownIf(composite)});
  return fields;
}

Refusal ApplyEditionFloors(MemberInput& input, const FieldEntry& entry) {
  WMember& member = input.GetMember();
  WIJoist& joist = member.iJoist;
  if (member.joist && (entry.control == SheathingThickness || entry.control == SheathingFastening))
    member.joist->floorConfirmed = true;
  switch (entry.control) {
    case Predefined: return OnFloorNumber(input, ListNumbers(member).front(), Undersides.front());
    case Number: return OnFloorNumber(input, entry.text, joist.GetFloor(false)->GetNameTail());
    case Underside: return OnFloorNumber(input, joist.GetFloor(false)->GetNameHead(), entry.text);
    case Custom: ChooseFloor(input, ListCustomFloors().front()); break;
    case CustomFloor: ChooseFloor(input, entry.text); break;
    case SheathingThickness: return TakeSubfloorThickness(entry, joist.ownFloor.subfloor);
    case SheathingFastening: joist.ownFloor.subfloor.fastening = static_cast<PanelAttachment>(entry.index); break;
    case Composite19: joist.sheathingChoice = entry.checked ? Deck19 : NoDeck; break;
    case Composite23: joist.sheathingChoice = entry.checked ? Deck23 : NoDeck; break;
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}

// Replaces a predefined floor for simple spans by its partner for multiple
// spans if the member needs it, or the reverse.
void FollowEditionFloors(MemberInput& input) {
  WMember& member = input.GetMember();
  if (input.HasChanged(MemberChange::Usage)) {
    member.iJoist.sheathingChoice = NoDeck;
    if (GetEdition().firmsForms && IsUSA() && member.data.usage == Usage::RoofJoist)
      member.iJoist.ownFloor.subfloor.fastening = PanelAttachment::Nailed;
  }
  if (!ListsFloorsByNumber(member)) return;
  if (input.HasChanged(MemberChange::NewMember) || TakesUsualLimits(input)) TakeFloor(input, nullptr);
  const WFloor* floor = member.iJoist.GetFloor(false);
  if (!floor || !floor->standard) return;
  const Names numbers = ListNumbers(member);
  if (numbers.empty() || Find(numbers, floor->GetNameHead()) >= 0) return;
  if (OnFloorNumber(input, GetPartnerNumber(floor->GetNameHead()), floor->GetNameTail()))
    OnFloorNumber(input, numbers.front(), Undersides.front());
}

bool IsEditionFloorJoist(const WMember& member) {
  return IsCanadianEditionForm() && member.joist && member.data.usage == Usage::FloorJoist &&
         member.data.loadSharing != LoadSharing::JoistHeader && GetEdition().ijoistProductData;
}

}  // namespace

bool HasEditionFloorInputs() {
  return BeamFormTemplateId() != StandardCanadian && BeamFormTemplateId() != StandardUS;
}
bool IsCanadianEditionForm() {
  return BeamFormTemplateId() == CanadianEdition;
}
bool IsUSEditionForm() {
  return BeamFormTemplateId() == USEdition;
}

bool HasIJoistLayout(const WMember& member) {
  return member.beam && HasEditionFloorInputs() && UsesEditionIJoistData(member.GetMaterialType());
}
bool HidesGlulamInputs(const WMember& member) {
  return member.beam && IsUSA() && HasEditionFloorInputs();
}

bool SwitchesVibrationDesign(const WMember& member) {
  return IsEditionFloorJoist(member) && GetEdition().vibrationByJoist &&
         member.GetMaterialType() == MaterialType::IJoist;
}
bool ListsFloorsByNumber(const WMember& member) {
  const bool byName = GetEdition().vibrationDesignAtFirst || GetEdition().vibrationByJoist;
  return IsEditionFloorJoist(member) && (EditionHas(EditionTrait::OwnFloors) || !byName);
}

void TakeSubfloorOfFloor(WMember& member) {
  const WFloor* floor = member.iJoist.GetFloor(false);
  if (floor && member.joist) ApplyFloorToJoist(*floor, *member.joist);
}

void TakeFloor(MemberInput& input, const WFloor* before) {
  WMember& member = input.GetMember();
  const WFloor* floor = member.iJoist.GetFloor(false);
  TakeSubfloorOfFloor(member);
  if (floor && floor->standard)
    TakeLimitAndLoads(input, *floor);
  else if (before && before->standard)
    DropLimitAndLoads(input, *before);
}

const InputSubject EditionFloorInput{DescribeEditionFloors, ApplyEditionFloors, FollowEditionFloors};
