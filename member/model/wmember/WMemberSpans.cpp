// Spans and supports of a member, as the user entered them and as the analysis uses them.
#include <algorithm>
#include <cmath>

#include "common/edition/Program.h"
#include "common/units/Numerics.h"
#include "common/units/Tolerances.h"
#include "member/model/WSupportingMember.h"

namespace {

constexpr float noLength = -1;
constexpr float sameSupport = 0.001f;

}  // namespace

float WContact::GetPositionOnMember(bool inPlan) const {
  const WPoint& start = member->GetPoint1();
  const float distance = inPlan ? Distance(point.InPlan(), start.InPlan()) : Distance(point, start);
  const bool isUpright = member->GetOrientation() == WLineOrientation::Vertical;
  switch (isUpright ? point.LocateOnLineInSpace(*member) : point.LocateOnLine(*member)) {
    case WPlaceOnLine::Off: return NotOnMember;
    case WPlaceOnLine::Before: return -distance;
    default: return distance;
  }
}

void WMember::BuildSupportList(const PerSupport& locations, int spanCount, Cantilevers cantilevers) {
  data.spanCount = std::clamp(spanCount, 0, MaxSpans);
  if (beam) beam->cantilevers = cantilevers;
  const bool liesInBuilding = GetProgramId() == ProgramId::ShearWalls;
  if (!liesInBuilding) WLine::operator=(WLine(ORIGIN, WPoint(locations[data.spanCount], 0)));
  PlaceContacts(locations);
}

// Places the supports of a member that was read from a file. The member keeps its end points if the file contains them.
// Otherwise the last location is the length of the member.
void WMember::RebuildSupportList(const PerSupport& locations) {
  if (HasEndPoints() && GetLength() > DefaultTolerance)
    PlaceContacts(locations);
  else
    BuildSupportList(locations, data.spanCount, GetCantilevers());
}

void WMember::PlaceContacts(const PerSupport& locations) {
  UnlinkContacts();
  contacts.clear();
  const float total = locations[data.spanCount];
  const WPoint direction = GetDirection().GetUnitVector() * (total > 0 ? GetLength() / total : 0);
  for (int i = 0; i <= data.spanCount; ++i) {
    if (IsFreeEnd(i) || (IsColumnLike() && !IsEndSupport(i))) continue;
    WContact& contact = contacts.emplace_back();
    contact.member = this;
    contact.point = GetPoint1() + direction * locations[i];
    contact.role = IsColumnLike() && i > 0 ? ContactRole::ColumnTop : ContactRole::Bears;
    contact.vertical = IsColumnLike();
  }
  SortContacts(contacts);
}

void WMember::CopySupportsFrom(const WMember& other) {
  BuildSupportList(other.ComputeSupportLocations(), other.data.spanCount, other.GetCantilevers());
}

PerSupport WMember::ComputeSupportLocations(bool inPlan) const {
  PerSupport locations{};
  std::vector<float> positions;
  positions.reserve(contacts.size());
  for (const WContact& contact : contacts)
    if (contact.role == ContactRole::Bears) positions.push_back(contact.GetPositionOnMember(inPlan));
  if (positions.empty()) return locations;
  std::ranges::sort(positions);
  // Two beams that meet at one place are one support.
  const auto together = std::ranges::unique(positions, [](float a, float b) { return b - a <= sameSupport; });
  positions.erase(together.begin(), together.end());

  // `positions` contains the supports, but not the free ends of cantilevers. A free end at the start is at 0, and one
  // at the end is at the length of the member.
  const int last = data.spanCount;
  const float length = inPlan ? GetPlanLength() : GetLength();
  const bool freeEnd = positions.back() < length;
  int support = positions.front() > sameSupport ? 1 : 0;
  for (float position : positions) {
    if (support > last - (freeEnd ? 1 : 0)) break;
    locations[support++] = position;
  }
  if (freeEnd) locations[last] = length;
  return locations;
}

