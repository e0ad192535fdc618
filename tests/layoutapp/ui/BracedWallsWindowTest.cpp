// Tests the windows of the program for braced walls.
#include "building/bracing/BracedBands.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "tests/layoutapp/ui/TolvaneTest.h"

namespace {

class BracedWallsWindow : public TolvaneTest {
 protected:
  Driver Form() {
    for (CView* view : Doc().GetViews())
      if (dynamic_cast<CFormView*>(view)) return Window().In(*view);
    throw SuiteError("No form stands beside the plan");
  }
  const SetRevert<ProgramId> program_{RunningProgram, ProgramId::Strutwell};
};
INSTANTIATE_TEST_SUITE_P(Countries, BracedWallsWindow, testing::Values(REGION::Canada));

TEST_P(BracedWallsWindow, AHouseOnABasementIsDrawn) {
  // Each program has its own built-in standard walls.
  app_->GetWorkspace().standardWalls = StandardWalls::MakeBuiltIn(2019);
  DrawBlock(0, 0, 40, 24, 2);
  Form().Click(BlockForm::Basement);
  EXPECT_NE(Doc().GetContent().structure.bracingOption, 0);
  Look("braced-structure");
  EXPECT_EQ(Window().FindClipped(), std::vector<std::string>());
  Window().Press("Ctrl+2").Press("Ctrl+3").Press("Ctrl+U");
  Look("braced-basement");
  Window().Run([&] { Doc().GetEditor().SetLevel(2); });
  // The standard walls that the program offers have to brace a building.
  for (const WallBracingRating& wall :
       CheckBracedBands(Doc().GetContent().structure, Doc().GetContent().settings).walls)
    EXPECT_TRUE(wall.counts) << wall.text;
  Look("braced-walls");
  EXPECT_EQ(Window().FindClipped(), std::vector<std::string>());
}

}  // namespace
