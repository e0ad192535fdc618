// Measures how long a plan with 1,000 members takes to repaint after a mouse movement, in each mode.
#include <chrono>
#include <cstdio>
#include <cstdlib>

#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/edit/Gridlines.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/concept/WSConceptDoc.h"
#include "memberapp/ui/concept/WSConceptView.h"
#include "platform/ui/Frame.h"
#include "platform/ui/driver/Driver.h"

namespace {

constexpr int Lines = 19;  // 361 columns, 342 beams, 324 joist areas
constexpr float Bay = 144;

void Build(ConceptPlan& plan) {
  const auto group = [&](Usage kind) {
    return plan.groups.Find([&](const DesignGroupRecord& each) { return each.kind == kind; });
  };
  for (const GridAxis axis : BothGridAxes)
    for (int i = 0; i < Lines; ++i) (void)AddGridline(plan, axis, static_cast<float>(i) * Bay, 1);
  const auto at = [](int x, int y) { return GRIDPOINT{x, Lines + y}; };
  for (int x = 0; x < Lines; ++x)
    for (int y = 0; y < Lines; ++y) {
      (void)CreateColumn(plan, at(x, y), group(Usage::Column), 0);
      if (y > 0) (void)CreateBeam(plan, at(x, y - 1), at(x, y), group(Usage::Beam), 0);
      if (x == 0 || y == 0) continue;
      const GRIDPOINT corners[] = {at(x - 1, y - 1), at(x, y - 1), at(x, y), at(x - 1, y)};
      (void)PlaceJoistArea(plan, corners, group(Usage::RoofJoist), 0);
    }
  const GRIDPOINT all[] = {at(0, 0), at(Lines - 1, 0), at(Lines - 1, Lines - 1), at(0, Lines - 1)};
  for (const auto type : {WMemberLoadType::Dead, WMemberLoadType::Snow}) (void)AddAreaLoad(plan, {type, 0.2f}, all, 0);
}

}  // namespace

int main(int count, char** arguments) {
  setenv("QT_QPA_PLATFORM", "offscreen", 0);
  WSApp app(SuiteBuild{REGION::USA});
  app.startOptions.interactive = false;
  if (!app.Start({})) return 1;
  app.GetMainWnd()->MoveWindow(CRect(0, 0, 1600, 1000));
  auto& document = static_cast<WSConceptDoc&>(*app.NewDocumentOfKind(DocumentKind::Concept));
  ConceptContent& content = document.GetContent();
  Build(content.plan);
  content.view.options.WorkAreaX = content.view.options.WorkAreaY = (Lines - 1) * Bay;
  document.PlanChanged();
  printf("%d members\n",
         content.plan.verticals.GetCount() + content.plan.beams.GetCount() + content.plan.joistAreas.GetCount());

  Driver mouse(*document.GetPlanView());
  for (const auto& [name, mode] : {std::pair{"grid", PlanEditMode::Grid},
                                   {"columns", PlanEditMode::Column},
                                   {"beams", PlanEditMode::Beam},
                                   {"joists", PlanEditMode::Joist},
                                   {"loads", PlanEditMode::Load}}) {
    mouse.Run([&, mode = mode] { document.SetEditMode(mode); });
    std::vector<double> times;
    for (int step = 0; step < 40; ++step) {
      const auto start = std::chrono::steady_clock::now();
      mouse.MoveTo({100 + 7 * step, 100 + 5 * step});
      times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    std::ranges::sort(times);
    printf("%-8s median %5.1f ms, slowest %5.1f ms\n", name, times[times.size() / 2], times.back());
    if (count > 1) mouse.Grab(std::string(arguments[1]) + name + ".png");
  }
}
