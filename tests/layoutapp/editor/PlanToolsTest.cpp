// Tests drawing in the plan with the mouse. Places are in feet.
#include <gtest/gtest.h>

#include <algorithm>
#include <array>

#include "building/lateral/GeneratedLoads.h"
#include "building/structure/StoreyEdits.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/units/RegionScope.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/openings/OpeningInput.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/document/LayoutView.h"
#include "layoutapp/editor/LayoutCommands.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/editor/LevelFields.h"
#include "layoutapp/editor/NextStep.h"
#include "layoutapp/editor/PlanTools.h"
#include "layoutapp/editor/ViewArea.h"
#include "layoutapp/editor/WallTool.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr float Foot = 12;

class PlanDrawing : public testing::Test {
 protected:
  void SetUp() override {
    SetProgramStrings("tolvane", "membrix");
    content_.settings = LayoutSavedSettings();
    ResetStoreys(content_.structure,
                 GetStoreyDefaults(content_.settings.buildingDefaults, content_.settings.holddowns));
  }
  void TearDown() override { SetProgramStrings("membrix"); }

  enum Keys { NoKeys = 0, Shift = 1, Ctrl = 2 };
  PlanMouse At(float x, float y, int keys = NoKeys) const {
    return {.position = {x * Foot, y * Foot}, .tolerance = 8, .shift = (keys & Shift) != 0, .ctrl = (keys & Ctrl) != 0};
  }
  void Drag(const WPoint& from, const WPoint& to, int keys = NoKeys) {
    tools_.Press(At(from.x, from.y, keys));
    tools_.Move(At((from.x + to.x) / 2, (from.y + to.y) / 2, keys));
    tools_.Move(At(to.x, to.y, keys));
    tools_.Release(At(to.x, to.y, keys));
  }
  void Click(float x, float y, int keys = NoKeys) { Drag({x, y}, {x, y}, keys); }

  const WStructure& Building() const { return content_.structure; }
  int CountWalls() const { return Building().walls.GetSize(); }
  const WShearWall& SelectedWall() const { return *Building().walls.GetAt(editor_.GetSelection().GetReferenceWall()); }

  const RegionScope us_{REGION::USA};
  ScriptedUser user_;
  LayoutContent content_;
  LayoutEditor editor_{content_};
  PlanTools tools_{editor_};
};

TEST_F(PlanDrawing, ABlockIsDrawnMovedAndResized) {
  Drag({0, 0}, {40, 24});
  ASSERT_EQ(Building().blocks.GetSize(), 1);
  const WBlock& block = *Building().blocks[0];
  EXPECT_EQ(editor_.GetSelection().block, 0);
  EXPECT_EQ(block.GetWidthX(), 480);
  EXPECT_EQ(block.GetDepthY(), 288);

  Drag({15, 8}, {20, 8});  // drags the block by its inside
  EXPECT_EQ(block.GetOrigin(), WPoint(60, 0));
  const float beside = 2 * 8 / Foot;                             // distance of the handles from the block
  Drag({45 + beside, 24 + beside}, {50 + beside, 30 + beside});  // drags the block by a corner
  EXPECT_EQ(block.GetWidthX(), 45 * Foot);
  EXPECT_EQ(block.GetDepthY(), 30 * Foot);
  Drag({50 + beside, 15}, {45 + beside, 20});  // drags the block by a side
  EXPECT_EQ(block.GetWidthX(), 40 * Foot);
  EXPECT_EQ(block.GetDepthY(), 30 * Foot);

  editor_.Undo();
  editor_.Undo();
  editor_.Undo();
  EXPECT_EQ(Building().blocks[0]->GetOrigin(), WPoint(0, 0));
  editor_.Undo();
  EXPECT_TRUE(Building().blocks.IsEmpty());
  EXPECT_TRUE(user_.asked.empty());
}

// Places are stored in inches, but the engineer works in metres.
TEST_F(PlanDrawing, InMetricUnitsPlacesAreWholeMillimetres) {
  const SetRevert metric(DisplayUnitSystem, Metric);
  content_.settings = LayoutSavedSettings();
  // Expects a place in inches to be a whole number of steps in millimetres.
  const auto expectSteps = [](float place, float step) {
    const float count = place * 25.4f / step;
    EXPECT_NEAR(count, std::round(count), 0.001f) << place * 25.4f;
  };
  Drag({0, 0}, {40, 24});
  ASSERT_EQ(Building().blocks.GetSize(), 1);
  expectSteps(Building().blocks[0]->GetWidthX(), 250);
  expectSteps(Building().blocks[0]->GetDepthY(), 250);
  EXPECT_NEAR(Building().blocks[0]->GetWidthX(), 480, 5);
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Walls));
  Drag({20.3f, 1}, {20.3f, 20});
  expectSteps(SelectedWall().GetPlaneCoordinate(), 25);
}

TEST_F(PlanDrawing, ASecondBlockMeetsTheFirst) {
  Drag({0, 0}, {40, 24});
  Drag({60, 0}, {70, 10});
  EXPECT_EQ(user_.asked.size(), 1u);  // a separate block needs confirmation
  EXPECT_EQ(Building().blocks.GetSize(), 1);
  Drag({40.4f, 6}, {60, 18});  // the drag begins on a side of the first block, between its handles
  ASSERT_EQ(Building().blocks.GetSize(), 2);
  EXPECT_EQ(Building().blocks[1]->GetOrigin().x, 480);
  Drag({50, 12}, {52, 12});  // would separate the second block from the first one, so the program asks
  EXPECT_EQ(user_.asked.size(), 2u);
  EXPECT_EQ(Building().blocks[1]->GetOrigin().x, 480);
}

