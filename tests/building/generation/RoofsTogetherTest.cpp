// Roofs of several blocks that form one house: small changes in the drawing cause small changes of wind and weight.
#include <gtest/gtest.h>

#include <cmath>
#include <map>

#include "building/generation/GenerateLoads.h"
#include "building/generation/gravity/GravityLoads.h"
#include "building/generation/wind/WWindLoad.h"
#include "building/lateral/GeneratedLoads.h"
#include "common/units/Numerics.h"
#include "common/units/RegionScope.h"
#include "tests/building/PlainHouse.h"

namespace {
constexpr Side Gabled = Side::None;

struct Method {
  REGION region;
  WWindMethod method;
};
constexpr Method Methods[] = {{REGION::USA, WWindMethod::AsceGeneral},
                              {REGION::USA, WWindMethod::AsceLowRise},
                              {REGION::Canada, WWindMethod::General},
                              {REGION::Canada, WWindMethod::LowRise}};

struct Block {
  std::array<float, 4> plan;  // positions of the sides: west, east, south, north, ft
  WRidge ridge = WRidge::AlongX;
  float slope = 30;
  int levels = 1;
  Side highSide = Gabled;  // of a shed roof; `Gabled`: a gable roof
  float overhang = 0;      // of the roof, ft
  float gap = 0;           // ft: the block is moved east by this distance after drawing
};

float Feet(float length) {
  return ToInternalLength(length, Imperial, Scale::Foot);
}

WStructure Build(const std::vector<Block>& blocks) {
  const StoreyDefaults storey{Feet(8), Feet(1), Feet(1)};
  WStructure house;
  ResetStoreys(house, storey);
  for (const auto& [plan, ridge, slope, levels, highSide, overhang, gap] : blocks) {
    WBlock& block = *house.blocks.AddNewBlock({Feet(plan[0]), Feet(plan[2])}, {Feet(plan[1]), Feet(plan[3])},
                                              house.storeys, 1, {WRoofStyle::Gable, slope, Feet(overhang)});
    block.SetRidge(ridge);
    if (highSide != Gabled) {
      block.SetRidgeCoordinate(block.GetSideCoordinate(highSide));
      block.rise = block.GetSideLength(Next(highSide)) * std::tan(DegreesToRadians(slope));
      block.RecomputePlaneSlopes();
    }
    block.MoveTo(block.GetOrigin().x + Feet(gap), block.GetOrigin().y);
    block.BuildRoofPanels();
  }
  for (int i = 0; i < house.blocks.GetSize(); ++i)
    SetLevelCount(house, i, blocks[static_cast<size_t>(i)].levels, storey);
  for (int level = 1; level <= house.GetLevelCount(); ++level) SetUpLevel(house, level, {});
  UpdateShearLines(house, {});
  house.site.wind.speed = 105 * 63360 / 3600.0f;
  house.site.wind.pressure = 0.5f;
  house.site.wind.exposure = 1;
  return house;
}

LoadGenerationResult Generate(WStructure structure, WWindMethod method) {
  GenerationInput input;
  input.preferences.SetAll(true);
  input.preferences.levels = {1, 7};
  input.settings.design.windMethod = structure.site.wind.method = method;
  WProgress progress;
  return GenerateLoads(structure, input, progress);
}

// Returns the greatest wind force on the building along y, and the greatest one along x.
std::array<double, 2> FindGreatestWinds(const WStructure& structure, WWindMethod method) {
  std::map<std::tuple<int, bool, WLateralCase>, double> forces;
  const LoadGenerationResult made = Generate(structure, method);
  for (const WLoad* load : made.structure->loads) {
    if (load->GetLoadType() != WLoadType::WindShear || load->GetPattern() == WLoadPattern::B1) continue;
    const int face = static_cast<int>(load->GetFace());
    const bool side = (load->GetWindSide() == WWindSide::Side1) != (face < 2);
    forces[{face % 2, side, load->GetCaseSlot()}] += load->GetTotal();
  }
  std::array<double, 2> greatest{};
  for (const auto& [wind, force] : forces) {
    double& known = greatest.at(static_cast<size_t>(std::get<0>(wind)));
    known = std::max(known, force);
  }
  return greatest;
}

double Weigh(WStructure house, WLoadSource source) {
  WLoadGenerationPreferences preferences;
  preferences.gravityKinds.fill(true);
  preferences.gravityIntensities.fill(40 / (Feet(1) * Feet(1)));  // 40 psf: high enough for snow to count as weight
  MakeSurfaceLoads(house, {preferences, 0.2f});
  return GetWeightFrom(house, 1, source);
}

// The coefficient Cp of a leeward wall depends on the ratio of length to width, L / B. The house is 46 x
// 24 ft and has two storeys; its wing has one storey and is 16 ft deep. For wind along the house, L / B is
// 46 / 40 on both storeys, so Cp is -0.47 (ASCE 7-16 figure 27.3-1). If the upper storey counted alone, L
// / B would be 46 / 24 there, and Cp -0.316.
TEST(RoofsTogether, CountAsOneBuildingAlsoAboveALowerWing) {
  const RegionScope region(REGION::USA);
  const WStructure house =
      Build({{.plan = {0, 46, 0, 24}, .levels = 2}, {.plan = {12, 34, 24, 40}, .ridge = WRidge::AlongY}});
  const LoadGenerationResult made = Generate(house, WWindMethod::AsceGeneral);
  int found = 0;
  for (const WindPressureSteps& steps : made.windSteps) {
    const auto& load = dynamic_cast<const WWindLoad&>(*made.structure->loads[steps.load]);
    if (load.GetLoadType() != WLoadType::WindShear || load.GetFace() != WFaceIndex::East || steps.minimum ||
        load.GetBlockIndex() != 0 || load.GetLevel() != 2 || !Has(load.target, WindTarget::Leeward))
      continue;
    EXPECT_NEAR(steps.external[0], -0.47, 1e-4) << load.GetName();
    ++found;
  }
  EXPECT_GE(found, 2);  // loads on the walls and on the gable
  for (const WLoadType kind : {WLoadType::WindShear, WLoadType::Seismic})
    EXPECT_EQ(AreOfOlderRules(*made.structure, kind, 17), kind == WLoadType::WindShear);
}

// Two roofs meet in one line. Of the gables between them, only the parts that the other roof doesn't cover have wind
// and weight. If there is a gap between the roofs, both whole gables have wind.
TEST(RoofsTogether, HaveGableLoadsOnlyOnUncoveredParts) {
  for (const Method& method : Methods) {
    const RegionScope region(method.region);
    const Block first{.plan = {0, 30, 0, 28}};
    const auto get = [&](const Block& second) { return FindGreatestWinds(Build({first, second}), method.method); };
    const auto alike = get({.plan = {30, 55, 0, 28}});
    // NBC 4.1.7.5: suction depends on the ratio of height to depth, and each roof has its own depth.
    const bool byDepth = method.method == WWindMethod::General;
    for (const Block& second : {Block{.plan = {30, 55, 0, 28}, .slope = 30.5f},
                                {.plan = {30, 55, 0, 28 + 1 / 12.0f}},
                                {.plan = {30 - 2 / 12.0f, 55, 0, 28}, .slope = 30.5f}}) {
      const auto winds = get(second);
      for (const size_t direction : {0, 1})
        EXPECT_NEAR(winds.at(direction) / alike.at(direction), 1, byDepth && direction == 1 ? 0.25 : 0.06)
            << static_cast<int>(method.method) << ", along "
            << "yx"[direction] << ", slope " << second.slope;
    }
    // A gap of 1 ft separates the roofs, so there are two more gables of 14 x 8.08 ft with wind.
    EXPECT_GT(get({.plan = {30, 55, 0, 28}, .gap = 1})[1], 1.3 * alike[1]);
  }
  const RegionScope region(REGION::USA);
  const double gable = 40 * 14 * 14 * std::tan(DegreesToRadians(30.0f));
  EXPECT_NEAR(
      Weigh(Build({{.plan = {0, 30, 0, 28}}, {.plan = {30, 55, 0, 28}, .slope = 30.5f}}), WLoadSource::GableEnd) /
          gable,
      2, 0.05);
}

// A house of 60 x 28 ft whose roof is drawn as two sheds with their high sides together. The wind is so strong that the
// minimum loads of ASCE 7 don't govern.
TEST(RoofsTogether, DrawnAsTwoShedsHaveTheWindOfOneGabledRoof) {
  for (const float slope : {12.0f, 18.0f, 21.0f, 23.0f, 25.0f, 35.0f}) {
    for (const Method& method : Methods) {
      SCOPED_TRACE(testing::Message() << slope << " degrees, method " << static_cast<int>(method.method));
      const RegionScope region(method.region);
      constexpr float speed = 140 * 63360 / 3600.0f;
      WStructure gable = Build({{.plan = {0, 60, 0, 28}, .slope = slope}});
      gable.site.wind.speed = speed;
      const auto whole = FindGreatestWinds(gable, method.method);
      WStructure sheds = Build({{.plan = {0, 60, 0, 14}, .slope = slope, .highSide = Side::North},
                                {.plan = {0, 60, 14, 28}, .slope = slope, .highSide = Side::South}});
      sheds.site.wind.speed = speed;
      const auto winds = FindGreatestWinds(sheds, method.method);
      for (const size_t direction : {0, 1}) {
        EXPECT_GT(winds.at(direction), 0.999 * whole.at(direction));
        EXPECT_LT(winds.at(direction), 1.1 * whole.at(direction));
      }
    }
    const RegionScope region(REGION::USA);
    const WStructure sheds = Build({{.plan = {0, 60, 0, 14}, .slope = slope, .highSide = Side::North},
                                    {.plan = {0, 60, 14, 28}, .slope = slope, .highSide = Side::South}});
    const WStructure whole = Build({{.plan = {0, 60, 0, 28}, .slope = slope}});
    for (const WLoadSource source : {WLoadSource::GableEnd, WLoadSource::RoofDead})
      EXPECT_NEAR(Weigh(sheds, source) / Weigh(whole, source), 1, 1e-3) << static_cast<int>(source);
  }
}

// The roof of a wing continues over the house. Its windward slope has suction up to 27.7 degrees, and pressure above.
// The part of this roof inside the house has no wind, so the force hardly changes with the slope.
TEST(RoofsTogether, HaveNoSuctionInsideOneAnother) {
  for (const Method& method : {Methods[1], Methods[3]}) {
    const RegionScope region(method.region);
    std::array<double, 2> before{};
    for (const float slope : {27.0f, 27.5f, 28.0f, 28.5f}) {
      WStructure house = Build(
          {{.plan = {0, 60, 0, 40}, .slope = 35}, {.plan = {20, 44, -20, 0}, .ridge = WRidge::AlongY, .slope = slope}});
      ASSERT_TRUE(house.blocks.JoinRoofTo(*house.blocks[1], *house.blocks[0], false, false));
      const auto winds = FindGreatestWinds(house, method.method);
      if (before[1] > 0) EXPECT_NEAR(winds[1] / before[1], 1, 0.03) << slope;
      before = winds;
    }
  }
}

// A house of 70 x 30 ft under one ridge, with overhangs of 2 ft at eaves and gables,
// weighs the same if it is drawn as two blocks.
TEST(RoofsTogether, HaveNoOverhangBetweenThem) {
  const RegionScope region(REGION::USA);
  const WStructure whole = Build({{.plan = {0, 70, 0, 30}, .overhang = 2}});
  const WStructure cut = Build({{.plan = {0, 40, 0, 30}, .overhang = 2}, {.plan = {40, 70, 0, 30}, .overhang = 2}});
  for (const WLoadSource source : {WLoadSource::RoofDead, WLoadSource::Snow})
    EXPECT_NEAR(Weigh(cut, source) / Weigh(whole, source), 1, 1e-4) << static_cast<int>(source);
}

// Blocks that cross have the same wind, whichever was drawn first.
TEST(RoofsTogether, HaveTheSameWindInAnyDrawingOrder) {
  const std::vector<Block> houses[] = {
      {{.plan = {0, 50, 10, 34}, .slope = 20}, {.plan = {14, 34, 0, 46}, .ridge = WRidge::AlongY, .slope = 38}},
      {{.plan = {0, 50, 10, 34}, .slope = 20}, {.plan = {14, 34, 10, 46}, .ridge = WRidge::AlongY, .slope = 38}},
      {{.plan = {0, 40, 0, 30}, .slope = 15}, {.plan = {25, 60, 12, 40}, .ridge = WRidge::AlongY, .slope = 40}},
      {{.plan = {0, 50, 10, 34}, .slope = 40},
       {.plan = {14, 38, 10, 46}, .ridge = WRidge::AlongY, .slope = 18, .levels = 2}}};
  for (const Method& method : Methods) {
    const RegionScope region(method.region);
    for (const std::vector<Block>& house : houses) {
      // Up to version 17 of the rules for generated loads, a wall that both blocks
      // share had the wind of the first block only.
      EXPECT_TRUE(AreOfOlderRules(Build(house), WLoadType::WindShear, 17));
      const auto winds = FindGreatestWinds(Build(house), method.method);
      const auto others = FindGreatestWinds(Build({house.rbegin(), house.rend()}), method.method);
      for (const size_t direction : {0, 1})
        EXPECT_NEAR(others.at(direction) / winds.at(direction), 1, 0.001)
            << static_cast<int>(method.method) << ", house " << &house - houses << ", along "
            << "yx"[direction];
    }
  }
}
}  // namespace
