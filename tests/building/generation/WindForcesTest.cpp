// Storey forces of whole buildings, from a plain calculation apart from the program's: pressures summed over the strips
// that each floor and the roof take, coefficients from the figures of the codes.
#include <gtest/gtest.h>

#include <cmath>

#include "building/generation/GenerateLoads.h"
#include "common/units/RegionScope.h"
#include "tests/building/PlainHouse.h"

namespace {
struct WindCase {
  REGION region;
  WWindMethod method;
  PlainHouse house;
  int exposure;
  float wind;  // mph, or kPa with the importance factor
  // On the highest and on the lowest level, lb or kN.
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
    // Suction on both hips is nearly the same then: the walls alone count.
    {REGION::USA, WWindMethod::AsceLowRise, {1, 91, 11, 312, 588, Hip, 27}, 1, 151, {3464, 3464}, {9521, 9521}, true},
    {REGION::USA,
     WWindMethod::AsceLowRise,
     {1, 100, 10, 360, 600, Hip, 40},
     1,
     130,
     {3150, 3150},
     {12472, 12472},
     true},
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
     {26.01f, 56.83f}},
    {REGION::Canada, WWindMethod::LowRise, {3, 99, 8, 576, 240, Hip, 41}, 0, 0.69f, {52.91f, 53.57f}, {20.14f, 25.3f}},
};

class WindForces : public ::testing::TestWithParam<WindCase> {};

TEST_P(WindForces, EqualThoseOfAPlainCalculation) {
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
    double sum = 0, gable = 0;  // of low-rise buildings: wind across the ridge, and along it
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

// 26 x 49 ft, slope 27 degrees, wind from the south-west: the western half of a hip has zones 2 and 2E, the eastern one
// 3 and 3E; the end zones are 6 ft wide along the eave that the wind meets.
TEST(HipRoofs, MayHaveWindZonesOfTheirOwn) {
  const RegionScope region(REGION::USA);
  WStructure structure = Build({1, 91, 11, 312, 588, Hip, 27});
  structure.site.wind.exposure = 1;
  structure.site.wind.speed = 151 * 63360 / 3600.0f;
  GenerationInput input;
  input.settings.design.windMethod = WWindMethod::AsceLowRise;
  input.preferences.SetAll(true);
  input.preferences.hipEndsModelled = true;
  WProgress progress;
  const LoadGenerationResult result = GenerateLoads(structure, input, progress);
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
}  // namespace
