#include <gtest/gtest.h>

#include <filesystem>

#include "platform/ui/Dialog.h"
#include "platform/ui/Form.h"
#include "platform/ui/driver/Driver.h"
#include "tests/Folders.h"

namespace {

// A program's forms, without its code.
class PlainDialog : public CDialog {
 public:
  PlainDialog(const CResources& resources, int form) : CDialog(form), resources_(resources) {}

 protected:
  const CResources& GetResources() const override { return resources_; }

 private:
  const CResources& resources_;
};

// Forms of all programs, at the usual and at the doubled font size: whoever adds one sees here what does not fit.
TEST(EveryForm, ShowsItsTextsWhole) {
  for (const double scale : {1.0, 2.0}) {
    Driver::SetFontScale(scale);
    for (const auto& entry : std::filesystem::directory_iterator(SourcePath("resources"))) {
      CResources resources;
      resources.LoadFolder(SourcePath("resources/common"));  // of which programs include parts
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
