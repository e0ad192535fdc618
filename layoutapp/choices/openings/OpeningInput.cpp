#include "layoutapp/choices/openings/OpeningInput.h"

#include <algorithm>
#include <iterator>

#include "common/units/QuantityText.h"
#include "layoutapp/editor/OpeningEdits.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

enum OpeningText : int { NoWallSelected = 21191, NoOpenings = 21192, NewOpening = 21193 };

const WShearWall* GetWall(const LayoutInput& input) {
  const WShearWall* wall = input.GetStructure().walls[input.editor.GetSelection().GetReferenceWall()];
  return wall && !wall->IsProprietary() ? wall : nullptr;
}

// What the form shows of an opening, or of a new one.
struct OpeningShape {
  float start = 0, width = 0, bottom = 0, height = 0;
};
OpeningShape GetShape(const LayoutInput& input, const WShearWall& wall, const OpeningChoices& choices) {
  if (const WOpening* opening = GetSelectedOpening(input.editor))
    return {opening->GetStartOffset(wall), opening->GetSpan(), opening->GetBottomOffset(wall),
            opening->GetHeight(WHeightOf::Lower)};
  const OpeningHeights heights = GetNewOpeningHeights(wall, input.GetContent().settings.buildingDefaults);
  return {choices.start, choices.width, heights.bottom, heights.height};
}

// How far it may reach: to the openings beside it. A new one is only told so when it is added.
std::array<float, 2> GetRoom(const LayoutInput& input, const WShearWall& wall) {
  const int opening = GetSelectedOpening(input.editor) ? input.editor.GetSelection().opening : -1;
  const bool isFirst = opening <= 0, isLast = opening == -1 || opening + 1 == std::ssize(wall.openings);
  return {isFirst ? 0 : wall.openings[opening - 1].GetEndOffset(wall),
          isLast ? wall.GetSpan() : wall.openings[opening + 1].GetStartOffset(wall)};
}

std::string DescribeWall(const WShearWall& wall) {
  const QuantityField length{.kind = Quantity::Length};
  const auto write = [&](float value) { return length.Write(value) + " " + length.GetUnit(); };
  return Format("%s, length %s, height %s", wall.name, write(wall.GetSpan()), write(wall.GetHeight(WHeightOf::Lower)));
}

// Nothing holds such walls down beside their openings.
bool AreEndsFixed(const WShearWall& wall) {
  return wall.type == WallType::Perforated || (wall.type == WallType::ForceTransfer && !wall.openings.empty());
}

constexpr int MostEndStuds = 12;

ChoiceList ListHolddowns(const WStructure& structure, int chosen) {
  ChoiceList list;
  list.Add("Default", chosen == DefaultRestraint);
  list.Add("None", chosen == NoRestraint);
  for (const WHolddown& each : structure.holddowns) list.Add(each.name, each.id == chosen);
  return list;
}
int GetHolddownAt(const WStructure& structure, int index) {
  if (index < 2) return index == 0 ? DefaultRestraint : NoRestraint;
  return structure.holddowns.at(index - 2).id;
}

void DescribeSides(const LayoutInput& input, const WShearWall* wall, FieldStates& fields) {
  const WOpening* opening = wall ? GetSelectedOpening(input.editor) : nullptr;
  const bool follow = wall && wall->openingsFollowHolddowns, free = opening && !AreEndsFixed(*wall);
  fields.push_back(ShowCheck(OpeningForm::AsWallEnds, follow).EnabledIf(free));
  for (int side : {0, 1}) {
    ChoiceList studs, holddowns;
    if (opening) {
      for (int i = 1; i <= MostEndStuds; ++i) studs.Add(Format("%d", i), opening->sides[side].endStuds == i);
      holddowns = ListHolddowns(input.GetStructure(), opening->sides[side].holddown);
    }
    fields.push_back(ShowChoices(OpeningForm::EndStuds[side], std::move(studs)).EnabledIf(free));
    fields.push_back(ShowChoices(OpeningForm::Holddown[side], std::move(holddowns)).EnabledIf(free && !follow));
  }
}

}  // namespace

