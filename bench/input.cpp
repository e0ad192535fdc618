// Measures how long the beam form and the load input take for an edit, from the
// keystroke until the window is repainted.
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>

#include "memberapp/choices/InputControls.h"
#include "memberapp/choices/loads/LoadControls.h"
#include "memberapp/ui/app/MembrixCommands.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "memberapp/ui/app/WSMemberFrame.h"
#include "platform/core/AskUser.h"
#include "platform/ui/driver/Driver.h"

namespace {

// Uses the arrow keys to go down a list and up again.
void Measure(const char* what, Driver& form, int control, int lines) {
  form.GetWindow().Control<CWnd>(control).SetFocus();
  form.Settle();
  std::vector<double> times;
  for (int step = 0; step < 10 * lines; ++step) {
    const auto start = std::chrono::steady_clock::now();
    form.Press(step / lines % 2 ? "Up" : "Down");
    times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
  }
  std::ranges::sort(times);
  printf("%-12s median %5.1f ms, slowest %5.1f ms\n", what, times[times.size() / 2], times.back());
}

}  // namespace

int main() {
  setenv("QT_QPA_PLATFORM", "offscreen", 0);
  WSApp app(SuiteBuild{REGION::USA});
  app.startOptions.interactive = false;
  if (!app.Start({})) return 1;
  app.GetMainWnd()->MoveWindow(CRect(0, 0, 1366, 768));
  app.NewDocumentOfKind(DocumentKind::Beam);
  const ScriptedUser user;  // answers the messages of the form about other member types
  Driver form(app.GetCurrentMemberDocument()->GetFrame()->GetInputPane());
  form.Type(SpanForm::Length, "12\n10\n4\n");
  Measure("type", form, MemberForm::Type, 5);
  Measure("cantilevers", form, SpanForm::Cantilevers, 3);
  form.Choose(ProductForm::Species, "D.Fir-L").Choose(ProductForm::Grade, "No.2");
  Measure("depth", form, ProductForm::DepthFrom, 4);
  Measure("material", form, ProductForm::Material, 5);

  app.GetSettings().preferences.UseModalLoadView = false;
  form.Choose(MembrixCommand::ShowLoads);
  Driver loads(app.GetCurrentMemberDocument()->GetFrame()->GetInputPane());
  loads.Choose(LoadForm::Distribution, "Point Load").Type(LoadForm::FirstValue, "500\t");
  for (int foot = 1; foot <= 20; ++foot) loads.Type(LoadForm::FirstLocation, std::to_string(foot) + "\n");
  Measure("load type", loads, LoadForm::Type, 5);
  Measure("20 loads", loads.Select(LoadForm::List, 0), LoadForm::List, 5);
}
