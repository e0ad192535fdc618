#include <gtest/gtest.h>

#include <set>

#include "building/design/DesignBuilding.h"
#include "building/design/EnterDesigns.h"
#include "building/forces/LoadCases.h"
#include "building/generation/GenerateLoads.h"
#include "building/generation/gravity/GravityLoads.h"
#include "building/lateral/FindingCode.h"
#include "building/structure/BuildingEdits.h"
#include "building/structure/LevelSetup.h"
#include "building/structure/NewWalls.h"
#include "building/structure/StoreyEdits.h"
#include "building/structure/UpdateShearLines.h"
#include "building/structure/WallMoves.h"
#include "building/walls/WallQueries.h"
#include "common/units/AreaLoads.h"
#include "common/units/RegionScope.h"
#include "tests/building/OneBlock.h"
#include "tests/building/SmallBuilding.h"
#include "tests/building/capacity/DesignedHouse.h"
#include "tests/building/forces/Loads.h"
#include "tests/member/Country.h"

namespace {
TEST(BuildingRuns, ABuildingWithoutWallsIsRefused) {
  WProgress progress;
  const BuildingDesignResults results = DesignBuilding(WStructure(), DesignInput(), progress);
  EXPECT_EQ(results.outcome, LateralOutcome::Refused);
  EXPECT_FALSE(results.passed);
  EXPECT_TRUE(HasFinding(results.findings, FindingCode::NoWalls));
}

// If the only step is to generate loads, nothing is designed, so nothing passes.
TEST(BuildingRuns, ARunThatOnlyGeneratesLoadsDoesNotPass) {
  const RegionScope region(REGION::USA);
  SmallBuilding building;
  AddFaceLoad(building.structure, {.end = 480, .atStart = 1, .atEnd = 1});
  DesignInput input;
  input.features.fullRun = false;
  WProgress progress;
  const BuildingDesignResults results = DesignBuilding(building.structure, input, progress);
  EXPECT_EQ(results.outcome, LateralOutcome::Done);
  EXPECT_FALSE(results.designed || results.passed);
  EXPECT_EQ(results.loads.GetFace(1, WFaceIndex::South).all.FindByStage(WLoadStage::Assembled).GetSize(), 2);
}

// NBC 4.1.8.11: in high buildings Jx reduces the overturning by the calculated forces. Here the user has entered the
// loads of one direction.
TEST(BuildingRuns, ReduceTheOverturningByGeneratedLoadsOnly) {
  const Country country(REGION::Canada);
  for (const bool bothGenerated : {true, false}) {
    SmallBuilding building(5, 25.4f);
    WStructure& structure = building.structure;
    WSeismicData& data = structure.site.seismic;
    data.acceleration = {0.848f, 0.751f, 0.425f, 0.257f, 0.08f};
    data.PGA = 0.369f;
    data.siteClass = SiteClass::C;
    data.periodByProgram = false;
    data.period = {10, 10};
    structure.generation.site = structure.site;
    for (WStorey& storey : structure.storeys) storey.deadWeight = 100000;
    for (const WFaceIndex face : {WFaceIndex::South, WFaceIndex::West}) {
      WLoad& load = AddFaceLoad(structure, {.face = face, .end = 9000, .atStart = 1, .atEnd = 1});
      if (face == WFaceIndex::South || bothGenerated) load.SetOrigin(WLoadOrigin::Generated);
    }
    DesignInput input;
    input.settings.design.nbcEdition = 2015;
    WProgress progress;
    const StoreySeismicForces lowest = DesignBuilding(structure, input, progress).seismic.storeys.front();
    const int entered = GetForceDirection(*structure.loads.GetAt(1));
    EXPECT_LT(lowest.directions.at(1 - entered).overturning, 0.999f);
    EXPECT_EQ(lowest.directions.at(entered).overturning < 0.999f, bothGenerated);
  }
}

TEST(BuildingRuns, PerforatedWallsAreRefusedForTheUbc) {
  const RegionScope region(REGION::USA);
  SmallBuilding building;
  building.GetWall(WFaceIndex::South).type = WallType::Perforated;
  WProgress progress;
  DesignInput input;
  EXPECT_TRUE(DesignBuilding(building.structure, input, progress)
                  .structure->walls.FindMatch(WallWhere::OfType(WallType::Perforated)));
  input.settings.design.SetCode(LateralCode::UBC);
  EXPECT_FALSE(DesignBuilding(building.structure, input, progress)
                   .structure->walls.FindMatch(WallWhere::OfType(WallType::Perforated)));
}

// The results describe the building with its designed walls, not with other walls that the design has tried.
TEST(BuildingRuns, ResultsAreThoseOfTheDesignedWalls) {
  const Country country(REGION::USA);
  for (const float door : {60.0f, 120.0f, 180.0f, 240.0f})
    for (const float load : {150.0f, 275.0f, 400.0f}) {
      SCOPED_TRACE(testing::Message() << door << " " << load);
      DesignedHouse house;
      house.input.defaultHolddown = MakeElasticHolddown();
      house.AddOpening(3, 60, 60 + door, 0, 84);
      const BuildingDesignResults chosen = house.Design(load);
      ASSERT_TRUE(EnterDesigns(house.structure, chosen, WDiaphragmMode::Rigid));
      const BuildingDesignResults entered = house.Design(load);
      EXPECT_EQ(chosen.redundancy, entered.redundancy);
      for (const size_t direction : {0u, 1u}) {
        const StoreyResults::Torsion &torsion = chosen.storeys[0].torsion[direction],
                                     &expected = entered.storeys[0].torsion[direction];
        EXPECT_FLOAT_EQ(torsion.designed, expected.designed);
        EXPECT_EQ(torsion.designedIrregular, expected.designedIrregular);
      }
    }
}

// If the loads alone make the design fail, the chosen walls aren't designed a second time. The results still have to
// describe the building with these walls. Here a wind load contradicts its load case.
TEST(BuildingRuns, ResultsAreThoseOfTheDesignedWallsIfTheLoadsFail) {
  for (const REGION region : {REGION::USA, REGION::Canada})
    for (const float door : {60.0f, 180.0f, 240.0f})
      for (const float load : {150.0f, 400.0f}) {
        SCOPED_TRACE(testing::Message() << static_cast<int>(region) << " " << door << " " << load);
        const Country country(region);
        DesignedHouse house;
        house.input.defaultHolddown = MakeElasticHolddown();
        house.AddOpening(3, 60, 60 + door, 0, 84);
        const float magnitude = ToInternalForcePerLength(load, Imperial, Scale::Pound, Scale::Foot);
        const FaceLoad seismic{.end = Inches(480), .atStart = magnitude, .atEnd = magnitude};
        FaceLoad wind = seismic;
        wind.type = WLoadType::WindShear;
        wind.side = WWindSide::Side1;
        wind.slot = WLateralCase::WindSide0;
        for (const FaceLoad& each : {seismic, wind}) AddFaceLoad(house.structure, each);
        const auto design = [&] {
          WProgress progress;
          return DesignBuilding(house.structure, house.input, progress);
        };
        const BuildingDesignResults chosen = design();
        ASSERT_TRUE(HasFinding(chosen.findings, FindingCode::LoadWithoutCase));
        ASSERT_TRUE(EnterDesigns(house.structure, chosen, WDiaphragmMode::Rigid));
        const BuildingDesignResults entered = design();
        EXPECT_EQ(chosen.redundancy, entered.redundancy);
        for (const size_t direction : {0u, 1u})
          EXPECT_EQ(chosen.storeys[0].torsion[direction].designedIrregular,
                    entered.storeys[0].torsion[direction].designedIrregular);
        const auto isFailure = [](const RunFinding& finding) {
          return finding.severity == RunFinding::Severity::Failure;
        };
        for (const auto& [own, other] : {std::pair(&chosen, &entered), {&entered, &chosen}})
          for (const RunFinding& finding : own->findings)
            EXPECT_TRUE(!isFailure(finding) || HasFinding(other->findings, finding.code))
                << static_cast<int>(finding.code);
      }
}

// Canada: the results say why the design added hold-downs. Hold-downs that the user asked for need no reason.
TEST(BuildingRuns, ResultsKeepTheReasonsOfAddedHolddowns) {
  const Country country(REGION::Canada);
  for (const HolddownArrangement arrangement : {HolddownArrangement::WhereRequired, HolddownArrangement::AllSegments}) {
    DesignedHouse house;
    house.input.features.escalatesHolddowns = true;
    for (WShearWall* wall : house.structure.walls) {
      Sheathe(*wall, 2);  // closer nails than permitted without hold-downs
      wall->holddownArrangement = arrangement;
    }
    const BuildingDesignResults results = house.Design(100);
    const bool added = arrangement == HolddownArrangement::WhereRequired;
    EXPECT_EQ(added, std::ranges::any_of(results.holddowns, [](const HolddownResult& result) {
                return result.held && result.note == AnchorageNote::CloseNails;
              }));
  }
}

// Tests towers that stand on a common storey. The analysis shares the wind among the walls of all towers, as if one
// roof joined them. So the walls of a tower may get only a `share` of the wind that acts on this tower. The roofs are
// flat and equally high, so each tower has the same wind per foot.
// If one tower is wide, the narrow tower has 12 of 52 ft of wall: it gets 12 / 52 of the wind, although half of the
// wind acts on it. If walls of two towers are on one line, 14 of the 47 ft of wall get their part of the wind on 7.5 +
// 16 ft, although the wind on 16 ft acts on their own tower.
TEST(BuildingRuns, ReportSeparateTowersOnACommonStorey) {
  const RegionScope region(REGION::USA);
  constexpr auto Warning = RunFinding::Severity::Warning, Failure = RunFinding::Severity::Failure;
  struct Tower {
    WPoint low, high;  // corners in plan, ft
    int levels;
  };
  struct Case {
    const char* name;
    std::vector<Tower> towers;
    int level = 0;  // level that the finding names
    std::optional<RunFinding::Severity> told = {};
    float share = 1;
    float shift = 0;  // ft, of the last tower: drawn slightly apart
  };
  const Tower middle{{12, 0}, {50, 30}, 1}, highMiddle{{12, 0}, {50, 30}, 2}, wing{{0, 0}, {12, 30}, 2};
  for (const Case& each :
       {Case{"two alike", {middle, wing, {{50, 0}, {62, 30}, 2}}, 2, Warning},
        {"a wide one", {middle, wing, {{50, 0}, {90, 30}, 2}}, 2, Failure, 12 / 52.0f / 0.5f},
        {"one", {middle, wing, {{50, 0}, {90, 30}, 1}}},
        {"joined", {highMiddle, wing, {{50, 0}, {90, 30}, 2}}},
        {"drawn apart", {highMiddle, wing, {{50, 0}, {90, 30}, 2}}, 0, {}, 1, 0.5f},
        {"one line",
         {{{0, 0}, {26, 40}, 1}, {{20, -15}, {53, 0}, 2}, {{-14, 0}, {0, 32}, 2}},
         2,
         Failure,
         23.5f * 14 / 47 / 16},
        {"enough by rigid diaphragms alone",
         {{{35, 5}, {54, 17}, 1}, {{0, 0}, {35, 31}, 2}, {{54, 0}, {78, 25}, 2}},
         2,
         Failure,
         3 / 15.5f},
        {"beside one another", {{{0, 0}, {33, 16}, 4}, {{0, -15}, {39, 0}, 2}, {{39, -15}, {81, 3}, 4}}, 3, Warning}}) {
    SCOPED_TRACE(each.name);
    const StoreyDefaults storey{96, 10, 13.75f};
    WStructure house;
    ResetStoreys(house, storey);
    for (const Tower& tower : each.towers)
      ASSERT_TRUE(
          house.blocks.AddNewBlock(tower.low * 12, tower.high * 12, house.storeys, 1, {WRoofStyle::Flat, 0, 0}));
    for (int i = 0; i < 3; ++i) SetLevelCount(house, i, each.towers[static_cast<size_t>(i)].levels, storey);
    for (int level = 1; level <= house.GetLevelCount(); ++level) SetUpLevel(house, level, {});
    for (WShearWall* wall : house.walls) wall->type = WallType::Segmented;
    const WPoint last = house.blocks[2]->GetOrigin();
    house.blocks[2]->MoveTo(last.x + 12 * each.shift, last.y);
    UpdateShearLines(house, {});
    house.site.wind.speed = 115 * 63360 / 3600.0f;
    GenerationInput generation;
    generation.preferences.SetAll(true);
    generation.preferences.levels = {1, 4};
    WProgress progress;
    const BuildingDesignResults results =
        DesignBuilding(*GenerateLoads(house, generation, progress).structure, DesignInput(), progress);
    const auto found = std::ranges::find(results.findings, FindingCode::PartsApart, &RunFinding::code);
    EXPECT_EQ(found != results.findings.end(), each.told.has_value());
    if (!each.told || found == results.findings.end()) continue;
    EXPECT_EQ(found->level, each.level);
    EXPECT_EQ(found->severity, *each.told);
    if (each.told == Failure) EXPECT_NEAR(found->values.at(0), each.share, 0.025f);
  }
}

// A load of 1 lb/in for rigid diaphragms acts on two towers 12 and 40 ft wide, with a gap of 38 ft. Each tower has to
// resist the load on its own face and half of the load on the gap. So the wall of the wide tower next to the gap has to
// resist the load on 20 + 19 ft. The analysis gives this wall a quarter of the load on 90 ft and a little torsion: the
// load is 7 ft from the centre of the walls, and this wall is 12 ft from it.
TEST(BuildingRuns, CheckSeparateTowersWithLoadsForRigidDiaphragms) {
  const RegionScope region(REGION::USA);
  const StoreyDefaults storey{96, 10, 13.75f};
  WStructure house;
  ResetStoreys(house, storey);
  for (const auto& [low, high] :
       {std::pair(WPoint(144, 0), WPoint(600, 360)), {{0, 0}, {144, 360}}, {{600, 0}, {1080, 360}}})
    ASSERT_TRUE(house.blocks.AddNewBlock(low, high, house.storeys, 1, {WRoofStyle::Flat, 0, 0}));
  for (const int tower : {1, 2}) SetLevelCount(house, tower, 2, storey);
  for (const int level : {1, 2}) SetUpLevel(house, level, {});
  for (WShearWall* wall : house.walls) wall->type = WallType::Segmented;
  house.flexibleAnalysis = false;
  UpdateShearLines(house, {});
  AddFaceLoad(house, {.type = WLoadType::WindShear, .end = 1080, .atStart = 1, .atEnd = 1, .level = 2})
      .SetDiaphragm(WDiaphragmMode::Rigid);
  WProgress progress;
  const BuildingDesignResults results = DesignBuilding(house, DesignInput(), progress);
  const auto found = std::ranges::find(results.findings, FindingCode::PartsApart, &RunFinding::code);
  ASSERT_NE(found, results.findings.end());
  EXPECT_EQ(found->severity, RunFinding::Severity::Failure);
  EXPECT_NEAR(found->values.at(0), 90 * (0.25f + 7 * 12 / 4968.0f) / 39, 0.01f);
}

// The front of a garage is set back from the front of the house. In the analysis the shear line of the garage continues
// through the house, 28 ft deep, and resists a force that acts on the front wall of the house. A collector could
// transfer this force, but nobody builds one within 4 ft of a wall.
TEST(BuildingRuns, ReportWallsThatTakeTheForceOfAnotherBlock) {
  const RegionScope region(REGION::USA);
  constexpr auto Warning = RunFinding::Severity::Warning, Failure = RunFinding::Severity::Failure;
  struct Case {
    float back;  // how far the garage is set back, ft
    bool rigid, flexible;
    float tolerance;  // in; walls this close to each other form one line
    std::optional<RunFinding::Severity> told;
  };
  for (const Case& each : {Case{0, false, true, 6, {}},
                           {1.0005f, false, true, 6, {}},  // 1 ft, plus the rounding error far from the origin
                           {2, false, true, 6, Failure},
                           {2, false, true, 24, {}},
                           {2, true, true, 6, {}},
                           {4, false, true, 6, Failure},
                           {5, false, true, 6, Warning},
                           {3, true, false, 6, {}}}) {
    SCOPED_TRACE(testing::Message() << each.back << " ft, " << each.tolerance << " in, rigid " << each.rigid);
    const StoreyDefaults storey{96, 10, 13.75f};
    WStructure house;
    ResetStoreys(house, storey);
    for (const auto& [low, high] :
         {std::pair(WPoint(0, 0), WPoint(480, 336)), {{480, 12 * each.back}, {768, 336 - 12 * each.back}}})
      ASSERT_TRUE(house.blocks.AddNewBlock(low, high, house.storeys, 1, {WRoofStyle::Flat, 0, 0}));
    SetUpLevel(house, 1, {});
    for (WShearWall* wall : house.walls) wall->type = WallType::Segmented;
    house.rigidAnalysis = each.rigid, house.flexibleAnalysis = each.flexible;
    DesignInput input;
    input.settings.design.lineTolerance = each.tolerance;
    UpdateShearLines(house, input.settings.design);
    house.site.wind.speed = 115 * 63360 / 3600.0f;
    GenerationInput generation;
    generation.settings = input.settings;
    generation.preferences.SetAll(true);
    WProgress progress;
    const BuildingDesignResults results =
        DesignBuilding(*GenerateLoads(house, generation, progress).structure, input, progress);
    const auto found = std::ranges::find(results.findings, FindingCode::BlockRelieved, &RunFinding::code);
    ASSERT_EQ(found != results.findings.end(), each.told.has_value());
    if (!each.told) continue;
    EXPECT_EQ(found->severity, *each.told);
    EXPECT_LT(found->values.at(0), 0.25f);
  }
}

// A garage resists a part of the force on the back wall of its house. This is reported if the wall is too weak for the
// whole force. In light winds the wall is strong enough, and in strong winds it fails even with the garage.
TEST(BuildingRuns, ReportWallsThatPassOnlyBecauseAnotherBlockHelps) {
  const Country usa(REGION::USA);
  for (const auto& [speed, told] : {std::pair(130.0f, false), {170.0f, true}, {220.0f, false}}) {
    SCOPED_TRACE(speed);
    WStructure house;
    ResetStoreys(house, {96, 10, 13.75f});
    for (const auto& [low, high] : {std::pair(WPoint(0, 0), WPoint(480, 336)), {{480, 0}, {768, 132}}})
      ASSERT_TRUE(house.blocks.AddNewBlock(low, high, house.storeys, 1, {WRoofStyle::Flat, 0, 0}));
    SetUpLevel(house, 1, {});
    for (WShearWall* wall : house.walls) {
      wall->type = WallType::Segmented;
      Sheathe(*wall, 6);
      const bool isBack = wall->GetOrientation() == WLineOrientation::ConstantY && wall->GetPlaneCoordinate() > 300;
      if (isBack)
        ASSERT_TRUE(wall->AddOpening({48, 336, wall->GetBaseElevation() + 80}, {480, 336, wall->GetBaseElevation()},
                                     {WOpeningSide(1), WOpeningSide(1)}));
    }
    UpdateShearLines(house, {});
    house.site.wind.speed = speed * 63360 / 3600.0f;
    GenerationInput generation;
    generation.preferences.SetAll(true);
    WProgress progress;
    const BuildingDesignResults results =
        DesignBuilding(*GenerateLoads(house, generation, progress).structure, DesignInput(), progress);
    EXPECT_EQ(HasFinding(results.findings, FindingCode::BlockRelieved), told);
  }
}

// The weight of the wall between two blocks mustn't count for the first drawn block alone.
TEST(BuildingRuns, GiveTheSameResultForAnyDrawingOrderOfBlocks) {
  const RegionScope region(REGION::USA);
  std::vector<float> shares;
  for (const bool garageFirst : {false, true}) {
    WStructure house;
    ResetStoreys(house, {96, 10, 13.75f});
    std::vector<std::pair<WPoint, WPoint>> blocks{{{0, 0}, {288, 336}}, {{288, 24}, {480, 312}}};
    if (garageFirst) std::swap(blocks[0], blocks[1]);
    for (const auto& [low, high] : blocks)
      ASSERT_TRUE(house.blocks.AddNewBlock(low, high, house.storeys, 1, {WRoofStyle::Flat, 0, 0}));
    SetUpLevel(house, 1, {});
    for (WShearWall* wall : house.walls) wall->type = WallType::Segmented;
    house.rigidAnalysis = false;
    UpdateShearLines(house, {});
    house.site.seismic.acceleration = {1, 0, 0.4f, 0, 0};
    GenerationInput generation;
    generation.preferences.SetAll(true);
    generation.preferences.gravityIntensities.fill(0.1f);
    generation.preferences.kinds[static_cast<size_t>(WLoadType::WindShear)] = false;
    WProgress progress;
    const WStructure loaded = *GenerateLoads(house, generation, progress).structure;
    for (const RunFinding& finding : DesignBuilding(loaded, DesignInput(), progress).findings)
      if (finding.code == FindingCode::BlockRelieved) shares.push_back(finding.values.at(0));
  }
  ASSERT_EQ(shares.size(), 2);
  EXPECT_NEAR(shares[0], shares[1], 1e-4f);
}

// Two wings are side by side, with a court between them. The first one is 20 ft long, and the second one 16 or 20 ft.
// The line of the shorter wing's end wall continues through the first wing, but no collector crosses the court.
// In some cases the user has entered a load of 1 lb/in along the west face. The wings share the load on the 16 ft where
// they are side by side: the first wing gets half, on average 8 ft from the house. It also gets the load on the last 4
// ft, on average 18 ft from the house. So its end wall has to resist the load on 8 x 8 / 20 + 4 x 18 / 20 ft, but the
// analysis gives this wall the load on 2 ft.
TEST(BuildingRuns, ReportForcesThatWouldCrossACourt) {
  const RegionScope region(REGION::USA);
  constexpr auto Warning = RunFinding::Severity::Warning, Failure = RunFinding::Severity::Failure;
  struct Case {
    float second;  // length of the second wing, ft
    bool typed, rigid;
    std::optional<RunFinding::Severity> told;
  };
  for (const Case& each : {Case{16, true, false, Failure},
                           {16, false, false, Failure},
                           {16, false, true, Warning},
                           {20, false, false, {}},
                           {20, true, false, {}}}) {
    SCOPED_TRACE(testing::Message() << each.second << " ft, typed " << each.typed << ", rigid " << each.rigid);
    WStructure house;
    ResetStoreys(house, {96, 10, 13.75f});
    for (const auto& [low, high] : {std::pair(WPoint(0, 0), WPoint(480, 240)),
                                    {{0, 240}, {168, 480}},
                                    {{312, 240}, {480, 240 + 12 * each.second}}})
      ASSERT_TRUE(house.blocks.AddNewBlock(low, high, house.storeys, 1, {WRoofStyle::Flat, 0, 0}));
    SetUpLevel(house, 1, {});
    for (WShearWall* wall : house.walls) wall->type = WallType::Segmented;
    house.rigidAnalysis = each.rigid;
    UpdateShearLines(house, {});
    house.site.wind.speed = 115 * 63360 / 3600.0f;
    GenerationInput generation;
    generation.preferences.SetAll(true);
    WProgress progress;
    WStructure loaded = *GenerateLoads(house, generation, progress).structure;
    if (each.typed) {
      loaded.loads = {};
      for (const WFaceIndex face : {WFaceIndex::South, WFaceIndex::West})
        AddFaceLoad(loaded, {.type = WLoadType::WindShear, .face = face, .end = 480, .atStart = 1, .atEnd = 1});
    }
    // Adds forces on two lines. Such a force doesn't show on which wing it acts.
    for (const float line : {0, 480})
      AddLineForce(loaded, WLoadType::WindShear, WLineOrientation::ConstantY, line, 0.01f);
    const BuildingDesignResults results = DesignBuilding(loaded, DesignInput(), progress);
    const auto found = std::ranges::find_if(results.findings, [](const RunFinding& finding) {
      return finding.code == FindingCode::BlockRelieved &&
             (finding.detail == FindingDetail::NoFloor || finding.detail == FindingDetail::NoFloorButRigid);
    });
    EXPECT_EQ(std::ranges::count(results.findings, FindingCode::PartsApart, &RunFinding::code), each.second == 20);
    ASSERT_EQ(found != results.findings.end(), each.told.has_value());
    // If both wings are equally long, each end wall resists the force that enters above it, without a strut.
    if (each.second == 20)
      EXPECT_TRUE(
          std::ranges::none_of(results.dragStruts, [](const DragStrutResult& strut) { return strut.y == 480; }));
    if (!each.told) continue;
    EXPECT_EQ(found->severity, *each.told);
    if (each.typed) EXPECT_NEAR(found->values.at(0), 2 / (8 * 8 / 20.0f + 4 * 18 / 20.0f), 0.005f);
  }
}

// LTRP 4.2 allows diaphragms to cantilever by 35 ft. A shop of 40 x 30 ft has no shear wall on its east side, so the
// diaphragm cantilevers by 40 ft. Without a shear wall on the north side, it cantilevers by 30 ft.
TEST(BuildingRuns, RefuseDiaphragmsThatCantileverTooFar) {
  const Country usa(REGION::USA);
  constexpr int north = 0, east = 1;
  for (const auto& [open, face, code] : {std::tuple(east, WFaceIndex::South, FindingCode::CantileverForbidden),
                                         {north, WFaceIndex::West, FindingCode::CantileverBends}}) {
    DesignedHouse house;
    house.structure.walls[open]->type = WallType::NotShearWall;
    house.structure.flexibleAnalysis = false;
    UpdateShearLines(house.structure, {});
    const BuildingDesignResults results = house.Design(20, WLoadType::WindShear, face);
    const auto found = std::ranges::find(results.findings, code, &RunFinding::code);
    ASSERT_NE(found, results.findings.end());
    EXPECT_EQ(found->severity == RunFinding::Severity::Failure, open == east);
    if (open == east) EXPECT_EQ(found->values, (std::vector<float>{480, 420}));
  }
}

// The house of 40 x 30 ft has no shear wall in the east. Its last shear wall is 15 ft from the west end, so the
// diaphragm cantilevers by 25 ft. Only 0.67 x 30 ft = 20.1 ft are allowed.
TEST(BuildingRuns, RefuseLongCantileversOfTwoStoreysWithTorsion) {
  const Country usa(REGION::USA);
  SmallBuilding house(2);
  house.structure.flexibleAnalysis = false;
  for (const int level : {1, 2}) {
    house.GetWall(WFaceIndex::East, level).type = WallType::NotShearWall;
    AddWall(house.structure, {180, 0}, {180, 360}, level);
  }
  for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 4);
  house.Update();
  for (const int level : {1, 2})
    AddFaceLoad(
        house.structure,
        {.type = WLoadType::Seismic, .face = WFaceIndex::South, .end = 480, .atStart = 2, .atEnd = 2, .level = level});
  WProgress progress;
  const RunFindings findings = DesignBuilding(house.structure, DesignInput(), progress).findings;
  const auto found = std::ranges::find(findings, FindingCode::CantileverForbidden, &RunFinding::code);
  ASSERT_NE(found, findings.end()) << "LTRP 4.2: 0.67 of the width";
  EXPECT_EQ(found->values, (std::vector<float>{300, 241})) << "LTRP 4.2: 0.67 of the width";
}

