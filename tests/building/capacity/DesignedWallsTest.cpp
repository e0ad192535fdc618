#include "tests/building/capacity/DesignedHouse.h"

namespace {
constexpr WDiaphragmMode Flexible = WDiaphragmMode::Flexible;
constexpr DesignRow Seismic = DesignRow::SeismicSide1;
constexpr int East = 1;

TEST(WallDesign, ChoosesWhatSuffices) {
  const Country country(REGION::USA);
  DesignedHouse house;
  // 400 x 20 x 0.7 = 5600 lb on 30 ft: 187 lb/ft; 2000: 933 lb/ft
  const BuildingDesignResults light = house.Design(400), heavy = house.Design(2000);
  const WallDesign &first = light.walls[East].designs(Seismic, Flexible),
                   &second = heavy.walls[East].designs(Seismic, Flexible);
  EXPECT_EQ(first.shear, CheckStatus::Passed);
  EXPECT_NEAR(first.unitShear * 12, 186.7, 0.1);
  EXPECT_EQ(first.construction.sides[0].fastening.edgeSpacing, 6);
  EXPECT_GT(first.construction.sides[0].sheathing.thickness, 0);
  EXPECT_GT(second.unitCapacity, first.unitCapacity);
  EXPECT_LT(second.construction.sides[0].fastening.edgeSpacing, 6);
}

TEST(WallDesign, ReportsWhatCannotBeKnown) {
  const Country country(REGION::USA);
  DesignedHouse house;
  SheathingSide& side = house.structure.walls[East]->sides[0];
  side.sheathing.material = SheathingMaterial::HorizontalLumber;
  side.sheathing.thickness = 0.75f;
  const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
  EXPECT_EQ(results.walls[East].designs(DesignRow::WindSide1, Flexible).shear, CheckStatus::Failed);
  EXPECT_TRUE(HasFinding(results.findings, FindingCode::NoPublishedValue));
}

TEST(WallDesign, InCanadaNailsPanelsAndHolddowns) {
  const Country country(REGION::Canada);
  DesignedHouse house;
  for (WShearWall* wall : house.structure.walls) wall->sides[0].sheathing.material = SheathingMaterial::Osb;
  const BuildingDesignResults results = house.Design(600);
  const WallDesign& design = results.walls[East].designs(Seismic, Flexible);
  EXPECT_EQ(design.shear, CheckStatus::Passed) << design.ratio;
  EXPECT_GE(design.construction.sides[0].sheathing.thickness, 12);  // the thinnest whose stiffness is known
  EXPECT_GT(design.construction.sides[0].sheathing.panelMark, 0);
  EXPECT_EQ(design.holddownFactor, 1);
}

// 15/32 in Structural I, 8d at 6 in, one side, on D.Fir-L: 785 / 2.8 lb/ft against earthquakes.
void BuildAlike(DesignedHouse& house) {
  for (WShearWall* wall : house.structure.walls) {
    SheathingSide& side = wall->sides[0];
    side.sheathing.material = SheathingMaterial::StructuralI;
    side.sheathing.thickness = 15 / 32.0f;
    side.fastening.size = 8;
    side.fastening.edgeSpacing = 6;
    side.fastening.fieldSpacing = 12;
    wall->studModel.SetSpecies("D.Fir-L");
  }
}

// 30 ft with a door of 4 x 7 ft: 8 x 360 / (3 x 4 x 7 x 12 ...) by hand below.
TEST(WallTypes, PerforatedWallsLoseByTheirOpenings) {
  const Country country(REGION::USA);
  DesignedHouse house;
  BuildAlike(house);
  house.structure.walls[East]->type = WallType::Perforated;
  house.AddOpening(East, 120, 168, 24, 72);  // 4 x 4 ft
  const BuildingDesignResults results = house.Design(200);
  const WallDesign& design = results.walls[East].designs(Seismic, Flexible);
  const double factor = 30.0 * 8 / (3 * 16 + 26 * 8);  // L h / (3 Ao + h sum Li)
  EXPECT_NEAR(design.perforationFactor, factor, 1e-4);
  EXPECT_NEAR(design.capacity, 785 / 2.8 * factor * 26, 2);
  EXPECT_NEAR(design.ratio, 200 * 20 * 0.7 / design.capacity, 1e-4);
}

// A force V on a wall of 30 ft: the pier of 8 ft beside a window of 6 ft carries V / 30 over its own length and half
// of the window's, when both piers ... are alike.
TEST(WallTypes, ForceTransferIsJudgedByTheWeakestPart) {
  const Country country(REGION::USA);
  DesignedHouse house;
  BuildAlike(house);
  house.structure.walls[East]->type = WallType::ForceTransfer;
  house.AddOpening(East, 144, 216, 36, 84);  // 12 ft of wall on either side
  const BuildingDesignResults results = house.Design(200);
  const WallDesign& design = results.walls[East].designs(Seismic, Flexible);
  // Beside the window 15 ft of force on 12 ft of wall; above and below it the couple V h / L over 4 ft of height.
  const double strength = 785 / 2.8, beside = strength * 30 * 12 / 15, above = strength * 30 * 4 / 8;
  EXPECT_NEAR(design.capacity, std::min(beside, above), 2);
  EXPECT_NEAR(design.ratio, 200 * 20 * 0.7 / design.capacity, 1e-4);
}

TEST(WallTypes, ProprietaryWallsHaveWhatTheirMakerSays) {
  const Country country(REGION::USA);
  DesignedHouse house;
  WShearWall& wall = *house.structure.walls[East];
  wall.type = WallType::Proprietary;
  wall.proprietary.capacity = {5000, 4000};
  const BuildingDesignResults results = house.Design(500);  // 7000 lb
  const WallDesign& design = results.walls[East].designs(Seismic, Flexible);
  EXPECT_NEAR(design.capacity, 4000, 0.5);
  EXPECT_EQ(design.shear, CheckStatus::Failed);
  EXPECT_TRUE(HasFinding(results.findings, FindingCode::WallFailed));

  wall.proprietary.notDesigned = true;
  const BuildingDesignResults trusted = house.Design(500);
  EXPECT_EQ(trusted.walls[East].designs(Seismic, Flexible).shear, CheckStatus::NotChecked);
  EXPECT_TRUE(HasFinding(trusted.findings, FindingCode::WallUnchecked));
}
}  // namespace
