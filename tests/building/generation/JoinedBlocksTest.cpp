// Wind on a house that is drawn as several blocks.
#include <gtest/gtest.h>

#include <cmath>
#include <map>
#include <tuple>

#include "building/generation/GenerateLoads.h"
#include "building/generation/gravity/GravityLoads.h"
#include "building/generation/wind/HipRoofs.h"
#include "building/generation/wind/WWindLoad.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/structure/GableHeight.h"
#include "common/units/Numerics.h"
#include "common/units/RegionScope.h"
#include "common/units/Tolerances.h"
#include "tests/building/PlainHouse.h"
#include "tests/building/SmallBuilding.h"

namespace {
constexpr auto Flat = WRoofStyle::Flat, Gable = WRoofStyle::Gable;

struct Method {
  const char* name;
  REGION region;
  WWindMethod method;
  LateralCode code = {};  // for UBC and BOCA; {}: the default code
};
const Method Methods[] = {{"ASCE 7 chapter 27", REGION::USA, WWindMethod::AsceGeneral},
                          {"ASCE 7 chapter 28", REGION::USA, WWindMethod::AsceLowRise},
                          {"UBC", REGION::USA, WWindMethod::General, LateralCode::UBC},
                          {"BOCA", REGION::USA, WWindMethod::General, LateralCode::BOCA},
                          {"NBC 4.1.7.5", REGION::Canada, WWindMethod::General},
                          {"NBC 4.1.7.6", REGION::Canada, WWindMethod::LowRise}};

struct House {
  std::vector<float> cuts;  // positions along the house where blocks begin and end, ft
  float width;              // of all blocks, ft
  bool alongX;              // the direction of the row of blocks, and of the ridge
  int levels;
  WRoofStyle roof = Flat;
  float slope = 0;
  float overhang = 0;  // of the roof, ft
};

WStructure Build(const House& house, const std::vector<int>& levels = {}) {
  const auto inches = [](float length) { return ToInternalLength(length, Imperial, Scale::Inch); };
  const StoreyDefaults storey{inches(100), inches(10), inches(12)};
  WStructure structure;
  ResetStoreys(structure, storey);
  for (size_t i = 1; i < house.cuts.size(); ++i) {
    WPoint low{inches(12 * house.cuts[i - 1]), 0}, high{inches(12 * house.cuts[i]), inches(12 * house.width)};
    if (!house.alongX) std::swap(low.x, low.y), std::swap(high.x, high.y);
    WBlock* block = structure.blocks.AddNewBlock(low, high, structure.storeys, 1,
                                                 {house.roof, house.slope, inches(12 * house.overhang)});
    if (house.roof != Flat) block->SetRidge(house.alongX ? WRidge::AlongX : WRidge::AlongY);
  }
  for (int i = 0; i < structure.blocks.GetSize(); ++i)
    SetLevelCount(structure, i, levels.empty() ? house.levels : levels[static_cast<size_t>(i)], storey);
  for (int level = 1; level <= structure.GetLevelCount(); ++level) SetUpLevel(structure, level, {});
  UpdateShearLines(structure, {});
  structure.site.wind.speed = 105 * 63360 / 3600.0f;
  structure.site.wind.pressure = 0.5f;
  structure.site.wind.exposure = 1;
  return structure;
}

// Returns the house with its generated loads. `from`: 1 to 4 for wind on one face, 0 for wind on all faces.
// `uncovered`: leaves out roof areas that are covered by other roofs. `hipZones`: gives hips wind zones of their own.
LoadGenerationResult Generate(WStructure structure, const Method& method, int from = 0, bool uncovered = false,
                              bool hipZones = false) {
  GenerationInput input;
  input.preferences.SetAll(true);
  input.preferences.excludesCoveredRoofs = uncovered;
  input.preferences.hipEndsModelled = hipZones;
  input.preferences.directionSelector = from;
  input.preferences.levels = {1, 7};
  if (method.code != LateralCode{}) {
    input.settings.design.SetCode(method.code);
    structure.site.designCode = input.settings.design.designCode = method.code;
  }
  input.settings.design.windMethod = structure.site.wind.method = method.method;
  WProgress progress;
  return GenerateLoads(structure, input, progress);
}

// Returns the total wind force for each direction, side from which the wind comes, level, and corner of
// the building (for the low-rise methods).
std::map<std::array<int, 4>, double> SumUp(const LoadGenerationResult& made) {
  std::map<std::array<int, 4>, double> forces;
  for (const WLoad* load : made.structure->loads) {
    if (load->GetLoadType() != WLoadType::WindShear || load->GetPattern() == WLoadPattern::B1) continue;
    const int face = static_cast<int>(load->GetFace());
    const int side = (load->GetWindSide() == WWindSide::Side1) != (face < 2);
    forces[{face % 2, side, load->GetLevel(), static_cast<int>(load->GetCaseSlot())}] += load->GetTotal();
  }
  return forces;
}

TEST(JoinedBlocks, HaveTheSameWindAsAHouseDrawnAsOneBlock) {
  const House houses[] = {{{0, 60}, 60, true, 2},
                          {{0, 80}, 30, true, 1},
                          {{0, 80}, 30, false, 3},
                          {{0, 110}, 44, true, 1},
                          {{0, 60}, 60, true, 2, Gable, 12},
                          {{0, 70}, 40, false, 1, Gable, 35}};
  const std::vector<float> shares[] = {{0.5f}, {0.2f}, {0.3f, 0.45f}};
  for (const Method& method : Methods) {
    const RegionScope region(method.region);
    for (const House& house : houses) {
      SCOPED_TRACE(testing::Message() << method.name << ", house " << &house - houses);
      const auto whole = SumUp(Generate(Build(house), method));
      ASSERT_FALSE(whole.empty());
      for (const std::vector<float>& cuts : shares) {
        House drawn = house;
        for (const float share : cuts) drawn.cuts.insert(drawn.cuts.end() - 1, share * house.cuts.back());
        WStructure structure = Build(drawn);
        const auto pieces = SumUp(Generate(structure, method));
        ASSERT_EQ(pieces.size(), whole.size());
        for (const auto& [place, force] : whole)
          EXPECT_NEAR(pieces.at(place) / force, 1, 0.001) << testing::PrintToString(place);
        WBlock& last =
            *structure.blocks[structure.blocks.GetSize() - 1];  // is moved by 1 in, which must not reduce the wind
        const float inch = ToInternalLength(1, Imperial, Scale::Inch);
        last.MoveTo(last.GetOrigin().x + (house.alongX ? inch : 0), last.GetOrigin().y + (house.alongX ? 0 : inch));
        last.BuildRoofPanels();
        const auto apart = SumUp(Generate(structure, method));
        for (const auto& [place, force] : whole)
          EXPECT_GT(apart.at(place), 0.99 * force) << testing::PrintToString(place);
      }
    }
  }
}

// Two roofs of the same height and width meet. The gable of one roof has wind if the other roof ends with a hip
// there, or if the ridges are not in line.
TEST(JoinedBlocks, KeepTheirGablesWhereTheRoofsDoNotContinueEachOther) {
  const RegionScope region(REGION::USA);
  const auto feet = [](float length) { return ToInternalLength(length, Imperial, Scale::Foot); };
  for (const bool hip : {true, false}) {
    WStructure house = Build({{0, 40, 70}, 30, true, 1, Gable, 30});
    WBlock& first = *house.blocks[0];
    if (hip) {
      ASSERT_TRUE(house.blocks.ChangePanelType(first, Side::East, WRoofPanelType::Hip, false));
    } else {
      first.SetRidgeCoordinate(feet(20));
      first.RecomputePlaneSlopes();
    }
    first.BuildRoofPanels();
    const LoadGenerationResult made = Generate(house, Methods[0]);
    double wind = 0;
    for (const WLoad* load : made.structure->loads)
      if (load->GetLoadType() == WLoadType::WindShear && load->GetBlockIndex() == 1 &&
          load->GetFace() == WFaceIndex::West &&
          Has(dynamic_cast<const WWindLoad*>(load)->target, WindTarget::GableEnd))
        wind += load->GetTotal();
    EXPECT_GT(wind, 0) << (hip ? "hip" : "ridge aside");
  }
}

// Before version 17 of the rules for generated loads, blocks whose roofs continue each other had too little wind and
// weight, or loads on gables between them. Such loads have to be generated again.
TEST(JoinedBlocks, WithAlignedRoofsNeedNewLoadsInOlderFiles) {
  const RegionScope region(REGION::USA);
  struct Case {
    const char* name;
    House house;
    bool older;
    float raised = 0;  // height of the second ridge above the first one, mm
    std::vector<int> levels{};
  };
  const Case cases[] = {{"one block", {{0, 70}, 30, true, 1, Gable, 30}, false},
                        {"under one ridge", {{0, 40, 70}, 30, true, 1, Gable, 30}, true},
                        {"drawn a little higher", {{0, 40, 70}, 30, true, 1, Gable, 30}, true, 3},
                        {"a lower one", {{0, 40, 70}, 30, true, 2, Gable, 30}, false, 0, {2, 1}},
                        {"flat", {{0, 40, 70}, 30, true, 1}, false}};
  for (const auto& [name, drawing, older, raised, levels] : cases) {
    WStructure house = Build(drawing, levels);
    house.blocks[house.blocks.GetSize() - 1]->rise += ToInternalLength(raised, Metric, Scale::Millimetre);
    for (const WLoadType kind : {WLoadType::WindShear, WLoadType::WindUplift, WLoadType::Seismic}) {
      EXPECT_EQ(AreOfOlderRules(house, kind, 16), older) << name;
      EXPECT_FALSE(AreOfOlderRules(house, kind, 17)) << name;
    }
  }
}

// ASCE 7-16 figure 28.3-1: on a hip of 27 degrees, the suction is small up to half the depth of the building, and
// higher beyond. Half the depth of the whole building, 37 ft, is more than the length of the block with the hip, 14 ft.
// So the whole hip has the small suction; the higher one would reduce the force on the house.
TEST(JoinedBlocks, HaveSuctionUpToHalfTheDepthOfTheWholeBuilding) {
  const RegionScope region(REGION::USA);
  WStructure house = Build({{0, 60, 74}, 22, true, 1, Gable, 27});
  for (const auto& [index, end] : {std::pair(0, Side::West), {0, Side::East}, {1, Side::East}}) {
    WBlock& block = *house.blocks[index];
    ASSERT_TRUE(house.blocks.ChangePanelType(block, end, WRoofPanelType::Hip, false));
    block.panels[end].slope = 27;
    block.BuildRoofPanels();
  }
  const LoadGenerationResult made = Generate(house, Methods[1]);
  double pull = 0;
  for (const WLoad* load : made.structure->loads) {
    const auto* wind = dynamic_cast<const WWindLoad*>(load);
    if (!wind || wind->GetBlockIndex() != 1 || wind->GetFace() != WFaceIndex::East || wind->GetTotal() >= 0) continue;
    if (wind->GetPattern() == WLoadPattern::A1) pull += wind->GetTotal();
    EXPECT_FALSE(Has(wind->target, WindTarget::FarFromEave)) << wind->GetName();
  }
  EXPECT_LT(pull, 0);
}

// A house of 70 x 40 ft under one ridge is drawn as two blocks that meet 8 ft from its end. The first roof either ends
// at the second one, or was made to continue over it. In both cases, only the two ends of the house are gables, each
// with an area of 20 x 20 ft x tan 30 degrees.
TEST(JoinedBlocks, HaveNoGableWhereTheRoofContinuesOverTheNextBlock) {
  for (const Method& method : Methods)
    for (const bool joined : {false, true}) {
      SCOPED_TRACE(testing::Message() << method.name << ", joined " << joined);
      const RegionScope region(method.region);
      const auto feet = [](float length) { return ToInternalLength(length, Imperial, Scale::Foot); };
      WStructure house = Build({{0, 8, 70}, 40, true, 1, Gable, 30});
      if (joined) ASSERT_TRUE(house.blocks.JoinRoofTo(*house.blocks[0], *house.blocks[1], false, false));
      const LoadGenerationResult made = Generate(house, method);
      const double gable = feet(20) * feet(20) * std::tan(DegreesToRadians(30.0f));
      WLoadGenerationPreferences preferences;
      preferences.gravityIntensities.fill(1);
      WStructure weighed = house;
      MakeSurfaceLoads(weighed, {preferences});
      EXPECT_NEAR(GetWeightFrom(weighed, 1, WLoadSource::GableEnd) / gable, 2, 0.01);
      for (const WLoad* load : made.structure->loads)
        if (const auto* wind = dynamic_cast<const WWindLoad*>(load); wind && Has(wind->target, WindTarget::GableEnd))
          EXPECT_TRUE(AreEqual(wind->GetConstant(), 0) || AreEqual(wind->GetConstant(), feet(70)))
              << wind->GetConstant() << ' ' << wind->GetTotal();
      const auto getHeight = [&](float place) {
        const int wall = AddWall(house, {feet(place), 0}, {feet(place), feet(40)}, 1);
        return GetGableHeight(house, *house.walls[wall], 0, feet(40), true);
      };
      EXPECT_EQ(getHeight(8), 0);
      EXPECT_NEAR(getHeight(70), feet(10) * std::tan(DegreesToRadians(30.0f)), feet(0.01f));
    }
}

// Houses under one roof are drawn as two blocks, and must have the same wind as if drawn as one. Some
// blocks meet within the end zone of a roof, where suction is highest and reduces the force on the
// building. Others meet between two hips, where suction on the hips reduces the force along the ridge.
// Overhangs between the blocks stay as they were drawn.
TEST(JoinedBlocks, UnderOneRoofHaveTheWindOfOneBlock) {
  struct Case {
    House house;
    bool joined = false, uncovered = false;
  };
  const Case cases[] = {{{{0, 6, 70}, 40, true, 1, Gable, 18}},
                        {{{0, 6, 70}, 40, true, 1, Gable, 18}, true},
                        {{{0, 20, 70}, 40, true, 2, Gable, 35, 2}, false, true},
                        {{{0, 20, 70}, 40, true, 2, Gable, 35, 2}, true, true},
                        {{{0, 40, 80}, 34, true, 1, WRoofStyle::Hip, 22}},
                        {{{0, 36, 80}, 34, true, 2, WRoofStyle::Hip, 27}},
                        {{{0, 30, 80}, 24, true, 1}}};
  for (const Method& method : {Methods[0], Methods[1], Methods[4], Methods[5]})
    for (const auto& [house, joined, uncovered] : cases) {
      SCOPED_TRACE(testing::Message() << method.name << ", house " << house.cuts[1] << " ft, slope " << house.slope
                                      << ", joined " << joined);
      const RegionScope region(method.region);
      WStructure cut = Build(house);
      WBlock &first = *cut.blocks[0], &second = *cut.blocks[1];
      for (const auto& [block, side] : {std::pair(&first, Side::East), {&second, Side::West}}) {
        if (house.roof == Flat) continue;
        ASSERT_TRUE(cut.blocks.ChangePanelType(*block, side, WRoofPanelType::Gable, false));
        block->BuildRoofPanels();
      }
      if (joined) ASSERT_TRUE(cut.blocks.JoinRoofTo(first, second, false, false));
      House one = house;
      one.cuts = {0, house.cuts.back()};
      const auto whole = SumUp(Generate(Build(one), method)), pieces = SumUp(Generate(cut, method, 0, uncovered));
      ASSERT_EQ(pieces.size(), whole.size());
      for (const auto& [place, force] : whole)
        EXPECT_NEAR(pieces.at(place) / force, 1, 0.005) << testing::PrintToString(place);
    }
}

// The suction on a leeward wall depends on the ratio of depth to width. Two blocks of 30 x 60 ft together are as wide
// as deep for wind along their joint, so Cp is -0.5 (ASCE 7-16 figure 27.3-1, and BOCA). This also holds for the upper
// storey of the high block, though this block alone is twice as deep as wide and would have less suction.
TEST(JoinedBlocks, CountAsOneBuildingAlsoAboveTheLowerBlock) {
  const RegionScope region(REGION::USA);
  for (const Method& method : {Methods[0], Methods[3]}) {
    const LoadGenerationResult made = Generate(Build({{0, 30, 60}, 60, true, 2}, {2, 1}), method);
    int found = 0;
    for (const WindPressureSteps& steps : made.windSteps) {
      const auto& load = dynamic_cast<const WWindLoad&>(*made.structure->loads[steps.load]);
      if (load.GetLoadType() != WLoadType::WindShear || load.GetFace() != WFaceIndex::North || steps.minimum ||
          !Has(load.target, WindTarget::Leeward))
        continue;
      EXPECT_FLOAT_EQ(steps.depthToWidth, 1) << method.name;
      EXPECT_FLOAT_EQ(steps.external[0], -0.5f) << method.name;
      ++found;
    }
    EXPECT_EQ(found, 4);  // a load for each half of the upper storey, and below it one load on each block
  }
}

// ASCE 7-16 figure 27.3-1: blocks of three, two and one storeys stand side by side. They are 30, 30 and 120 ft wide and
// 60 ft deep. Together with the next block, the second storey is as wide as deep: Cp is -0.5, and the gust factor 0.85.
// All three blocks also have a Cp of -0.5, but with a width of 180 ft the gust factor is only 0.82.
TEST(JoinedBlocks, CountWithThoseOfTheSameStorey) {
  const RegionScope region(REGION::USA);
  const LoadGenerationResult made = Generate(Build({{0, 30, 60, 180}, 60, true, 3}, {3, 2, 1}), Methods[0]);
  const WBlock& high = *made.structure->blocks[0];
  std::set<int> found;
  for (const WindPressureSteps& steps : made.windSteps) {
    const auto& load = dynamic_cast<const WWindLoad&>(*made.structure->loads[steps.load]);
    if (load.GetLoadType() != WLoadType::WindShear || load.GetFace() != WFaceIndex::North || steps.minimum ||
        load.GetBlockIndex() != 0 || !Has(load.target, WindTarget::Leeward) || !Has(load.target, WindTarget::Wall))
      continue;
    const float middle = load.baseElevation + load.tributaryExtent[0] / 2;
    const int storey = middle > high.storeys[2].elevation ? 3 : middle > high.storeys[1].elevation ? 2 : 1;
    SCOPED_TRACE(storey);
    EXPECT_NEAR(steps.depthToWidth, storey == 2 ? 1 : 60 / 180.0f, 0.001);
    EXPECT_NEAR(steps.gust, storey == 2 ? 0.85f : 0.818f, 0.001);
    EXPECT_FLOAT_EQ(steps.external[0], -0.5f);
    found.insert(storey);
  }
  EXPECT_EQ(found, (std::set{1, 2, 3}));
}

// ASCE 7-16 figure 28.3-1: the end zone is twice a tenth of the least width of the building. Two blocks of 30 x 60 ft
// form a building of 60 x 60 ft, also above the lower one. So the end zones of the upper storey are 12 ft wide, as
// below, and those of its cladding 6 ft.
TEST(JoinedBlocks, HaveTheEndZonesOfTheWholeBuildingAlsoAboveTheLowerBlock) {
  const RegionScope region(REGION::USA);
  std::set<int> levels;
  const WStructure house = Build({{0, 30, 60}, 60, true, 2}, {2, 1});
  const LoadGenerationResult made = Generate(house, {"", REGION::USA, WWindMethod::AsceLowRise});
  for (const WindPressureSteps& steps : made.windSteps) {
    const auto& load = dynamic_cast<const WWindLoad&>(*made.structure->loads[steps.load]);
    const bool cladding = load.GetLoadType() == WLoadType::WindCladding;
    const bool ofHighBlock = made.structure->blocks[load.GetBlockIndex()]->GetTopStoreyIndex() == 2;
    if (steps.minimum || !ofHighBlock || !Has(load.target, WindTarget::Wall) ||
        (!cladding && !Has(load.target, WindTarget::EndZone)) || load.GetLoadType() == WLoadType::WindUplift)
      continue;
    const bool narrow = cladding || load.GetPattern() == WLoadPattern::B2;
    EXPECT_NEAR(steps.zoneWidth, narrow ? 72 : 144, 0.1) << load.GetName() << ", level " << load.GetLevel();
    if (!narrow) EXPECT_NEAR(load.GetLength(), 144, 0.1) << load.GetName() << ", level " << load.GetLevel();
    levels.insert(load.GetLevel());
  }
  EXPECT_EQ(levels, (std::set{1, 2}));
  // Loads of older files are too small if the upper storey is narrower than the building. Zones are at least as wide as
  // those of a building of 30 ft.
  const struct {
    float length;  // of both blocks together, ft
    std::vector<int> levels;
    WWindMethod method;
    bool concerned;
  } cases[] = {{60, {2, 1}, WWindMethod::AsceLowRise, true},
               {60, {2, 2}, WWindMethod::AsceLowRise, false},
               {60, {2, 1}, WWindMethod::AsceGeneral, false},
               {31, {2, 1}, WWindMethod::AsceLowRise, true},
               {29, {2, 1}, WWindMethod::AsceLowRise, false}};
  for (const auto& c : cases) {
    const LoadGenerationResult loads =
        Generate(Build({{0, 25, c.length}, 60, true, 2}, c.levels), {"", REGION::USA, c.method});
    EXPECT_EQ(AreOfOlderRules(*loads.structure, WLoadType::WindShear, 19), c.concerned) << c.length;
  }
}

// The eaves of both blocks are 30 in above the walls, and the wind acts up to the eaves. This also applies to the low
// block, although the floor of the high block at the same level is only 10 in deep.
TEST(JoinedBlocks, OfDifferentHeightsHaveWindUpToTheirOwnEaves) {
  const RegionScope region(REGION::USA);
  WStructure house = Build({{0, 40, 60}, 30, true, 2}, {2, 1});
  constexpr int roof = 3;
  SetFloorDepth(house, roof, 30);
  const LoadGenerationResult made = Generate(house, Methods[0]);
  for (const int block : {0, 1}) {
    float top = 0;
    for (const WLoad* load : made.structure->loads)
      if (const auto* wind = dynamic_cast<const WWindLoad*>(load);
          wind && wind->GetLoadType() == WLoadType::WindShear && wind->GetBlockIndex() == block)
        top = std::max(top, wind->baseElevation + wind->tributaryExtent[0]);
    EXPECT_FLOAT_EQ(top, made.structure->blocks[block]->GetEaveElevation()) << block;
  }
}

// Suction on a low roof reduces the wind force on the house, most of all in the end zones. A slope has no
// end zone where another block adjoins it. The house is 60 x 30 ft with its ridge along x, and a block
// with a gable roof stands on its east side.
TEST(JoinedBlocks, HaveNoRoofEndZoneWhereTheyMeet) {
  struct Case {
    const char* name;
    float low, length;  // of the eastern block, ft: position of its southern side, length along x
    std::array<int, 2> levels;
    float missing;  // length by which the end zone at the joint is shorter, ft
  };
  constexpr float whole = 100;
  const Case cases[] = {{"in one plane", 0, 40, {1, 1}, whole},
                        {"set back by a foot", 1, 40, {1, 1}, whole},
                        {"standing forward", -6, 40, {1, 1}, whole},
                        {"higher", 0, 40, {1, 2}, whole},
                        {"lower", 0, 40, {2, 1}, 0},
                        {"behind the ridge", 16, 40, {1, 1}, 0},
                        {"narrower than the zone", 0, 4, {1, 1}, 4}};
  for (const Method& method : {Methods[1], Methods[5]}) {
    const RegionScope region(method.region);
    const auto feet = [](float length) { return ToInternalLength(length, Imperial, Scale::Foot); };
    const float slope = method.region == REGION::USA ? 25 : 15;
    const float zone = method.region == REGION::USA ? 6 : 6 / 0.3048f;  // minimum width of an end zone, ft
    const StoreyDefaults storey{feet(8), feet(1), feet(1)};
    for (const Case& each : cases) {
      SCOPED_TRACE(testing::Message() << method.name << ", " << each.name);
      WStructure house;
      ResetStoreys(house, storey);
      house.blocks.AddNewBlock({0, 0}, {feet(60), feet(30)}, house.storeys, 1, {Gable, slope, 0})
          ->SetRidge(WRidge::AlongX);
      house.blocks
          .AddNewBlock({feet(60), feet(each.low)}, {feet(60 + each.length), feet(30)}, house.storeys, 1,
                       {Gable, slope, 0})
          ->SetRidge(WRidge::AlongY);
      for (const int block : {0, 1}) SetLevelCount(house, block, each.levels.at(static_cast<size_t>(block)), storey);
      for (int level = 1; level <= house.GetLevelCount(); ++level) SetUpLevel(house, level, {});
      UpdateShearLines(house, {});
      house.site.wind.speed = 105 * 63360 / 3600.0f;
      house.site.wind.pressure = 0.5f;
      const LoadGenerationResult made = Generate(house, method);
      std::array<float, 2> ends{};  // lengths of the end zones at the free gable and at the joint
      for (const WLoad* load : made.structure->loads) {
        const auto* wind = dynamic_cast<const WWindLoad*>(load);
        if (!wind || wind->GetBlockIndex() != 0 || wind->GetFace() != WFaceIndex::South ||
            wind->GetWindSide() != WWindSide::Side1 || wind->GetPattern() != WLoadPattern::A1 ||
            !Has(wind->target, WindTarget::Roof))
          continue;
        EXPECT_LT(wind->pressure, 0);
        if (Has(wind->target, WindTarget::EndZone))
          ends[Has(wind->target, WindTarget::EndZoneAtEnd)] += wind->GetEnd() - wind->GetStart();
      }
      EXPECT_GT(ends[0], feet(zone - 0.02f));
      EXPECT_NEAR(ends[1], std::max(ends[0] - feet(each.missing), 0.0f), feet(0.02f));

      // Generating loads for one wind direction after the other gives the same loads as generating all at once.
      LoadGenerationResult inSteps = Generate(house, method, 1);
      for (const int from : {2, 3, 4}) inSteps = Generate(*inSteps.structure, method, from);
      const auto forces = SumUp(inSteps);
      for (const auto& [place, force] : SumUp(made)) EXPECT_NEAR(forces.at(place), force, 1e-4 * std::abs(force));
    }
  }
}

// A house with a low roof of 60 x 38 ft stands next to a wing with a steep roof. Suction on the low roof acts against
// the wind, so it would reduce the force on the walls of the house. The force on the steep roof doesn't make up for
// this, since it goes to the walls of the wing. So the suction on the low roof doesn't count.
TEST(JoinedBlocks, CountNoRoofSuctionThatReducesTheForceOnTheirOwnWalls) {
  const RegionScope region(REGION::USA);
  const auto feet = [](float length) { return ToInternalLength(length, Imperial, Scale::Foot); };
  const StoreyDefaults storey{feet(8), feet(1), feet(1)};
  WStructure house;
  ResetStoreys(house, storey);
  house.blocks.AddNewBlock({0, 0}, {feet(60), feet(38)}, house.storeys, 1, {Gable, 14, 0})->SetRidge(WRidge::AlongX);
  house.blocks.AddNewBlock({feet(60), 0}, {feet(90), feet(38)}, house.storeys, 1, {Gable, 40, 0})
      ->SetRidge(WRidge::AlongX);
  for (const int block : {0, 1}) SetLevelCount(house, block, 1, storey);
  SetUpLevel(house, 1, {});
  UpdateShearLines(house, {});
  house.site.wind.speed = 105 * 63360 / 3600.0f;
  for (const Method& method : {Methods[0], Methods[1]}) {
    SCOPED_TRACE(method.name);
    const LoadGenerationResult made = Generate(house, method);
    std::array<std::map<std::pair<WWindSide, WLateralCase>, double>, 2> roofs;  // forces on the roof of each block
    for (WLoad* load : made.structure->loads) {
      const auto* wind = dynamic_cast<const WWindLoad*>(load);
      if (!wind || static_cast<int>(wind->GetFace()) % 2 == 1 || wind->GetPattern() == WLoadPattern::B1 ||
          wind->GetCaseSlot() == WLateralCase::Minimum || !Has(wind->target, WindTarget::Roof))
        continue;
      const bool fromSouth = (wind->GetWindSide() == WWindSide::Side1) == (wind->GetFace() == WFaceIndex::South);
      roofs.at(static_cast<size_t>(
          wind->GetBlockIndex()))[{fromSouth ? WWindSide::Side1 : WWindSide::Side0, wind->GetCaseSlot()}] +=
          wind->GetTotal();
    }
    if (method.method == WWindMethod::AsceLowRise) EXPECT_TRUE(roofs[0].empty());
    EXPECT_FALSE(roofs[1].empty());
    for (const auto& block : roofs)
      for (const auto& [wind, force] : block) EXPECT_GT(force, 0);
  }
}

// A house with a hip roof has the same low-rise wind on each side of its roof if it is drawn as several blocks, of
// which some have no hip. This also applies if hips have wind zones of their own: then wind along the ridge has other
// zones on the slopes beside the ridge, too.
TEST(JoinedBlocks, WithHipsHaveTheSameWindOnEachSideAsOneBlock) {
  const auto getForces = [](const std::vector<float>& cuts, const Method& method, bool hipZones) {
    WStructure house = Build({cuts, 30, true, 1, WRoofStyle::Hip, method.region == REGION::USA ? 30.0f : 5.0f});
    for (const WRoofPanelType type : {WRoofPanelType::Gable, WRoofPanelType::Joined})
      for (int block = 0; block < house.blocks.GetSize(); ++block)
        for (const Side end : {Side::West, Side::East})
          if (block != (end == Side::West ? 0 : house.blocks.GetSize() - 1))
            EXPECT_TRUE(house.blocks.ChangePanelType(*house.blocks[block], end, type, false));
    for (WBlock* block : house.blocks) block->BuildRoofPanels();
    const LoadGenerationResult made = Generate(std::move(house), method, 0, false, hipZones);
    std::map<std::tuple<WFaceIndex, WWindSide, WLoadPattern>, double> forces;
    for (const WLoad* load : made.structure->loads)
      if (load->GetPattern() != WLoadPattern::None &&
          Has(dynamic_cast<const WWindLoad&>(*load).target, WindTarget::Roof))
        forces[{load->GetFace(), load->GetWindSide(), load->GetPattern()}] += load->GetTotal();
    return forces;
  };
  for (const auto& [method, hipZones] : {std::pair(Methods[1], false), {Methods[1], true}, {Methods[5], false}}) {
    const RegionScope region(method.region);
    const auto whole = getForces({0, 120}, method, hipZones);
    EXPECT_EQ(whole.size(), 16);
    for (const std::vector<float>& cuts : {std::vector<float>{0, 50, 120}, {0, 40, 80, 120}}) {
      auto forces = getForces(cuts, method, hipZones);
      for (const auto& [place, force] : whole)
        EXPECT_NEAR(forces[place], force, 0.002 * std::abs(force))
            << method.name << ", hip zones " << hipZones << ", face " << static_cast<int>(std::get<0>(place));
    }
  }
}

// If hips have their own wind zones, a hip has no end zone where another block adjoins the house. The house is 60 x 30
// ft, and a block covers the western half of its southern side. So the western hip has an end zone in the north only.
TEST(JoinedBlocks, HaveNoHipEndZoneWhereTheyMeet) {
  const RegionScope region(REGION::USA);
  const auto feet = [](float length) { return ToInternalLength(length, Imperial, Scale::Foot); };
  const StoreyDefaults storey{feet(8), feet(1), feet(1)};
  for (const bool joined : {false, true}) {
    WStructure house;
    ResetStoreys(house, storey);
    house.blocks.AddNewBlock({0, 0}, {feet(60), feet(30)}, house.storeys, 1, {WRoofStyle::Hip, 26, 0})
        ->SetRidge(WRidge::AlongX);
    if (joined) house.blocks.AddNewBlock({0, feet(-30)}, {feet(30), 0}, house.storeys, 1, {Gable, 26, 0});
    for (int block = 0; block < house.blocks.GetSize(); ++block) SetLevelCount(house, block, 1, storey);
    SetUpLevel(house, 1, {});
    UpdateShearLines(house, {});
    house.site.wind.speed = 105 * 63360 / 3600.0f;
    GenerationInput input;
    input.preferences.SetAll(true);
    input.preferences.hipEndsModelled = true;
    input.settings.design.windMethod = house.site.wind.method = WWindMethod::AsceLowRise;
    WProgress progress;
    const LoadGenerationResult made = GenerateLoads(house, input, progress);
    std::array<int, 2> ends{};  // how many end zones the western hip has in the south and in the north
    for (WLoad* load : made.structure->loads) {
      const auto* wind = dynamic_cast<const WWindLoad*>(load);
      if (wind && wind->GetBlockIndex() == 0 && wind->GetFace() == WFaceIndex::West &&
          wind->GetWindSide() == WWindSide::Side1 && Has(wind->target, WindTarget::Roof) &&
          Has(wind->target, WindTarget::EndZone))
        ++ends.at(Has(wind->target, WindTarget::EndZoneAtEnd));
    }
    EXPECT_EQ(ends[0] > 0, !joined);
    EXPECT_GT(ends[1], 0);
  }
}

// Suction on a roof reduces the horizontal force on walls, so wind loads on walls leave out the higher
// suction of an end zone next to another block. Uplift loads include it: the end of a roof next to a higher
// block has the full suction of a free end.
TEST(JoinedBlocks, HaveFullUpliftAtRoofEndsNextToAHigherBlock) {
  const RegionScope region(REGION::USA);
  const auto feet = [](float length) { return ToInternalLength(length, Imperial, Scale::Foot); };
  const StoreyDefaults storey{feet(8), feet(1), feet(1)};
  std::array<std::map<std::tuple<WFaceIndex, WWindSide, WLoadPattern, WLateralCase>, double>, 2> uplift;
  for (const bool joined : {false, true}) {
    WStructure house;
    ResetStoreys(house, storey);
    house.blocks.AddNewBlock({0, 0}, {feet(60), feet(30)}, house.storeys, 1, {Gable, 15, 0})->SetRidge(WRidge::AlongX);
    if (joined) house.blocks.AddNewBlock({feet(60), 0}, {feet(90), feet(30)}, house.storeys, 1, {Gable, 15, 0});
    for (int block = 0; block < house.blocks.GetSize(); ++block) SetLevelCount(house, block, 1 + block, storey);
    for (int level = 1; level <= house.GetLevelCount(); ++level) SetUpLevel(house, level, {});
    house.site.wind.speed = 105 * 63360 / 3600.0f;
    GenerationInput input;
    input.preferences.SetAll(true);
    input.features.upliftByBlock = true;
    input.settings.design.windMethod = house.site.wind.method = WWindMethod::AsceLowRise;
    WProgress progress;
    const LoadGenerationResult made = GenerateLoads(house, input, progress);
    for (const WLoad* load : made.structure->loads)
      if (load->GetLoadType() == WLoadType::WindUplift && load->GetBlockIndex() == 0)
        uplift.at(joined)[{load->GetFace(), load->GetWindSide(), load->GetPattern(), load->GetCaseSlot()}] +=
            load->GetTotal();
  }
  ASSERT_EQ(uplift[0].size(), 16);
  ASSERT_EQ(uplift[1].size(), 16);
  for (const auto& [wind, force] : uplift[0]) EXPECT_GT(uplift[1].at(wind), 0.999 * force);
}

// Returns a house of 100 x 30 ft with its ridge along x, and another block south of it.
WStructure BuildWithBlockInFront(float slope, WPoint low, WPoint high, const WRoofDefaults& roof) {
  const auto feet = [](float length) { return ToInternalLength(length, Imperial, Scale::Foot); };
  const StoreyDefaults storey{feet(8), feet(1), feet(1)};
  WStructure house;
  ResetStoreys(house, storey);
  house.blocks.AddNewBlock({0, 0}, {feet(100), feet(30)}, house.storeys, 1, {Gable, slope, 0})
      ->SetRidge(WRidge::AlongX);
  house.blocks.AddNewBlock({feet(low.x), feet(low.y)}, {feet(high.x), feet(high.y)}, house.storeys, 1, roof)
      ->SetRidge(WRidge::AlongX);
  for (const int block : {0, 1}) SetLevelCount(house, block, 1, storey);
  SetUpLevel(house, 1, {});
  UpdateShearLines(house, {});
  house.site.wind.speed = 105 * 63360 / 3600.0f;
  house.site.wind.pressure = 0.5f;
  return house;
}

// NBC figure 4.1.7.6-A: the windward roof of the house has a slope of 15 degrees, so its CpCg is -1.3.
// Between 30 and 60 ft along the house, another block stands in front of this roof, and the wind comes over
// that block. There the roof of the house has the CpCg of a leeward roof, -0.833, or that of the other
// block's leeward slope if this has less suction. A flat roof has the CpCg of a slope of 5 degrees, -0.7.
TEST(JoinedBlocks, ShelterTheSlopeBehindThemFromWindwardSuction) {
  const RegionScope region(REGION::Canada);
  const auto feet = [](float length) { return ToInternalLength(length, Imperial, Scale::Foot); };
  // In the last two cases there is a small gap between the blocks.
  for (const auto& [slope, expected, gap] : {std::tuple(20.0f, 0.8333f, 0.0f),
                                             {10.0f, 0.7667f, 0.0f},
                                             {5.1f, 0.7013f, 0.0f},
                                             {5.0f, 0.7f, 0.0f},
                                             {0.0f, 0.7f, 0.0f},
                                             {40.0f, 0.8f, 0.0f},
                                             {20.0f, 0.8333f, 0.2f},
                                             {20.0f, 0.8333f, 1.5f}}) {
    SCOPED_TRACE(testing::Message() << slope << " degrees, " << gap << " ft apart");
    WStructure house = BuildWithBlockInFront(15, {30, -40}, {60, 0}, {slope > 0 ? Gable : Flat, slope, 0});
    house.blocks[1]->MoveTo(feet(30), feet(-40 - gap));
    house.blocks[1]->BuildRoofPanels();
    const LoadGenerationResult made = Generate(house, Methods[5]);
    float leeward = 0, length = 0;
    for (const WFaceIndex face : {WFaceIndex::North, WFaceIndex::South})
      for (WLoad* load : made.structure->loads) {
        auto* wind = dynamic_cast<WWindLoad*>(load);
        const bool fromSouth = wind && (wind->GetWindSide() == WWindSide::Side1) == (face == WFaceIndex::South);
        if (!fromSouth || wind->GetBlockIndex() != 0 || wind->GetFace() != face ||
            wind->GetPattern() != WLoadPattern::A1 || !Has(wind->target, WindTarget::Roof) ||
            Has(wind->target, WindTarget::EndZone))
          continue;
        if (face == WFaceIndex::North) {
          leeward = wind->pressure;
          continue;
        }
        const bool behind = wind->GetStart() > feet(29.9f) && wind->GetEnd() < feet(60.1f);
        EXPECT_NEAR(wind->pressure, leeward * (behind ? expected : 1.3f) / 0.8333f, -0.002f * leeward);
        if (behind) length += wind->GetEnd() - wind->GetStart();
      }
    EXPECT_NEAR(length, 2 * feet(30), feet(0.1f));  // a load of 30 ft for wind on each of two corners
    EXPECT_EQ(AreOfOlderRules(*made.structure, WLoadType::WindShear, 21), slope == 0 && gap == 0);
    for (const WLoad* load : made.structure->loads)  // the block has no end zone where the house shelters it
      if (const auto* wind = dynamic_cast<const WWindLoad*>(load);
          wind && wind->GetBlockIndex() == 1 && Has(wind->target, BehindBlock | BehindSlope))
        EXPECT_FALSE(Has(wind->target, WindTarget::EndZone));
  }
}

// Wind from the north blows over a house with a low roof, then along the ridge of a wing on the south side. The roof of
// the wing covers a part of the southern slope, which has no suction there. The force must not be less than on the
// house without the wing.
TEST(JoinedBlocks, WithAWingBehindTheRidgeHaveNoLessWind) {
  const RegionScope region(REGION::Canada);
  const auto getForce = [](const WStructure& house, int blocks) {
    const LoadGenerationResult made = Generate(house, Methods[5]);
    double force = 0;
    for (const WLoad* load : made.structure->loads)
      if (load->GetLoadType() == WLoadType::WindShear && load->GetPattern() != WLoadPattern::B1 &&
          load->GetBlockIndex() < blocks && load->GetCaseSlot() == WLateralCase::WindSide0 &&
          (load->GetFace() == WFaceIndex::North || load->GetFace() == WFaceIndex::South))
        force += load->GetTotal();
    return force;
  };
  WStructure apart = BuildWithBlockInFront(20, {0, -30}, {20, 0}, {Gable, 20, 0});
  apart.blocks[1]->MoveTo(0, -10 * apart.blocks[0]->GetWidthX());
  apart.blocks[1]->BuildRoofPanels();
  const double alone = getForce(apart, 1);
  for (const float width : {20.0f, 50.0f, 80.0f}) {
    WStructure house = BuildWithBlockInFront(20, {10, -30}, {10 + width, 0}, {Gable, 20, 0});
    ASSERT_TRUE(house.blocks.JoinRoofTo(*house.blocks[1], *house.blocks[0], true, false));
    EXPECT_GT(getForce(house, 2), 0.99 * alone) << width;
    EXPECT_TRUE(AreOfOlderRules(*Generate(house, Methods[5]).structure, WLoadType::WindShear, 21));
  }
}

// Files ask for new loads if an earlier version had less wind on the house because of the block next to it.
TEST(JoinedBlocks, HaveTooLittleLowRiseWindInOlderFilesIfTheyStandBeforeLowRoofs) {
  enum Change { None, HouseTurnedWithHips, ShedFacingHouse, WingRoofInHouseRoof };
  const struct {
    const char* name;
    WPoint low, high;  // of the other block, ft; the house covers 100 x 30 ft
    float slope;       // of the other block's roof; 0: a flat roof
    Change change;
    bool concerned;
  } cases[] = {
      {"flat roof before an eave", {30, -40}, {60, 0}, 0, None, true},
      {"flat roof that reaches into the house", {30, -40}, {60, 6}, 0, None, true},
      {"flat roof before a hip", {30, -40}, {60, 0}, 0, HouseTurnedWithHips, true},
      {"flat roof beside a gable", {100, 0}, {120, 30}, 0, None, false},
      {"low shed roof with its high side to the house", {30, -8}, {60, 0}, 5, ShedFacingHouse, true},
      {"gable roof with its eave to the house", {30, -40}, {60, 0}, 5, None, false},
      {"wing with a roof that joins the roof of the house", {30, -40}, {60, 0}, 24, WingRoofInHouseRoof, true}};
  for (const Method& method : {Methods[1], Methods[5]})
    for (const auto& c : cases) {
      SCOPED_TRACE(testing::Message() << method.name << ", " << c.name);
      const RegionScope region(method.region);
      WStructure house = BuildWithBlockInFront(24, c.low, c.high, {c.slope > 0 ? Gable : Flat, c.slope, 0});
      WBlock &main = *house.blocks[0], &other = *house.blocks[1];
      if (c.change == HouseTurnedWithHips) {
        main.SetRidge(WRidge::AlongY);
        for (const Side end : {Side::North, Side::South}) {
          main.rememberedSlopes[end] = 24;
          house.blocks.ChangePanelType(main, end, WRoofPanelType::Hip, false);
        }
      }
      if (c.change == ShedFacingHouse) {
        other.panels[Side::North].slope = WRoofPanel::Vertical;
        other.PlaceRidgeBySlopes(Side::South);
      }
      if (c.change == WingRoofInHouseRoof) ASSERT_TRUE(house.blocks.JoinRoofTo(other, main, true, false));
      for (WBlock* block : house.blocks) block->BuildRoofPanels();
      const LoadGenerationResult made = Generate(house, method);
      EXPECT_EQ(AreOfOlderRules(*made.structure, WLoadType::WindShear, 21), c.concerned);
      EXPECT_FALSE(AreOfOlderRules(*made.structure, WLoadType::WindShear, 22));
    }
}

// The other block has a low gable on the side of the house. Below the top of this gable, the slope of the house has no
// more suction than the leeward wall, 0.55. Above it, the slope has no more suction than the roof of the other block in
// load case B, 0.7. As a leeward roof it would have 0.833.
TEST(JoinedBlocks, LimitSuctionAboveTheirGableToThatOfTheirRoof) {
  const RegionScope region(REGION::Canada);
  WStructure house = BuildWithBlockInFront(15, {30, -40}, {60, 0}, {Gable, 5, 0});
  WBlock& front = *house.blocks[1];
  front.SetRidge(WRidge::AlongY);
  front.PlaceRidgeBySlopes(Side::East);
  front.BuildRoofPanels();
  const LoadGenerationResult made = Generate(house, Methods[5]);
  std::set<int> found;
  for (const WindPressureSteps& steps : made.windSteps) {
    const auto& wind = dynamic_cast<const WWindLoad&>(*made.structure->loads[steps.load]);
    if (wind.GetLoadType() != WLoadType::WindShear || wind.GetBlockIndex() != 0 ||
        wind.GetFace() != WFaceIndex::South || wind.GetWindSide() != WWindSide::Side1 ||
        wind.GetPattern() != WLoadPattern::A1 || !Has(wind.target, Sheltered))
      continue;
    const bool above = wind.baseElevation > front.GetRidgeElevation() - 1;
    EXPECT_NEAR(steps.external[0], above ? -0.7f : -0.55f, 0.001);
    found.insert(above);
  }
  EXPECT_EQ(found.size(), 2);
}

// A wing of one storey stands behind a house of two storeys. The ridge of the wing is perpendicular to the wind, and
// its slopes have 20 degrees. The slope that faces the house has no more suction than the leeward wall of the house
// (zone 6). The other slope has the higher suction of zone 3, so the difference between both slopes acts on the
// building. The same applies behind the gable of a house of one storey.
TEST(JoinedBlocks, LimitSuctionOnASlopeBehindAWallToThatOfTheWall) {
  const auto feet = [](float length) { return ToInternalLength(length, Imperial, Scale::Foot); };
  for (const auto& [method, wall, roof, storeys] : {std::tuple(Methods[1], 0.29f, 0.48f, 2),
                                                    {Methods[5], 0.55f, 0.9f, 2},
                                                    {Methods[1], 0.29f, 0.48f, 1},
                                                    {Methods[5], 0.55f, 0.9f, 1}}) {
    SCOPED_TRACE(testing::Message() << method.name << ", " << storeys);
    const RegionScope region(method.region);
    const StoreyDefaults storey{feet(8), feet(1), feet(1)};
    WStructure house;
    ResetStoreys(house, storey);
    house.blocks.AddNewBlock({0, 0}, {feet(60), feet(40)}, house.storeys, 1, {Gable, 20, 0})->SetRidge(WRidge::AlongX);
    house.blocks.AddNewBlock({feet(60), 0}, {feet(100), feet(40)}, house.storeys, 1, {Gable, 20, 0})
        ->SetRidge(WRidge::AlongY);
    for (const int block : {0, 1}) SetLevelCount(house, block, block == 0 ? storeys : 1, storey);
    for (int level = 1; level <= storeys; ++level) SetUpLevel(house, level, {});
    UpdateShearLines(house, {});
    house.site.wind.speed = 105 * 63360 / 3600.0f;
    house.site.wind.pressure = 0.5f;
    const LoadGenerationResult made = Generate(house, method);
    std::map<WFaceIndex, float> pressures;
    for (const WLoad* load : made.structure->loads) {
      const auto* wind = dynamic_cast<const WWindLoad*>(load);
      const bool fromWest = wind && (wind->GetWindSide() == WWindSide::Side1) == (wind->GetFace() == WFaceIndex::West);
      if (fromWest && wind->GetBlockIndex() == 1 && wind->GetPattern() == WLoadPattern::A1 &&
          Has(wind->target, WindTarget::Roof) && Has(wind->target, WindTarget::InteriorZone))
        pressures[wind->GetFace()] = wind->pressure;
    }
    ASSERT_LT(pressures[WFaceIndex::East], 0);
    EXPECT_NEAR(pressures[WFaceIndex::West] / pressures[WFaceIndex::East], wall / roof, 1e-3);
  }
}

// A low roof stands in front of a steep one. The wind on the low roof acts against the direction of the wind, so it
// doesn't count. The wind on the steep roof counts.
TEST(JoinedBlocks, CountTheWindOnASteepRoofBehindALowOne) {
  const RegionScope region(REGION::USA);
  const WStructure house = BuildWithBlockInFront(24, {0, -90}, {100, 0}, {Gable, 15, 0});
  const LoadGenerationResult made = Generate(house, Methods[1]);
  const auto count = [&](int block) {
    return std::ranges::count_if(made.structure->loads, [&](const WLoad* load) {
      const auto* wind = dynamic_cast<const WWindLoad*>(load);
      const bool fromSouth =
          wind && (wind->GetWindSide() == WWindSide::Side1) == (wind->GetFace() == WFaceIndex::South);
      return fromSouth && wind->GetBlockIndex() == block && wind->GetPattern() == WLoadPattern::A1 &&
             Has(wind->target, WindTarget::Roof);
    });
  };
  EXPECT_EQ(count(1), 0);
  EXPECT_GT(count(0), 0);
}

// ASCE 7: nowhere along a house may the wind on its roof reduce the horizontal force. A steep roof in
// front shelters a part of this house. Next to that part, the suction on the windward slope counts
// only up to the suction on the leeward slope.
TEST(JoinedBlocks, HaveNoLessWindNextToTheShelteredPart) {
  const RegionScope region(REGION::USA);
  const auto feet = [](float length) { return ToInternalLength(length, Imperial, Scale::Foot); };
  const WStructure house = BuildWithBlockInFront(15, {0, -40}, {50, 0}, {Gable, 40, 0});
  const LoadGenerationResult made = Generate(house, Methods[1]);
  std::map<WLateralCase, std::array<double, 2>> forces;  // on the sheltered part of the roof, and next to it
  for (const WLoad* load : made.structure->loads) {
    const auto* wind = dynamic_cast<const WWindLoad*>(load);
    const bool fromSouth = wind && (wind->GetWindSide() == WWindSide::Side1) == (wind->GetFace() == WFaceIndex::South);
    if (!fromSouth || wind->GetPattern() != WLoadPattern::A1 || !Has(wind->target, WindTarget::Roof) ||
        static_cast<int>(wind->GetFace()) % 2 == 1)
      continue;
    const float border = feet(50), length = wind->GetEnd() - wind->GetStart();
    const float behind = std::clamp((border - wind->GetStart()) / length, 0.0f, 1.0f);
    forces[wind->GetCaseSlot()][0] += wind->GetTotal() * behind;
    forces[wind->GetCaseSlot()][1] += wind->GetTotal() * (1 - behind);
  }
  ASSERT_EQ(forces.size(), 2);
  for (const auto& [corner, force] : forces) {
    EXPECT_GT(force[0], 0);
    EXPECT_NEAR(force[1], 0, 1e-3 * force[0]);
  }
}

// A steep roof in front shelters a part of a house with slopes of 20 degrees. There the leeward slope has a GCpf of
// -0.48, and the windward one that of the steep roof, -0.43. So there is a force on this part, however short it is. On
// the rest of the roof, suction on the windward slope counts only up to that on the leeward slope.
TEST(JoinedBlocks, KeepTheWindOnAShortShelteredPart) {
  const RegionScope region(REGION::USA);
  for (const float length : {50.0f, 20.0f}) {
    SCOPED_TRACE(length);
    const LoadGenerationResult made =
        Generate(BuildWithBlockInFront(20, {0, -40}, {length, 0}, {Gable, 40, 0}), Methods[1]);
    double force = 0;  // on the roof of the house, for wind at its eastern corner
    for (const WLoad* load : made.structure->loads) {
      const auto* wind = dynamic_cast<const WWindLoad*>(load);
      const bool fromSouth =
          wind && (wind->GetWindSide() == WWindSide::Side1) == (wind->GetFace() == WFaceIndex::South);
      if (fromSouth && wind->GetBlockIndex() == 0 && wind->GetPattern() == WLoadPattern::A1 &&
          Has(wind->target, WindTarget::Roof) && static_cast<int>(wind->GetFace()) % 2 == 0 &&
          wind->GetCaseSlot() == WLateralCase::FromSouthEast)
        force += wind->GetTotal();
    }
    const double height = 15 * std::tan(DegreesToRadians(20.0f)), pressure = 20.37;  // ft, psf
    EXPECT_NEAR(force, length * height * pressure * (0.48 - 0.43), 0.01 * force);
  }
}

// ASCE 7-16 figure 28.3-1: suction on a low roof relieves the building, but the steep roof behind it has more wind. The
// low roof may relieve the building only if the steep one stands behind its whole width. A projection of up to 1 ft
// doesn't count. The low roof is 3.19 ft high and 100.5 ft long, with an end zone of 10.1 ft. The velocity pressure is
// 20.37 psf, and GCpf of both slopes adds up to 0.421 - 0.69, in the end zone to 0.605 - 1.07.
TEST(JoinedBlocks, RelieveTheBuildingOnlyBeforeASteepRoof) {
  const RegionScope region(REGION::USA);
  for (const auto& [projection, relieves] : {std::pair(0.5f, true), {2.0f, false}}) {
    SCOPED_TRACE(projection);
    const LoadGenerationResult made =
        Generate(BuildWithBlockInFront(45, {-projection, -30}, {100, 0}, {Gable, 12, 0}), Methods[1]);
    double force = 0;  // on the low roof
    for (const WLoad* load : made.structure->loads) {
      const auto* wind = dynamic_cast<const WWindLoad*>(load);
      const bool fromSouth =
          wind && (wind->GetWindSide() == WWindSide::Side1) == (wind->GetFace() == WFaceIndex::South);
      if (fromSouth && wind->GetBlockIndex() == 1 && wind->GetPattern() == WLoadPattern::A1 &&
          Has(wind->target, WindTarget::Roof) && static_cast<int>(wind->GetFace()) % 2 == 0 &&
          wind->GetCaseSlot() == WLateralCase::FromSouthEast)
        force += wind->GetTotal();
    }
    EXPECT_NEAR(force, relieves ? -1882 : 0, 4);
  }
}

// A house with a hip at its west end only. It is drawn as a block with two hips, and a second block
// whose roof continues over the eastern hip.
TEST(JoinedBlocks, HaveTheWholeWindWhereARoofContinuesOverAHip) {
  for (const Method& method : Methods) {
    SCOPED_TRACE(method.name);
    const RegionScope region(method.region);
    WStructure whole = Build({{0, 60}, 30, true, 1, WRoofStyle::Hip, 30});
    whole.blocks.ChangePanelType(*whole.blocks[0], Side::East, WRoofPanelType::Gable, false);
    whole.blocks[0]->BuildRoofPanels();
    WStructure drawn = Build({{0, 45, 60}, 30, true, 1, WRoofStyle::Hip, 30});
    drawn.blocks.ChangePanelType(*drawn.blocks[1], Side::East, WRoofPanelType::Gable, false);
    ASSERT_TRUE(drawn.blocks.JoinRoofTo(*drawn.blocks[1], *drawn.blocks[0], true, false));
    const auto forces = SumUp(Generate(drawn, method));
    for (const auto& [place, force] : SumUp(Generate(whole, method)))
      EXPECT_GT(forces.at(place), 0.985 * force) << testing::PrintToString(place);
  }
}

// A long house is drawn as two blocks with hip roofs. The western roof ends vertically where it meets the eastern one.
// Wind along the ridge causes no suction on the hip of the eastern roof that is behind the western roof.
TEST(JoinedBlocks, HaveNoSuctionOnAHipBehindAnotherRoof) {
  const RegionScope region(REGION::Canada);
  WStructure drawn = Build({{0, 60, 120}, 30, true, 1, WRoofStyle::Hip, 15});
  ASSERT_TRUE(drawn.blocks.ChangePanelType(*drawn.blocks[0], Side::East, WRoofPanelType::Joined, true));
  drawn.blocks[0]->BuildRoofPanels();
  const auto forces = SumUp(Generate(drawn, Methods[5]));
  for (const auto& [place, force] : SumUp(Generate(Build({{0, 120}, 30, true, 1, WRoofStyle::Hip, 15}), Methods[5])))
    if (place[0] == 1) EXPECT_GT(forces.at(place), 0.999 * force) << testing::PrintToString(place);
}

// A block next to a house with a low roof is moved into the house by 2 in. This hardly reduces the wind, since the wall
// below the low slope keeps its wide end zone.
TEST(JoinedBlocks, KeepTheirWindWhenABlockMovesByTwoInches) {
  const RegionScope region(REGION::Canada);
  const auto feet = [](float length) { return ToInternalLength(length, Imperial, Scale::Foot); };
  const StoreyDefaults storey{feet(8), feet(1), feet(1)};
  WStructure house;
  ResetStoreys(house, storey);
  house.blocks.AddNewBlock({0, 0}, {feet(47), feet(22)}, house.storeys, 1, {Gable, 5, 0})->SetRidge(WRidge::AlongY);
  WBlock& beside = *house.blocks.AddNewBlock({feet(28), feet(-17)}, {feet(57), 0}, house.storeys, 1, {Gable, 14, 0});
  beside.SetRidge(WRidge::AlongX);
  for (const int block : {0, 1}) SetLevelCount(house, block, 3, storey);
  for (int level = 1; level <= 3; ++level) SetUpLevel(house, level, {});
  UpdateShearLines(house, {});
  house.site.wind.pressure = 0.5f;
  house.site.wind.exposure = 0;
  const auto before = SumUp(Generate(house, Methods[5]));
  beside.MoveTo(beside.GetOrigin().x, beside.GetOrigin().y + feet(2 / 12.0f));
  for (WBlock* block : house.blocks) block->BuildRoofPanels();
  const auto after = SumUp(Generate(house, Methods[5]));
  for (const auto& [place, force] : before) EXPECT_GT(after.at(place), 0.98 * force) << testing::PrintToString(place);
}

// The expected forces are from a separate calculation, which follows rays along the wind through houses of two blocks.
// On each ray, only the wind on the first and on the last surface counts.
TEST(JoinedBlocks, HaveNoLessWindOnAnyStoreyThanARayCalculation) {
  struct Block {
    float west, east, south, north;  // sides of the block, ft
    WRoofStyle roof;
    float slope;
    int levels;
    WRidge ridge;
  };
  struct Case {
    const char* fault;  // what the program once did wrong
    Method method;
    Block blocks[2];
    WFaceIndex from;  // where the wind comes from
    int level;        // the lowest storey whose wind counts
    double least;     // the force must not be smaller, lb or N
  };
  constexpr auto AlongX = WRidge::AlongX, AlongY = WRidge::AlongY;
  const Case cases[] = {{"the pull on a steep roof in front replaced a smaller one",
                         Methods[1],
                         {{0, 46, 0, 58, Gable, 24, 3, AlongY}, {-6, 13, 0, 58, Gable, 45, 2, AlongY}},
                         WFaceIndex::West,
                         3,
                         9119},
                        {"a roof that relieves the house in one place had no pull elsewhere",
                         Methods[1],
                         {{0, 28, 0, 59, Gable, 17, 2, AlongY}, {3, 32, -5, 35, Gable, 25, 2, AlongY}},
                         WFaceIndex::East,
                         2,
                         8884},
                        {"the wall behind a flat roof counted as one below it",
                         Methods[5],
                         {{0, 29, 0, 32, Flat, 0, 1, AlongX}, {4, 20, 0, 36, WRoofStyle::Hip, 19, 2, AlongY}},
                         WFaceIndex::West,
                         1,
                         26800},
                        {"slopes in one plane were pulled twice",
                         Methods[5],
                         {{0, 24, 0, 55, Gable, 15, 1, AlongX}, {0, 36, 0, 33, Gable, 15, 1, AlongX}},
                         WFaceIndex::South,
                         1,
                         4210},
                        {"roofs were pulled behind a lower one that comes out of them",
                         Methods[5],
                         {{0, 28, 0, 43, Gable, 43, 1, AlongY}, {0, 39, 2, 41, Gable, 13, 2, AlongY}},
                         WFaceIndex::West,
                         2,
                         7951},
                        {"a hip behind a gable was pulled more than the gable",
                         Methods[5],
                         {{0, 33, 0, 50, WRoofStyle::Hip, 19, 1, AlongX}, {0, 32, -40, 0, Gable, 32, 1, AlongY}},
                         WFaceIndex::South,
                         1,
                         15700},
                        {"the corner behind a wing relieved the house",
                         Methods[5],
                         {{0, 55, 0, 30, Gable, 16, 1, AlongY}, {0, 17, -13, 0, Flat, 0, 1, AlongX}},
                         WFaceIndex::East,
                         1,
                         5129}};
  for (const Case& each : cases) {
    SCOPED_TRACE(each.fault);
    const RegionScope region(each.method.region);
    const auto inches = [](float length) { return ToInternalLength(length, Imperial, Scale::Inch); };
    const StoreyDefaults storey{inches(96), inches(10), inches(13.75f)};
    WStructure house;
    ResetStoreys(house, storey);
    for (const Block& block : each.blocks) {
      WBlock* made = house.blocks.AddNewBlock({inches(12 * block.west), inches(12 * block.south)},
                                              {inches(12 * block.east), inches(12 * block.north)}, house.storeys, 1,
                                              {block.roof, block.slope, 0});
      if (block.roof != Flat) made->SetRidge(block.ridge);
    }
    for (int i : {0, 1}) SetLevelCount(house, i, each.blocks[i].levels, storey);
    for (int level = 1; level <= each.blocks[0].levels || level <= each.blocks[1].levels; ++level)
      SetUpLevel(house, level, {});
    UpdateShearLines(house, {});
    const bool us = each.method.region == REGION::USA;
    house.site.wind.speed = 115 * 63360 / 3600.0f;
    house.site.wind.pressure = 0.45f;
    house.site.wind.exposure = us ? 3 : 1;
    std::map<WLateralCase, double> forces;
    const LoadGenerationResult result = Generate(house, each.method);
    for (const WLoad* load : result.structure->loads) {
      const bool windward = load->GetFace() == each.from && load->GetWindSide() == WWindSide::Side1;
      const bool leeward = load->GetWindSide() == WWindSide::Side0 &&
                           static_cast<int>(load->GetFace()) % 2 == static_cast<int>(each.from) % 2 &&
                           load->GetFace() != each.from;
      if (load->GetLoadType() == WLoadType::WindShear && (windward || leeward) && load->GetLevel() >= each.level &&
          load->GetPattern() != WLoadPattern::B1 && load->GetCaseSlot() != WLateralCase::Minimum)
        forces[load->GetCaseSlot()] += load->GetTotal();
    }
    ASSERT_EQ(forces.size(), 2);  // for winds on two corners
    for (const auto& [corner, force] : forces) EXPECT_GT(force, 0.985 * each.least);
  }
}

// A house of two storeys stands behind a block of one storey whose roof is higher than the house. Wind over this block
// reaches neither the wall nor the slope of the house behind it, so nothing reduces the suction on the leeward side of
// the house. All this suction acts on the upper storey.
TEST(JoinedBlocks, HaveTheFullLeewardSuctionOnAShelteredUpperStorey) {
  const auto feet = [](float length) { return ToInternalLength(length, Imperial, Scale::Foot); };
  for (const Method& method : {Methods[1], Methods[5]}) {
    SCOPED_TRACE(method.name);
    const RegionScope region(method.region);
    const StoreyDefaults storey{feet(8), feet(1), feet(1)};
    WStructure house;
    ResetStoreys(house, storey);
    house.blocks.AddNewBlock({0, 0}, {feet(60), feet(60)}, house.storeys, 1, {Gable, 18, 0})->SetRidge(WRidge::AlongX);
    house.blocks.AddNewBlock({0, feet(-40)}, {feet(60), 0}, house.storeys, 1, {Gable, 55, 0})->SetRidge(WRidge::AlongX);
    for (const int block : {0, 1}) SetLevelCount(house, block, 2 - block, storey);
    for (int level = 1; level <= 2; ++level) SetUpLevel(house, level, {});
    UpdateShearLines(house, {});
    house.site.wind.speed = 105 * 63360 / 3600.0f;
    house.site.wind.pressure = 0.5f;
    const LoadGenerationResult made = Generate(house, method);
    std::map<WLateralCase, std::array<double, 2>> forces;  // for each corner: whole force, leeward part
    for (const WLoad* load : made.structure->loads) {
      const auto* wind = dynamic_cast<const WWindLoad*>(load);
      if (!wind || wind->GetLevel() != 2 || wind->GetPattern() != WLoadPattern::A1) continue;
      const bool isLee = wind->GetFace() == WFaceIndex::North && wind->GetWindSide() == WWindSide::Side0;
      if (!isLee && (wind->GetFace() != WFaceIndex::South || wind->GetWindSide() != WWindSide::Side1)) continue;
      forces[wind->GetCaseSlot()][0] += wind->GetTotal();
      if (isLee) forces[wind->GetCaseSlot()][1] += wind->GetTotal();
    }
    ASSERT_EQ(forces.size(), 2);
    for (const auto& [corner, force] : forces) EXPECT_GT(force[0], force[1]);
  }
}

// One part of a house with a flat roof has a hip roof of 24 degrees, and is drawn as a block inside the first block.
// The wall that both blocks share has the higher of their wind pressures, that for the hip roof: CpCg is 1.42 instead
// of 1.15 (NBC figure 4.1.7.6-A, zone 1E).
TEST(JoinedBlocks, OneInsideTheOtherHaveTheHigherWindOnTheirCommonWall) {
  const RegionScope region(REGION::Canada);
  const auto feet = [](float length) { return ToInternalLength(length, Imperial, Scale::Foot); };
  const StoreyDefaults storey{feet(8), feet(1), feet(1)};
  std::map<float, float> most;  // greatest pressure on the southern walls, by slope of the hip roof
  for (const float slope : {0.0f, 24.0f}) {
    WStructure house;
    ResetStoreys(house, storey);
    house.blocks.AddNewBlock({0, 0}, {feet(40), feet(40)}, house.storeys, 1, {Flat, 0, 0});
    house.blocks.AddNewBlock({feet(-40), 0}, {0, feet(40)}, house.storeys, 1, {Flat, 0, 0});
    if (slope > 0)
      ASSERT_TRUE(
          house.blocks.AddNewBlock({0, 0}, {feet(30), feet(30)}, house.storeys, 1, {WRoofStyle::Hip, slope, 0}));
    for (int block = 0; block < house.blocks.GetSize(); ++block) SetLevelCount(house, block, 1, storey);
    SetUpLevel(house, 1, {});
    UpdateShearLines(house, {});
    house.site.wind.pressure = 0.5f;
    const LoadGenerationResult made = Generate(house, Methods[5]);
    for (const WLoad* load : made.structure->loads)
      if (const auto* wind = dynamic_cast<const WWindLoad*>(load);
          wind && wind->GetLoadType() == WLoadType::WindShear && wind->GetFace() == WFaceIndex::South &&
          Has(wind->target, WindTarget::Wall))
        most[slope] = std::max(most[slope], wind->pressure);
  }
  EXPECT_NEAR(most[24] / most[0], 1.42f / 1.15f, 1e-3);
}

// The east wall is below the gable of one block, and also below a slope of the other block, which has 30 degrees. So
// the coefficient GCpf of the slope applies: 0.56 by ASCE 7-16 figure 28.3-1, and not 0.40 as below gables. This also
// holds if the roofs were moved slightly off their walls.
TEST(JoinedBlocks, HaveTheWindOfASlopeThatEndsNearTheWall) {
  const RegionScope region(REGION::USA);
  const auto feet = [](float length) { return ToInternalLength(length, Imperial, Scale::Foot); };
  const StoreyDefaults storey{feet(8), feet(1), feet(1)};
  struct Case {
    int moved;
    float x, y;
  };
  for (const Case& each : {Case{0, 0, 0}, {1, 1, 1}, {1, -1, -1}, {1, 0.4f, 0}, {0, -0.5f, 0}, {0, 1, -1}}) {
    SCOPED_TRACE(testing::Message() << "block " << each.moved << " by " << each.x << ", " << each.y);
    WStructure house;
    ResetStoreys(house, storey);
    house.blocks.AddNewBlock({0, 0}, {feet(29), feet(40)}, house.storeys, 1, {Gable, 30, 0})->SetRidge(WRidge::AlongX);
    house.blocks.AddNewBlock({0, feet(13)}, {feet(29), feet(43)}, house.storeys, 1, {Gable, 30, 0})
        ->SetRidge(WRidge::AlongY);
    SetUpLevel(house, 1, {});
    UpdateShearLines(house, {});
    WBlock& moved = *house.blocks[each.moved];
    moved.MoveTo(moved.GetOrigin().x + feet(each.x), moved.GetOrigin().y + feet(each.y));
    moved.BuildRoofPanels();
    house.site.wind.speed = 105 * 63360 / 3600.0f;
    const LoadGenerationResult made = Generate(house, Methods[1]);
    float least = 0;  // the smallest coefficient along the wall, without its end zones
    for (const WindPressureSteps& steps : made.windSteps) {
      const auto& wind = dynamic_cast<const WWindLoad&>(*made.structure->loads[steps.load]);
      if (wind.GetFace() == WFaceIndex::East && wind.GetWindSide() == WWindSide::Side1 && !steps.minimum &&
          wind.GetLoadType() == WLoadType::WindShear && wind.GetPattern() != WLoadPattern::B1 &&
          Has(wind.target, WindTarget::Wall) && !Has(wind.target, WindTarget::GableEnd | WindTarget::EndZone) &&
          wind.GetStart() < feet(25) && wind.GetEnd() > feet(25))
        least = least == 0 ? steps.external[0] : std::min(least, steps.external[0]);
    }
    EXPECT_FLOAT_EQ(least, 0.56f);
  }
}

// The roof of a house 60 ft long continues over a block 12 ft long. The end zone at this end of the building is 0.2 x
// 40 ft wide in the US, and 6 m in Canada. It includes a part of the roof of the house.
TEST(JoinedBlocks, HaveAnEndZoneOnARoofThatContinuesOverThem) {
  for (const Method& method : {Methods[1], Methods[5]}) {
    SCOPED_TRACE(method.name);
    const RegionScope region(method.region);
    const auto feet = [](float length) { return ToInternalLength(length, Imperial, Scale::Foot); };
    WStructure house = Build({{0, 60, 72}, 40, true, 1, Gable, 25});
    house.blocks[1]->SetRidge(WRidge::AlongY);
    house.blocks[1]->BuildRoofPanels();
    ASSERT_TRUE(house.blocks.JoinRoofTo(*house.blocks[0], *house.blocks[1], false, false));
    float start = feet(72);
    const LoadGenerationResult made = Generate(house, method);
    for (const WLoad* load : made.structure->loads)
      if (const auto* wind = dynamic_cast<const WWindLoad*>(load);
          wind && wind->GetLoadType() == WLoadType::WindShear && wind->GetBlockIndex() == 0 &&
          wind->GetFace() == WFaceIndex::North && wind->GetWindSide() == WWindSide::Side0 &&
          Has(wind->target, WindTarget::Roof) && Has(wind->target, WindTarget::EndZoneAtEnd))
        start = std::min(start, wind->GetStart());
    EXPECT_NEAR(start, feet(72) - (IsUSA() ? feet(8) : 6000), 1);
  }
}
}  // namespace
