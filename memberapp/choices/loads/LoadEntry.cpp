#include "memberapp/choices/loads/LoadEntry.h"

#include <algorithm>
#include <cmath>

#include "analysis/CarriedLoads.h"
#include "common/settings/WSSettings.h"
#include "member/checks/openings/WebHoles.h"
#include "member/model/PanelStrip.h"
#include "member/texts/LoadValues.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/loads/LoadControls.h"

namespace {

using namespace EntryField;
using Shape = WLoadShape;
using Type = WMemberLoadType;
using Field = EntryLayout::Field;

QuantityField Of(Quantity kind) {
  return {.kind = kind, .style = {.truncation = TRUNCATION_STYLE::RemoveZeros}};
}
// Returns a field with its unit as caption.
Field InUnits(Quantity kind) {
  return {Of(kind), GetEntryUnit(Of(kind))};
}
Field GetEccentricityField() {
  QuantityField field = Of(Quantity::ShortLength);
  if (GetEdition().eccentricityAsFraction)
    field.style = {.fractions = FRACTION_FORMAT::Decimal, .truncation = TRUNCATION_STYLE::KeepOneDecimal};
  return {field, GetEntryUnit(field)};
}
std::string WithUnit(const std::string& caption, Quantity kind) {
  return caption + " (" + Of(kind).GetUnit() + ")";
}

bool IsWall(const WMember& member) {
  return HasUsage(member, {Usage::WallStud, Usage::WallPanel});
}
bool IsSpread(const WMember& member, const LoadEntry& entry) {
  return entry.shape == Shape::Axial ? IsWall(member)
                                     : entry.pointAsLine && CanEnterPointLoadAsUdl(member, entry.shape);
}
bool IsArea(Shape shape) {
  return shape == Shape::FullArea || shape == Shape::PartialArea;
}
bool IsFull(Shape shape) {
  return shape == Shape::FullLine || shape == Shape::FullArea;
}
bool HasNoWidth(Shape shape) {
  return shape == Shape::Point || shape == Shape::Moment;
}
// True if this value is a load on the strip of a panel for which the panel is designed. The strip has another width in
// metric units than in US units, so the value changes when the user changes the units.
bool IsValueOfStrip(const WMember& member, const LoadEntry& entry, size_t field) {
  if (!member.IsSlab() || entry.concentrated || IsInPlaneOrientation(entry.orientation)) return false;
  if (field != FirstValue) return field == SecondValue && entry.shape == Shape::Trapezoidal;
  return !HasNoWidth(entry.shape) && !IsArea(entry.shape) && entry.shape != Shape::Axial && !IsOpeningType(entry.type);
}
bool HasTwoSizes(Shape shape) {
  return shape == Shape::RectangularOpening || shape == Shape::OblongOpening;
}

WDistribution GetDistributionOf(Shape shape) {
  switch (shape) {
    case Shape::FullArea:
    case Shape::PartialArea: return WDistribution::Area;
    case Shape::Point:
    case Shape::Axial: return WDistribution::Point;
    case Shape::Moment: return WDistribution::Moment;
    case Shape::PointOfInterest: return WDistribution::PointOfInterest;
    case Shape::RoundOpening: return WDistribution::RoundOpening;
    case Shape::SquareOpening: return WDistribution::SquareOpening;
    case Shape::RectangularOpening: return WDistribution::RectangularOpening;
    case Shape::OblongOpening: return WDistribution::OblongOpening;
    default: return WDistribution::Line;
  }
}

// --- the captions and units of the fields ---

Field DescribeWidth(const WMember& member, const LoadEntry& entry) {
  const Quantity kind = UsesFeetForWidth(member) ? Quantity::Length : Quantity::ShortLength;
  Field width{Of(kind), WithUnit("Width", kind)};
  const bool typed = IsArea(entry.shape) && (HasOwnWidth(member) || IsInPlaneOrientation(entry.orientation));
  const bool onOneFoot = member.IsSlab() && HasNoWidth(entry.shape) && !IsSpread(member, entry);
  if (!typed) width.fixedText = width.quantity->Write(onOneFoot ? GetWidthUnderPointLoads() : GetSpreadWidth(member));
  return width;
}

std::string DescribeOrigin(const WMember& member, const LoadEntry& entry) {
  if (member.IsColumnLike()) return "Location from bottom";
  const bool opening = IsOpeningType(entry.type);
  // If the member begins with a cantilever, spans and locations begin at its free end, since there is no bearing.
  if (member.HasStartCantilever()) return opening ? "From left end" : "Location from left end";
  const bool joist = opening ? !IsPemroseLamDryBeam(member) : member.IsJoist();
  if (entry.fromMemberEnd || member.data.spanType == SpanType::Full) return joist ? "From joist end" : "From beam end";
  if (member.data.spanType == SpanType::Clear)
    return opening ? "From inside edge of support" : "Location from edge of left support";
  return opening ? "From support point" : "Location from left bearing point";
}

void LayOutValues(const WMember& member, const LoadEntry& entry, EntryLayout& layout) {
  Field &first = layout.fields[FirstValue], &second = layout.fields[SecondValue];
  const QuantityField line = Of(Quantity::LineLoad);
  const bool varies = entry.shape == Shape::Triangular || entry.shape == Shape::Trapezoidal;
  layout.valueHeader = varies ? WithUnit("Magnitude", Quantity::LineLoad) : "Magnitude";
  switch (entry.shape) {
    case Shape::FullArea:
    case Shape::PartialArea: first = InUnits(Quantity::AreaLoad); break;
    case Shape::Triangular: first = {line, "max."}; break;
    case Shape::Trapezoidal: first = {line, "Start"}, second = {line, "End"}; break;
    case Shape::Point:
    case Shape::Axial: first = InUnits(IsSpread(member, entry) ? Quantity::LineLoad : Quantity::Force); break;
    case Shape::Moment: first = InUnits(Quantity::Moment); break;
    case Shape::PointOfInterest: layout.valueHeader.clear(); break;
    default: first = InUnits(Quantity::LineLoad); break;
  }
  // A panel is designed as a strip, and most loads on it act on one strip. So these loads show the width of the strip.
  const bool onStrip = member.IsSlab() && !IsInPlaneOrientation(entry.orientation) &&
                       entry.shape != Shape::Trapezoidal && entry.shape != Shape::PointOfInterest;
  if (IsArea(entry.shape) || IsSpread(member, entry) || onStrip) second = DescribeWidth(member, entry);
}

void LayOutLocations(const WMember& member, const LoadEntry& entry, EntryLayout& layout) {
  Field &first = layout.fields[FirstLocation], &second = layout.fields[SecondLocation];
  const QuantityField length = Of(Quantity::Length);
  if (IsFull(entry.shape)) return;
  layout.locationHeader = DescribeOrigin(member, entry);
  switch (entry.shape) {
    case Shape::Axial:
      layout.locationHeader = "Eccentricity";
      first = GetEccentricityField();
      if (entry.autoEccentricity) first.fixedText = "Auto";
      return;
    case Shape::Point:
    case Shape::Moment:
    case Shape::PointOfInterest: first = InUnits(Quantity::Length); return;
    case Shape::Triangular: first = {length, "zero at"}, second = {length, "max. at"}; break;
    default: first = {length, "Start"}, second = {length, "End"}; break;
  }
  layout.locationHeader = WithUnit(layout.locationHeader, Quantity::Length);
}

EntryLayout LayOutConcentrated() {
  const Field everywhere{.fixedText = "Increments"};
  const Field patch{Of(Quantity::ShortLength), WithUnit("Width", Quantity::ShortLength)};
  return {"Magnitude", "", {InUnits(Quantity::Force), patch, everywhere, everywhere}};
}

// Returns a size that can't be typed: a duct chase is as high as the web allows, and a
// reinforced opening is made in the factory.
std::optional<float> GetFixedSize(const WMember& member, Type type, size_t field) {
  const SectionEntry* section = member.GetSection();
  if (type == Type::DuctChase && field == SecondValue) return section ? GetHoleClearDepth(*section) : 0;
  if (type != Type::ReinforcedOpening || !section || !member.GetGrade()) return {};
  return field == FirstValue ? member.GetGrade()->windowLength : section->d - 2 * section->flangeThickness;
}

EntryLayout LayOutOpening(const WMember& member, const LoadEntry& entry) {
  const QuantityField size = Of(Quantity::ShortLength);
  EntryLayout layout{WithUnit("Size", Quantity::ShortLength), "Center location", {}};
  auto& fields = layout.fields;
  fields[FirstValue] = {size, entry.shape == Shape::RoundOpening ? "Diameter" : "Width (b)"};
  if (HasTwoSizes(entry.shape))
    fields[SecondValue] = {size, entry.shape == Shape::OblongOpening ? "Depth (d)" : "Height"};
  for (const size_t field : {FirstValue, SecondValue})
    if (const auto fixed = GetFixedSize(member, entry.type, field))
      fields[field].fixedText = *fixed > 0 ? size.Write(*fixed) : "";
  fields[FirstLocation] = {Of(Quantity::Length), WithUnit(DescribeOrigin(member, entry), Quantity::Length)};
  if (IsMetric()) fields[FirstLocation].quantity->style.precision = 3;
  if (IsPemroseLamDryBeam(member))
    fields[SecondLocation] = {size, WithUnit("From bottom of beam", Quantity::ShortLength)};
  return layout;
}

// --- where a load begins and ends ---

void SetRange(const LoadEntry& entry, float start, float end, WLoad& load) {
  load.SetStart(start);
  load.SetEnd(end);
  load.SetLocations(start, end);
  load.SetInitialStart(entry.fromMemberEnd ? -1 : start);
  load.SetInitialEnd(entry.fromMemberEnd ? -1 : end);
}

void WriteLocations(const WMember& member, const LoadEntry& entry, const EntryNumbers& numbers, WLoad& load) {
  const float from = numbers[FirstLocation], to = numbers[SecondLocation];
  switch (entry.shape) {
    case Shape::FullLine:
    case Shape::FullArea:
    case Shape::Axial: return SetRange(entry, 0, GetLocationBound(member, entry), load);
    case Shape::PartialLine:
    case Shape::PartialArea:
    case Shape::Triangular:
    case Shape::Trapezoidal: return SetRange(entry, std::min(from, to), std::max(from, to), load);
    default: return SetRange(entry, from, from, load);
  }
}

void WriteMagnitudes(const WMember& member, const LoadEntry& entry, const EntryNumbers& numbers, WLoad& load) {
  const float first = numbers[FirstValue], second = numbers[SecondValue];
  if (entry.shape == Shape::Triangular) {
    const bool rises = numbers[SecondLocation] > numbers[FirstLocation];
    load.SetMagnitudes(rises ? 0 : first, rises ? first : 0);
  } else if (entry.shape == Shape::Trapezoidal || HasTwoSizes(entry.shape)) {
    load.SetMagnitudes(first, second);
  } else if (entry.shape == Shape::PointOfInterest) {
    load.SetMagnitudes(Of(Quantity::Force).Read("1").value);
  } else {
    load.SetMagnitudes(IsSpread(member, entry) ? first * GetSpreadWidth(member) : first);
  }
}

float GetTributaryWidth(const WMember& member, const LoadEntry& entry, const EntryNumbers& numbers) {
  if (IsArea(entry.shape) && DescribeWidth(member, entry).IsTyped()) return numbers[SecondValue];
  return IsArea(entry.shape) || IsSpread(member, entry) || member.IsSlab() ? GetSpreadWidth(member) : 0;
}

}  // namespace

