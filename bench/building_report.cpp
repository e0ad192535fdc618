// Measures the design report of a building: making the document, and showing its pages on the screen.
#include <chrono>
#include <cstdio>
#include <cstdlib>

#include "building/structure/NewWalls.h"
#include "building/structure/StoreyEdits.h"
#include "common/ui/ReportView.h"
#include "layoutapp/report/BuildingReport.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "platform/core/AskUser.h"
#include "platform/ui/Frame.h"
#include "platform/ui/driver/Driver.h"

namespace {

constexpr float Room = 120;

// Builds four rows of rooms along two corridors. Each level has 4 walls more than rooms.
Refusal Build(LayoutContent& content, const WallModels& models, int levels, int rooms) {
  WStructure& structure = content.structure;
  const float length = static_cast<float>(rooms + 1) * Room, depth = 4 * Room;
  if (!structure.blocks.AddNewBlock({0, 0}, {length, depth}, structure.storeys, 0, {})) return "No block.";
  SetLevelCount(structure, 0, levels, GetStoreyDefaults(content.settings.buildingDefaults, content.settings.holddowns));
  SetUpLevel(structure, 1, models);
  for (int i = 1; i <= rooms; ++i)
    for (int row = 0; row < 4; ++row) {
      const float x = static_cast<float>(i) * Room, y = static_cast<float>(row) * Room;
      DrawWall(structure, 1, {.from = {x, y}, .to = {x, y + Room}}, models.interior);
    }
  CopyLevelUp(structure, 1, levels, models);
  content.progress.wallsSetUp = content.progress.allLevelsSetUp = true;
  content.generationPreferences.levels = {1, levels};
  return {};
}

template <class Work>
double Time(Work work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

void Measure(WLApp& app, int levels, int rooms) {
  // The answers to two questions. No: gypsum board doesn't count in the seismic design. Yes: loads are also
  // generated beyond the limits of the method.
  const ScriptedUser user{Answer::No, Answer::Yes};
  app.GetDocument()->SetModifiedFlag(false);
  app.OnFileNew();
  WLDocument& document = *app.GetDocument();
  LayoutEditor& editor = document.GetEditor();
  editor.Change(LayoutHint::Everything,
                [&](LayoutContent& content) { return Build(content, editor.getWallModels(), levels, rooms); });
  Driver window(*app.GetMainWnd());
  const double generation = Time([&] { window.Run([&] { document.GenerateLoads(); }); });
  const double design = Time([&] { window.Run([&] { document.Design(); }).Settle(); });
  ReportDocument report;
  const ReportChoice choice{.settings = document.GetSettings()};
  const double text = Time(
      [&] { report = BuildBuildingReport(BuildingReportInput(document.GetContent(), editor.GetResults(), choice)); });
  auto* view = dynamic_cast<ReportView*>(app.GetMainFrame().MDIGetActive()->GetActiveView());
  if (!view) return void(printf("%d levels, %d walls: not designed\n", levels, editor.GetStructure().walls.GetSize()));
  const double shown = Time(
      [&] { window.Run([&] { document.UpdateAllViews(nullptr, static_cast<int>(LayoutHint::Designed)); }).Settle(); });
  for (const UserQuestion& told : user.asked) printf("  %s\n", told.text.c_str());
  printf(
      "%d levels, %d walls: generation %.0f ms, design with report %.0f ms; report text %.0f ms, shown anew %.0f ms, "
      "%d pages\n",
      levels, editor.GetStructure().walls.GetSize(), generation, design, text, shown, view->GetPageCount());
}

}  // namespace

int main() {
  setenv("QT_QPA_PLATFORM", "offscreen", 0);
  WLApp app(SuiteBuild{REGION::USA});
  app.startOptions.interactive = false;
  if (!app.Start({})) return 1;
  app.GetMainWnd()->MoveWindow(CRect(0, 0, 1600, 1000));
  if (!app.GetDocument()) app.OnFileNew();
  Measure(app, 2, 2);
  Measure(app, 10, 9);
}