TEST_F(PlanDrawing, AWingBeginsAtACornerOfTheSelectedBlock) {
  Drag({0, 0}, {40, 24});
  Drag({40.2f, 0.2f}, {56, 20});
  ASSERT_EQ(Building().blocks.GetSize(), 2);
  EXPECT_EQ(Building().blocks[0]->GetWidthX(), 480);
  EXPECT_EQ(Building().blocks[1]->GetOrigin(), WPoint(480, 0));
  EXPECT_EQ(Building().blocks[1]->GetWidthX(), 16 * Foot);
}

// A wing of the house is as high as the house, and a wing of the garage as high as the garage.
TEST_F(PlanDrawing, ANewBlockHasTheLevelsOfTheSelectedOne) {
  Drag({0, 0}, {40, 24});
  SetLevelCount(content_.structure, 0, 3, {.height = 96, .floorDepth = 10});
  Drag({40.4f, 0}, {60, 24});
  ASSERT_EQ(Building().blocks.GetSize(), 2);
  EXPECT_EQ(Building().blocks[1]->GetTopStoreyIndex(), 3);
  SetLevelCount(content_.structure, 1, 1, {.height = 96, .floorDepth = 10});
  Drag({60.4f, 0}, {70, 24});  // the garage is still selected
  ASSERT_EQ(Building().blocks.GetSize(), 3);
  EXPECT_EQ(Building().blocks[2]->GetTopStoreyIndex(), 1);
  EXPECT_EQ(Building().GetLevelCount(), 3);
  Click(20, 12);
  Drag({0, 24.4f}, {40, 40});
  ASSERT_EQ(Building().blocks.GetSize(), 4);
  EXPECT_EQ(Building().blocks[3]->GetTopStoreyIndex(), 3);
}

TEST_F(PlanDrawing, NothingChangesBeforeTheMouseButtonIsReleased) {
  tools_.Press(At(0, 0));
  tools_.Move(At(40, 24));
  const PlanPreview preview = tools_.GetPreview();
  ASSERT_EQ(preview.outlines.size(), 1u);
  EXPECT_EQ(preview.outlines[0][1], WPoint(480, 288));
  EXPECT_TRUE(Building().blocks.IsEmpty());
  EXPECT_TRUE(tools_.Abort());
  tools_.Release(At(40, 24));
  EXPECT_TRUE(Building().blocks.IsEmpty());
  EXPECT_FALSE(editor_.CanUndo());
}

// Levels are added and removed when walls already exist.
TEST_F(PlanDrawing, LevelsAreAddedAndRemovedAfterWalls) {
  std::vector<std::string> told;
  editor_.onNotice = [&](const std::string& notice) { told.push_back(notice); };
  const LayoutSettings settings;
  LayoutInput input{editor_, settings, GetLayoutFeatures()};
  const auto setLevels = [&](int count) {
    EXPECT_FALSE(editor_.SetAction(LayoutAction::Blocks));
    EXPECT_FALSE(LevelInput.apply(input, {.control = BlockForm::Levels, .index = count - 1}));
    EXPECT_EQ(Building().GetLevelCount(), count);
  };
  const auto offers = [&](int command) { return GetCommandState(command, editor_, {}, {}).enabled; };
  Drag({0, 0}, {40, 24});
  setLevels(3);
  EXPECT_FALSE(editor_.SetAction(LayoutAction::Walls));
  EXPECT_FALSE(editor_.CopyLevelUp());
  content_.generationPreferences.levels = {1, 3};
  setLevels(2);
  EXPECT_EQ(content_.generationPreferences.GetLastLevel(), 2);
  EXPECT_TRUE(told.empty() && offers(LayoutCommand::Roofs) && !offers(LayoutCommand::CopyLevelUp));
  editor_.Undo();
  EXPECT_EQ(content_.generationPreferences.GetLastLevel(), 3);
  EXPECT_TRUE(!offers(LayoutCommand::Roofs) && offers(LayoutCommand::CopyLevelUp));
  setLevels(1);
  EXPECT_EQ(CountWalls(), 4);
  EXPECT_EQ(told.size(), 1u);

  EXPECT_FALSE(editor_.SetAction(LayoutAction::Roofs));
  EXPECT_TRUE(offers(LayoutCommand::Generation));
  setLevels(2);
  EXPECT_TRUE(!offers(LayoutCommand::Generation) && offers(LayoutCommand::CopyLevelUp));
}

