#include <gtest/gtest.h>

#include <map>
#include <numeric>
#include <random>

#include "building/design/DesignBuilding.h"
#include "building/forces/ForceSteps.h"
#include "building/forces/LoadAssembly.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/SplitOverSupports.h"
#include "common/units/RegionScope.h"
#include "tests/building/House.h"
#include "tests/building/SmallBuilding.h"
#include "tests/building/capacity/DesignedHouse.h"
#include "tests/building/forces/Loads.h"

namespace {
constexpr WDiaphragmMode Flexible = WDiaphragmMode::Flexible, Rigid = WDiaphragmMode::Rigid;

std::vector<double> Split(float start, float end, float atStart, float atEnd, const std::vector<float>& supports) {
  WLoad load;
  load.SetDistribution(end > start ? WDistribution::Line : WDistribution::Point);
  load.SetMagnitudes(atStart, atEnd);
  load.GetLine().Set(WLineOrientation::ConstantY, 0, start, end);
  return SplitOverSupports(load, supports);
}

void ExpectNear(const std::vector<double>& actual, const std::vector<double>& expected) {
  ASSERT_EQ(actual.size(), expected.size());
  for (size_t i = 0; i < actual.size(); ++i) EXPECT_NEAR(actual[i], expected[i], 1e-3) << i;
}

// An upper wall is too far from a lower wall to be on the same shear line. A partition further out belongs
// to the line of the lower wall, so this line extends past the upper wall. A force above the upper wall
// still belongs to the upper wall's own line.
TEST(LoadsOnLines, AreAssignedToTheLineOfTheirWall) {
  const RegionScope usa(REGION::USA);
  SmallBuilding building(2);
  building.settings.lineTolerance = 24;
  building.settings.levelOffsetFactor = 1;
  AddWall(building.structure, {120, 0}, {120, 360}, 1);
  const int upper = AddWall(building.structure, {132, 0}, {132, 360}, 2);
  AddWall(building.structure, {140, 0}, {140, 360}, 1, WallType::NotShearWall);
  building.Update();
  const int line = FindLineOfWall(building.structure.lines, upper);
  ASSERT_GT(building.structure.lines[line - 1].farCoordinate, 132);
  const WLoad& force = AddLineForce(building.structure, WLoadType::Seismic, WLineOrientation::ConstantX, 132, 100, 2);
  EXPECT_EQ(FindLineOfLoad(building.structure, force), line);
}

TEST(LoadsOverLines, AreReactionsOfSimpleBeams) {
  ExpectNear(Split(0, 20, 100, 100, {0, 10, 20}), {500, 1000, 500});
  ExpectNear(Split(0, 12, 0, 60, {0, 6, 12}), {30, 180, 150});
  ExpectNear(Split(0, 12, 60, 0, {0, 6, 12}), {150, 180, 30});
  ExpectNear(Split(2, 8, 100, 100, {0, 10}), {300, 300});
  ExpectNear(Split(4, 10, 100, 100, {0, 10}), {180, 420});
  ExpectNear(Split(12, 20, 100, 100, {0, 10}), {0, 800});
  ExpectNear(Split(3, 3, 1000, 1000, {0, 10}), {700, 300});
  ExpectNear(Split(0, 10, 10, 10, {5}), {100});
  ExpectNear(Split(0, 10, 10, 10, {5, 5, 9}), {70, 0, 30});
}

class LineForces : public ::testing::Test {
 protected:
  BuildingDesignResults Run(const SmallBuilding& building, RunExtent extent = RunExtent::Forces) {
    DesignInput input;
    input.settings.design = building.settings;
    input.extent = extent;
    WProgress progress;
    return DesignBuilding(building.structure, input, progress);
  }

