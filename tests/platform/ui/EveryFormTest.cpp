#include <gtest/gtest.h>

#include <filesystem>

#include "platform/ui/Dialog.h"
#include "platform/ui/Form.h"
#include "platform/ui/driver/Driver.h"
#include "tests/Folders.h"

namespace {

// Shows a form of any program without the program's code.
class PlainDialog : public CDialog {
 public:
  PlainDialog(const CResources& resources, int form) : CDialog(form), resources_(resources) {}

 protected:
  const CResources& GetResources() const override { return resources_; }

 private:
  const CResources& resources_;
};

// Tests the forms of all programs with the normal and with the double font size. If a text
// in a new form is cut off, this test fails.
TEST(EveryForm, ShowsItsTextsWhole) {
  for (const double scale : {1.0, 2.0}) {
    Driver::SetFontScale(scale);
    for (const auto& entry : std::filesystem::directory_iterator(SourcePath("resources"))) {
      CResources resources;
      resources.LoadFolder(SourcePath("resources/common"));  // forms of programs may include parts of common forms
      resources.LoadFolder(entry.path());
      for (const auto& [number, form] : resources.GetForms()) {
        PlainDialog dialog(resources, number);
        dialog.Create();
        dialog.ShowWindow();
        EXPECT_EQ(Driver(dialog).FindClipped(), std::vector<std::string>())
            << entry.path().filename() << ", form " << number << ", font size x " << scale;
      }
    }
  }
  Driver::SetFontScale(1);
}

}  // namespace