EntryLayout LayOutEntry(const WMember& member, const LoadEntry& entry) {
  if (entry.concentrated) return LayOutConcentrated();
  if (IsOpeningType(entry.type)) return LayOutOpening(member, entry);
  EntryLayout layout;
  LayOutValues(member, entry, layout);
  LayOutLocations(member, entry, layout);
  return layout;
}

std::string GetEntryUnit(const QuantityField& quantity) {
  return ReplaceAll(Trim(quantity.GetUnit()), "^2", "²");
}

EntryNumbers GetEntryNumbers(const WMember& member, const WLoad& load) {
  if (load.GetMemberLoadType() == Type::ConcentratedLive) {
    const ConcentratedLoad patch = GetConcentratedLoad(member, load);
    return {patch.force, patch.width};
  }
  // The location of an opening is shown from the point from which the user measured it.
  const bool fromMemberEnd = IsWebHole(load) ? !load.HasInitialStart() : member.HasOverallLength();
  const auto [start, end] = GetRange(member, load, fromMemberEnd);
  const float first = load.GetMagnitude(WLoadEnd::Start), last = load.GetMagnitude(WLoadEnd::End);
  const Shape shape = load.GetShapeCode();
  if (IsWebHole(load)) return {first, last, start, load.GetCentreHeight()};
  if (shape == Shape::Trapezoidal) return {first, last, start, end};
  if (shape == Shape::Triangular)
    return std::fabs(first) < std::fabs(last) ? EntryNumbers{last, 0, start, end} : EntryNumbers{first, 0, end, start};
  const bool spread = shape == Shape::Axial ? IsWall(member) : IsEditionLamJoistOnSupport(member, load);
  const float value = spread && GetSpreadWidth(member) > 0 ? first / GetSpreadWidth(member) : first;
  return {value, load.GetTributaryWidth(), shape == Shape::Axial ? load.GetEccentricity() : start, end};
}

