// Tests the irregularities of a building's storeys, and which of them the codes forbid.
#include "building/deflection/DeflectionSteps.h"
#include "building/deflection/IrregularityRules.h"
#include "building/deflection/SoftStoreys.h"
#include "building/forces/ForceSteps.h"
#include "building/lateral/FindingCode.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {
constexpr WDiaphragmMode Flexible = WDiaphragmMode::Flexible;
using enum IrregularityKind;

TEST(VerticalStiffness, ComparesStoreys) {
  constexpr Importance normal = Importance::Normal;
  const std::vector<float> three{65, 100, 100};
  EXPECT_TRUE(CompareStiffnesses(three, 0, normal).above);
  EXPECT_FALSE(CompareStiffnesses(three, 1, normal).above || CompareStiffnesses(three, 1, normal).below);
  EXPECT_FALSE(CompareStiffnesses({71, 100, 100}, 0, normal).above);
  EXPECT_TRUE(CompareStiffnesses({75, 100, 100, 100}, 0, normal).average);  // below 80 % of the mean of three storeys
  EXPECT_FALSE(CompareStiffnesses({81, 100, 100, 100}, 0, normal).average);
  EXPECT_TRUE(CompareStiffnesses({100, 100, 100, 75}, 3, normal).below);
  EXPECT_FALSE(CompareStiffnesses({100, 100, 100, 81}, 3, normal).below);
  EXPECT_TRUE(CompareStiffnesses({90, 100}, 0, Importance::PostDisaster).stifferAbove);
  EXPECT_FALSE(CompareStiffnesses({90, 100}, 0, normal).stifferAbove);
  EXPECT_TRUE(CompareDriftRatios({1.31f, 1}, 0, normal).above);
  EXPECT_FALSE(CompareDriftRatios({1.29f, 1}, 0, normal).above);
}

// ASCE 7: `lacking` is how many times as stiff the lowest storey has to become.
TEST(VerticalStiffness, FindsExtremeSoftStoreys) {
  struct Case {
    std::vector<float> stiffnesses, drifts;
    float lacking;
  };
  for (const Case& each : {Case{{30, 100, 100}, {4, 1, 1}, 2},
                           {{61, 100, 100}, {2, 1, 1}, 1},
                           {{30, 100, 100}, {1.29f, 1, 1}, 1},         // the drift is less than 1.3 times that above
                           {{30, 100}, {4, 1}, 1},                     // drifts of the top two storeys aren't compared
                           {{50, 50, 100, 150}, {2, 1, 1, 1}, 1.4f}})  // needs 70 % of the mean of the next three
    EXPECT_NEAR(FindSoftStoreys(each.stiffnesses, each.drifts, ExtremelySoft).front(), each.lacking, 1e-4)
        << each.lacking;
}

struct Restriction {
  const char* what;
  IrregularityKind kind;
  IrregularityConditions conditions;
  std::vector<int> notes;
  bool violates = false, marked = false;
  WDiaphragmMode diaphragm = WDiaphragmMode::Rigid;
};

