#include "layoutapp/choices/openings/OpeningInput.h"

#include <algorithm>
#include <iterator>

#include "building/structure/Restraints.h"
#include "building/walls/WallFraming.h"
#include "building/walls/WallPieces.h"
#include "common/text/UnknownControl.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/choices/HideFields.h"
#include "layoutapp/choices/TypedPlace.h"
#include "layoutapp/choices/walls/EndRestraints.h"
#include "layoutapp/choices/walls/TiedownDetails.h"
#include "layoutapp/editor/OpeningEdits.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

// The check box that leaves an opening out when the program finds how open the building is.
constexpr int NotCounted = 21352;

enum OpeningText : int {
  NoWallSelected = 21191,
  NoOpenings,
  NewOpening,
  NotInInterior,
  NotInExterior,
  NoHeight,
  AboveWall,
  NoWidth,
  PastEnd,
  HeightRange,
  WidthRange,
  BottomRange,
  StartRange,
  HeadStays = 62127,
  LowerFirst = 62193,
  StartEarlier = 62194
};

// Returns the number of the text that says why the wall can't have openings; 0 if it can.
int GetReasonForNone(const LayoutInput& input, const WShearWall* wall) {
  if (!wall) return NoWallSelected;
  if (wall->IsProprietary()) return NoOpenings;
  if (wall->IsInterior()) return input.features.interiorOpenings ? 0 : NotInInterior;
  return input.features.exteriorOpenings ? 0 : NotInExterior;
}

const WShearWall* GetWall(const LayoutInput& input) {
  const WShearWall* wall = input.GetStructure().walls[input.editor.GetSelection().GetReferenceWall()];
  return GetReasonForNone(input, wall) ? nullptr : wall;
}

// Returns the distance from the start of the wall to the start of the opening.
float GetStart(const WShearWall& wall, const WOpening& opening) {
  return static_cast<float>(GetOpeningRange(wall, opening).start);
}
float GetEnd(const WShearWall& wall, const WOpening& opening) {
  return static_cast<float>(GetOpeningRange(wall, opening).end);
}

// The dimensions that the form shows of an existing or a new opening.
struct OpeningShape {
  float start = 0, width = 0, bottom = 0, height = 0;
};
OpeningShape GetShape(const LayoutInput& input, const WShearWall& wall, const OpeningChoices& choices) {
  if (const WOpening* opening = GetSelectedOpening(input.editor))
    return {GetStart(wall, *opening), opening->GetBaseDirection().GetPlanLength(), opening->GetBottomOffset(wall),
            opening->GetHeight(WHeightOf::Lower)};
  const OpeningHeights heights = GetNewOpeningHeights(wall, input.GetContent().settings.buildingDefaults);
  return {choices.start, choices.width, heights.bottom, heights.height};
}

// Returns the range in which the opening has to lie. An existing opening has the range between its neighbours. A new
// opening has the whole wall: whether it meets other openings is checked when it is added.
std::array<float, 2> GetRoom(const LayoutInput& input, const WShearWall& wall) {
  const int opening = GetSelectedOpening(input.editor) ? input.editor.GetSelection().opening : -1;
  const bool isFirst = opening <= 0, isLast = opening == -1 || opening + 1 == std::ssize(wall.openings);
  return {isFirst ? 0 : GetEnd(wall, wall.openings[opening - 1]),
          isLast ? GetWallLength(wall) : GetStart(wall, wall.openings[opening + 1])};
}

std::string DescribeWall(const WShearWall& wall) {
  const QuantityField length{.kind = Quantity::Length, .style = {.label = true}};
  const WLineOrientation orientation = wall.GetOrientation();
  const std::string place = orientation == WLineOrientation::Skew
                                ? ""
                                : Format("%s= %s, ", orientation == WLineOrientation::ConstantY ? "Y" : "X",
                                         length.Write(wall.GetPlaneCoordinate()));
  return Format("WALL: %s, %sLen.= %s, Ht.= %s", wall.GetBaseName(), place, length.Write(GetWallLength(wall)),
                length.Write(wall.GetHeight(WHeightOf::Lower)));
}

