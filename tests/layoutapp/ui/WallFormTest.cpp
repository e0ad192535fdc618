// Tests how walls are selected in the plan, and changed in the form next to it.
#include "layoutapp/choices/walls/WallInput.h"
#include "layoutapp/ui/plan/WLPlanView.h"
#include "platform/ui/Frame.h"
#include "tests/layoutapp/ui/TolvaneTest.h"

namespace {

class WallFormWindow : public TolvaneTest {
 protected:
  Driver Form() {
    for (CView* view : Doc().GetViews())
      if (dynamic_cast<CFormView*>(view)) return Window().In(*view);
    throw SuiteError("No form stands beside the plan");
  }
  // Returns the first standard wall that is a design group.
  const WShearWall& FindGroup() {
    const WWallArray& walls = app_->GetWorkspace().standardWalls.walls;
    return **std::ranges::find_if(walls, [](const WShearWall* wall) { return wall->standardWall != -1; });
  }
  CPoint At(float x, float y) { return WLPlanView::Find(Doc())->GetWindow().ToPixel({x * Foot(), y * Foot()}); }
};
INSTANTIATE_TEST_SUITE_P(Countries, WallFormWindow, BothCountries);

TEST_P(WallFormWindow, AWallIsSelectedAndChanged) {
  DrawBlock(0, 0, 40, 24);
  Window().Press("Ctrl+2");
  Look("wall-form-empty");
  const CPoint south = At(20, 0);
  Window().In(*WLPlanView::Find(Doc())).DragFromTo(south, south);
  ASSERT_EQ(Doc().GetEditor().GetSelection().walls.size(), 1u);
  const int wall = Doc().GetEditor().GetSelection().walls[0];
  const auto picked = [&]() -> const WShearWall& { return *Doc().GetContent().structure.walls[wall]; };
  EXPECT_FALSE(Form().IsShown(WallForm::Capacity[0]));
  Form().Choose(WallForm::Type, "Non-wood/Proprietary");
  EXPECT_TRUE(Form().IsShown(WallForm::Capacity[0]));
  Look("wall-form-proprietary");
  Form().Choose(WallForm::Type, "Non-shearwall");
  EXPECT_FALSE(Form().IsShown(WallForm::Capacity[0]));
  EXPECT_EQ(picked().type, WallType::NotShearWall);
  Form().Choose(WallForm::Type, IsMetric() ? "Hold-downs on all segments" : "Segmented");
  Form().Choose(WallForm::EndStuds[0], "3");
  EXPECT_EQ(picked().ends[0].endStuds, 3);
  Form().Choose(WallForm::Side, "Interior side");
  Form().Choose(WallForm::Material, "None");
  EXPECT_FALSE(picked().sides[1].HasSheathing());
  Form().Choose(WallForm::Side, "Exterior side");
  EXPECT_EQ(Window().FindClipped(), std::vector<std::string>());
  Look("wall-form");
  EXPECT_TRUE(user_.asked.empty());
}

TEST_P(WallFormWindow, TheDeleteKeyInTheFormKeepsTheWall) {
  DrawBlock(0, 0, 40, 24);
  Window().Press("Ctrl+2");
  Driver plan = Window().In(*WLPlanView::Find(Doc()));
  plan.DragFromTo(At(16, 0), At(16, 24));
  const auto count = [&] { return Doc().GetContent().structure.walls.GetSize(); };
  ASSERT_EQ(count(), 5);
  Form().Click(WallForm::Blocked).Press("Del");
  EXPECT_EQ(count(), 5);
  Form().Click(WallForm::Material).Press("Escape").Press("Del");  // Escape closes the list of materials
  EXPECT_EQ(count(), 5);
  WLPlanView::Find(Doc())->SetFocus();
  Window().Press("Del");
  EXPECT_EQ(count(), 4);
}

TEST_P(WallFormWindow, StandardWallsAreKeptAfterARestart) {
  DrawBlock(0, 0, 40, 24);
  Window().Press("Ctrl+2");
  Form().Click(WallForm::EditLibrary);
  Form().Click(WallForm::New);
  Form().Type(WallForm::Name, "Garage\t");
  Form().Choose(WallForm::EndStuds[0], "4");
  EXPECT_EQ(Window().FindClipped(), std::vector<std::string>());
  Look("standard-walls");
  // The standard wall is still being edited, so walls can't be selected in the plan.
  Window().Press("Ctrl+3").Press("Ctrl+2");
  const CPoint south = At(20, 0);
  Window().In(*WLPlanView::Find(Doc())).DragFromTo(south, south);
  EXPECT_TRUE(Doc().GetEditor().GetSelection().walls.empty());
  EXPECT_EQ(std::exchange(user_.asked, {}).size(), 1u);
  Form().Click(WallForm::Save);
  Form().Choose(WallForm::StandardWall, "Garage");  // new walls are copies of this one
  EXPECT_TRUE(user_.asked.empty());
  Doc().SetModifiedFlag(false);
  Start();
  const StandardWalls& library = app_->GetWorkspace().standardWalls;
  EXPECT_TRUE(user_.asked.empty()) << user_.asked.back().text;
  ASSERT_NE(library.Find("Garage"), -1);
  EXPECT_EQ(library.walls[library.Find("Garage")]->ends[0].endStuds, 4);

  const auto getModel = [&] {
    const LayoutWorkspace& workspace = app_->GetWorkspace();
    return workspace.MakeWallModels(workspace.MakeNewContent()).interior.name;
  };
  const std::string usual = getModel();
  DrawBlock(0, 0, 40, 24);
  Window().Press("Ctrl+2");
  Form().Click(WallForm::EditLibrary);
  Form().Choose(WallForm::StandardWall, usual);
  Form().Type(WallForm::Name, "Inner wall\t");
  Form().Click(WallForm::Save);
  Doc().SetModifiedFlag(false);
  Start();
  EXPECT_EQ(getModel(), "Inner wall");
}

// Save stores a changed standard wall for other buildings. So undo has to store the former wall again.
TEST_P(WallFormWindow, UndoAlsoTakesBackASavedStandardWall) {
  app_->GetWorkspace().groupNoticeToCome = false;
  DrawBlock(0, 0, 40, 24, 1);
  Window().Press("Ctrl+2");
  const std::string group = FindGroup().name;
  const CPoint south = At(20, 0);
  Window().In(*WLPlanView::Find(Doc())).DragFromTo(south, south);
  Form().Choose(WallForm::StandardWall, group);
  const auto getSaved = [&] {
    const StandardWalls saved = StandardWallsFile(app_->GetUserDataFolder()).Load(2019);
    return saved.walls[saved.Find(group)]->ends[0].endStuds;
  };
  const int usual = FindGroup().ends[0].endStuds;
  Form().Click(WallForm::EditLibrary);
  Form().Choose(WallForm::EndStuds[0], "4");
  Form().Click(WallForm::Save);
  EXPECT_EQ(getSaved(), 4);
  Window().Press("Ctrl+Z");
  EXPECT_EQ(getSaved(), usual);
  Window().Press("Ctrl+Y");
  EXPECT_EQ(getSaved(), 4);
  EXPECT_FALSE(app_->GetWorkspace().standardWallsChanged);

  // A change of a wall is only saved when the program ends, and only if the user wants that.
  Form().Choose(WallForm::EndStuds[0], "3");
  Window().Press("Ctrl+Z");
  Window().Press("Ctrl+Y");
  EXPECT_EQ(getSaved(), 4);
  EXPECT_TRUE(app_->GetWorkspace().standardWallsChanged);
}

// The designed materials belong to this building. Other buildings still begin with unknown materials.
TEST_P(WallFormWindow, AcceptedDesignsHaveAGroupOfTheirOwn) {
  DrawBlock(0, 0, 40, 24, 1);
  Window().Press("Ctrl+2");
  const std::string group = FindGroup().name;
  Window().Press("Ctrl+A");
  Form().Choose(WallForm::StandardWall, group);
  Form().Choose(WallForm::Thickness, "(unknown)");
  Window().Press("Ctrl+4").Press("Ctrl+6");
  Window().Run([&] { Doc().GenerateLoads(); });
  Window().Run([&] { Doc().Design(); });
  Window().Choose(LayoutCommand::ApplyDesigns);
  const auto getThickness = [](const WShearWall& wall) { return wall.sides[0].sheathing.thickness; };
  const StandardWalls& library = app_->GetWorkspace().standardWalls;
  const int made = library.Find(group + " 2");
  ASSERT_NE(made, -1);
  EXPECT_LE(getThickness(FindGroup()), 0);
  EXPECT_GT(getThickness(*library.walls[made]), 0);
  for (const WShearWall* wall : Doc().GetContent().structure.walls) EXPECT_EQ(wall->standardWallName, group + " 2");
  app_->GetWorkspace().SaveStandardWalls();
  EXPECT_EQ(StandardWallsFile(app_->GetUserDataFolder()).Load(2019).Find(group + " 2"), -1);
  for (const char* key : {"Ctrl+Z", "Ctrl+Y"}) {
    Window().Press(key);
    const std::string now = group + (key == std::string("Ctrl+Y") ? " 2" : "");
    for (const WShearWall* wall : Doc().GetContent().structure.walls) EXPECT_EQ(wall->standardWallName, now);
    EXPECT_LE(getThickness(FindGroup()), 0);
  }

  // The building has the same groups after it is saved and opened.
  const std::string path = PathOf(IsCanada() ? "house.qswc" : "house.qswu");
  ASSERT_TRUE(Doc().OnSaveDocument(path));
  Start({path});
  for (const WShearWall* wall : Doc().GetContent().structure.walls) EXPECT_EQ(wall->standardWallName, group + " 2");
  EXPECT_LE(getThickness(FindGroup()), 0);
}

// Changes of a standard wall must not be lost without a question, even while another form is open.
TEST_P(WallFormWindow, ClosingAsksAboutUnsavedStandardWalls) {
  DrawBlock(0, 0, 40, 24, 1);
  Window().Press("Ctrl+2");
  Form().Click(WallForm::EditLibrary);
  for (const char* action : {"Ctrl+2", "Ctrl+3", "Ctrl+2"}) {
    Window().Press(action);
    ScriptedUser stays{Answer::No};
    Window().Press("Ctrl+N");
    ASSERT_EQ(stays.asked.size(), 1u);
    EXPECT_NE(stays.asked[0].text.find("standard"), std::string::npos);
  }
  {
    ScriptedUser waits{Answer::Cancel};
    Doc().Design();
    // The program asks what to do with the unsaved standard wall before it designs.
    ASSERT_EQ(waits.asked.size(), 1u);
    EXPECT_NE(waits.asked[0].text.find("not saved yet"), std::string::npos);
    EXPECT_FALSE(Doc().GetEditor().GetResults().design);
  }
  Form().Click(WallForm::Cancel);
  ScriptedUser leaves{Answer::No};
  Window().Press("Ctrl+N");
  EXPECT_NE(leaves.asked[0].text.find("Save changes"), std::string::npos);
  EXPECT_TRUE(Doc().GetContent().structure.blocks.IsEmpty());
}

}  // namespace
