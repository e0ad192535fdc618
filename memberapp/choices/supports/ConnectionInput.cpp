// The controls for a support that is a connection: the place of its fasteners in the member, and its capacity.
#include "common/text/UnknownControl.h"
#include "memberapp/choices/supports/Fasteners.h"
#include "memberapp/choices/supports/SelectedSupports.h"

namespace {

using namespace ConnectionForm;

const QuantityField Force{.kind = Quantity::Force, .atLeast = 0};
const QuantityField Distance{.kind = Quantity::ShortLength, .atLeast = 0};

float WConnectionCapacity::*GetCapacity(int control) {
  switch (control) {
    case Capacity: return &WConnectionCapacity::woodCapacity;
    case SteelCapacity: return &WConnectionCapacity::steelCapacity;
    case ShortTerm: return &WConnectionCapacity::shortTerm;
    case StandardTerm: return &WConnectionCapacity::standardTerm;
    case LongTerm: return &WConnectionCapacity::longTerm;
    default: ReportUnknownControl(control); return &WConnectionCapacity::longTerm;
  }
}

// Shows a distance of the fasteners, if it is the same at all selected supports. The member stores the two
// distances as the depth and the length of a notch.
FieldState ShowDistance(const MemberInput& input, int control) {
  const WMember& member = input.GetMember();
  const auto distanceAt = [&](int node) {
    return control == FromBottom ? member.GetNotchDepthAt(node) : member.GetNotchLengthAt(node);
  };
  const std::vector<int> nodes = GetSelectedNodes(input);
  const bool common = std::ranges::all_of(nodes, [&](int node) { return distanceAt(node) == distanceAt(nodes[0]); });
  return ShowText(control, common ? Distance.Write(distanceAt(nodes[0])) : "").WithUnit(Distance.GetUnit());
}

FieldStates DescribeConnections(const MemberInput& input) {
  const SelectedSupports selected(input);
  if (!selected.AreAll(SupportType::Connection))
    return HideControls({Group, DistanceGroup, FromBottom, FromTop, Factored, Unfactored, NotDesignedChoice, HasSteel,
                         Capacity, SteelCapacity, NotDesigned, ShortTerm, StandardTerm, LongTerm});
  const auto common = [&](auto field) {
    return selected.GetCommon([&](const WSupportingMember& at) { return at.support.connection.*field; });
  };
  const std::optional<bool> design = common(&WConnectionCapacity::design),
                            steel = common(&WConnectionCapacity::hasSteel);
  const bool designed = design == true;
  const bool factored = designed && common(&WConnectionCapacity::includesDuration) == true;
  const bool unfactored = designed && common(&WConnectionCapacity::includesDuration) == false;
  const auto showCapacity = [&](int control) {
    const std::optional<float> capacity = common(GetCapacity(control));
    return ShowText(control, capacity ? Force.Write(*capacity) : "").EnabledIf(designed);
  };
  return {ShowControl(Group).WithCaption(
              Format("%s capacity (%s)", IsCanada() ? "Factored" : "Connection", Force.GetUnit())),
          ShowControl(DistanceGroup),
          ShowDistance(input, FromBottom),
          ShowDistance(input, FromTop),
          ShowCheck(Factored, factored).ShownIf(IsUSA()),
          ShowCheck(Unfactored, unfactored).ShownIf(IsUSA()),
          ShowCheck(NotDesignedChoice, design == false).ShownIf(IsUSA()),
          showCapacity(Capacity).WithCaption(unfactored ? "Fasteners, wood" : "Capacity").ShownIf(IsUSA()),
          ShowCheck(HasSteel, steel == true).MixedIf(!steel).EnabledIf(unfactored).ShownIf(IsUSA()),
          showCapacity(SteelCapacity).EnabledIf(unfactored && steel == true).ShownIf(IsUSA()),
          ShowCheck(NotDesigned, design == false).MixedIf(!design).ShownIf(IsCanada()),
          showCapacity(ShortTerm).ShownIf(IsCanada()),
          showCapacity(StandardTerm).ShownIf(IsCanada()),
          showCapacity(LongTerm).ShownIf(IsCanada())};
}

void SetDistance(WMember& member, int node, int control, float distance) {
  const float below = member.GetNotchDepthAt(node), above = member.GetNotchLengthAt(node);
  SetFastenerDistances(member, node, control == FromBottom ? distance : below, control == FromTop ? distance : above);
}

Refusal ApplyConnections(MemberInput& input, const FieldEntry& entry) {
  const int control = entry.control;
  const bool isDistance = control == FromBottom || control == FromTop;
  const bool isCapacity =
      control == Capacity || control == SteelCapacity || (control >= ShortTerm && control <= LongTerm);
  float value = 0;
  if (isDistance || isCapacity)
    if (Refusal refusal = TakeQuantity(entry, isDistance ? Distance : Force, value)) return refusal;

  for (const int node : GetSelectedNodes(input)) {
    WConnectionCapacity& connection = input.GetMember().GetSupportAt(node)->support.connection;
    switch (control) {
      case FromBottom:
      case FromTop: SetDistance(input.GetMember(), node, control, value); break;
      case Factored:
      case Unfactored:
        connection.design = true;
        connection.includesDuration = control == Factored;
        if (control == Factored) connection.hasSteel = false;
        break;
      case NotDesignedChoice: connection.design = false; break;
      case NotDesigned: connection.design = !entry.checked; break;
      case HasSteel: connection.hasSteel = entry.checked; break;
      case Capacity:
      case SteelCapacity:
      case ShortTerm:
      case StandardTerm:
      case LongTerm: connection.*GetCapacity(control) = value; break;
      default: return ReportUnknownControl(control);
    }
  }
  return {};
}

}  // namespace

void SetFastenerDistances(WMember& member, int node, float fromBottom, float fromTop) {
  WNotch* notch = member.GetNotchAt(node);
  if (!notch) notch = &member.beam->notches.emplace_back();
  notch->kind = NotchKind::Bottom;
  notch->support = node;
  notch->position1 = notch->position2 = member.GetSupportLocation(node);
  notch->depth = fromBottom;
  notch->length = fromTop;
}

const InputSubject ConnectionInput{DescribeConnections, ApplyConnections};