constexpr EndRestraint Kinds[] = {EndRestraint::Holddown, EndRestraint::Tiedown};

// Returns the greatest number of end studs that is offered at a side of the opening: as many as the wall segment there
// has room for, or as many as there are already.
int GetMostStuds(const WShearWall& wall, int opening, size_t side) {
  const std::vector<WallPiece> pieces = GetPieces(wall);
  return std::max(GetMostEndStuds(pieces.at(static_cast<size_t>(opening) + side).length),
                  wall.openings[opening].sides[side].endStuds);
}

void DescribeSides(const LayoutInput& input, const OpeningChoices& choices, const WShearWall* wall,
                   FieldStates& fields) {
  const WOpening* opening = wall ? GetSelectedOpening(input.editor) : nullptr;
  const bool follow = wall && wall->openingsFollowHolddowns, free = opening && !AreEndsFixed(*wall);
  fields.push_back(ShowCheck(OpeningForm::AsWallEnds, follow).EnabledIf(free));
  const bool alike = KeepsOpeningsAlike(input.editor, input.editor.GetSelection().GetReferenceWall());
  fields.push_back(ShowCheck(OpeningForm::Alike, follow || alike).EnabledIf(free && !follow));
  const auto added = !wall                              ? std::array<WOpeningSide, 2>()
                     : alike && !wall->openings.empty() ? wall->openings.front().sides
                                                        : wall->GetNewOpeningSides([](int) { return false; });
  for (const size_t side : {0u, 1u}) {
    // A new opening has the same hold-downs as the ends of the wall, or as the other openings if these are all alike.
    const WOpeningSide own = opening ? opening->sides[side] : wall ? added[side] : WOpeningSide();
    ChoiceList studs, kinds, products;
    if (wall) {
      const int most = opening ? GetMostStuds(*wall, input.editor.GetSelection().opening, side) : own.endStuds;
      for (int i = 1; i <= most; ++i) studs.Add(Format("%d", i), own.endStuds == i);
      for (const EndRestraint kind : Kinds)
        kinds.Add(kind == EndRestraint::Holddown ? "Hold-down" : "Tie-down", own.restraint == kind);
      for (const RestraintEntry& entry : ListRestraints(input.GetStructure(), choices.products, own.restraint))
        products.Add(entry.name, IsChosen(entry, own));
    }
    fields.push_back(ShowChoices(OpeningForm::EndStuds[side], std::move(studs)).EnabledIf(free));
    fields.push_back(ShowChoices(OpeningForm::RestraintKind[side], std::move(kinds))
                         .EnabledIf(free && !follow)
                         .ShownIf(input.features.tiedowns));
    fields.push_back(ShowChoices(OpeningForm::Holddown[side], std::move(products)).EnabledIf(free && !follow));
    const bool hasRod = opening && FindTiedown(input.GetStructure(), own, wall->level).has_value();
    fields.push_back(ShowControl(OpeningForm::RodDetails[side]).EnabledIf(hasRod).ShownIf(input.features.tiedowns));
    fields.push_back(ShowCheck(OpeningForm::ThroughFloor[side], own.attachmentCode == 2)
                         .EnabledIf(free && !follow && own.restraint == EndRestraint::Holddown));
  }
}

}  // namespace