 private:
  RegionScope region_{REGION::USA};
};

int FindLine(const WStructure& structure, const char* name) {
  for (size_t i = 0; i < structure.lines.size(); ++i)
    if (structure.lines[i].name == name) return static_cast<int>(i);
  return -1;
}

// A load of 100 lb/ft acts on 40 ft, and either line resists half of the 4000 lb. At allowable stress, 0.7 of this
// force counts: 1400 lb on a wall of 30 ft.
TEST_F(LineForces, OfAUniformLoadAreHalfOfItForEachLine) {
  SmallBuilding building;
  AddFaceLoad(building.structure, {.end = 480, .atStart = 100 / 12.0f, .atEnd = 100 / 12.0f});
  const BuildingDesignResults results = Run(building);
  ASSERT_EQ(results.outcome, LateralOutcome::Done);
  for (const char* name : {"1", "2"}) {
    const LineLevelResults& line = results.At(FindLine(building.structure, name), 1);
    for (DesignRow row : {DesignRow::SeismicSide1, DesignRow::SeismicSide0}) {
      EXPECT_NEAR(line.force(row, Flexible), 1400, 0.1) << name;
      EXPECT_NEAR(line.unitShear(row, Flexible) * 12, 46.67, 0.01);
    }
    EXPECT_EQ(line.force(DesignRow::WindSide1, Flexible), 0);
  }
  EXPECT_EQ(results.At(FindLine(building.structure, "A"), 1).force(DesignRow::SeismicSide1, Flexible), 0);
  const WallResults& wall = results.walls[1];  // the east wall
  EXPECT_NEAR(wall.segments.at(0).cases(DesignRow::SeismicSide1, Flexible).designShear * 12, 46.67, 0.01);
}

// The lines have equal rigidity K, and the load acts 2 ft from their centre. The torsional rigidity
// is J = K (2 x 20^2 + 2 x 15^2) = 1250 K.
TEST_F(LineForces, OfARigidDiaphragmHaveAccidentalTorsion) {
  SmallBuilding building;
  for (WFaceIndex face : {WFaceIndex::North, WFaceIndex::South}) {  // makes these walls as long as the others
    WShearWall& wall = building.GetWall(face);
    const float y = wall.GetPlaneCoordinate();
    wall.SetFromCorners({60, y, 34}, {420, y, 130}, building.structure.points, false);
  }
  building.Update();
  AddFaceLoad(building.structure, {.end = 480, .atStart = 100 / 12.0f, .atEnd = 100 / 12.0f});
  const BuildingDesignResults results = Run(building);
  for (const char* name : {"1", "2"})
    EXPECT_NEAR(results.At(FindLine(building.structure, name), 1).force(DesignRow::SeismicSide1, Rigid), 0.7 * 2128, 1);
  ForceCase northSouth;
  northSouth.diaphragm = Rigid;
  const LevelAnalysis* analysis = results.storeys[0].FindAnalysis(northSouth);
  ASSERT_NE(analysis, nullptr);
  EXPECT_NEAR(analysis->total, 4000, 0.1);
  EXPECT_NEAR(analysis->accidentalEccentricity, 24, 0.01);
  for (int i : {0, 1}) {
    std::array<double, 2> sums{}, turned{};
    for (const LevelAnalysis::Line& line : analysis->lines) {
      const int direction = GetDirection(building.structure.lines[line.line].GetOrientation());
      sums[direction] += line.direct;
      turned[direction] += line.torsional[i];
      EXPECT_NEAR(std::abs(line.torsional[i]), direction == 0 ? 128 : 96, 0.1);
    }
    EXPECT_NEAR(sums[0], 4000, 0.1);
    EXPECT_NEAR(turned[0], 0, 0.01);
    EXPECT_NEAR(turned[1], 0, 0.01);
  }
}

TEST_F(LineForces, EnteredOnALineCountForBothKindsOfDiaphragm) {
  SmallBuilding building;
  AddFaceLoad(building.structure, {.end = 480, .atStart = 100 / 12.0f, .atEnd = 100 / 12.0f});
  AddLineForce(building.structure, WLoadType::Seismic, WLineOrientation::ConstantX, 0, 700);
  const BuildingDesignResults results = Run(building);
  EXPECT_NEAR(results.At(FindLine(building.structure, "1"), 1).force(DesignRow::SeismicSide1, Flexible), 2100, 0.1);
  ForceCase northSouth;
  northSouth.diaphragm = Rigid;
  EXPECT_NEAR(results.storeys[0].FindAnalysis(northSouth)->total, 5000, 0.1);
}

// A force entered on a line of the upper storey isn't a load of the lower storey, but goes down through it.
TEST_F(LineForces, EnteredOnAnUpperLineCountOnceBelow) {
  SmallBuilding building(2);
  AddLineForce(building.structure, WLoadType::Seismic, WLineOrientation::ConstantX, 0, 700, 2);
  const BuildingDesignResults results = Run(building);
  const ForceCase northSouth{.diaphragm = Rigid};
  for (const auto& [level, own] : {std::pair{1, 0}, {2, 1000}}) {
    const LevelAnalysis* analysis = results.storeys[static_cast<size_t>(level - 1)].FindAnalysis(northSouth);
    ASSERT_TRUE(analysis);
    EXPECT_NEAR(analysis->ownForce, own, 0.1) << level;
    EXPECT_NEAR(analysis->total, 1000, 0.1) << level;
  }
}

// ASCE 7 12.8.4.2: the force acts 5 % of the 40 ft beside its centre, unless a design has shown that the building is
// regular in torsion. Without deflections nothing shows that.
TEST_F(LineForces, HaveAccidentalTorsionUnlessItsAbsenceIsShown) {
  const Country materials(REGION::USA);
  for (const bool deflects : {true, false}) {
    DesignedHouse house;
    for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 6);
    house.input.settings.design.calculateDeflection = deflects;
    const BuildingDesignResults results = house.Design(100);
    const LevelAnalysis* analysis = results.storeys[0].FindAnalysis({.diaphragm = Rigid});
    ASSERT_TRUE(analysis);
    EXPECT_NEAR(analysis->accidentalEccentricity, deflects ? 0 : 24, 0.01);
  }
}

// Load generation makes one load for the uplift of a flat roof, and each of the two walls below resists half of it.
// Loads that the user entered, and weights, stay where they are.
TEST_F(LineForces, OfAFlatRoofLiftTheWallsOnBothSides) {
  const std::tuple<WLoadOrigin, WLoadType, int> cases[] = {{WLoadOrigin::Generated, WLoadType::WindUplift, 2},
                                                           {WLoadOrigin::Entered, WLoadType::WindUplift, 1},
                                                           {WLoadOrigin::Generated, WLoadType::Dead, 1}};
  for (const auto& [origin, type, count] : cases) {
    SmallBuilding building;
    WLoad& load = *building.structure.loads.Add(std::make_unique<WLoad>(origin));
    load.SetLoadType(type);
    load.SetMagnitudes(10);
    load.PlaceOnLine(WLine({0, 0, 0}, {480, 0, 0}), WFaceIndex::South, true);
    load.SetExtentKind(WExtentKind::RoofPanel);
    load.SetFace(WFaceIndex::South);
    load.SetBlockIndex(0);
    RunFindings findings;
    RunLoads loads;
    AssignLoadsTo(loads, building.structure, building.settings, findings);
    EXPECT_TRUE(findings.empty());
    int loaded = 0;
    for (const RunLoads::Line& line : loads.lines)
      for (const WLoad* each : line.forces) {
        ++loaded;
        EXPECT_NEAR(each->GetMagnitude(WLoadEnd::Start), 10.0f / count, 1e-4);
      }
    EXPECT_EQ(loaded, count) << static_cast<int>(type);
  }
}

