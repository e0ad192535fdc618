// Tests walls below the high side and below the ends of a shed roof. They extend up to the roof.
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
    for (const int face : {North, East, South}) {
      WShearWall& wall = *house.structure.walls[face];
      Sheathe(wall, 6);
      const float height = face == South ? Storey : Storey + Rise;
      EXPECT_NEAR(GetResistingHeight(wall, rules), Inches(height), Inches(0.01f)) << face;
      // The height of a segment of 42 in is 2.3 times its length, or 4.5 times below the highest part of the roof.
      EXPECT_EQ(IsSegmentExcluded(wall, Inches(42), WForceGroup::Wind, rules), face != South) << face;
      EXPECT_FALSE(IsSegmentExcluded(wall, Inches(60), WForceGroup::Wind, rules)) << face;
    }
  }
}

// The east wall is 30 ft long, and the roof above it rises to the north from 96 to 189.6 in. Two segments of 42 in are
// at the ends of this wall, and a wide one is in the middle. Each is as high as the roof over its higher end. A
// perforated wall resists forces as a whole, so all of its segments are as high as the wall.
TEST(ShedWalls, HaveSegmentsAsHighAsTheRoofAboveThem) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    DesignedHouse house;
    AddShedRoof(house.structure);
    WShearWall& wall = *house.structure.walls[East];
    Sheathe(wall, 6);
    house.AddOpening(East, 42, 90, 0, 80);
    house.AddOpening(East, 270, 318, 0, 80);
    const PieceRules rules = GetPieceRules(house.structure, house.input.settings.design, 3, -1, 1);
    const std::array<float, 3> ends{42, 270, 360};  // the higher end of each segment, in inches from the low side
    std::vector<WallPiece> pieces = GetPieces(wall);
    ASSERT_EQ(pieces.size(), ends.size());
    for (size_t i = 0; i < ends.size(); ++i) {
      wall.type = WallType::Segmented;
      EXPECT_NEAR(GetResistingHeight(wall, pieces[i], rules), Inches(Storey + Rise * ends[i] / 360), Inches(0.01f))
          << i;
      EXPECT_EQ(IsSegmentExcluded(wall, pieces[i], WForceGroup::Wind, rules), i == 2) << i;
      wall.type = WallType::Perforated;
      EXPECT_NEAR(GetResistingHeight(wall, pieces[i], rules), Inches(Storey + Rise), Inches(0.01f)) << i;
    }
  }
}

TEST(ShedWalls, HaveTheStoreyHeightBelowAnotherStorey) {
  const Country country(REGION::USA);
  DesignedHouse house;
  AddShedRoof(house.structure);
  house.structure.storeys.emplace_back(3, Inches(236), 0.0f, Inches(Storey));
  AddWall(house.structure, {0, Inches(360)}, {Inches(480), Inches(360)}, 2);
  const WShearWall& wall = *house.structure.walls[North];
  EXPECT_EQ(GetRiseToShedRoof(house.structure, wall, wall.GetStart(), wall.GetEnd()), 0);
  EXPECT_EQ(GetRiseToShedRoof(house.structure, wall, wall.GetStart(), wall.GetStart() + Inches(12)), 0) << "its end";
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
