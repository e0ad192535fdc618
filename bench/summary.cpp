// Measures the time from Ctrl+R in the form of a typical beam until its summary page is painted.
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>

#include "common/units/UnitConversion.h"
#include "memberapp/choices/InputControls.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "memberapp/ui/app/WSMemberFrame.h"
#include "platform/ui/driver/Driver.h"

namespace {

void AddLineLoad(WMember& member, WMemberLoadType type, float plf) {
  WLoad& load = *member.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  load.SetMemberLoadType(type);
  load.SetDistribution(WDistribution::Line);
  load.SetFullLength(true);
  load.SetMagnitudes(ToInternalForcePerLength(plf, Imperial, Scale::Pound, Scale::Foot));
}

}  // namespace

int main() {
  setenv("QT_QPA_PLATFORM", "offscreen", 0);
  WSApp app(SuiteBuild{REGION::USA});
  app.startOptions.interactive = false;
  if (!app.Start({})) return 1;
  app.GetSettings().preferences.SaveMode = SaveBeforeRun::Never;
  app.GetMainWnd()->MoveWindow(CRect(0, 0, 1366, 768));
  app.NewDocumentOfKind(DocumentKind::Beam);
  WSMemberDoc& document = *app.GetCurrentMemberDocument();
  Driver window(*app.GetMainWnd()), form(document.GetFrame()->GetInputPane());
  form.Type(SpanForm::Length, "12\n").Choose(ProductForm::Species, "D.Fir-L").Choose(ProductForm::Grade, "No.2");
  form.Type(ProductForm::WidthFrom, "4\t").Type(ProductForm::WidthTo, "4\t");
  form.Type(ProductForm::DepthFrom, "12\t").Type(ProductForm::DepthTo, "12\t");
  AddLineLoad(document.GetMember(), WMemberLoadType::Dead, 60);
  AddLineLoad(document.GetMember(), WMemberLoadType::Live, 200);

  std::vector<double> times;
  for (int run = 0; run < 21; ++run) {
    window.Run([&] { document.CloseResultFrames(); }).Settle();
    const auto start = std::chrono::steady_clock::now();
    window.Press("Ctrl+R").Settle();
    times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    if (!document.IsEnhancedCheckShown() || !document.FindResultFrame(ResultFile::CheckReport)) return 1;
  }
  const double first = times.front();
  std::ranges::sort(times);
  printf("Ctrl+R to the painted summary: first %.0f ms, median %.0f ms\n", first, times[times.size() / 2]);
}