// Wind perpendicular to a wall acts on exterior walls only, whether these are shear walls or not.
TEST_F(LineForces, DecideWhatAWallIsDesignedFor) {
  DesignedHouse house;
  WShearWall& wall = *house.structure.walls[1];
  WProgress progress;
  using enum DesignParts;
  struct Case {
    bool exterior, wind, force;
    DesignParts underWind, underEarthquake;
  };
  for (const Case& each : {Case{true, true, false, OutOfPlane, None}, Case{true, true, true, Both, Shear},
                           Case{true, false, true, Shear, Shear}, Case{false, true, true, Shear, Shear},
                           Case{false, true, false, None, None}, Case{true, false, false, None, None}})
    for (const bool isShearWall : {true, false}) {
      SCOPED_TRACE(Format("%d %d %d %d", each.exterior, each.wind, each.force, isShearWall));
      wall.interior = each.exterior ? WFrameInterior::Exterior : WFrameInterior::Interior;
      wall.type = isShearWall ? WallType::Segmented : WallType::NotShearWall;
      LateralRun run(house.structure, house.input, progress);
      LineLevelResults& line = run.At(run.GetLineOf(1), 1);
      if (each.wind) line.claddingPressure[1] = {1, 1};
      for (const DesignRow row : DesignRows) line.force(row, Flexible) = each.force ? 1000.0f : 0;
      AssignDesignParts(run, 1, Flexible);
      const WallResults& results = run.results.walls[1];
      EXPECT_EQ(results.designs(DesignRow::WindSide1, Flexible).parts, isShearWall ? each.underWind : None);
      EXPECT_EQ(results.designs(DesignRow::SeismicSide1, Flexible).parts, isShearWall ? each.underEarthquake : None);
      EXPECT_EQ(results.cladding.parts, !isShearWall && each.exterior && each.wind ? OutOfPlane : None);
    }
}

// A force was entered for one line and forgotten for the others.
TEST_F(LineForces, MissingOnSomeLinesAreReported) {
  SmallBuilding building;
  AddLineForce(building.structure, WLoadType::Seismic, WLineOrientation::ConstantX, 0, 700);
  std::vector<std::string> without;
  for (const RunFinding& finding : Run(building, RunExtent::Design).findings)
    if (finding.code == FindingCode::LineNotReached) without.push_back(building.structure.lines[finding.line].name);
  std::ranges::sort(without);
  EXPECT_EQ(without, (std::vector<std::string>{"2", "A", "B"}));
}

TEST_F(LineForces, WithoutAShearWallAreAFailure) {
  SmallBuilding building;
  for (WFaceIndex face : {WFaceIndex::West, WFaceIndex::East}) building.GetWall(face).type = WallType::NotShearWall;
  building.Update();
  AddFaceLoad(building.structure, {.end = 480, .atStart = 10, .atEnd = 10});
  const BuildingDesignResults results = Run(building);
  EXPECT_TRUE(HasFinding(results.findings, FindingCode::ForceWithoutWalls));
}

// Without its east wall the building rotates about the west wall. Only rigid diaphragms prevent this rotation.
TEST_F(LineForces, OnTheOnlyLineOfAFlexibleDiaphragmAreAFailure) {
  SmallBuilding building;
  building.GetWall(WFaceIndex::East).type = WallType::NotShearWall;
  building.Update();
  AddFaceLoad(building.structure, {.end = 480, .atStart = 10, .atEnd = 10});
  EXPECT_TRUE(HasFinding(Run(building).findings, FindingCode::ForcesNotBalanced));
  building.structure.flexibleAnalysis = false;
  const BuildingDesignResults rigid = Run(building);
  EXPECT_FALSE(::HasFailure(rigid.findings));
  EXPECT_TRUE(HasFinding(rigid.findings, FindingCode::LineBeyondFace));  // diaphragm cantilevers in the east
  // The north and south walls are 30 ft apart, and resist torsion. The force of 0.7 x 4800 lb acts 20 ft from the west
  // line, and the accidental eccentricity adds 2 ft.
  for (const char* name : {"A", "B"})
    EXPECT_NEAR(rigid.At(FindLine(building.structure, name), 1).force(DesignRow::SeismicSide1, Rigid),
                0.7 * 4800 * 22 / 30, 1);
}

// The load acts along the west wall, but is stored as a load on the south face.
TEST_F(LineForces, OfALoadStoredOnAPerpendicularFaceAreAFailure) {
  SmallBuilding building;
  WLoad& load = AddFaceLoad(building.structure, {.end = 360, .atStart = 10, .atEnd = 10});
  EXPECT_FALSE(HasFinding(Run(building).findings, FindingCode::LoadWithoutLine));
  load.GetLine().Set(WLineOrientation::ConstantX, 0, 0, 360);
  EXPECT_TRUE(HasFinding(Run(building).findings, FindingCode::LoadWithoutLine));
}

// The wind comes from the south-west, but the load acts southwards. No load case has such a load.
TEST_F(LineForces, OfALoadThatBelongsToNoLoadCaseAreAFailure) {
  SmallBuilding building;
  AddFaceLoad(building.structure, {.type = WLoadType::WindShear,
                                   .end = 480,
                                   .atStart = 10,
                                   .atEnd = 10,
                                   .side = WWindSide::Side0,
                                   .slot = WLateralCase::WindSide1});
  EXPECT_TRUE(HasFinding(Run(building).findings, FindingCode::LoadWithoutCase));
}