PerSupport WMember::ComputeDesignSupportLocations(bool inPlan) const {
  PerSupport locations = ComputeSupportLocations(inPlan);
  if (IsColumnLike() || data.spanType == SpanType::Design) return locations;
  const PerSupport bearing = GetBearingLengths();
  const auto design = GetDesignBearingLengths();
  const int last = data.spanCount;
  const auto move = [&](int from, float distance) {
    for (int i = from; i <= last; ++i) locations[i] += distance;
  };
  for (int i = 0; i <= last; ++i) {
    // The design span ends at the middle of the bearing length. `half`: the distance from there to the edge of the
    // support on the side of the span.
    const float half = IsConnection(i) ? 0 : (design ? (*design)[i] : bearing[i]) / 2;
    if (data.spanType == SpanType::Clear) {
      if (!IsEndSupport(i))
        move(i, bearing[i] / 2), move(i + 1, bearing[i] / 2);
      else
        move(std::max(i, 1), half);
    } else if (IsEndSupport(i)) {
      move(std::max(i, 1), std::min(half - bearing[i], 0.0f));
    }
  }
  return locations;
}

float WMember::GetSupportLocation(int support, bool inPlan, bool design) const {
  if (support < 0 || support > data.spanCount) return noLength;
  if (cachedLocations_) return (*cachedLocations_)[support];
  return (design ? ComputeDesignSupportLocations(inPlan) : ComputeSupportLocations(inPlan))[support];
}

float WMember::GetSpanStart(int span, bool inPlan) const {
  return span < 0 || span >= data.spanCount ? noLength : GetSupportLocation(span, inPlan);
}
float WMember::GetSpanEnd(int span, bool inPlan) const {
  return span < 0 || span >= data.spanCount ? noLength : GetSupportLocation(span + 1, inPlan);
}

float WMember::GetSpanLength(int span, bool inPlan) const {
  if (span < 0 || span >= data.spanCount) return noLength;
  const PerSupport locations = cachedLocations_ ? *cachedLocations_ : ComputeSupportLocations(inPlan);
  return locations[span + 1] - locations[span];
}

float WMember::GetDesignSpanLength(int span, bool inPlan) const {
  if (span < 0 || span >= data.spanCount) return noLength;
  const PerSupport locations = cachedLocations_ ? *cachedLocations_ : ComputeDesignSupportLocations(inPlan);
  return locations[span + 1] - locations[span];
}

float WMember::GetClearSpan(int span) const {
  const float length = GetSpanLength(span);
  if (length < 0 || data.spanType == SpanType::Clear || (data.spanType == SpanType::Full && cachedLocations_))
    return length;
  // The clear span begins and ends at the faces of the supports. So this subtracts the parts
  // of both bearings that lie within the span.
  const PerSupport bearing = GetBearingLengths();
  const bool full = data.spanType == SpanType::Full;
  const float atStart = span > 0 ? bearing[span] / 2 : bearing[0] - (full ? 0 : GetStartExtension());
  const float atEnd =
      span + 1 < data.spanCount ? bearing[span + 1] / 2 : bearing[span + 1] - (full ? 0 : GetEndExtension());
  return length - atStart - atEnd;
}

float WMember::GetMaxSpanLength() const {
  float longest = 0;
  for (int i = 0; i < data.spanCount; ++i) longest = std::max(longest, GetDesignSpanLength(i));
  return longest;
}
float WMember::GetMinSpanLength() const {
  float shortest = 1e10f;
  for (int i = 0; i < data.spanCount; ++i) shortest = std::min(shortest, GetDesignSpanLength(i));
  return shortest;
}

float WMember::GetTotalLength() const {
  if (IsColumnLike() || data.spanType == SpanType::Design) return GetLength();
  return GetSupportLocation(data.spanCount, true, true);
}

float WMember::GetOverallLength() const {
  if (IsColumnLike() || data.spanType == SpanType::Full) return GetLength();
  if (data.spanType == SpanType::Design) return GetTotalLength() + GetStartExtension() + GetEndExtension();
  const PerSupport bearing = GetBearingLengths();
  float length = GetLength();
  for (int i = 0; i <= data.spanCount; ++i) length += bearing[i];
  return length;
}

