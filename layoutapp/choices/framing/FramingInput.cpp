#include "layoutapp/choices/framing/FramingInput.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "building/framing/StandardSizes.h"
#include "common/geometry/PlanShapes.h"
#include "common/text/NameList.h"
#include "common/text/UnknownControl.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/choices/TypedPlace.h"
#include "layoutapp/editor/FramingTools.h"
#include "platform/core/AskUser.h"
#include "platform/core/Text.h"

namespace {

using namespace FramingForm;

const QuantityField Place{.kind = Quantity::Length}, PlanAngle{.style = {.precision = 1}};

constexpr const char* EditingCaptions[] = {"Edit standard beam", "Edit standard column", "Edit standard joist"};

std::string MakeCaption(const LayoutInput& input, FramingKind kind) {
  const std::vector<int>& selected = GetSelected(input, kind);
  if (selected.empty()) return "Nothing is selected. These values apply to the next object that you draw.";
  std::string text;
  for (const int position : selected) AppendToList(text, DescribePart(input.GetStructure(), {kind, position}));
  return text;
}

std::string DescribeSupport(const LayoutInput& input, FramingKind kind) {
  const std::vector<int>& selected = GetSelected(input, kind);
  if (selected.empty()) return {};
  const SupportState state = GetSupportState(input.GetStructure(), {kind, selected.front()});
  if (state != SupportState::Supported) return GetErrorPattern(GetSupportErrorCode(state));
  if (kind != FramingKind::Column) return "Supported";
  const WMember& column = *input.GetStructure().columns.GetAt(selected.front());
  return column.carryingMembers.empty() && column.data.level > 1 ? "Supported: it extends down to the foundation"
                                                                 : "Supported";
}

// --- the forms for beams and for columns ---

const WMemberArray& GetList(const WStructure& structure, FramingKind kind) {
  return kind == FramingKind::Beam ? structure.beams : structure.columns;
}
// Returns the selected member. Returns null if none or several are selected, or while the user
// edits the standard members of the library.
const WMember* GetSingle(const LayoutInput& input, FramingKind kind, const FramingChoices& choices) {
  if (choices.draft) return nullptr;
  const std::vector<int>& selected = GetSelected(input, kind);
  return selected.size() == 1 ? GetList(input.GetStructure(), kind)[selected.front()] : nullptr;
}

// True if the form describes the next member to be drawn, because none is selected.
bool DrawsNew(const LayoutInput& input, FramingKind kind, const FramingChoices& choices) {
  return GetSelected(input, kind).empty() && !choices.draft;
}
FieldState DescribeDrawnAngle(const LayoutInput& input, FramingKind kind, const FramingChoices& choices) {
  if (!choices.drawnAngle || !DrawsNew(input, kind, choices)) return ShowText(Angle, "").EnabledIf(false);
  return ShowQuantity(Angle, PlanAngle, choices.drawnAngle->degrees);
}

void DescribeLine(const LayoutInput& input, FramingKind kind, const FramingChoices& choices, FieldStates& fields) {
  const WMember* member = GetSingle(input, kind, choices);
  // The user can't type the height of a column's lower end: the program finds what the column stands on.
  const int found = kind == FramingKind::Column ? Start[2] : 0;
  for (int axis = 0; axis < 3; ++axis)
    for (const auto& [control, point] : {std::pair(Start[axis], member ? member->GetPoint1() : WPoint()),
                                         {End[axis], member ? member->GetPoint2() : WPoint()}})
      fields.push_back((member ? ShowQuantity(control, Place, point[axis]) : ShowText(control, ""))
                           .EnabledIf(member && control != found));
  if (kind != FramingKind::Beam) return;
  if (member)
    fields.push_back(ShowQuantity(Angle, PlanAngle, static_cast<float>(RadiansToDegrees(member->GetPlanAngle()))));
  else
    fields.push_back(DescribeDrawnAngle(input, kind, choices));
  const bool usesAngle = choices.drawnAngle && (member || DrawsNew(input, kind, choices));
  fields.push_back(ShowCheck(KeepAngle, choices.drawnAngle && choices.drawnAngle->kept).EnabledIf(usesAngle));
  ChoiceList orders;
  for (int order = 0; order < 10; ++order) orders.texts.push_back(Format("%d", order));
  const std::vector<int>& selected = GetSelected(input, kind);
  const WMember* first = selected.empty() || choices.draft ? nullptr : input.GetStructure().beams[selected.front()];
  const auto isSame = [&](int beam) {
    return input.GetStructure().beams.GetAt(beam)->beam->beamOrder == first->beam->beamOrder;
  };
  orders.selected = first && std::ranges::all_of(selected, isSame) ? first->beam->beamOrder : -1;
  fields.push_back(ShowChoices(Sequence, std::move(orders)).EnabledIf(first));
}

// Turns the beam in plan to the angle `degrees`, about its end with the smaller y.
void Turn(WMember& beam, float degrees) {
  const WPoint start = beam.GetPoint1(), end = beam.GetPoint2();
  end.y >= start.y ? beam.SetPoint2(TurnEnd(end, start, degrees)) : beam.SetPoint1(TurnEnd(start, end, degrees));
}

// Moves one end of a beam along an axis. If the beam keeps its direction, the other coordinate in plan changes too.
void PlaceEnd(WPoint& end, const WPoint& fixed, int axis, float value, bool keepAngle) {
  const int other = 1 - axis;
  const WPoint direction = end - fixed;
  if (keepAngle && axis < 2 && std::fabs(direction[axis]) > GetPlanTolerance())
    end[other] = fixed[other] + direction[other] / direction[axis] * (value - fixed[axis]);
  end[axis] = value;
}

Refusal ApplyLine(const LayoutInput& input, FramingKind kind, FramingChoices& choices, const FieldEntry& entry) {
  if (entry.control == KeepAngle) {
    if (choices.drawnAngle) choices.drawnAngle->kept = entry.checked;
    return {};
  }
  if (entry.control == Angle && choices.drawnAngle && DrawsNew(input, kind, choices))
    return TakeQuantity(entry, PlanAngle, choices.drawnAngle->degrees);
  if (entry.control == Sequence)
    return input.Change([&](LayoutContent& content) -> Refusal {
      for (const int position : GetSelected(input, kind))
        content.structure.beams.GetAt(position)->beam->beamOrder = entry.index;
      return {};
    });
  const int start = FindControl(Start, entry.control), end = FindControl(End, entry.control);
  const WMember* member = GetSingle(input, kind, choices);
  const int axis = start != -1 ? start : end;
  if (axis == -1 && entry.control != Angle) return ReportUnknownControl(entry.control);
  if (!member) return {};
  float value = entry.control == Angle ? static_cast<float>(RadiansToDegrees(member->GetPlanAngle()))
                : start != -1          ? member->GetPoint1()[axis]
                                       : member->GetPoint2()[axis];
  if (const auto done = TakeChange(entry, entry.control == Angle ? PlanAngle : Place, value)) return *done;
  const bool keepAngle = kind == FramingKind::Beam && choices.drawnAngle && choices.drawnAngle->kept;
  if (entry.control != Angle && axis < 2 && !keepAngle) value = SnapTypedPlace(input, Place, value);
  const std::string name = DescribePart(input.GetStructure(), {kind, GetSelected(input, kind).front()});
  return ChangeFraming(input.editor, FramingGesture::Movement, name, [&](LayoutContent& content) -> Refusal {
    WMember& changed = *(kind == FramingKind::Beam ? content.structure.beams : content.structure.columns)
                            .GetAt(GetSelected(input, kind).front());
    if (entry.control == Angle) {
      Turn(changed, value);
      return {};
    }
    // Both ends of a column move together, so that it stays vertical: nothing would resist the thrust of a sloping one.
    if (kind == FramingKind::Column && axis < 2) {
      WPoint place = changed.GetPoint1();
      place[axis] = value;
      MoveColumn(changed, place);
      return {};
    }
    WPoint point = start != -1 ? changed.GetPoint1() : changed.GetPoint2();
    const WPoint other = start != -1 ? changed.GetPoint2() : changed.GetPoint1();
    PlaceEnd(point, other, axis, value, keepAngle);
    if (Distance(point, other) <= GetPlanTolerance()) return "Both ends are at the same point.";
    if (kind == FramingKind::Beam) {
      PlaceBeamEnd(changed, start != -1, point);
      return {};
    }
    return PlaceColumnTop(content.structure, changed, value);
  });
}

// --- the form for joist areas ---

const WDiaphragm* GetSingleArea(const LayoutInput& input, const FramingChoices& choices) {
  if (choices.draft) return nullptr;
  const std::vector<int>& selected = GetSelected(input, FramingKind::JoistArea);
  return selected.size() == 1 ? input.GetStructure().joistAreas[selected.front()] : nullptr;
}

// Names each edge by its direction from the centre of the area, such as NE. If two edges have the same direction, they
// get the names of the two neighbouring directions.
std::vector<std::string> NameEdges(const WDiaphragm& area) {
  static constexpr const char* Words[] = {"E", "NE", "N", "NW", "W", "SW", "S", "SE"};
  const auto centre = WPolygon(area.GetCorners()).GetCentroid();
  if (!centre) return {};
  std::vector<double> angles;
  std::vector<int> words;
  for (const WLine& edge : area.GetEdges()) {
    const WPoint away = edge.GetMidPoint() - *centre;
    const double degrees = std::atan2(away.y, away.x) * 180 / std::numbers::pi,
                 angle = degrees < 0 ? degrees + 360 : degrees;
    int word = static_cast<int>(std::lround(angle / 45)) % 8;
    if (const auto same = std::ranges::find(words, word); same != words.end()) {
      const double turn = std::remainder(angle - angles[same - words.begin()], 360);
      *same = (word + (turn > 0 ? 7 : 1)) % 8;
      word = (word + (turn > 0 ? 1 : 7)) % 8;
    }
    angles.push_back(angle);
    words.push_back(word);
  }
  std::vector<std::string> names;
  for (const int word : words) names.push_back(Words[word]);
  return names;
}

// Returns the value that `get` reads from each area if it is the same for all of them; nothing if the areas differ.
template <class Get>
auto FindCommon(const std::vector<const WDiaphragm*>& areas, Get get) -> std::optional<decltype(get(*areas.front()))> {
  if (areas.empty()) return {};
  const auto common = get(*areas.front());
  const bool isSame = std::ranges::all_of(areas, [&](const WDiaphragm* area) { return get(*area) == common; });
  return isSame ? std::optional(common) : std::nullopt;
}

void DescribeArea(const LayoutInput& input, const FramingChoices& choices, FieldStates& fields) {
  const WDiaphragm* area = GetSingleArea(input, choices);
  std::vector<const WDiaphragm*> shown;
  if (choices.draft)
    shown = {choices.draft->library.joistAreas[choices.draft->chosen]};
  else
    for (const int selected : GetSelected(input, FramingKind::JoistArea))
      shown.push_back(input.GetStructure().joistAreas[selected]);
  for (int corner = 0; corner < 4; ++corner)
    for (int axis = 0; axis < 3; ++axis) {
      const bool used = area && corner < area->cornerCount;
      const int control = Corners[corner][axis];
      fields.push_back(
          (used ? ShowQuantity(control, Place, area->GetVertex(corner)[axis]) : ShowText(control, "")).EnabledIf(used));
    }
  ChoiceList spacings, edges;
  const QuantityField apart{.kind = Quantity::ShortLength};
  const std::optional<float> spacing = FindCommon(shown, [](const WDiaphragm& one) { return one.spacing; });
  const auto list = [&](float offered) {
    spacings.Add(apart.Write(offered) + " " + apart.GetUnit(), spacing && AreEqual(offered, *spacing));
  };
  for (const float offered : GetStandardSpacings()) list(offered);
  if (spacing && spacings.selected < 0) list(*spacing);  // a file may hold a spacing that isn't standard
  fields.push_back(ShowChoices(Spacing, std::move(spacings)).EnabledIf(!shown.empty()));
  if (area) edges = {NameEdges(*area), std::max(area->referenceEdge, 0)};
  fields.push_back(ShowChoices(Edge, std::move(edges)).EnabledIf(area));
  fields.push_back(DescribeDrawnAngle(input, FramingKind::JoistArea, choices));
  const std::optional<bool> across =
      FindCommon(shown, [](const WDiaphragm& one) { return one.layout == WJoistLayout::Perpendicular; });
  // The form shows the direction of the joists in existing areas only. Joists of new areas
  // get the direction with the shortest span.
  const bool lies = !shown.empty() && !choices.draft;
  fields.push_back(ShowCheck(SpanMode, lies && across == false).EnabledIf(lies));
  fields.push_back(ShowCheck(AcrossEdge, lies && across == true).EnabledIf(lies));
}

// True if the corners don't lie in one plane. This happens for a while when a slope is typed corner by corner.
bool IsWarped(const WPointArray& corners) {
  if (corners.size() < 4) return false;
  const WPoint normal = WPolygon(WPointArray(corners.begin(), corners.begin() + 3)).GetNormal(false);
  return std::fabs(normal.Dot(corners[3] - corners[0])) > ToInternalLength(5, Metric, Scale::Millimetre);
}

Refusal MoveCorner(const LayoutInput& input, const FieldEntry& entry, int corner, int axis) {
  const WDiaphragm& moved = *input.GetStructure().joistAreas.GetAt(GetSelected(input, FramingKind::JoistArea).front());
  float value = moved.GetVertex(corner)[axis];
  if (const auto done = TakeChange(entry, Place, value)) return *done;
  if (axis < 2) value = SnapTypedPlace(input, Place, value);
  const int position = GetSelected(input, FramingKind::JoistArea).front();
  WPointArray corners = moved.GetCorners();
  const bool wasWarped = IsWarped(corners);
  corners.at(corner)[axis] = value;
  const std::string question = Format(
      "The corners of %s would no longer lie in one plane, and its joists would have different slopes. Do you want to "
      "move the corner?",
      moved.name);
  if (!wasWarped && IsWarped(corners) && AskUser({question, Severity::Question, Buttons::OkCancel}) != Answer::Ok)
    return "";
  const std::string name = DescribePart(input.GetStructure(), {FramingKind::JoistArea, position});
  return ChangeFraming(input.editor, FramingGesture::Movement, name, [&](LayoutContent& content) -> Refusal {
    return PlaceJoistArea(content.structure, position, corners);
  });
}

Refusal LayJoists(WDiaphragm& area, const FieldEntry& entry) {
  switch (entry.control) {
    case Spacing:
      // The last entry may be a spacing of this area that isn't standard. Choosing it changes nothing.
      if (entry.index >= std::ssize(GetStandardSpacings())) return "";
      area.spacing = GetStandardSpacings()[entry.index];
      return {};
    case Edge: area.referenceEdge = entry.index; return {};
    case SpanMode: area.layout = WJoistLayout::Parallel; return {};
    case AcrossEdge: area.layout = WJoistLayout::Perpendicular; return {};
    default: return ReportUnknownControl(entry.control);
  }
}

Refusal ApplyArea(const LayoutInput& input, FramingChoices& choices, const FieldEntry& entry) {
  if (entry.control == Angle)
    return choices.drawnAngle ? TakeQuantity(entry, PlanAngle, choices.drawnAngle->degrees) : Refusal();
  if (choices.draft) return LayJoists(*choices.draft->library.joistAreas.GetAt(choices.draft->chosen), entry);
  for (int corner = 0; corner < 4; ++corner)
    if (const int axis = FindControl(Corners[corner], entry.control); axis != -1)
      return GetSingleArea(input, choices) ? MoveCorner(input, entry, corner, axis) : Refusal();
  const auto lay = [&](LayoutContent& content, int position) {
    return LayJoists(*content.structure.joistAreas.GetAt(position), entry);
  };
  if (entry.control == Spacing) return ChangeMembers(input, FramingKind::JoistArea, choices, lay);
  return input.Change([&](LayoutContent& content) -> Refusal {
    for (const int position : GetSelected(input, FramingKind::JoistArea))
      if (Refusal refusal = lay(content, position)) return refusal;
    return {};
  });
}

// If an entry has left the joists without supports, asks whether to lay them in a direction with supports.
void OfferOtherSupports(const LayoutInput& input, int position) {
  const FramingPart part{FramingKind::JoistArea, position};
  if (GetSupportState(input.GetStructure(), part) == SupportState::Supported) return;
  WStructure tried = input.GetStructure();
  WDiaphragm& area = *tried.joistAreas.GetAt(position);
  const bool found = area.FindSupportedLayout([&](WDiaphragm&) {
    UpdateFraming(tried);
    return GetSupportState(tried, part) == SupportState::Supported;
  });
  const std::string question = Format(
      "The joists of %s no longer have supports. Do you want to change their direction, so that they are supported?",
      area.name);
  if (!found || AskUser({question, Severity::Question, Buttons::YesNo}) != Answer::Yes) return;
  input.Change([&](LayoutContent& content) -> Refusal {
    WDiaphragm& turned = *content.structure.joistAreas.GetAt(position);
    turned.referenceEdge = area.referenceEdge;
    turned.layout = area.layout;
    return {};
  });
}

}  // namespace