// LTRP 4.2: a barn 24 ft wide may span 96 ft; a longer one needs an inner shear wall. So does the long wing of a wide
// house, also if the house has no wall at the wing.
TEST(BuildingRuns, RefuseDiaphragmsThatSpanMoreThanFourTimesTheirWidth) {
  const Country usa(REGION::USA);
  struct Case {
    float length, wing = 0, inner = 0;  // length of house and wing, place of an inner wall, ft
    FindingCode told = FindingCode::None;
    bool dragged = false;  // true: house and wing are one block
  };
  using enum FindingCode;
  for (const Case& each : {Case{72},
                           {96, 0, 0, PanelEdgesLoose},
                           {98, 0, 0, DiaphragmSlender},
                           {98, 0, 49},
                           {24, 98, 0, DiaphragmSlender},
                           {24, 98, 24, DiaphragmSlender},
                           {24, 98, 24, DiaphragmSlender, true}}) {
    SCOPED_TRACE(Format("%g %g %g", each.length, each.wing, each.inner));
    WStructure house;
    ResetStoreys(house, {96, 10, 13.75f});
    const float width = each.wing > 0 ? 48 : 24, whole = each.length + each.wing;
    house.blocks.AddNewBlock({0, 0}, {12 * each.length, 12 * width}, house.storeys, 1, {WRoofStyle::Flat, 0, 0});
    if (each.wing > 0)
      house.blocks.AddNewBlock({12 * each.length, 0}, {12 * whole, 288}, house.storeys, 1, {WRoofStyle::Flat, 0, 0});
    SetUpLevel(house, 1, {});
    for (WShearWall* wall : house.walls) {
      const bool between = wall->GetOrientation() == WLineOrientation::ConstantX && wall->GetPlaneCoordinate() > 12 &&
                           wall->GetPlaneCoordinate() < 12 * whole - 12;
      wall->type = between ? WallType::NotShearWall : WallType::Segmented;
    }
    if (each.inner > 0) AddWall(house, {12 * each.inner, 0}, {12 * each.inner, 288});
    if (each.dragged) DrawAsOneBlock(house);
    UpdateShearLines(house, {});
    AddFaceLoad(house, {.type = WLoadType::WindShear, .face = WFaceIndex::South, .end = 480, .atStart = 1, .atEnd = 1});
    WProgress progress;
    const RunFindings findings = DesignBuilding(house, DesignInput(), progress).findings;
    const auto found = std::ranges::find_if(findings, [](const RunFinding& finding) {
      return finding.code == DiaphragmSlender || finding.code == PanelEdgesLoose;
    });
    ASSERT_EQ(found != findings.end(), each.told != None);
    if (each.told == None) continue;
    EXPECT_EQ(found->code, each.told);
    EXPECT_EQ(found->severity == RunFinding::Severity::Failure, each.told == DiaphragmSlender);
    EXPECT_EQ(found->values, (std::vector<float>{12 * std::max(each.length, each.wing), 288}));
  }
}