LoadEntry MakeLoadEntry(const WMember& member, const WLoad& load) {
  LoadEntry entry;
  entry.concentrated = load.GetMemberLoadType() == Type::ConcentratedLive;
  entry.type = !entry.concentrated         ? load.GetMemberLoadType()
               : load.GetLiveStorageFlag() ? GetStorageType()
                                           : Type::Live;
  entry.shape = load.GetShapeCode();
  entry.orientation = load.GetOrientation();
  entry.pattern = load.GetPatternFlag() && !entry.concentrated && MayBeAbsent(entry.type);
  entry.exterior = load.GetExteriorSurface();
  entry.pointAsLine = IsEditionLamJoistOnSupport(member, load);
  entry.autoEccentricity = load.HasAutoEccentricity();
  // Locations are measured either from the physical start of the member, or from where the spans begin. A load without
  // an initial start was typed from the start of the member, so its location is shown from there. All other loads
  // except web holes are shown from there too once the bearing lengths are known, since the start of the member is only
  // known then.
  const bool typedFromEnd = !load.HasInitialStart() && (IsWebHole(load) || !load.IsFullLength());
  entry.fromMemberEnd = typedFromEnd || (member.HasOverallLength() && !IsWebHole(load));
  const EntryLayout layout = LayOutEntry(member, entry);
  const EntryNumbers numbers = GetEntryNumbers(member, load);
  for (size_t i = 0; i < Count; ++i)
    if (layout.fields[i].IsTyped()) entry.texts[i] = layout.fields[i].quantity->Write(numbers[i]);
  return entry;
}

