#include "layoutapp/editor/LevelFields.h"

#include <algorithm>

#include "layoutapp/document/LayoutView.h"
#include "layoutapp/editor/LayoutEditor.h"

namespace {

bool CanChooseLevel(const LayoutContent& content) {
  return content.progress.allLevelsSetUp && content.action != LayoutAction::Blocks &&
         content.action != LayoutAction::Roofs;
}

ChoiceList ListLevels(int from, int to, int chosen) {
  ChoiceList list;
  for (int level = from; level <= to; ++level) list.Add(std::to_string(level));
  list.selected = chosen - from;
  return list;
}

}  // namespace

FieldStates DescribeLevels(const LayoutEditor& editor, const LayoutView& view) {
  const LayoutContent& content = editor.GetContent();
  const int count = content.structure.GetLevelCount();
  if (view.tab == LayoutTab::Plan)
    return {ShowChoices(LevelForm::First, ListLevels(1, count, content.level))
                .EnabledIf(CanChooseLevel(content))
                .WithCaption("Level"),
            ShowControl(LevelForm::Last).ShownIf(false)};
  const int last = view.lastLevel ? std::min(view.lastLevel, count) : count, first = std::min(view.firstLevel, last);
  return {ShowChoices(LevelForm::First, ListLevels(1, count, first)).EnabledIf(count > 1).WithCaption("Levels"),
          ShowChoices(LevelForm::Last, ListLevels(first, count, last)).EnabledIf(count > 1)};
}

Refusal ApplyLevels(LayoutEditor& editor, LayoutView& view, const FieldEntry& entry) {
  if (view.tab == LayoutTab::Plan) {
    editor.SetLevel(entry.index + 1);
  } else if (entry.control == LevelForm::First) {
    view.firstLevel = entry.index + 1;
    if (view.lastLevel) view.lastLevel = std::max(view.lastLevel, view.firstLevel);
  } else {
    view.lastLevel = view.firstLevel + entry.index;
  }
  return {};
}
