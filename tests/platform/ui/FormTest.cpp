#include <gtest/gtest.h>

#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/ui/Controls.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/Form.h"
#include "platform/ui/driver/Driver.h"
#include "tests/Folders.h"

namespace {

void LoadTestForms() {
  static const bool loaded = [] {
    CResources::Program().LoadText(ReadTextFile(SourcePath("tests/platform/ui/beam.form")), "beam.form");
    return true;
  }();
  (void)loaded;
}

class BeamDialog : public CDialog {
 public:
  BeamDialog() : CDialog(900) {}
  std::string name = "B1", species = "Hem-Fir";
  int type = 1, plies = 2, slope = 0, fire = 2;
  float length = 4.5F;
  bool builtUp = true;

 protected:
  void DoDataExchange(CDataExchange& exchange) override {
    exchange.Text(911, name, 15);
    exchange.Index(912, type);
    exchange.ShownText(913, species);
    exchange.Number(914, plies, {1, 6});
    exchange.Check(916, builtUp);
    exchange.Number(921, length, {0.1, 30});
    exchange.Radio(926, slope);
    exchange.Radio(952, fire);
  }
  bool OnInitDialog() override {
    auto& loads = Control<CListCtrl>(931);
    loads.AddRow({"Dead", "Full uniform", "2.4 kN/m"});
    loads.AddRow({"Snow", "Partial uniform", "6.0 kN/m"});
    return CDialog::OnInitDialog();
  }
};

class FormTest : public testing::TestWithParam<double> {
 protected:
  void SetUp() override {
    LoadTestForms();
    Driver::SetFontScale(GetParam());
  }
  void TearDown() override { Driver::SetFontScale(1); }
};

TEST_P(FormTest, LaysOutFortyControlsWithoutClipping) {
  BeamDialog dialog;
  dialog.Create();
  dialog.ShowWindow();
  Driver user(dialog);
  for (const char* page : {"General", "Design", "Notes"}) {
    user.Choose(901, page);
    user.Grab(BuildPath("form-") + page + (GetParam() > 1 ? "-large" : "") + ".png");
    EXPECT_EQ(user.FindClipped(), std::vector<std::string>()) << page;
  }
  // The Tab key has to follow the order of reading: the first group from top to bottom,
  // then the second group, and then the list.
  user.Choose(901, "General");
  const std::vector<int> order{901, 911, 912, 913, 914, 916, 917, 921, 924, 925, 926, 927, 931, 932, 1, 2};
  EXPECT_EQ(user.GetTabOrder(), order);
}

TEST(FormCaptions, AFieldOfATableIsNamedByItsRowAndColumn) {
  LoadTestForms();
  BeamDialog dialog;
  dialog.Create();
  EXPECT_EQ(dialog.Control<CEdit>(964).GetCaption(), "To: Depth");
  EXPECT_EQ(dialog.Control<CEdit>(921).GetCaption(), "Length");
}

INSTANTIATE_TEST_SUITE_P(FontSizes, FormTest, testing::Values(1.0, 2.0));

}  // namespace