// The user may enter the same load twice, for flexible and for rigid diaphragms. A load for rigid diaphragms alone is
// lost if only flexible ones are analysed.
TEST_F(LineForces, OfLoadsOnlyForTheOtherKindOfDiaphragmAreAFailure) {
  SmallBuilding building;
  const auto add = [&](WDiaphragmMode diaphragm) {
    AddFaceLoad(building.structure, {.end = 360, .atStart = 10, .atEnd = 10}).SetDiaphragm(diaphragm);
  };
  const auto isLost = [&] { return HasFinding(Run(building).findings, FindingCode::LoadOfOtherDiaphragm); };
  add(Rigid);
  EXPECT_FALSE(isLost());
  building.structure.rigidAnalysis = false;
  EXPECT_TRUE(isLost());
  add(Flexible);
  EXPECT_FALSE(isLost());
}

// Wind from the south causes pressure on the south wall and suction on the north one.
TEST_F(LineForces, OfWindIncludePressureAndSuction) {
  SmallBuilding building;
  const float windward = 10, leeward = 6;
  AddFaceLoad(
      building.structure,
      {.type = WLoadType::WindShear, .end = 480, .atStart = windward, .atEnd = windward, .side = WWindSide::Side1});
  AddFaceLoad(building.structure, {.type = WLoadType::WindShear,
                                   .face = WFaceIndex::North,
                                   .end = 480,
                                   .atStart = leeward,
                                   .atEnd = leeward,
                                   .side = WWindSide::Side0});
  const BuildingDesignResults results = Run(building);
  const LineLevelResults& line = results.At(FindLine(building.structure, "1"), 1);
  EXPECT_NEAR(line.force(DesignRow::WindSide1, Flexible), 0.6 * 16 * 240, 0.1);
  EXPECT_EQ(line.force(DesignRow::WindSide0, Flexible), 0);
}

// Four random storeys of walls and loads lose no force from the roof to the ground.
TEST_F(LineForces, AddUpToTheLoadsAtEveryLevel) {
  std::mt19937 random(7);
  const auto draw = [&](float from, float to) { return std::uniform_real_distribution<float>(from, to)(random); };
  for (int round = 0; round < 12; ++round) {
    const int levels = 1 + round % 4;
    SmallBuilding building(levels);
    for (int level = 1; level <= levels; ++level) {
      const int walls = static_cast<int>(draw(0, 3));
      for (int i = 0; i < walls; ++i) {
        const float x = draw(60, 420), from = draw(0, 100), to = from + draw(60, 200);
        AddWall(building.structure, {x, from}, {x, to}, level);
      }
    }
    building.Update();
    std::vector<std::array<double, 2>> sums(static_cast<size_t>(levels));  // by level: seismic forces, wind of side 1
    for (int level = 1; level <= levels; ++level) {
      for (WLoadType type : {WLoadType::Seismic, WLoadType::WindShear}) {
        for (WLateralCase slot : {WLateralCase::None, WLateralCase::WindSide1}) {
          if (type == WLoadType::Seismic && slot != WLateralCase::None) continue;
          const float start = draw(0, 200), end = start + draw(10, 250), a = draw(1, 20), b = draw(1, 20);
          AddFaceLoad(building.structure, {.type = type,
                                           .start = start,
                                           .end = end,
                                           .atStart = a,
                                           .atEnd = b,
                                           .level = level,
                                           .side = WWindSide::Side1,
                                           .slot = slot});
          const double force = (end - start) * (a + b) / 2 * (type == WLoadType::Seismic ? 0.7 : 0.6);
          for (int below = 1; below <= level; ++below) sums[below - 1][type == WLoadType::Seismic ? 0 : 1] += force;
        }
      }
    }
    const BuildingDesignResults results = Run(building);
    for (int level = 1; level <= levels; ++level) {
      double seismic = 0, wind = 0;
      for (size_t line = 0; line < results.lines.size(); ++line) {
        if (results.structure->lines[line].GetOrientation() != WLineOrientation::ConstantX) continue;
        // A line that ends above passes its force to those below; all lines of a level together have the whole force.
        seismic += results.At(static_cast<int>(line), level).force(DesignRow::SeismicSide1, Flexible);
        wind += results.At(static_cast<int>(line), level).force(DesignRow::WindSide1, Flexible);
      }
      EXPECT_NEAR(seismic / sums[level - 1][0], 1, 1e-4) << "round " << round << " level " << level;
      EXPECT_NEAR(wind / sums[level - 1][1], 1, 1e-4) << "round " << round << " level " << level;
    }
    ForceCase northSouth;
    northSouth.diaphragm = Rigid;
    for (size_t level = 0; level < results.storeys.size(); ++level)
      EXPECT_NEAR(results.storeys[level].FindAnalysis(northSouth)->total * 0.7 / sums[level][0], 1, 1e-4);
    for (const StoreyResults& storey : results.storeys) {
      for (const LevelAnalysis& analysis : storey.levelAnalyses) {
        double direct = 0;
        std::array<double, 2> turned{};
        for (const LevelAnalysis::Line& line : analysis.lines) {
          direct += line.direct;
          turned[GetDirection(results.structure->lines[line.line].GetOrientation())] += line.torsional[1];
        }
        EXPECT_NEAR(direct, analysis.total, 1e-3 * std::abs(analysis.total) + 0.1);
        for (double turn : turned) EXPECT_NEAR(turn, 0, 1e-3 * std::abs(analysis.total) + 0.1);
      }
    }
    EXPECT_FALSE(HasFinding(results.findings, FindingCode::ForceWithoutWalls));
  }
}

