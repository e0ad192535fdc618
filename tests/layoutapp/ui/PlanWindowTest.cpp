// Draws a house by mouse and keyboard, as a new user would.
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/pictures/PictureInput.h"
#include "layoutapp/choices/roofs/RoofInput.h"
#include "layoutapp/ui/plan/WLPlanView.h"
#include "platform/core/Folders.h"
#include "platform/ui/FileDialog.h"
#include "platform/ui/Frame.h"
#include "tests/layoutapp/ui/TolvaneTest.h"

namespace {

class PlanWindow : public TolvaneTest {
 protected:
  WLPlanView& Plan() { return *WLPlanView::Find(Doc()); }
  CPoint At(float x, float y) { return Plan().GetWindow().ToPixel({x * Foot(), y * Foot()}); }
  void Drag(const WPoint& from, const WPoint& to) {
    Window().In(Plan()).DragFromTo(At(from.x, from.y), At(to.x, to.y));
  }
  // Returns the form of the current action.
  Driver Form() {
    for (CView* view : Doc().GetViews())
      if (dynamic_cast<CFormView*>(view)) return Window().In(*view);
    throw SuiteError("No form stands beside the plan");
  }
  const WStructure& Building() { return Doc().GetContent().structure; }
  float GetOuterLength() {
    float length = 0;
    for (const WShearWall* wall : Building().walls) length += wall->IsInterior() ? 0 : wall->GetLength();
    return length;
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, PlanWindow, BothCountries);

// The house is 40 x 24 ft and has two levels. It has a wing of 20 x 12 ft on one level.
TEST_P(PlanWindow, AHouseWithAWingIsDrawn) {
  Drag({0, 0}, {40, 24});
  Form()
      .Type(BlockForm::WidthX, IsMetric() ? "12.2\t" : "40\t")
      .Type(BlockForm::DepthY, IsMetric() ? "7.32\t" : "24\t");
  Form().Choose(BlockForm::Levels, "2");
  Drag({40, 5}, {60, 17});
  ASSERT_EQ(Building().blocks.GetSize(), 2);
  Form().Choose(BlockForm::Levels, "1");
  const float house = 2 * (Building().blocks[0]->GetWidthX() + Building().blocks[0]->GetDepthY());
  const float wing = 2 * Building().blocks[1]->GetWidthX();

  Window().Press("Ctrl+2").Press("Ctrl+U");
  EXPECT_NEAR(GetOuterLength(), 2 * house + wing, 1);
  Look("plan-walls");
  Window().Press("Ctrl+3");
  Drag({5, 0}, {8, 0});
  Drag({20, 0}, {26, 0});
  EXPECT_EQ(Building().walls.FindMatch([](const WShearWall& wall) { return wall.openings.size() == 2; })->level, 2);

  Window().Press("Ctrl+4");
  Form().Click(RoofForm::FirstEndType[1]).Click(RoofForm::SecondEndType[1]);
  EXPECT_EQ(Building().blocks[0]->panels[1].type, WRoofPanelType::Hip);
  Look("plan-roof");
  EXPECT_EQ(Window().FindClipped(), std::vector<std::string>());
  EXPECT_TRUE(user_.asked.empty());

  const std::string path = PathOf(IsMetric() ? "house.qswc" : "house.qswu");
  const ScriptedFiles files{path};
  Window().Press("Ctrl+S");
  const int walls = Building().walls.GetSize();
  Start({path});
  EXPECT_EQ(Building().walls.GetSize(), walls);
  EXPECT_EQ(Building().blocks[0]->panels[1].type, WRoofPanelType::Hip);
}

TEST_P(PlanWindow, ABlockIsDrawnWithTheKeyboard) {
  const auto press = [&](std::initializer_list<const char*> keys) {
    for (const char* key : keys) Window().Press(key).Settle();
  };
  Plan().SetFocus();
  press({"Space", "Space", "Right", "Right", "Up", "Escape", "Space", "Left", "Left", "Down", "Space"});
  ASSERT_EQ(Building().blocks.GetSize(), 1) << "the first drag was given up";
  EXPECT_GT(Building().blocks[0]->GetWidthX(), Building().blocks[0]->GetDepthY());

  press({"Tab"});  // moves to the form
  int steps = 0;
  while (Building().blocks[0]->GetTopStoreyIndex() < 2 && ++steps < 10) press({"Tab", "Down"});
  EXPECT_EQ(Building().blocks[0]->GetTopStoreyIndex(), 2);
  press({"F5"});  // returns to the plan
  EXPECT_TRUE(Plan().HasFocus());
}

// After a click in the plan, the program asks for the coordinates of this point, or for its distance from the first
// point. The user can type them at once, without clicking into the form.
TEST_P(PlanWindow, APictureIsScaledByClicksAndTyping) {
  const ScriptedFiles files{FindResource("tolvane/icons/tolvane.svg")};
  Window().Choose(LayoutCommand::Import);
  Form().Click(PictureForm::Choose);
  ASSERT_TRUE(Doc().GetContent().pictures[0].IsGiven());
  const CPoint middle = CRect(CPoint(0, 0), Plan().GetClientRect().Size()).CenterPoint(),
               aside = middle + CSize(100, 0);
  Window().In(Plan()).ClickAt(middle);
  Window().TypeKeys("3\n4\n");  // Enter has the same effect as Next
  Window().In(Plan()).ClickAt(aside);
  const float apart = 100 * Plan().GetWindow().ToLength(1);
  const WPoint before = Doc().GetContent().pictures[0].size;
  Window().TypeKeys("20 stones\n");
  EXPECT_EQ(user_.asked.size(), 1u);  // the program refuses "20 stones", so the next step doesn't begin
  user_.asked.clear();
  EXPECT_EQ(Doc().GetContent().action, LayoutAction::Import);
  Window().TypeKeys("20\n");
  const float length = 20 * (IsMetric() ? 1000 : 12);
  EXPECT_NEAR(Doc().GetContent().pictures[0].size.x, before.x * length / apart, 0.01f * before.x * length / apart);

  // The distance between the two clicked points of the picture was mistyped. It can be corrected after the building was
  // begun, and the correction also applies to the pictures of the upper levels.
  Drag({0, 0}, {40, 24});
  const WLLevelPicture wrong = Doc().GetContent().pictures[0];
  Window().Choose(LayoutCommand::PlacePicture);
  EXPECT_EQ(Doc().GetContent().pictures[0], wrong);
  Window().In(Plan()).ClickAt(middle);
  Form().Click(PictureForm::Next);
  Window().In(Plan()).ClickAt(aside);
  const float wrongApart = 100 * Plan().GetWindow().ToLength(1);
  Window().TypeKeys("30\t");
  Form().Click(PictureForm::Next);
  const WLLevelPicture& placed = Doc().GetContent().pictures[0];
  EXPECT_NEAR(placed.size.x / wrong.size.x, 1.5f * length / wrongApart, 0.01f);
  EXPECT_EQ(Doc().GetContent().pictures[1], placed);
  EXPECT_EQ(Doc().GetContent().action, LayoutAction::Blocks);
}

// The user must not draw over a picture that has no scale yet. Walls would get a wrong size, and further clicks
// might affect the picture of another level.
TEST_P(PlanWindow, APictureWithoutScaleIsNotDrawnOver) {
  const std::string picture = FindResource("tolvane/icons/tolvane.svg");
  const ScriptedFiles files{picture, picture};
  Window().Choose(LayoutCommand::Import);
  Form().Click(PictureForm::Choose);
  ASSERT_TRUE(Doc().GetContent().GetPicture(1));
  const CPoint middle = CRect(CPoint(0, 0), Plan().GetClientRect().Size()).CenterPoint();
  Window().In(Plan()).ClickAt(middle);
  {
    ScriptedUser user{Answer::Cancel};
    EXPECT_FALSE(Doc().SaveModified()) << "closing asks too";
    EXPECT_EQ(user.asked.size(), 1u);
  }
  for (const Answer answer : {Answer::Cancel, Answer::Ok}) {
    ScriptedUser user{answer};
    Window().Choose(LayoutCommand::Blocks);
    EXPECT_EQ(user.asked.size(), 1u);
    EXPECT_EQ(!!Doc().GetContent().GetPicture(1), answer == Answer::Cancel);
  }

  Window().Choose(LayoutCommand::Import);
  Form().Click(PictureForm::Choose);  // the user starts again with a picture
  EXPECT_TRUE(Doc().GetContent().GetPicture(1));
}

// The first drag happens while the building fills the window. Both drags have to move the plan as far as the mouse.
TEST_P(PlanWindow, ADragWithTheRightButtonMovesThePlanAsFarAsTheMouse) {
  Drag({0, 0}, {40, 24});
  Window().Press("Ctrl+2");
  const CSize way(-120, -60);
  for (int drag = 0; drag < 2; ++drag) {
    const CPoint before = Plan().ClientToScreen(At(20, 12));
    const CPoint from = At(20, 12);
    Window().In(Plan()).RightDragFromTo(from, from + way);
    Window().Settle();
    const CSize moved = Plan().ClientToScreen(At(20, 12)) - before;
    EXPECT_NEAR(moved.cx, way.cx, 2);
    EXPECT_NEAR(moved.cy, way.cy, 2);
  }
}

TEST_P(PlanWindow, TheScaleFollowsTheWindowSizeIfSwitchedOn) {
  Drag({0, 0}, {40, 24});
  const auto getLength = [&] { return At(40, 0).x - At(0, 0).x; };
  const double before = getLength();
  const auto resize = [&](int width, int height) {
    app_->GetMainWnd()->MoveWindow(CRect(0, 0, width, height));
    Window().Settle();
  };
  Window().Choose(LayoutCommand::FollowWindow);
  resize(1100, 700);
  EXPECT_NEAR(getLength(), before, 1);
  Window().Choose(LayoutCommand::FollowWindow);
  EXPECT_LT(getLength(), 0.9 * before);
  resize(1440, 900);
  EXPECT_NEAR(getLength(), before, 1);
}

TEST_P(PlanWindow, EscapeClearsTheSelection) {
  Drag({0, 0}, {40, 24});
  Window().Press("Ctrl+2");
  Window().Press("Ctrl+A");
  ASSERT_FALSE(Doc().GetEditor().GetSelection().walls.empty());
  Window().Press("Escape");
  EXPECT_TRUE(Doc().GetEditor().GetSelection().walls.empty());
}

TEST_P(PlanWindow, FormsRefuseImpossibleDimensions) {
  Drag({0, 0}, {40, 24});
  Form().Type(BlockForm::WidthX, "0\t");
  EXPECT_EQ(user_.asked.size(), 1u);
  Form().Type(BlockForm::WallHeight[0], "-3\t");
  EXPECT_EQ(user_.asked.size(), 2u);
  Form().Type(BlockForm::Name, " \t");
  EXPECT_EQ(user_.asked.size(), 3u);
  EXPECT_FALSE(Trim(Building().blocks[0]->name).empty());
  Form().Click(BlockForm::Rigid).Click(BlockForm::Flexible);
  EXPECT_TRUE(Building().rigidAnalysis || Building().flexibleAnalysis);
  EXPECT_GT(Building().blocks[0]->GetWidthX(), 0);
  Window().Press("Ctrl+Z").Press("Ctrl+Z").Press("Ctrl+Z");
  EXPECT_TRUE(Building().blocks.IsEmpty());

  Drag({0, 0}, {40, 24});
  Window().Press("Ctrl+2").Press("Ctrl+4");
  Form().Type(RoofForm::RidgeLocation, "-3\t");
  EXPECT_EQ(user_.asked.size(), 4u);
  for (const WRoofPanel& panel : Building().blocks[0]->panels) EXPECT_LE(panel.slope, 90);

  Form().Type(RoofForm::Slope[2], "6/12\t");  // a rise of 6 in 12, not half a degree
  EXPECT_NEAR(Building().blocks[0]->panels[2].slope, 26.565f, 0.01f);
  Form().Click(RoofForm::SameSlopes).Click(RoofForm::SameOppositeSlopes);
  Form().Type(RoofForm::Slope[2], "0\t");  // refused: neither side of a ridge can be horizontal
  EXPECT_EQ(user_.asked.size(), 5u);
  EXPECT_GT(Building().blocks[0]->panels[2].slope, 0);
  Form().Type(RoofForm::Overhang[2], "24\t");  // refused: 24 inches, typed in a field for feet
  EXPECT_EQ(user_.asked.size(), 6u);
  EXPECT_LT(Building().blocks[0]->panels[2].overhang, 4 * Foot());
}

TEST_P(PlanWindow, TheRidgeOfAWingStaysBelowThatOfTheHouse) {
  Drag({0, 0}, {40, 24});
  Drag({10, 24}, {26, 40});
  Window().Press("Ctrl+2").Press("Ctrl+4");
  Form().Choose(RoofForm::Block, Building().blocks[1]->name);
  Form().Click(RoofForm::SecondEndType[2]);
  Form().Type(RoofForm::RidgeElevation, IsMetric() ? "9\t" : "30\t");
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_NE(user_.asked[0].text.find("cannot be higher than the ridge of that roof"), std::string::npos)
      << user_.asked[0].text;
  EXPECT_NEAR(Building().blocks[1]->GetRidgeElevation(), Building().blocks[0]->GetRidgeElevation(), 0.1);

  // The block would extend into the house, so it is moved only up to the house.
  Form().Type(BlockForm::OriginY, IsMetric() ? "6\t" : "20\t");
  ASSERT_EQ(user_.asked.size(), 2u);
  EXPECT_NE(user_.asked[1].text.find("moved to the side of the other block"), std::string::npos) << user_.asked[1].text;
  EXPECT_EQ(Building().blocks[1]->GetSideCoordinate(Side::South), Building().blocks[0]->GetSideCoordinate(Side::North));
}

}  // namespace