LoadEntry ConvertEntry(const WMember& member, LoadEntry entry, const WSSettings& from, const WSSettings& to) {
  if (from.format == to.format) return entry;
  std::array<ParsedNumber, Count> typed;
  const auto forEachText = [&](const WSSettings& settings, const auto& act) {
    const AppliedSettings applied(settings);
    const EntryLayout layout = LayOutEntry(member, entry);
    for (size_t i = 0; i < Count; ++i) {
      const float strip = IsValueOfStrip(member, entry, i) ? GetSpreadWidth(member) : 1;
      if (layout.fields[i].IsTyped() && !entry.texts[i].empty())
        act(*layout.fields[i].quantity, typed[i], entry.texts[i], strip);
    }
  };
  forEachText(from, [](const QuantityField& field, auto& number, const auto& text, float strip) {
    number = field.Read(text);
    number.value /= strip;
  });
  forEachText(to, [](const QuantityField& field, const auto& number, auto& text, float strip) {
    if (number) text = field.Write(number.value * strip);
  });
  return entry;
}

void WriteEntryIntoLoad(const WMember& member, const LoadEntry& entry, const EntryNumbers& numbers, WLoad& load) {
  const bool mayBeExterior = entry.type == Type::Live || entry.type == Type::StorageLiveCanada;
  load.SetExteriorSurface(IsCanada() && mayBeExterior && entry.exterior);
  if (entry.concentrated) {
    load.SetLiveStorageFlag(entry.type != Type::Live);
    return SetConcentratedLoad(member, load, {numbers[FirstValue], numbers[SecondValue]});
  }
  const bool axial = entry.shape == Shape::Axial;
  load.SetMemberLoadType(entry.type);
  load.SetDistribution(GetDistributionOf(entry.shape));
  load.SetOrientation(entry.orientation);
  load.SetFullLength(IsFull(entry.shape));
  load.SetPointUdlMark(!axial && IsSpread(member, entry));
  load.SetPatternFlag(entry.pattern && MayBeAbsent(entry.type) && !member.IsColumnLike());
  load.SetTributaryWidth(GetTributaryWidth(member, entry, numbers));
  load.SetAutoEccentricity(axial && entry.autoEccentricity);
  load.SetEccentricity(axial ? numbers[FirstLocation] : 0);
  WriteMagnitudes(member, entry, numbers, load);
  WriteLocations(member, entry, numbers, load);
  if (!IsOpeningType(entry.type)) return;
  if (IsPemroseLamDryBeam(member)) load.SetCentreHeight(numbers[SecondLocation]);
  for (const size_t field : {FirstValue, SecondValue})
    if (const auto fixed = GetFixedSize(member, entry.type, field))
      load.SetMagnitude(field == FirstValue ? WLoadEnd::Start : WLoadEnd::End, *fixed);
}