TEST(Irregularities, AreForbiddenByTheCode) {
  const IrregularityConditions highAndLow{.highSeismic = true, .shortPeriod = {true, true}, .low = true},
      highAndTall{.highSeismic = true, .shortPeriod = {true, true}},
      manyStoreys{.highSeismic = true, .shortPeriod = {true, true}, .low = true, .manyStoreys = true};
  const Restriction cases[] = {
      {"weight, 15 m", Weight, highAndLow, {4, 8}},
      {"weight, 21 m", Weight, highAndTall, {4, 25}, true},
      {"weight, long period", Weight, {.highSeismic = true, .low = true}, {4, 25}, true, true},
      {"weak storey, elastic", WeakStorey, {.lowSeismic = true, .elastic = {true, false}}, {16}},
      {"weak storey, elastic the other way",
       WeakStorey,
       {.lowSeismic = true, .elastic = {false, true}},
       {9, 17},
       true,
       true},
      {"weak storey, ductile", WeakStorey, {.lowSeismic = true}, {9, 17}, true, true},
      {"weak storey of a hospital", WeakStorey, {.postDisaster = true, .lowSeismic = true}, {11, 9}, false, true},
      {"offset, five storeys", InPlaneOffset, manyStoreys, {4, 21}, true, true},
      {"offset out of plane, 15 m", OutOfPlaneOffset, highAndLow, {4, 26, 8}},
      {"offset out of plane, 21 m", OutOfPlaneOffset, highAndTall, {4, 26, 25}, true},
      {"offset out of plane, five storeys", OutOfPlaneOffset, manyStoreys, {4, 21}, true, true},
      {"offset, low hazard", InPlaneOffset, {.low = true}, {5}},
      {"stiffness, 15 m", VerticalStiffness, highAndLow, {4, 8}},
      {"stiffness, 21 m", VerticalStiffness, highAndTall, {4, 25}, true},
      {"stiffness, long period", VerticalStiffness, {.highSeismic = true, .low = true}, {4, 25}, true, true},
      {"stiffness of a hospital",
       VerticalStiffness,
       {.postDisaster = true, .highSeismic = true, .shortPeriod = {true, true}, .low = true},
       {4, 12},
       true,
       true},
      {"geometry of a hospital",
       VerticalGeometry,
       {.postDisaster = true, .highSeismic = true},
       {4, 12, 15},
       true,
       true},
      {"geometry of a school, long period",
       VerticalGeometry,
       {.highImportance = true, .highSeismic = true},
       {0, 5, 25},
       false,
       true},
      {"weight, low hazard", Weight, {.low = true}, {5}},
      {"stiffness, low hazard", VerticalStiffness, {.low = true}, {5}},
      {"stiffness, very high hazard",
       VerticalStiffness,
       {.highSeismic = true, .veryHighSeismic = true, .shortPeriod = {true, true}, .low = true},
       {4, 8}},
      {"torsion", Torsion, highAndLow, {23, 13, 4}, true, true},
      {"torsion, low hazard", Torsion, {.low = true}, {23, 13, 5}},
      {"torsion of a school", Torsion, {.highImportance = true, .highSeismic = true}, {23, 13, 0, 5, 7}, false, true},
      {"torsion of a school, very high hazard",
       Torsion,
       {.highImportance = true, .highSeismic = true, .veryHighSeismic = true},
       {23, 13, 4, 12},
       true,
       true},
      {"torsion of a hospital", Torsion, {.postDisaster = true, .highSeismic = true}, {23, 13, 4, 12}, true, true},
      {"torsion of flexible floors", Torsion, highAndLow, {10}, false, false, Flexible},
  };
  for (const Restriction& each : cases) {
    SCOPED_TRACE(each.what);
    FoundIrregularity found{.kind = each.kind, .diaphragm = each.diaphragm, .found = IrregularityStatus::PerLevel};
    found.places.push_back({.level = 1, .found = {true, false}});
    IrregularitySummary summary;
    ApplyRestrictions(each.conditions, found, summary);
    EXPECT_EQ(found.notes, each.notes);
    EXPECT_EQ(summary.violatesCode, each.violates);
    EXPECT_EQ(found.places[0].forbidden[0], each.marked);
    EXPECT_FALSE(found.places[0].forbidden[1]);
  }
}

// If loads are entered, the weights of the storeys are unknown, so a weight irregularity can't be checked.
TEST(Irregularities, ThatCannotBeCheckedAreReportedForStrongEarthquakes) {
  for (const bool strong : {true, false}) {
    FoundIrregularity found{.kind = Weight, .found = IrregularityStatus::MustCheck};
    IrregularitySummary summary;
    ApplyRestrictions({.highSeismic = strong}, found, summary);
    EXPECT_EQ(found.forbidden, strong ? IrregularityStatus::MustCheck : IrregularityStatus::None);
    EXPECT_EQ(summary.mustCheck, strong);
    EXPECT_FALSE(summary.violatesCode);
  }
}

// A building of three storeys whose results are set by hand.
struct Tower {
  // `offset`: permitted offset of upper walls on one line, as a multiple of the floor depth.
  explicit Tower(const std::function<void(WStructure&)>& change = {}, float offset = 1) : building(3) {
    if (change) change(building.structure);
    building.settings.levelOffsetFactor = offset;
    building.Update();
    input.settings.design = LayoutDesignSettings();
    run.emplace(building.structure, input, progress);
    run->now.lastCycle = true;
    BuildSegments(*run);
    run->results.seismic.storeys.resize(3);
    for (StoreySeismicForces& storey : run->results.seismic.storeys) storey.weight = 100;
  }
  const FoundIrregularity& Check(IrregularityKind kind) {
    CheckIrregularities(*run);
    for (const FoundIrregularity& found : run->results.irregularities)
      if (found.kind == kind && found.diaphragm == Flexible) return found;
    throw std::runtime_error("not checked");
  }
  std::vector<int> GetLevels(IrregularityKind kind, size_t direction = 0) {
    std::vector<int> levels;
    for (const FoundIrregularity::Place& place : Check(kind).places)
      if (place.found[direction]) levels.push_back(place.level);
    return levels;
  }
  SmallBuilding building;
  DesignInput input;
  WProgress progress;
  std::optional<LateralRun> run;
};

