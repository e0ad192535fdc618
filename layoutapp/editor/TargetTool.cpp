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
    if (const auto stretches = FindStretches(drag); !stretches.empty()) PlaceLoads(stretches);
    return;
  }
  const auto& [list, found] = FindAt(drag.to);
  LayoutSelection selection = editor_.GetSelection();
  if (!drag.to.ctrl) {
    selection = {.loads = selection.loads, .memberLoads = selection.memberLoads};
    if (found != -1) selection.*list = {found};
  } else if (found != -1) {
    if (std::erase(selection.*list, found) == 0) (selection.*list).push_back(found);
    selection.wallsOfLoad = false;
  }
  editor_.Select(std::move(selection));
}

// --- loads on a section of a beam or wall ---

namespace {

float GetReach(const LayoutContent& content, const PlanMouse& pointer) {
  return pointer.tolerance + content.settings.buildingDefaults.wallThickness / 2;
}

bool IsInLine(const PlanSegment& line, const PlanSegment& other) {
  const PlanAxis axis(line);
  return std::fabs(axis.Across(other.from)) <= GetPlanTolerance() &&
         std::fabs(axis.Across(other.to)) <= GetPlanTolerance();
}

}  // namespace

std::optional<TargetTool::Stretch> TargetTool::FindStretch(const PlanDrag& drag, const FramingPart& on,
                                                           const PlanSegment& line) const {
  const LayoutContent& content = editor_.GetContent();
  const PlanAxis axis(line);
  std::array<float, 2> places{};
  for (const auto& [place, pointer] : {std::pair(&places[0], &drag.from), {&places[1], &drag.to}}) {
    if (std::fabs(axis.Across(pointer->position)) > GetReach(content, drag.from)) return {};
    const double along = axis.Along(SnapToFraming(content, pointer->position, pointer->tolerance));
    *place = static_cast<float>(std::clamp(along, 0.0, axis.length));
  }
  const auto [start, end] = std::minmax(places[0], places[1]);
  return end - start > GetPlanTolerance() ? std::optional(Stretch{on, line, start, end}) : std::nullopt;
}

std::vector<TargetTool::Stretch> TargetTool::FindStretches(const PlanDrag& drag) const {
  if (!GetLayoutFeatures().framing || drag.from.ctrl) return {};
  const LayoutContent& content = editor_.GetContent();
  const WStructure& structure = content.structure;
  const float reach = GetReach(content, drag.from);
  const WPoint middle = (drag.from.position + drag.to.position) / 2;
  std::vector<Stretch> found;
  const auto add = [&](const FramingPart& on, const PlanSegment& line) {
    if (const auto stretch = FindStretch(drag, on, line)) found.push_back(*stretch);
  };
  if (const int beam = FindBeamAt(structure, content.level, middle, reach); beam != -1) {
    add({FramingKind::Beam, beam}, GetSegment(*structure.beams.GetAt(beam)));
  } else if (const int wall = FindWallAt(structure, content.level, middle, reach); wall != -1) {
    const PlanSegment line = GetSegment(structure.walls.GetAt(wall)->GetBaseLine());
    for (int each = 0; each < structure.walls.GetSize(); ++each) {
      const PlanSegment other = GetSegment(structure.walls.GetAt(each)->GetBaseLine());
      if (structure.walls.GetAt(each)->level == content.level && IsInLine(line, other))
        add({FramingKind::Wall, each}, other);
    }
  }
  return found;
}

PlanPreview TargetTool::GetPreview(const PlanDrag& drag) const {
  PlanPreview preview;
  float length = 0;
  for (const Stretch& stretch : FindStretches(drag)) {
    const double whole = PlanAxis(stretch.line).length;
    const auto at = [&](float place) { return Interpolate(stretch.line.from, stretch.line.to, place / whole); };
    preview.outlines.push_back({at(stretch.start), at(stretch.end)});
    length += stretch.end - stretch.start;
  }
  if (preview.outlines.empty()) return {};
  preview.text = FormatLength(length, {.label = true});
  preview.textAt = (drag.from.position + drag.to.position) / 2;
  return preview;
}

void TargetTool::PlaceLoads(std::vector<Stretch> stretches) {
  const std::vector<LoadOnPart> picked = editor_.GetSelection().memberLoads;
  const auto own = std::ranges::find_if(
      stretches, [&](const Stretch& stretch) { return picked.size() == 1 && picked.front().on == stretch.on; });
  const bool moves = own != stretches.end();  // true: moves the selected load along its part
  if (moves) stretches = {*own};
  const auto refusal = editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    WStructure& structure = content.structure;
    LayoutSelection selection;
    for (const Stretch& stretch : stretches) {
      WLoad* load = moves ? GetLoadsOn(structure, stretch.on)[picked.front().position] : nullptr;
      if (!load) load = &AddUsualLoad(structure, stretch.on, WMemberLoadType::Dead);
      PlaceAlong(*load, GetLoadedLength(structure, stretch.on), stretch.start, stretch.end);
      (stretch.on.kind == FramingKind::Beam ? selection.beams : selection.walls).push_back(stretch.on.position);
      const int position = moves ? picked.front().position : GetLoadsOn(structure, stretch.on).GetSize() - 1;
      selection.memberLoads.push_back({stretch.on, position});
    }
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
