// The row in which one load is described. It doesn't change the member before Add or Modify.
#include <algorithm>

#include "analysis/CarriedLoads.h"
#include "common/edition/CodeEditions.h"
#include "common/loads/LoadTexts.h"
#include "common/text/UnknownControl.h"
#include "member/model/PanelStrip.h"
#include "member/texts/LoadValues.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/loads/LoadInput.h"

namespace {

using Shape = WLoadShape;
using Type = WMemberLoadType;
using Orientation = WLoadOrientation;

constexpr int LabelControls[] = {LoadForm::FirstValueLabel, LoadForm::SecondValueLabel, LoadForm::FirstLocationLabel,
                                 LoadForm::SecondLocationLabel};
constexpr Orientation Faces[] = {Orientation::Transverse, Orientation::Front, Orientation::Back};

std::vector<Type> ListOpeningTypes(const WMember& member) {
  const CustomerOptions& customer = GetEdition();
  std::vector types{Type::WebHole};
  if (!customer.kindsOfOpenings) return types;
  if (customer.ductChases && !UsesPemroseLamRules(member)) types.push_back(Type::DuctChase);
  if (customer.reinforcedWindows) types.push_back(Type::ReinforcedOpening);
  return types;
}

std::vector<Type> ListTypes(const LoadInput& input) {
  using enum WMemberLoadType;
  const LoadEntry& entry = input.draft.entry;
  if (input.page == LoadPage::PointsOfInterest) return {PointOfInterest};
  if (input.page == LoadPage::WebHoles) return ListOpeningTypes(input.GetMember());
  if (entry.concentrated) return {Live, GetStorageType()};
  if (IsInPlaneOrientation(entry.orientation))
    return IsCanada() ? std::vector{Wind, Seismic, Hydrostatic} : std::vector{Wind, Seismic};
  if (IsUSA()) return {Dead, Live, Snow, Wind, RoofLive, Impact, Seismic, StorageLiveUS};
  if (input.GetMember().IsColumnLike())
    return {Dead, Live, Snow, Wind, StorageLiveCanada, Hydrostatic, Seismic, SoilDead};
  return {Dead, Live, Snow, Wind, StorageLiveCanada, Seismic, SoilDead};
}

std::vector<Shape> ListShapes(const LoadInput& input) {
  using enum WLoadShape;
  const WMember& member = input.GetMember();
  if (input.page == LoadPage::PointsOfInterest) return {PointOfInterest};
  if (input.page == LoadPage::Loads) {
    std::vector shapes{FullLine, PartialLine, FullArea, PartialArea, Triangular, Trapezoidal, Point, Moment};
    if (member.IsColumnLike()) shapes.insert(shapes.begin(), Axial);
    return shapes;
  }
  if (input.draft.entry.type != Type::WebHole) return {RectangularOpening};
  if (IsPemroseLamJoist(member)) return {RoundOpening, OblongOpening};
  if (!IsPemroseLamDryBeam(member)) return {RoundOpening, SquareOpening, RectangularOpening};
  return IsIndustrialSpecies(member) ? std::vector{RoundOpening} : std::vector{RoundOpening, RectangularOpening};
}

Shape GetUsualShape(const WMember& member) {
  if (member.IsColumnLike()) return Shape::Axial;
  return UsesFeetForWidth(member) && !member.IsSlab() ? Shape::FullLine : Shape::FullArea;
}

FieldState DescribeType(const LoadInput& input) {
  ChoiceList types;
  for (const Type type : ListTypes(input))
    types.Add(IsOpeningType(type) ? GetOpeningName(input.GetMember(), type) : GetLoadTypeName(type),
              type == input.draft.entry.type);
  const bool shown =
      input.page == LoadPage::Loads || (input.page == LoadPage::WebHoles && GetEdition().kindsOfOpenings);
  return ShowChoices(LoadForm::Type, types).ShownIf(shown);
}

FieldState DescribeShape(const LoadInput& input) {
  const LoadEntry& entry = input.draft.entry;
  if (entry.concentrated) return ShowLines(LoadForm::Distribution, {"Concentrated"}, 0).EnabledIf(false);
  ChoiceList shapes;
  for (const Shape shape : ListShapes(input)) shapes.Add(GetShapeName(input.GetMember(), shape), shape == entry.shape);
  return ShowChoices(LoadForm::Distribution, shapes)
      .EnabledIf(entry.type <= Type::WebHole)
      .ShownIf(input.page != LoadPage::PointsOfInterest);
}

// Describes the fields for the four numbers of a load: its magnitudes and its locations at the start
// and at the end. Fields that a distribution doesn't need keep their place, so that nothing moves
// when the user chooses another distribution.
void DescribeNumbers(const LoadInput& input, FieldStates& fields) {
  const LoadEntry& entry = input.draft.entry;
  const EntryLayout layout = LayOutEntry(input.GetMember(), entry);
  const bool points = input.page == LoadPage::PointsOfInterest;
  fields.push_back(ShowControl(LoadForm::Values).ShownIf(!points));
  fields.push_back(ShowText(LoadForm::ValueHeader, layout.valueHeader));
  fields.push_back(ShowText(LoadForm::LocationHeader, layout.locationHeader));
  for (size_t i = 0; i < EntryField::Count; ++i) {
    const EntryLayout::Field& field = layout.fields[i];
    const bool shown = input.page == LoadPage::Loads || field.quantity || (!points && i == EntryField::SecondValue);
    fields.push_back(ShowText(LabelControls[i], field.caption).ShownIf(shown));
    fields.push_back(ShowText(EntryControls[i], field.IsTyped() ? entry.texts[i] : field.fixedText.value_or(""))
                         .EnabledIf(field.IsTyped())
                         .ShownIf(shown));
  }
}

// Says at which level snow loads are entered. Since ASCE 7-22 the maps give them at strength level, and the design
// multiplies them by 0.7 for allowable stresses.
FieldState DescribeSnowLevel(const LoadInput& input) {
  const bool strength = HasStrengthSnow(input.settings.gravity.ASCEEdition);
  return ShowText(LoadForm::SnowLevel, strength ? "Snow loads: at strength level (ASCE 7-22)"
                                                : "Snow loads: at service level (before ASCE 7-22)")
      .ShownIf(IsUSA() && input.page == LoadPage::Loads && input.draft.entry.type == WMemberLoadType::Snow);
}

FieldStates DescribeEntryRow(const LoadInput& input) {
  using namespace LoadForm;
  const WMember& member = input.GetMember();
  const LoadEntry& entry = input.draft.entry;
  const bool loads = input.page == LoadPage::Loads, onBeam = loads && !member.IsColumnLike();
  const bool spans = onBeam && member.GetSpanCount() > 1;
  const bool live = entry.type == WMemberLoadType::Live || entry.type == WMemberLoadType::StorageLiveCanada;
  const bool hangs =
      entry.shape != Shape::FullArea && entry.shape != Shape::PartialArea && entry.shape != Shape::Moment;
  const int face = static_cast<int>(std::ranges::find(Faces, entry.orientation) - Faces);
  const FieldState type = DescribeType(input), shape = DescribeShape(input);
  FieldStates fields{
      ShowText(Name, entry.name),
      type,
      ShowText(TypeLabel, "Type").ShownIf(type.shown),
      shape,
      ShowText(DistributionLabel, loads ? "Distribution" : "Shape").ShownIf(shape.shown),
      ShowControl(PatternHeader).ShownIf(spans),
      ShowControl(PatternLabel).ShownIf(spans),
      ShowCheck(Pattern, entry.pattern).EnabledIf(MayBeAbsent(entry.type) && !entry.concentrated).ShownIf(spans),
      ShowCheck(PointAsLine, entry.pointAsLine).EnabledIf(CanEnterPointLoadAsUdl(member, entry.shape)).ShownIf(onBeam),
      ShowCheck(Exterior, live ? entry.exterior : entry.type == WMemberLoadType::Snow)
          .EnabledIf(live)
          .ShownIf(loads && IsCanada() && !GetEdition().noExteriorSurface),
      ShowLines(Face, {"Top", "Front", "Back"}, face < std::ssize(Faces) ? face : 0)
          .EnabledIf(hangs && !entry.concentrated)
          .ShownIf(loads && HasFaceLocations(member)),
      ShowLines(LoadForm::Orientation, {"Transverse", "Axial", "In-plane end", "In-plane top"},
                HasInPlaneLoads(member) ? static_cast<int>(entry.orientation) : 0)
          .ShownIf(loads && HasInPlaneLoads(member))};
  DescribeNumbers(input, fields);
  fields.push_back(DescribeSnowLevel(input));
  return fields;
}

// Changes the distribution of the load in the entry row. Its pattern loading stays as it is,
// since that depends on the type of the load.
void OnDistributionChanged(LoadInput& input, Shape shape) {
  const WMember& member = input.GetMember();
  LoadEntry& entry = input.draft.entry;
  if (std::exchange(entry.shape, shape) == shape) return;
  entry.texts = {};
  entry.pointAsLine = member.IsSlab() && CanEnterPointLoadAsUdl(member, shape);
  const bool onFace = entry.orientation == Orientation::Front || entry.orientation == Orientation::Back;
  const bool area = shape == Shape::FullArea || shape == Shape::PartialArea;
  if (shape == Shape::Axial)
    entry.orientation = Orientation::Axial;
  else if (shape == Shape::Moment || entry.orientation == Orientation::Axial || (onFace && area))
    entry.orientation = Orientation::Transverse;
}

void OnTypeChanged(LoadInput& input, Type type) {
  LoadEntry& entry = input.draft.entry;
  const Type before = std::exchange(entry.type, type);
  if (IsOpeningType(type)) return OnDistributionChanged(input, ListShapes(input).front());
  if (!MayBeAbsent(before) || !MayBeAbsent(type) || type == Type::Snow || before == Type::Snow)
    entry.pattern = !entry.concentrated && DefaultPatternForType(input.GetMember(), type);
}

void OnOrientationChanged(LoadInput& input, Orientation orientation) {
  LoadEntry& entry = input.draft.entry;
  if (orientation == Orientation::Axial)
    OnDistributionChanged(input, Shape::Axial);
  else if (entry.shape == Shape::Axial || (entry.shape == Shape::Moment && orientation != Orientation::Transverse))
    OnDistributionChanged(input, Shape::FullLine);
  entry.orientation = orientation;
  const std::vector<Type> types = ListTypes(input);
  if (std::ranges::count(types, entry.type) == 0) entry.type = types.front();
}

// Changes a point load to a line load across all members, or back. The typed magnitude is converted, so that the load
// stays the same. A panel is designed for point loads on a strip of its own width.
void OnPointLoadAsUdl(LoadInput& input, bool asLine) {
  const WMember& member = input.GetMember();
  LoadEntry& entry = input.draft.entry;
  const auto quantity = [&] { return *LayOutEntry(member, entry).fields[EntryField::FirstValue].quantity; };
  std::string& text = entry.texts[EntryField::FirstValue];
  const ParsedNumber typed = quantity().Read(text);
  const float width = member.IsSlab() ? GetWidthUnderPointLoads() : GetSpreadWidth(member);
  entry.pointAsLine = asLine;
  if (typed && width > 0) text = quantity().Write(asLine ? typed.value / width : typed.value * width);
}

Refusal ApplyEntryRow(LoadInput& input, const FieldEntry& field) {
  LoadEntry& entry = input.draft.entry;
  if (const auto typed = std::ranges::find(EntryControls, field.control); typed != std::end(EntryControls)) {
    entry.texts.at(typed - EntryControls) = Trim(field.text);
    return {};
  }
  switch (field.control) {
    case LoadForm::Name: return TakeText(field, entry.name);
    case LoadForm::Type: OnTypeChanged(input, ListTypes(input).at(field.index)); break;
    case LoadForm::Distribution: OnDistributionChanged(input, ListShapes(input).at(field.index)); break;
    case LoadForm::Pattern: entry.pattern = field.checked; break;
    case LoadForm::PointAsLine: OnPointLoadAsUdl(input, field.checked); break;
    case LoadForm::Exterior: entry.exterior = field.checked; break;
    case LoadForm::Face: entry.orientation = Faces[field.index]; break;
    case LoadForm::Orientation: OnOrientationChanged(input, static_cast<Orientation>(field.index)); break;
    default: return ReportUnknownControl(field.control);
  }
  return {};
}

}  // namespace