// NBC table 4.1.8.6, type 2: a storey is irregular if it has more than 150 % of the weight of the next one. A roof that
// is lighter than the floor below it doesn't count.
TEST(Irregularities, OfWeightAreFoundAbove150Percent) {
  const Country country(REGION::Canada);
  struct Case {
    std::array<float, 3> weights;  // from the lowest storey up
    std::vector<int> levels;       // the lower storey of each pair
    int heavier = 0;               // of the first pair
  };
  for (const auto& [weights, levels, heavier] : {Case{{100, 150, 100}, {}},
                                                 {{100, 151, 100}, {1}, 2},
                                                 {{150, 100, 100}, {}},
                                                 {{151, 100, 100}, {1}, 1},
                                                 {{100, 100, 20}, {}},
                                                 {{100, 100, 150}, {}},
                                                 {{100, 100, 151}, {2}, 3},
                                                 {{0, 100, 100}, {1}, 2}}) {
    SCOPED_TRACE(testing::Message() << weights[0] << ' ' << weights[1] << ' ' << weights[2]);
    Tower tower;
    for (const size_t storey : {0u, 1u, 2u}) tower.run->results.seismic.storeys[storey].weight = weights.at(storey);
    ASSERT_EQ(tower.GetLevels(Weight), levels);
    if (heavier > 0) EXPECT_EQ(tower.Check(Weight).places[0].heavierLevel, heavier);
  }
}

TEST(Irregularities, OfStrengthAreFoundByLevel) {
  const Country country(REGION::Canada);
  Tower tower;
  for (size_t storey : {0u, 1u, 2u})
    tower.run->results.storeys[storey].capacity(DesignRow::SeismicSide1, Flexible) = {100, storey == 1 ? 90.0f : 100};
  EXPECT_TRUE(tower.GetLevels(WeakStorey, 0).empty());
  EXPECT_EQ(tower.GetLevels(WeakStorey, 1), std::vector{2});
}

// The second storey rotates too much. The torsion of the other storeys is unknown, since no wall there resists a force.
TEST(Irregularities, OfTorsionFailAlsoIfOtherStoreysAreUnknown) {
  const Country country(REGION::Canada);
  Tower tower([](WStructure& structure) { structure.site.seismic.acceleration.fill(1); });
  tower.run->results.rigidPossible.seismic = true;
  StoreyResults::Torsion& torsion = tower.run->results.storeys[1].torsion[0];
  torsion.checked = true;
  torsion.found = 1.8f;
  torsion.foundCases = {
      {.low = {.line = 0, .drift = 2}, .high = {.line = 1, .drift = 18}, .average = 10, .ratio = 1.8f}};
  CheckIrregularities(*tower.run);
  EXPECT_TRUE(std::ranges::any_of(tower.run->results.findings, [](const RunFinding& finding) {
    return finding.code == FindingCode::IrregularityForbidden && finding.severity == RunFinding::Severity::Failure &&
           finding.level == 2 && finding.line == 1 && finding.values == std::vector{7.0f, 1.8f, 1.7f} &&
           finding.cases.Has(WForceGroup::Seismic, WDiaphragmMode::Rigid);
  }));
}

// Dead load holds some walls down against forces from one side only, so a storey may be weak from one side only.
TEST(Irregularities, OfStrengthAreFoundForForcesFromEitherSide) {
  const Country country(REGION::Canada);
  for (const DesignRow weak : {DesignRow::SeismicSide1, DesignRow::SeismicSide0}) {
    Tower tower;
    for (size_t storey : {0u, 1u, 2u})
      for (const DesignRow row : {DesignRow::SeismicSide1, DesignRow::SeismicSide0}) {
        const float strength = storey == 0 && row == weak ? 80 : 100;
        tower.run->results.storeys[storey].capacity(row, Flexible) = {strength, 100};
        tower.run->results.storeys[storey].capacityRatio(row, Flexible) = {strength / 50, 2};
      }
    EXPECT_EQ(tower.GetLevels(WeakStorey, 0), std::vector{1});
    ComputeStoreyRatios(*tower.run);
    const OvercapacityRatio& ratio = tower.run->results.overcapacity.at(0);
    EXPECT_FLOAT_EQ(ratio.ratio, 1.25f);
    EXPECT_FALSE(ratio.within);
  }
}