// The house has two levels, and its wing has one. Above the wall between house and wing stands an outer wall of the
// upper level, so only the other inner wall is copied upwards.
TEST_F(PlanDrawing, InnerWallsContinueUpwardsNextToALowerWing) {
  std::vector<std::string> told;
  editor_.onNotice = [&](const std::string& notice) { told.push_back(notice); };
  Drag({0, 0}, {40, 24});
  Drag({40.4f, 0}, {60, 24});
  SetLevelCount(content_.structure, 0, 2, {.height = 96, .floorDepth = 10});
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Walls));
  const int outer = CountWalls();
  Drag({20, 0}, {20, 24});
  Drag({40, 0}, {40, 24});  // draws the wall between the house and its lower wing
  ASSERT_EQ(CountWalls(), outer + 2) << tools_.GetRemark();
  EXPECT_FALSE(editor_.CopyLevelUp());
  EXPECT_EQ(std::ranges::count_if(Building().walls,
                                  [](const WShearWall* wall) { return wall->level == 2 && wall->IsInterior(); }),
            1);
  EXPECT_TRUE(told.empty()) << told[0];
}

// Walls are 96 in high on level 1, and 60 in high on the levels above.
TEST_F(PlanDrawing, OpeningsForWhichTheNextLevelIsTooLowAreReported) {
  std::vector<std::string> told;
  editor_.onNotice = [&](const std::string& notice) { told.push_back(notice); };
  Drag({0, 0}, {40, 24});
  editor_.Change(LayoutHint::ModelChanged, [](LayoutContent& content) -> Refusal {
    SetLevelCount(content.structure, 0, 3, {.height = 60, .floorDepth = 10});
    SetWallHeight(content.structure, 1, 96);
    return {};
  });
  EXPECT_FALSE(editor_.SetAction(LayoutAction::Walls));
  const auto cut = [&](float along, float bottom, float top) {
    editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      WShearWall& wall = *content.structure.walls[0];
      WPoint from = wall.GetBaseLine().GetPointAtPlanDistance(along),
             to = wall.GetBaseLine().GetPointAtPlanDistance(along + 30);
      from.z = wall.GetBaseElevation() + bottom, to.z = wall.GetBaseElevation() + top;
      EXPECT_TRUE(wall.AddOpening(from, to, wall.ends));
      return {};
    });
  };
  const auto copy = [&] {
    told.clear();
    EXPECT_FALSE(editor_.CopyLevelUp());
    const size_t copied = Building().walls[4]->openings.size();
    editor_.Undo();
    return copied;
  };
  cut(40, 30, 50);
  EXPECT_EQ(copy(), 1u);
  EXPECT_TRUE(told.empty());
  cut(100, 0, 80);
  EXPECT_EQ(copy(), 2u);
  const std::string lowered = Format(LoadText(LayoutText::OpeningsLowered), "opening 2 of wall B-1 on level 2");
  EXPECT_EQ(told, std::vector{lowered});
  cut(160, 70, 90);
  EXPECT_EQ(copy(), 2u);
  const std::string lost = Format(LoadText(LayoutText::OpeningsLost), "opening 3 of wall B-1 on level 2");
  EXPECT_EQ(told, std::vector{lowered + " " + lost});
}

TEST_F(PlanDrawing, ARoofThatIsDrawnNextToAnotherIsJoinedToIt) {
  Drag({0, 0}, {40, 24});
  Drag({10, -8}, {20, 0});
  EXPECT_NE(Building().blocks[1]->panels[0].type, WRoofPanelType::Joined);
  EXPECT_FALSE(editor_.SetAction(LayoutAction::Walls));
  EXPECT_FALSE(editor_.SetAction(LayoutAction::Roofs));
  editor_.Select({});
  Drag({16, 32}, {30, 20});  // drawn 4 ft into the house, the new block ends at its wall
  ASSERT_EQ(Building().blocks.GetSize(), 3);
  const WBlock& porch = *Building().blocks[2];
  EXPECT_EQ(porch.GetOrigin(), WPoint(16, 24) * Foot);
  EXPECT_EQ(porch.ridge, WRidge::AlongY);
  EXPECT_EQ(porch.panels[2].type, WRoofPanelType::Joined);
  EXPECT_EQ(porch.panels[0].type, WRoofPanelType::Gable);
}

TEST_F(PlanDrawing, ARoofAcrossAHouseCoversItsWallsOnBothSidesWhenDrawnAgain) {
  Drag({0, 0}, {40, 24});
  Drag({0, -8}, {10, 36});
  EXPECT_FALSE(editor_.SetAction(LayoutAction::Walls));
  EXPECT_FALSE(editor_.SetAction(LayoutAction::Roofs));
  editor_.Select({.block = 1});
  tools_.Delete();
  ASSERT_EQ(Building().blocks.GetSize(), 1);
  Drag({0, -8}, {10, 36});
  ASSERT_EQ(Building().blocks.GetSize(), 2);
  const WBlock& through = *Building().blocks[1];
  EXPECT_EQ(through.GetVertex(3), WPoint(0, -8) * Foot);
  EXPECT_EQ(through.GetVertex(1), WPoint(10, 36) * Foot);
  for (const WRoofPanel& panel : through.panels) EXPECT_NE(panel.type, WRoofPanelType::Joined);
}