const LoadSubject LoadEntryRow{DescribeEntryRow, ApplyEntryRow};

void ShowLoadInEntry(LoadInput& input, const WLoad* load) {
  const WMember& member = input.GetMember();
  LoadEntry& entry = input.draft.entry;
  entry = load ? MakeLoadEntry(member, *load) : LoadEntry();
  if (!load) {
    entry.type = ListTypes(input).front();
    entry.fromMemberEnd = member.HasOverallLength();
    OnDistributionChanged(input, input.page == LoadPage::Loads ? GetUsualShape(member) : ListShapes(input).front());
  }
  if (!load || entry.shape != Shape::Axial) entry.autoEccentricity = HasAutoEccentricity(input);
  input.draft.taken = entry;
}

std::string GetShapeName(const WMember& member, WLoadShape shape) {
  switch (shape) {
    case Shape::FullLine: return "Full Uniform Line";
    case Shape::PartialLine: return "Partial Line";
    case Shape::FullArea: return "Full Uniform Area";
    case Shape::PartialArea: return "Partial Area";
    case Shape::Triangular: return "Triangular Line";
    case Shape::Trapezoidal: return "Trapezoidal Line";
    case Shape::Point: return "Point Load";
    case Shape::Moment: return "Applied Moment";
    case Shape::Axial: return HasUsage(member, {Usage::WallStud, Usage::WallPanel}) ? "Axial UDL" : "Axial";
    case Shape::RoundOpening: return "Round";
    case Shape::SquareOpening: return "Square";
    case Shape::RectangularOpening: return "Rectangular";
    case Shape::OblongOpening: return "Oblong";
    default: return {};
  }
}

std::string GetOpeningName(const WMember& member, WMemberLoadType type) {
  if (type == Type::WebHole) return IsPemroseLamDryBeam(member) ? "Unreinforced" : "Web hole";
  return type == Type::DuctChase ? "Duct Chase" : "Reinforced";
}

bool HasFaceLocations(const WMember& member) {
  return GetEdition().loadSideOfBeams && member.IsBeam() && IsPemroseLamMember(member);
}

bool HasInPlaneLoads(const WMember& member) {
  return GetEdition().inPlaneLoadsOnPanels && member.data.usage == Usage::WallPanel && member.IsCLT();
}
