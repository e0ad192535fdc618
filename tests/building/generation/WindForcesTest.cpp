// Storey forces of whole buildings, compared with a simple calculation outside the program: it adds the pressures on
// the strips that belong to each floor and the roof, with coefficients from the figures of the codes.
#include <gtest/gtest.h>

#include <cmath>

#include "building/generation/GenerateLoads.h"
#include "building/generation/wind/HipRoofs.h"
#include "building/generation/wind/WindLoads.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/structure/BuildingEdits.h"
#include "building/structure/WallMoves.h"
#include "common/units/RegionScope.h"
#include "tests/building/PlainHouse.h"
#include "tests/building/SmallBuilding.h"

namespace {
struct WindCase {
  REGION region;
  WWindMethod method;
  PlainHouse house;
  int exposure;
  float wind;  // speed in mph, or pressure in kPa with the importance factor
  // Wind forces on the highest and on the lowest level, lb or kN.
  std::array<float, 2> northSouth, eastWest;
  bool hipsWithZones = false;
};
constexpr auto Hip = WRoofStyle::Hip, Gable = WRoofStyle::Gable, Flat = WRoofStyle::Flat;

const WindCase Cases[] = {
    {REGION::USA, WWindMethod::AsceGeneral, {3, 118, 9, 564, 468, Gable, 39}, 1, 107, {14815, 8939}, {9975, 7142}},
    {REGION::USA, WWindMethod::AsceGeneral, {2, 105, 12, 924, 216, Hip, 19}, 3, 140, {20855, 37596}, {3879, 6670}},
    {REGION::USA, WWindMethod::AsceGeneral, {2, 102, 8, 720, 348, Flat, 46}, 2, 121, {8008, 16863}, {3256, 6825}},
    {REGION::USA, WWindMethod::AsceLowRise, {1, 100, 12, 456, 420, Gable, 24}, 3, 149, {9866, 9866}, {10018, 10018}},
    {REGION::USA, WWindMethod::AsceLowRise, {1, 91, 11, 312, 588, Hip, 27}, 1, 151, {4636, 4636}, {9521, 9521}},
    // Separate zones for hips don't reduce the force along the ridge.
    {REGION::USA, WWindMethod::AsceLowRise, {1, 91, 11, 312, 588, Hip, 27}, 1, 151, {4636, 4636}, {9521, 9521}, true},
    {REGION::USA,
     WWindMethod::AsceLowRise,
     {1, 100, 10, 360, 600, Hip, 40},
     1,
     130,
     {6325, 6325},
     {12472, 12472},
     true},
    // With a ridge of 2 ft, the roof has nearly the same wind from every side.
    {REGION::USA, WWindMethod::AsceLowRise, {1, 96, 10, 384, 408, Hip, 45}, 1, 130, {7531, 7531}, {8250, 8250}, true},
    {REGION::Canada,
     WWindMethod::General,
     {2, 110, 11, 432, 408, Gable, 5},
     0,
     0.71f,
     {30.61f, 50.07f},
     {25.1f, 46.88f}},
    {REGION::Canada,
     WWindMethod::General,
     {1, 116, 14, 348, 696, Gable, 43},
     1,
     0.8f,
     {36.21f, 36.21f},
     {129.19f, 129.19f}},
    {REGION::Canada,
     WWindMethod::LowRise,
     {3, 108, 10, 924, 636, Flat, 13},
     0,
     0.86f,
     {40.58f, 88.68f},
     {29.37f, 64.17f}},
    // Without a ridge, the wide end zones and their pressures also apply to the short sides.
    {REGION::USA, WWindMethod::AsceLowRise, {1, 96, 10, 360, 600, Flat}, 2, 130, {2851, 2851}, {4576, 4576}},
    {REGION::Canada, WWindMethod::LowRise, {1, 96, 10, 360, 360, Flat}, 0, 0.5f, {8.69f, 8.69f}, {8.69f, 8.69f}},
    {REGION::Canada, WWindMethod::LowRise, {3, 99, 8, 576, 240, Hip, 41}, 0, 0.69f, {52.91f, 53.57f}, {20.14f, 25.3f}},
    // Along the ridge, load case B on the walls is used, as suction on the hips would reduce the force. On a
    // pyramid, this applies to both directions.
    {REGION::Canada, WWindMethod::LowRise, {1, 96, 10, 900, 924, Hip, 14}, 0, 0.6f, {20.51f, 20.51f}, {18.63f, 18.63f}},
    {REGION::Canada, WWindMethod::LowRise, {1, 96, 10, 948, 948, Hip, 12}, 0, 0.6f, {21.53f, 21.53f}, {21.53f, 21.53f}},
};

class WindForces : public ::testing::TestWithParam<WindCase> {};

TEST_P(WindForces, AgreeWithASeparateCalculation) {
  const WindCase& wanted = GetParam();
  const bool us = wanted.region == REGION::USA;
  const RegionScope region(wanted.region);
  WStructure structure = Build(wanted.house);
  structure.site.wind.exposure = wanted.exposure;
  structure.site.wind.importanceFactor = 1;
  (us ? structure.site.wind.speed : structure.site.wind.pressure) = us ? wanted.wind * 63360 / 3600 : wanted.wind;

  GenerationInput input;
  input.settings.design.windMethod = wanted.method;
  input.preferences.SetAll(true);
  input.preferences.levels = {1, 7};
  input.preferences.hipEndsModelled = wanted.hipsWithZones;
  WProgress progress;
  const LoadGenerationResult result = GenerateLoads(structure, input, progress);
  ASSERT_EQ(result.outcome, LateralOutcome::Done);

  const bool lowRise = wanted.method == WWindMethod::LowRise || wanted.method == WWindMethod::AsceLowRise;
  const WLateralCase slot = lowRise ? WLateralCase::WindSide1 : WLateralCase::None;
  const auto getForce = [&](int direction, int level) {
    double sum = 0, gable = 0;  // `gable`: force of pattern B2, for wind along the ridge (low-rise methods)
    for (const WLoad* load : result.structure->loads) {
      const bool turned = load->GetFace() == WFaceIndex::North || load->GetFace() == WFaceIndex::East;
      if (load->GetLoadType() != WLoadType::WindShear || load->GetLevel() != level || load->GetCaseSlot() != slot ||
          static_cast<int>(load->GetFace()) % 2 != direction || (load->GetWindSide() == WWindSide::Side1) == turned)
        continue;
      if (!lowRise || load->GetPattern() == WLoadPattern::A1) sum += load->GetTotal();
      if (load->GetPattern() == WLoadPattern::B2) gable += load->GetTotal();
    }
    return (sum != 0 ? sum : gable) / (us ? 1 : 1000);
  };
  for (int end : {0, 1}) {
    const int level = end == 0 ? wanted.house.levels : 1;
    EXPECT_NEAR(getForce(0, level), wanted.northSouth[end], wanted.northSouth[end] * 0.003) << level;
    EXPECT_NEAR(getForce(1, level), wanted.eastWest[end], wanted.eastWest[end] * 0.003) << level;
  }
}
INSTANTIATE_TEST_SUITE_P(ByHand, WindForces, ::testing::ValuesIn(Cases));

// A house with a wing on its east side, by the low-rise methods: wind from the south-west acts on both. The end zones
// have the width for house and wing together, also on the upper storey of the wing. The test calls the methods
// directly, as in the US no loads are generated for an upper storey that is higher than wide.
struct WingCase {
  REGION region;
  int exposure;
  float wind, wallHeight, floorDepth;  // speed in mph or pressure in kPa; lengths in inches
  struct Part {
    float from, to, low, high;  // sides of the block: `from` and `to` along x, `low` and `high` along y, feet
    WRoofStyle roof;
    float slope;
    int levels;
    WRidge ridge;
  };
  Part parts[2];
  float northSouth[2], eastWest[2];  // wind forces by level, lb or N
};
const WingCase Wings[] = {
    {REGION::USA,
     2,
     138,
     112,
     8,
     {{0, 35, 0, 35, Hip, 37, 1, WRidge::AlongY}, {35, 57, 1, 35, Gable, 25, 2, WRidge::AlongX}},
     {21190, 5765},
     {16377, 8259}},
    {REGION::Canada,
     1,
     0.61f,
     113,
     12,
     {{0, 32, 0, 36, Gable, 10, 1, WRidge::AlongX}, {32, 42, 0, 36, Gable, 42, 2, WRidge::AlongY}},
     {16648, 4177},
     {29403, 22191}},
};

TEST(LowRiseWind, ActsOnTheHouseAndOnItsWing) {
  for (const WingCase& wing : Wings) {
    SCOPED_TRACE(static_cast<int>(wing.region));
    const RegionScope region(wing.region);
    const bool us = wing.region == REGION::USA;
    const auto inches = [](float length) { return ToInternalLength(length, Imperial, Scale::Inch); };
    const StoreyDefaults storey{inches(wing.wallHeight), inches(wing.floorDepth), inches(13.75f)};
    WStructure house;
    ResetStoreys(house, storey);
    for (const WingCase::Part& part : wing.parts)
      house.blocks
          .AddNewBlock({inches(12 * part.from), inches(12 * part.low)}, {inches(12 * part.to), inches(12 * part.high)},
                       house.storeys, 1, {part.roof, part.slope, 0})
          ->SetRidge(part.ridge);
    for (int i : {0, 1}) SetLevelCount(house, i, wing.parts[i].levels, storey);
    for (int level : {1, 2}) SetUpLevel(house, level, {});
    UpdateShearLines(house, {});
    house.site.wind.exposure = wing.exposure;
    (us ? house.site.wind.speed : house.site.wind.pressure) = us ? wing.wind * 63360 / 3600 : wing.wind;
    for (WBlock* block : house.blocks) block->UpdateBuildingFaces();
    LayoutDesignSettings settings;
    settings.windMethod = us ? WWindMethod::AsceLowRise : WWindMethod::LowRise;
    WLoadGenerationPreferences preferences;
    preferences.SetAll(true);
    preferences.levels = {1, 7};
    MakeMainWindLoads(house, WLoadGenerationHistory(preferences), settings);
    ComputeWindMagnitudes(house, settings);
    // Sums of the wind forces by direction and level. Pattern B1 is left out, since it acts on the
    // other sides if the wind blows along a ridge.
    std::array<std::array<double, 2>, 2> sums{};
    for (const WLoad* load : house.loads)
      if (load->GetLoadType() == WLoadType::WindShear && load->GetCaseSlot() == WLateralCase::WindSide1 &&
          load->GetPattern() != WLoadPattern::B1)
        sums[static_cast<size_t>(load->GetFace()) % 2][static_cast<size_t>(load->GetLevel() - 1)] += load->GetTotal();
    for (size_t level : {0u, 1u}) {
      EXPECT_NEAR(sums[0][level], wing.northSouth[level], 0.003 * wing.northSouth[level]);
      EXPECT_NEAR(sums[1][level], wing.eastWest[level], 0.003 * wing.eastWest[level]);
    }
  }
}

// A wall of 80 ft is partly below a slope of 30 degrees, and partly below a gable. The coefficient GCpf of the slope,
// 0.56 by ASCE 7 figure 28.3-1, applies to the whole wall, not the 0.40 of gables.
TEST(LowRiseWind, OnAWallBelowTwoRoofsHasTheHigherCoefficient) {
  const RegionScope region(REGION::USA);
  SmallBuilding building;
  WStructure& house = building.structure;
  constexpr float Length = SmallBuilding::Length, Width = SmallBuilding::Width;
  house.blocks[0]->ApplyDefaultRoof({Gable, 30, 0});
  house.blocks[0]->SetRidge(WRidge::AlongX);
  house.blocks.AddNewBlock({Length, 0}, {2 * Length, Width}, house.storeys, 1, {Gable, 30, 0})
      ->SetRidge(WRidge::AlongY);
  const auto getForces = [&](float end) {
    building.GetWall(WFaceIndex::South)
        .SetFromCorners({0, 0, 34}, {end, 0, 34 + SmallBuilding::Height}, house.points, false);
    building.Update();
    house.site.wind.speed = 115 * 63360 / 3600.0f;
    house.site.wind.exposure = 2;
    GenerationInput input;
    input.settings.design.windMethod = WWindMethod::AsceLowRise;
    input.preferences.SetAll(true);
    WProgress progress;
    const LoadGenerationResult result = GenerateLoads(house, input, progress);
    std::array<float, 2> forces{};  // per length of the wall below each block, without end zones
    for (const WLoad* load : result.structure->loads)
      if (load->GetFace() == WFaceIndex::South && load->GetWindSide() == WWindSide::Side1 &&
          load->GetCaseSlot() == WLateralCase::WindSide1 && load->GetPattern() != WLoadPattern::B1 &&
          load->GetName().ends_with("Wall"))
        forces[static_cast<size_t>(load->GetBlockIndex())] = load->GetMagnitude(WLoadEnd::Start);
    return forces;
  };
  const auto [slope, gable] = getForces(2 * Length);
  EXPECT_GT(slope, 0);
  EXPECT_NEAR(gable, slope, 0.001 * slope);
  EXPECT_EQ(getForces(Length)[1], 0);
}

// Both slopes of a low roof have suction. On the windward slope, it acts against the wind, so the first round of the
// calculation removes it. Only a second round can find that nothing more has to be removed. It is the same for two
// houses side by side, since one round removes the suction on both roofs.
TEST(RoofSuction, ThatStillReducesTheForceAfterTheLastRoundIsReported) {
  const RegionScope region(REGION::USA);
  for (const auto& [houses, mostRounds] : {std::pair(1, 1), {1, 2}, {2, 1}, {2, 2}}) {
    SCOPED_TRACE(testing::Message() << houses << " houses, rounds: " << mostRounds);
    WStructure house = Build({1, 96, 10, 480, 360, Gable, 12});
    if (houses == 2) ASSERT_TRUE(house.blocks.AddNewBlock({480, 0}, {960, 360}, house.storeys, 1, {Gable, 14}));
    house.site.wind.speed = 115 * 63360 / 3600.0f;
    for (WBlock* block : house.blocks) block->UpdateBuildingFaces();
    LayoutDesignSettings settings;
    settings.windMethod = WWindMethod::AsceLowRise;
    WLoadGenerationPreferences preferences;
    preferences.SetAll(true);
    MakeMainWindLoads(house, WLoadGenerationHistory(preferences), settings);
    EXPECT_EQ(ComputeWindMagnitudes(house, settings, mostRounds).relievedLevels,
              mostRounds == 1 ? std::set{1} : std::set<int>());
  }
}

// A load that the user has set to zero is not calculated again with those that are generated later.
TEST(WindMagnitudes, OfAnEditedLoadAreNotCalculatedAgain) {
  const RegionScope region(REGION::USA);
  WStructure house = Build({1, 96, 10, 480, 360, Gable, 30});
  house.site.wind.speed = 115 * 63360 / 3600.0f;
  GenerationInput input;
  input.settings.design.windMethod = WWindMethod::AsceGeneral;
  input.preferences.SetAll(true);
  WProgress progress;
  WStructure made = *GenerateLoads(house, input, progress).structure;
  auto* load = dynamic_cast<WWindLoad*>(made.loads[0]);
  ASSERT_NE(load, nullptr);
  load->pressure = 0;
  load->SetMagnitudes(0);
  ComputeWindMagnitudes(made, input.settings.design);
  EXPECT_EQ(load->GetTotal(), 0);
}

// Generates loads by the method for low-rise buildings, with wind zones of their own on hips.
static LoadGenerationResult GenerateWithHipZones(const WStructure& structure) {
  GenerationInput input;
  input.settings.design.windMethod = WWindMethod::AsceLowRise;
  input.preferences.SetAll(true);
  input.preferences.hipEndsModelled = true;
  WProgress progress;
  return GenerateLoads(structure, input, progress);
}

// A hip roof of 26 x 49 ft has slopes of 27 degrees, and the wind comes from the south-west. The western half of each
// hip has zones 2 and 2E, the eastern half zones 3 and 3E. The end zones are 6 ft wide along the windward eave.
TEST(HipRoofs, MayHaveWindZonesOfTheirOwn) {
  const RegionScope region(REGION::USA);
  WStructure structure = Build({1, 91, 11, 312, 588, Hip, 27});
  structure.site.wind.exposure = 1;
  structure.site.wind.speed = 151 * 63360 / 3600.0f;
  const LoadGenerationResult result = GenerateWithHipZones(structure);
  double south = 0, north = 0;
  for (const WLoad* load : result.structure->loads) {
    const bool onRoof = load->GetName().find("Roof") != std::string::npos;
    if (!onRoof || load->GetPattern() != WLoadPattern::B1 || load->GetCaseSlot() != WLateralCase::WindSide1) continue;
    if (load->GetFace() == WFaceIndex::South) south += load->GetTotal();
    if (load->GetFace() == WFaceIndex::North) north += load->GetTotal();
  }
  EXPECT_NEAR(south, -974, 3);
  EXPECT_NEAR(north, 756, 3);
}

// The same house as above. Its western and eastern sides are planes between the hips. Their end zone of 6 ft begins at
// the southern corner, as on any roof, and doesn't lie along the eave, as on a hip. Of 238.5 sq ft, seen from the side,
// 9.2 are in the end zone. The velocity pressure is 34.8 psf; GCpf is -0.445 in zone 3 and -0.578 in zone 3E.
TEST(HipRoofs, WithWindZonesOfTheirOwnLeaveTheEndZonesOfTheOtherSides) {
  const RegionScope region(REGION::USA);
  WStructure structure = Build({1, 91, 11, 312, 588, Hip, 27});
  structure.site.wind.exposure = 1;
  structure.site.wind.speed = 151 * 63360 / 3600.0f;
  const LoadGenerationResult result = GenerateWithHipZones(structure);
  double force = 0;
  for (const WLoad* load : result.structure->loads)
    if (load->GetLoadType() == WLoadType::WindShear && load->GetFace() == WFaceIndex::East &&
        load->GetWindSide() == WWindSide::Side0 && load->GetPattern() == WLoadPattern::B1 &&
        load->GetCaseSlot() == WLateralCase::WindSide1 && load->GetName().find("Roof") != std::string::npos)
      force += load->GetTotal();
  EXPECT_NEAR(force, 3731, 10);
}

// Hips have their own zones only beside a ridge that is longer than an end zone, here 6 ft. Then GCpf for wind along
// the ridge is -0.43 on the leeward plane of 30 degrees, as for wind across the ridge. Otherwise it is -0.37, as for
// load case B of ASCE 7-16 figure 28.3-1.
TEST(HipRoofs, HaveZonesOfTheirOwnBesideALongRidge) {
  const RegionScope region(REGION::USA);
  struct Case {
    WRoofStyle roof;
    float length;  // of the house, ft; hips take 26 ft of it
    float coefficient;
  };
  for (const auto& [roof, length, coefficient] :
       {Case{Hip, 33, -0.43f}, {Hip, 31, -0.37f}, {Hip, 26, -0.37f}, {Gable, 33, -0.37f}}) {
    SCOPED_TRACE(testing::Message() << (roof == Hip ? "hip, " : "gable, ") << length);
    WStructure structure = Build({1, 91, 11, 312, 12 * length, roof, 30});
    structure.blocks[0]->SetRidge(WRidge::AlongY);
    structure.site.wind.speed = 115 * 63360 / 3600.0f;
    const LoadGenerationResult result = GenerateWithHipZones(structure);
    int found = 0;
    for (const WindPressureSteps& steps : result.windSteps) {
      const auto& load = dynamic_cast<const WWindLoad&>(*result.structure->loads[steps.load]);
      if (load.GetLoadType() != WLoadType::WindShear || load.GetFace() != WFaceIndex::East ||
          load.GetWindSide() != WWindSide::Side0 || load.GetPattern() != WLoadPattern::B1 ||
          !Has(load.target, WindTarget::Roof) || Has(load.target, WindTarget::EndZone))
        continue;
      EXPECT_NEAR(steps.external[0], coefficient, 0.001);
      ++found;
    }
    EXPECT_GT(found, 0);
  }
}

// A house of 30 x 25 ft is extended from 25 to 40 ft, so that its other sides become the long ones. The wind must be
// the same as if the house had been drawn with the new dimensions.
TEST(FlatRoofs, HaveWindForTheirPresentDimensions) {
  const RegionScope region(REGION::Canada);
  const auto generate = [](WStructure structure) {
    structure.site.wind.pressure = 0.5f;
    GenerationInput input;
    input.settings.design.windMethod = WWindMethod::LowRise;
    input.preferences.SetAll(true);
    WProgress progress;
    return *GenerateLoads(structure, input, progress).structure;
  };
  const auto getForce = [](const WStructure& structure) {
    double sum = 0;
    for (const WLoad* load : structure.loads)
      if (load->GetLoadType() == WLoadType::WindShear && load->GetPattern() == WLoadPattern::A1)
        sum += load->GetTotal();
    return sum;
  };
  WStructure house = Build({1, 96, 10, 360, 300, Flat});
  const auto isNorth = [](const WShearWall& wall) { return wall.faceIndex == WFaceIndex::North; };
  ASSERT_FALSE(MoveAcross(house, house.walls.IndexOf(house.walls.FindMatch(isNorth)), 480 * 25.4f, {}));
  UpdateShearLines(house, {});
  FitBlocksToWalls(house);
  const WStructure moved = generate(house), drawn = generate(Build({1, 96, 10, 360, 480, Flat}));
  EXPECT_GT(getForce(drawn), 0);
  EXPECT_NEAR(getForce(moved), getForce(drawn), 0.001 * getForce(drawn));
}
}  // namespace
