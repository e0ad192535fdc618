#include "memberapp/choices/floors/IJoistDetails.h"

#include "common/edition/EditionTable.h"
#include "common/text/UnknownControl.h"
#include "common/units/Lengths.h"
#include "memberapp/choices/floors/FloorControls.h"
#include "memberapp/choices/supports/SelectedSupports.h"
#include "memberapp/choices/supports/SupportBracingInput.h"

namespace {

enum IJoistText : int {
  BelowMinimum = 507,
  CompositeAction = 1777,
  VibrationAndCompositeAction = 1778,
  SheathingDetails = 1779,
  FloorDetails = 1783,
  StandardFloor = 1784,
  SubfloorFastening = 4047,
  EditSubfloor = 4048,
  Unknown = 11003
};
enum BearingSlot : int { AtEnds = 0, Inside = 1 };  // indices into WIJoist::bearingLengths

BearingSlot GetPlace(int control) {
  return control == IJoistForm::InteriorBearing ? Inside : AtEnds;
}

// Returns the least and the greatest bearing length that are listed for the product.
std::pair<float, float> GetBearingRange(const IJoistOwner& owner, BearingSlot place) {
  const CustomerOptions& customer = GetEdition();
  std::pair range{Millimetres(customer.shortestJoistBearingInterior),
                  Millimetres(customer.longestJoistBearingInterior)};
  if (place == AtEnds)
    range = {Millimetres(customer.shortestJoistBearingAtEnds), Millimetres(customer.longestJoistBearingAtEnds)};
  if (owner.grade)
    range = {owner.grade->bearingLength[place == AtEnds].front(), owner.grade->bearingLength[place == AtEnds].back()};
  // One manufacturer has another greatest bearing length for deep joists at interior supports.
  if (place == Inside && customer.longestInteriorBearing > 0 && owner.depth >= Inches(17.999f))
    range.second = Millimetres(customer.longestInteriorBearing);
  return range;
}

// Returns the bearing lengths to choose from: 0 for unknown, then steps of half an inch.
std::vector<float> FillBearingList(const IJoistOwner& owner, BearingSlot place) {
  const auto [least, greatest] = GetBearingRange(owner, place);
  const float step = ToInternalLength(0.5f, Imperial, Scale::Inch);
  std::vector<float> lengths{0};
  if (least <= 0) return lengths;
  for (float length = least; length < greatest - step / 10; length += step) lengths.push_back(length);
  lengths.push_back(std::max(least, greatest));
  return lengths;
}

FieldState ShowBearing(int control, const WIJoist& joist, const IJoistOwner& owner) {
  const float entered = joist.bearingLengths[GetPlace(control)];
  ChoiceList list;
  for (const float length : FillBearingList(owner, GetPlace(control)))
    list.Add(length > 0 ? PositiveSize.Write(length) : LoadText(Unknown), AreEqual(length, entered));
  return ShowEditableChoices(control, std::move(list), PositiveSize.Write(entered));
}

Refusal TakeBearing(const FieldEntry& entry, WIJoist& joist, const IJoistOwner& owner) {
  const BearingSlot place = GetPlace(entry.control);
  float length = entry.index >= 0 ? FillBearingList(owner, place).at(entry.index) : 0;
  if (entry.index < 0) {
    if (Refusal refusal = TakeQuantity(entry, PositiveSize, length)) return refusal;
    if (length < GetBearingRange(owner, place).first - ToInternalLength(1, Metric, Scale::Millimetre))
      return LoadText(BelowMinimum);
  }
  joist.bearingLengths[place] = length;
  return {};
}

FieldStates DescribeFloorChoice(const WIJoist& joist, const IJoistOwner& owner, bool byAssembly) {
  using namespace IJoistForm;
  const CustomerOptions& customer = GetEdition();
  const bool shown = !(customer.joistHeaders && joist.header);
  FieldState group = ShowControl(FloorGroup).ShownIf(shown), button = ShowControl(EditFloor).ShownIf(shown);
  FieldState floors = ShowFloorNames(FloorType, joist.floorName).ShownIf(shown && !owner.HasOwnFloor());
  if (IsStandardEdition()) {
    group.caption = LoadText(IsCanada() ? VibrationAndCompositeAction : CompositeAction);
    button.caption =
        LoadText(owner.isDesignGroup && owner.usage == Usage::FloorJoist ? FloorDetails : SheathingDetails);
    floors.caption = LoadText(StandardFloor);
    floors.enabled = byAssembly;
  } else if (owner.HasOwnFloor()) {
    group.caption = "Sheathing";
    button.caption =
        LoadText(IsUSA() && !customer.sixSubfloors && !customer.fourSubfloors ? SubfloorFastening : EditSubfloor);
  }
  return {group, floors, button};
}

std::vector<const WSupportingMember*> GetSupports(const WMember& member, std::optional<BearingSlot> place) {
  std::vector<const WSupportingMember*> supports;
  for (int node = 0; node <= member.GetSpanCount(); ++node)
    if (member.GetSupportAt(node) && !member.IsConnection(node) &&
        (!place || member.IsEndSupport(node) == (place == AtEnds)))
      supports.push_back(member.GetSupportAt(node));
  return supports;
}

}  // namespace

