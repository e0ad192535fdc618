// Measures an edit of a building with 400 walls until its plan is repainted, and the time to open its file.
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "building/structure/NewWalls.h"
#include "building/structure/StoreyEdits.h"
#include "building/structure/WallMoves.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/plan/WLPlanView.h"
#include "platform/ui/Frame.h"
#include "platform/ui/driver/Driver.h"

namespace {

constexpr int Levels = 5, Rooms = 19;  // 76 interior and 4 exterior walls on each level
constexpr float Room = 120;

// Builds four rows of rooms along two corridors.
Refusal Build(LayoutContent& content) {
  WStructure& structure = content.structure;
  const float length = (Rooms + 1) * Room, depth = 4 * Room;
  if (!structure.blocks.AddNewBlock({0, 0}, {length, depth}, structure.storeys, 0, {})) return "No block.";
  SetLevelCount(structure, 0, Levels, GetStoreyDefaults(content.settings.buildingDefaults, content.settings.holddowns));
  const WallModels models;
  SetUpLevel(structure, 1, models);
  for (int i = 1; i <= Rooms; ++i)
    for (int row = 0; row < 4; ++row) {
      const float x = static_cast<float>(i) * Room, y = static_cast<float>(row) * Room;
      const NewWallPlace place{.from = {x, y}, .to = {x, y + Room}};
      DrawWall(structure, 1, place, models.interior);
    }
  CopyLevelUp(structure, 1, Levels, models);
  content.progress.wallsSetUp = content.progress.allLevelsSetUp = true;
  return {};
}

double GetMilliseconds(std::chrono::steady_clock::time_point start) {
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

void Print(const char* what, std::vector<double> times) {
  std::ranges::sort(times);
  printf("%s: median %.1f ms, slowest %.1f ms\n", what, times[times.size() / 2], times.back());
}

// Measures File - Open until the plan is painted. Each time a new building is opened in between.
void MeasureOpening(WLApp& app) {
  const std::string path = (std::filesystem::temp_directory_path() / "bench_building_plan.qswu").string();
  if (!app.GetDocument()->OnSaveDocument(path)) return;
  std::vector<double> times;
  for (int i = 0; i < 15; ++i) {
    app.GetDocument()->SetModifiedFlag(false);
    app.OnFileNew();
    Driver(*WLPlanView::Find(*app.GetDocument())).Settle();
    const auto start = std::chrono::steady_clock::now();
    if (!app.OpenDocumentFile(path)) return;
    Driver(*WLPlanView::Find(*app.GetDocument())).Settle();
    times.push_back(GetMilliseconds(start));
  }
  Print("open", times);
  printf("%d walls read\n", app.GetDocument()->GetEditor().GetStructure().walls.GetSize());
  std::filesystem::remove(path);
}

}  // namespace

int main(int count, char** arguments) {
  setenv("QT_QPA_PLATFORM", "offscreen", 0);
  WLApp app(SuiteBuild{REGION::USA});
  app.startOptions.interactive = false;
  if (!app.Start({})) return 1;
  app.GetMainWnd()->MoveWindow(CRect(0, 0, 1600, 1000));
  if (!app.GetDocument()) app.OnFileNew();
  WLDocument& document = *app.GetDocument();
  LayoutEditor& editor = document.GetEditor();
  editor.Change(LayoutHint::Everything, Build);
  editor.SetAction(LayoutAction::Walls);
  printf("%d walls\n", editor.GetStructure().walls.GetSize());

  WLPlanView& plan = *WLPlanView::Find(document);
  Driver mouse(plan);
  mouse.Run([&] { plan.GetParentFrame()->ActivateFrame(); });
  mouse.Press("Ctrl+0").Settle();  // shows the whole level
  std::vector<double> times;
  for (int step = 0; step < 40; ++step) {
    const auto start = std::chrono::steady_clock::now();
    mouse.Run([&] {
      editor.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) {
        const WShearWall& wall = *content.structure.walls[4];
        const float to = wall.GetPlaneCoordinate() + (step % 2 ? -12.0f : 12.0f);
        return MoveAcross(content.structure, 4, to, GetWallMoveRules(content.settings.design));
      });
    });
    mouse.Settle();
    times.push_back(GetMilliseconds(start));
  }
  Print("edit and repaint", times);
  if (count > 1) mouse.Grab(arguments[1]);
  MeasureOpening(app);
}