// O86 11.8.3.2: the ratio of strength to force in the second storey over that in the first has to be from 0.9 to 1.2.
// The worse of the two sides counts.
TEST(Irregularities, OfStrengthOverForceAreJudgedForTheWorseSide) {
  const Country country(REGION::Canada);
  struct Case {
    float side1, side0, worst;  // strength of the second storey over that of the first, by side
    bool within;
  };
  for (const Case& each : {Case{1.1f, 1, 1.1f, true}, Case{1.25f, 1.4f, 1.4f, false}, Case{1.4f, 1.25f, 1.4f, false},
                           Case{0.89f, 1.1f, 0.89f, false}, Case{1, 0.8f, 0.8f, false}}) {
    Tower tower;
    tower.run->results.storeys[0].capacityRatio(DesignRow::SeismicSide1, Flexible) = {1, 0};
    tower.run->results.storeys[0].capacityRatio(DesignRow::SeismicSide0, Flexible) = {1, 0};
    tower.run->results.storeys[1].capacityRatio(DesignRow::SeismicSide1, Flexible) = {each.side1, 0};
    tower.run->results.storeys[1].capacityRatio(DesignRow::SeismicSide0, Flexible) = {each.side0, 0};
    ComputeStoreyRatios(*tower.run);
    ASSERT_EQ(tower.run->results.overcapacity.size(), 1u);
    EXPECT_FLOAT_EQ(tower.run->results.overcapacity[0].ratio, each.worst);
    EXPECT_EQ(tower.run->results.overcapacity[0].within, each.within) << each.worst;
  }
}

TEST(Irregularities, OfWallsWithoutAWallBelowAreFoundOnTheLowerLevel) {
  const Country country(REGION::Canada);
  EXPECT_TRUE(Tower().GetLevels(InPlaneOffset).empty());
  const auto addAbove = [](WStructure& structure) { AddWall(structure, {240, 0}, {240, 360}, 2); };
  Tower apart(addAbove);  // the added wall is on the second level only
  EXPECT_EQ(apart.GetLevels(OutOfPlaneOffset), std::vector{1});
  EXPECT_TRUE(apart.GetLevels(InPlaneOffset).empty());
  Tower shifted([&](WStructure& structure) {
    addAbove(structure);
    AddWall(structure, {240, 100}, {240, 360}, 1);
  });
  ASSERT_EQ(shifted.GetLevels(InPlaneOffset), std::vector{1});
  EXPECT_EQ(shifted.Check(InPlaneOffset).places[0].lines.size(), 1);
  EXPECT_TRUE(shifted.GetLevels(OutOfPlaneOffset).empty());
}

// An upper wall stands beside the lower wall on the same line, by at most the floor depth of 10 in or by more.
TEST(Irregularities, OfWallsFarBesideThoseBelowAreFound) {
  const Country country(REGION::Canada);
  for (const float apart : {10.0f, 12.0f}) {
    const auto add = [&](WStructure& structure) {
      AddWall(structure, {240, 0}, {240, 360}, 2);
      AddWall(structure, {240 + apart, 0}, {240 + apart, 360}, 1);
    };
    EXPECT_EQ(Tower(add, 3).GetLevels(OutOfPlaneOffset), apart > 10 ? std::vector{1} : std::vector<int>());
  }
}

