// Tests what the drawings state about designed walls, with results that are filled in by hand.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <set>

#include "building/lateral/FindingCode.h"
#include "building/lines/LineQueries.h"
#include "building/site/FollowSite.h"
#include "building/structure/BuildingQueries.h"
#include "common/base/SetRevert.h"
#include "common/units/QuantityText.h"
#include "common/units/RegionScope.h"
#include "layoutapp/document/ShownForces.h"
#include "layoutapp/drawing/ElevationDrawing.h"
#include "layoutapp/drawing/PlanDrawing.h"
#include "platform/core/Text.h"
#include "tests/building/House.h"
#include "tests/building/OneBlock.h"
#include "tests/layoutapp/TolvaneTexts.h"

namespace {

class DesignDrawing : public testing::Test {
 protected:
  DesignDrawing() {
    content_.structure = MakeHouse();
    content_.action = LayoutAction::Walls;
    const WStructure& structure = content_.structure;
    results_.designed = true;
    results_.structure = std::make_shared<const WStructure>(structure);
    results_.walls.resize(structure.walls.GetSize());
    results_.lines.resize(structure.lines.size());
    for (LineResults& line : results_.lines) line.levels.resize(structure.GetLevelCount());
    results_.storeys.resize(structure.GetLevelCount());
    results_.loads.walls.resize(structure.walls.GetSize());
    results_.loads.lines.resize(structure.lines.size());
    results_.loads.faces.resize(structure.GetLevelCount());
    for (WallResults& wall : results_.walls)
      for (WallDesign& design : wall.designs) design.made = true, design.shear = CheckStatus::Passed;
  }
  DrawingInput Input() const { return {content_, selection_, options_, view_, &results_}; }
  // Adds a wind force on a line of level 1.
  WLoad& AddLineForce(int line, WWindSide side, float force) {
    const WShearLine& along = content_.structure.lines[static_cast<size_t>(line)];
    WLoad& load = *results_.loads.lines[static_cast<size_t>(line)].forces.AddNew();
    load.GetLine().Set(along.GetOrientation(), along.GetConstant(), 0, 0);
    load.SetLoadType(WLoadType::WindShear);
    load.SetForceKind(WForceKind::LineForce);
    load.SetDistribution(WDistribution::Point);
    load.SetStage(WLoadStage::Accumulated);
    load.SetWindSide(side);
    load.SetLevel(1);
    load.SetMagnitudes(force);
    return load;
  }
  static std::string Read(const ShownKey& key) {
    std::string text;
    for (const KeyBlock& block : key)
      for (const KeyEntry& entry : block.entries) text += entry.text + "\n";
    return text;
  }