FieldStates DescribeOpenings(const LayoutInput& input, const OpeningChoices& choices) {
  const WShearWall* wall = GetWall(input);
  const WOpening* opening = wall ? GetSelectedOpening(input.editor) : nullptr;
  const bool isPicked = input.editor.GetSelection().GetReferenceWall() != -1;
  ChoiceList openings;
  if (wall) openings.Add(LoadText(NewOpening), !opening);
  for (int i = 0; wall && i < std::ssize(wall->openings); ++i)
    openings.Add(Format("%d", i + 1), opening == &wall->openings[i]);
  FieldStates fields{
      ShowText(OpeningForm::Wall, wall ? DescribeWall(*wall) : LoadText(isPicked ? NoOpenings : NoWallSelected)),
      ShowChoices(OpeningForm::Opening, std::move(openings)).EnabledIf(wall),
      ShowControl(OpeningForm::Add).EnabledIf(wall && !opening), ShowControl(OpeningForm::Delete).EnabledIf(opening),
      ShowCheck(OpeningForm::NotCounted, opening && opening->excluded).EnabledIf(opening).ShownIf(IsUSA())};
  const OpeningShape shape = wall ? GetShape(input, *wall, choices) : OpeningShape();
  const auto show = [&](int control, float value) {
    const QuantityField length{.kind = Quantity::Length};
    fields.push_back((wall ? ShowQuantity(control, length, value) : ShowText(control, "")).EnabledIf(wall));
  };
  show(OpeningForm::Start, shape.start);
  show(OpeningForm::Width, shape.width);
  show(OpeningForm::Bottom, shape.bottom);
  show(OpeningForm::Height, shape.height);
  DescribeSides(input, wall, fields);
  return fields;
}

// --- entries ---

namespace {

// What is done to the selected opening.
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

Refusal ApplyDimension(const LayoutInput& input, OpeningChoices& choices, const Dimension& dimension,
                       const FieldEntry& entry) {
  const WShearWall& wall = *GetWall(input);
  const OpeningShape shape = GetShape(input, wall, choices);
  const auto [low, high] = GetRoom(input, wall);
  const float top = wall.GetHeight(WHeightOf::Lower);
  QuantityField field{.kind = Quantity::Length};
  using enum WOpeningDimension;
  switch (dimension.which) {
    case StartOffset: field.atLeast = low, field.atMost = std::max(low, high - shape.width); break;
    case Width: field.above = 0.f, field.atMost = high - shape.start; break;
    case BottomOffset: field.atLeast = 0.f, field.atMost = std::max(0.f, top - shape.height); break;
    case Height: field.above = 0.f, field.atMost = top - shape.bottom; break;
  }
  float value = shape.*dimension.value;
  if (Refusal refusal = TakeQuantity(entry, field, value)) return refusal;
  const bool isNew = !GetSelectedOpening(input.editor);
  if (isNew && dimension.which == StartOffset) choices.start = value;
  if (isNew && dimension.which == Width) choices.width = value;
  if (isNew && (dimension.which == StartOffset || dimension.which == Width)) return {};
  return input.Change([&](LayoutContent& content) -> Refusal {
    const LayoutSelection& selection = input.editor.GetSelection();
    WShearWall& changed = *content.structure.walls.GetAt(selection.GetReferenceWall());
    if (!isNew && !changed.ChangeOpening(selection.opening, dimension.which, value)) return "";
    // The next ones are alike.
    if (dimension.which == BottomOffset) content.settings.buildingDefaults.sillHeight = value;
    if (dimension.which == Height) content.settings.buildingDefaults.openingHeight = value;
    return {};
  });
}

Refusal Add(LayoutInput& input, const OpeningChoices& choices) {
  const WShearWall& wall = *GetWall(input);
  const WPoint direction = wall.GetBaseDirection().InPlan().GetUnitVector();
  const WPoint from = wall.GetLowEnd().InPlan() + direction * choices.start;
  return CutOpening(input.editor, input.editor.GetSelection().GetReferenceWall(), from,
                    from + direction * choices.width);
}

// The end side follows the start side.
Refusal ApplySide(const LayoutInput& input, const FieldEntry& entry) {
  for (int side : {0, 1}) {
    if (entry.control == OpeningForm::EndStuds[side])
      return ChangeOpening(input, [&](WShearWall&, WOpening& opening) {
        for (int i = side; i < 2; ++i) opening.sides[i].endStuds = entry.index + 1;
      });
    if (entry.control == OpeningForm::Holddown[side])
      return ChangeOpening(input, [&](WShearWall&, WOpening& opening) {
        for (int i = side; i < 2; ++i) opening.sides[i].holddown = GetHolddownAt(input.GetStructure(), entry.index);
      });
  }
  return {};
}

}  // namespace

Refusal ApplyOpenings(LayoutInput& input, OpeningChoices& choices, const FieldEntry& entry) {
  if (!GetWall(input)) return {};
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
    case OpeningForm::Delete: DeleteSelectedOpening(input.editor); return {};
    case OpeningForm::NotCounted:
      return ChangeOpening(input, [&](WShearWall&, WOpening& opening) { opening.excluded = entry.checked; });
    case OpeningForm::AsWallEnds:
      return ChangeOpening(input, [&](WShearWall& wall, WOpening&) { wall.SetOpeningsFollowHolddowns(entry.checked); });
    default: return ApplySide(input, entry);
  }
}
