// Loads that only the program for loads generates: wind uplift on roofs, and seismic forces increased by P-delta.
#include <gtest/gtest.h>

#include <set>

#include "building/design/DesignBuilding.h"
#include "building/generation/GenerateLoads.h"
#include "building/generation/wind/WindLoads.h"
#include "common/units/RegionScope.h"
#include "tests/building/PlainHouse.h"

namespace {

LoadGenerationResult Generate(const WStructure& structure, const GenerationInput& input) {
  WProgress progress;
  return GenerateLoads(structure, input, progress);
}

double GetUplift(const WStructure& structure, Side face, WWindSide side) {
  double sum = 0;
  for (const WLoad* load : structure.loads)
    if (load->GetLoadType() == WLoadType::WindUplift && load->GetFace() == face && load->GetWindSide() == side)
      sum += load->GetTotal();
  return sum;
}

class RoofUplift : public testing::Test {
 protected:
  RoofUplift() {
    input_.settings.design.windMethod = WWindMethod::AsceGeneral;
    input_.preferences.SetAll(true);
    input_.preferences.levels = {1, 7};
    input_.features.upliftByBlock = true;
  }
  static WStructure Make(const PlainHouse& plain) {
    WStructure house = Build(plain);
    house.site.wind.speed = 115 * 63360 / 3600.0f;
    house.site.wind.exposure = 2;
    house.site.wind.openings = 0;
    return house;
  }
  RegionScope region_{REGION::USA};
  GenerationInput input_;
};

// Roof coefficients Cp by ASCE 7-16 figure 27.3-1. For wind along the ridge: -0.9 up to a distance h from the
// windward edge, -0.5 up to 2h, and -0.3 beyond. For wind perpendicular to the ridge: -0.6 on a leeward roof of at
// least 20 degrees. Internal pressure adds 0.18.
TEST_F(RoofUplift, IsGreatestAtTheWindwardEdge) {
  const WStructure house = Make({});
  const WBlock& block = *house.blocks[0];
  const Side side = block.GetFirstPlane();
  const LoadGenerationResult made = Generate(house, input_);
  const WindConditions wind = GetWindConditions(house, input_.settings.design);
  const float h = block.GetRoofHeight(WRoofHeight::Mean) / 12, run = std::abs(block.GetRun(side)) / 12;
  const float eave = block.GetSideLength(side) / 12, width = block.GetSideLength(Next(side)) / 12;
  ASSERT_LT(h / eave, 0.5f);
  ASSERT_GT(eave, 2 * h);
  const float q = GetVelocityPressure(wind, h, false), G = GetRigidGustFactor(2, h, width);
  const float suction = 0.9f * h + 0.6f * (eave - h);
  const float expected = q * run * (G * suction + 0.18f * eave);
  for (const WWindSide from : {WWindSide::Side1, WWindSide::Side0}) {
    EXPECT_NEAR(GetUplift(*made.structure, side, from), expected, 0.002 * expected);
    EXPECT_EQ(GetUplift(*made.structure, Next(side), from), 0);  // there is no uplift at a gable
  }
}

// For each wind direction, the uplift on a flat roof is a load on one side of the building, but
// the walls on both sides hold the roof down.
TEST_F(RoofUplift, LiftsTheWallsOnBothSidesOfTheBuilding) {
  for (const WRoofStyle roof : {WRoofStyle::Flat, WRoofStyle::Hip}) {
    const LoadGenerationResult made = Generate(Make({.roof = roof}), input_);
    DesignInput design;
    design.extent = RunExtent::LoadsOnly;
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(*made.structure, design, progress);
    std::array<double, 2> sums{};
    for (size_t line = 0; line < results.lines.size(); ++line) {
      double onLine = 0;
      for (const WLoad* load : results.loads.lines[line].forces)
        if (load->GetLoadType() == WLoadType::WindUplift && load->GetStage() == WLoadStage::Given)
          onLine += load->GetTotal();
      double& sum = sums[made.structure->lines[line].GetOrientation() == WLineOrientation::ConstantY ? 1 : 0];
      if (sum > 0) EXPECT_NEAR(onLine, sum, 0.001 * sum);
      sum += onLine;
    }
    double all = 0;
    for (const Side face : Sides)
      for (const WWindSide side : {WWindSide::Side1, WWindSide::Side0}) all += GetUplift(*made.structure, face, side);
    EXPECT_NEAR(sums[0] + sums[1], all, 0.001 * all);
  }
}

// Adds an uplift load on the side of the gable, which must not change the horizontal forces. By the
// low-rise method, the horizontal wind on gables acts together with that on slopes only if wind presses
// on a slope, and uplift isn't such a wind.
TEST_F(RoofUplift, CausesNoHorizontalForceOnWalls) {
  input_.settings.design.windMethod = WWindMethod::AsceLowRise;
  WStructure house = *Generate(Make({}), input_).structure;
  for (WShearWall* wall : house.walls) wall->type = WallType::Segmented;
  const auto getForces = [&] {
    DesignInput design;
    design.extent = RunExtent::Forces;
    WProgress progress;
    std::vector<float> forces;
    for (const LineResults& line : DesignBuilding(house, design, progress).lines)
      for (const DesignRow row : {DesignRow::WindSide1, DesignRow::WindSide0})
        forces.push_back(line.levels[0].force(row, WDiaphragmMode::Rigid));
    return forces;
  };
  const std::vector<float> before = getForces();
  EXPECT_GT(before.at(0), 0);
  const WLoad* uplift = house.loads.FindMatch([](const WLoad& load) {
    return load.GetLoadType() == WLoadType::WindUplift && load.GetPattern() == WLoadPattern::A1;
  });
  ASSERT_TRUE(uplift);
  WLoad& ofHip = *house.loads.AddCopy(*uplift);  // moved to the west wall, as if a lower wing's roof pulled at it
  ofHip.SetFace(WFaceIndex::West);
  ofHip.GetLine().Set(WLineOrientation::ConstantX, 0, 0, 360);
  EXPECT_EQ(getForces(), before);
}

TEST_F(RoofUplift, IsGeneratedForFlatRoofsAndOnlyIfSelected) {
  const WStructure flat = Make({.roof = WRoofStyle::Flat});
  const LoadGenerationResult made = Generate(flat, input_);
  EXPECT_GT(GetUplift(*made.structure, Side::South, WWindSide::Side1), 0);
  EXPECT_GT(GetUplift(*made.structure, Side::West, WWindSide::Side1), 0);
  EXPECT_EQ(GetUplift(*made.structure, Side::North, WWindSide::Side1), 0);
  input_.settings.design.windMethod = WWindMethod::AsceLowRise;
  EXPECT_GT(GetUplift(*Generate(flat, input_).structure, Side::South, WWindSide::Side1), 0);
  input_.features.upliftByBlock = false;
  EXPECT_FALSE(Generate(flat, input_).structure->loads.HasLoadType(WLoadType::WindUplift));
}

// Returns all loads of the building, each as a row of numbers.
std::multiset<std::tuple<int, int, int, int, int, float>> ListLoads(const WStructure& structure) {
  std::multiset<std::tuple<int, int, int, int, int, float>> list;
  for (const WLoad* load : structure.loads)
    list.emplace(static_cast<int>(load->GetLoadType()), load->GetLevel(), static_cast<int>(load->GetFace()),
                 static_cast<int>(load->GetWindSide()), static_cast<int>(load->GetCaseSlot()), load->GetTotal());
  return list;
}

// Generates some of the loads again. This must change nothing: the new loads replace
// equal earlier ones, and all other loads stay.
TEST_F(RoofUplift, StaysWhenOtherLoadsAreGeneratedAgain) {
  const WStructure house = *Generate(Make({.levels = 2}), input_).structure;
  const auto all = ListLoads(house);
  for (const int direction : {0, 1, 2, 3, 4})
    for (const int axis : {0, 1, 2})
      for (const std::array<int, 2> levels : {std::array{1, 2}, {1, 1}, {2, 2}})
        for (const int without : {-1, 0, 1, 2}) {
          GenerationInput some = input_;
          some.preferences.directionSelector = direction;
          some.preferences.axisSelector = axis;
          some.preferences.levels = levels;
          if (without >= 0) some.preferences.surfaces[without] = false;
          EXPECT_EQ(ListLoads(*Generate(house, some).structure), all)
              << "wind " << direction << ", faces " << axis << ", from level " << levels[0] << ", without " << without;
        }
  for (const WLoadType without : {WLoadType::WindShear, WLoadType::WindUplift, WLoadType::WindCladding}) {
    GenerationInput some = input_;
    some.preferences.SelectKind(without, false);
    EXPECT_EQ(ListLoads(*Generate(house, some).structure), all) << static_cast<int>(without);
  }
}

// ASCE 7-16 figure 27.3-1, for buildings that are at least as high as long: next to the windward edge, Cp is -1.3. On
// roofs with a low slope, the suction is reduced if the area is large.
TEST(RoofSuction, IsReducedOverLargeAreasOfHighBuildings) {
  const RegionScope region(REGION::USA);
  WindConditions wind;
  wind.method = WWindMethod::AsceGeneral;
  wind.speed = 115;
  wind.data.exposure = 2;
  wind.data.openings = 0;
  const auto getCoefficient = [&](float slope, float area) {
    const WindSurfaceShape roof{.target = WindTarget::Roof | WindTarget::ParallelWindward,
                                .type = WLoadType::WindUplift,
                                .roofSlope = slope,
                                .eaveHeight = 40,
                                .meanRoofHeight = 40,
                                .depth = 30,
                                .width = 30,
                                .area = area,
                                .upliftFrom = 0,
                                .upliftTo = 20};
    return ComputeWindPressure(wind, roof).external[0];
  };
  EXPECT_FLOAT_EQ(getCoefficient(5, 100), -1.3f);
  EXPECT_FLOAT_EQ(getCoefficient(5, 250), -1.3f * 0.9f);
  EXPECT_FLOAT_EQ(getCoefficient(5, 2000), -1.3f * 0.8f);
  EXPECT_FLOAT_EQ(getCoefficient(12.5f, 1000), -1.3f * 0.9f);
  EXPECT_FLOAT_EQ(getCoefficient(20, 1000), -1.3f);
}

// The factor for P-delta effects by NBC commentary J is 1 + sum of weights x sway / (Ro x sum of forces x height).
// The weight includes half of the live loads.
TEST(PDelta, IncreasesTheForceOfAFlexibleStorey) {
  const RegionScope region(REGION::Canada);
  WStructure house = Build({.levels = 2});
  for (WShearWall* wall : house.walls) wall->sides[0].sheathing.material = SheathingMaterial::SoftwoodPlywood;
  house.site.seismic.acceleration = {0.8f, 0.7f, 0.4f, 0.2f, 0.1f};
  constexpr float sway[] = {40, 25};
  for (const size_t level : {0u, 1u}) house.storeys[level].directionValue = {sway[level], 0};
  GenerationInput input;
  input.preferences = WLoadGenerationPreferences(input.settings.buildingDefaults.gravity, false);
  input.preferences.SelectKind(WLoadType::Seismic, true);
  input.preferences.levels = {1, 7};
  input.preferences.gravityKinds[static_cast<size_t>(GravityKind::Live)] = true;
  const float live = 0.5f * input.preferences.GetGravityIntensity(GravityKind::Live) * house.blocks[0]->GetWidthX() *
                     house.blocks[0]->GetDepthY();
  ASSERT_GT(live, 0);
  input.settings.design.pDelta = false;
  const SeismicForces plain = Generate(house, input).seismic;
  ASSERT_TRUE(plain.baseShear[0].computed);
  input.settings.design.pDelta = true;
  const SeismicForces raised = Generate(house, input).seismic;
  double weight = 0, force = 0;
  for (const size_t level : {1u, 0u}) {
    const StoreySeismicForces& storey = plain.storeys[level];
    const float height = storey.height - (level ? plain.storeys[0].height : 0);
    weight += storey.weight + (level == 0 ? live : 0);
    force += storey.directions[0].force;
    const double factor = 1 + weight * sway[level] / (plain.baseShear[0].overstrength * force * height);
    EXPECT_GT(factor, 1.01);
    EXPECT_NEAR(raised.storeys[level].directions[0].force, storey.directions[0].force * factor,
                1e-3 * storey.directions[0].force);
    EXPECT_EQ(raised.storeys[level].directions[1].force, storey.directions[1].force);
  }
}

}  // namespace
