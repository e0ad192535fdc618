#include "layoutapp/editor/LevelFields.h"

#include <algorithm>

#include "building/structure/LevelGroups.h"
#include "building/structure/LevelSetup.h"
#include "common/edition/LayoutFeatures.h"
#include "layoutapp/document/LayoutView.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "platform/core/Text.h"

namespace {

// True if the user can choose the level of the plan. This includes roofs, since a new roof is added on the shown level.
// While a picture is placed, its level is fixed.
bool CanChooseLevel(const LayoutContent& content) {
  return HaveAllLevelsWalls(content) && content.action != LayoutAction::Blocks &&
         content.action != LayoutAction::Import;
}

// True for the level above the highest walls, on which only joist areas can be. Before
// there are blocks this is the first level.
bool IsRoof(const LayoutContent& content, int level) {
  return content.action == LayoutAction::JoistAreas && level > content.structure.GetLevelCount();
}

ChoiceList ListLevels(int from, int to, int chosen) {
  ChoiceList list;
  for (int level = from; level <= to; ++level) list.Add(std::to_string(level));
  list.selected = chosen - from;
  return list;
}

// Returns the highest level of each entry in the list from which the user chooses the level of the plan. In a
// program that defines levels for each block, an entry is a group of equal levels: of the selected block or,
// without a selection, of the highest block.
std::vector<int> GetPlanLevels(const LayoutEditor& editor) {
  const LayoutContent& content = editor.GetContent();
  const WBlockArray& blocks = content.structure.blocks;
  std::vector<int> last;
  if (GetLayoutFeatures().levelsPerBlock && !blocks.IsEmpty()) {
    const WBlock* block = blocks[editor.GetSelection().block];
    if (!block) block = *std::ranges::max_element(blocks, {}, &WBlock::GetTopStoreyIndex);
    last = GetLevelGroups(*block);
  }
  // The level in the plan may only have a picture, and no walls yet.
  const int highest = std::max(GetHighestShownLevel(content), content.level);
  for (int level = last.empty() ? 1 : last.back() + 1; level <= highest; ++level) last.push_back(level);
  return last;
}

ChoiceList ListPlanLevels(const LayoutEditor& editor) {
  ChoiceList list;
  int first = 1;
  for (const int last : GetPlanLevels(editor)) {
    const int level = editor.GetContent().level;
    if (level >= first && level <= last) list.selected = static_cast<int>(list.texts.size());
    const bool isGroup = last > first;
    list.Add(IsRoof(editor.GetContent(), first)
                 ? "Roof"
                 : std::to_string(first) + (isGroup ? " to " + std::to_string(last) : ""));
    first = last + 1;
  }
  return list;
}

// True if this tab shows only the chosen levels. The logs of a run always cover all levels.
bool ShowsChosenLevels(const LayoutView& view) {
  return view.tab == LayoutTab::Elevation || view.tab == LayoutTab::Results;
}

// Returns the levels that elevations and reports show. If the building no longer has the first level of a
// report, the report begins with the lowest one.
LayoutView::Levels GetShownLevels(const LayoutView& view, int count) {
  if (!ShowsChosenLevels(view)) return {1, count};
  const bool elevation = view.tab == LayoutTab::Elevation;
  const int chosen = elevation ? view.elevationLevels.last : view.lastLevel;
  const int last = chosen ? std::min(chosen, count) : count;
  const int first = elevation ? view.elevationLevels.first : view.firstLevel <= count ? view.firstLevel : 1;
  return {std::min(first, last), last};
}

}  // namespace

int GetHighestShownLevel(const LayoutContent& content) {
  const bool withRoof = GetLayoutFeatures().framing && content.action == LayoutAction::JoistAreas;
  return content.structure.GetLevelCount() + (withRoof ? 1 : 0);
}

std::string DescribeShownLevel(const LayoutContent& content) {
  const int levels = content.structure.GetLevelCount();
  if (content.level <= levels) return Format("Level %d of %d", content.level, levels);
  return IsRoof(content, content.level) ? "Roof" : Format("Level %d", content.level);
}

bool HaveAllLevelsWalls(const LayoutContent& content) {
  const LayoutProgress& progress = content.progress;
  const int count = content.structure.GetLevelCount();
  if (count < 2) return progress.wallsSetUp;
  // Some files don't store that all levels have walls.
  return progress.allLevelsSetUp || (progress.wallsSetUp && GetHighestLevelWithWalls(content.structure) >= count);
}

FieldStates DescribeLevels(const LayoutEditor& editor, const LayoutView& view) {
  const LayoutContent& content = editor.GetContent();
  const int count = content.structure.GetLevelCount();
  if (view.tab == LayoutTab::Plan)
    return {
        ShowChoices(LevelForm::First, ListPlanLevels(editor)).EnabledIf(CanChooseLevel(content)).WithCaption("Level"),
        ShowControl(LevelForm::Last).ShownIf(false)};
  const bool canChoose = count > 1 && ShowsChosenLevels(view);
  const auto [first, last] = GetShownLevels(view, count);
  return {ShowChoices(LevelForm::First, ListLevels(1, count, first)).EnabledIf(canChoose).WithCaption("Levels"),
          ShowChoices(LevelForm::Last, ListLevels(first, count, last)).EnabledIf(canChoose)};
}

Refusal ApplyLevels(LayoutEditor& editor, LayoutView& view, const FieldEntry& entry) {
  if (view.tab == LayoutTab::Plan) {
    const std::vector<int> levels = GetPlanLevels(editor);
    if (entry.index < 0 || entry.index >= std::ssize(levels)) return "";
    editor.SetLevel(entry.index == 0 ? 1 : levels[static_cast<size_t>(entry.index) - 1] + 1);
    return {};
  }
  if (!ShowsChosenLevels(view)) return {};
  const int count = editor.GetContent().structure.GetLevelCount();
  LayoutView::Levels shown = GetShownLevels(view, count);
  if (entry.control == LevelForm::First) {
    shown.first = entry.index + 1;
    shown.last = std::max(shown.last, shown.first);
  } else {
    shown.last = shown.first + entry.index;
  }
  if (view.tab == LayoutTab::Elevation) {
    view.elevationLevels = shown;
  } else {
    view.firstLevel = shown.first;
    view.lastLevel = shown.last < count ? shown.last : 0;  // 0: up to the highest, even if levels are added
  }
  return {};
}
