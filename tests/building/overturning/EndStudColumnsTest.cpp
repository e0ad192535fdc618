#include <gtest/gtest.h>

#include "building/overturning/EndStudColumns.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {

struct Studs {
  float height, depth;  // inches: height of the wall, nominal depth of its studs
  int count = 2;
  float strength = 0;  // column strength in lb or kN, calculated by hand
  float moisture = 0.1f;
  int temperatureRange = 0;
  bool sheathed = true;
};

// Compares the column strength of end studs with the values in `rows`. The studs are S-P-F of grade No.2 or No.1/No.2.
void Check(std::initializer_list<Studs> rows, const char* grade, float unit) {
  for (const Studs& row : rows) {
    SCOPED_TRACE(&row - rows.begin());
    DesignedHouse house;
    LayoutDesignSettings& settings = house.input.settings.design;
    settings.moisture[LayoutDesignSettings::InService] = row.moisture;
    settings.temperatureRange = row.temperatureRange;
    WShearWall& wall = *house.structure.walls[0];
    wall.SetTopElevation(wall.GetBaseElevation() + Inches(row.height));
    wall.sides[0].sheathing.material = row.sheathed ? SheathingMaterial::StructuralI : SheathingMaterial::NoSheathing;
    ASSERT_TRUE(wall.studModel.data.product.SetGrade(grade));
    ASSERT_TRUE(wall.studModel.data.product.SetWidth(2, SizeForm::Nominal));
    ASSERT_TRUE(wall.studModel.data.product.SetDepth(row.depth, SizeForm::Nominal));
    WProgress progress;
    const LateralRun run(house.structure, house.input, progress);
    EXPECT_NEAR(GetColumnStrength(run, *run.structure.walls[0], 0, row.count) / unit, row.strength,
                0.002f * row.strength);
  }
}

// The expected strengths follow from TQR 3.7.1 with Fc 1150 psi, Emin 510 000 psi, CF 1.15 and CD 1.6.
TEST(EndStuds, HaveTheColumnStrengthOfTheUsStandard) {
  const Country country(REGION::USA);
  Check({{96, 4, 2, 5490},
         {120, 4, 2, 3605},
         {120, 4, 3, 4840, 0.25f},          // wet wood: CM is 0.8 for Fc, 0.9 for Emin
         {120, 4, 2, 3227, 0.1f, 1},        // hot wood: Ct is 0.8 for Fc, 0.9 for Emin
         {96, 4, 2, 2467, 0.1f, 0, false},  // without sheathing: nailed studs buckle in the plane of the wall, Kf 0.6
         {180, 4, 2, 0}},                   // too slender to resist anything: le/d is more than 50
        "No.2", 1);
}

// The expected strengths follow from O86 6.5.5 with fc 11.5 MPa, E05 6500 MPa and KD 1.15.
TEST(EndStuds, HaveTheColumnStrengthOfTheCanadianStandard) {
  const Country country(REGION::Canada);
  Check({{120, 4, 2, 22.77f}, {120, 6, 2, 77.31f}, {120, 4, 2, 19.59f, 0.25f}}, "No.1/No.2", 1000);
}

}  // namespace
