#pragma once
#include "layoutapp/editor/LayoutCommands.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "tests/ProgramTest.h"

class TolvaneTest : public ProgramTest<WLApp>, public testing::WithParamInterface<REGION> {
 protected:
  TolvaneTest() : ProgramTest(GetParam()) { Start(); }

  void Start(std::vector<std::string> arguments = {}) {
    Launch(std::move(arguments));
    app_->GetMainWnd()->MoveWindow(CRect(0, 0, 1440, 900));
    Window().Settle();
  }

  WLDocument& Doc() { return *app_->GetDocument(); }
  float Foot() const { return IsMetric() ? 305 : 12; }
  void DrawBlock(float x, float y, float length, float width, int levels = 2);
};
inline const auto BothCountries = testing::Values(REGION::USA, REGION::Canada);
