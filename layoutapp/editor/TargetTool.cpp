#include "layoutapp/editor/TargetTool.h"

#include <algorithm>
#include <cmath>

#include "building/structure/FramingEdits.h"
#include "common/edition/LayoutFeatures.h"
#include "common/units/QuantityText.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/editor/PlanPicking.h"
#include "platform/core/AskUser.h"

void TargetTool::Press(const PlanMouse& pointer) {
  if (pointer.shift) TellUser(ChooseWallsFirst);
}

std::pair<TargetTool::List, int> TargetTool::FindAt(const PlanMouse& pointer) const {
  const LayoutContent& content = editor_.GetContent();
  const WStructure& structure = content.structure;
  const float reach = pointer.tolerance + content.settings.buildingDefaults.wallThickness / 2;
  const auto find = [&](auto search) { return search(structure, content.level, pointer.position, reach); };
  for (const auto& [list, found] : {std::pair<List, int>(&LayoutSelection::columns, find(FindColumnAt)),
                                    {&LayoutSelection::beams, find(FindBeamAt)},
                                    {&LayoutSelection::walls, find(FindWallAt)}})
    if (found != -1) return {list, found};
  return {&LayoutSelection::joistAreas, FindJoistAreaAt(structure, content.level, pointer.position)};
}

void TargetTool::Finish(const PlanDrag& drag) {
  if (drag.to.shift) return;
  if (drag.HasMoved()) {
    if (const auto stretch = FindStretch(drag)) PlaceLoad(*stretch);
    return;
  }
  const auto& [list, found] = FindAt(drag.to);
  LayoutSelection selection = editor_.GetSelection();
  if (!drag.to.ctrl) {
    selection = {.loads = selection.loads, .memberLoads = selection.memberLoads};
    if (found != -1) selection.*list = {found};
  } else if (found != -1 && std::erase(selection.*list, found) == 0) {
    (selection.*list).push_back(found);
  }
  editor_.Select(std::move(selection));
}

// --- a load on a part of a beam or a wall ---

std::optional<TargetTool::Stretch> TargetTool::FindStretch(const PlanDrag& drag) const {
  if (!GetLayoutFeatures().framing || drag.from.ctrl) return {};
  const LayoutContent& content = editor_.GetContent();
  const WStructure& structure = content.structure;
  const float reach = drag.from.tolerance + content.settings.buildingDefaults.wallThickness / 2;
  const WPoint middle = (drag.from.position + drag.to.position) / 2;
  Stretch found;
  if (const int beam = FindBeamAt(structure, content.level, middle, reach); beam != -1)
    found = {{FramingKind::Beam, beam}, GetSegment(*structure.beams[beam])};
  else if (const int wall = FindWallAt(structure, content.level, middle, reach); wall != -1)
    found = {{FramingKind::Wall, wall}, GetSegment(structure.walls[wall]->GetBaseLine())};
  else
    return {};
  const PlanAxis axis(found.line);
  std::array<float, 2> places{};
  for (const auto& [place, pointer] : {std::pair(&places[0], &drag.from), {&places[1], &drag.to}}) {
    if (std::fabs(axis.Across(pointer->position)) > reach) return {};
    const double along = axis.Along(SnapToFraming(content, pointer->position, pointer->tolerance));
    *place = static_cast<float>(std::clamp(along, 0.0, axis.length));
  }
  std::tie(found.start, found.end) = std::minmax(places[0], places[1]);
  return found.end - found.start > GetPlanTolerance() ? std::optional(found) : std::nullopt;
}

PlanPreview TargetTool::GetPreview(const PlanDrag& drag) const {
  const auto stretch = FindStretch(drag);
  if (!stretch) return {};
  const double length = PlanAxis(stretch->line).length;
  const auto at = [&](float place) { return Interpolate(stretch->line.from, stretch->line.to, place / length); };
  return {.outlines = {{at(stretch->start), at(stretch->end)}},
          .text = FormatLength(stretch->end - stretch->start, {.label = true}),
          .textAt = at((stretch->start + stretch->end) / 2)};
}

void TargetTool::PlaceLoad(const Stretch& stretch) {
  const std::vector<LoadOnPart> picked = editor_.GetSelection().memberLoads;
  const auto refusal = editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    WStructure& structure = content.structure;
    const bool moves = picked.size() == 1 && picked.front().on == stretch.on;
    WLoad* load = moves ? GetLoadsOn(structure, stretch.on)[picked.front().position] : nullptr;
    if (!load) load = &AddUsualLoad(structure, stretch.on, WMemberLoadType::Dead);
    PlaceAlong(*load, GetLoadedLength(structure, stretch.on), stretch.start, stretch.end);
    LayoutSelection selection;
    (stretch.on.kind == FramingKind::Beam ? selection.beams : selection.walls) = {stretch.on.position};
    const int position = moves ? picked.front().position : GetLoadsOn(structure, stretch.on).GetSize() - 1;
    selection.memberLoads = {{stretch.on, position}};
    editor_.Select(std::move(selection));
    return {};
  });
  remark_ = refusal.value_or("");
}

void TargetTool::SelectAll() {
  LayoutSelection selection = SelectLevel(editor_.GetContent());
  selection.loads = editor_.GetSelection().loads;
  editor_.Select(std::move(selection));
}
