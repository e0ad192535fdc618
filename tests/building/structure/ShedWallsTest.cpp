// Tests walls below the high, vertical side of a shed roof. They extend up to the roof.
#include "building/structure/GableHeight.h"
#include "building/structure/PieceRulesOnLine.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {
constexpr int North = 0, East = 1, South = 2, West = 3;
constexpr float Storey = 96, Rise = 93.6f;  // inches

// Gives the building of 40 x 30 ft a shed roof that rises to the north by 7.8 ft.
void AddShedRoof(WStructure& structure) {
  WBlock& shed = *structure.blocks[0];
  shed.SetFlatRoof(false);
  shed.SetRidge(WRidge::AlongX);
  shed.SetRidgeCoordinate(shed.GetSideCoordinate(Side::North));
  shed.rise = Inches(Rise);
  shed.RecomputePlaneSlopes();
  for (const int end : {East, West}) {
    shed.panels[end].type = WRoofPanelType::Gable;
    shed.panels[end].slope = WRoofPanel::Vertical;
  }
  shed.BuildRoofPanels();
}

TEST(ShedWalls, ExtendUpToTheRoof) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    DesignedHouse house;
    AddShedRoof(house.structure);
    const PieceRules rules = GetPieceRules(house.structure, house.input.settings.design, 3, -1, 1);
    // The gable above the east wall doesn't belong to the wall, so this wall is only as high as the storey.
    for (const int face : {North, East, South}) {
      WShearWall& wall = *house.structure.walls[face];
      Sheathe(wall, 6);
      const float height = face == North ? Storey + Rise : Storey;
      EXPECT_NEAR(GetResistingHeight(wall, rules), Inches(height), Inches(0.01f)) << face;
      // The height of a segment of 42 in is 2.3 times its length, or 4.5 times below the high side of the roof.
      EXPECT_EQ(IsSegmentExcluded(wall, Inches(42), WForceGroup::Wind, rules), face == North) << face;
      EXPECT_FALSE(IsSegmentExcluded(wall, Inches(60), WForceGroup::Wind, rules)) << face;
    }
  }
}

TEST(ShedWalls, HaveTheStoreyHeightBelowAnotherStorey) {
  const Country country(REGION::USA);
  DesignedHouse house;
  AddShedRoof(house.structure);
  house.structure.storeys.emplace_back(3, Inches(236), 0.0f, Inches(Storey));
  AddWall(house.structure, {0, Inches(360)}, {Inches(480), Inches(360)}, 2);
  EXPECT_EQ(GetRiseToShedRoof(house.structure, *house.structure.walls[North]), 0);
}

// ASCE 7 table 12.12-1: the drift limit is 0.025 hsx. For a wall that extends up to the
// roof, hsx is the whole height of the wall.
TEST(ShedWalls, HaveTheDriftLimitOfTheirWholeHeight) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.structure.rigidAnalysis = false;
  house.input.defaultHolddown = MakeElasticHolddown();
  for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 4);
  const auto design = [&] { return house.Design(200, WLoadType::Seismic, WFaceIndex::West); };
  const BuildingDesignResults level = design();
  AddShedRoof(house.structure);
  const BuildingDesignResults shed = design();
  const auto getSteps = [](const BuildingDesignResults& results, int face) {
    return results.walls[face].segments[0].cases(DesignRow::SeismicSide1, WDiaphragmMode::Flexible).deflection[1];
  };
  EXPECT_NEAR(getSteps(shed, North).height, Storey + Rise, 0.01);
  EXPECT_NEAR(getSteps(shed, South).height, Storey, 0.01);
  EXPECT_GT(getSteps(shed, North).total, 1.5f * getSteps(level, North).total);
  for (const StoreyDrift& drift : shed.storeys[0].drifts) {
    if (drift.force.direction != 1 || !IsSeismic(drift.force.GetRow())) continue;
    const bool ofHighWall = drift.wall == North;
    EXPECT_NEAR(drift.limit, 0.025f * (Storey + (ofHighWall ? Rise : 0)), 0.01);
    const float north = getSteps(shed, North).total / (Storey + Rise), south = getSteps(shed, South).total / Storey;
    EXPECT_EQ(ofHighWall, north > south) << "the wall that drifts most for its height";
  }
}
}  // namespace