// Returns how far the member reaches onto its first or last bearing, beyond the spans that the user entered. This is 0
// if the user entered spans up to the ends of the member.
float WMember::GetEndBearingBeyondLine(int support) const {
  if (IsColumnLike() || data.spanType == SpanType::Full) return 0;
  const float bearing = GetBearingLengths()[support];
  if (data.spanType == SpanType::Clear) return bearing;
  const auto design = GetDesignBearingLengths();
  const float inner = IsConnection(support) ? 0 : (design ? (*design)[support] : bearing) / 2;
  return std::max(bearing / 2, bearing - inner);
}
float WMember::GetStartExtension() const {
  return GetEndBearingBeyondLine(0);
}
float WMember::GetEndExtension() const {
  return GetEndBearingBeyondLine(data.spanCount);
}

float WMember::GetSupportDistanceFromStart(int support) const {
  const int last = data.spanCount;
  if (data.spanType == SpanType::Full) return GetSupportLocation(support);
  if (support == last && last > 0) return GetOverallLength();
  if (support <= 0) return 0;
  if (data.spanType == SpanType::Design) return GetSupportLocation(support, true, true) + GetStartExtension();
  const PerSupport bearing = GetBearingLengths();
  float distance = bearing[support] / 2 + GetSupportLocation(support);
  for (int i = 0; i < support; ++i) distance += bearing[i];
  return distance;
}

float WMember::GetLoadLength() const {
  if (HasOverallLength()) return GetOverallLength();
  if (data.spanType == SpanType::Clear && data.spanCount > 1)
    return GetOverallLength() - GetStartExtension() - GetEndExtension();
  return GetSpanEnd(data.spanCount - 1);
}

float WMember::GetPlanLength() const {
  if (IsSupportingMember()) return 0;
  return beam ? WLine::GetPlanLength() : GetLength();
}

float WMember::GetLineSlope() const {
  const WPoint direction = GetDirection();
  return std::atan2(direction.z, direction.GetPlanLength());
}

float WMember::GetSlopeCosine() const {
  const float cosine = std::fabs(std::cos(DegreesToRadians(data.slopeAngle)));
  return AreEqual(cosine, 1, DefaultTolerance) ? 1 : cosine;
}

// Takes the slope from the end points of the member, unless these have the same elevation. Outside a building they
// always have, so the slope that the user entered stays.
void WMember::UpdateSlopeFromLine() {
  if (const float slope = GetLineSlope(); !IsNearZero(slope)) data.slopeAngle = RadiansToDegrees(slope);
}

void WMember::UpdateOrientation(const WPoint& planeNormal) {
  const WPoint along = GetDirection().GetUnitVector();
  const auto acrossMember = [&](const WPoint& direction) { return direction - along * direction.Dot(along); };
  const WPoint up = acrossMember(Z_AXIS), square = acrossMember(planeNormal);
  if (up.GetLength() < sameSupport || square.GetLength() < sameSupport) return;
  const float angle = RadiansToDegrees(up.GetAngle(square));
  data.orientationAngle = std::min(angle, 180 - angle);
}

bool WMember::HasClearSpans() const {
  switch (data.spanType) {
    case SpanType::Clear: return true;
    case SpanType::Full: return AreBearingLengthsKnown();
    case SpanType::Design: return AreAllSupportsConnections() || GetRequiredBearingLengths();
  }
  return false;
}

bool WMember::HasOverallLength() const {
  switch (data.spanType) {
    case SpanType::Full: return true;
    case SpanType::Clear: return AreBearingLengthsKnown();
    case SpanType::Design: {
      const auto unknown = GetUnknownBearings();
      return AreAllSupportsConnections() || (GetRequiredBearingLengths() && !unknown[0] && !unknown[data.spanCount]);
    }
  }
  return false;
}

