// Notches of beams and joists at their supports.
#include <algorithm>
#include <cmath>

#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/wmember/WMember.h"
#include "platform/core/Text.h"

namespace {

constexpr const char* notchEndName = "Notch end ";

bool IsCut(const WNotch& notch) {
  return notch.kind != NotchKind::None && notch.depth > DefaultTolerance;
}

bool IsNotchEnd(const WLoad& load) {
  return load.GetMemberLoadType() == WMemberLoadType::PointOfInterest && load.GetName().starts_with(notchEndName);
}

}  // namespace

// Returns the notch at this support, or null. If the member has two notches there, the last one in its list counts.
const WNotch* WMember::GetNotchAt(int support) const {
  if (!beam) return nullptr;
  const auto found = std::find_if(beam->notches.rbegin(), beam->notches.rend(),
                                  [&](const WNotch& notch) { return notch.support == support; });
  return found == beam->notches.rend() ? nullptr : &*found;
}
WNotch* WMember::GetNotchAt(int support) {
  return const_cast<WNotch*>(std::as_const(*this).GetNotchAt(support));
}

WNotch WMember::GetCutNotch(int support) const {
  WNotch notch = *GetNotchAt(support);
  const auto required = GetRequiredBearingLengths();
  if (notch.kind != NotchKind::Bottom || !required || UsesDefaultBearing(support)) return notch;
  const float known = GetBearingLengths()[support], bearing = std::min(known, (*required)[support]);
  notch.depth = GetSeatDepth(notch.depth, bearing, data.slopeAngle);
  if (IsCanada() && notch.length < bearing) {  // in Canada the notch includes the bearing
    notch.length = bearing;
    notch.lengthIsBearing = AreEqual(bearing, known);
  }
  return notch;
}

bool WMember::HasNotches() const {
  return beam && std::ranges::any_of(beam->notches, [this](const WNotch& notch) { return HasNotchAt(notch.support); });
}

bool WMember::HasNotchAt(int support, NotchReach reach) const {
  if (reach == NotchReach::IntoSpan && !IsNotchLoadInside(support)) return false;
  // A connection has no notch. Its WNotch only stores how far the fasteners are from the edges of the member.
  if (!beam || IsConnection(support)) return false;
  return std::ranges::any_of(beam->notches,
                             [&](const WNotch& notch) { return notch.support == support && IsCut(notch); });
}

bool WMember::HasInteriorNotch() const {
  for (int support = 1; support < data.spanCount; ++support)
    if (HasNotchAt(support)) return true;
  return false;
}

// True if the notch at this support reaches into a span, beyond the reaction point. The end of a notch is stored among
// the loads, as a point of interest for the analysis, hence the function's name.
bool WMember::IsNotchLoadInside(int support) const {
  if (!GetNotchAt(support)) return false;
  if (support == 0) return GetNotchLoadOffset(0, 1) >= -DefaultTolerance;
  if (support == data.spanCount)
    return GetNotchLoadOffset(support, 0) <= GetSupportLocation(support, true, true) - DefaultTolerance;
  return true;
}

NotchedEnds WMember::GetNotchLayout() const {
  if (!beam || beam->notches.empty()) return NotchedEnds::None;
  if (beam->notches.size() > 1) return beam->notches.size() == 2 ? NotchedEnds::Both : NotchedEnds::MoreThanTwo;
  return IsNearZero(beam->notches.front().position1) ? NotchedEnds::First : NotchedEnds::Last;
}

void WMember::SetEndNotches(float depth, float length, NotchedEnds ends, NotchKind kind) {
  if (!beam) return;
  beam->notches.clear();
  if (kind == NotchKind::None) return;
  const auto add = [&](int support, float position) {
    WNotch& notch = beam->notches.emplace_back();
    notch.kind = kind;
    notch.length = length;
    notch.depth = depth;
    notch.support = support;
    notch.position1 = notch.position2 = position;
  };
  const bool both = ends == NotchedEnds::Both;
  // A free end has no support, so it gets no notch.
  if ((both || ends == NotchedEnds::First) && !HasStartCantilever()) add(0, 0);
  if ((both || ends == NotchedEnds::Last) && !HasEndCantilever()) add(data.spanCount, GetLength());
}

void WMember::SetTaperedNotches(bool tapered) {
  if (!beam) return;
  for (WNotch& notch : beam->notches) notch.tapered = tapered && notch.kind != NotchKind::Bottom;
}

void WMember::RemoveNotchAtSupport(int support, bool shift) {
  if (!beam) return;
  if (data.spanCount == 0) return beam->notches.clear();
  std::erase_if(beam->notches, [&](const WNotch& notch) { return notch.support == support; });
  if (!shift) return;
  for (WNotch& notch : beam->notches)
    if (notch.support > support) --notch.support;
}

// Returns the distance from the start of the member to the end of the notch.
// `side`: -1 before the support, +1 after it.
float WMember::GetNotchEnd(int support, int side) const {
  const float place = GetSupportDistanceFromStart(support);
  const float bearing = GetBearingLengths()[support];
  const WNotch notch = GetCutNotch(support);
  const float length = IsCanada() && notch.IsAsLongAsBearing() ? bearing : notch.length;
  const float s = static_cast<float>(side);
  const bool interior = !IsEndSupport(support);
  const bool rises = data.slopeAngle > 0.001f, falls = data.slopeAngle < -0.001f;
  if (IsUSA()) return place + s * (length + (interior ? bearing / 2 : bearing));
  if (!rises && !falls) return place + s * (interior ? length / 2 : length);
  if (!interior) {
    const bool withinBearing = length < bearing && (support == 0 ? falls : rises);
    return withinBearing ? place - bearing / 2 : place + s * length;
  }
  // Canada: on a slope, the notch makes a level seat on the support. It begins at the face of the support on the lower
  // side of the beam, and its length is measured from there.
  if (side < 0) return rises ? place - bearing / 2 : place + bearing / 2 - length;
  return rises ? place - bearing / 2 + length : place + bearing / 2;
}

void WMember::AddNotchEndLoads() {
  for (int i = data.loads.GetSize() - 1; i >= 0; --i)
    if (IsNotchEnd(*data.loads.GetAt(i))) data.loads.DeleteAt(i);
  int number = 0;
  for (int i = 0; i <= data.spanCount; ++i) {
    if (!HasNotchAt(i)) continue;
    for (int side : {-1, 1}) {
      if ((side < 0 && i == 0) || (side > 0 && i == data.spanCount)) continue;
      const float end = GetNotchEnd(i, side);
      const float offset = end - GetStartExtension();
      notchLoadOffsets_[i][side > 0 ? 1 : 0] = offset;
      auto load = std::make_unique<WLoad>(WLoadOrigin::Copy);
      load->SetMemberLoadType(WMemberLoadType::PointOfInterest);
      load->SetDistribution(WDistribution::PointOfInterest);
      load->SetName(notchEndName + Format("%d", ++number));
      load->SetMagnitudes(FromInternalForce(1, DisplayUnitSystem, Formats.ForceScale));
      load->SetStart(end);
      load->SetEnd(end);
      load->SetLocations(offset, offset);
      AddLoad(std::move(load));
    }
  }
}