// NBC 4.1.8.15: the roof of a riding arena deflects much more than its end walls in Vancouver, but hardly so in
// Calgary. Editions before 2015 don't have this clause.
TEST(BuildingRuns, ReportRoofsWhoseFlexibilityIncreasesSeismicForces) {
  const Country canada(REGION::Canada);
  struct Case {
    float metres, inner, Sa;
    bool told;
    int edition = 2020;
    WLoadType type = WLoadType::Seismic;
  };
  for (const Case& each : {Case{29, 0, 1, false},
                           {40, 0, 1, true},
                           {40, 20, 1, false},
                           {40, 0, 0.3f, false},
                           {40, 0, 1, false, 2010},
                           {40, 0, 1, true, 2015},
                           {40, 0, 1, false, 2020, WLoadType::WindShear}}) {
    SCOPED_TRACE(Format("%g %g %g %d", each.metres, each.inner, each.Sa, each.edition));
    const float length = 1000 * each.metres, width = 20000;
    WStructure hall;
    ResetStoreys(hall, {4300, 0, 0});
    hall.blocks.AddNewBlock({0, 0}, {length, width}, hall.storeys, 1, {WRoofStyle::Flat, 0, 0});
    SetUpLevel(hall, 1, {});
    if (each.inner > 0) AddWall(hall, {1000 * each.inner, 0}, {1000 * each.inner, width});
    for (WShearWall* wall : hall.walls) wall->type = WallType::Segmented;
    UpdateShearLines(hall, {});
    hall.site.designCode = LateralCode::NBC;
    hall.site.seismic.standard = LoadStandard::NBC;
    hall.site.seismic.acceleration = {each.Sa, each.Sa, each.Sa / 4, each.Sa / 8, each.Sa / 30};
    AddFaceLoad(hall, {.type = each.type, .face = WFaceIndex::South, .end = length, .atStart = 1, .atEnd = 1});
    DesignInput input;
    input.settings.design.nbcEdition = each.edition;
    WProgress progress;
    const RunFindings findings = DesignBuilding(hall, input, progress).findings;
    const auto found = std::ranges::find(findings, FindingCode::RoofSways, &RunFinding::code);
    ASSERT_EQ(found != findings.end(), each.told);
    if (each.told) EXPECT_EQ(found->values, std::vector<float>{length});
  }
}

