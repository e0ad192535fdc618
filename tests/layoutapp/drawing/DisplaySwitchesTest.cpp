// Tests that every option for a view changes that view, for some building and at some step of the work.
#include <gtest/gtest.h>

#include "building/structure/FramingEdits.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/units/RegionScope.h"
#include "layoutapp/drawing/ElevationDrawing.h"
#include "layoutapp/drawing/PlanDrawing.h"
#include "layoutapp/editor/DisplaySwitches.h"
#include "layoutapp/editor/LayoutCommands.h"
#include "tests/building/PlainHouse.h"
#include "tests/building/SmallBuilding.h"
#include "tests/layoutapp/TolvaneTexts.h"
#include "tests/layoutapp/report/ReportHouse.h"

namespace {

float Inches(float length) {
  return ToInternalLength(length, Imperial, Scale::Inch);
}

// Cuts an opening into each wall. An opening of the upper storey begins above one of the lower storey, and ends above a
// wall segment. Also adds an inner wall to the upper storey, with no wall below it.
void CutOpenings(WStructure& house) {
  for (WShearWall* wall : house.walls) {
    const auto at = [&](float along, float height) {
      WPoint place = wall->GetBaseLine().GetPointAtPlanDistance(Inches(along));
      place.z = wall->GetBaseElevation() + Inches(height);
      return place;
    };
    wall->openings.clear();
    wall->AddOpening(at(wall->level == 1 ? 24 : 42, 80), at(wall->level == 1 ? 60 : 90, 36),
                     {WOpeningSide(1), WOpeningSide(1)});
    wall->standardWallName = "Outer";
  }
  const int inner = AddWall(house, {Inches(200), 0}, {Inches(200), Inches(360)}, 2);
  house.walls[inner]->CopyConstruction(*house.walls[0]);
  house.walls[inner]->name = "inner";
}

struct DrawnHouse : ReportHouse {
  explicit DrawnHouse(const WStructure& drawn) : ReportHouse(drawn) {
    content.progress.hasBlocks = content.progress.wallsSetUp = content.progress.roofsSetUp = true;
  }
  void GenerateAndDesign(WWindMethod method) {
    WStructure& house = content.structure;
    SetWallTypes(WallType::Segmented);
    CutOpenings(house);
    house.walls[1]->type = WallType::ForceTransfer;
    house.walls[2]->type = WallType::Proprietary;
    AddBeam(house, 1, house.walls[0]->GetLowEnd(), house.walls[0]->GetHighEnd(), WMember(), Inches(1));
    AddColumn(house, 1, house.walls[0]->GetLowEnd(), WMember());
    UpdateShearLines(house, {});
    SetHolddown({});
    settings.windMethod = method;
    if (IsUSA()) house.site.seismic.acceleration = {1.5f, 0.6f, 0.6f};
    GenerateAll();
    for (WLoadType type : {WLoadType::WindUplift, WLoadType::Dead}) {
      WLoad& load = AddFaceLoad(content.structure, {.type = type, .end = Inches(200), .atStart = 2, .atEnd = 2});
      load.SetExtentKind(WExtentKind::ShearLine);
    }
    Design();
    // In Canada, the force with overstrength on a lintel depends on the strength of the walls above, which is unknown
    // here. The test increases this force by hand, so that it differs from the force without overstrength.
    BuildingDesignResults found = *results.design;
    for (HolddownResult& force : found.holddowns)
      if (force.lintel && IsCanada()) force.overstrengthTotal *= 1.5f;
    results.design = std::make_shared<BuildingDesignResults>(std::move(found));
    content.settings.design = settings;
  }
};

class EverySwitch : public testing::TestWithParam<REGION> {
 protected:
  ShownDrawing Draw(LayoutTab tab) const {
    const DrawingInput input{house_->content, selection_, options_, view_, house_->results.design.get()};
    return tab == LayoutTab::Plan ? DescribePlan(input) : DescribeElevation(input);
  }