FieldStates DescribeOpenings(const LayoutInput& input, const OpeningChoices& choices) {
  const WShearWall* wall = GetWall(input);
  const WOpening* opening = wall ? GetSelectedOpening(input.editor) : nullptr;
  const WShearWall* picked = input.GetStructure().walls[input.editor.GetSelection().GetReferenceWall()];
  ChoiceList openings;
  if (wall) openings.Add(LoadText(NewOpening), !opening);
  for (int i = 0; wall && i < std::ssize(wall->openings); ++i)
    openings.Add(Format("%d", i + 1), opening == &wall->openings[i]);
  FieldStates fields{
      ShowText(OpeningForm::Wall, wall ? DescribeWall(*wall) : LoadText(GetReasonForNone(input, picked))),
      ShowChoices(OpeningForm::Opening, std::move(openings)).EnabledIf(wall),
      ShowControl(OpeningForm::Add).EnabledIf(wall && !opening), ShowControl(OpeningForm::Delete).EnabledIf(opening),
      ShowCheck(NotCounted, opening && opening->excluded).EnabledIf(opening).ShownIf(IsUSA())};
  const OpeningShape shape = wall ? GetShape(input, *wall, choices) : OpeningShape();
  const auto show = [&](int control, float value) {
    const QuantityField length{.kind = Quantity::Length};
    fields.push_back(ShowQuantity(control, length, value).EnabledIf(wall));
    if (!wall) fields.back().text = "";
  };
  show(OpeningForm::Start, shape.start);
  show(OpeningForm::Width, shape.width);
  show(OpeningForm::Bottom, shape.bottom);
  show(OpeningForm::Height, shape.height);
  DescribeSides(input, choices, wall, fields);
  if (!input.features.holddowns) HideFields(fields, OpeningForm::OfHolddowns);
  return fields;
}

// --- taking what the user enters in the form ---