FieldStates DescribePlace(const LayoutInput& input, FramingKind kind, const FramingChoices& choices) {
  const bool isArea = kind == FramingKind::JoistArea;
  FieldStates fields{ShowText(isArea ? AreaCaption : Caption,
                              choices.draft ? EditingCaptions[static_cast<int>(kind)] : MakeCaption(input, kind)),
                     ShowText(Support, choices.draft ? "" : DescribeSupport(input, kind))};
  if (isArea) {
    const WDiaphragm* area = GetSingleArea(input, choices);
    fields.push_back(ShowText(Name, area ? area->name : "").EnabledIf(area));
    DescribeArea(input, choices, fields);
  } else {
    DescribeLine(input, kind, choices, fields);
  }
  return fields;
}

Refusal ApplyPlace(const LayoutInput& input, FramingKind kind, FramingChoices& choices, const FieldEntry& entry) {
  if (kind != FramingKind::JoistArea) return ApplyLine(input, kind, choices, entry);
  if (entry.control != Name) {
    const std::vector<int> selected = GetSelected(input, kind);
    const bool stood = !choices.draft && !selected.empty() &&
                       GetSupportState(input.GetStructure(), {kind, selected.front()}) == SupportState::Supported;
    const Refusal refusal = ApplyArea(input, choices, entry);
    if (!refusal && stood) OfferOtherSupports(input, selected.front());
    return refusal;
  }
  const std::string name = Trim(entry.text);
  const WDiaphragm* area = GetSingleArea(input, choices);
  if (!area || name == area->name) return {};
  if (name.empty()) return "Enter a name for the joist area.";
  if (input.GetStructure().joistAreas.NameExists(name)) return "Another joist area in the building has this name.";
  return input.Change([&](LayoutContent& content) -> Refusal {
    WDiaphragm& renamed = *content.structure.joistAreas.GetAt(GetSelected(input, kind).front());
    RenameWithLoads(renamed.name, renamed.loads, name);
    renamed.label = name;
    return {};
  });
}
