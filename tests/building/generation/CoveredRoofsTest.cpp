#include <gtest/gtest.h>

#include <cmath>

#include "building/blocks/BlockEdits.h"
#include "building/blocks/BlockPieces.h"
#include "building/blocks/CoveredRoofs.h"
#include "building/generation/GenerateLoads.h"
#include "building/generation/gravity/GravityLoads.h"
#include "building/generation/wind/WindSurfaces.h"
#include "building/lateral/GeneratedLoads.h"
#include "common/units/Numerics.h"
#include "common/units/RegionScope.h"
#include "tests/building/PlainHouse.h"

namespace {

TEST(FaceOutlines, ExcludeTheAreaBehindOtherFaces) {
  const RegionScope region(REGION::USA);
  const FaceOutline wall{{0, 0}, {0, 10}, {20, 10}, {20, 0}}, gable{{5, 0}, {10, 5}, {15, 0}};
  const auto getArea = [](const std::vector<FaceSlice>& slices) {
    float area = 0;
    for (const FaceSlice& slice : slices)
      area += (slice.high[0] + slice.high[1] - slice.low[0] - slice.low[1]) / 2 * (slice.end - slice.start);
    return area;
  };
  EXPECT_EQ(CutAway(wall).size(), 1);
  EXPECT_NEAR(getArea(CutAway(wall)), 200, 0.01);
  EXPECT_EQ(CutAway(wall, {gable}).size(), 4);
  EXPECT_NEAR(getArea(CutAway(wall, {gable})), 175, 0.01);
  // Where two covering faces overlap, their common area is subtracted once. The part of a
  // covering face beyond the wall isn't subtracted.
  EXPECT_NEAR(getArea(CutAway(wall, {gable, gable, {{10, 0}, {10, 20}, {30, 20}, {30, 0}}})), 87.5, 0.01);
  EXPECT_NEAR(getArea(CutAway(gable, {wall})), 0, 0.01);
}

// A house of 40 x 24 ft with a wing of 16 x 12 ft on its south side. All roofs have 45 degrees, so the wing's ridge, 8
// ft above the eaves, ends at the slope of the house.
class CoveredRoofs : public testing::Test {
 protected:
  static constexpr float ft = 12;
  CoveredRoofs() {
    const StoreyDefaults storey{96, 10, 13.75f};
    ResetStoreys(house_, storey);
    house_.blocks.AddNewBlock({0, 144}, {480, 432}, house_.storeys, 1, {WRoofStyle::Gable, 45});
    house_.blocks.AddNewBlock({144, 0}, {336, 144}, house_.storeys, 1, {WRoofStyle::Gable, 45});
    SetLevelCount(house_, 0, 1, storey);
  }
  // Replaces the wing by a block of 20 ft at the end of the house, under the same ridge.
  void MakeLonger() {
    house_.blocks.DeleteAt(1);
    WBlock& block = *house_.blocks.AddNewBlock({480, 144}, {720, 432}, house_.storeys, 1, {WRoofStyle::Gable, 45});
    block.SetRidge(WRidge::AlongX);
    block.PlaceRidgeBySlopes(Side::North);
    block.BuildRoofPanels();
  }
  // Returns the area that the wind meets on one side of a block's roof, in sq ft.
  // `uncovered`: without the parts below other roofs.
  double GetArea(int block, Side side, bool uncovered) const {
    double area = 0;
    for (const WindStrip& strip : FindRoofStrips(house_, [=](const WRoofPanel&) { return uncovered; }))
      if (strip.block == block && strip.side == side)
        area += (strip.height[0] + strip.height[1]) / 2 * (strip.end - strip.start) / (ft * ft);
    return area;
  }