bool WMember::HasDesignSpans(bool needBearings) const {
  return !needBearings || data.spanType == SpanType::Design || AreAllSupportsConnections() ||
         GetRequiredBearingLengths().has_value();
}

int WMember::GetSupportCount() const {
  return beam ? data.spanCount + 1 - HasStartCantilever() - HasEndCantilever() : 0;
}

SpanKind WMember::GetSpanKind(int span) const {
  if (span == 0 && HasStartCantilever()) return SpanKind::StartCantilever;
  if (span == data.spanCount - 1 && HasEndCantilever()) return SpanKind::EndCantilever;
  return SpanKind::Ordinary;
}

Cantilevers WMember::GetBackSpanKind(int span) const {
  const bool first = span == 1 && HasStartCantilever(), last = span == data.spanCount - 2 && HasEndCantilever();
  if (first) return last ? Cantilevers::Both : Cantilevers::First;
  return last ? Cantilevers::Last : Cantilevers::None;
}

bool WMember::IsFreeEnd(int support) const {
  return (support == 0 && HasStartCantilever()) || (support == data.spanCount && HasEndCantilever());
}

const WSupportingMember* WMember::GetSupportAt(int support) const {
  const int entry = support - (HasStartCantilever() ? 1 : 0);
  return entry >= 0 && entry < std::ssize(data.supportingMembers) ? data.supportingMembers[entry].get() : nullptr;
}
WSupportingMember* WMember::GetSupportAt(int support) {
  return const_cast<WSupportingMember*>(std::as_const(*this).GetSupportAt(support));
}

bool WMember::IsConnection(int support) const {
  if (IsColumnLike()) return false;
  const WSupportingMember* at = GetSupportAt(support);
  return at && at->support.type == SupportType::Connection;
}

bool WMember::AreAllSupportsConnections() const {
  if (IsColumnLike() || data.spanCount == 0 || data.supportingMembers.empty()) return false;
  for (int i = 0; i <= data.spanCount; ++i)
    if (!IsFreeEnd(i) && !IsConnection(i)) return false;
  return true;
}

void WMember::CreateSupportingMembers() {
  data.supportingMembers.clear();
  const int last = IsColumnLike() ? 0 : data.spanCount;
  for (int i = 0; i <= last; ++i)
    if (!IsFreeEnd(i)) data.supportingMembers.push_back(std::make_unique<WSupportingMember>(kind_));
}

// Removes the support between a span that is removed and its neighbour. If the span is a
// cantilever, its support stays for the next span.
void WMember::RemoveSpanSupport(int span) {
  if (data.spanCount <= 1) return data.supportingMembers.clear();
  if (GetSpanKind(span) != SpanKind::Ordinary) return;
  const int support = span + 1 < data.spanCount ? span + 1 : span;
  const WSupportingMember* gone = GetSupportAt(support);
  std::erase_if(data.supportingMembers, [&](const auto& entry) { return entry.get() == gone; });
}

// Adds a support for a new span after this one. It is a copy of another interior
// support, or of `model` if there is none.
void WMember::InsertSpanSupport(int span, const WSupportingMember& model) {
  const WSupportingMember* interior = nullptr;
  for (int i = 1; i < data.spanCount; ++i)
    if (!interior || i <= span) interior = GetSupportAt(i);
  auto added = std::make_unique<WSupportingMember>(interior ? *interior : model);
  const int entry = span + 1 - (HasStartCantilever() ? 1 : 0);
  const int place = std::clamp<int>(entry, 0, std::ssize(data.supportingMembers));
  data.supportingMembers.insert(data.supportingMembers.begin() + place, std::move(added));
}

bool WMember::HasSupportWithoutStiffeners() const {
  return std::ranges::any_of(data.supportingMembers,
                             [](const auto& at) { return at->support.webStiffeners == WebStiffeners::None; });
}

void WMember::LocationCache::Refresh() {
  member_.cachedLocations_.reset();
  member_.cachedLocations_ = member_.ComputeDesignSupportLocations(!member_.IsColumnLike());
}