// The mirrored building has the forces of the mirrored lines, whatever the order of its walls.
TEST_F(LineForces, OfAMirroredBuildingAreMirrored) {
  const auto build = [](bool mirrored) {
    SmallBuilding building;
    const auto x = [&](float value) { return mirrored ? 480 - value : value; };
    std::vector<float> places{100, 310, 380};
    if (mirrored) std::reverse(places.begin(), places.end());
    for (float place : places) AddWall(building.structure, {x(place), 40}, {x(place), 40 + place / 2});
    building.Update();
    const float from = mirrored ? 480 - 300.0f : 50, to = mirrored ? 480 - 50.0f : 300;
    AddFaceLoad(building.structure,
                {.start = from, .end = to, .atStart = mirrored ? 9.0f : 4.0f, .atEnd = mirrored ? 4.0f : 9.0f});
    return building;
  };
  const BuildingDesignResults one = Run(build(false)), other = Run(build(true));
  const int lines = 5;
  for (WDiaphragmMode diaphragm : {Flexible, Rigid})
    for (int i = 1; i <= lines; ++i) {
      const float force =
          one.At(FindLine(*one.structure, std::to_string(i).c_str()), 1).force(DesignRow::SeismicSide1, diaphragm);
      const float there = other.At(FindLine(*other.structure, std::to_string(lines + 1 - i).c_str()), 1)
                              .force(DesignRow::SeismicSide1, diaphragm);
      EXPECT_NEAR(force, there, 1e-3 * std::abs(force) + 0.01) << i;
      if (diaphragm == Rigid) EXPECT_GT(std::abs(force), 0);
    }
}

// The parts of an envelope pattern act together. Loads without a pattern belong to
// every pattern, and the worst pattern governs.
TEST_F(LineForces, OfWindPatternsAreThoseOfTheWorstPattern) {
  SmallBuilding building;
  const auto add = [&](WLoadPattern pattern, float intensity) {
    AddFaceLoad(building.structure, {.type = WLoadType::WindShear,
                                     .end = 480,
                                     .atStart = intensity,
                                     .atEnd = intensity,
                                     .side = WWindSide::Side1,
                                     .slot = WLateralCase::WindSide1,
                                     .pattern = pattern});
  };
  add(WLoadPattern::A1, 10);
  add(WLoadPattern::A2, 5);
  add(WLoadPattern::B1, 12);
  AddFaceLoad(building.structure, {.type = WLoadType::WindShear, .end = 480, .atStart = 1, .atEnd = 1});
  const BuildingDesignResults results = Run(building);
  const LineLevelResults& line = results.At(FindLine(building.structure, "1"), 1);
  EXPECT_NEAR(line.force(DesignRow::WindSide1, Flexible), 0.6 * 16 * 240, 0.1);
  EXPECT_EQ(line.forcePattern(DesignRow::WindSide1, Flexible), WLoadPattern::A1);
  EXPECT_EQ(line.forceCase(DesignRow::WindSide1, Flexible), WLateralCase::WindSide1);
  EXPECT_NEAR(line.force(DesignRow::WindSide0, Flexible), 0.6 * 240, 0.1) << "the load without a side";
}

// Wind that meets the slope of one block and the gable of the next one pushes both at once.
TEST_F(LineForces, OfAdjacentSlopesAndGablesAddUp) {
  SmallBuilding building;
  const auto add = [&](WLoadPattern pattern, float start, float intensity) {
    AddFaceLoad(building.structure, {.type = WLoadType::WindShear,
                                     .start = start,
                                     .end = start + 240,
                                     .atStart = intensity,
                                     .atEnd = intensity,
                                     .side = WWindSide::Side1,
                                     .slot = WLateralCase::WindSide1,
                                     .pattern = pattern});
  };
  add(WLoadPattern::A1, 0, 10);
  add(WLoadPattern::B1, 0, 3);
  add(WLoadPattern::B2, 240, 12);
  const BuildingDesignResults results = Run(building);
  EXPECT_FALSE(HasFinding(results.findings, FindingCode::LoadWithoutCase));
  double sum = 0;
  for (const char* name : {"1", "2"})
    sum += results.At(FindLine(building.structure, name), 1).force(DesignRow::WindSide1, Flexible);
  EXPECT_NEAR(sum, 0.6 * (10 + 12) * 240, 0.5);
}

// Adds 1000 lb of low-rise wind on one face, at a place along this face.
static void AddPatternLoad(SmallBuilding& building, WFaceIndex face, float place, WLoadPattern pattern) {
  AddFaceLoad(building.structure, {.type = WLoadType::WindShear,
                                   .face = face,
                                   .start = place,
                                   .atStart = 1000,
                                   .atEnd = 1000,
                                   .side = WWindSide::Side1,
                                   .slot = WLateralCase::WindSide1,
                                   .pattern = pattern});
}

// Low-rise wind along the ridge pushes the end of a house by 1000 lb. At the same time it pulls the slopes beside the
// ridge by 1000 lb, 20 ft from the middle, and so rotates the house. The same forces reach the walls along the ridge
// below gables and below hips, whose loads have other patterns. Walls are as stiff as they are long.
TEST_F(LineForces, AlongTheRidgeIncludeTheRotationByWindOnTheSlopes) {
  for (const auto& [roof, pattern] :
       {std::pair(WRoofStyle::Gable, WLoadPattern::B2), {WRoofStyle::Hip, WLoadPattern::A1}}) {
    SmallBuilding building(1, 1, {roof});
    building.settings.windMethod = WWindMethod::AsceLowRise;
    AddPatternLoad(building, WFaceIndex::West, 180, pattern);
    AddPatternLoad(building, WFaceIndex::South, 480, WLoadPattern::B1);
    const BuildingDesignResults results = Run(building);
    const double torsional = 1000 * 240 * 180 * 480.0 / (2 * (360 * 240 * 240 + 480 * 180 * 180));
    double most = 0;
    for (const char* name : {"A", "B"})
      most =
          std::max<double>(most, results.At(FindLine(building.structure, name), 1).force(DesignRow::WindSide1, Rigid));
    EXPECT_NEAR(most, 0.6 * (500 + torsional), 0.1) << static_cast<int>(roof);
  }
}

