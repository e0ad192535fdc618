#include "layoutapp/editor/TargetTool.h"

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
  if (drag.HasMoved() || drag.to.shift) return;
  const auto& [list, found] = FindAt(drag.to);
  LayoutSelection selection = editor_.GetSelection();
  if (!drag.to.ctrl) {
    selection = {.loads = selection.loads};
    if (found != -1) selection.*list = {found};
  } else if (found != -1 && std::erase(selection.*list, found) == 0) {
    (selection.*list).push_back(found);
  }
  editor_.Select(std::move(selection));
}

void TargetTool::SelectAll() {
  const LayoutContent& content = editor_.GetContent();
  LayoutSelection selection{.loads = editor_.GetSelection().loads};
  selection.walls =
      content.structure.walls.MatchIndices([&](const WShearWall& wall) { return wall.level == content.level; });
  editor_.Select(std::move(selection));
}
