#include <gtest/gtest.h>

#include <map>

#include "building/generation/wind/RoofPairs.h"
#include "building/generation/wind/WindLoads.h"
#include "common/units/RegionScope.h"
#include "tests/building/PlainHouse.h"

namespace {

LayoutDesignSettings GetSettings(WWindMethod method) {
  LayoutDesignSettings settings;
  settings.windMethod = method;
  return settings;
}

// Returns a house whose ridge runs from east to west. `north` and `south`:
// slopes on both sides of the ridge, in degrees.
WStructure BuildHouse(float north, float south) {
  WStructure house = Build({.slope = north});
  WBlock& block = *house.blocks[0];
  block.SetRidge(WRidge::AlongX);
  block.panels[0].slope = north;
  block.panels[2].slope = south;
  block.PlaceRidgeBySlopes(Side::North);
  block.BuildRoofPanels();
  house.site.wind.pressure = 0.5f;
  house.site.wind.exposure = house.site.wind.openings = 0;
  house.site.wind.speed = ToInternalLength(115, Imperial, Scale::Mile) / 3600;
  for (WBlock* each : house.blocks) each->UpdateBuildingFaces();
  return house;
}

// If the two slopes of a roof differ, the low-rise methods use the pair of angles with the largest force. Example from
// NBC figure 4.1.7.6-A, zones 2E and 3E: a windward slope of 20 degrees and a leeward one of 30 degrees. The sum of
// both coefficients is -2.0 + 1.0 with the true angles, -2.0 + 1.3 if both slopes count as 20 degrees, and 0.5 + 1.0 if
// both count as 30 degrees. So 30 degrees is used for both.
TEST(RoofPairs, WithTwoSlopesTakeTheAngleWithTheLargerForce) {
  struct Row {
    float windward, leeward, countsWindward, countsLeeward;
  };
  constexpr Row rows[] = {{20, 30, 30, 30}, {30, 20, 30, 20}, {30, 45, 30, 45},
                          {20, 12, 20, 20}, {60, 30, 60, 30}, {25, 25, 25, 25}};
  for (const auto& [region, method] :
       {std::pair(REGION::Canada, WWindMethod::LowRise), std::pair(REGION::USA, WWindMethod::AsceLowRise)}) {
    const RegionScope scope(region);
    for (const Row& row : rows) {
      SCOPED_TRACE(testing::Message() << static_cast<int>(region) << ": " << row.windward << ", " << row.leeward);
      const WStructure house = BuildHouse(row.windward, row.leeward);
      const auto& panels = house.blocks[0]->panels;
      const PairSlopes found = ComparePanelPair(GetWindConditions(house, GetSettings(method)), panels[0], panels[2]);
      EXPECT_NEAR(found.windward, row.countsWindward, 0.01);
      EXPECT_NEAR(found.leeward, row.countsLeeward, 0.01);
    }
  }
}

// Choosing the angles with the largest force changes nothing if both slopes are equal. If they differ, it makes no
// force smaller, whatever the direction of the wind.
TEST(RoofPairs, NeverReduceTheWindForce) {
  const RegionScope region(REGION::Canada);
  const LayoutDesignSettings settings = GetSettings(WWindMethod::LowRise);
  const auto getForces = [&](WStructure house, bool worst) {
    MakeMainWindLoads(house, WLoadGenerationHistory(WLoadGenerationPreferences()), settings, {.worstSlopes = worst});
    ComputeWindMagnitudes(house, settings);
    EXPECT_EQ(HasWorstSlopes(house), worst && house.blocks[0]->panels[0].slope != house.blocks[0]->panels[2].slope);
    std::map<std::tuple<int, WLateralCase, WLoadPattern>, double> forces;
    for (const WLoad* load : house.loads) {
      const bool fromSouth = (load->GetFace() == WFaceIndex::South) == (load->GetWindSide() == WWindSide::Side1);
      if (load->GetFace() == WFaceIndex::South || load->GetFace() == WFaceIndex::North)
        forces[{fromSouth, load->GetCaseSlot(), load->GetPattern()}] += load->GetTotal();
    }
    return forces;
  };
  EXPECT_EQ(getForces(BuildHouse(25, 25), true), getForces(BuildHouse(25, 25), false));
  for (const auto& [north, south] : {std::pair(20.f, 35.f), std::pair(10.f, 60.f), std::pair(45.f, 25.f)}) {
    const auto plain = getForces(BuildHouse(north, south), false), worst = getForces(BuildHouse(north, south), true);
    ASSERT_EQ(plain.size(), worst.size());
    double gained = 0;
    for (const auto& [place, force] : plain) {
      EXPECT_GE(worst.at(place), force - 1e-3 * std::abs(force)) << north << ", " << south;
      gained = std::max(gained, worst.at(place) - force);
    }
    EXPECT_GT(gained, 0) << north << ", " << south;
  }
}

// A wing with slopes of 20 degrees is behind a house with slopes of 40 degrees. Over the width of the wing, the
// windward slope of the house is paired with the far slope of the wing.
TEST(RoofPairs, IncludeTheFarSlopeOfABlockBehind) {
  const RegionScope region(REGION::USA);
  WStructure house = BuildHouse(40, 40);
  WBlock& wing = *house.blocks.AddNewBlock({120, 360}, {360, 600}, house.storeys, 1, {WRoofStyle::Gable, 20});
  wing.SetRidge(WRidge::AlongX);
  wing.PlaceRidgeBySlopes(Side::North);
  wing.BuildRoofPanels();
  const std::vector<WindStrip> strips = FindRoofStrips(house);
  std::map<std::pair<int, Side>, double> areas, paired;
  const auto add = [](auto& sums, const WindStrip& strip) {
    sums[{strip.block, strip.side}] += (strip.height[0] + strip.height[1]) / 2 * (strip.end - strip.start);
  };
  for (const WindStrip& strip : strips) add(areas, strip);
  std::map<std::pair<int, Side>, double> whole;
  for (const WindStrip& strip : PairWithOppositeRoofs(house, strips)) {
    add(whole, strip);
    if (strip.opposite && strip.opposite->block != house.blocks[strip.block]) add(paired, strip);
  }
  for (const auto& [place, area] : areas) EXPECT_NEAR(whole[place], area, 0.001 * area + 1);
  const double common = 240 * 120 * std::tan(20 * 3.14159265 / 180);  // vertical area of the wing's slope
  EXPECT_EQ(paired.size(), 2);
  EXPECT_NEAR((paired[{0, Side::South}]), common, 0.01 * common);
  EXPECT_NEAR((paired[{1, Side::North}]), common, 0.01 * common);
}

}  // namespace