TEST_F(PlanDrawing, ARoofIsDrawnOnTheLevelThatIsChosen) {
  const LayoutSettings settings;
  LayoutInput input{editor_, settings, GetLayoutFeatures()};
  Drag({0, 0}, {40, 24});
  EXPECT_FALSE(LevelInput.apply(input, {.control = BlockForm::Levels, .index = 1}));
  EXPECT_FALSE(editor_.SetAction(LayoutAction::Walls));
  EXPECT_FALSE(editor_.CopyLevelUp());
  EXPECT_FALSE(editor_.SetAction(LayoutAction::Roofs));
  LayoutView view;
  for (const int level : {1, 2}) {
    SCOPED_TRACE(level);
    EXPECT_TRUE(DescribeLevels(editor_, view).front().enabled);
    EXPECT_FALSE(ApplyLevels(editor_, view, {.control = LevelForm::First, .index = level - 1}));
    EXPECT_EQ(editor_.GetSelection().block, 0);  // the form shows the roof of this block
    Drag({50, 50}, {50, 50});
    Drag({10, 24}, {20, 34});
    ASSERT_EQ(Building().blocks.GetSize(), 2);
    EXPECT_EQ(Building().blocks[1]->GetTopStoreyIndex(), level);
    editor_.Undo();
  }
}

// When levels are added to a building, the report leaves them out only if it left out others before.
TEST_F(PlanDrawing, AReportOfAllLevelsIncludesAddedOnes) {
  const LayoutSettings settings;
  LayoutInput input{editor_, settings, GetLayoutFeatures()};
  Drag({0, 0}, {40, 24});
  LayoutView view{.tab = LayoutTab::Results};
  const auto lastShownOf = [&](int levels) {
    EXPECT_FALSE(LevelInput.apply(input, {.control = BlockForm::Levels, .index = levels - 1}));
    return DescribeLevels(editor_, view)[1].choices->selected + 1;
  };
  const auto choose = [&](int control, int index) {
    EXPECT_FALSE(ApplyLevels(editor_, view, {.control = control, .index = index}));
  };
  EXPECT_EQ(lastShownOf(2), 2);
  choose(LevelForm::Last, 0);
  EXPECT_EQ(lastShownOf(3), 1);
  choose(LevelForm::Last, 2);
  EXPECT_EQ(lastShownOf(4), 4);

  // If the first level shown was an upper one that no longer exists, the report begins with the lowest.
  choose(LevelForm::First, 2);
  lastShownOf(2);
  EXPECT_EQ(DescribeLevels(editor_, view)[0].choices->selected, 0);
  choose(LevelForm::Last, 0);
  EXPECT_EQ(view.firstLevel, 1);
  EXPECT_EQ(view.lastLevel, 1);

  // The log of the wall design covers all levels, whatever levels the report shows.
  view.tab = LayoutTab::WallDesignLog;
  const FieldStates ofDetails = DescribeLevels(editor_, view);
  EXPECT_EQ(ofDetails[1].choices->selected, 1);
  EXPECT_FALSE(ofDetails[0].enabled || ofDetails[1].enabled);
}

// The user may import the picture of a floor plan for a level that doesn't exist yet.
TEST_F(PlanDrawing, ALevelThatDoesNotExistYetIsNotCalledRoof) {
  EXPECT_FALSE(editor_.SetAction(LayoutAction::Import));
  editor_.ChangeBeside(LayoutHint::PictureChanged, [](LayoutContent& content) -> Refusal {
    content.level = 2;
    return {};
  });
  EXPECT_EQ(DescribeLevels(editor_, LayoutView())[0].GetText(), "2");
  EXPECT_EQ(DescribeShownLevel(editor_.GetContent()), "Level 2");
}

TEST_F(PlanDrawing, AWingOfOneLevelHasItsOwnRoof) {
  const LayoutSettings settings;
  LayoutInput input{editor_, settings, GetLayoutFeatures()};
  Drag({0, 0}, {40, 24});
  Drag({40.4f, 6}, {60, 18});
  ASSERT_EQ(editor_.GetSelection().block, 1);
  EXPECT_FALSE(LevelInput.apply(input, {.control = BlockForm::Levels, .index = 2}));
  editor_.Select({.block = 0});
  const float floor = Building().GetStorey(2).floorDepth;
  EXPECT_FALSE(LevelInput.apply(input, {.control = BlockForm::FloorDepth[1], .text = "2"}));
  EXPECT_EQ(Building().GetStorey(2).floorDepth, floor);
  const WStorey& low = Building().blocks[0]->storeys.front();
  EXPECT_EQ(Building().blocks[0]->GetEaveElevation(), low.elevation + low.height + 2);

  editor_.Select({.block = 1});
  tools_.Delete();
  EXPECT_EQ(Building().GetLevelCount(), 1);
  editor_.Undo();
  EXPECT_EQ(Building().GetLevelCount(), 3);

  // The house can't be deleted if another block would then touch no other one. This block lies inside the house.
  WBlock& inner = *content_.structure.blocks.AddCopy(*Building().blocks[1]);
  inner.MoveTo(120, 72);
  inner.MoveSideTo(Side::East, 240);
  editor_.Select({.block = 0});
  tools_.Delete();
  EXPECT_EQ(Building().blocks.GetSize(), 3);
}

class WallDrawing : public PlanDrawing {
 protected:
  void SetUp() override {
    PlanDrawing::SetUp();
    Drag({0, 0}, {40, 24});
    ASSERT_FALSE(editor_.SetAction(LayoutAction::Walls));
    ASSERT_EQ(CountWalls(), 4);
  }
};