// The settings permit any distance between the walls of a line. With a tolerance of 2 m, a wall that is 1.5 m inside
// the house shares the force of the exterior wall. The report warns only of walls that are more than 1.2 m apart.
TEST(BuildingRuns, WarnOfShearLinesWithWallsFarApart) {
  const Country canada(REGION::Canada);
  struct Case {
    float tolerance, inside;
    bool told;
  };
  for (const Case& each : {Case{153, 1500, false}, {2000, 1100, false}, {2000, 1500, true}, {2000, 2500, false}}) {
    SCOPED_TRACE(Format("%g %g", each.tolerance, each.inside));
    const float length = 12000, width = 8000;
    WStructure house;
    ResetStoreys(house, {2440, 0, 0});
    house.blocks.AddNewBlock({0, 0}, {length, width}, house.storeys, 1, {WRoofStyle::Flat, 0, 0});
    SetUpLevel(house, 1, {});
    AddWall(house, {each.inside, 0}, {each.inside, width});
    for (WShearWall* wall : house.walls) wall->type = WallType::Segmented;
    DesignInput input;
    input.settings.design.lineTolerance = each.tolerance;
    UpdateShearLines(house, input.settings.design);
    AddFaceLoad(house, {.face = WFaceIndex::South, .end = length, .atStart = 1, .atEnd = 1});
    WProgress progress;
    const RunFindings findings = DesignBuilding(house, input, progress).findings;
    const auto found = std::ranges::find(findings, FindingCode::LineIsWide, &RunFinding::code);
    ASSERT_EQ(found != findings.end(), each.told);
    if (each.told) EXPECT_EQ(found->values, std::vector<float>{each.inside});
  }
}