float GetLocationBound(const WMember& member, const LoadEntry& entry) {
  if (entry.orientation == WLoadOrientation::InPlaneTop) return member.column->panelLength;
  return entry.fromMemberEnd ? member.GetOverallLength() : member.GetLoadLength();
}

std::string DescribeLocationRange(const QuantityField& field, float bound) {
  return Format(LoadText(LoadInputText::LocationOutside), field.Write(bound) + " " + field.GetUnit());
}

bool HasOwnWidth(const WMember& member) {
  return HasUsage(member, {Usage::Column, Usage::Beam, Usage::RoofBeam, Usage::RoofPurlin, Usage::MultiMember}) ||
         member.data.loadSharing == LoadSharing::JoistHeader;
}

bool UsesFeetForWidth(const WMember& member) {
  return HasOwnWidth(member) || member.IsSlab();
}

bool CanEnterPointLoadAsUdl(const WMember& member, WLoadShape shape) {
  return shape == Shape::Point && GetEdition().pointLoadsAcrossJoists &&
         HasUsage(member, {Usage::FloorJoist, Usage::RoofJoist, Usage::FloorPanel, Usage::RoofPanel});
}

bool DefaultPatternForType(const WMember& member, WMemberLoadType type) {
  constexpr float steep = 15;  // degrees; by NBC 4.1.6.3, steeper roofs need no partial snow loading
  const bool roof = HasUsage(member, {Usage::RoofJoist, Usage::RoofPurlin, Usage::RoofPanel, Usage::RoofBeam});
  return MayBeAbsent(type) && !(type == Type::Snow && IsCanada() && roof && member.data.slopeAngle > steep);
}

WMemberLoadType GetStorageType() {
  return IsCanada() ? Type::StorageLiveCanada : Type::StorageLiveUS;
}