// NBC 4.1.8.10: restrictions for buildings of high importance came in 2020. Before, only post-disaster buildings had
// them. The building has irregularity 3: on the second storey its shear walls extend over a shorter length.
TEST(Irregularities, AreRestrictedForHighImportanceSince2020) {
  const Country country(REGION::Canada);
  struct Case {
    int edition;
    Importance importance;
    bool refused;
  };
  for (const auto& [edition, importance, refused] : {Case{2010, Importance::High, false},
                                                     {2015, Importance::High, false},
                                                     {2020, Importance::High, true},
                                                     {2020, Importance::Normal, false},
                                                     {2010, Importance::PostDisaster, true},
                                                     {2015, Importance::PostDisaster, true}}) {
    SCOPED_TRACE(testing::Message() << edition << ", importance " << static_cast<int>(importance));
    Tower tower([&](WStructure& structure) {
      structure.site.general.importance = importance;
      structure.site.seismic.acceleration.fill(2);
      structure.site.seismic.Fa = structure.site.seismic.Fv = 1;
    });
    tower.input.settings.design.nbcEdition = edition;
    tower.input.settings.design.calculateDeflection = false;
    for (const size_t storey : {0u, 1u, 2u})
      tower.run->results.storeys[storey].systemLength = {storey == 1 ? 300.0f : 480.0f, 360};
    const FoundIrregularity& found = tower.Check(VerticalGeometry);
    EXPECT_EQ(found.found, IrregularityStatus::PerLevel);
    EXPECT_EQ(found.violatesCode, refused);
  }
}

// NBC 4.1.8.10: where earthquakes are weak, a storey may be weaker than the next one if the building is designed for
// elastic forces, which means that Rd and Ro are both 1.
TEST(Irregularities, OfStrengthNeedElasticForcesUnderWeakEarthquakes) {
  const Country country(REGION::Canada);
  for (const auto& [Rd, Ro] : {std::pair{1.0f, 1.0f}, {2.0f, 1.0f}, {1.0f, 1.7f}}) {
    Tower tower([&](WStructure& structure) {
      structure.site.seismic.acceleration.fill(0.05f);
      structure.site.seismic.R.fill(Rd);
      structure.site.seismic.overstrength.fill(Ro);
    });
    for (const size_t storey : {0u, 1u, 2u})
      tower.run->results.storeys[storey].capacity(DesignRow::SeismicSide1, Flexible) = {storey == 0 ? 80.0f : 100, 100};
    EXPECT_EQ(tower.Check(WeakStorey).violatesCode, Rd * Ro > 1) << Rd << ' ' << Ro;
  }
}

// NBC table 4.1.8.6 has type 9 since 2015, and type 10 since 2020.
TEST(Irregularities, AreThoseOfTheEdition) {
  const Country country(REGION::Canada);
  for (const auto& [edition, count] : {std::pair{2010, 9}, {2015, 10}, {2020, 11}}) {
    Tower tower;
    tower.input.settings.design.nbcEdition = edition;
    tower.input.settings.design.calculateDeflection = false;
    CheckIrregularities(*tower.run);
    EXPECT_EQ(std::ranges::count(tower.run->results.irregularities, Flexible, &FoundIrregularity::diaphragm), count)
        << edition;
  }
}

// The lower wall of the east line is of gypsum board, which the settings exclude from resisting earthquakes. So it
// doesn't continue the wall above: irregularities 4 and 5 of NBC table 4.1.8.6.
TEST(Irregularities, OfWallsAboveGypsumBoardThatDoesNotCountAreFound) {
  const Country country(REGION::Canada);
  for (const bool counts : {true, false}) {
    const auto sheathe = [](WStructure& structure) {
      for (WShearWall* wall : structure.walls) {
        const bool isGypsum = wall->level == 1 && wall->faceIndex == WFaceIndex::East;
        wall->sides[0].sheathing.material =
            isGypsum ? SheathingMaterial::GypsumBoardTypeX : SheathingMaterial::SoftwoodPlywood;
        wall->sides[1].sheathing.material = SheathingMaterial::NoSheathing;
      }
    };
    Tower tower(sheathe);
    tower.input.settings.design.woodOnlySeismic = !counts;
    BuildSegments(*tower.run);
    const std::vector<int> expected = counts ? std::vector<int>() : std::vector{1};
    EXPECT_EQ(tower.GetLevels(InPlaneOffset), expected);
    EXPECT_EQ(tower.GetLevels(OutOfPlaneOffset), expected);
  }
}