// A wall of gypsum board in the middle of the house halves the span of the diaphragm under
// wind. In earthquakes this wall doesn't count.
TEST(BuildingRuns, ReportDiaphragmSpansThatAreLongerForSeismicLoads) {
  const Country usa(REGION::USA);
  for (const bool gypsum : {false, true}) {
    WStructure house;
    ResetStoreys(house, {96, 10, 13.75f});
    house.blocks.AddNewBlock({0, 0}, {1176, 288}, house.storeys, 1, {WRoofStyle::Flat, 0, 0});
    SetUpLevel(house, 1, {});
    WShearWall& inner = *house.walls[AddWall(house, {588, 0}, {588, 288})];
    for (WShearWall* wall : house.walls) {
      wall->type = WallType::Segmented;
      Sheathe(*wall, 6);
    }
    if (gypsum)
      for (SheathingSide& side : inner.sides) side.sheathing.material = SheathingMaterial::GypsumWallboard;
    DesignInput input;
    input.settings.design.woodOnlySeismic = true;
    UpdateShearLines(house, input.settings.design);
    for (const WLoadType type : {WLoadType::WindShear, WLoadType::Seismic})
      AddFaceLoad(house, {.type = type, .face = WFaceIndex::South, .end = 1176, .atStart = 1, .atEnd = 1});
    WProgress progress;
    const RunFindings findings = DesignBuilding(house, input, progress).findings;
    EXPECT_EQ(std::ranges::count(findings, FindingDetail::InEarthquakes, &RunFinding::detail), gypsum ? 1 : 0);
    EXPECT_EQ(std::ranges::count(findings, FindingCode::DiaphragmSlender, &RunFinding::code), gypsum ? 1 : 0);
  }
}