namespace {

// Changes the selected opening in one step, which the user can undo.
Refusal ChangeOpening(const LayoutInput& input, const std::function<void(WShearWall&, WOpening&)>& change) {
  return input.Change([&](LayoutContent& content) -> Refusal {
    const LayoutSelection& selection = input.editor.GetSelection();
    WShearWall& wall = *content.structure.walls.GetAt(selection.GetReferenceWall());
    change(wall, wall.openings[selection.opening]);
    return {};
  });
}

struct Dimension {
  int control;
  WOpeningDimension which;
  float OpeningShape::*value;
};
constexpr Dimension Dimensions[] = {{OpeningForm::Start, WOpeningDimension::StartOffset, &OpeningShape::start},
                                    {OpeningForm::Width, WOpeningDimension::Width, &OpeningShape::width},
                                    {OpeningForm::Bottom, WOpeningDimension::BottomOffset, &OpeningShape::bottom},
                                    {OpeningForm::Height, WOpeningDimension::Height, &OpeningShape::height}};

// Returns the least height that an opening keeps when its bottom is raised.
float GetLeastHeight() {
  return IsMetricBasis() ? 25.f : 1.f;
}

std::string WriteLength(float value) {
  return QuantityField{.kind = Quantity::Length, .style = {.label = true}}.Write(value);
}

// Returns why the opening can't have this width, height or place; empty if it can.
Refusal CheckDimension(WOpeningDimension which, bool isNew, float value, float least, float most) {
  const auto isAbove = [&](float bound) { return value > bound + DefaultTolerance; };
  const bool isSize = which == WOpeningDimension::Width || which == WOpeningDimension::Height;
  if (!isAbove(most) && (isSize ? isAbove(0) : value >= least - DefaultTolerance)) return {};
  const auto range = [&](int text) { return Format(LoadText(text), WriteLength(least), WriteLength(most)); };
  switch (which) {
    case WOpeningDimension::Height: return !isNew ? range(HeightRange) : LoadText(isAbove(0) ? AboveWall : NoHeight);
    case WOpeningDimension::Width: return !isNew ? range(WidthRange) : LoadText(isAbove(0) ? PastEnd : NoWidth);
    case WOpeningDimension::BottomOffset: return range(BottomRange);
    case WOpeningDimension::StartOffset: return range(StartRange);
  }
  return {};
}

// Remembers a width or height for which there was no room. Returns a text that is added to the refusal: where the
// opening would have to begin so that there is room.
std::string KeepRefusedSize(const LayoutInput& input, OpeningChoices& choices, int control, float value, float begin,
                            float least, float end) {
  const float latest = end - value;
  if (latest < least - DefaultTolerance || value <= DefaultTolerance) return {};
  const LayoutSelection& selection = input.editor.GetSelection();
  choices.refused = {control, selection.GetReferenceWall(), selection.opening, value};
  return "\n\n" + FormatNumbered(LoadText(control == OpeningForm::Height ? LowerFirst : StartEarlier),
                                 WriteLength(begin), WriteLength(latest), WriteLength(value));
}

// Returns the width or height that was refused before, if there is room for it now.
std::optional<float> TakeRefusedSize(const LayoutInput& input, OpeningChoices& choices, int control, float begin,
                                     float end) {
  const LayoutSelection& selection = input.editor.GetSelection();
  const OpeningChoices::RefusedSize refused = choices.refused;
  if (refused.control != control || refused.wall != selection.GetReferenceWall() ||
      refused.opening != selection.opening || begin + refused.value > end + DefaultTolerance)
    return {};
  choices.refused = {};
  return refused.value;
}

Refusal ApplyDimension(const LayoutInput& input, OpeningChoices& choices, const Dimension& dimension,
                       const FieldEntry& entry) {
  if (Trim(entry.text).empty()) return {};  // the form shows the old value again
  const WShearWall& wall = *GetWall(input);
  const OpeningShape shape = GetShape(input, wall, choices);
  const auto [low, high] = GetRoom(input, wall);
  const float top = wall.GetHeight(WHeightOf::Lower);
  using enum WOpeningDimension;
  const bool isNew = !GetSelectedOpening(input.editor),
             isAlong = dimension.which == StartOffset || dimension.which == Width;
  const QuantityField field{.kind = Quantity::Length};
  float value = shape.*dimension.value, least = 0, most = 0;
  if (Refusal refusal = TakeTyped(entry, field, value)) return refusal;
  switch (dimension.which) {
    case StartOffset: least = low, most = std::max(low, high - shape.width); break;
    case Width: most = high - shape.start; break;
    case Height: most = top - shape.bottom; break;
    // An opening's bottom can rise in two ways: the whole opening moves up, or the opening gets lower and its head
    // stays. The limit is the greater height that can be reached.
    case BottomOffset:
      most = std::max({0.f, shape.bottom + shape.height - GetLeastHeight(), top - shape.height});
      break;
  }
  const Refusal reason = CheckDimension(dimension.which, isNew, value, least, most);
  // A new opening that doesn't fit at the typed place is moved to the nearest place where it does.
  const bool moves = reason && isNew && dimension.which == StartOffset;
  if (moves)
    value = std::clamp(value, least, most);
  else if (reason && dimension.which == Height)
    return *reason + KeepRefusedSize(input, choices, dimension.control, value, shape.bottom, 0, top);
  else if (reason && dimension.which == Width)
    return *reason + KeepRefusedSize(input, choices, dimension.control, value, shape.start, low, high);
  else if (reason)
    return reason;
  if (!isNew && isAlong) {  // rounded to the grid, the typed value may equal the old one
    const SnappedPlace snapped = FindSnappedPlace(input, field, value);
    if (AreEqual(snapped.value, shape.*dimension.value))
      return snapped.notice.empty() ? Refusal() : Refusal(snapped.notice);
  } else if (!isNew && AreEqual(value, shape.*dimension.value)) {
    return {};
  }
  const auto change = [&](LayoutContent& content) -> Refusal {
    if (moves) input.editor.Tell(*reason);
    if (isAlong) value = std::min(SnapTypedPlace(input, field, value), most);
    const std::optional<float> size =
        dimension.which == BottomOffset  ? TakeRefusedSize(input, choices, OpeningForm::Height, value, top)
        : dimension.which == StartOffset ? TakeRefusedSize(input, choices, OpeningForm::Width, value, high)
                                         : std::nullopt;
    const float refused = size.value_or(0);
    if (isNew && isAlong) {
      (dimension.which == StartOffset ? choices.start : choices.width) = value;
      if (size) choices.width = refused;
      choices.typed = true;
      return {};
    }
    const LayoutSelection& selection = input.editor.GetSelection();
    WShearWall& changed = *content.structure.walls.GetAt(selection.GetReferenceWall());
    const WShearWall before = changed;
    // If there is no room above the opening, only its bottom rises and its head stays. So a door becomes a window.
    const bool keepsHead = dimension.which == BottomOffset && value + shape.height > top + DefaultTolerance;
    const float height = dimension.which == Height ? value
                         : keepsHead               ? shape.bottom + shape.height - value
                         : size && !isAlong        ? refused
                                                   : shape.height;
    const auto set = [&](WOpeningDimension which, float to) {
      return isNew || changed.ChangeOpening(selection.opening, which, to);
    };
    if ((keepsHead && !set(Height, height)) || !set(dimension.which, value) ||
        (size && !set(isAlong ? Width : Height, refused)))
      return NoRoomForOpening;
    if (Refusal weak = CheckOpenings(content, before, changed)) return weak;
    if (!isNew && keepsHead) input.editor.Tell(Format(LoadText(HeadStays), WriteLength(height)));
    // New openings will have the same heights.
    if (dimension.which == BottomOffset) content.settings.buildingDefaults.sillHeight = value;
    if (dimension.which == Height || keepsHead || (size && !isAlong))
      content.settings.buildingDefaults.openingHeight = height;
    return {};
  };
  // A new opening isn't in the building yet, so there is nothing to undo.
  return isNew ? input.editor.ChangeBeside(LayoutHint::SelectionChanged, change) : input.Change(change);
}

Refusal Add(LayoutInput& input, OpeningChoices& choices) {
  const WShearWall& wall = *GetWall(input);
  const int index = input.editor.GetSelection().GetReferenceWall();
  const WPoint direction = wall.GetBaseDirection().InPlan().GetUnitVector();
  const WPoint from = wall.GetLowEnd().InPlan() + direction * choices.start;
  const Refusal refusal = CutOpening(input.editor, index, from, from + direction * choices.width);
  choices.typed &= refusal.has_value();
  return refusal;
}

// Deletes the selected opening, and selects the next one.
void Delete(LayoutInput& input) {
  LayoutSelection selection = input.editor.GetSelection();
  DeleteSelectedOpening(input.editor);
  const WShearWall& wall = *input.GetStructure().walls.GetAt(selection.GetReferenceWall());
  selection.opening = std::min(selection.opening, static_cast<int>(std::ssize(wall.openings)) - 1);
  input.editor.Select(selection);
}

// Gives the other end of the adjoining wall segment the same kind of hold-down: both
// ends of a segment have to be of one kind.
void MatchKindBeside(WShearWall& wall, int opening, size_t side) {
  const WOpeningSide& changed = wall.openings[opening].sides[side];
  const int beside = side == 0 ? opening - 1 : opening + 1;
  const bool atEnd = beside < 0 || beside >= std::ssize(wall.openings);
  WOpeningSide& other = atEnd ? wall.ends[side] : wall.openings[beside].sides[1 - side];
  if (other.restraint == changed.restraint) return;
  other.restraint = changed.restraint;
  other.holddown = changed.holddown;
  other.attachmentCode = changed.attachmentCode;
  other.tiedownComponents = changed.tiedownComponents;
}

void MakeAlike(WShearWall& wall, int opening) {
  wall.CopyOpeningSides(opening);
  for (int i = 0; i < std::ssize(wall.openings); ++i)
    for (const size_t side : {0u, 1u}) MatchKindBeside(wall, i, side);
}

// Takes an entry for a side of the opening. Entries for the start side also change the
// end side, except for the kind of hold-down.
Refusal ApplySide(const LayoutInput& input, const OpeningChoices& choices, const FieldEntry& entry) {
  const WOpening& now = *GetSelectedOpening(input.editor);
  const int selected = input.editor.GetSelection().opening;
  const bool alike = KeepsOpeningsAlike(input.editor, input.editor.GetSelection().GetReferenceWall());
  const int level = input.GetStructure().walls.GetAt(input.editor.GetSelection().GetReferenceWall())->level;
  for (const size_t side : {0u, 1u}) {
    const auto change = [&](const std::function<void(WOpeningSide&, WStructure&)>& set, size_t last = 1) {
      return input.Change([&](LayoutContent& content) -> Refusal {
        WShearWall& wall = *content.structure.walls.GetAt(input.editor.GetSelection().GetReferenceWall());
        for (size_t i = side; i <= last; ++i) {
          set(wall.openings[selected].sides[i], content.structure);
          MatchKindBeside(wall, selected, i);
        }
        if (alike) MakeAlike(wall, selected);
        return {};
      });
    };
    if (entry.control == OpeningForm::ThroughFloor[side])
      return change([&](WOpeningSide& each, WStructure&) { each.attachmentCode = entry.checked ? 2 : 1; });
    const bool isList = entry.control == OpeningForm::EndStuds[side] ||
                        entry.control == OpeningForm::RestraintKind[side] ||
                        entry.control == OpeningForm::Holddown[side];
    if (isList && entry.index < 0) return {};
    if (entry.control == OpeningForm::EndStuds[side])
      return change([&](WOpeningSide& each, WStructure&) { each.endStuds = entry.index + 1; });
    if (entry.control == OpeningForm::RestraintKind[side])
      return change(
          [&](WOpeningSide& each, WStructure& structure) {
            SetRestraintKind(structure, level, each, Kinds[std::min(entry.index, 1)]);
          },
          side);
    if (entry.control == OpeningForm::Holddown[side]) {
      const EndRestraint kind = now.sides[side].restraint;
      const RestraintEntry chosen =
          ListRestraints(input.GetStructure(), choices.products, kind).at(static_cast<size_t>(entry.index));
      return change([&](WOpeningSide& each, WStructure& structure) {
        SetRestraint(structure, level, each, kind, TakeRestraint(structure, chosen));
      });
    }
  }
  return ReportUnknownControl(entry.control);
}

}  // namespace