TEST_F(WallDrawing, WallsAreDrawnFromWallToWall) {
  Drag({10, 0.3f}, {10.2f, 23.8f});
  ASSERT_EQ(CountWalls(), 5);
  const WShearWall& drawn = SelectedWall();
  EXPECT_EQ(drawn.GetPlaneCoordinate(), 120);
  EXPECT_EQ(drawn.GetStart(), 0);
  EXPECT_EQ(drawn.GetEnd(), 288);
  EXPECT_TRUE(drawn.IsInterior());

  Drag({10, 5}, {50, 5});
  EXPECT_EQ(CountWalls(), 5);
  EXPECT_FALSE(tools_.GetRemark().empty());
  tools_.Delete();
  EXPECT_EQ(CountWalls(), 4);
  editor_.Undo();
  EXPECT_EQ(CountWalls(), 5);
}

// The program draws no wall between a house and its garage, so the user draws one. It lies exactly on the side of the
// house, even if this side isn't on the grid.
TEST_F(PlanDrawing, AWallSeparatesAGarageFromItsHouse) {
  constexpr float side = 20 * Foot + 3;
  Drag({0, 0}, {20, 24});
  content_.structure.blocks[0]->MoveSideTo(Side::East, side);
  Drag({20.3f, 0}, {32, 16});
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Walls));
  const int outer = CountWalls();
  Drag({20.25f, 0}, {20.25f, 16});
  ASSERT_EQ(CountWalls(), outer + 1) << tools_.GetRemark();
  EXPECT_EQ(SelectedWall().GetPlaneCoordinate(), side);
  EXPECT_EQ(SelectedWall().GetLowEnd().InPlan(), WPoint(side, 0));
  EXPECT_EQ(SelectedWall().GetHighEnd().InPlan(), WPoint(side, 16 * Foot));
}

// If the user deletes an outer wall, for example to get an open passage, the wall next to it is extended
// to close the gap, and the program says so.
TEST_F(WallDrawing, DeletingAnOuterWallReportsThatItsNeighbourIsExtended) {
  Drag({10, 0}, {40, 0});
  ASSERT_EQ(CountWalls(), 5);
  tools_.Delete();
  ASSERT_EQ(CountWalls(), 4);
  EXPECT_NE(tools_.GetRemark().find("was extended to replace the deleted wall"), std::string::npos)
      << tools_.GetRemark();
  Drag({10, 0}, {10, 24});
  tools_.Delete();
  ASSERT_EQ(CountWalls(), 4);
  EXPECT_EQ(tools_.GetRemark(), "");
}

TEST_F(WallDrawing, JoiningWallsReportsLostValues) {
  for (const bool alike : {true, false}) {
    SCOPED_TRACE(alike);
    Drag({10, 0}, {40, 0});  // the new wall replaces this part of the south wall
    ASSERT_EQ(CountWalls(), 5);
    const int drawn = editor_.GetSelection().GetReferenceWall();
    const auto isRest = [&](const WShearWall& wall) {
      return wall.faceIndex == WFaceIndex::South && wall.GetStart() == 0;
    };
    const int rest = Building().walls.MatchIndices(isRest).at(0);
    if (!alike) content_.structure.walls[rest]->lineLoad = 10;
    editor_.Select({.walls = {drawn, rest}});
    tools_.JoinWalls();
    EXPECT_EQ(CountWalls(), 4);
    EXPECT_EQ(tools_.GetRemark().empty(), alike) << tools_.GetRemark();
  }
}

TEST_F(WallDrawing, ANewWallHasTheDeadLoadOfItsLine) {
  for (const int whole : {1, 0}) {
    SCOPED_TRACE(whole);
    Drag({10, 5}, {20, 5});
    WShearWall& first = *content_.structure.walls[editor_.GetSelection().GetReferenceWall()];
    first.lineLoad = 10, first.lineLoadSwitch = whole;
    Drag({25, 5}, {35, 5});
    EXPECT_EQ(SelectedWall().lineLoad, whole ? 10 : 0);
    EXPECT_EQ(SelectedWall().lineLoadSwitch, whole);
    Drag({25, 15}, {35, 15});
    EXPECT_EQ(SelectedWall().lineLoad, 0) << "on a line of its own";
    for (int wall = CountWalls(); --wall >= 4;) {
      editor_.Select({.walls = {wall}});
      tools_.Delete();
    }
  }
}

TEST_F(WallDrawing, ShiftMovesWallsAndTheirEnds) {
  Drag({20, 24}, {20, 28}, Shift);
  EXPECT_EQ(Building().blocks[0]->GetDepthY(), 28 * Foot);
  EXPECT_EQ(Building().walls[1]->GetLength(), 28 * Foot);  // the east wall extends to the moved wall
  Drag({10, 0}, {10, 28});
  ASSERT_EQ(CountWalls(), 5);
  Drag({10, 14}, {15, 14}, Shift);
  EXPECT_EQ(SelectedWall().GetPlaneCoordinate(), 180);
  Drag({15, 10}, {30, 10});
  const int partition = editor_.GetSelection().GetReferenceWall();
  ASSERT_EQ(CountWalls(), 6);
  Drag({30, 10}, {34, 10.5f}, Shift);
  EXPECT_EQ(Building().walls[partition]->GetEnd(), 34 * Foot);

  content_.structure.generation.shape = GetLoadShape(Building());
  tools_.SelectAll();
  Drag({20, 14}, {25, 16}, Shift);
  EXPECT_FALSE(HasShapeChanged(Building()));  // the loads of the building are still correct
  EXPECT_EQ(Building().blocks[0]->GetOrigin(), WPoint(60, 24));
  EXPECT_EQ(Building().walls[partition]->GetEnd(), 39 * Foot);

  tools_.SelectAll();
  editor_.Select({.walls = {partition}});  // as if selected in the elevation
  Drag({25, 12}, {25, 14}, Shift);
  EXPECT_EQ(Building().blocks[0]->GetOrigin(), WPoint(60, 24));
  EXPECT_EQ(Building().walls[partition]->GetPlaneCoordinate(), 14 * Foot);
}