// Wind from the south rotates a house with a hip roof. Suction on the hips may rotate it the other way, but this
// doesn't relieve the eastern wall.
TEST_F(LineForces, OfHipRoofsAreNotRelievedByWindInTheOtherDirection) {
  for (const float place : {0.0f, 180.0f, 360.0f}) {
    SmallBuilding building(1, 1, {WRoofStyle::Hip});
    building.settings.windMethod = WWindMethod::AsceLowRise;
    AddPatternLoad(building, WFaceIndex::South, 480, WLoadPattern::A1);
    AddPatternLoad(building, WFaceIndex::West, place, WLoadPattern::B1);
    const BuildingDesignResults results = Run(building);
    const double stiffness = 2 * (360 * 240 * 240 + 480 * 180 * 180), add = place == 0 ? 180000 : 0;
    EXPECT_NEAR(results.At(FindLine(building.structure, "2"), 1).force(DesignRow::WindSide1, Rigid),
                0.6 * (500 + (240000 + add) * 240 * 360 / stiffness), 0.1)
        << place;
  }
}

TEST_F(LineForces, DontDependOnTheOrderOfTheWalls) {
  const auto run = [&](bool reversed) {
    SmallBuilding building(2);
    std::vector<std::array<float, 4>> walls{
        {100, 0, 100, 90}, {250, 30, 250, 200}, {253, 250, 253, 330}, {20, 200, 160, 200}};
    if (reversed) std::reverse(walls.begin(), walls.end());
    for (const auto& [x1, y1, x2, y2] : walls)
      for (int level : {1, 2}) AddWall(building.structure, {x1, y1}, {x2, y2}, level);
    building.Update();
    for (int level : {1, 2})
      for (WFaceIndex face : {WFaceIndex::South, WFaceIndex::West})
        AddFaceLoad(building.structure,
                    {.face = face, .start = 10, .end = 300, .atStart = 5, .atEnd = 9, .level = level});
    return Run(building);
  };
  const BuildingDesignResults one = run(false), other = run(true);
  for (const WShearLine& line : one.structure->lines)
    for (int level : {1, 2})
      for (WDiaphragmMode diaphragm : {Flexible, Rigid}) {
        const char* name = line.name.c_str();
        const float force = one.At(FindLine(*one.structure, name), level).force(DesignRow::SeismicSide1, diaphragm);
        EXPECT_NEAR(force, other.At(FindLine(*other.structure, name), level).force(DesignRow::SeismicSide1, diaphragm),
                    1e-3 * std::abs(force))
            << name;
      }
}

// The diaphragm passes its force to the line from outer wall to outer wall, and the
// segments of a perforated wall resist it.
TEST_F(LineForces, EnterTheLineEvenlyAndAreResistedBySegments) {
  SmallBuilding building;
  WShearWall& wall =
      *building.structure.walls[AddWall(building.structure, {240, 60}, {240, 300}, 1, WallType::Perforated)];
  const float ground = wall.GetBaseElevation();
  ASSERT_TRUE(wall.AddOpening({240, 160, ground + 80}, {240, 196, ground}, {WOpeningSide(1), WOpeningSide(1)}));
  building.Update();
  AddFaceLoad(building.structure, {.end = 480, .atStart = 10, .atEnd = 10});
  const BuildingDesignResults results = Run(building);
  std::map<WLoadSource, double> forces, lengths;
  for (const WLoad* load : results.loads.walls[4].forces)
    if (load->GetDiaphragm() == Flexible && load->GetCaseSlot() == WLateralCase::None) {
      forces[load->GetSourceKind()] += load->GetTotal() / 2;  // half, since the list has forces in both directions
      lengths[load->GetSourceKind()] += load->GetLength() / 2;
    }
  EXPECT_NEAR(forces[WLoadSource::DesignShear], 0.7 * 2400, 0.1);
  EXPECT_NEAR(forces[WLoadSource::SegmentShear], 0.7 * 2400, 0.1);
  EXPECT_NEAR(lengths[WLoadSource::DesignShear], 360, 0.01);
  EXPECT_NEAR(lengths[WLoadSource::SegmentShear], 100 + 104, 0.01);
}

TEST_F(LineForces, OfAnUpperLineWithNoWallBelowGoToTheNextLines) {
  SmallBuilding building(2);
  AddWall(building.structure, {120, 0}, {120, 360}, 2);  // a quarter of the length from line 1
  building.Update();
  AddFaceLoad(building.structure, {.start = 120, .end = 120, .atStart = 1000, .atEnd = 1000, .level = 2});
  const BuildingDesignResults results = Run(building);
  const auto get = [&](const char* name, int level) {
    return results.At(FindLine(building.structure, name), level).force(DesignRow::SeismicSide1, Flexible);
  };
  EXPECT_NEAR(get("2", 2), 700, 0.1);
  EXPECT_EQ(get("2", 1), 0);
  EXPECT_NEAR(get("1", 1), 525, 0.1);
  EXPECT_NEAR(get("3", 1), 175, 0.1);
}

