#include <gtest/gtest.h>

#include "building/generation/gravity/GravityLoads.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/structure/BuildingQueries.h"
#include "building/structure/LevelOutline.h"
#include "building/structure/PlanShape.h"
#include "common/units/RegionScope.h"
#include "tests/building/SmallBuilding.h"

namespace {

using Corners = std::vector<WPoint>;  // corners of an outline, in ft
using Rect = std::array<float, 4>;    // low x, low y, high x, high y

struct Drawing {
  struct Block {
    Rect plan;
    int levels = 1;
    bool coversOpenGround = false;
  };
  std::vector<Block> blocks;
  std::vector<Corners> walls = {};  // exterior walls, as lines from corner to corner
  std::vector<Corners> upperWalls = {}, topWalls = {};
};

WStructure Build(const Drawing& drawing) {
  WStructure house;
  int levels = 1;
  for (const Drawing::Block& block : drawing.blocks) levels = std::max(levels, block.levels);
  for (int level = 1; level <= levels + 1; ++level)
    house.storeys.emplace_back(level, 106.0f * static_cast<float>(level - 1), 10, 96);
  for (const auto& [plan, blockLevels, coversOpenGround] : drawing.blocks) {
    WBlock& block = *house.blocks.Add(std::make_unique<WBlock>());
    block.SetUp(WPoint(plan[0], plan[1]) * 12, WPoint(plan[2], plan[3]) * 12, house.storeys, blockLevels,
                {WRoofStyle::Flat});
    block.coversOpenGround = coversOpenGround;
  }
  int level = 0;
  for (const auto* walls : {&drawing.walls, &drawing.upperWalls, &drawing.topWalls}) {
    ++level;
    for (const Corners& corners : *walls)
      for (size_t i = 1; i < corners.size(); ++i)
        house.walls[AddWall(house, corners[i - 1] * 12, corners[i] * 12, level)]->interior = WFrameInterior::Exterior;
  }
  UpdateShearLines(house, {});
  return house;
}

std::vector<Rect> GetParts(const WStructure& house, int level) {
  std::vector<Rect> parts;
  const LevelOutline outline = FindOutlines(house).at(static_cast<size_t>(level - 1));
  for (const auto& [low, high] : outline.parts) parts.push_back({low[0] / 12, low[1] / 12, high[0] / 12, high[1] / 12});
  std::ranges::sort(parts);
  return parts;
}

const Corners Square{{0, 0}, {40, 0}, {40, 40}, {0, 40}, {0, 0}};
const Corners Ell{{0, 0}, {40, 0}, {40, 20}, {20, 20}, {20, 40}, {0, 40}, {0, 0}};
const std::vector<Rect> PartsOfEll{{0, 0, 20, 40}, {0, 0, 40, 20}};
const Corners RecessedEntry{{0, 0}, {16, 0}, {16, 8}, {24, 8}, {24, 0}, {40, 0}, {40, 40}, {0, 40}, {0, 0}};
const std::vector<Rect> PartsBesideEntry{{0, 0, 16, 40}, {0, 8, 40, 40}, {24, 0, 40, 40}};

// A block is always a rectangle. If the user has moved some of the exterior walls, the walls
// may enclose a smaller area than the block.
TEST(LevelOutline, IsTheAreaThatExteriorWallsEnclose) {
  const RegionScope us(REGION::USA);
  struct Case {
    const char* name;
    Drawing drawing;
    std::vector<Rect> parts;
    bool closed = true;
  };
  const Rect plan{0, 0, 40, 40};
  for (const Case& each : std::vector<Case>{
           {"a square", {{{plan}}, {Square}}, {plan}},
           {"an L", {{{plan}}, {Ell}}, PartsOfEll},
           {"the same, of two blocks", {{{{0, 0, 40, 20}}, {{0, 20, 20, 40}}}, {Ell}}, PartsOfEll},
           {"a T",
            {{{plan}}, {{{0, 20}, {10, 20}, {10, 0}, {30, 0}, {30, 20}, {40, 20}, {40, 40}, {0, 40}, {0, 20}}}},
            {{0, 20, 40, 40}, {10, 0, 30, 40}}},
           {"a U",
            {{{plan}}, {{{0, 0}, {40, 0}, {40, 40}, {30, 40}, {30, 20}, {10, 20}, {10, 40}, {0, 40}, {0, 0}}}},
            {{0, 0, 10, 40}, {0, 0, 40, 20}, {30, 0, 40, 40}}},
           {"a court between four blocks",
            {{{{0, 0, 40, 10}}, {{0, 30, 40, 40}}, {{0, 10, 10, 30}}, {{30, 10, 40, 30}}},
             {Square, {{10, 10}, {30, 10}, {30, 30}, {10, 30}, {10, 10}}}},
            {{0, 0, 10, 40}, {0, 0, 40, 10}, {0, 30, 40, 40}, {30, 0, 40, 40}}},
           {"a room within exterior walls",
            {{{plan}}, {Square, {{10, 10}, {30, 10}, {30, 30}, {10, 30}, {10, 10}}}},
            {plan}},
           {"an interior wall that is called exterior", {{{plan}}, {Ell, {{0, 20}, {20, 20}}}}, PartsOfEll},
           {"a cut corner", {{{plan}}, {{{0, 0}, {40, 0}, {40, 30}, {30, 40}, {0, 40}, {0, 0}}}}, {plan}},
           {"a house of skew walls", {{{plan}}, {{{20, 0}, {40, 20}, {20, 40}, {0, 20}, {20, 0}}}}, {plan}},
           {"an L with a skew wall",
            {{{plan}}, {{{0, 0}, {40, 0}, {40, 20}, {25, 20}, {20, 25}, {20, 40}, {0, 40}, {0, 0}}}},
            {{0, 0, 20, 40}, {0, 0, 25, 25}, {0, 0, 40, 20}}},
           {"a wall that ends 1/2 in before the next",
            {{{plan}}, {{Ell.begin(), Ell.end() - 1}, {{0, 40}, {0, 0.04f}}}},
            PartsOfEll},
           {"one that sticks out 6 in",
            {{{plan}}, {Ell, {{20, 20}, {19.5f, 20}}, {{40, 20}, {40, 20.5f}}}},
            PartsOfEll},
           {"a recessed entry", {{{plan}}, {RecessedEntry}}, PartsBesideEntry},
           {"one that the roof covers", {{{plan, 1, true}}, {RecessedEntry}}, {plan}},
           {"a carport", {{{plan}, {{40, 0, 60, 20}}}, {Square}}, {{0, 0, 40, 40}, {0, 0, 60, 20}}},
           {"one that is drawn into the house",
            {{{plan}, {{30, 0, 60, 20}}}, {Square}},
            {{0, 0, 40, 40}, {0, 0, 60, 20}}},
           {"an open side", {{{plan}}, {{Ell.begin(), Ell.end() - 1}}}, {plan}, false},
           {"an open garage beside a house",
            {{{plan}, {{40, 0, 60, 20}}}, {Square, {{40, 0}, {60, 0}, {60, 20}}}},
            {{0, 0, 40, 40}, {40, 0, 60, 20}},
            false},
           {"a fence", {{{plan}}, {Ell, {{40, 20}, {40, 30}}}}, {plan}, false},
           {"a skew fence", {{{plan}}, {Ell, {{40, 20}, {30, 30}}}}, {plan}, false},
           {"no walls", {{{plan}, {{40, 0, 60, 20}}}, {}}, {{0, 0, 40, 40}, {0, 0, 60, 20}}},
           {"no blocks", {{}, {Square}}, {}, false}}) {
    SCOPED_TRACE(each.name);
    const WStructure house = Build(each.drawing);
    EXPECT_EQ(GetParts(house, 1), each.parts);
    EXPECT_EQ(FindOutlines(house).at(0).closed, each.closed);
  }
}

TEST(LevelOutline, IncludesTheGroundBelowUpperLevels) {
  const RegionScope us(REGION::USA);
  const Rect plan{0, 0, 40, 40};
  const WStructure entry = Build({{{plan, 2}}, {RecessedEntry}, {Square}});
  EXPECT_EQ(GetParts(entry, 1), std::vector{plan});

  const Rect garage{40, 0, 60, 20};
  const WStructure lower = Build({{{plan, 2}, {garage}}, {Square, {{40, 0}, {60, 0}, {60, 20}, {40, 20}}}, {Square}});
  EXPECT_EQ(GetParts(lower, 1), (std::vector<Rect>{plan, {0, 0, 60, 20}}));
  EXPECT_EQ(GetParts(lower, 2), std::vector{plan});

  // The third storey projects beyond the second one. The floor below it reaches as far, but not the floor of the
  // second.
  const Corners narrow{{0, 0}, {30, 0}, {30, 40}, {0, 40}, {0, 0}};
  const WStructure tower = Build({{{plan, 3}}, {narrow}, {narrow}, {Square}});
  EXPECT_EQ(GetParts(tower, 1), (std::vector<Rect>{{0, 0, 30, 40}}));
  EXPECT_EQ(GetParts(tower, 2), std::vector{plan});
  const WStructure overEntry = Build({{{plan, 3}}, {RecessedEntry}, {Square}, {Square}});
  EXPECT_EQ(GetParts(overEntry, 1), std::vector{plan});

  // Exterior walls are missing on the upper level, so nobody knows how far it extends. Its outline is then that of its
  // block, but the lower level isn't taken to be covered.
  const WStructure open = Build({{{plan, 2}}, {Ell}, {{Ell.begin(), Ell.end() - 1}}});
  EXPECT_EQ(GetParts(open, 1), PartsOfEll);
  EXPECT_EQ(GetParts(open, 2), std::vector{plan});
}

// Irregularities and floor areas are those of the area within the exterior walls, not those of the blocks.
TEST(LevelOutline, DecidesOnIrregularitiesAndFloorAreas) {
  const RegionScope us(REGION::USA);
  const Rect plan{0, 0, 40, 40};
  const WStructure ell = Build({{{plan}}, {Ell}});
  EXPECT_TRUE(HasReentrantCorner(ell));
  EXPECT_EQ(GetFloorArea(ell, 1), 1200 * 144);
  EXPECT_FALSE(HasReentrantCorner(Build({{{plan, 1, true}}, {Ell}})));

  const Corners half{{0, 0}, {20, 0}, {20, 40}, {0, 40}, {0, 0}};
  const WStructure setback = Build({{{plan, 2}}, {Square}, {half}});
  EXPECT_TRUE(HasSetback(setback));
  EXPECT_FALSE(HasReentrantCorner(setback));
  EXPECT_EQ(GetFloorArea(setback, 2), 800 * 144);
  EXPECT_FALSE(HasSetback(Build({{{plan, 2}}, {Square}, {Square}})));
}

// The floor above a level is as large as the storey that stands on it. Its dead load is computed for this area.
TEST(LevelOutline, FloorsHaveWeightOnlyBelowAStorey) {
  const RegionScope us(REGION::USA);
  const Corners half{{0, 0}, {20, 0}, {20, 40}, {0, 40}, {0, 0}};
  WLoadGenerationPreferences preferences;
  preferences.SetAll(true);
  for (const auto& [upper, area] : {std::pair(Square, 1600), {Ell, 1200}, {half, 800}}) {
    WStructure house = Build({{{{0, 0, 40, 40}, 2}}, {Square}, {upper}});
    MakeSurfaceLoads(house, {preferences});
    const float load = preferences.GetGravityIntensity(GravityKind::Floor);
    EXPECT_FLOAT_EQ(GetWeightFrom(house, 1, WLoadSource::FloorDead), load * static_cast<float>(area) * 144);
  }
}

// Before version 16 of the rules for generated loads, the weight of a floor was computed for its whole block. If the
// storey on the floor is smaller than the block, the program asks the user to generate the seismic loads again.
TEST(LevelOutline, OfASmallerStoreyNeedsNewSeismicLoadsInOlderFiles) {
  const RegionScope us(REGION::USA);
  const Rect plan{0, 0, 40, 40};
  struct Case {
    Drawing drawing;
    bool older;
  };
  for (const auto& [drawing, older] : std::vector<Case>{{{{{plan, 2}}, {Square}, {Ell}}, true},
                                                        {{{{plan, 2}}, {Ell}, {Ell}}, true},
                                                        {{{{plan, 2}}, {Square}, {Square}}, false},
                                                        {{{{plan, 2, true}}, {Square}, {Ell}}, false},
                                                        {{{{plan}}, {Ell}}, false}}) {
    const WStructure house = Build(drawing);
    EXPECT_EQ(AreOfOlderRules(house, WLoadType::Seismic, 15), older);
    EXPECT_FALSE(AreOfOlderRules(house, WLoadType::Seismic, 16));
    EXPECT_FALSE(AreOfOlderRules(house, WLoadType::WindShear, 15));
  }
}

}  // namespace
