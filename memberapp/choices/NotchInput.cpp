// The notches at the chosen supports. A field is empty where they differ.
#include <algorithm>

#include "member/model/WSupportingMember.h"
#include "memberapp/choices/InputRules.h"

namespace {

enum NotchText : int { NoNotch = 1100, TopNotch = 1101, BottomNotch = 1102, NotHere = 27117 };
const QuantityField NotchSize{.kind = Quantity::ShortLength, .atLeast = 0};

bool MaterialTakesNotches(const WMember& member) {
  using enum MaterialType;
  return !HasMaterial(member, {IJoist, Steel, CLT}) && !member.IsSlab() && !(IsCanada() && HasMaterial(member, {SCL}));
}

// Over an interior support the top edge is in tension; glulam is notched at its ends only.
bool TakesNotch(const WMember& member, int node, NotchKind kind) {
  if (kind == NotchKind::None) return true;
  return MaterialTakesNotches(member) &&
         (member.IsEndSupport(node) || (kind == NotchKind::Bottom && !HasMaterial(member, {MaterialType::Glulam})));
}

// The notch record of a connection holds its distances.
std::vector<int> GetChosenNodes(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const auto& chosen = input.selection.supports;
  std::vector<int> nodes;
  for (int node = 0; member.GetSpanCount() > 0 && node <= member.GetSpanCount(); ++node)
    if ((chosen.none() || chosen[node]) && !member.IsFreeEnd(node) && !member.IsConnection(node) &&
        TakesNotch(member, node, NotchKind::Bottom))
      nodes.push_back(node);
  return nodes;
}

// Those of the chosen supports that are cut.
template <class Input>
auto GetNotches(Input& input) {
  std::vector<decltype(input.GetMember().GetNotchAt(0))> notches;
  for (const int node : GetChosenNodes(input))
    if (auto* notch = input.GetMember().GetNotchAt(node); notch && notch->kind != NotchKind::None)
      notches.push_back(notch);
  return notches;
}

// A kind stands for all chosen supports that can take it.
int GetCommonKind(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const std::vector<const WNotch*> notches = GetNotches(input);
  const NotchKind kind = notches.empty() ? NotchKind::None : notches.front()->kind;
  for (const int node : GetChosenNodes(input)) {
    const NotchKind own = member.GetNotchAt(node) ? member.GetNotchAt(node)->kind : NotchKind::None;
    if (own != kind && (own != NotchKind::None || TakesNotch(member, node, kind))) return -1;
  }
  return static_cast<int>(kind);
}

FieldState ShowCommonSize(int control, const std::vector<const WNotch*>& notches, float WNotch::*size) {
  const bool common = !notches.empty() && std::ranges::all_of(notches, [&](const WNotch* notch) {
    return AreEqual(notch->*size, notches.front()->*size);
  });
  return ShowText(control, common ? NotchSize.Write(notches.front()->*size) : "")
      .WithUnit(NotchSize.GetUnit())
      .EnabledIf(!notches.empty());
}

FieldStates DescribeNotches(const MemberInput& input) {
  const std::vector<const WNotch*> notches = GetNotches(input);
  const auto count = [&](auto is) { return std::ranges::count_if(notches, is); };
  const auto top = count([](const WNotch* notch) { return notch->kind == NotchKind::Top; });
  const auto bottom = std::ssize(notches) - top;
  const auto tapered = count([](const WNotch* notch) { return notch->tapered; });
  const auto asBearing = count([](const WNotch* notch) { return notch->lengthIsBearing; });
  const bool shown = !IsInputEdition(InputEdition::Ostrevin);
  return {
      ShowLines(NotchForm::Kind, {LoadText(NoNotch), LoadText(TopNotch), LoadText(BottomNotch)}, GetCommonKind(input))
          .EnabledIf(!GetChosenNodes(input).empty())
          .ShownIf(shown),
      ShowCommonSize(NotchForm::Depth, notches, &WNotch::depth).ShownIf(shown),
      ShowCommonSize(NotchForm::Length, notches, &WNotch::length)
          .WithCaption(IsUSA() ? "Unsupported length e (comp)" : "Notch length")
          .EnabledIf(!IsCanada() || asBearing == 0)
          .ShownIf(shown),
      ShowCheck(NotchForm::Tapered, top > 0 && tapered == top).EnabledIf(top > 0).ShownIf(IsUSA() && shown),
      ShowCheck(NotchForm::LengthIsBearing, bottom > 0 && asBearing == bottom)
          .EnabledIf(bottom > 0 && !GetCustomer().beamViewOptionF)
          .ShownIf(IsCanada() && shown)};
}

void SetNotchKind(WMember& member, int node, NotchKind kind) {
  if (kind == NotchKind::None || !TakesNotch(member, node, kind)) return member.RemoveNotchAtSupport(node, false);
  WNotch* notch = member.GetNotchAt(node);
  if (!notch) notch = &member.beam->notches.emplace_back();
  notch->kind = kind;
  notch->support = node;
  notch->position1 = notch->position2 = member.GetSupportLocation(node);
  notch->tapered = notch->tapered && kind == NotchKind::Top;
  notch->lengthIsBearing =
      kind == NotchKind::Bottom && IsCanada() && (notch->lengthIsBearing || GetCustomer().beamViewOptionF);
}

Refusal OnNotchPosition(MemberInput& input, NotchKind kind) {
  WMember& member = input.GetMember();
  const std::vector<int> nodes = GetChosenNodes(input);
  if (std::ranges::none_of(nodes, [&](int node) { return TakesNotch(member, node, kind); })) return LoadText(NotHere);
  for (const int node : nodes) SetNotchKind(member, node, kind);
  return {};
}

Refusal ApplyNotches(MemberInput& input, const FieldEntry& entry) {
  if (entry.control == NotchForm::Kind) return OnNotchPosition(input, static_cast<NotchKind>(entry.index));
  float size = 0;
  if (entry.control == NotchForm::Depth || entry.control == NotchForm::Length)
    if (Refusal refusal = TakeQuantity(entry, NotchSize, size)) return refusal;
  for (WNotch* notch : GetNotches(input)) {
    switch (entry.control) {
      case NotchForm::Depth: notch->depth = size; break;
      case NotchForm::Length: notch->length = size; break;
      case NotchForm::Tapered: notch->tapered = entry.checked && notch->kind == NotchKind::Top; break;
      default: notch->lengthIsBearing = entry.checked && notch->kind == NotchKind::Bottom; break;
    }
  }
  return {};
}

void FollowNotches(MemberInput& input) {
  WMember& member = input.GetMember();
  if (input.HasChanged(MemberChange::Material))
    std::erase_if(member.beam->notches, [&](const WNotch& notch) {
      return !member.IsConnection(notch.support) && !TakesNotch(member, notch.support, notch.kind);
    });
  for (WNotch& notch : member.beam->notches)
    if (const WSupportingMember* at = member.GetSupportAt(notch.support); at && notch.lengthIsBearing)
      notch.length = std::max(at->support.bearingLength, 0.0f);
}

}  // namespace

const InputSubject NotchInput{DescribeNotches, ApplyNotches, FollowNotches};