  // True if the switch changes the drawing. Some switches choose one of several cases, such as wind or earthquakes. The
  // chosen case can't be switched off, so its switch is tried after choosing each of the other cases.
  bool Works(const DisplaySwitch& which, LayoutTab tab, const ShownDrawing& shown) {
    LayoutContent& content = house_->content;
    LoadDisplay& loads = content.settings.loadDisplay;
    if (!IsOffered(which, content, options_)) return false;
    const SetRevert keptOptions(options_, LayoutOptions(options_));
    const SetRevert keptLoads(loads, LoadDisplay(loads));
    const bool wasOn = IsOn(which, options_, loads);
    const LoadDisplay first = loads;
    Toggle(which, options_, loads);
    if (IsOn(which, options_, loads) != wasOn) return Draw(tab) != shown;
    for (int command = LayoutCommand::FirstLoad; command <= LayoutCommand::LastLoad; ++command) {
      const auto other = FindDisplaySwitch(command, tab);
      if (!other || !IsOffered(*other, content, options_)) continue;
      loads = first;
      Toggle(*other, options_, loads);
      if (IsOn(which, options_, loads)) continue;
      const ShownDrawing without = Draw(tab);
      Toggle(which, options_, loads);
      if (Draw(tab) != without) return true;
    }
    return false;
  }

  // Keeps only those switches in the list that never change the drawing. What a switch changes depends on the loads
  // shown, so it is tried with each kind of loads, on one level and on both, and on each line.
  void EraseWorking(std::vector<DisplaySwitch>& switches, LayoutTab tab) {
    using enum LoadOption;
    LayoutContent& content = house_->content;
    for (const LayoutAction action :
         {LayoutAction::Loads, LayoutAction::Generation, LayoutAction::Walls, LayoutAction::Roofs})
      for (const LoadOption kind : {Wind, Seismic})
        for (const LoadOption diaphragm : {FlexibleDiaphragm, RigidDiaphragm})
          for (const int place : {0, 1, 2, 3}) {
            content.settings.loadDisplay = {};
            for (const LoadDisplay::Group group : {LoadDisplay::Plan, LoadDisplay::Elevation})
              for (const LoadOption option : {kind, diaphragm}) content.settings.loadDisplay.Set(group, option, true);
            options_.elevation[ElevationSwitch::BlockRoofs] = kind == Wind;
            content.action = action;
            content.level = 1 + place % 2;
            view_.line = place;
            view_.elevationLevels = {1, diaphragm == FlexibleDiaphragm ? 1 : 2};
            if (switches.empty()) return;
            const ShownDrawing shown = Draw(tab);
            std::erase_if(switches, [&](const DisplaySwitch& which) { return Works(which, tab, shown); });
          }
  }

  void ExpectAllWork(ProgramId program, const std::vector<DrawnHouse*>& houses) {
    const SetRevert running(RunningProgram, program);
    for (const LayoutTab tab : {LayoutTab::Plan, LayoutTab::Elevation}) {
      std::vector<DisplaySwitch> idle;
      for (int command = LayoutCommand::FirstPicture; command <= LayoutCommand::LastLoad; ++command)
        if (const auto found = FindDisplaySwitch(command, tab)) idle.push_back(*found);
      for (DrawnHouse* house : houses) {
        house_ = house;
        EraseWorking(idle, tab);
      }
      for (const DisplaySwitch& which : idle)
        ADD_FAILURE() << which.name << " does nothing in the " << (tab == LayoutTab::Plan ? "plan" : "elevation")
                      << " of program " << static_cast<int>(program);
    }
  }

  const TolvaneTexts texts_;
  const RegionScope region_{GetParam()};
  DrawnHouse* house_ = nullptr;
  LayoutSelection selection_;
  LayoutOptions options_;
  LayoutView view_;
};
INSTANTIATE_TEST_SUITE_P(InBothCountries, EverySwitch, testing::Values(REGION::USA, REGION::Canada));

}  // namespace