// NBC table 4.1.8.6, type 3, compares how far the shear walls of two storeys extend. In the lower storey they extend
// over 480 in, from the start of the first segment to the end of the last, however wide the openings between are. In
// the upper storey only an inner wall of 300 or 400 in resists.
TEST(Irregularities, OfGeometryCompareTheExtentOfShearWalls) {
  const Country country(REGION::Canada);
  for (const float above : {300.0f, 400.0f}) {
    SmallBuilding building(2, Inches(1));
    for (WShearWall* wall : building.structure.walls) {
      Sheathe(*wall, 4);
      if (wall->GetOrientation() != WLineOrientation::ConstantY) continue;
      if (wall->level == 2) wall->type = WallType::NotShearWall;
      const WLine base = wall->GetBaseLine();
      const WOpeningSide side(wall->level);
      WPoint from = base.GetPointAtPlanDistance(Inches(100)), to = base.GetPointAtPlanDistance(Inches(350));
      from.z += Inches(80);
      if (wall->level == 1) ASSERT_TRUE(wall->AddOpening(from, to, {side, side}));
    }
    const int inner = AddWall(building.structure, {Inches(40), Inches(180)}, {Inches(40 + above), Inches(180)}, 2);
    Sheathe(*building.structure.walls[inner], 4);
    building.Update();
    for (const int level : {1, 2})
      AddFaceLoad(building.structure, {.end = Inches(480), .atStart = 1, .atEnd = 1, .level = level});
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(building.structure, DesignInput(), progress);
    EXPECT_NEAR(results.storeys[0].systemLength[1], Inches(480), 1);
    EXPECT_NEAR(results.storeys[1].systemLength[1], Inches(above), 1);
    const auto found = std::ranges::find(results.irregularities, VerticalGeometry, &FoundIrregularity::kind);
    ASSERT_NE(found, results.irregularities.end());
    EXPECT_EQ(found->places.size(), above < 480 / 1.3f ? 1 : 0);
  }
}

// Two storeys are equal except for a window of the lower one that is 2 in wider, and the nails of its walls.
TEST(Irregularities, OfStiffnessAreFoundForAlignedSegments) {
  const Country country(REGION::Canada);
  for (const float wider : {0, 2})
    for (const float nails : {4, 6}) {
      SCOPED_TRACE(testing::Message() << "wider by " << wider << ", nails at " << nails);
      SmallBuilding building(2, Inches(1));
      for (WShearWall* wall : building.structure.walls) {
        Sheathe(*wall, wall->level == 1 ? nails : 4);
        const float start = Inches(100), end = Inches(wall->level == 1 ? 140 + wider : 140);
        const WLine base = wall->GetBaseLine();
        WPoint from = base.GetPointAtPlanDistance(start), to = base.GetPointAtPlanDistance(end);
        from.z += Inches(80);
        to.z += Inches(30);
        ASSERT_TRUE(wall->AddOpening(from, to, {WOpeningSide(wall->level), WOpeningSide(wall->level)}));
      }
      building.Update();
      for (const int level : {1, 2})
        AddFaceLoad(building.structure, {.end = Inches(480), .atStart = 1, .atEnd = 1, .level = level});
      DesignInput input;
      WProgress progress;
      const BuildingDesignResults results = DesignBuilding(building.structure, input, progress);
      const auto found = std::ranges::find_if(results.irregularities, [](const FoundIrregularity& each) {
        return each.kind == InPlaneStiffness && each.diaphragm == Flexible;
      });
      ASSERT_NE(found, results.irregularities.end());
      EXPECT_EQ(found->places.size(), nails > 4 ? 1 : 0);
    }
}

// NBC 4.1.8.10.(2)(e): a storey that is slightly less stiff than the one above isn't
// irregular, but is still not allowed in a hospital.
TEST(Irregularities, OfStiffnessAreStricterForHospitals) {
  const Country country(REGION::Canada);
  for (const Importance importance : {Importance::Normal, Importance::PostDisaster}) {
    Tower tower([&](WStructure& structure) { structure.site.general.importance = importance; });
    for (size_t storey : {0u, 1u, 2u}) {
      StoreyDrift& drift = tower.run->results.storeys[storey].drifts.emplace_back();
      drift.force = {.lateral = static_cast<WLateralCase>(DesignRow::SeismicSide1),
                     .side = GetSide(DesignRow::SeismicSide1),
                     .diaphragm = Flexible};
      drift.amplified = storey == 0 ? 1.2f : 1;
    }
    EXPECT_TRUE(tower.GetLevels(VerticalStiffness).empty());
    const bool fails = std::ranges::any_of(tower.run->results.findings, [](const RunFinding& finding) {
      return finding.code == FindingCode::IrregularityForbidden && finding.level == 1;
    });
    EXPECT_EQ(fails, importance == Importance::PostDisaster);
  }
}