// An upper front is 480 in from the back wall. On the lower level, the first shear line is behind the front, and in
// some cases there is a second line between the first one and the back wall. The front brings 1000 lb to the first
// line, which the lever arm increases. Loads on the lower level add 600 lb to each line.
TEST_F(LineForces, OfAnUpperFrontAddToTheLineBehindItByLeverAction) {
  struct Case {
    float first, second;  // positions of the lines behind the front; 0: no such line
    double behind;
  };
  for (const Case& c : {Case{60, 0, 1000 * 480 / 420.0},
                        {96, 0, 1000 * 480 / 384.0},
                        {60, 100, 1000 * 480 / 420.0},  // the second line is close to the first one
                        {60, 240, 1000 * 240 / 180.0},
                        {0, 0, 1000}}) {
    SmallBuilding building(2);
    if (c.first > 0) {
      building.GetWall(WFaceIndex::West).type = WallType::NotShearWall;
      AddWall(building.structure, {c.first, 0}, {c.first, 360});
    }
    if (c.second > 0) AddWall(building.structure, {c.second, 0}, {c.second, 360});
    building.Update();
    AddFaceLoad(building.structure, {.atStart = 1000, .atEnd = 1000, .level = 2});
    for (const float x : {c.first, c.second, 480.0f})  // adds 600 lb at the place of each line
      AddFaceLoad(building.structure, {.start = x, .end = x, .atStart = 600, .atEnd = 600});
    const BuildingDesignResults results = Run(building);
    const auto get = [&](const char* name) {
      return results.At(FindLine(building.structure, name), 1).force(DesignRow::SeismicSide1, Flexible) / 0.7;
    };
    SCOPED_TRACE(testing::Message() << c.first << ' ' << c.second);
    const double own = c.second > 0 ? 600 : 1200;  // without a second line, its load goes to the first
    EXPECT_NEAR(get(c.first > 0 ? "2" : "1"), own + c.behind, 0.1);
    EXPECT_NEAR(get(c.second == 240 ? "3" : c.second > 0 ? "4" : c.first > 0 ? "3" : "2"), 600, 0.1);
  }
}

// Two lines at a distance B share a force F with the accidental eccentricity e B: one line gets (0.5 + e) F. This also
// holds if the user entered the force with a negative sign.
TEST_F(LineForces, OfFlexibleDiaphragmsIncludeAccidentalEccentricity) {
  for (const float sign : {1.0f, -1.0f}) {
    {
      SmallBuilding building;
      AddFaceLoad(building.structure, {.type = WLoadType::WindShear,
                                       .end = 480,
                                       .atStart = sign * 10,
                                       .atEnd = sign * 10,
                                       .side = WWindSide::Side1,
                                       .slot = WLateralCase::Partial});
      building.settings.windMethod = WWindMethod::AsceGeneral;
      const BuildingDesignResults results = Run(building);
      const DesignRow pushed = sign > 0 ? DesignRow::WindSide1 : DesignRow::WindSide0;
      EXPECT_NEAR(results.At(FindLine(building.structure, "1"), 1).force(pushed, Flexible), 0.6 * 4800 * 0.65, 0.1);
    }
    const RegionScope canada(REGION::Canada);
    SmallBuilding building;
    AddFaceLoad(building.structure, {.end = 480, .atStart = sign * 10, .atEnd = sign * 10});
    const BuildingDesignResults results = Run(building);
    for (const char* name : {"1", "2"})
      EXPECT_NEAR(results.At(FindLine(building.structure, name), 1).force(DesignRow::SeismicSide0, Flexible),
                  sign * 4800 * 0.55, 0.1);
  }
}

// Wind comes from the south only, 60 ft from the middle of the house: the house rotates, and its west wall is pushed
// south. Walls are as stiff as they are long.
TEST_F(LineForces, OfEccentricWindMayActAgainstTheWind) {
  // In the partial case the wind acts another 15 % of the 40 ft beside that.
  for (const auto& [slot, eccentricity] : {std::pair{WLateralCase::None, 720}, {WLateralCase::Partial, 792}}) {
    SmallBuilding building;
    building.settings.windMethod = WWindMethod::AsceGeneral;
    AddFaceLoad(building.structure, {.type = WLoadType::WindShear,
                                     .start = 960,
                                     .atStart = 1000,
                                     .atEnd = 1000,
                                     .side = WWindSide::Side1,
                                     .slot = slot});
    const BuildingDesignResults results = Run(building);
    const auto get = [&](const char* line, DesignRow row) {
      return results.At(FindLine(building.structure, line), 1).force(row, Rigid);
    };
    const double torsional = 1000 * eccentricity * 240 * 360.0 / (2 * (360 * 240 * 240 + 480 * 180 * 180));
    EXPECT_NEAR(get("1", DesignRow::WindSide0), 0.6 * (torsional - 500), 0.1);
    EXPECT_EQ(get("1", DesignRow::WindSide1), 0);
    EXPECT_NEAR(get("2", DesignRow::WindSide1), 0.6 * (torsional + 500), 0.1);
  }
}

// The roof reaches 5 ft beyond the walls, so the eccentricity is 15 % of 50 ft for the wind above and of 40 ft
// for the wind below; both loads are equal.
TEST_F(LineForces, OfPartialWindHaveTheEccentricityOfTheirOwnLevel) {
  SmallBuilding building(2);
  for (int level : {1, 2})
    AddFaceLoad(building.structure, {.type = WLoadType::WindShear,
                                     .start = level == 2 ? -60.0f : 0,
                                     .end = level == 2 ? 540.0f : 480,
                                     .atStart = level == 2 ? 8.0f : 10,
                                     .atEnd = level == 2 ? 8.0f : 10,
                                     .level = level,
                                     .side = WWindSide::Side1,
                                     .slot = WLateralCase::Partial});
  building.settings.windMethod = WWindMethod::AsceGeneral;
  const BuildingDesignResults results = Run(building);
  const ForceCase partial{.lateral = WLateralCase::Partial, .diaphragm = Rigid};
  for (const auto& [level, expected] : {std::pair{1, 0.15 * 540}, std::pair{2, 0.15 * 600}}) {
    const LevelAnalysis* analysis = results.storeys[static_cast<size_t>(level - 1)].FindAnalysis(partial);
    ASSERT_NE(analysis, nullptr);
    EXPECT_NEAR(analysis->accidentalEccentricity, expected, 0.01);
  }
}

