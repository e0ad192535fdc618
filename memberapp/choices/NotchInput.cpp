// The notches at the chosen supports. A field is empty where they differ.
#include <algorithm>
#include <cmath>

#include "common/edition/EditionTraits.h"
#include "common/text/UnknownControl.h"
#include "common/units/Numerics.h"
#include "member/model/WSupportingMember.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/floors/EditionFloors.h"

namespace {

enum NotchText : int { NoNotch = 1100, TopNotch = 1101, BottomNotch = 1102, NotHere = 27117 };
constexpr int NotchGroup = 8967;
const QuantityField NotchSize{.kind = Quantity::ShortLength, .atLeast = 0};

bool MaterialTakesNotches(const WMember& member) {
  using enum MaterialType;
  return !HasMaterial(member, {IJoist, Steel, CLT}) && !member.IsSlab() && !(IsCanada() && HasMaterial(member, {SCL}));
}

}  // namespace

bool TakesNotch(const WMember& member, int node, NotchKind kind) {
  if (kind == NotchKind::None) return true;
  return MaterialTakesNotches(member) &&
         (member.IsEndSupport(node) ||
          (kind == NotchKind::Bottom && !HasMaterial(member, {MaterialType::Glulam, MaterialType::SCL})));
}

namespace {

// True if an old file has a notch at this support. Users may remove it even where no notch is possible.
bool HasNotchRecord(const WMember& member, int node) {
  const WNotch* notch = member.GetNotchAt(node);
  return notch && notch->kind != NotchKind::None;
}

// Returns the selected supports that can have a notch, or have one. Connections can't: their notch record holds
// fastener distances.
std::vector<int> GetChosenNodes(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const auto& chosen = input.selection.supports;
  std::vector<int> nodes;
  for (int node = 0; member.GetSpanCount() > 0 && node <= member.GetSpanCount(); ++node)
    if ((chosen.none() || chosen[node]) && !member.IsFreeEnd(node) && !member.IsConnection(node) &&
        (TakesNotch(member, node, NotchKind::Bottom) || HasNotchRecord(member, node)))
      nodes.push_back(node);
  return nodes;
}

// Returns the notches at the selected supports, without empty records.
template <class Input>
auto GetNotches(Input& input) {
  std::vector<decltype(input.GetMember().GetNotchAt(0))> notches;
  for (const int node : GetChosenNodes(input))
    if (auto* notch = input.GetMember().GetNotchAt(node); notch && notch->kind != NotchKind::None)
      notches.push_back(notch);
  return notches;
}

// Returns the kind of notch at all selected supports, or -1 if they differ. The first notch found sets the kind.
// Supports without a notch don't count if a notch of this kind isn't possible there.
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
  const bool shown = !EditionHas(EditionTrait::FixedConditions) && !HasIJoistLayout(input.GetMember());
  return {
      ShowControl(NotchGroup).ShownIf(shown),
      ShowLines(NotchForm::Kind, {LoadText(NoNotch), LoadText(TopNotch), LoadText(BottomNotch)}, GetCommonKind(input))
          .EnabledIf(!GetChosenNodes(input).empty())
          .ShownIf(shown),
      ShowCommonSize(NotchForm::Depth, notches, &WNotch::depth).ShownIf(shown),
      ShowCommonSize(NotchForm::Length, notches, &WNotch::length)
          .WithCaption(IsUSA() ? "Unsupported length e (comp)" : "Notch length")
          .EnabledIf(!IsCanada() || asBearing == 0)
          .ShownIf(shown),
      ShowCheck(NotchForm::Tapered, top > 0 && tapered == top)
          .MixedIf(tapered > 0 && tapered < top)
          .EnabledIf(top > 0)
          .ShownIf(IsUSA() && shown),
      ShowCheck(NotchForm::LengthIsBearing, bottom > 0 && asBearing == bottom)
          .MixedIf(asBearing > 0 && asBearing < bottom)
          .EnabledIf(bottom > 0 && !GetEdition().firmsForms)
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
      kind == NotchKind::Bottom && IsCanada() && (notch->lengthIsBearing || GetEdition().firmsForms);
}

Refusal OnNotchPosition(MemberInput& input, NotchKind kind) {
  WMember& member = input.GetMember();
  const std::vector<int> nodes = GetChosenNodes(input);
  if (std::ranges::none_of(nodes, [&](int node) { return TakesNotch(member, node, kind); })) return LoadText(NotHere);
  for (const int node : nodes) SetNotchKind(member, node, kind);
  return {};
}

// --- Notches in sloped members: the seat is level, so the depth of the notch is its length times the slope ---

float GetRise(const WMember& member) {
  return std::tan(DegreesToRadians(std::fabs(member.data.slopeAngle)));
}

// Returns the bearing length at the notch, or 0 if it is unknown.
float GetBearingUnder(const WMember& member, const WNotch& notch) {
  const WSupportingMember* at = member.GetSupportAt(notch.support);
  return at ? std::max(at->support.bearingLength, 0.0f) : 0;
}

float GetBearingOrLeast(const MemberInput& input, const WNotch& notch) {
  const float given = GetBearingUnder(input.GetMember(), notch);
  return given > 0 ? given : input.GetMember().GetMinimumBearingLength(notch.support, input.settings.gravity);
}

// A notch on a sloped member gives it a level seat. Returns the part of the seat that isn't in the length of the notch.
// In the US, this length is measured from the face of the support, so the part on the support is missing. In Canada, it
// is measured from the end of the member, and nothing is missing.
float GetUnmeasuredSeat(const MemberInput& input, const WNotch& notch) {
  return IsUSA() ? GetBearingOrLeast(input, notch) : 0;
}

void DeepenToSeat(const MemberInput& input, WNotch& notch) {
  const float seat =
      notch.lengthIsBearing ? GetBearingOrLeast(input, notch) : notch.length + GetUnmeasuredSeat(input, notch);
  notch.depth = std::max(notch.depth, GetRise(input.GetMember()) * seat);
}

void LimitNotchDepth(const WMember& member, WNotch& notch) {
  if (member.GetSection()) notch.depth = std::min(notch.depth, member.GetDepthValue() / member.GetSlopeCosine());
}

// Shortens the notch so that it isn't deeper than `depth`: its depth grows with its length and the slope.
void LimitNotchLength(const MemberInput& input, WNotch& notch, float depth) {
  const float rise = GetRise(input.GetMember());
  if (IsNearZero(rise) || IsNearZero(depth) || notch.lengthIsBearing) return;
  notch.length = std::clamp(depth / rise - GetUnmeasuredSeat(input, notch), 0.0f, notch.length);
}

// Canada: the length of a notch is measured from the end of the member, so it includes the bearing. Makes
// the notch at least as long as the bearing.
void ExtendToBearing(const WMember& member, WNotch& notch) {
  if (IsCanada()) notch.ExtendToBearing(GetBearingUnder(member, notch), member.data.slopeAngle);
}

void OnNotchDepth(const MemberInput& input, WNotch& notch, float depth) {
  const WMember& member = input.GetMember();
  notch.depth = depth;
  // In Canada, a notch at the bottom edge without a length is as long as the bearing.
  if (IsCanada() && notch.kind == NotchKind::Bottom && IsNearZero(notch.length)) notch.lengthIsBearing = true;
  if (notch.lengthIsBearing) DeepenToSeat(input, notch);
  LimitNotchDepth(member, notch);
  ExtendToBearing(member, notch);
  LimitNotchLength(input, notch, notch.depth);
}

void OnNotchLength(const MemberInput& input, WNotch& notch, float length) {
  const WMember& member = input.GetMember();
  notch.length = length;
  DeepenToSeat(input, notch);
  LimitNotchDepth(member, notch);
  ExtendToBearing(member, notch);
  LimitNotchLength(input, notch, member.GetDepthValue());
}

void OnLengthIsBearing(const MemberInput& input, WNotch& notch, bool follows) {
  if (notch.kind != NotchKind::Bottom) return;
  notch.lengthIsBearing = follows;
  notch.length = GetBearingUnder(input.GetMember(), notch);
  DeepenToSeat(input, notch);
  LimitNotchDepth(input.GetMember(), notch);
}

Refusal ApplyNotches(MemberInput& input, const FieldEntry& entry) {
  if (entry.control == NotchForm::Kind) return OnNotchPosition(input, static_cast<NotchKind>(entry.index));
  float size = 0;
  if (entry.control == NotchForm::Depth || entry.control == NotchForm::Length)
    if (Refusal refusal = TakeQuantity(entry, NotchSize, size)) return refusal;
  for (WNotch* notch : GetNotches(input)) {
    switch (entry.control) {
      case NotchForm::Depth: OnNotchDepth(input, *notch, size); break;
      case NotchForm::Length: OnNotchLength(input, *notch, size); break;
      case NotchForm::Tapered: notch->tapered = entry.checked && notch->kind == NotchKind::Top; break;
      case NotchForm::LengthIsBearing: OnLengthIsBearing(input, *notch, entry.checked); break;
      default: return ReportUnknownControl(entry.control);
    }
  }
  // A longer notch may reach a web hole. Web holes are stored with the loads, and are
  // checked again after a change of the loads.
  if (entry.control == NotchForm::Length) input.Changed(MemberChange::Loads);
  return {};
}

void FollowNotches(MemberInput& input) {
  WMember& member = input.GetMember();
  const auto isLost = [&](const WNotch& notch) {
    return !member.IsConnection(notch.support) && !TakesNotch(member, notch.support, notch.kind);
  };
  if (input.HasChanged(MemberChange::Material) && std::erase_if(member.beam->notches, isLost) > 0)
    TellReset(input, "notches");
  const bool turned = input.HasChanged(MemberChange::Slope);
  for (WNotch& notch : member.beam->notches) {
    if (member.IsConnection(notch.support)) continue;
    const bool reseated = turned || input.HasChanged(MemberChange::Supports);
    if (reseated) {
      ExtendToBearing(member, notch);
      LimitNotchLength(input, notch, member.GetDepthValue());
    }
    if (notch.lengthIsBearing) notch.length = GetBearingUnder(member, notch);
    if (notch.kind == NotchKind::None || IsNearZero(notch.depth)) continue;
    if (reseated) {
      DeepenToSeat(input, notch);
      LimitNotchDepth(member, notch);
    }
  }
}

}  // namespace

const InputSubject NotchInput{DescribeNotches, ApplyNotches, FollowNotches};
