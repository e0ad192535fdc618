// Tests the program for braced walls: its plan and its report have to show the braced wall bands that it finds.
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "building/bracing/BracedBands.h"
#include "common/edition/Program.h"
#include "common/units/RegionScope.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/drawing/PlanDrawing.h"
#include "layoutapp/files/LayoutFile.h"
#include "layoutapp/report/BuildingReport.h"
#include "tests/building/PlainHouse.h"
#include "tests/building/SmallBuilding.h"
#include "tests/platform/core/TestFolder.h"

TEST(BracedBandDrawing, PlanAndReportShowEveryBand) {
  const RegionScope canada(REGION::Canada);
  const SetRevert program(RunningProgram, ProgramId::Strutwell);
  LayoutContent content;
  content.structure = Build({.length = 10000 / 25.4f, .width = 7600 / 25.4f});
  for (WShearWall* wall : content.structure.walls) wall->type = WallType::Segmented;
  content.action = LayoutAction::Walls;
  content.level = 1;
  LayoutOptions options;
  const ShownDrawing drawing = DescribePlan({content, {}, options, {}});
  const auto isCentreLine = [](const ShownShape& shape) { return shape.line == ShapeLine::Dotted; };
  EXPECT_EQ(std::ranges::count_if(drawing.picture.shapes, isCentreLine), 4);

  std::string report;
  for (const DocumentSection& section : BuildBuildingReport(BuildingReportInput(content, {}, {})))
    if (section.title == "Braced Wall Bands") report = Describe(section);
  for (const char* text : {"Level 1", "Required Length", "Lreq'd", "\nA | ", "\nB | ", "\n1 | ", "\n2 | "})
    EXPECT_NE(report.find(text), std::string::npos) << report;
}

// If the user ticks the box for a basement in the form for braced walls, the house
// gets a lower level with foundation walls.
TEST(BracedWallsForm, ABasementStandsOnFoundationWalls) {
  const RegionScope canada(REGION::Canada);
  const SetRevert program(RunningProgram, ProgramId::Strutwell);
  LayoutContent content;
  content.structure = Build({.length = 10000 / 25.4f, .width = 7600 / 25.4f});
  content.action = LayoutAction::Walls;
  LayoutEditor editor(content);
  const LayoutSettings settings;
  LayoutInput input{editor, settings, GetLayoutFeatures()};
  const auto enter = [&](int control, const std::string& text) {
    return BracingInput.apply(input, MakeEntry(*FindField(BracingInput.describe(input), control), text));
  };
  content.structure.walls[0]->StopResisting();
  EXPECT_FALSE(BracingInput.apply(input, {.control = BlockForm::Basement, .checked = true}));
  ASSERT_EQ(content.structure.GetLevelCount(), 2);
  const TestFolder folder;
  LayoutContent drawn = content;  // a copy of the building, without its walls
  for (int wall = drawn.structure.walls.GetSize(); wall-- > 0;) drawn.structure.RemoveWall(wall);
  UpdateShearLines(drawn.structure, {});
  WriteLayoutFile(folder.path + "/Drawn.qswc", drawn);
  EXPECT_NE(ReadLayoutFile(folder.path + "/Drawn.qswc", settings).content.structure.bracingOption, 0);
  for (const WShearWall* wall : content.structure.walls) EXPECT_TRUE(IsSpecialWall(*wall));
  EXPECT_EQ(FindField(LevelInput.describe(input), BlockForm::Caption[0])->text, "Basement");
  EXPECT_FALSE(LevelInput.apply(input, {.control = BlockForm::Levels, .index = 0}));
  EXPECT_EQ(content.structure.GetLevelCount(), 2);
  WriteLayoutFile(folder.path + "/House.qswc", content);
  EXPECT_NE(ReadLayoutFile(folder.path + "/House.qswc", settings).content.structure.bracingOption, 0);

  const auto construction = [&] { return FindField(BracingInput.describe(input), BlockForm::Construction)->GetText(); };
  EXPECT_EQ(construction(), "Normal weight construction");
  EXPECT_FALSE(enter(BlockForm::FloorLoad, "1.2"));
  EXPECT_EQ(construction(), "Heavy weight construction");
  EXPECT_FALSE(enter(BlockForm::Veneer[1], "Masonry bottom storey, 1 face, fully clad"));
  EXPECT_EQ(content.structure.site.general.veneer[1], 10);
  EXPECT_EQ(construction(), "Veneer clad construction");
  // A veneer that was chosen for a higher house still counts, so the form still shows it.
  content.structure.site.general.veneer[1] = 8;
  EXPECT_EQ(FindField(BracingInput.describe(input), BlockForm::Veneer[1])->GetText(),
            "Masonry bottom 2 storeys, 1 face, partially clad");

  EXPECT_FALSE(BracingInput.apply(input, {.control = BlockForm::Basement, .checked = false}));
  for (const WShearWall* wall : content.structure.walls)
    EXPECT_EQ(wall->IsShearWall(), wall != content.structure.walls[0]);
}

// An inner wall braces the basement, so the storey above needs one in the same place.
TEST(BracedBandDrawing, AMissingBandAboveABasementIsShown) {
  const RegionScope canada(REGION::Canada);
  const SetRevert program(RunningProgram, ProgramId::Strutwell);
  LayoutContent content;
  WStructure& structure = content.structure = Build({.levels = 2, .length = 12000 / 25.4f, .width = 16000 / 25.4f});
  structure.bracingOption = 1;
  content.action = LayoutAction::Walls;
  content.level = 2;
  LayoutOptions options;
  const auto countOrange = [&] {
    return std::ranges::count_if(DescribePlan({content, {}, options, {}}).picture.shapes, [](const ShownShape& shape) {
      return shape.item == ShownItem::Line && shape.fill == ShapeFill::Solid &&
             shape.style.colour == ItemColour::Orange;
    });
  };
  const auto addInner = [&](int level) {
    structure.walls[AddWall(structure, {0, 8000}, {12000, 8000}, level)]->CopyConstruction(*structure.walls[0]);
    UpdateShearLines(structure, {});
  };
  EXPECT_EQ(countOrange(), 0);
  addInner(1);
  EXPECT_EQ(countOrange(), 1);
  addInner(2);
  EXPECT_EQ(countOrange(), 0);
}

TEST(BracedBandDrawing, WallsShowWhyTheyDoNotBrace) {
  const RegionScope canada(REGION::Canada);
  const SetRevert program(RunningProgram, ProgramId::Strutwell);
  LayoutContent content;
  content.structure = Build({.length = 10000 / 25.4f, .width = 7600 / 25.4f});
  content.action = LayoutAction::Walls;
  content.level = 1;
  for (WShearWall* wall : content.structure.walls) {
    wall->type = WallType::Segmented;
    wall->sides[0].sheathing = {.material = SheathingMaterial::Osb, .thickness = 7.5f};
  }
  LayoutOptions options;
  const auto getColours = [&] {
    std::set<ItemColour> colours;
    for (const ShownShape& shape : DescribePlan({content, {}, options, {}}).picture.shapes)
      if (shape.item == ShownItem::Wall && shape.fill == ShapeFill::Solid) colours.insert(shape.style.colour);
    return colours;
  };
  EXPECT_EQ(getColours(), std::set{ItemColour::Red});  // red: panels of 7.5 mm are too thin to brace
  for (WShearWall* wall : content.structure.walls) wall->type = WallType::Proprietary;
  EXPECT_EQ(getColours(), std::set{ItemColour::Grey});
}
