#pragma once
// The whole of Tolvane for one country, on its installed materials, with data folders of its own.
#include <gtest/gtest.h>

#include "common/units/RegionScope.h"
#include "layoutapp/editor/LayoutCommands.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "platform/core/AskUser.h"
#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/ui/driver/Driver.h"
#include "tests/Folders.h"
#include "tests/platform/core/TestFolder.h"

class TolvaneTest : public testing::TestWithParam<REGION> {
 protected:
  TolvaneTest() {
    setenv("SUITE_DATA", folder_.path.c_str(), 1);
    Start();
  }
  ~TolvaneTest() override {
    app_.reset();
    unsetenv("SUITE_DATA");
  }

  // Ends the running program without a question, and starts it again.
  void Start(std::vector<std::string> arguments = {}) {
    app_.reset();
    app_ = std::make_unique<WLApp>(SuiteBuild{GetParam(), OXRCustomer::Standard});
    app_->startOptions.interactive = false;
    if (!app_->Start(std::move(arguments))) throw SuiteError("Tolvane did not start");
    app_->GetMainWnd()->MoveWindow(CRect(0, 0, 1440, 900));
    Window().Settle();
  }

  WLDocument& Doc() { return *app_->GetDocument(); }
  Driver Window() { return Driver(*app_->GetMainWnd()); }
  std::string PathOf(const std::string& file) const { return JoinPath(folder_.path, file); }
  void Look(const std::string& name) { Window().Settle().Grab(BuildPath() + name + ".png"); }
  float Foot() const { return IsMetric() ? 305 : 12; }
  void DrawBlock(float x, float y, float length, float width, int levels = 2);

  ScriptedUser user_;  // a further one in a test answers in its place
  const TestFolder folder_;
  const RegionScope scope_{GetParam()};
  std::unique_ptr<WLApp> app_;
};
inline const auto BothCountries = testing::Values(REGION::USA, REGION::Canada);
