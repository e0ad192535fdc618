// Compares the strength of groups of nails, screws and bolts between wood members with hand calculations. Also tests
// the tables of moisture factors and specific gravities for these groups.
#include <gtest/gtest.h>

#include "common/connections/DowelDesign.h"
#include "common/connections/DowelGroups.h"
#include "common/units/RegionScope.h"
#include "platform/core/Profile.h"

namespace {

// Bolts of 1/2 in through two members of 1.5 in, with a specific gravity of 0.5. Yield mode II gives 483 lb
// for each bolt. The strength of a group is calculated with the angle factor for loads perpendicular to the
// grain, 1.25, which reduces this to 387 lb.
TEST(DowelGroups, InTheUSHaveTheCountTimesTheWeakestYieldMode) {
  const RegionScope region(REGION::USA);
  const WoodToWoodFastening bolts{FastenerCount(2, 3, true), 0.5f, 4, 1.5f, 1.5f, 0.5f, 0.5f};
  EXPECT_NEAR(TQRLateralValue(bolts, 45000, false), 8 * 386.6f, 2);
  EXPECT_NEAR(TQRLateralValuePerpendicular(0.5f, 1.5f, 1.5f, 0.5f), 218, 1);  // the published value is 220 lb
  EXPECT_FLOAT_EQ(MainPenetration({1, 0.25f, 3, 1.5f, 1.5f, 0.5f, 0.5f, true}), 1.25f);
}

// A nail of 3.25 mm through a panel of 12.5 mm and 51 mm into wood: yield mode (d) gives 628 N.
// A bolt of 12.7 mm through plies of 38 mm: with an embedding strength of 8.067 MPa, yield mode
// (f) gives 8.067 x 12.7 x 76 / 5 = 1557 N.
TEST(DowelGroups, InCanadaHaveTheWeakestYieldMode) {
  const RegionScope region(REGION::Canada);
  const WoodToWoodFastening nails{2, 3.25f, 63.5f, 89, 12.5f, 0.42f, 0.42f};
  EXPECT_NEAR(CSADowelLateralResistance(nails, {.panelSideMember = true}) * StoredForceFactor, 2 * 628, 2);
  EXPECT_NEAR(CSABoltLateralResistance(0.42f, 12.7f, 38, 1, 1, 2), 0.8f * 2 * 1557, 2);
}

// A lag screw with a root diameter of 0.173 in has the reduction term KD = 2.23 of a nail. Perpendicular to the grain,
// its strength is also divided by 1.25, unlike that of a nail.
TEST(DowelGroups, OfLagScrewsUseTheirRootDiameterForTheAngleToGrain) {
  TQRDowel screw{0.173f, 70000, 4465, 87000, 2, 0.25f, 1.25f};
  const float asNail = YieldLimitValue(screw);
  screw.isRootDiameter = true;
  EXPECT_NEAR(asNail, 189, 1);
  EXPECT_NEAR(YieldLimitValue(screw), 151, 1);
}

TEST(DowelGroups, LoseMostStrengthInWoodThatShrinksBetweenFasteners) {
  EXPECT_EQ(ServiceConditionFactor(104, 0.5f, 1, 3, true), 1);
  EXPECT_EQ(ServiceConditionFactor(104, 0.5f, 1, 3, false), 0.4f);
  EXPECT_EQ(ServiceConditionFactor(104, 0.5f, 2, 1, true), 0.4f);
  EXPECT_EQ(ServiceConditionFactor(104, 0.2f, 2, 1, true), 0.7f);
  EXPECT_EQ(FactorByFastenerCase(CSAFastenerType::Bolt, CSAMoisture::WetAndGreen, true), 0.27f);
}

TEST(DowelGroups, FindTheDensityOfASpeciesByItsGroup) {
  Profile profile("");
  profile.SetInt("Species", "NumSpecies", 3);
  profile.SetInt("Species3", "NumNames", 1);
  profile.Set("Species3", "Name1", "S-P-F");
  const SpeciesLists lists(profile);
  const int group = lists.GetSpeciesGroup("S-P-F");
  EXPECT_EQ(GetSpecificGravity(0, group), 0.42f);
  EXPECT_EQ(GetSpecificGravity(2, group, GetMSRGravityClass(group, 2, 11700.9f)), 0.42f);
  EXPECT_EQ(GetSpecificGravity(2, group, GetMSRGravityClass(group, 2, 13101)), 0.5f);
  EXPECT_EQ(GetSpecificGravity(0, lists.GetSpeciesGroup("s-p-f")), 0);
}

}  // namespace
