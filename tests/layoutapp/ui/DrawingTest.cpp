// Tests what plan and elevation show of a house with loads and designed walls.
#include <algorithm>

#include "common/edition/ProgramVersion.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/ui/plan/WLPlanView.h"
#include "platform/core/StringTable.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/Frame.h"
#include "platform/ui/Print.h"
#include "tests/PdfText.h"
#include "tests/layoutapp/ui/TolvaneTest.h"

namespace {

class DrawingWindow : public TolvaneTest {
 protected:
  WLPlanView& Plan() { return *WLPlanView::Find(Doc()); }
  CPoint At(float x, float y) { return Plan().GetWindow().ToPixel({x * Foot(), y * Foot()}); }
  void Open(float x, float y, float toX, float toY) { Window().In(Plan()).DragFromTo(At(x, y), At(toX, toY)); }

  // Draws a house of 40 x 24 ft on two levels, with a wing, a door and windows.
  void DrawHouse() {
    DrawBlock(0, 0, 40, 24);
    Window().Press("Ctrl+2").Press("Ctrl+3");
    Open(5, 0, 8, 0);
    Open(20, 0, 26, 0);
    Open(10, 24, 16, 24);
    Open(0, 10, 0, 14);
    Window().Press("Ctrl+2").Press("Ctrl+U").Press("Ctrl+4");
  }
  void Design() {
    ScriptedUser agrees{Answer::Yes, Answer::Yes, Answer::Yes};  // answers questions about the site
    Window().Press("Ctrl+6");
    Window().Run([&] { Doc().GenerateLoads(); });
    Window().Run([&] { Doc().Design(); });
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, DrawingWindow, BothCountries);

TEST_P(DrawingWindow, ShowsADesignedHouse) {
  const std::string country = IsMetric() ? "-canada" : "-usa";
  const auto print = [&](const std::string& name) {
    const std::string path = BuildPath(name + country + ".pdf");
    EXPECT_TRUE(SaveViewAsPdf(*app_->GetMainFrame().MDIGetActive()->GetActiveView(), path));
    return ReadPdfText(path);
  };
  // Prints the drawing on each size of paper. `last`: a text below the drawing or at the
  // end of a line, which must not be cut off.
  const auto printOnAllPaper = [&](const std::string& name, const std::string& last) {
    for (const PaperSize paper : {PaperSize::Letter, PaperSize::A4}) {
      SetPaperSize(paper);
      EXPECT_PRED_FORMAT2(testing::IsSubstring, last, print(name));
    }
  };
  DrawHouse();
  Design();
  ASSERT_TRUE(Doc().GetEditor().AreResultsCurrent());
  Window().Press("Ctrl+6");
  const std::vector<std::string> lines = Split(print("drawing-generation"), '\n');
  const auto isPressure = [](const std::string& line) { return line.starts_with("C&C"); };
  EXPECT_EQ(std::ranges::count_if(lines, isPressure), 4);  // one wind pressure for each face
  Window().Press("Ctrl+2").Press("Ctrl+0");
  Look("drawing-walls" + country);
  Window().InDialog([](Driver& notice) { notice.Click(IDOK); }).Press("Ctrl+7");
  Window().In(Plan()).ClickAt(At(13, 0));
  Look("drawing-loads" + country);
  const auto areForcesInDoubt = [&] {
    return print("drawing-loads").find("Run the design: the force on hold-downs") != std::string::npos;
  };
  EXPECT_FALSE(areForcesInDoubt());
  Window().Run(
      [&] { Doc().GetEditor().Change(LayoutHint::ModelChanged, [](LayoutContent&) -> Refusal { return {}; }); });
  EXPECT_TRUE(areForcesInDoubt());
  Window().Run([&] { Doc().GetEditor().Undo(); });
  Window().Press("F6");
  Look("drawing-elevation" + country);
  printOnAllPaper("drawing-elevation", "Factors and combinations");
  EXPECT_EQ(Window().FindClipped(), std::vector<std::string>());
  Window().Choose(LayoutCommand::ZoomIn).Choose(LayoutCommand::ZoomIn);
  Look("drawing-elevation-large" + country);
  Window().Press("Ctrl+0");
  Window().Run([&] { Doc().ChangeView([](LayoutView& view) { view.elevationLevels = {1, 2}; }); });
  Look("drawing-elevation-levels" + country);
  Window().Choose(LayoutCommand::TorsionLog);
  printOnAllPaper("torsion", "Version " + GetProgramVersion().versionText);
  const std::string log = Doc().GetLogText(LayoutTab::TorsionLog);
  DrawBlock(40, 0, 20, 20);
  EXPECT_EQ(Doc().GetLogText(LayoutTab::TorsionLog), LoadText(LayoutText::OutdatedReport) + "\n\n" + log);
}

}  // namespace