  // Returns the building with its wind loads by ASCE 7 chapter 27.
  WStructure GenerateWind() {
    SetUpLevel(house_, 1, {});
    UpdateShearLines(house_, {});
    house_.site.wind.speed = 115 * 63360 / 3600.0f;
    GenerationInput input;
    input.settings.design.windMethod = WWindMethod::AsceGeneral;
    input.preferences.SetAll(true);
    input.preferences.excludesCoveredRoofs = false;
    WProgress progress;
    return *GenerateLoads(house_, input, progress).structure;
  }
  // Returns the share of a roof slope that has windward loads.
  double GetLoadedShare(const WStructure& made, int block, Side side) const {
    double area = 0;
    for (const WLoad* load : made.loads) {
      const auto* wind = dynamic_cast<const WWindLoad*>(load);
      if (wind && wind->GetLoadType() == WLoadType::WindShear && wind->GetBlockIndex() == block &&
          wind->GetFace() == side && wind->GetWindSide() == WWindSide::Side1 && Has(wind->target, WindTarget::Roof) &&
          wind->GetCaseSlot() == WLateralCase::None)
        area += wind->GetArea();
    }
    const float slope = made.blocks[block]->panels[side].slope;
    return area * std::sin(DegreesToRadians(slope)) / (ft * ft) / GetArea(block, side, false);
  }