// LTRP 4.1.8: the lowest storey has a strength of 9 kips, which is 0.9 of the 10 kips above. This is allowed if force /
// strength is less than 0.9, too. A force of 7 kips is 0.778 of the strength, and one of 8.5 kips is 0.944.
TEST(WeakStorey, IsAllowedIfItsForceIsSmall) {
  const Country country(REGION::USA);
  for (const float force : {7.0f, 8.5f}) {
    Tower tower;
    ASSERT_GE(tower.run->seismicCategory, 3);
    for (StoreyResults& storey : tower.run->results.storeys)
      for (DesignRow row : DesignRows) storey.capacity(row, Flexible) = {10, 10};
    for (DesignRow row : DesignRows) {
      tower.run->results.storeys[0].capacity(row, Flexible) = {9, 10};
      tower.run->results.storeys[0].shear(row, Flexible) = {force, force};
    }
    CheckWeakStoreys(*tower.run);
    const StoreyStrengthRatio* weak = nullptr;
    for (const StoreyStrengthRatio& ratio : tower.run->results.storeyRatios)
      if (ratio.weak && ratio.diaphragm == Flexible) weak = &ratio;
    ASSERT_NE(weak, nullptr);
    EXPECT_NEAR(weak->ratio, 0.9, 1e-5);
    EXPECT_NEAR(weak->demand, force / 9, 1e-5);
    EXPECT_EQ(weak->permitted, force < 8);
    EXPECT_EQ(HasFinding(tower.run->results.findings, FindingCode::WeakStorey), force > 8);
  }
}

// ASCE 7 12.3.3: a storey with less than 65 % of the strength above is forbidden in category D, and one with less
// than 80 % in E, however small its force is. In category C a building of three storeys may have such a weak
// storey if this resists 2.5 times its force.
TEST(WeakStorey, IsForbiddenIfItIsFarWeakerThanTheOneAbove) {
  const Country country(REGION::USA);
  struct Case {
    int category;
    float ss, s1, strength, force;
    bool forbidden;
  };
  for (const Case& each : {Case{3, 1, 0.5f, 6.6f, 1, false},
                           {3, 1, 0.5f, 6.4f, 1, true},
                           {4, 1, 0.8f, 8.1f, 1, false},
                           {4, 1, 0.8f, 7.9f, 1, true},
                           {2, 0.6f, 0.1f, 6.6f, 5, false},
                           {2, 0.6f, 0.1f, 6, 2.3f, false},
                           {2, 0.6f, 0.1f, 6, 2.5f, true}}) {
    SCOPED_TRACE(Format("%d %g %g", each.category, each.strength, each.force));
    Tower tower([&](WStructure& structure) {
      structure.site.seismic.acceleration = {each.ss, 0, each.s1};
      structure.site.seismic.Fa = 1.1f;
      structure.site.seismic.Fv = 1.5f;
    });
    ASSERT_EQ(tower.run->seismicCategory, each.category);
    for (StoreyResults& storey : tower.run->results.storeys)
      for (DesignRow row : DesignRows) storey.capacity(row, Flexible) = {10, 10};
    for (DesignRow row : DesignRows) {
      tower.run->results.storeys[0].capacity(row, Flexible) = {each.strength, 10};
      tower.run->results.storeys[0].shear(row, Flexible) = {each.force, 1};
    }
    CheckWeakStoreys(*tower.run);
    const auto found =
        std::ranges::find(tower.run->results.findings, FindingDetail::ExtremelyWeakStorey, &RunFinding::detail);
    EXPECT_EQ(found != tower.run->results.findings.end(), each.forbidden);
  }
}

