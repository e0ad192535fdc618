#include "member/texts/LoadValues.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/units/Lengths.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "member/model/wmember/BearingGrowth.h"
#include "platform/core/StringTable.h"

namespace {

bool IsBeamUsage(Usage usage) {
  return usage == Usage::Beam || usage == Usage::RoofBeam;
}

// Returns the factor that converts a concentrated load on a square patch of this width to the line load on one member.
// In one edition, several joists share a load on the usual patch of 30 in.
float GetLineShare(Usage usage, float spacing, float width) {
  if (usage == Usage::FloorPanel || usage == Usage::RoofPanel || usage == Usage::WallPanel)
    return GetUnitWidth() / (width * width);
  if (GetEdition().concentratedLoadSpreads && spacing > 0 && width > Inches(29) && width < Inches(31)) {
    const int joists = spacing < Inches(8.5f) ? 4 : spacing < Inches(16.5f) ? 3 : spacing < Inches(24.5f) ? 2 : 1;
    return 1 / (width * joists);
  }
  const bool reachesNext = !IsBeamUsage(usage) && spacing > 0 && width + DefaultTolerance >= spacing;
  return reachesNext ? spacing / (width * width) : 1 / width;
}

}  // namespace

// Returns the start and the end of a load. If the user typed them before the bearing lengths were known, they
// are distances from the start of the first span. They then stay as typed, and only the distance from the end of
// the member grows with the bearing lengths.
LoadRange GetRange(const WMember& member, const WLoad& load, bool fromMemberEnd) {
  const LoadRange stored{load.GetStart(), load.GetEnd()};
  if (member.data.spanType == SpanType::Full) return stored;
  if (load.HasInitialStart()) {
    float start = load.GetInitialStart(), end = load.GetInitialEnd();
    if (fromMemberEnd) {
      start += member.GetStartExtension() + GetMoveSinceTyped(member, start);
      end += member.GetStartExtension() + GetMoveSinceTyped(member, end);
    }
    const bool acrossPanel = load.GetOrientation() == WLoadOrientation::InPlaneTop;
    const float length = acrossPanel     ? member.column->panelLength
                         : fromMemberEnd ? member.GetOverallLength()
                                         : member.GetLoadLength();
    if (length <= 0) return {start, end};  // no span has been entered yet
    return {std::min(start, length), std::min(end, length)};
  }
  if (fromMemberEnd || !member.beam || load.IsFullLength() || !member.HasOverallLength()) return stored;
  const auto fromFirstSupport = [&](float place) {
    place -= member.GetStartExtension();
    return std::max(place - GetMoveOfPlace(member, place), 0.0f);
  };
  return {fromFirstSupport(stored.start), fromFirstSupport(stored.end)};
}

ConcentratedLoad GetConcentratedLoad(const WMember& member, const WLoad& load) {
  const float width = load.GetTributaryWidth();
  if (width <= 0) return {};
  return {load.GetMagnitude(WLoadEnd::Start) / GetLineShare(member.data.usage, member.GetSpacing(), width), width};
}

void SetConcentratedLoad(const WMember& member, WLoad& load, const ConcentratedLoad& value) {
  load.SetTributaryWidth(value.width);
  load.SetMagnitudes(value.width > 0 ? value.force * GetLineShare(member.data.usage, member.GetSpacing(), value.width)
                                     : 0);
  load.SetStart(0);
  load.SetEnd(value.width);
  load.SetLocations(0, value.width);
}

float GetSpreadWidth(const WMember& member) {
  return member.IsSlab() ? GetUnitWidth() : member.GetSpacing();
}

RepeatingLoadTexts FormatRepeatingLoad(const WLoad& load, Usage usage, float spacing, bool shortForm) {
  constexpr int increments = 7552, atIncrements = 7553;
  const float width = load.GetTributaryWidth();
  if (load.GetMemberLoadType() != WMemberLoadType::ConcentratedLive || width <= 0) return {};
  NumberStyle style{.length = 1, .truncation = TRUNCATION_STYLE::KeepOneDecimal};
  style.precision = IsMetric() ? 0 : 2;
  return {FormatForce(load.GetMagnitude(WLoadEnd::Start) / GetLineShare(usage, spacing, width)),
          FormatLength(width, style), LoadText(shortForm ? increments : atIncrements),
          shortForm ? LoadText(increments) : ""};
}

const char* GetStripText(UNIT_SYSTEM system) {
  return system == Metric ? "1 m" : "1 ft";
}

std::string FormatSpreadForce(const WMember& member, float force) {
  const float width = GetSpreadWidth(member);
  return width > 0 ? FormatForcePerLength(force / width) : "";
}

ParsedNumber ParseSpreadForce(const WMember& member, std::string_view text) {
  const float width = GetSpreadWidth(member);
  if (width <= 0) return {0, "Enter the spacing of the members first."};
  ParsedNumber number = ParseForcePerLength(text, Formats.LineLoadScales.first, Formats.LineLoadScales.second);
  number.value *= width;
  return number;
}

std::string GetLoadUnitLabel(const WLoad& load, const WMember* member) {
  switch (load.GetShapeCode()) {
    case WLoadShape::FullLine:
    case WLoadShape::PartialLine:
    case WLoadShape::Triangular:
    case WLoadShape::Trapezoidal:
      return load.GetMemberLoadType() == WMemberLoadType::ConcentratedLive ? GetForceUnitLabel()
                                                                           : GetForcePerLengthUnitLabel();
    case WLoadShape::FullArea:
    case WLoadShape::PartialArea:
      return GetAreaLoadUnitLabel(DisplayUnitSystem, IsMetric() ? UnitScales{Scale::Kilonewton, Scale::Metre}
                                                                : UnitScales{Scale::Pound, Scale::Foot});
    case WLoadShape::Axial: {
      const Usage usage = member ? member->data.usage : Usage::None;
      return usage == Usage::WallStud || usage == Usage::WallPanel ? GetForcePerLengthUnitLabel() : GetForceUnitLabel();
    }
    case WLoadShape::Moment: return GetMomentUnitLabel();
    default: return GetForceUnitLabel();
  }
}

int CountLoadsOnSpan(const WMember& member, int span) {
  const float start = member.GetSupportLocation(span), end = member.GetSupportLocation(span + 1);
  const auto isOnSpan = [&](const WLoad& load) {
    if (load.GetMemberLoadType() >= WMemberLoadType::PointOfInterest) return false;
    if (load.GetOrientation() == WLoadOrientation::Axial) return span == 0;
    if (load.IsFullLength()) return true;
    const float from = load.GetStart(), to = load.GetEnd();
    if (load.GetDistribution() == WDistribution::Point || load.GetDistribution() == WDistribution::Moment)
      return from >= start - DefaultTolerance && from <= end + DefaultTolerance;
    return to > start + DefaultTolerance && from < end - DefaultTolerance;
  };
  int count = 0;
  for (const WLoad* load : member.data.loads) count += isOnSpan(*load);
  return count;
}