TEST_F(WallDrawing, AForceTransferWallKeepsItsMinimumWidthNextToOpenings) {
  Drag({10, 0}, {10, 24});
  Drag({10, 10}, {30, 10});
  const int partition = editor_.GetSelection().GetReferenceWall();
  WShearWall& wall = *content_.structure.walls[partition];
  wall.type = WallType::ForceTransfer;
  const float floor = wall.GetBaseElevation();
  ASSERT_TRUE(wall.AddOpening({200, 120, floor + 70}, {240, 120, floor + 40}, {WOpeningSide(1), WOpeningSide(1)}));
  Drag({30, 10}, {28, 10.2f}, Shift);
  EXPECT_EQ(Building().walls[partition]->GetEnd(), 28 * Foot);
  EXPECT_EQ(tools_.GetRemark(), "");
  Drag({28, 10}, {21, 10.2f}, Shift);
  EXPECT_EQ(Building().walls[partition]->GetEnd(), 28 * Foot);
  EXPECT_NE(tools_.GetRemark().find("beside an opening"), std::string::npos) << tools_.GetRemark();
}

// A wall that is drawn over part of another one has that wall's construction, or that of
// the standard wall if the settings say so.
TEST_F(WallDrawing, AWallDrawnOverAnotherMayHaveTheStandardConstruction) {
  editor_.getWallModels = [] {
    WallModels models;
    models.exterior.type = models.interior.type = WallType::Segmented;
    models.exterior.spacing = 12;
    return models;
  };
  content_.settings.design.sameMaterials = false;
  const int south = 2;
  content_.structure.walls[south]->spacing = 19.2f;
  for (const bool fromStandard : {false, true}) {
    content_.settings.buildingDefaults.wallsFromStandard = fromStandard;
    Drag({10, 0}, {18, 0});
    ASSERT_EQ(CountWalls(), 6);
    EXPECT_EQ(SelectedWall().GetStart(), 10 * Foot);
    EXPECT_FALSE(SelectedWall().IsInterior());
    EXPECT_EQ(SelectedWall().spacing, fromStandard ? 12 : 19.2f);
    EXPECT_EQ(Building().walls[south]->spacing, 19.2f);
    editor_.Undo();
  }
}

TEST_F(WallDrawing, NewWallsFollowTheirShearLineIfTheSettingsSaySo) {
  editor_.getWallModels = [] {
    WallModels models;
    models.interior.type = WallType::Segmented;
    return models;
  };
  for (const bool alike : {false, true}) {
    content_.settings.design.sameMaterials = alike;
    Drag({10, 0}, {10, 8});
    content_.structure.walls[editor_.GetSelection().GetReferenceWall()]->spacing = 19.2f;
    Drag({10, 14}, {10, 24});
    EXPECT_EQ(SelectedWall().spacing == 19.2f, alike);
    editor_.Undo();
    editor_.Undo();
  }
}

// US: all walls of a shear line have the same kind of sheathing on a side, but the panels may differ.
TEST_F(WallDrawing, AWallThatIsMovedToALineGetsItsKindOfSheathing) {
  std::vector<std::string> told;
  editor_.onNotice = [&](const std::string& notice) { told.push_back(notice); };
  Drag({10, 0}, {10, 8});
  Drag({20, 14}, {20, 24});
  const int stays = 4, comes = 5;
  for (const int wall : {stays, comes}) content_.structure.walls[wall]->type = WallType::Segmented;
  ISheathing &panel = content_.structure.walls[stays]->sides[0].sheathing,
             &gypsum = content_.structure.walls[comes]->sides[0].sheathing;
  panel.material = SheathingMaterial::StructuralSheathing;
  gypsum.material = SheathingMaterial::GypsumWallboard;
  Drag({20, 19}, {10, 19}, Shift);
  ASSERT_EQ(FindLineOfWall(Building().lines, stays), FindLineOfWall(Building().lines, comes));
  EXPECT_EQ(Building().walls[comes]->sides[0].sheathing.GetDesignClass(), SheathingClass::WoodPanel);
  EXPECT_EQ(Building().walls[stays]->sides[0].sheathing.GetDesignClass(), SheathingClass::WoodPanel);
  ASSERT_EQ(told.size(), 1u);
  EXPECT_NE(told[0].find("same kind"), std::string::npos) << told[0];
}