// The house is 40 ft long with shear lines at x = 0 and 14 ft, so the diaphragm cantilevers by 26 ft. By lever action
// the second line resists the wind on 40^2 / (2 x 14) = 57.1 ft instead of 26 + 14 / 2 = 33 ft. Only rigid diaphragms
// distribute this increase to the perpendicular walls.
TEST(BuildingRuns, RefuseFlexibleDiaphragmsThatCantileverPastTheLastLine) {
  for (const REGION region : {REGION::USA, REGION::Canada})
    for (const auto& [flexible, rigid] : {std::pair(true, false), {true, true}, {false, true}}) {
      const Country country(region);
      DesignedHouse house;
      house.structure.walls[1]->type = WallType::NotShearWall;
      AddWall(house.structure, {Inches(168), 0}, {Inches(168), Inches(360)});
      house.structure.flexibleAnalysis = flexible;
      house.structure.rigidAnalysis = rigid;
      UpdateShearLines(house.structure, house.input.settings.design);
      const RunFindings findings = house.Design(20, WLoadType::WindShear).findings;
      const FindingCode code = !flexible               ? FindingCode::CantileverBends
                               : !rigid                ? FindingCode::CantileverLevers
                               : region == REGION::USA ? FindingCode::CantileverPermitted
                                                       : FindingCode::LineBeyondFace;
      const auto found = std::ranges::find(findings, code, &RunFinding::code);
      ASSERT_NE(found, findings.end());
      if (!rigid) EXPECT_NEAR(found->values.at(0), 57.1 / 33, 0.01);
    }
}

// The last shear line is 5 ft from the end of the house, and the next line is 10 or 25 ft further in. If
// it is 10 ft further in, the last line resists the wind on 10 ft, and the lever action of the cantilever
// adds the wind on 5^2 / (2 x 10) = 1.25 ft.
TEST(BuildingRuns, AddTheLeverActionOfShortCantilevers) {
  const Country usa(REGION::USA);
  for (const bool rigid : {false, true})
    for (const float next : {300.0f, 120.0f}) {
      DesignedHouse house;
      house.structure.walls[1]->type = WallType::NotShearWall;
      for (const float place : {420.0f, next}) AddWall(house.structure, {place, 0}, {place, 360});
      house.structure.rigidAnalysis = rigid;
      UpdateShearLines(house.structure, house.input.settings.design);
      const RunFindings findings = house.Design(20, WLoadType::WindShear).findings;
      const auto found = std::ranges::find(findings, FindingCode::CantileverLevers, &RunFinding::code);
      ASSERT_EQ(found != findings.end(), !rigid && next > 200);
      if (found != findings.end()) EXPECT_NEAR(found->values.at(0), 1.125, 0.001);
    }
}

// The last shear line is 3 ft from the end of a house 40 ft long, and the next line is 15 ft further in. Wind of 100
// plf from the south causes a force of 100 (3 + 15 / 2) = 1050 lb on the last line, and the lever action of the
// cantilever adds 100 x 3^2 / (2 x 15) = 30 lb, or 3 %. Wind from the north only acts on the last 3 ft. With 10 plf it
// causes 30 lb, to which the lever action adds 3 lb. That is a share of 10 %, but no reason to refuse the building.
// With 400 plf it causes 1200 lb, and the lever action adds 120 lb.
TEST(BuildingRuns, JudgeLeverActionByTheLoadCaseThatGoverns) {
  const Country canada(REGION::Canada);
  for (const float fromNorth : {10.0f, 400.0f}) {
    DesignedHouse house;
    WStructure& structure = house.structure;
    structure.walls[1]->type = WallType::NotShearWall;
    for (const float place : {444.0f, 264.0f}) AddWall(structure, {Inches(place), 0}, {Inches(place), Inches(360)});
    structure.rigidAnalysis = false;
    UpdateShearLines(structure, house.input.settings.design);
    const auto blow = [&](float plf, float start, WWindSide side) {
      const float load = ToInternalForcePerLength(plf, Imperial, Scale::Pound, Scale::Foot);
      AddFaceLoad(structure, {.type = WLoadType::WindShear,
                              .start = Inches(start),
                              .end = Inches(480),
                              .atStart = load,
                              .atEnd = load,
                              .side = side});
    };
    blow(100, 0, WWindSide::Side1);
    blow(fromNorth, 444, WWindSide::Side0);
    WProgress progress;
    const RunFindings findings = DesignBuilding(structure, house.input, progress).findings;
    const auto found = std::ranges::find(findings, FindingCode::CantileverLevers, &RunFinding::code);
    ASSERT_EQ(found != findings.end(), fromNorth > 100);
    if (found != findings.end()) EXPECT_NEAR(found->values.at(0), 1320.0f / 1200, 0.001f);
  }
}

// An entrance 10 ft wide and 2 ft deep is set into a wall of 30 ft. In the analysis, the wall of the
// entrance resists the wind on 19 + 1 ft. The rest of the 30 ft wall resists the wind on 1 ft only,
// although its share by length would be 14 ft.
TEST(BuildingRuns, RefuseWallsThatARecessedEntranceRelievesTooMuch) {
  const Country usa(REGION::USA);
  struct Case {
    bool rigid;
    float tolerance;
    bool refused;
    bool ofOtherBlock = false;  // the entrance was drawn as a block
  };
  for (const Case& each : {Case{false, 6, true}, {false, 6, true, true}, {true, 6, false}, {false, 48, false}}) {
    DesignedHouse house;
    WStructure& structure = house.structure;
    SplitWall(structure, 1, Inches(240));
    const int entrance = SplitWall(structure, 1, Inches(120));
    ASSERT_FALSE(MoveAcross(structure, entrance, Inches(456), {}));
    if (each.ofOtherBlock) structure.walls[entrance]->blockIndex = -1;
    structure.rigidAnalysis = each.rigid;
    house.input.settings.design.lineTolerance = Inches(each.tolerance);
    UpdateShearLines(structure, house.input.settings.design);
    const RunFindings findings = house.Design(20, WLoadType::WindShear).findings;
    const auto found = std::ranges::find(findings, FindingCode::BlockRelieved, &RunFinding::code);
    ASSERT_EQ(found != findings.end(), each.refused);
    if (each.refused) EXPECT_NEAR(found->values.at(0), 1 / 14.0f, 0.001);
  }
}

