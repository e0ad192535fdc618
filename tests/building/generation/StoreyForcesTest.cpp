// Seismic weights and forces of whole buildings, compared with a simple calculation outside the program. US: 10 psf on
// floors, walls and the plan of roofs. Canada: 0.5 kPa, and a quarter of 1.64 kPa of snow.
#include <gtest/gtest.h>

#include "building/generation/GenerateLoads.h"
#include "common/units/RegionScope.h"
#include "tests/building/PlainHouse.h"

namespace {
struct StoreyCase {
  REGION region;
  PlainHouse house;
  SiteClass siteClass;
  WSeismicData::ByPeriod acceleration;
  float weight, shear;  // seismic weight and base shear; lb in the US, N in Canada
  std::vector<float> forces;
};
constexpr auto Hip = WRoofStyle::Hip, Gable = WRoofStyle::Gable, Flat = WRoofStyle::Flat;

const StoreyCase Cases[] = {
    {REGION::USA,
     {4, 92, 13, 840, 300, Hip, 46, 12},
     SiteClass::D,
     {0.32f, 0, 0.63f},
     122923,
     5957,
     {690, 1304, 1917, 2046}},
    {REGION::USA,
     {3, 113, 10, 612, 444, Gable, 50, 12},
     SiteClass::E,
     {0.29f, 0, 0.67f},
     108001,
     5566,
     {955, 1838, 2774}},
    {REGION::USA,
     {4, 120, 8, 432, 576, Gable, 35, 12},
     SiteClass::C,
     {2.31f, 0, 0.71f},
     134177,
     26703,
     {2856, 5543, 8231, 10074}},
    {REGION::Canada,
     {2, 106, 11, 600, 504, Flat, 17, 12},
     SiteClass::A,
     {0.2027f, 0.11435f, 0.08075f, 0.0304f, 0.0101f},
     404229,
     10711,
     {3112, 7599}},
    {REGION::Canada,
     {4, 105, 10, 780, 456, Hip, 48, 12},
     SiteClass::B,
     {0.26793f, 0.12206f, 0.07427f, 0.0402f, 0.0134f},
     863829,
     26211,
     {2441, 4687, 6933, 12151}},
};

class StoreyForces : public ::testing::TestWithParam<StoreyCase> {};

TEST_P(StoreyForces, AgreeWithASeparateCalculation) {
  const StoreyCase& wanted = GetParam();
  const RegionScope region(wanted.region);
  WStructure structure = Build(wanted.house);
  WSeismicData& seismic = structure.site.seismic;
  seismic.siteClass = wanted.siteClass;
  seismic.acceleration = wanted.acceleration;
  if (wanted.region == REGION::USA) seismic.R = {6.5f, 6.5f};

  GenerationInput input;
  input.preferences = WLoadGenerationPreferences(input.settings.buildingDefaults.gravity, false);
  input.preferences.SelectKind(WLoadType::Seismic, true);
  input.preferences.levels = {1, 7};
  WProgress progress;
  const LoadGenerationResult result = GenerateLoads(structure, input, progress);
  ASSERT_EQ(result.seismic.storeys.size(), wanted.forces.size());
  for (int direction : {0, 1}) {
    const SeismicBaseShear& base = result.seismic.baseShear[direction];
    EXPECT_NEAR(base.weight, wanted.weight, wanted.weight * 0.002);
    EXPECT_NEAR(base.shear, wanted.shear, wanted.shear * 0.002);
    for (size_t storey = 0; storey < wanted.forces.size(); ++storey)
      EXPECT_NEAR(result.seismic.storeys[storey].directions[direction].force, wanted.forces[storey],
                  wanted.forces[storey] * 0.002);
  }
}
INSTANTIATE_TEST_SUITE_P(ByHand, StoreyForces, ::testing::ValuesIn(Cases));
}  // namespace