TEST_F(WallDrawing, ClicksSelectWalls) {
  Click(20, 0);
  EXPECT_EQ(editor_.GetSelection().walls, std::vector<int>{2});
  Click(0, 12, Ctrl);
  EXPECT_EQ(editor_.GetSelection().walls, (std::vector<int>{2, 3}));
  Click(20, 0, Ctrl);
  EXPECT_EQ(editor_.GetSelection().walls, std::vector<int>{3});
  Click(20, 12);
  EXPECT_TRUE(editor_.GetSelection().walls.empty());
  EXPECT_FALSE(editor_.CanUndo());
}

TEST_F(WallDrawing, OpeningsAreCutAlongAWall) {
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Openings));
  Drag({10, 0.2f}, {13, 1});
  ASSERT_EQ(Building().walls[2]->openings.size(), 1u);
  const WOpening& opening = Building().walls[2]->openings[0];
  EXPECT_EQ(opening.GetStart(), 120);
  EXPECT_EQ(opening.GetLength(), 36);
  EXPECT_EQ(opening.GetBottomOffset(*Building().walls[2]), content_.settings.buildingDefaults.sillHeight);
  EXPECT_EQ(editor_.GetSelection().opening, 0);
  Drag({12, 0}, {15, 0});  // begins on the first opening, so no other one is added
  EXPECT_EQ(Building().walls[2]->openings.size(), 1u);
  Drag({38, 0}, {45, 0});  // dragged beyond the end of the wall, where the opening ends
  ASSERT_EQ(Building().walls[2]->openings.size(), 2u);
  EXPECT_EQ(Building().walls[2]->openings[1].GetEnd(), 480);
  Click(11, 0);
  EXPECT_EQ(editor_.GetSelection().opening, 0);
  tools_.Delete();
  EXPECT_EQ(Building().walls[2]->openings.size(), 1u);
  editor_.Undo();
  EXPECT_EQ(Building().walls[2]->openings.size(), 2u);
}

// The program that only generates loads ignores openings in inner walls.
TEST_F(WallDrawing, InnerWallsHaveOpeningsOnlyInProgramsThatUseThem) {
  Drag({10, 0}, {10, 24});
  const WShearWall& inner = SelectedWall();
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Openings));
  for (const ProgramId program : {ProgramId::Pavrel, ProgramId::Tolvane}) {
    const SetRevert running(RunningProgram, program);
    Drag({10, 5}, {10, 9});
    EXPECT_EQ(inner.openings.empty(), program == ProgramId::Pavrel);
  }
}

TEST_F(WallDrawing, LostOpeningsAreReported) {
  std::vector<std::string> told;
  editor_.onNotice = [&](const std::string& notice) { told.push_back(notice); };
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Openings));
  Drag({5, 0}, {9, 0});
  Drag({30, 0}, {38, 0});
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Walls));
  for (const float corner : {39.0f, 33.0f}) {
    Drag({corner == 39 ? 40.0f : 39.0f, 0}, {corner, 0}, Shift);
    EXPECT_EQ(Building().walls[2]->GetEnd(), corner * Foot);
    EXPECT_EQ(Building().walls[2]->openings.size(), corner == 39 ? 2u : 1u);
    EXPECT_EQ(told.size(), corner == 39 ? 0u : 1u);
  }
  EXPECT_NE(told.at(0).find("deleted: opening 2 of wall " + Building().walls[2]->GetBaseName() + " on level 1."),
            std::string::npos)
      << told[0];
}

// A wall is drawn over a window of the same length. The window stays in this
// wall, and is also copied to the next level.
TEST_F(WallDrawing, AWallDrawnOverAWindowLeavesTheWindow) {
  std::vector<std::string> told;
  editor_.onNotice = [&](const std::string& notice) { told.push_back(notice); };
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Openings));
  Drag({9, 0}, {31, 0});
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Walls));
  Drag({9, 0}, {31, 0});
  ASSERT_EQ(CountWalls(), 6) << tools_.GetRemark();
  ASSERT_EQ(SelectedWall().openings.size(), 1u);
  EXPECT_FLOAT_EQ(SelectedWall().openings[0].GetLength(), 22 * Foot);
  EXPECT_FLOAT_EQ(SelectedWall().GetLength(), 22 * Foot);
  const int window = editor_.GetSelection().GetReferenceWall();
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    EXPECT_TRUE(content.structure.walls[window]->ChangeOpening(0, WOpeningDimension::Height, 40));
    SetLevelCount(content.structure, 0, 2, {.height = 96, .floorDepth = 10});
    return {};
  });
  EXPECT_FALSE(editor_.CopyLevelUp());
  EXPECT_EQ(std::ranges::count_if(Building().walls, [](const WShearWall* wall) { return wall->openings.size() == 1; }),
            2);
  EXPECT_TRUE(told.empty()) << told[0];
}

