#include <gtest/gtest.h>

#include "building/structure/BuildingPeriods.h"
#include "common/units/RegionScope.h"
#include "tests/building/SmallBuilding.h"

namespace {

// The foundation lies at 24 in, the middle of the roof 130 in and half its rise above the ground.
TEST(BuildingPeriods, ByTheHeight) {
  RegionScope us(REGION::USA);
  SmallBuilding house;
  house.structure.blocks[0]->rise = 2 * (30 * 12 + 24 - 130);  // hn is 30 ft
  EXPECT_NEAR(GetHeightAboveBase(house.structure), 360, 0.01);
  EXPECT_NEAR(GetApproximatePeriod(house.structure, 0, house.settings), 0.256, 0.001);
  const SiteFacts facts = GetSiteFacts(house.structure, house.structure.site, house.settings);
  EXPECT_NEAR(facts.directions[1].periodLimit, 1.4 * 0.256, 0.001);  // SD1 above 0.3
  EXPECT_EQ(facts.directions[0].planDimension, 480);
  EXPECT_EQ(GetShearLineSpacing(house.structure, 0), 480);
  EXPECT_EQ(facts.enclosure, 0);
}

TEST(BuildingPeriods, CanadaCountsTheRoofOfOneStorey) {
  RegionScope canada(REGION::Canada);
  for (int levels : {1, 2}) {
    SmallBuilding house(levels);  // in millimetres here: 10 m high, 480 mm between the lines
    house.structure.blocks[0]->rise = 2 * (10024 - house.structure.blocks[0]->GetEaveElevation());
    house.settings.nbcEdition = 2015;
    const float roof = levels == 1 ? 0.004f * 0.48f : 0;
    EXPECT_NEAR(GetApproximatePeriod(house.structure, 0, house.settings), 0.281 + roof, 0.001);
    EXPECT_NEAR(GetPeriodUpperLimit(house.structure, 0, house.structure.site, house.settings), 0.562, 0.001);
  }
}

}  // namespace
