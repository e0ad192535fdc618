#include "layoutapp/editor/NextStep.h"

#include <algorithm>
#include <iterator>

#include "building/lateral/GeneratedLoads.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/document/LayoutView.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/editor/LevelFields.h"
#include "platform/core/StringTable.h"

namespace {

// Texts for no, one and several selected walls.
using BySelection = int[3];
constexpr BySelection WallSteps = {20417, 20418, 20419};

enum Step : int {
  LineOfNone = 20447,
  LineOfSelected = 20448,
  SelectedWalls = 20449,
  Results = 20327,
  Logs = 20330,
  NoLoads = 20443,
  WallsReady = 20421,  // all levels have walls; openings and roofs are next
  CopyLevel = 20422,
  BlocksFixed = 20423,
  LevelsFixed = 62196,
  Deleted = 62181,
};

struct ActionStep {
  LayoutAction action;
  int text;
};
constexpr ActionStep Steps[] = {
    {LayoutAction::Import, 20410},   {LayoutAction::Blocks, 20411}, {LayoutAction::JoistAreas, 20413},
    {LayoutAction::Openings, 20414}, {LayoutAction::Roofs, 20869},  {LayoutAction::Generation, 20870},
    {LayoutAction::Loads, 20415},    {LayoutAction::Beams, 20982},  {LayoutAction::Columns, 20995},
};

int FindStep(const LayoutEditor& editor, const LayoutView& view) {
  const LayoutContent& content = editor.GetContent();
  const size_t selected = std::min<size_t>(editor.GetSelection().walls.size(), 2);
  const bool showsBuilding = view.tab == LayoutTab::Plan || view.tab == LayoutTab::Results;
  if (view.tab == LayoutTab::Plan && editor.HasJustDeleted()) return Deleted;
  if (showsBuilding && !NameLoadsOfOlderRules(content.structure).empty()) return LayoutText::LoadsOfOlderRules;
  if (view.tab == LayoutTab::Elevation) {
    if (view.pickedWalls && selected == 0) return LayoutText::NoPickedWalls;
    return view.pickedWalls ? SelectedWalls : selected > 0 ? LineOfSelected : LineOfNone;
  }
  if (view.tab == LayoutTab::Results) return Results;
  if (view.tab != LayoutTab::Plan) return Logs;
  const bool lacksWalls = content.progress.wallsSetUp && !HaveAllLevelsWalls(content);
  if (content.action == LayoutAction::Walls && selected == 0 && content.progress.wallsSetUp)
    return lacksWalls ? CopyLevel : WallsReady;
  if (content.action == LayoutAction::Walls) return WallSteps[selected];
  if (content.action == LayoutAction::Blocks && content.progress.wallsSetUp)
    return lacksWalls ? CopyLevel : content.progress.allLevelsSetUp ? LevelsFixed : BlocksFixed;
  if (content.action == LayoutAction::Loads && content.structure.loads.IsEmpty()) return NoLoads;
  const auto* step = std::ranges::find(Steps, content.action, &ActionStep::action);
  return step == std::end(Steps) ? Logs : step->text;
}

}  // namespace

std::string GetNextStep(const LayoutEditor& editor, const LayoutView& view) {
  return LoadText(FindStep(editor, view));
}