// If an outer wall is moved, the user can move the walls above it too. Otherwise a later design fails because a
// wall has no support, and nobody knows why.
TEST_F(WallDrawing, AnOuterWallMovesUpperWallsIfTheUserAgrees) {
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    SetLevelCount(content.structure, 0, 2, {.height = 96, .floorDepth = 10});
    return {};
  });
  ASSERT_FALSE(editor_.CopyLevelUp());
  editor_.SetLevel(1);
  const auto getPlaces = [&] {
    std::vector<float> places;
    for (const WShearWall* wall : Building().walls)
      if (wall->faceIndex == WFaceIndex::South) places.push_back(wall->GetPlaneCoordinate() / Foot);
    return places;
  };
  Click(20, 0);
  for (const Answer answer : {Answer::No, Answer::Yes}) {
    const ScriptedUser user{answer};
    Drag({20, 0}, {20, -2}, Shift);
    EXPECT_EQ(user.asked.size(), 1u);
    EXPECT_EQ(getPlaces(), (std::vector<float>{-2, answer == Answer::Yes ? -2.f : 0.f}));
    editor_.Undo();
    EXPECT_EQ(getPlaces(), (std::vector<float>{0, 0}));
  }
  // Moving the end of a wall also moves the outer wall that meets it there, and the walls above that one.
  Click(0, 12);
  const ScriptedUser user{Answer::Yes};
  Drag({0, 0}, {0, -2}, Shift);
  EXPECT_EQ(getPlaces(), (std::vector<float>{-2, -2}));
  editor_.SetLevel(2);
  Click(20, -2);
  Drag({20, -2}, {20, -3}, Shift);
  EXPECT_EQ(user.asked.size(), 1u);  // no wall stands above the one that is moved
}

// The user should know how long a deletion can be undone, before it is too late.
TEST_F(WallDrawing, TheStatusLineStatesHowLongADeletionCanBeUndone) {
  const auto isTold = [&] { return GetNextStep(editor_, {}).find("restores what you deleted") != std::string::npos; };
  Drag({10, 0}, {10, 24});
  EXPECT_FALSE(isTold());
  tools_.Delete();
  EXPECT_TRUE(isTold());
  editor_.Undo();
  EXPECT_FALSE(isTold());
  tools_.Delete();
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Openings));
  EXPECT_FALSE(isTold());
}

TEST_F(WallDrawing, MovingAnOuterWallInwardsReportsOpeningsInItsWay) {
  std::vector<std::string> told;
  editor_.onNotice = [&](const std::string& notice) { told.push_back(notice); };
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Openings));
  Drag({5, 0}, {9, 0});
  Drag({30, 0}, {38, 0});
  Drag({30, 24}, {38, 24});
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Walls));
  const auto at = [&](WFaceIndex face) {
    return Building().walls.MatchIndices([&](const WShearWall& wall) { return wall.faceIndex == face; }).at(0);
  };
  const auto move = [&](float to) {
    EXPECT_FALSE(editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) {
      return MoveWallAcross(editor_, content, at(WFaceIndex::East), to * Foot, {});
    }));
  };
  const std::string south = Building().walls[at(WFaceIndex::South)]->GetBaseName(),
                    north = Building().walls[at(WFaceIndex::North)]->GetBaseName();
  move(39);
  EXPECT_TRUE(told.empty());
  move(33);
  ASSERT_EQ(told.size(), 1u);
  EXPECT_NE(told[0].find("opening 2 of wall " + south + " on level 1"), std::string::npos) << told[0];
  EXPECT_NE(told[0].find("opening 1 of wall " + north + " on level 1"), std::string::npos) << told[0];
  EXPECT_EQ(told[0].find("opening 1 of wall " + south), std::string::npos) << told[0];
}

TEST_F(WallDrawing, AnOpeningKeepsItsTopWhenItsBottomIsRaised) {
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Openings));
  const LayoutSettings settings;
  LayoutInput input{editor_, settings, GetLayoutFeatures()};
  OpeningChoices choices;
  const auto enter = [&](int control, const char* text) {
    return ApplyOpenings(input, choices, {.control = control, .text = text});
  };
  Drag({10, 0}, {13, 0});
  EXPECT_FALSE(enter(OpeningForm::Bottom, "0"));
  EXPECT_FALSE(enter(OpeningForm::Height, "6.5"));
  Drag({20, 0}, {24, 0});  // a window next to the door, at first equally high
  const WShearWall& wall = *Building().walls[2];
  ASSERT_EQ(wall.openings.size(), 2u);
  EXPECT_EQ(wall.openings[1].GetHeight(WHeightOf::Lower), 78);
  EXPECT_FALSE(enter(OpeningForm::Bottom, "3"));
  EXPECT_EQ(wall.openings[1].GetBottomOffset(wall), 36);
  EXPECT_EQ(wall.openings[1].GetHeight(WHeightOf::Lower), 42);
  // `enter` returns a refusal, since the bottom would be above the top of the opening.
  EXPECT_TRUE(enter(OpeningForm::Bottom, "7"));
  EXPECT_EQ(wall.openings[0].GetHeight(WHeightOf::Lower), 78);
}

TEST(ViewArea, HasAMinimumSizeWhenZoomed) {
  LayoutViewSettings view;
  view.left = view.bottom = 0, view.right = 100, view.top = 80;
  view.zoomStep = 0.5f;
  ZoomArea(view, Zoom::In);
  EXPECT_EQ((std::array{view.left, view.right, view.bottom, view.top}), (std::array{25.0f, 75.0f, 20.0f, 60.0f}));
  ZoomArea(view, Zoom::Out);
  EXPECT_EQ((std::array{view.left, view.right, view.bottom, view.top}), (std::array{12.5f, 87.5f, 10.0f, 70.0f}));
  view.zoomStep = 1;  // the greatest zoom step that the user can set
  ZoomArea(view, Zoom::In);
  EXPECT_GT(view.right, view.left + 1);
}

}  // namespace
