#pragma once
#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <map>

#include "common/units/RegionScope.h"
#include "matedit/CTabwrightApp.h"
#include "matedit/CTabwrightView.h"
#include "platform/core/AskUser.h"
#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/core/Profile.h"
#include "platform/core/Text.h"
#include "platform/ui/FileDialog.h"
#include "platform/ui/driver/Driver.h"
#include "tests/platform/core/TestFolder.h"

// Starts Tabwright for one country with its installed databases and separate data folders. Tests
// find the lists in `Form()` by their numbers: the list of materials is 109, that of species 108,
// that of grades 104, and that of sections 105.
class TabwrightTest : public testing::Test {
 protected:
  explicit TabwrightTest(REGION region = REGION::USA) : region_(region) {
    // The data folders that the first start for each country has filled. Later tests get a copy of them.
    static std::map<REGION, TestFolder> filled;
    const bool first = !filled.contains(region);
    setenv("SUITE_DATA", (first ? filled[region] : folder_).path.c_str(), 1);
    if (first) Start();
    app_.reset();
    std::filesystem::copy(filled[region].path, folder_.path, std::filesystem::copy_options::recursive);
    setenv("SUITE_DATA", folder_.path.c_str(), 1);
    Start();
  }
  ~TabwrightTest() override {
    app_.reset();
    unsetenv("SUITE_DATA");
  }

  void Start(std::vector<std::string> arguments = {}) {
    app_.reset();
    app_ = std::make_unique<CTabwrightApp>(SuiteBuild{region_});
    if (!app_->Start(std::move(arguments))) throw SuiteError("Tabwright did not start");
  }
  CTabwrightView& View() { return static_cast<CTabwrightView&>(*app_->GetMainWnd()->GetActiveView()); }
  CTabwrightDoc& Doc() { return View().GetDoc(); }
  Driver Window() { return Driver(*app_->GetMainWnd()); }
  Driver Form() { return Window().In(View().GetForm()); }
  CListCtrl& List(DBDialog::List list) { return View().GetForm().GetList(list); }
  std::vector<std::string> Rows(DBDialog::List list) {
    std::vector<std::string> rows;
    for (int row = 0; row < List(list).GetCount(); ++row) rows.push_back(List(list).GetText(row));
    return rows;
  }
  int Find(DBDialog::List list, const std::string& text) { return List(list).FindStringExact(text); }
  std::string DataPath(const std::string& file) { return JoinPath(app_->GetLists().GetFolder(), file); }

  // Opens an installed database as a copy that can be changed.
  void OpenCopy(const std::string& material, const std::string& file) {
    Form().Select(109, Find(DBDialog::Materials, material));
    ScriptedFiles files{DataPath(file)};
    Window().Choose(32780);
    // Removes the message that says for which members the copy can be used.
    std::erase_if(user_.asked, [](const UserQuestion& told) { return told.text.starts_with("The copy "); });
  }

  ScriptedUser user_;
  const TestFolder folder_;
  const REGION region_;
  const RegionScope scope_{region_};
  std::unique_ptr<CTabwrightApp> app_;
};

class TabwrightCanadaTest : public TabwrightTest {
 protected:
  TabwrightCanadaTest() : TabwrightTest(REGION::Canada) {}
};