  RegionScope region_{REGION::USA};
  WStructure house_;
};

TEST_F(CoveredRoofs, AreTheAreasBehindTheGableOfAWing) {
  house_.blocks.JoinRoofTo(*house_.blocks[1], *house_.blocks[0], true, true);
  EXPECT_NEAR(GetArea(0, Side::South, false), 40 * 12, 1);
  EXPECT_NEAR(GetArea(0, Side::South, true), 40 * 12 - 16 * 8 / 2, 1);
  EXPECT_NEAR(GetArea(0, Side::North, true), 40 * 12, 1);     // the wing covers no part of the northern slope
  EXPECT_NEAR(GetArea(1, Side::South, true), 16 * 8 / 2, 1);  // area of the wing's gable
  EXPECT_NEAR(GetArea(1, Side::East, true), GetArea(1, Side::East, false), 1);
}

// The roof of the wing ends at the wall of the house, so it covers no part of the house's roof. The gable of the wing
// next to the house has wind on its whole area.
TEST_F(CoveredRoofs, ExistOnlyWhereTheOtherRoofContinuesOverThem) {
  house_.blocks[1]->SetRidge(WRidge::AlongY);
  house_.blocks[1]->PlaceRidgeBySlopes(Side::East);
  house_.blocks[1]->BuildRoofPanels();
  ASSERT_EQ(house_.blocks[1]->panels[0].type, WRoofPanelType::Gable);
  for (int block : {0, 1})
    for (const Side side : Sides)
      EXPECT_NEAR(GetArea(block, side, true), GetArea(block, side, false), 1) << static_cast<int>(side);
}

// Blocks end to end under one ridge: the gables between them have no wind, whether covered parts are left out or not.
TEST_F(CoveredRoofs, IncludeGablesBetweenBlocks) {
  MakeLonger();
  for (const bool uncovered : {false, true}) {
    EXPECT_EQ(GetArea(0, Side::East, uncovered), 0);
    EXPECT_EQ(GetArea(1, Side::West, uncovered), 0);
  }
  EXPECT_NEAR(GetArea(0, Side::West, true), 24 * 12 / 2, 1);
  EXPECT_NEAR(GetArea(0, Side::South, true) + GetArea(1, Side::South, true), 60 * 12, 1);
}

// Two sheds of 40 x 24 ft have equal roofs, the first one with its high side in the north. If the second shed stands
// north of the first, wind acts on the high wall of the first. If the second shed stands east of the first and also has
// its high side in the north, one roof continues the other, and no wind acts between them. With its high side in the
// south, the second shed covers only half of the first one's end, and wind acts on the other half.
TEST_F(CoveredRoofs, ExcludeExposedWallsBetweenRoofsOfEqualHeight) {
  const auto build = [&](int block, Side highSide) {
    WBlock& shed = *house_.blocks[block];
    shed.SetRidge(WRidge::AlongX);
    shed.SetRidgeCoordinate(shed.GetSideCoordinate(highSide));
    shed.rise = 8 * ft;
    shed.RecomputePlaneSlopes();
    shed.BuildRoofPanels();
  };
  house_.blocks.DeleteAt(1);
  house_.blocks.AddNewBlock({0, 432}, {480, 720}, house_.storeys, 1, {WRoofStyle::Gable, 45});
  for (const int block : {0, 1}) build(block, Side::North);
  EXPECT_EQ(FindNextUnderRoof(house_.blocks, *house_.blocks[0], Side::North), nullptr);
  EXPECT_NEAR(GetArea(0, Side::North, false), 40 * 8, 1);

  house_.blocks.DeleteAt(1);
  house_.blocks.AddNewBlock({480, 144}, {960, 432}, house_.storeys, 1, {WRoofStyle::Gable, 45});
  build(1, Side::North);
  EXPECT_EQ(FindNextUnderRoof(house_.blocks, *house_.blocks[0], Side::East), house_.blocks[1]);
  EXPECT_EQ(GetArea(0, Side::East, false), 0);
  build(1, Side::South);
  EXPECT_EQ(FindNextUnderRoof(house_.blocks, *house_.blocks[0], Side::East), nullptr);
  EXPECT_NEAR(GetArea(0, Side::East, false), 24 * 8 / 4, 1);
}

// The user draws a block next to the house, with its ridge perpendicular to the ridge of the house, and then turns it.
// Both roofs together now have one long slope.
TEST_F(CoveredRoofs, AreUpdatedWhenTheRidgeOfTheNextBlockIsTurned) {
  house_.blocks.DeleteAt(1);
  WBlock& block = *house_.blocks.AddNewBlock({480, 144}, {576, 432}, house_.storeys, 1, {WRoofStyle::Gable, 45});
  ASSERT_EQ(block.ridge, WRidge::AlongY);
  WBlock& house = *house_.blocks[0];
  ASSERT_TRUE(house_.blocks.JoinRoofTo(house, block, false, false));
  block.SetRidge(WRidge::AlongX);
  for (const Side side : {Side::East, Side::West})
    house_.blocks.ChangePanelType(block, side, WRoofPanelType::Gable, false);
  for (WBlock* each : house_.blocks) {
    for (const int side : {0, 2}) each->panels[static_cast<size_t>(side)].slope = 45;
    each->PlaceRidgeBySlopes(Side::North);
  }
  FitAllRoofs(house_.blocks, false);
  EXPECT_NEAR(GetArea(0, Side::North, false) + GetArea(1, Side::North, false), 48 * 12, 1);
}

// A block at the end of the house is offset by half of its width, and its roof continues over the
// house. Wind acts on the half of the block's gable that lies beyond the house, and on the triangle of
// this gable above the slope of the house.
TEST_F(CoveredRoofs, LeaveTheGableOfABlockThatReachesPastTheHouse) {
  house_.blocks.DeleteAt(1);
  WBlock& block = *house_.blocks.AddNewBlock({480, 288}, {720, 576}, house_.storeys, 1, {WRoofStyle::Gable, 45});
  ASSERT_TRUE(house_.blocks.JoinRoofTo(block, *house_.blocks[0], true, true));
  ASSERT_EQ(block.panels[3].type, WRoofPanelType::Joined);
  EXPECT_NEAR(GetArea(1, Side::West, false), 24 * 12 / 4 + 12 * 6 / 2, 1);
  EXPECT_NEAR(GetArea(1, Side::West, true), 24 * 12 / 4 + 12 * 6 / 2, 1);

  WLoadGenerationPreferences preferences;
  preferences.gravityIntensities.fill(1 / (ft * ft));
  MakeSurfaceLoads(house_, {preferences});
  // The weight includes three whole gables, and 3/4 of the gable that is partly covered.
  EXPECT_NEAR(GetWeightFrom(house_, 1, WLoadSource::GableEnd), 3.75 * 24 * 12 / 2, 2);
}

// Half of a wing of 16 x 24 ft lies inside a house of two storeys. Only the other half of the wing has a roof, so
// only that half has the weight of a roof.
TEST_F(CoveredRoofs, HaveNoWeightInsideATallerBlock) {
  house_.blocks.DeleteAt(1);
  ASSERT_TRUE(house_.blocks.AddNewBlock({144, 0}, {336, 288}, house_.storeys, 1, {WRoofStyle::Gable, 45}));
  SetLevelCount(house_, 0, 2, {96, 10, 13.75f});
  for (const bool simple : {true, false}) {
    WLoadGenerationPreferences preferences;
    preferences.gravityIntensities.fill(1 / (ft * ft));
    preferences.simpleRoofLoads = simple;
    MakeSurfaceLoads(house_, {preferences});
    EXPECT_NEAR(GetWeightFrom(house_, 1, WLoadSource::RoofDead), 16 * 12 * (simple ? 1 : std::sqrt(2)), 0.1);
  }
}

// A porch of 10 ft at the end of the house has the same ridge as the house at first. When its ridge is turned, its roof
// is only 5 ft high, so the upper 7 ft of the house's gable have wind.
TEST_F(CoveredRoofs, LeaveTheGableAboveALowerRidge) {
  house_.blocks.DeleteAt(1);
  WBlock& porch = *house_.blocks.AddNewBlock({480, 144}, {600, 432}, house_.storeys, 1, {WRoofStyle::Gable, 45});
  porch.SetRidge(WRidge::AlongX);
  porch.PlaceRidgeBySlopes(Side::North);
  porch.BuildRoofPanels();
  ASSERT_TRUE(house_.blocks.JoinRoofTo(*house_.blocks[0], porch, true, true));
  EXPECT_NEAR(GetArea(0, Side::East, false), 0, 1);
  porch.SetRidge(WRidge::AlongY);
  porch.PlaceRidgeBySlopes(Side::East);
  FitAllRoofs(house_.blocks);
  EXPECT_NEAR(GetArea(0, Side::East, false), 7 * 14 / 2, 1);
}

// A house of 40 x 40 ft has a hip roof, and the roof of a block on its east side continues over the house. This roof
// covers a part of the eastern slope of the house, which has no wind there. It also hangs over a corner of the
// southern slope, but that slope still has its whole wind. The first block is 10 ft wide and has a low and a steep
// slope; the second one is at a corner of the house.
TEST_F(CoveredRoofs, LeaveTheSlopeBelowARoofThatHangsOverIt) {
  struct Block {
    float width, depth;  // size of the block along x and y, in
    WRoofStyle roof;
    float slopes[2];
  };
  for (const auto& [width, depth, roof, slopes] :
       {Block{120, 480, WRoofStyle::Hip, {15, 50}}, Block{240, 240, WRoofStyle::Gable, {30, 30}}}) {
    SCOPED_TRACE(width);
    while (house_.blocks.GetSize() > 0) house_.blocks.DeleteAt(0);
    house_.blocks.AddNewBlock({0, 0}, {480, 480}, house_.storeys, 1, {WRoofStyle::Hip, 20});
    WBlock& block = *house_.blocks.AddNewBlock({480, 0}, {480 + width, depth}, house_.storeys, 1, {roof, slopes[0]});
    block.SetRidge(WRidge::AlongX);
    block.panels[2].slope = slopes[1];
    block.PlaceRidgeBySlopes(Side::North);
    ASSERT_TRUE(house_.blocks.JoinRoofTo(block, *house_.blocks[0], true, true));
    ASSERT_LT(block.panels[3].GetVertex(1).x, 480 - block.panels[3].GetVertex(1).y);
    EXPECT_NEAR(GetArea(0, Side::South, true), GetArea(0, Side::South, false), 0.1);
    // The roof of the block covers a part of the house's eastern hip.
    EXPECT_LT(GetArea(0, Side::East, true), GetArea(0, Side::East, false) - 10);
  }
}

// A second block, 20 ft wide, overlaps the house. The northern gables of both are in one plane, and the smaller gable
// lies within the larger one, so its area doesn't count again.
TEST_F(CoveredRoofs, CountGablesInOnePlaneOnce) {
  house_.blocks.DeleteAt(1);
  ASSERT_TRUE(house_.blocks.AddNewBlock({240, 0}, {480, 432}, house_.storeys, 1, {WRoofStyle::Gable, 45}));
  for (WBlock* block : house_.blocks) {
    block->SetRidge(WRidge::AlongY);
    block->PlaceRidgeBySlopes(Side::East);
    block->BuildRoofPanels();
  }
  EXPECT_NEAR(GetArea(0, Side::North, true) + GetArea(1, Side::North, true), 40 * 20 / 2, 1);
}

// The pressure is higher at the corners of a building, but not where its blocks meet.
TEST_F(CoveredRoofs, HaveNoEndZoneBetweenBlocks) {
  MakeLonger();
  SetUpLevel(house_, 1, {});
  UpdateShearLines(house_, {});
  house_.site.wind.speed = 115 * 63360 / 3600.0f;
  GenerationInput input;
  input.settings.design.windMethod = WWindMethod::AsceLowRise;
  WProgress progress;
  int ends = 0;
  const LoadGenerationResult made = GenerateLoads(house_, input, progress);
  for (const WLoad* load : made.structure->loads) {
    const auto* wind = dynamic_cast<const WWindLoad*>(load);
    if (!wind || wind->GetFace() != WFaceIndex::South || !Has(wind->target, WindTarget::EndZone)) continue;
    ++ends;
    EXPECT_TRUE(Has(wind->target, wind->GetBlockIndex() == 0 ? WindTarget::EndZoneAtStart : WindTarget::EndZoneAtEnd));
  }
  EXPECT_GT(ends, 4);
}

// ASCE 7 chapter 27: a wing covers 64 of 480 sq ft of the southern slope. Pressure on a steep slope counts on its whole
// area. Suction on a low slope relieves the building, so it counts only outside the wing.
TEST_F(CoveredRoofs, HaveWindThatDoesNotRelieveTheBuilding) {
  for (const auto& [slope, share] : {std::pair(45.0f, 1.0f), {15.0f, 416 / 480.0f}}) {
    SCOPED_TRACE(slope);
    while (house_.blocks.GetSize() > 0) house_.blocks.DeleteAt(0);
    house_.blocks.AddNewBlock({0, 144}, {480, 432}, house_.storeys, 1, {WRoofStyle::Gable, slope});
    house_.blocks.AddNewBlock({144, 0}, {336, 144}, house_.storeys, 1, {WRoofStyle::Gable, slope});
    ASSERT_TRUE(house_.blocks.JoinRoofTo(*house_.blocks[1], *house_.blocks[0], true, true));
    EXPECT_NEAR(GetLoadedShare(GenerateWind(), 0, Side::South), share, 0.002);
  }
}

// A house of 80 x 30 ft has a hip of 20 degrees in the west, and the roof of a porch covers a part of it. The house is
// 7 times as long as high, so the hip has pressure (Cp = 0.2), and counts as a whole. This is also so if the house is
// drawn as two blocks, though the block with the hip is only 20 ft long and would have suction.
TEST_F(CoveredRoofs, HaveTheWindOfTheWholeRoofOnAHip) {
  for (const float cut : {0.0f, 20.0f}) {
    SCOPED_TRACE(cut);
    while (house_.blocks.GetSize() > 0) house_.blocks.DeleteAt(0);
    const auto add = [&](float from, float to) {
      WBlock& block =
          *house_.blocks.AddNewBlock({from * ft, 0}, {to * ft, 30 * ft}, house_.storeys, 1, {WRoofStyle::Hip, 20});
      block.SetRidge(WRidge::AlongX);
      house_.blocks.ChangePanelType(block, Side::East, WRoofPanelType::Gable, false);
      if (from > 0) house_.blocks.ChangePanelType(block, Side::West, WRoofPanelType::Gable, false);
      block.BuildRoofPanels();
    };
    add(0, cut > 0 ? cut : 80);
    if (cut > 0) add(cut, 80);
    WBlock& porch =
        *house_.blocks.AddNewBlock({-10 * ft, 8 * ft}, {0, 22 * ft}, house_.storeys, 1, {WRoofStyle::Gable, 20});
    porch.SetRidge(WRidge::AlongX);
    porch.PlaceRidgeBySlopes(Side::North);
    ASSERT_TRUE(house_.blocks.JoinRoofTo(porch, *house_.blocks[0], true, true));
    const WStructure made = GenerateWind();
    EXPECT_NEAR(GetLoadedShare(made, 0, Side::West), 1, 0.002);
    EXPECT_EQ(AreOfOlderRules(made, WLoadType::WindShear, 20), cut > 0);  // older loads of two blocks were too small
  }
}

}  // namespace