// The user drags a wing of 8 x 10 ft out of the corner of a house 30 ft wide. This also extends the roof, which
// then covers 20 ft of open ground next to the wing. If the wing is a block with its own roof, no roof covers
// open ground, and the wing has its own walls.
TEST(BuildingRuns, AskWhetherARoofCoversTheGroundNextToAWing) {
  const Country usa(REGION::USA);
  DesignedHouse house;
  WStructure& structure = house.structure;
  constexpr int wing = 1;
  SplitWall(structure, wing, Inches(120));
  ASSERT_FALSE(MoveAcross(structure, wing, Inches(576), {}));
  FitBlocksToWalls(structure);
  const auto listAsked = [&] {
    UpdateShearLines(structure, {});
    std::vector<std::string> asked;
    for (const RunFinding& finding : house.Design(20, WLoadType::WindShear).findings)
      if (finding.code == FindingCode::RoofOverOpenGround) asked.push_back(finding.subject);
    return asked;
  };
  EXPECT_EQ(listAsked(), std::vector<std::string>{"Block 1 also covers 8' x 20'"});
  structure.blocks[0]->coversOpenGround = true;
  EXPECT_TRUE(listAsked().empty());

  structure.blocks[0]->coversOpenGround = false;
  structure.blocks[0]->MoveSideTo(Side::East, Inches(480));
  ASSERT_TRUE(structure.blocks.AddNewBlock({Inches(480), 0}, {Inches(576), Inches(120)}, structure.storeys, 1,
                                           {WRoofStyle::Flat}));
  GiveWallsToBlocks(structure);
  EXPECT_TRUE(listAsked().empty());
  const auto isOfWing = [](const WShearWall& wall) { return wall.blockIndex == 1; };
  EXPECT_EQ(structure.walls.MatchIndices(isOfWing).size(),
            2);  // walls of the wing: its front and one side; the other side belongs to a wall of the house
}

// A wing 16 ft long, open at its end, is next to a house of 40 ft. Its diaphragm is checked with the width of the wing
// and the load on it, not with the width of a court between two wings.
TEST(BuildingRuns, CheckOpenWingsByTheirOwnWidthAndLoad) {
  const Country usa(REGION::USA);
  struct Case {
    float width, load;  // width in ft; load as a share of the house's
    FindingCode told;   // None: the load is as light as that of a porch
    std::vector<float> values;
    bool court = false, dragged = false;  // `dragged`: house and wings are one block
  };
  using enum FindingCode;
  constexpr std::array all{LineBeyondFace, CantileverForbidden, CantileverLevers, CantileverBends, CantileverPermitted};
  for (const Case& each : {Case{10, 1, CantileverForbidden, {192, 180}},
                           {10, 1, CantileverForbidden, {192, 180}, true},
                           {10, 1, CantileverForbidden, {192, 180}, false, true},
                           {10, 1, CantileverForbidden, {192, 180}, true, true},
                           {12, 1, CantileverLevers, {39.2f / 36}},
                           {12, 0.25f, None, {}}}) {
    SCOPED_TRACE(Format("%g %g", each.width, each.load));
    WStructure house;
    ResetStoreys(house, {96, 10, 13.75f});
    house.blocks.AddNewBlock({0, 0}, {480, 360}, house.storeys, 1, {WRoofStyle::Flat, 0, 0});
    house.blocks.AddNewBlock({480, 0}, {672, 12 * each.width}, house.storeys, 1, {WRoofStyle::Flat, 0, 0});
    if (each.court) house.blocks.AddNewBlock({480, 240}, {672, 360}, house.storeys, 1, {WRoofStyle::Flat, 0, 0});
    SetUpLevel(house, 1, {});
    for (WShearWall* wall : house.walls)
      wall->type = wall->GetPlaneCoordinate() > 600 ? WallType::NotShearWall : WallType::Segmented;
    if (each.dragged) DrawAsOneBlock(house);
    house.rigidAnalysis = false;
    UpdateShearLines(house, {});
    for (const auto& [start, end, load] : {std::array{0.0f, 480.0f, 1.0f}, {480, 672, each.load}})
      AddFaceLoad(house, {.type = WLoadType::WindShear,
                          .face = WFaceIndex::South,
                          .start = start,
                          .end = end,
                          .atStart = load,
                          .atEnd = load});
    WProgress progress;
    const RunFindings findings = DesignBuilding(house, DesignInput(), progress).findings;
    const auto found = std::ranges::find_if(
        findings, [&](const RunFinding& finding) { return std::ranges::find(all, finding.code) != all.end(); });
    ASSERT_EQ(found != findings.end(), each.told != None);
    if (each.told == None) continue;
    EXPECT_EQ(found->code, each.told);
    for (size_t i = 0; i < each.values.size(); ++i) EXPECT_NEAR(found->values.at(i), each.values[i], 0.001f);
  }
}

// A short wall between two long ones resists half of the wind under a flexible roof, but far less under a rigid one. If
// only rigid diaphragms are analysed, a finding reports this.
TEST(BuildingRuns, ReportWallsThatOnlyRigidDiaphragmsRelieve) {
  const Country usa(REGION::USA);
  for (const bool flexible : {false, true}) {
    DesignedHouse house;
    const int inner = AddWall(house.structure, {Inches(240), 0}, {Inches(240), Inches(120)});
    for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 6);
    house.structure.flexibleAnalysis = flexible;
    UpdateShearLines(house.structure, house.input.settings.design);
    const RunFindings findings = house.Design(50, WLoadType::WindShear).findings;
    const auto found = std::ranges::find(findings, FindingCode::FlexibleLeftOut, &RunFinding::code);
    ASSERT_EQ(found == findings.end(), flexible);
    if (flexible) continue;
    EXPECT_EQ(found->line, FindLineOfWall(house.structure.lines, inner));
    EXPECT_LT(found->values.at(0), 0.5f);
  }
}

// A proprietary wall stands for another structure, such as a storey of concrete below the wood. Generated loads contain
// neither its response factor nor its weight.
TEST(BuildingRuns, ReportThatGeneratedLoadsIgnoreOtherStructures) {
  const RegionScope region(REGION::USA);
  SmallBuilding building;
  WLoad& load = AddFaceLoad(building.structure, {.end = 480, .atStart = 1, .atEnd = 1});
  WProgress progress;
  const auto tells = [&] {
    return HasFinding(DesignBuilding(building.structure, DesignInput(), progress).findings, FindingCode::OtherSystem);
  };
  load.SetOrigin(WLoadOrigin::Generated);
  EXPECT_FALSE(tells());
  building.GetWall(WFaceIndex::West).type = WallType::Proprietary;
  EXPECT_TRUE(tells());
  load.SetOrigin(WLoadOrigin::Entered);
  EXPECT_FALSE(tells());
}