FieldStates DescribeIJoist(const WIJoist& joist, const IJoistOwner& owner, bool byAssembly) {
  using namespace IJoistForm;
  const CustomerOptions& customer = GetEdition();
  FieldStates fields{
      ShowControl(BearingGroup).WithCaption(IsMetric() ? "Bearing Length Lb (mm)" : "Bearing Length Lb (inches)"),
      ShowBearing(InteriorBearing, joist, owner),
      ShowBearing(ExteriorBearing, joist, owner),
      ShowLines(IJoistForm::WebStiffeners, ListWebStiffenerWords(), static_cast<int>(joist.webStiffeners)),
      ShowLines(Reinforcement, {"None", "Unknown Ply", "One Side", "Two Side"},
                static_cast<int>(joist.reinforcement.kind))
          .ShownIf(customer.reinforcementInForms && !customer.searchesPanelThickness),
      ShowCheck(Header, joist.header).EnabledIf(false).ShownIf(customer.joistHeaders)};
  for (FieldState& field : DescribeFloorChoice(joist, owner, byAssembly)) fields.push_back(std::move(field));
  return fields;
}

Refusal ApplyIJoist(WIJoist& joist, const IJoistOwner& owner, const FieldEntry& entry) {
  switch (entry.control) {
    case IJoistForm::WebStiffeners: joist.webStiffeners = static_cast<WebStiffeners>(entry.index); break;
    case IJoistForm::Reinforcement:
      joist.reinforcement.kind = static_cast<ReinforcementKind>(entry.index);
      joist.reinforcement.iJoistCutoff = false;
      break;
    case IJoistForm::FloorType: joist.floorName = entry.text; break;
    case IJoistForm::InteriorBearing:
    case IJoistForm::ExteriorBearing: return TakeBearing(entry, joist, owner);
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}

WIJoist GetIJoistWithSupports(const WMember& member) {
  WIJoist joist = member.iJoist;
  for (const BearingSlot place : {AtEnds, Inside})
    if (const SelectedSupports supports(GetSupports(member, place)); !supports.empty())
      joist.bearingLengths[place] =
          std::max(0.0f, supports.GetCommon(&WSupportingMemberData::bearingLength).value_or(0));
  if (const SelectedSupports supports(GetSupports(member, {})); !supports.empty())
    joist.webStiffeners = supports.GetCommon(&WSupportingMemberData::webStiffeners).value_or(WebStiffeners::Unknown);
  return joist;
}

void SetIJoistWithSupports(WMember& member, const WIJoist& edited) {
  const WIJoist before = GetIJoistWithSupports(member);
  member.iJoist = edited;
  for (int node = 0; node <= member.GetSpanCount(); ++node) {
    WSupportingMember* at = member.GetSupportAt(node);
    if (!at || member.IsConnection(node)) continue;
    if (edited.webStiffeners != before.webStiffeners) at->support.webStiffeners = edited.webStiffeners;
    const BearingSlot place = member.IsEndSupport(node) ? AtEnds : Inside;
    const float length = edited.bearingLengths[place];
    if (!AreEqual(length, before.bearingLengths[place]) && at->support.type != SupportType::TableHanger)
      at->SetBearingLength(length > 0 ? length : BearingLength::Unknown);
  }
}