// The user entered a weight on a wall, and then deleted the wall. A finding reports this weight, since it would hold
// down the wall of another line. A mass isn't reported, since it only adds to the seismic force.
TEST_F(LineForces, OfEnteredWeightsNeedTheWallBelowThem) {
  const struct {
    WLoadType type;
    float place;
    bool isFar;
    WLoadOrigin origin = WLoadOrigin::Entered;
  } cases[] = {{WLoadType::Dead, 0, false},
               {WLoadType::Dead, 200, true},
               {WLoadType::Dead, 200, false, WLoadOrigin::Generated},
               {WLoadType::BuildingMass, 200, false}};
  for (const auto& [type, place, isFar, origin] : cases) {
    SmallBuilding building;
    WLoad& load = *building.structure.loads.Add(std::make_unique<WLoad>(origin));
    load.SetLoadType(type);
    load.SetMagnitudes(10);
    load.PlaceOnLine(WLine({place, 0, 0}, {place, 360, 0}), WFaceIndex::None, true);
    EXPECT_EQ(HasFinding(Run(building).findings, FindingCode::LoadFarFromLines), isFar);
  }
}

// If the loads are outdated, the user has to generate them again anyway. A load that he entered himself is still named.
TEST_F(LineForces, OfOutdatedLoadsAreNotNamedOneByOne) {
  for (const WLoadOrigin origin : {WLoadOrigin::Generated, WLoadOrigin::Entered})
    for (const bool outdated : {false, true}) {
      SmallBuilding building;
      building.settings.lineTolerance = 6;
      building.Update();
      WLoad& load = *building.structure.loads.Add(std::make_unique<WLoad>(origin));
      load.SetLoadType(WLoadType::WindCladding);
      load.SetMagnitudes(10);
      load.PlaceOnLine(WLine({200, 0, 0}, {200, 360, 0}), WFaceIndex::None, true);
      RunFindings findings;
      if (outdated) findings.push_back({.code = FindingCode::LoadsOutdated, .severity = RunFinding::Severity::Failure});
      RunLoads loads;
      AssignLoadsTo(loads, building.structure, building.settings, findings);
      const bool named = !outdated || origin == WLoadOrigin::Entered;
      EXPECT_EQ(HasFinding(findings, FindingCode::LoadFarFromLines), named) << outdated;
    }
}

// If the user enters a wind load for the partial case, the full wind load doesn't act in this case as well.
TEST_F(LineForces, OfEnteredWindUseItsOwnPartialLoadCase) {
  SmallBuilding building;
  building.settings.windMethod = WWindMethod::AsceGeneral;
  const auto add = [&](float intensity, WLateralCase slot) {
    AddFaceLoad(building.structure, {.type = WLoadType::WindShear,
                                     .end = 480,
                                     .atStart = intensity,
                                     .atEnd = intensity,
                                     .side = WWindSide::Side1,
                                     .slot = slot});
  };
  add(10, WLateralCase::None);
  add(7.5f, WLateralCase::Partial);
  const BuildingDesignResults results = Run(building);
  const LevelAnalysis* analysis =
      results.storeys[0].FindAnalysis({.lateral = WLateralCase::Partial, .diaphragm = Rigid});
  ASSERT_NE(analysis, nullptr);
  EXPECT_NEAR(analysis->ownForce, 7.5 * 480, 0.1);
}

// Tests a house with a wing, openings and walls of many kinds. The forces of its lines add
// up to the load, and double with the load.
TEST_F(LineForces, OfAHouseDoubleWithItsLoads) {
  const auto run = [&](float intensity) {
    WStructure house = MakeHouse();
    while (!house.loads.IsEmpty()) house.loads.DeleteAt(0);
    for (int level : {1, 2})
      for (WFaceIndex face : {WFaceIndex::South, WFaceIndex::West})
        AddFaceLoad(house, {.face = face, .end = 360, .atStart = intensity, .atEnd = intensity, .level = level});
    DesignInput input;
    input.extent = RunExtent::Forces;
    WProgress progress;
    return DesignBuilding(house, input, progress);
  };
  const BuildingDesignResults one = run(10), two = run(20);
  for (int level : {1, 2}) {
    for (int direction : {0, 1}) {
      double sum = 0;
      for (size_t line = 0; line < one.lines.size(); ++line) {
        if (one.structure->lines[line].GetOrientation() != GetLineOrientation(direction)) continue;
        const int index = static_cast<int>(line);
        for (WDiaphragmMode diaphragm : Diaphragms) {
          const float force = one.At(index, level).force(DesignRow::SeismicSide0, diaphragm);
          EXPECT_NEAR(two.At(index, level).force(DesignRow::SeismicSide0, diaphragm), 2 * force,
                      1e-3 * std::abs(force));
        }
        sum += one.At(index, level).force(DesignRow::SeismicSide0, Flexible);
      }
      EXPECT_NEAR(sum, 0.7 * 3600 * (3 - level), 0.5) << level << " " << direction;
    }
  }
  EXPECT_FALSE(HasFinding(one.findings, FindingCode::ForceWithoutWalls));
  // The segments of the walls together resist the forces of their lines.
  for (size_t line = 0; line < one.lines.size(); ++line) {
    for (int level : {1, 2}) {
      double pieces = 0;
      for (int wall : one.structure->lines[line].walls)
        if (one.structure->walls[wall]->level == level)
          for (const WLoad* load : one.loads.walls[wall].forces)
            if (load->GetSourceKind() == WLoadSource::SegmentForce && load->GetDiaphragm() == Rigid &&
                load->GetWindSide() == WWindSide::Side1)
              pieces += load->GetMagnitude(WLoadEnd::Start);
      const float force = one.At(static_cast<int>(line), level).force(DesignRow::SeismicSide1, Rigid);
      EXPECT_NEAR(pieces, force, 1e-3 * std::abs(force) + 0.01);
    }
  }
}
}  // namespace
