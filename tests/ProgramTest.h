#pragma once
// The base of the fixtures of all programs. It runs a whole program with its windows for one country, with the
// installed materials and its own data folders.
#include <gtest/gtest.h>

#include "common/edition/SuiteBuild.h"
#include "common/units/RegionScope.h"
#include "platform/core/AskUser.h"
#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/ui/driver/Driver.h"
#include "tests/Folders.h"
#include "tests/platform/core/TestFolder.h"

template <class App>
class ProgramTest : public testing::Test {
 protected:
  explicit ProgramTest(REGION region, OXRCustomer edition = OXRCustomer::Standard)
      : region_(region), edition_(edition) {
    setenv("SUITE_DATA", folder_.path.c_str(), 1);
  }
  ~ProgramTest() override {
    app_.reset();
    unsetenv("SUITE_DATA");
  }

  // Ends the running program without asking, and starts it again.
  void Launch(std::vector<std::string> arguments) {
    app_.reset();
    app_ = std::make_unique<App>(SuiteBuild{region_, edition_});
    app_->startOptions.interactive = false;
    if (!app_->Start(std::move(arguments))) throw SuiteError("The program did not start");
  }

  Driver Window() { return Driver(*app_->GetMainWnd()); }
  std::string PathOf(const std::string& file) const { return JoinPath(folder_.path, file); }
  void Look(const std::string& name) { Window().Settle().Grab(BuildPath() + name + ".png"); }

  ScriptedUser user_;  // a ScriptedUser that a test creates answers instead of this one
  const TestFolder folder_;
  const REGION region_;
  const OXRCustomer edition_;
  const RegionScope scope_{region_};
  std::unique_ptr<App> app_;
};