bool IsOpeningUntaken(const LayoutInput& input, const OpeningChoices& choices) {
  return choices.typed && GetWall(input) && !GetSelectedOpening(input.editor);
}

Refusal ApplyOpenings(LayoutInput& input, OpeningChoices& choices, const FieldEntry& entry) {
  if (!GetWall(input)) return {};
  if (entry.control != OpeningForm::Bottom && entry.control != OpeningForm::Start) choices.refused = {};
  if (entry.control == OpeningForm::Opening) {
    LayoutSelection selection = input.editor.GetSelection();
    selection.opening = entry.index - 1;
    input.editor.Select(selection);
    return {};
  }
  const auto dimension = std::ranges::find(Dimensions, entry.control, &Dimension::control);
  if (dimension != std::end(Dimensions)) return ApplyDimension(input, choices, *dimension, entry);
  if (!GetSelectedOpening(input.editor)) return entry.control == OpeningForm::Add ? Add(input, choices) : Refusal();
  switch (entry.control) {
    case OpeningForm::Delete: Delete(input); return {};
    case NotCounted:
      return ChangeOpening(input, [&](WShearWall&, WOpening& opening) { opening.excluded = entry.checked; });
    case OpeningForm::AsWallEnds:
      return ChangeOpening(input, [&](WShearWall& wall, WOpening&) { wall.SetOpeningsFollowHolddowns(entry.checked); });
    case OpeningForm::Alike:
      input.editor.wallOfLikeOpenings = entry.checked ? input.editor.GetSelection().GetReferenceWall() : -1;
      if (!entry.checked) return {};
      return ChangeOpening(input,
                           [&](WShearWall& wall, WOpening&) { MakeAlike(wall, input.editor.GetSelection().opening); });
    default: return ApplySide(input, choices, entry);
  }
}