  const TolvaneTexts texts_;
  const RegionScope region_{REGION::USA};
  LayoutContent content_;
  LayoutSelection selection_;
  LayoutOptions options_;
  LayoutView view_;
  BuildingDesignResults results_;
};

TEST_F(DesignDrawing, OnlyAFailedWallIsRedAndTheKeyExplainsThis) {
  const auto countRed = [](const ShownDrawing& drawing) {
    return std::ranges::count(drawing.picture.shapes, ShownAs::Fails, &ShownShape::reason);
  };
  ShownDrawing drawing = DescribePlan(Input());
  EXPECT_EQ(countRed(drawing), 0);
  EXPECT_EQ(Read(drawing.below).find("Red"), std::string::npos);

  results_.walls[0].designs(DesignRow::SeismicSide0, WDiaphragmMode::Rigid).shear = CheckStatus::Failed;
  drawing = DescribePlan(Input());
  EXPECT_GT(countRed(drawing), 0);
  for (const ShownShape& shape : drawing.picture.shapes)
    if (shape.reason == ShownAs::Fails) EXPECT_EQ(shape.index, 0);
  EXPECT_NE(Read(drawing.below).find("Red = Capacity failure."), std::string::npos);
  // While loads are generated, the plan marks only walls that fail under the loads shown. It shows wind until the user
  // chooses seismic loads, and this wall fails only in an earthquake.
  content_.action = LayoutAction::Generation;
  EXPECT_EQ(Read(DescribePlan(Input()).below).find("Red"), std::string::npos);
  content_.settings.loadDisplay.Set(LoadDisplay::Plan, LoadOption::Seismic, true);
  EXPECT_NE(Read(DescribePlan(Input()).below).find("Red = Capacity failure for seismic design."), std::string::npos);
  content_.action = LayoutAction::Walls;
  results_.designed = false;  // the results have forces, but no strengths
  EXPECT_EQ(countRed(DescribePlan(Input())), 0);
}

// A wall, all walls of a line, or all walls of a storey may fail. The drawings
// then state the loads under which they fail.
TEST_F(DesignDrawing, WallsWithFailedEndsOrDriftAreRed) {
  const int level = content_.structure.walls[0]->level;
  const int line = FindLineOfWall(content_.structure.lines, 0);
  struct Case {
    RunFinding finding;
    bool others;  // whether walls other than the first fail too
  };
  for (const Case& each : {Case{{.code = FindingCode::HolddownFailed, .wall = 0}, false},
                           {{.code = FindingCode::DriftFailed, .level = level, .line = line}, false},
                           {{.code = FindingCode::StoreyLeans, .level = level}, true}}) {
    RunFinding finding = each.finding;
    finding.severity = RunFinding::Severity::Failure;
    finding.cases = {WForceGroup::Seismic, WDiaphragmMode::Rigid};
    results_.findings = {finding};
    content_.settings.loadDisplay = LoadDisplay();
    content_.action = LayoutAction::Walls;
    const ShownDrawing plan = DescribePlan(Input());
    std::set<int> red;
    for (const ShownShape& shape : plan.picture.shapes)
      if (shape.reason == ShownAs::Fails) red.insert(shape.index);
    EXPECT_TRUE(red.contains(0));
    EXPECT_EQ(red.size() > 1, each.others);
    EXPECT_NE(Read(plan.below).find("Red = Failure"), std::string::npos);

    ShowForcesThatFail(content_, results_);
    for (const LoadDisplay::Group view : {LoadDisplay::Plan, LoadDisplay::Elevation})
      for (const LoadOption option : {LoadOption::Seismic, LoadOption::RigidDiaphragm})
        EXPECT_TRUE(content_.settings.loadDisplay.Shows(view, option));
    selection_.walls = {0};
    EXPECT_GT(std::ranges::count(DescribeElevation(Input()).picture.texts, "FAILED", &ShownText::text), 0);
    selection_.walls.clear();
  }
}

TEST_F(DesignDrawing, TheKeyNamesTheForceUnderWhichRedWallsFail) {
  content_.action = LayoutAction::Loads;
  for (WallDesign& design : results_.walls[0].designs) design.shear = CheckStatus::Failed;
  for (const auto& [shown, name] : {std::pair(LoadOption::Wind, "flexible, wind design."),
                                    {LoadOption::Seismic, "flexible, seismic design."},
                                    {LoadOption::Governing, "flexible, governing wind or seismic design."}}) {
    content_.settings.loadDisplay.Set(LoadDisplay::Plan, shown, true);
    EXPECT_NE(Read(DescribePlan(Input()).below).find(std::string("Red = Capacity failure for ") + name),
              std::string::npos);
  }
}

TEST_F(DesignDrawing, AWallWithoutShearFailsOnlyUnderWind) {
  content_.structure.walls[0]->type = WallType::NotShearWall;
  results_.structure = std::make_shared<const WStructure>(content_.structure);
  results_.walls[0].cladding.outOfPlane = CheckStatus::Failed;
  for (const LayoutAction action : {LayoutAction::Generation, LayoutAction::Loads})
    for (const auto& [shown, isRed] : {std::pair(LoadOption::Wind, true), {LoadOption::Seismic, false}}) {
      content_.action = action;
      content_.settings.loadDisplay.Set(LoadDisplay::Plan, shown, true);
      EXPECT_EQ(Read(DescribePlan(Input()).below).find("Red") != std::string::npos, isRed);
    }
}

TEST_F(DesignDrawing, ThePlanNamesEveryKindOfForceThatItShows) {
  content_.action = LayoutAction::Loads;
  const auto names = [&](const char* kind) {
    return Read(DescribePlan(Input()).above).find(kind) != std::string::npos;
  };
  EXPECT_TRUE(names("Wind (W)"));
  EXPECT_FALSE(names("Seismic (Qe)"));
  content_.settings.loadDisplay.Set(LoadDisplay::Plan, LoadOption::Governing, true);
  EXPECT_TRUE(names("Critical Wind (W)"));  // wind governs at one end of a wall, an earthquake at the other
  EXPECT_TRUE(names("Seismic (Qe)"));
}

// Choosing another method for the next loads doesn't affect the present ones.
TEST_F(DesignDrawing, ThePlanNamesTheMethodOfItsWindLoads) {
  WLoad& wind = *content_.structure.loads.AddNew();
  wind.SetLoadType(WLoadType::WindShear);
  for (const auto& [method, key, legend] :
       {std::tuple(WWindMethod::AsceGeneral, "using Directional method, Case 1", "Directional Case 1 Wind (W)"),
        {WWindMethod::AsceLowRise, "using Envelope method", "Envelope Wind (W)"}}) {
    wind.SetWindMethod(method);
    for (const WWindMethod next : {WWindMethod::AsceGeneral, WWindMethod::AsceLowRise}) {
      content_.settings.design.windMethod = next;
      content_.action = LayoutAction::Generation;
      EXPECT_NE(Read(DescribePlan(Input()).below).find(key), std::string::npos);
      content_.action = LayoutAction::Loads;
      EXPECT_NE(Read(DescribePlan(Input()).above).find(legend), std::string::npos);
    }
  }
}

TEST_F(DesignDrawing, TheCanadianPlanNamesTheClauseOfItsWindLoads) {
  const RegionScope canada(REGION::Canada);
  content_.action = LayoutAction::Generation;
  LayoutDesignSettings& design = content_.settings.design;
  design.designCode = LateralCode::NBC;
  for (const auto& [year, method, clause] : {std::tuple(2010, WWindMethod::General, "Fig. I-15"),
                                             {2010, WWindMethod::LowRise, "Fig. I-7/8"},
                                             {2015, WWindMethod::General, "4.1.7.5"},
                                             {2015, WWindMethod::LowRise, "4.1.7.6"}}) {
    design.nbcEdition = year;
    design.windMethod = method;
    EXPECT_NE(Read(DescribePlan(Input()).below).find(clause), std::string::npos) << clause;
  }
}

TEST_F(DesignDrawing, WindOnAWingIsDrawnOutsideTheBuilding) {
  content_.action = LayoutAction::Loads;
  const auto inches = [](float length) { return ToInternalLength(length, Imperial, Scale::Inch); };
  struct {
    float place, start, end;
  } const sides[] = {{0, 0, 480}, {60, 468, 720}};  // of the house, and of the wing, whose roof overhangs
  for (const auto& [place, start, end] : sides) {
    WLoad& wind = *results_.loads.faces[0].at(static_cast<size_t>(WFaceIndex::South)).all.AddNew();
    wind.GetLine().Set(WLineOrientation::ConstantY, inches(place), inches(start), inches(end));
    wind.SetLoadType(WLoadType::WindShear);
    wind.SetDistribution(WDistribution::Line);
    wind.SetFace(WFaceIndex::South);
    wind.SetWindSide(WWindSide::Side1);
    wind.SetLevel(1);
    wind.SetMagnitudes(10);
  }
  const ShownPicture picture = DescribePlan(Input()).picture;
  const auto isLoad = [](const ShownArrow& arrow) { return arrow.item == ShownItem::Load; };
  EXPECT_GT(std::ranges::count_if(picture.arrows, isLoad), 10);
  for (const ShownArrow& arrow : picture.arrows)
    if (isLoad(arrow)) EXPECT_EQ(arrow.from.y, 0);
}

// With the low-rise method, wind on the gable of one block adds to the wind on the slopes of the block next to it. The
// plan shows the sum, here 10 + 20 = 30 lb/ft.
TEST_F(DesignDrawing, WindOnGablesNextToSlopesIsShown) {
  content_.action = LayoutAction::Loads;
  content_.settings.design.windMethod = WWindMethod::AsceLowRise;
  struct {
    int block;
    WLoadPattern pattern;
    float magnitude;
  } const winds[] = {{0, WLoadPattern::A1, 10}, {0, WLoadPattern::A2, 3}, {1, WLoadPattern::A2, 20}};
  for (const auto& [block, pattern, magnitude] : winds) {
    WLoad& wind = *results_.loads.faces[0].at(static_cast<size_t>(WFaceIndex::South)).all.AddNew();
    wind.GetLine().Set(WLineOrientation::ConstantY, 0, 0, ToInternalLength(40, Imperial, Scale::Foot));
    wind.SetLoadType(WLoadType::WindShear);
    wind.SetDistribution(WDistribution::Line);
    wind.SetWindSide(WWindSide::Side1);
    wind.SetLevel(1);
    wind.SetBlockIndex(block);
    wind.SetPattern(pattern);
    wind.SetStage(WLoadStage::Given);
    wind.SetMagnitudes(ToInternalForcePerLength(magnitude, Imperial, Scale::Pound, Scale::Foot));
  }
  EXPECT_TRUE(std::ranges::any_of(DescribePlan(Input()).picture.texts,
                                  [](const ShownText& text) { return text.text.starts_with("30 "); }));
}

// Partial wind causes a torsional moment, which the plan names. Full wind is greater, but
// causes no torsion in a regular building.
TEST_F(DesignDrawing, ThePlanNamesTheMomentOfThePartialWindThatItShows) {
  content_.action = LayoutAction::Loads;
  WLoad& load = *content_.structure.loads.AddNew();
  load.SetLoadType(WLoadType::WindShear);
  load.SetCaseSlot(WLateralCase::Partial);
  for (const bool partial : {false, true}) {
    LevelAnalysis& analysis = results_.storeys[0].levelAnalyses.emplace_back();
    analysis.force = {.lateral = partial ? WLateralCase::Partial : WLateralCase::WindSide1,
                      .diaphragm = WDiaphragmMode::Rigid};
    analysis.total = partial ? 750 : 1000;
    if (partial) analysis.torsion = {-48000, 48000};
  }
  LoadDisplay& shown = content_.settings.loadDisplay;
  shown.Set(LoadDisplay::Plan, LoadOption::RigidDiaphragm, true);
  EXPECT_EQ(Read(DescribePlan(Input()).above).find("+Mt"), std::string::npos);
  shown.Set(LoadDisplay::Plan, LoadOption::Partial, true);
  const std::string moment = Trim(FormatMoment(48000));
  EXPECT_NE(Read(DescribePlan(Input()).above).find("+Mty: " + moment + "; -Mty: -" + moment), std::string::npos);

  const RegionScope canada(REGION::Canada);
  content_.settings.design = LayoutDesignSettings();
  content_.settings.design.windMethod = WWindMethod::General;
  for (const auto& [which, name] : {std::pair(LoadOption::Full, "full"), {LoadOption::Partial, "partial"}}) {
    shown.Set(LoadDisplay::Plan, which, true);
    EXPECT_NE(Read(DescribePlan(Input()).above).find(Format("Wind, %s loads (W)", name)), std::string::npos);
  }
}

// With the low-rise methods, the loads from each wind direction have a different centre.
TEST_F(DesignDrawing, TheCentreOfLoadsBelongsToTheShownWindDirection) {
  content_.action = LayoutAction::Loads;
  LoadDisplay& shown = content_.settings.loadDisplay;
  shown.Set(LoadDisplay::Plan, LoadOption::RigidDiaphragm, true);
  constexpr std::array Corners{std::pair(LoadOption::FromSouthWest, WLateralCase::WindSide1),
                               std::pair(LoadOption::FromSouthEast, WLateralCase::FromSouthEast)};
  for (const auto& [option, lateral] : Corners)
    for (const int direction : {0, 1}) {
      LevelAnalysis& analysis = results_.storeys[0].levelAnalyses.emplace_back();
      const WWindSide side = GetSides(lateral, direction).sides[0];
      analysis.force = {.lateral = lateral, .direction = direction, .side = side, .diaphragm = WDiaphragmMode::Rigid};
      analysis.total = 1000;
      analysis.loadCentre = lateral == WLateralCase::WindSide1 ? 100 : 380;
    }
  for (const auto& [option, lateral] : Corners) {
    shown.Set(LoadDisplay::Plan, option, true);
    const ShownPicture picture = DescribePlan(Input()).picture;
    const auto mark = std::ranges::find(picture.texts, "CL", &ShownText::text);
    ASSERT_NE(mark, picture.texts.end());
    EXPECT_EQ(mark->anchor.x, lateral == WLateralCase::WindSide1 ? 100 : 380);
  }
}

TEST_F(DesignDrawing, TheElevationHasHolddownForcesOfItsOwnLineAndCase) {
  selection_.walls = {0};
  const int line = FindLineOfWall(content_.structure.lines, 0);
  const ShownCase shown = FindShownCase(Input(), LoadDisplay::Elevation, line, 1);
  HolddownResult holddown{.row = shown.row, .diaphragm = shown.diaphragm, .level = 1, .line = line, .wall = 0};
  holddown.end = WEndSide::Near;
  // Force on a hold-down, as in the report: from overturning of this wall, from
  // overturning of the walls above, and in total.
  holddown.shear = 3000, holddown.carried = 303, holddown.total = 3303;
  results_.holddowns = {holddown, holddown};
  results_.holddowns[1].row = GetOpposite(shown.row);  // forces in this direction aren't shown
  const ShownDrawing drawing = DescribeElevation(Input());
  EXPECT_EQ(std::ranges::count_if(drawing.picture.texts,
                                  [](const ShownText& text) { return text.text.find("T 3.303") != std::string::npos; }),
            1);
  for (const ShownShape& shape : drawing.picture.shapes)
    if (shape.item == ShownItem::Wall) EXPECT_EQ(FindLineOfWall(content_.structure.lines, shape.index), line);
}

// The depth of floors is shown in inches, as in the form of the blocks, even if distances are shown in feet.
TEST_F(DesignDrawing, TheDepthOfFloorsIsShownInInches) {
  view_.line = FindLineOfWall(content_.structure.lines, 0);
  options_.elevation[ElevationSwitch::Dimensions] = true;
  content_.structure.storeys[0].floorDepth = ToInternalLength(11.875f, Imperial, Scale::Inch);
  for (const FRACTION_FORMAT distances : {FRACTION_FORMAT::Decimal, FRACTION_FORMAT::Fractions}) {
    const SetRevert shown(Formats.FractionFormat, distances);
    const std::vector<ShownDimension> found = DescribeElevation(Input()).picture.dimensions;
    EXPECT_EQ(std::ranges::count(found, "11-7/8 in", &ShownDimension::text), 1);
  }
}

TEST_F(DesignDrawing, ForcesAlongTheTopOfAWallDontHideTheLengthsNextToADoor) {
  selection_.walls = {0};  // a wall 96 in high, with a door 80 in high
  options_.elevation[ElevationSwitch::Dimensions] = true;
  const float top = content_.structure.walls[0]->GetVertex(1).z;
  const auto isAtTop = [&](const ShownDimension& each) { return each.from.z == top && each.to.z == top; };
  EXPECT_GE(std::ranges::count_if(DescribeElevation(Input()).picture.dimensions, isAtTop), 2);
}

TEST_F(DesignDrawing, TheElevationShowsDeadLoadsOnceAndDragStruts) {
  selection_.walls = {0};
  const WShearWall& wall = *content_.structure.walls[0];
  for (const WLoadStage stage : {WLoadStage::Given, WLoadStage::Assembled}) {  // a run keeps the loads of both stages
    WLoad& dead = *results_.loads.walls[0].gravity.AddNew();
    dead.GetLine().Set(wall.GetOrientation(), wall.GetPlaneCoordinate(), wall.GetStart(), wall.GetEnd());
    dead.SetLoadType(WLoadType::Dead);
    dead.SetDistribution(WDistribution::Line);
    dead.SetLevel(1);
    dead.SetStage(stage);
    dead.SetMagnitudes(10);
  }
  const int line = FindLineOfWall(content_.structure.lines, 0);
  DragStrutResult strut{.level = 1, .line = line, .wall = 0};
  strut.force.fill(-5000);
  results_.dragStruts = {strut};
  const ShownDrawing drawing = DescribeElevation(Input());
  const auto count = [&](const char* start) {
    return std::ranges::count_if(drawing.picture.texts,
                                 [&](const ShownText& text) { return text.text.rfind(start, 0) == 0; });
  };
  const auto countDead = [&](TextSide side) {
    return std::ranges::count_if(drawing.picture.texts, [&](const ShownText& text) {
      return text.text.starts_with("D") && text.item == ShownItem::Load && text.side == side;
    });
  };
  EXPECT_EQ(countDead(TextSide::Above), 1);
  ASSERT_EQ(wall.openings.size(), 1u);
  EXPECT_EQ(countDead(TextSide::Below), 4) << "beside the opening, and at its edges what the lintel bears";
  EXPECT_EQ(count("Unfactored"), 1) << "D at wall ends is a force with load factors";
  EXPECT_EQ(count("5"), 1);
}

// ASCE 7 12.11: the anchorage of walls to floors has to resist forces perpendicular to the walls.
TEST_F(DesignDrawing, TheElevationShowsTheForcesPerpendicularToItsWalls) {
  selection_.walls = {0};
  LineLevelResults& line = results_.At(FindLineOfWall(content_.structure.lines, 0), 1);
  const float unit = ToInternalForcePerLength(1, Imperial, Scale::Pound, Scale::Foot);
  for (float& force : line.anchorageForce) force = 33 * unit;
  for (float& force : line.outOfPlaneForce) force = 27 * unit;
  LoadDisplay& shown = content_.settings.loadDisplay;
  const auto find = [&](const char* forces) {
    return std::ranges::any_of(DescribeElevation(Input()).picture.texts,
                               [&](const ShownText& text) { return text.text.ends_with(forces); });
  };
  EXPECT_FALSE(find("Wall: 27.0"));  // this force is shown only with seismic loads
  shown.Set(LoadDisplay::Elevation, LoadOption::Seismic, true);
  EXPECT_TRUE(find("Anchorage: 33.0\nWall: 27.0"));
  shown.Set(LoadDisplay::Elevation, LoadOption::RigidDiaphragm, true);
  EXPECT_TRUE(find("Top: 33.0\nBottom: 33.0\nWall: 27.0"));
}

TEST_F(DesignDrawing, TheElevationShowsTheForcesOfCollectors) {
  selection_.walls = {0};
  const int line = FindLineOfWall(content_.structure.lines, 0);
  const ShownCase shown = FindShownCase(Input(), LoadDisplay::Elevation, line, 1);
  LineLevelResults& level = results_.At(line, 1);
  level.force(shown.row, shown.diaphragm) = 1000, level.collectorForce(shown.row, shown.diaphragm) = 1500;
  const WShearWall& wall = *content_.structure.walls[0];
  WLoad& shear = *results_.loads.walls[0].forces.AddNew();
  shear.GetLine().Set(wall.GetOrientation(), wall.GetPlaneCoordinate(), wall.GetStart(), wall.GetEnd());
  shear.SetLoadType(WLoadType::WindShear);
  shear.SetForceKind(WForceKind::LineForce);
  shear.SetSourceKind(WLoadSource::DesignShear);
  shear.SetLevel(1);
  shear.SetFlagBits(WLoadFlag::GoverningWindSide);
  shear.SetMagnitudes(ToInternalForcePerLength(2000, Imperial, Scale::Pound, Scale::Foot));
  const auto finds = [&](const char* unitShear) {
    return std::ranges::any_of(DescribeElevation(Input()).picture.texts, [&](const ShownText& text) {
      return text.item == ShownItem::Load && text.text.starts_with(unitShear);
    });
  };
  EXPECT_TRUE(finds("2"));
  content_.settings.loadDisplay.Set(LoadDisplay::Elevation, LoadOption::CollectorForces, true);
  EXPECT_TRUE(finds("3"));
}

// The report refers the engineer to the elevation for the uplift that the anchors of the bottom plates have to resist.
TEST_F(DesignDrawing, TheElevationShowsWhatAnchorsThePlatesOfPerforatedWalls) {
  selection_.walls = {0};
  const WShearWall& wall = *content_.structure.walls[0];
  ASSERT_EQ(wall.type, WallType::Perforated);
  const int line = FindLineOfWall(content_.structure.lines, 0);
  const ShownCase shown = FindShownCase(Input(), LoadDisplay::Elevation, line, 1);
  std::vector<LevelAnchorage>& levels = results_.loads.lines[static_cast<size_t>(line)].anchorage;
  levels.resize(2);
  const float pull = ToInternalForcePerLength(321, Imperial, Scale::Pound, Scale::Foot);
  levels[0]
      .Get(shown.row, shown.diaphragm, AnchorageUse::Strength)
      .spread.push_back({.kind = SpreadLoad::Kind::Shear,
                         .plane = wall.GetPlaneCoordinate(),
                         .start = wall.GetStart(),
                         .end = wall.GetStart() + 24,
                         .atStart = pull,
                         .atEnd = pull});
  std::vector<float> lengths;  // bi, the length of the segment that resists shear: in ft, and in m
  // The drawing shows the uplift in lb/ft or in kN/m.
  for (const auto& [units, written] : {std::pair(Imperial, "t 321"), {Metric, "t 4.68"}}) {
    WSSettings settings;
    settings.format.UnitSystem = units;
    const AppliedSettings applied(settings);
    const std::vector<ShownText> texts = DescribeElevation(Input()).picture.texts;
    EXPECT_EQ(std::ranges::count(texts, written, &ShownText::text), 1);
    const auto counted =
        std::ranges::find_if(texts, [](const ShownText& text) { return text.text.find("bi  ") != std::string::npos; });
    ASSERT_NE(counted, texts.end());
    lengths.push_back(std::stof(counted->text.substr(counted->text.find("bi  ") + 4)));
  }
  EXPECT_NEAR(lengths[0] * 0.3048f, lengths[1], 0.01f);
}

// At a gable, the arrows for the shear flow in a wall rise with the slopes of the roof, and stay within the gable.
TEST_F(DesignDrawing, TheShearFlowFollowsTheGable) {
  WBlock& block = *content_.structure.blocks[0];
  block.ApplyDefaultRoof({.style = WRoofStyle::Gable, .slope = 30});
  block.BuildRoofPanels();
  const auto gable = std::ranges::find(block.panels, WRoofPanelType::Gable, &WRoofPanel::type);
  ASSERT_NE(gable, block.panels.end());
  const int top = block.GetTopStoreyIndex();
  const std::vector<int> walls = content_.structure.walls.MatchIndices([&](const WShearWall& wall) {
    return wall.level == top && AreEqual(wall.GetPlaneCoordinate(), block.GetSideCoordinate(gable->side)) &&
           wall.GetOrientation() == gable->GetEaveOrientation();
  });
  ASSERT_FALSE(walls.empty());
  view_.elevationLevels = {top, top};
  selection_.walls = {walls[0]};
  const WShearWall& wall = *content_.structure.walls[walls[0]];
  WLoad& shear = *results_.loads.walls[walls[0]].forces.AddNew();
  const float start = gable->GetEaveStart(), end = gable->GetEaveEnd();
  shear.GetLine().Set(wall.GetOrientation(), wall.GetPlaneCoordinate(), start, end);
  shear.SetLoadType(WLoadType::WindShear);
  shear.SetForceKind(WForceKind::LineForce);
  shear.SetSourceKind(WLoadSource::DesignShear);
  shear.SetLevel(top);
  shear.SetFlagBits(WLoadFlag::GoverningWindSide);
  shear.SetMagnitudes(100);
  const int along = wall.GetOrientation() == WLineOrientation::ConstantX ? 1 : 0;
  const float low = wall.GetBaseElevation() + wall.GetHeight(WHeightOf::Lower);
  const float middle = (start + end) / 2, half = end - middle;
  const auto measure = [&] {
    float greatest = 0;
    int arrows = 0;
    for (const ShownArrow& arrow : DescribeElevation(Input()).picture.arrows) {
      if (arrow.headTo != ArrowHead::Left && arrow.headTo != ArrowHead::Right) continue;
      ++arrows;
      EXPECT_EQ(arrow.from.z, arrow.to.z);
      greatest = std::max(greatest, arrow.to.z - low);
      for (const WPoint& end : {arrow.from, arrow.to})
        EXPECT_LE(end.z - low, (half - std::abs(end[along] - middle)) * std::tan(30 * 3.14159265f / 180) + 0.1f);
    }
    EXPECT_GT(arrows, 1);
    return greatest;
  };
  EXPECT_GT(measure(), 0.5f * half * std::tan(30 * 3.14159265f / 180));
  options_.elevation[ElevationSwitch::RoofPanels] = false;
  EXPECT_FLOAT_EQ(measure(), 0);
}

TEST_F(DesignDrawing, TheElevationShowsAFlatRoofFromEaveToEave) {
  WBlock& block = *content_.structure.blocks[0];
  block.ApplyDefaultRoof({.style = WRoofStyle::Flat});
  for (int side = 0; side < 4; ++side) block.panels[side].overhang = static_cast<float>(10 + side);
  block.BuildRoofPanels();
  const int top = block.GetTopStoreyIndex();
  view_.elevationLevels = {top, top};
  for (const Side side : {Side::North, Side::East}) {
    const int along = Axis(side);
    const std::vector<int> walls = content_.structure.walls.MatchIndices([&](const WShearWall& wall) {
      return wall.level == top && AreEqual(wall.GetPlaneCoordinate(), block.GetSideCoordinate(side)) &&
             wall.GetOrientation() == (along == 0 ? WLineOrientation::ConstantY : WLineOrientation::ConstantX);
    });
    ASSERT_FALSE(walls.empty());
    selection_.walls = {walls[0]};
    const std::vector<ShownShape> shapes = DescribeElevation(Input()).picture.shapes;
    const auto roof = std::ranges::find(shapes, ShownItem::Roof, &ShownShape::item);
    ASSERT_NE(roof, shapes.end());
    ASSERT_EQ(roof->points.size(), 2u);
    const Side low = GetLowSide(along), high = GetHighSide(along);
    EXPECT_FLOAT_EQ(roof->points[0][along], block.GetLow()[along] - block.panels[low].overhang);
    EXPECT_FLOAT_EQ(roof->points[1][along], block.GetHigh()[along] + block.panels[high].overhang);
    EXPECT_FLOAT_EQ(roof->points[0].z, block.GetEaveElevation());
  }
}

TEST_F(DesignDrawing, TheElevationShowsAForceThatGovernsFromBothSidesOnce) {
  selection_.walls = {0};
  const WShearWall& wall = *content_.structure.walls[0];
  for (const WWindSide side : {WWindSide::Side0, WWindSide::Side1}) {
    WLoad& shear = *results_.loads.walls[0].forces.AddNew();
    shear.GetLine().Set(wall.GetOrientation(), wall.GetPlaneCoordinate(), wall.GetStart(), wall.GetEnd());
    shear.SetLoadType(WLoadType::WindShear);
    shear.SetForceKind(WForceKind::LineForce);
    shear.SetSourceKind(WLoadSource::DesignShear);
    shear.SetLevel(1);
    shear.SetWindSide(side);
    shear.SetFlagBits(WLoadFlag::GoverningAll);
    shear.SetMagnitudes(ToInternalForcePerLength(2000, Imperial, Scale::Pound, Scale::Foot));
  }
  content_.settings.loadDisplay.Set(LoadDisplay::Elevation, LoadOption::Governing, true);
  EXPECT_EQ(std::ranges::count_if(DescribeElevation(Input()).picture.texts,
                                  [](const ShownText& text) { return text.text.starts_with("2"); }),
            1);
}

TEST_F(DesignDrawing, TheElevationReportsALargerShearFromTheOtherDirection) {
  selection_.walls = {0};
  const int line = FindLineOfWall(content_.structure.lines, 0);
  results_.At(line, 1).force(DesignRow::WindSide1, WDiaphragmMode::Flexible) = 1500;
  content_.settings.loadDisplay.Set(LoadDisplay::Elevation, LoadOption::Governing, true);
  SegmentResults& segment = results_.walls[0].segments.emplace_back();
  segment.cases(DesignRow::WindSide1, WDiaphragmMode::Flexible).designShear = 10;
  for (const float other : {10.0f, 11.0f}) {
    segment.cases(DesignRow::WindSide0, WDiaphragmMode::Flexible).designShear = other;
    EXPECT_EQ(Read(DescribeElevation(Input()).above).find("For the opposite direction") != std::string::npos,
              other > 10);
  }
}

// The wind that pushes a line hardest towards the east may come from the east, and cause suction on the roof. Winds
// from other directions may push it equally hard.
TEST_F(DesignDrawing, TheElevationShowsTheWindThatPushesTheLineInTheShownDirection) {
  selection_.walls = {0};
  const int line = FindLineOfWall(content_.structure.lines, 0);
  const WShearLine& along = content_.structure.lines[static_cast<size_t>(line)];
  AddLineForce(line, WWindSide::Side0, -4000).SetFlagBits(WLoadFlag::GoverningWindSide);
  AddLineForce(line, WWindSide::Side1, 4000).SetFlagBits(WLoadFlag::GoverningWindSide);
  const auto count = [&] {
    return std::ranges::count(DescribeElevation(Input()).picture.texts, FormatForce(4000, {.label = true}),
                              &ShownText::text);
  };
  EXPECT_EQ(count(), 1);
  content_.settings.loadDisplay.Set(LoadDisplay::Elevation, LoadOption::FromNorthEast, true);
  EXPECT_EQ(count(), 0);

  // Two segments of a wall resist the force equally.
  WLoadArray& forces = results_.loads.lines[static_cast<size_t>(line)].forces;
  for (const float start : {0.0f, 100.0f}) {
    WLoad& shear = *results_.loads.walls[0].forces.AddCopy(*forces[1]);
    shear.SetDistribution(WDistribution::Line);
    shear.SetSourceKind(WLoadSource::SegmentShear);
    shear.GetLine().Set(along.GetOrientation(), along.GetConstant(), start, start + 50);
  }
  forces.RemoveAll();
  const std::string shear = results_.loads.walls[0].forces[0]->FormatMagnitude(WLoadEnd::Start, true);
  EXPECT_EQ(std::ranges::count(DescribeElevation(Input()).picture.texts, shear, &ShownText::text), 2);
}

TEST_F(DesignDrawing, AllWallsOfAStoreyWithTooMuchGypsumFail) {
  const RegionScope canada(REGION::Canada);
  selection_.walls = {0};
  content_.settings.design.o86Edition = 2019;
  const auto read = [&] {
    const ShownDrawing drawing = DescribeElevation(Input());
    return std::pair(Read(drawing.below).find("level 1 than CSA O86-19") != std::string::npos,
                     std::ranges::count(drawing.picture.texts, "FAILED", &ShownText::text) > 0);
  };
  for (auto& directions : results_.storeys[0].gypsum) directions[0].exceeded = directions[1].exceeded = true;
  EXPECT_EQ(read(), std::pair(false, false));  // no failure: under wind, gypsum board may resist any share of the force
  content_.settings.loadDisplay.Set(LoadDisplay::Elevation, LoadOption::Seismic, true);
  EXPECT_EQ(read(), std::pair(true, true));
  EXPECT_NE(Read(DescribePlan(Input()).below).find("Red = Capacity failure."), std::string::npos);
}

// Posts are shown as squares, which the key explains.
TEST_F(DesignDrawing, ThePlanShowsPostsUnderForcesFromAbove) {
  content_.action = LayoutAction::Loads;
  results_.posts = {{.level = 1, .wall = 0, .x = 40, .y = 12}, {.level = 2, .wall = 0, .x = 60, .y = 12}};
  const auto find = [&] {
    std::vector<WPoint> places;
    for (const ShownArrow& sign : DescribePlan(Input()).picture.arrows)
      if (sign.headTo == ArrowHead::Square) places.push_back(sign.to);
    return places;
  };
  EXPECT_EQ(find(), std::vector{WPoint(40, 12)});
  EXPECT_NE(Read(DescribePlan(Input()).below).find("Vertical element required"), std::string::npos);
  options_.plan[PlanSwitch::Columns] = false;
  EXPECT_TRUE(find().empty());
}

TEST_F(DesignDrawing, ThePlanExplainsTheLettersOfHolddownParts) {
  content_.action = LayoutAction::Loads;
  LoadDisplay& shown = content_.settings.loadDisplay;
  const auto explains = [&](const char* part) {
    return Read(DescribePlan(Input()).below).find(part) != std::string::npos;
  };
  EXPECT_FALSE(explains("Tens. overturning"));
  shown.Set(LoadDisplay::Plan, LoadOption::HolddownParts, true);
  for (const char* part : {"Tens. overturning", "Dead (", "Wind uplift"}) EXPECT_TRUE(explains(part)) << part;
  EXPECT_FALSE(explains("Vert. earthquake"));
  shown.Set(LoadDisplay::Plan, LoadOption::Seismic, true);
  EXPECT_TRUE(explains("Vert. earthquake"));
}

// The plan marks the floor areas whose weight is the seismic mass of the level. One block is lower than the one next to
// it, but each area must be marked exactly once.
TEST_F(DesignDrawing, ThePlanShowsTheFloorAreasOfSeismicMasses) {
  content_.action = LayoutAction::Generation;
  content_.settings.loadDisplay.Set(LoadDisplay::Plan, LoadOption::Seismic, true);
  const auto measure = [&] {
    float area = 0;
    for (const ShownShape& shape : DescribePlan(Input()).picture.shapes)
      if (shape.item == ShownItem::JoistArea && shape.style.colour == ItemColour::Magenta)
        area += (shape.points[2].x - shape.points[0].x) * (shape.points[2].y - shape.points[0].y);
    return area;
  };
  EXPECT_EQ(measure(), 0);  // no area is marked while the building has no seismic masses
  WLoad& mass = *content_.structure.loads.AddNew();
  mass.InitGeneratedDeadLoad(WLoadSource::FloorDead);
  mass.SetLoadType(WLoadType::BuildingMass);
  mass.SetLevel(1);
  EXPECT_FLOAT_EQ(measure(), GetFloorArea(content_.structure, 1));
  EXPECT_NE(Read(DescribePlan(Input()).below).find("Floor area 1 for mass generation"), std::string::npos);
}

TEST_F(DesignDrawing, AnImportedPictureIsVisibleThroughTheWalls) {
  content_.pictures = {{.fileName = "plan.png", .origin = {-500, -300}, .size = {9000, 6000}}};
  content_.level = 1;
  WPoint low, high;
  ASSERT_TRUE(DescribePlan(Input()).GetExtent(low, high));
  EXPECT_EQ(low, WPoint(-500, -300));
  EXPECT_EQ(high, WPoint(8500, 5700));
  // The imported picture stays visible through the walls, which are only hatched. The hatching
  // shows the type of a wall, as in the key.
  content_.action = LayoutAction::Walls;
  WShearWall& wall = *content_.structure.walls.GetAt(0);
  for (const auto& [type, fill] :
       {std::pair(WallType::Segmented, ShapeFill::Diagonal), {WallType::Perforated, ShapeFill::DiagonalCrossed}}) {
    wall.type = type;
    const ShownDrawing drawing = DescribePlan(Input());
    const auto shown = std::ranges::find(drawing.picture.shapes, 0, [](const ShownShape& shape) {
      return shape.item == ShownItem::Wall ? shape.index : -1;
    });
    ASSERT_NE(shown, drawing.picture.shapes.end());
    EXPECT_EQ(shown->fill, fill);
    EXPECT_TRUE(std::ranges::any_of(drawing.picture.shapes, [](const ShownShape& shape) {
      return shape.item == ShownItem::Wall && shape.index == 0 && shape.fill == ShapeFill::White;
    })) << "the segment before the first opening is too short to count";
  }
  view_.pictures = false;
  ASSERT_TRUE(DescribePlan(Input()).GetExtent(low, high));
  EXPECT_LT(high.x, 8500);
}

// A tie-down rod passes through both storeys of a shear line. The elevation shows the studs next to the rod on each
// storey, the rod itself, and a plate on each floor that the rod holds.
TEST_F(DesignDrawing, TheElevationShowsTiedownRods) {
  WStructure& structure = content_.structure;
  WTiedownComponents& products = structure.tiedownComponents.emplace_back();
  products.id = 3;
  products.rod.rodDiameter = 0.625f;
  products.bearingPlate.width = 3;
  products.bearingPlate.thickness = 0.5f;
  const int line = 0;
  for (const int wall : structure.lines[line].walls) {
    WOpeningSide& end = structure.walls[wall]->openings[0].sides[1];  // the segment that resists shear begins here
    end.restraint = EndRestraint::Tiedown;
    end.tiedownComponents = 3;
  }
  UpdateShearLines(structure, content_.settings.design);
  ASSERT_EQ(structure.tiedownRuns.size(), 1u);
  const ElevationScene scene{Input(),
                             {.line = line,
                              .firstLevel = 1,
                              .lastLevel = 2,
                              .walls = structure.lines[line].walls,
                              .orientation = structure.lines[line].GetOrientation()}};
  ShownPicture picture;
  ShowTiedownRuns(scene, picture);
  const auto isSteel = [](const ShownShape& shape) { return shape.fill == ShapeFill::Solid; };
  const auto steel = std::ranges::count_if(picture.shapes, isSteel);
  EXPECT_EQ(steel, 2 + 2 * 2 + 3);  // 2 rods, 2 plates and their nuts, and 3 parts that anchor the lower end
  EXPECT_GE(std::ssize(picture.shapes) - steel, 2 * 6);

  for (const int wall : structure.lines[line].walls) structure.walls[wall]->studModel.SetWidth(2.5f, SizeForm::Actual);
  ShownPicture wide;
  ShowTiedownRuns(scene, wide);
  const ShownShape& stud = *std::ranges::find(wide.shapes, ShapeFill::None, &ShownShape::fill);
  EXPECT_NEAR((stud.points[1] - stud.points[0]).GetLength(), 2.5f, 0.001f);

  structure.tiedownRuns[0].bottomFloor = 2;  // the rod ends on the floor between the storeys
  ShownPicture above;
  ShowTiedownRuns(scene, above);
  EXPECT_EQ(std::ranges::count_if(above.shapes, isSteel), 1 + 2 + 1);
}

TEST_F(DesignDrawing, TheTextBelowTheElevationDescribesTheWallWithTheHighestRatio) {
  const ShownCase shown;
  const auto use = [&](int wall, float ratio, float strength) {
    WallDesign& design = results_.walls[wall].designs(shown.row, shown.diaphragm);
    design.ratio = ratio, design.unitCapacity = strength;
  };
  use(0, 0.5f, 90), use(1, 0.9f, 40), use(2, 0.9f, 60);
  EXPECT_EQ(FindMostUsedWall(results_, {.walls = {0, 1, 2}}, shown), 1);
  // Only wall 0 is selected, so other walls with a higher ratio of force to strength don't count.
  EXPECT_EQ(FindMostUsedWall(results_, {.walls = {0}}, shown), 0);
}

// The strength of the wall is reduced by Co, so the force next to it must not be increased by Co as well.
TEST_F(DesignDrawing, TheRatioOfAPerforatedWallFollowsFromTheShownForceAndStrength) {
  selection_.walls = {0};
  content_.structure.walls[0]->type = WallType::Perforated;
  for (WallDesign& design : results_.walls[0].designs) {
    design.unitShear = ToInternalForcePerLength(200, Imperial, Scale::Pound, Scale::Foot);
    design.perforationFactor = 0.5f;
    design.maxUnitShear = design.unitShear / design.perforationFactor;
    design.resistance = design.unitShear / 0.8f;
    design.ratio = 0.8f;
  }
  const std::string text = Read(DescribeElevation(Input()).below);
  EXPECT_NE(text.find("Design shear force: 200"), std::string::npos) << text;
  EXPECT_NE(text.find("Combined capacity (added): 250"), std::string::npos) << text;

  for (WallDesign& design : results_.walls[0].designs) design.sides[0].capacity = design.resistance;
  options_.elevation[ElevationSwitch::Capacity] = false;
  EXPECT_NE(Read(DescribeElevation(Input()).below).find("Shear capacity: 250"), std::string::npos)
      << "that of a surface stands with its sheathing";
}

// The ratio of a force-transfer wall is that of the part around its openings with the highest ratio.
TEST_F(DesignDrawing, TheElevationDescribesTheGoverningPartOfAForceTransferWall) {
  selection_.walls = {0};
  content_.structure.walls[0]->type = WallType::ForceTransfer;
  const auto plf = [](float value) { return ToInternalForcePerLength(value, Imperial, Scale::Pound, Scale::Foot); };
  for (WallDesign& design : results_.walls[0].designs) {
    design.unitShear = plf(100), design.resistance = plf(120);
    design.maxUnitShear = plf(327), design.partStrength = plf(260);
    design.ratio = 327.0f / 260;
  }
  const std::string text = Read(DescribeElevation(Input()).below);
  EXPECT_NE(text.find("Design shear force: 327"), std::string::npos) << text;
  EXPECT_NE(text.find("Combined capacity (added): 260"), std::string::npos) << text;
}

TEST_F(DesignDrawing, TheElevationShowsTheFactorsOnAnchorageForces) {
  const RegionScope canada(REGION::Canada);
  content_.settings.design = LayoutDesignSettings();
  content_.settings.loadDisplay.Set(LoadDisplay::Elevation, LoadOption::Seismic, true);
  selection_.walls = {0};
  for (const auto& [place, factor] :
       {std::pair("Vancouver (City Hall)", "1.2 Jx T,C(11.8.2)"), {"Winnipeg", "1.0 Jx T,C;"}}) {
    WBuildingSite& site = content_.structure.site = WBuildingSite();
    FollowSite(site, SiteEntry::Location, {content_.settings.design, SiteFacts(), FindLocation(place)});
    const std::string text = Read(DescribeElevation(Input()).below);
    EXPECT_NE(text.find(std::string("Factors:  ") + factor), std::string::npos) << place << "\n" << text;
  }
}

TEST_F(DesignDrawing, OuterWallsWithoutShearShowTheirWindPressure) {
  selection_.walls = {0};
  content_.structure.walls[0]->type = WallType::NotShearWall;
  WallDesign& design = results_.walls[0].cladding;
  design.construction.sides[0].sheathing = {.material = SheathingMaterial::StructuralSheathing, .thickness = 0.5f};
  EXPECT_EQ(Read(DescribeElevation(Input()).below).find("C&C"), std::string::npos);
  design.made = true;
  design.parts = DesignParts::OutOfPlane;
  design.group = 4;
  const std::string text = Read(DescribeElevation(Input()).below);
  EXPECT_NE(text.find("Non shearwalls: Group 5\n"), std::string::npos);
  EXPECT_NE(text.find("C&C sheath. load"), std::string::npos);

  // The force on a nail is far below a kilonewton, so it is shown in newtons.
  const SetRevert<UNIT_SYSTEM> display(DisplayUnitSystem, Metric);
  design.cladding.withdrawal = {ToInternalForce(0.082f, Metric, Scale::Kilonewton), 0};
  design.cladding.withdrawalCapacity = ToInternalForce(0.131f, Metric, Scale::Kilonewton);
  EXPECT_NE(Read(DescribeElevation(Input()).below).find("Nail withdr. load 82 N; cap. 131 N"), std::string::npos);
}

// In the end zone of a wall, suction may be greater than any pressure, and in the interior zone the reverse. The
// elevation shows the greater of both for each zone.
TEST_F(DesignDrawing, TheWindPressureNextToAWallIsTheOneThatItIsCheckedFor) {
  selection_.walls = {0};
  const int line = FindLineOfWall(content_.structure.lines, 0);
  // Wind loads on components, each in the interior zone and in the end zone of the wall.
  const std::pair<float, float> zones[] = {{0.21f, 0.22f}, {-0.19f, -0.27f}};
  for (const auto& [interior, end] : zones) {
    WLoad& load = *results_.loads.lines[line].forces.AddNew();
    load.SetLoadType(WLoadType::WindCladding);
    load.SetLevel(1);
    load.SetMagnitudes(interior, end);
  }
  std::string beside;
  for (const ShownText& text : DescribeElevation(Input()).picture.texts)
    if (text.text.find("Interior zone") != std::string::npos) beside = text.text;
  EXPECT_NE(beside.find("Interior zone\n2.5 plf"), std::string::npos) << beside;
  EXPECT_NE(beside.find("End zone\n-3.2 plf"), std::string::npos) << beside;
}

TEST_F(DesignDrawing, TheElevationShowsForcesBelowTheEndsOfUpperWalls) {
  selection_.walls = {0};
  const int line = FindLineOfWall(content_.structure.lines, 0);
  content_.settings.loadDisplay.Set(LoadDisplay::Elevation, LoadOption::Seismic, true);
  const ShownCase shown = FindShownCase(Input(), LoadDisplay::Elevation, line, 1);
  HolddownResult beside{.row = shown.row, .diaphragm = shown.diaphragm, .level = 1, .line = line, .wall = 0};
  beside.opening = 0, beside.shear = beside.total = 3000;
  HolddownResult lintel = beside;
  lintel.lintel = true, lintel.shear = lintel.total = lintel.overstrengthTotal = 7000;
  results_.holddowns = {beside, lintel};
  results_.posts = {{.level = 1, .line = line, .wall = 0, .position = 100, .top = 96}};
  const auto count = [&](const char* force) {
    return std::ranges::count_if(DescribeElevation(Input()).picture.texts,
                                 [&](const ShownText& text) { return text.text.find(force) != std::string::npos; });
  };
  const auto countPosts = [&] {
    return std::ranges::count(DescribeElevation(Input()).picture.shapes, ShownItem::Column, &ShownShape::item);
  };
  EXPECT_EQ(count("T 3"), 1);
  EXPECT_EQ(count("T 7"), 1);
  EXPECT_EQ(countPosts(), 1);
  options_.elevation[ElevationSwitch::LintelForces] = options_.elevation[ElevationSwitch::Members] = false;
  EXPECT_EQ(count("T 3"), 1);  // the force in a hold-down is still shown
  EXPECT_EQ(count("T 7"), 0);
  EXPECT_EQ(countPosts(), 0);
}

// The drawings show seismic forces above openings with the overstrength factor. With this factor an earthquake may
// cause uplift where the dead load would otherwise prevent it.
TEST_F(DesignDrawing, ForcesAboveOpeningsIncludeOverstrength) {
  selection_.walls = {0};
  LoadDisplay& loads = content_.settings.loadDisplay;
  for (const auto view : {LoadDisplay::Plan, LoadDisplay::Elevation}) {
    loads.Set(view, LoadOption::Seismic, true);
    loads.Set(view, LoadOption::CombinedHolddowns, true);
    loads.Set(view, LoadOption::Compression, false);
  }
  content_.action = LayoutAction::Loads;
  const int line = FindLineOfWall(content_.structure.lines, 0);
  const ShownCase shown = FindShownCase(Input(), LoadDisplay::Elevation, line, 1);
  HolddownResult lintel{.row = shown.row, .diaphragm = shown.diaphragm, .level = 1, .line = line, .wall = 0};
  lintel.opening = 0, lintel.lintel = true, lintel.overstrengthTotal = 7000;
  for (const float total : {-3000.0f, 0.0f, 3000.0f}) {
    lintel.total = total;
    results_.holddowns = {lintel};
    for (const bool plan : {false, true}) {
      const ShownPicture picture = (plan ? DescribePlan(Input()) : DescribeElevation(Input())).picture;
      const auto text = std::ranges::find(picture.texts, Trim(FormatForce(7000)), &ShownText::text);
      ASSERT_NE(text, picture.texts.end()) << total << plan;
      const bool lifts = std::ranges::any_of(picture.arrows, [&](const ShownArrow& arrow) {
        return arrow.from == text->anchor &&
               (plan ? arrow.headTo == ArrowHead::Corner : arrow.offsetTo.up > arrow.offsetFrom.up);
      });
      EXPECT_TRUE(lifts) << total << plan;
    }
  }
}

// Forces from one side lift one end of a wall, and forces from the other side lift the other end.
TEST_F(DesignDrawing, TheLargestForceIsFoundForEachEndOfAWall) {
  LoadDisplay& loads = content_.settings.loadDisplay;
  for (const auto view : {LoadDisplay::Plan, LoadDisplay::Elevation})
    loads.Set(view, LoadOption::CombinedHolddowns, true);
  content_.action = LayoutAction::Loads;
  selection_.walls = {0};
  const int line = FindLineOfWall(content_.structure.lines, 0);
  results_.At(line, 1).force(DesignRow::WindSide1, WDiaphragmMode::Flexible) = 1000;  // wind governs
  const auto add = [&](DesignRow row, WEndSide end, float total) {
    HolddownResult force{.row = row, .level = 1, .line = line, .wall = 0, .end = end};
    force.total = total;
    results_.holddowns.push_back(force);
  };
  add(DesignRow::WindSide1, WEndSide::Near, 3000), add(DesignRow::WindSide1, WEndSide::Far, -5000);
  add(DesignRow::WindSide0, WEndSide::Near, -5000), add(DesignRow::WindSide0, WEndSide::Far, 4000);
  add(DesignRow::WindSide0, WEndSide::Near, 2000), add(DesignRow::SeismicSide1, WEndSide::Near, 9000);
  std::multiset<std::string> expected;
  for (const float force : {3000.0f, 4000.0f}) expected.insert(Trim(FormatForce(force)));
  for (const float force : {5000.0f, 5000.0f}) expected.insert("C " + Trim(FormatForce(force)));
  const auto read = [](const ShownDrawing& drawing) {
    std::multiset<std::string> shown;
    for (const ShownText& text : drawing.picture.texts)
      if (text.item == ShownItem::Load) shown.insert(text.text);
    return shown;
  };
  loads.criticalOnly = true;
  EXPECT_EQ(read(DescribePlan(Input())), expected);
  loads.criticalOnly = false;
  for (const auto view : {LoadDisplay::Plan, LoadDisplay::Elevation}) loads.Set(view, LoadOption::Governing, true);
  EXPECT_EQ(read(DescribePlan(Input())), expected);
  EXPECT_EQ(read(DescribeElevation(Input())), expected);
}

// A drag strut is in tension under forces from one side, and in compression under those from the other.
TEST_F(DesignDrawing, DragStrutsShowTheLargerForceOfBothDirections) {
  content_.action = LayoutAction::Loads;
  selection_.walls = {0};
  const int line = FindLineOfWall(content_.structure.lines, 0);
  results_.At(line, 1).force(DesignRow::WindSide1, WDiaphragmMode::Flexible) = 1000;  // wind governs
  DragStrutResult strut{.level = 1, .line = line, .wall = 0};
  strut.force = {0, 1500, -2500, 0};  // by DesignRow: seismic, wind, wind, seismic
  const auto count = [&](const ShownDrawing& drawing, const char* start) {
    return std::ranges::count(drawing.picture.texts, start + Trim(FormatForce(2500)), &ShownText::text);
  };
  LoadDisplay& loads = content_.settings.loadDisplay;
  for (const auto view : {LoadDisplay::Plan, LoadDisplay::Elevation}) loads.Set(view, LoadOption::DragStruts, true);
  results_.dragStruts = {strut};
  EXPECT_EQ(count(DescribePlan(Input()), "DS "), 0);  // the plan shows wind from the south-west, not this force
  loads.criticalOnly = true;
  EXPECT_EQ(count(DescribePlan(Input()), "DS "), 1);
  for (const auto view : {LoadDisplay::Plan, LoadDisplay::Elevation}) loads.Set(view, LoadOption::Governing, true);
  const auto tells = [&](const ShownDrawing& drawing) {
    return Read(drawing.above).find("Under seismic loads, the force") != std::string::npos;
  };
  for (const bool critical : {false, true}) {
    loads.criticalOnly = critical;
    EXPECT_EQ(count(DescribePlan(Input()), "DS "), 1);
    EXPECT_EQ(count(DescribeElevation(Input()), ""), 1);
    EXPECT_FALSE(tells(DescribePlan(Input())) || tells(DescribeElevation(Input())));
  }
  results_.dragStruts[0].force[static_cast<size_t>(DesignRow::SeismicSide0)] = 4000;
  EXPECT_TRUE(tells(DescribePlan(Input())) && tells(DescribeElevation(Input())));
}

TEST_F(DesignDrawing, AmongGoverningForcesAWallFailsIfAnyForceFailsIt) {
  content_.action = LayoutAction::Loads;
  selection_.walls = {0};
  const int line = FindLineOfWall(content_.structure.lines, 0);
  results_.At(line, 1).force(DesignRow::WindSide1, WDiaphragmMode::Flexible) = 1000;
  results_.walls[0].designs(DesignRow::SeismicSide0, WDiaphragmMode::Flexible).shear = CheckStatus::Failed;
  LoadDisplay& loads = content_.settings.loadDisplay;
  for (const auto& [shown, fails] : {std::pair(LoadOption::Wind, false), {LoadOption::Governing, true}}) {
    for (const auto view : {LoadDisplay::Plan, LoadDisplay::Elevation}) loads.Set(view, shown, true);
    for (const ShownDrawing& drawing : {DescribePlan(Input()), DescribeElevation(Input())})
      EXPECT_EQ(std::ranges::any_of(drawing.picture.shapes,
                                    [](const ShownShape& shape) {
                                      return shape.item == ShownItem::Wall && shape.reason == ShownAs::Fails;
                                    }),
                fails);
  }
}

// The force of a line is that of the load case shown; another case may have a greater force.
TEST_F(DesignDrawing, ThePlanReportsThatAnotherWindCaseHasLargerForces) {
  content_.action = LayoutAction::Loads;
  const int line = FindLineOfWall(content_.structure.lines, 0);
  WLoad& partial = *content_.structure.loads.AddNew();
  partial.SetLoadType(WLoadType::WindShear);
  partial.SetCaseSlot(WLateralCase::Partial);
  for (const auto& [slot, force] : {std::pair(WLateralCase::WindSide1, 1000.0f), {WLateralCase::Partial, 1500.0f}}) {
    WLoad& load = AddLineForce(line, WWindSide::Side1, force);
    load.SetCaseSlot(slot);
    if (slot == WLateralCase::Partial) load.SetFlagBits(WLoadFlag::GoverningWind | WLoadFlag::GoverningWindSide);
  }
  results_.At(line, 1).force(DesignRow::WindSide1, WDiaphragmMode::Flexible) = 1500;
  LoadDisplay& loads = content_.settings.loadDisplay;
  const auto check = [&](float shown, bool tells) {
    const ShownDrawing drawing = DescribePlan(Input());
    const std::string force = FormatForce(shown, {.label = true});
    EXPECT_EQ(std::ranges::count(drawing.picture.texts, force, &ShownText::text), 1) << force;
    EXPECT_EQ(Read(drawing.above).find("Other wind cases") != std::string::npos, tells);
  };
  check(1000, true);
  loads.Set(LoadDisplay::Plan, LoadOption::Partial, true);
  check(1500, false);
  loads.Set(LoadDisplay::Plan, LoadOption::Full, true);
  loads.criticalOnly = true;
  check(1500, false);
}

// At a corner of the building, the plan could show hold-down forces of two shear lines. It shows only those of lines in
// the directions that the user has selected.
TEST_F(DesignDrawing, ThePlanShowsOnlyTheForcesOfSelectedLines) {
  content_.action = LayoutAction::Loads;
  const int line = FindLineOfWall(content_.structure.lines, 0);
  const bool upright =
      content_.structure.lines[static_cast<size_t>(line)].GetOrientation() == WLineOrientation::ConstantX;
  HolddownResult holddown{.row = DesignRow::WindSide1, .level = 1, .line = line, .wall = 0};
  holddown.total = 3000;
  results_.holddowns = {holddown};
  LoadDisplay& loads = content_.settings.loadDisplay;
  const auto count = [&] {
    return std::ranges::count(DescribePlan(Input()).picture.texts, ShownItem::Load, &ShownText::item);
  };
  EXPECT_EQ(count(), 1);
  loads.Set(LoadDisplay::Plan, upright ? LoadOption::NorthSouthLines : LoadOption::EastWestLines, false);
  EXPECT_EQ(count(), 0);
}

TEST_F(DesignDrawing, ArrowsOfDragStrutsHaveTheSameDirectionInPlanAndElevation) {
  selection_.walls = {0};
  content_.action = LayoutAction::Loads;
  const int line = FindLineOfWall(content_.structure.lines, 0);
  const size_t along = content_.structure.walls[0]->GetOrientation() == WLineOrientation::ConstantX ? 1 : 0;
  DragStrutResult strut{.level = 1, .line = line, .wall = 0};
  strut.force.fill(5000);
  results_.dragStruts = {strut};
  for (const LoadOption corner : {LoadOption::FromSouthWest, LoadOption::FromNorthEast}) {
    for (const auto view : {LoadDisplay::Plan, LoadDisplay::Elevation}) {
      content_.settings.loadDisplay.Set(view, LoadOption::DragStruts, true);
      content_.settings.loadDisplay.Set(view, corner, true);
    }
    const auto pointsForwards = [&](const ShownPicture& picture, bool up) {
      const auto arrow = std::ranges::find_if(picture.arrows, [](const ShownArrow& each) {
        return each.item == ShownItem::Load && each.headFrom == ArrowHead::Dot && each.headTo == ArrowHead::Full;
      });
      EXPECT_NE(arrow, picture.arrows.end());
      return arrow != picture.arrows.end() && (up ? arrow->offsetTo.up : arrow->offsetTo.across) > 0;
    };
    // The drag strut is in tension, so its arrow points in the direction of the force on its line.
    const bool expected = corner == LoadOption::FromSouthWest;
    EXPECT_EQ(pointsForwards(DescribePlan(Input()).picture, along == 1), expected);
    EXPECT_EQ(pointsForwards(DescribeElevation(Input()).picture, false), expected);
  }
}

TEST_F(DesignDrawing, ForcesAroundOpeningsFollowTheDirectionOfTheLineForce) {
  selection_.walls = {0};
  WShearWall& wall = *content_.structure.walls[0];
  wall.type = WallType::ForceTransfer;
  const auto at = [&](float share, float height) {
    WPoint place = wall.GetBaseLine().GetPointAtPlanDistance(wall.GetBaseLine().GetPlanLength() * share);
    place.z = wall.GetBaseElevation() + height;
    return place;
  };
  wall.openings.clear();
  wall.AddOpening(at(0.4f, 80), at(0.6f, 36), {WOpeningSide(1), WOpeningSide(1)});
  WWallPiers& piers = results_.walls[0].piers;
  piers = WWallPiers(wall, wall.openings, false, [](float, float, int) { return 1.0f; });
  for (int row = 0; row < ForceCases; ++row) piers.DistributeForces(5000, GetDirection(wall.GetOrientation()), row);
  for (const LoadOption corner : {LoadOption::FromSouthWest, LoadOption::FromNorthEast}) {
    content_.settings.loadDisplay.Set(LoadDisplay::Elevation, corner, true);
    int forwards = 0, backwards = 0;
    for (const ShownArrow& arrow : DescribeElevation(Input()).picture.arrows)
      if (arrow.headTo == ArrowHead::Left || arrow.headTo == ArrowHead::Right)
        ++(arrow.offsetTo.across > arrow.offsetFrom.across ? forwards : backwards);
    EXPECT_EQ(forwards > backwards, corner == LoadOption::FromSouthWest) << forwards << " " << backwards;
  }
}

// The elevation must not show floors in the court between two wings, even if the
// user drew the whole building as one block.
TEST(ElevationOfWings, HasNoFloorsBetweenWings) {
  const TolvaneTexts texts;
  const RegionScope region{REGION::USA};
  for (const bool dragged : {false, true}) {
    LayoutContent content;
    WStructure& house = content.structure;
    ResetStoreys(house, {96, 10, 13.75f});
    for (const auto& [low, high] :
         {std::pair<WPoint, WPoint>({0, 0}, {720, 240}), {{0, 240}, {240, 480}}, {{480, 240}, {720, 480}}})
      house.blocks.AddNewBlock(low, high, house.storeys, 1, {});
    SetUpLevel(house, 1, {});
    UpdateShearLines(house, {});
    if (dragged) DrawAsOneBlock(house);
    LayoutSelection selection;
    selection.walls = house.walls.MatchIndices([](const WShearWall& wall) {
      return wall.GetOrientation() == WLineOrientation::ConstantY && wall.GetPlaneCoordinate() > 470;
    });
    const ShownDrawing drawing = DescribeElevation({content, selection, LayoutOptions(), LayoutView()});
    int floors = 0;
    for (const ShownShape& shape : drawing.picture.shapes)
      if (shape.item == ShownItem::JoistArea && shape.index == 1) {
        ++floors;
        EXPECT_TRUE(shape.points[1].x <= 240 || shape.points[0].x >= 480) << shape.points[0].x;
      }
    EXPECT_EQ(floors, 2);
  }
}

}  // namespace