// Masonry veneer adds to the seismic mass, but rests on the foundation, so its weight mustn't hold walls down. Brick
// weighs 40 lb/sq ft, and a wooden wall 10 lb/sq ft.
TEST(BuildingRuns, DoNotCountMasonryVeneerAgainstUplift) {
  const RegionScope region(REGION::USA);
  SmallBuilding building;
  AddFaceLoad(building.structure, {.end = 480, .atStart = 1, .atEnd = 1});
  const auto isRefused = [&](float psf, bool onWalls) {
    WLoadGenerationPreferences preferences;
    preferences.gravityIntensities.fill(Psf(psf));
    preferences.wallSelfWeightOnWalls = onWalls;
    MakeWallDeadLoads(building.structure, preferences);
    WProgress progress;
    return HasFinding(DesignBuilding(building.structure, DesignInput(), progress).findings, FindingCode::VeneerOnWalls);
  };
  EXPECT_FALSE(isRefused(10, true));
  EXPECT_FALSE(isRefused(50, false));
  EXPECT_TRUE(isRefused(50, true));
  for (WShearWall* wall : building.structure.walls) wall->type = WallType::Proprietary;  // these may be of masonry
  EXPECT_FALSE(isRefused(50, true));
}

// If the program chooses the walls, a design consists of two runs, and their cycles may repeat several times. The
// progress must not be complete before the last run ends.
TEST(BuildingRuns, TheProgressMovesUntilTheDesignEnds) {
  struct Progress : WProgress {
    bool Advance(float share) override {
      EXPECT_GE(share, 0);
      done += share;
      return true;
    }
    float done = 0;
  };
  const Country canada(REGION::Canada);
  for (const bool chooses : {false, true}) {
    DesignedHouse house;
    house.structure.rigidAnalysis = true;
    for (WShearWall* wall : house.structure.walls) {
      Sheathe(*wall, 6);
      if (chooses) wall->sides[0].fastening.edgeSpacing = 0;
    }
    AddFaceLoad(house.structure, {.type = WLoadType::WindShear, .end = Inches(480), .atStart = 1, .atEnd = 1});
    Progress progress;
    DesignBuilding(house.structure, house.input, progress);
    EXPECT_GT(progress.done, chooses ? 0.7f : 0.4f);
    EXPECT_LT(progress.done, 1);
  }
}

// The search for advice designs a building many times. A trial that fails finds the same failures as a whole design,
// with less work.
TEST(BuildingRuns, TrialsThatFailTakeFewerSteps) {
  struct Steps : WProgress {
    bool Advance(float share) override {
      count += share > 0 ? 1 : 0;
      return true;
    }
    int count = 0;
  };
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    DesignedHouse house;
    house.structure.rigidAnalysis = true;
    house.input.settings.design.distribution = ForceSharing::ByStiffness;
    for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 6);
    const float load = ToInternalForcePerLength(2000, Imperial, Scale::Pound, Scale::Foot);
    AddFaceLoad(house.structure, {.type = WLoadType::WindShear, .end = Inches(480), .atStart = load, .atEnd = load});
    const auto design = [&](bool isTrial, Steps& steps) {
      house.input.isTrial = isTrial;
      std::multiset<std::pair<FindingCode, int>> failures;  // with their walls
      for (const RunFinding& finding : DesignBuilding(house.structure, house.input, steps).findings)
        if (finding.IsFailure()) failures.emplace(finding.code, finding.wall);
      return failures;
    };
    Steps trial, whole;
    const auto failures = design(true, trial);
    EXPECT_FALSE(failures.empty());
    EXPECT_EQ(failures, design(false, whole));
    EXPECT_LT(trial.count, whole.count);
  }
}

struct Impatient : WProgress {
  bool Advance(float) override { return false; }
};

TEST(BuildingRuns, ACancelledGenerationReturnsNoStructure) {
  Impatient progress;
  const LoadGenerationResult result = GenerateLoads(WStructure(), GenerationInput(), progress);
  EXPECT_EQ(result.outcome, LateralOutcome::Cancelled);
  EXPECT_EQ(result.structure, nullptr);
}

// Designs a house with 30 ft of wall on each side: 15/32 in panels of Structural I, with 8d nails at 6 in, on
// Douglas fir studs. The nominal strength against earthquakes is 560 lb/ft, of which 280 lb/ft are allowable. The
// force on each line is half the load times 0.7.
class DesignedWalls : public ::testing::Test {
 protected:
  static BuildingDesignResults Design(float load) {
    SmallBuilding building;
    for (WShearWall* wall : building.structure.walls) {
      SheathingSide& side = wall->sides[0];
      side.sheathing.material = SheathingMaterial::StructuralI;
      side.sheathing.thickness = 15 / 32.0f;
      side.sheathing.underlayThickness = 0;
      side.fastening.kind = FastenerKind::CommonNail;
      side.fastening.size = 8;
      side.fastening.edgeSpacing = 6;
      side.fastening.fieldSpacing = 12;
      side.fastening.blocked = true;
      wall->sides[1] = {};
      wall->sides[1].sheathing.material = SheathingMaterial::NoSheathing;
      wall->spacing = 16;
    }
    AddFaceLoad(building.structure, {.end = 480, .atStart = load / 12, .atEnd = load / 12});
    DesignInput input;
    input.settings.design = building.settings;
    WProgress progress;
    return DesignBuilding(building.structure, input, progress);
  }

 private:
  Country country_{REGION::USA};
};

TEST_F(DesignedWalls, HaveThePublishedShearCapacity) {
  const BuildingDesignResults results = Design(400);
  const WallDesign& east = results.walls[1].designs(DesignRow::SeismicSide1, WDiaphragmMode::Flexible);
  EXPECT_EQ(east.shear, CheckStatus::Passed);
  EXPECT_NEAR(east.unitShear * 12, 400 * 20 * 0.7 / 30, 0.1);
  EXPECT_NEAR(east.sides[0].tableValue * 12, 280, 0.5);
  EXPECT_NEAR(east.ratio, east.unitShear / east.resistance, 1e-4);
  EXPECT_FALSE(results.passed) << "while checks are missing";
}

TEST_F(DesignedWalls, ThatFailUnderALoadFailUnderEveryLargerLoad) {
  bool failed = false;
  for (float load = 100; load < 2000; load *= 1.3f) {
    const BuildingDesignResults results = Design(load);
    const bool fails = results.walls[1].designs(DesignRow::SeismicSide1, WDiaphragmMode::Flexible).HasFailed();
    EXPECT_TRUE(fails || !failed) << load;
    failed |= fails;
  }
  EXPECT_TRUE(failed);
}
}  // namespace
