// Tests which walls may stand on one shear line.
#include <gtest/gtest.h>

#include "building/structure/LineMaterials.h"
#include "building/structure/NewWalls.h"
#include "tests/building/PlainHouse.h"
#include "tests/member/Country.h"

namespace {

using enum SheathingMaterial;
using Sides = std::array<SheathingMaterial, 2>;

WShearWall MakeWall(const Sides& materials) {
  WShearWall wall;
  wall.type = WallType::Segmented;
  for (const size_t side : {0u, 1u}) wall.sides[side].sheathing.material = materials[side];
  return wall;
}

// LTRP 4.3.5.5: all walls of a line have sheathing of the same kind on a side. A side that one wall leaves bare stays
// bare if the walls match on the other side.
TEST(LineMaterials, MatchOnAtLeastOneSide) {
  const Country usa(REGION::USA);
  const struct {
    const char* about;
    Sides wall, model, expected;
  } cases[] = {{"panels of two thicknesses or grades",
                {StructuralSheathing, NoSheathing},
                {StructuralI, NoSheathing},
                {StructuralSheathing, NoSheathing}},
               {"a bare side", {StructuralI, NoSheathing}, {StructuralI, GypsumWallboard}, {StructuralI, NoSheathing}},
               {"a bare side of the model",
                {StructuralI, GypsumWallboard},
                {NoSheathing, GypsumWallboard},
                {StructuralI, GypsumWallboard}},
               {"other materials on one side",
                {StructuralI, GypsumWallboard},
                {GypsumWallboard, GypsumWallboard},
                {GypsumWallboard, GypsumWallboard}},
               {"sheathed on opposite sides",
                {StructuralI, NoSheathing},
                {NoSheathing, GypsumWallboard},
                {NoSheathing, GypsumWallboard}},
               {"sheathed on opposite sides, the other way round",
                {NoSheathing, GypsumWallboard},
                {StructuralI, NoSheathing},
                {StructuralI, NoSheathing}},
               {"a wall without sheathing",
                {NoSheathing, NoSheathing},
                {StructuralI, GypsumWallboard},
                {NoSheathing, NoSheathing}},
               {"a model without sheathing",
                {StructuralI, GypsumWallboard},
                {NoSheathing, NoSheathing},
                {StructuralI, GypsumWallboard}},
               {"plaster and gypsum board",
                {StructuralI, WireLathAndPlaster},
                {StructuralI, GypsumWallboard},
                {StructuralI, GypsumWallboard}}};
  for (const auto& c : cases) {
    WShearWall wall = MakeWall(c.wall);
    EXPECT_EQ(TakeKind(wall, MakeWall(c.model)), c.wall != c.expected) << c.about;
    for (const size_t side : {0u, 1u}) EXPECT_EQ(wall.sides[side].sheathing.material, c.expected[side]) << c.about;
    EXPECT_FALSE(TakeKind(wall, MakeWall(c.model))) << c.about;
  }
}

// The walls of a line have panels outside, or gypsum board inside in addition. A new wall with gypsum board inside only
// matches the latter, but not the former.
TEST(LineMaterials, OfANewWallMatchAllWallsOfTheLine) {
  const Country usa(REGION::USA);
  const Sides panels{StructuralI, NoSheathing}, both{StructuralI, GypsumWallboard},
      gypsum{NoSheathing, GypsumWallboard};
  for (const auto& [first, second] : {std::pair(panels, both), {both, panels}, {both, both}}) {
    WStructure structure = Build({});
    structure.walls.RemoveAll();
    for (const Sides& sides : {first, second}) {
      const float start = static_cast<float>(structure.walls.GetSize()) * 120;
      ASSERT_GE(AddWall(structure, 1, {start, 0}, {start + 96, 0}, MakeWall(sides)), 0);
    }
    UpdateShearLines(structure, {});
    const WWallArray before = structure.walls;
    const int added = AddWall(structure, 1, {240, 0}, {336, 0}, MakeWall(gypsum));
    UpdateShearLines(structure, {});
    ASSERT_EQ(structure.lines.size(), 1u);
    const bool fits = first == both && second == both;
    EXPECT_EQ(MakeNewcomersOfOneKind(structure, before).size(), fits ? 0u : 1u);
    EXPECT_EQ(structure.walls[added]->sides[0].sheathing.material, fits ? NoSheathing : StructuralI);
  }
}

}  // namespace
