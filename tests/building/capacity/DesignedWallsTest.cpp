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
}  // namespace