TEST_P(EverySwitch, ChangesWhatItsViewShows) {
  // The building of three storeys is high enough for partial wind.
  DrawnHouse house(MakeHouse()), block(Build({.levels = 2})), high(Build({.levels = 3}));
  house.GenerateAndDesign(IsUSA() ? WWindMethod::AsceGeneral : WWindMethod::General);
  block.GenerateAndDesign(IsUSA() ? WWindMethod::AsceLowRise : WWindMethod::LowRise);
  high.GenerateAndDesign(IsUSA() ? WWindMethod::AsceGeneral : WWindMethod::General);
  for (const ProgramId program : {ProgramId::Tolvane, ProgramId::ShearWalls, ProgramId::Pavrel})
    ExpectAllWork(program, {&house, &block, &high});

  // Tests the switches for critical forces and for wind on components once more: they must change the plan in the
  // loads step, and not only in another step.
  house_ = &house;
  house.content.action = LayoutAction::Loads;
  LoadDisplay& loads = house.content.settings.loadDisplay;
  loads = {};
  const ShownDrawing all = Draw(LayoutTab::Plan);
  loads.criticalOnly = true;
  EXPECT_TRUE(Draw(LayoutTab::Plan) != all);
  loads = {};
  loads.options[LoadDisplay::Plan][LoadOption::Cladding] = false;
  EXPECT_TRUE(Draw(LayoutTab::Plan) != all);
}

TEST(DisplaySwitches, PlanAndElevationShowTheSameKindOfForces) {
  LayoutOptions options;
  LoadDisplay loads;
  const auto toggle = [&](LoadOption option, LayoutTab tab) {
    Toggle(*FindDisplaySwitch(LayoutCommand::FirstLoad + static_cast<int>(option), tab), options, loads);
  };
  toggle(LoadOption::Seismic, LayoutTab::Elevation);
  toggle(LoadOption::RigidDiaphragm, LayoutTab::Plan);
  toggle(LoadOption::Dead, LayoutTab::Elevation);
  for (const LoadDisplay::Group group : {LoadDisplay::Plan, LoadDisplay::Elevation}) {
    EXPECT_TRUE(loads.Shows(group, LoadOption::Seismic) && loads.Shows(group, LoadOption::RigidDiaphragm)) << group;
    EXPECT_FALSE(loads.Shows(group, LoadOption::Wind) || loads.Shows(group, LoadOption::FlexibleDiaphragm)) << group;
  }
  EXPECT_TRUE(loads.Shows(LoadDisplay::Plan, LoadOption::Dead));
}

// Canada: an inner wall would bring the braced wall bands close enough together. But in one house this wall consists
// mostly of an opening, and in the other its panels are too thin.
TEST_P(EverySwitch, ChangesTheDrawingOfBracedWalls) {
  if (IsUSA()) return;
  DrawnHouse open(Build({.length = 12000 / 25.4f, .width = 7600 / 25.4f})), thin = open;
  for (DrawnHouse* house : {&open, &thin}) {
    WStructure& structure = house->content.structure;
    structure.walls[AddWall(structure, {6000, 0}, {6000, 7600})]->CopyConstruction(*structure.walls[0]);
    for (WShearWall* wall : structure.walls) {
      wall->type = WallType::Segmented;
      wall->standardWallName = "Outer";
      wall->sides[0].sheathing = {.material = SheathingMaterial::Osb, .thickness = 12.5f};
      wall->sides[0].fastening = {.kind = FastenerKind::PowerDrivenNail,
                                  .customDiameter = 3.05f,
                                  .customLength = 63,
                                  .blocked = true,
                                  .edgeSpacing = 150,
                                  .fieldSpacing = 300};
    }
    WShearWall& inner = *structure.walls[4];
    inner.sides[0].sheathing.thickness = house == &thin ? 7.5f : 12.5f;
    WPoint low = inner.GetLowEnd() + WPoint(0, 700), high = low + WPoint(0, 6000, 2000);
    if (house == &open) inner.AddOpening(low, high, {WOpeningSide(1), WOpeningSide(1)});
    structure.site.general.bracedByLength = true;
    UpdateShearLines(structure, {});
  }
  ExpectAllWork(ProgramId::Strutwell, {&open, &thin});
}