// ASCE 7 12.8.6: the drift of a storey is that of its centre of mass. So a soft storey is found even if a
// single line of the storey above moves as far.
TEST(VerticalStiffness, UsesTheDriftOfTheCentreOfMass) {
  const Country country(REGION::USA);
  struct Case {
    float furthestAbove, centreBelow;
    bool forbidden, soft = true;
  };
  for (const Case& each : {Case{1, 2, true}, {2, 2, true}, {1, 1.5f, false}, {1, 1.2f, false, false}, {2, 0, true}}) {
    Tower tower([&](WStructure& structure) {
      structure.generation.unlimitedSDS = 1.2f;
      structure.generation.sds = {{{1, 1}, {1, 1}}};
      structure.site.seismic.acceleration = {1, 0, 0.8f};
      structure.site.seismic.Fa = 1.1f;
      structure.site.seismic.Fv = 1.5f;
    });
    ASSERT_EQ(tower.run->seismicCategory, 4);
    for (StoreyResults& storey : tower.run->results.storeys) {
      const bool lowest = &storey == &tower.run->results.storeys.front();
      for (DesignRow row : DesignRows) storey.capacity(row, Flexible) = storey.shear(row, Flexible) = {10, 10};
      StoreyDrift& drift = storey.drifts.emplace_back();
      drift.force = {.lateral = static_cast<WLateralCase>(DesignRow::SeismicSide1),
                     .side = GetSide(DesignRow::SeismicSide1),
                     .diaphragm = Flexible};
      drift.elastic = drift.amplified = lowest ? 2 : each.furthestAbove;
      // At the centre of mass, a drift of 0 means that this centre is beyond the shear lines.
      drift.elasticAtCentre = drift.amplifiedAtCentre = lowest ? each.centreBelow : 1;
    }
    CheckWeakStoreys(*tower.run);
    const auto tells = [&](FindingDetail detail) {
      return std::ranges::count(tower.run->results.findings, detail, &RunFinding::detail) > 0;
    };
    EXPECT_EQ(tells(FindingDetail::ExtremelySoftStorey), each.forbidden)
        << each.furthestAbove << " " << each.centreBelow;
    EXPECT_EQ(tells(FindingDetail::SoftStorey), each.soft)
        << each.furthestAbove << " " << each.centreBelow;  // ASCE 7 12.8.1.3: a soft storey rules out the limit of SDS
  }
}

// ASCE 7 table 12.3-2, irregularity 2: a storey is heavy if it has over 1.5 times the weight of the next one.
TEST(HeavyStorey, HasOver150PercentOfTheNextStoreysWeight) {
  struct Case {
    std::vector<float> weights;
    int heavy;  // index of the heavy storey; -1: none
  };
  for (const Case& each : {Case{{100, 100, 149}, -1},
                           {{100, 100, 210}, 2},  // the storey below a heavy tiled roof
                           {{100, 100, 40}, -1},  // a light roof makes no storey heavy
                           {{160, 100, 100}, 0},
                           {{100, 160, 100}, 1},
                           {{100, 100, 160, 60}, 2}}) {
    const std::optional<HeavyStorey> found = FindHeavyStorey(each.weights);
    EXPECT_EQ(found ? static_cast<int>(found->storey) : -1, each.heavy) << each.weights.front() << each.weights[1];
  }
}

// ASCE 7 12.8.1.3 limits SDS, and so the loads, for regular buildings only. A building with a heavy storey is
// irregular, unless the drifts of all storeys are similar (12.3.2.2).
TEST(HeavyStorey, RemovesTheLoadLimitOfRegularBuildings) {
  const Country country(REGION::USA);
  for (const float lowestDrift : {1.2f, 1.4f}) {
    Tower tower([&](WStructure& structure) {
      structure.generation.unlimitedSDS = 1.2f;
      structure.generation.sds = {{{1, 1}, {1, 1}}};
    });
    tower.run->results.seismic.storeys[2].weight = 210;
    for (StoreyResults& storey : tower.run->results.storeys) {
      for (DesignRow row : DesignRows) storey.capacity(row, Flexible) = storey.shear(row, Flexible) = {10, 10};
      StoreyDrift& drift = storey.drifts.emplace_back();
      drift.force = {.lateral = static_cast<WLateralCase>(DesignRow::SeismicSide1),
                     .side = GetSide(DesignRow::SeismicSide1),
                     .diaphragm = Flexible};
      drift.elastic = drift.amplified = &storey == &tower.run->results.storeys.front() ? lowestDrift : 1;
    }
    CheckWeakStoreys(*tower.run);
    const auto found = std::ranges::find(tower.run->results.findings, FindingDetail::HeavyStorey, &RunFinding::detail);
    ASSERT_EQ(found != tower.run->results.findings.end(), lowestDrift > 1.3f);
    if (lowestDrift < 1.3f) continue;
    EXPECT_EQ(found->level, 3);
    EXPECT_NEAR(found->values.at(0), 2.1, 1e-5);
  }
}
}  // namespace
