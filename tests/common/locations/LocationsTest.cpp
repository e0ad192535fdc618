#include <gtest/gtest.h>

#include "common/locations/CanadianLocations.h"

TEST(Locations, AreInTheOrderOfStoredSettings) {
  size_t count = 0;
  for (int province = 0; province < 13; ++province) count += GetLocationNames(province).size();
  EXPECT_EQ(count, 679);
  EXPECT_EQ(GetLocationName({0, 97}), "Vancouver (City Hall)");
  EXPECT_EQ(GetLocationName({12, 15}), "Resolution Island");
  EXPECT_EQ(GetLocationName({}), "");
  EXPECT_EQ(FindProvince("PEI"), 8);
  EXPECT_TRUE(GetLocationNames(13).empty());
}

TEST(Locations, HaveTheValuesOfEachEditionOfTheCode) {
  const LocationIndex vancouver{0, 97};
  EXPECT_FLOAT_EQ(*GetSiteValue(vancouver, SiteValue::Sa02, 2014), 0.94f);
  EXPECT_FLOAT_EQ(*GetSiteValue(vancouver, SiteValue::Sa02, 2015), 0.848f);
  EXPECT_FLOAT_EQ(*GetSiteValue(FindLocation("Abbotsford"), SiteValue::Sa02, 2014), 0.99f);
  EXPECT_FLOAT_EQ(*GetSiteValue(FindLocation("Athabasca"), SiteValue::Sa20, 2014), 0.008f);
  const LocationIndex montreal = FindLocation("Montréal (City Hall)");
  EXPECT_FLOAT_EQ(*GetSiteValue(montreal, SiteValue::WindPressure, 2015), 0.42f);
  EXPECT_FLOAT_EQ(*GetSiteValue(montreal, SiteValue::WindPressure, 2020), 0.44f);
  const LocationIndex wakefield = FindLocation("Wakefield");
  EXPECT_FLOAT_EQ(*GetRoofSnow(wakefield, 2015), 0.8f * 3.1f + 0.4f);
  EXPECT_FLOAT_EQ(*GetRoofSnow(wakefield, 2020), 0.8f * 2.4f + 0.4f);
  for (int year : {2014, 2015}) {
    EXPECT_FLOAT_EQ(*GetSiteValue(vancouver, SiteValue::WindPressure, year), 0.45f);
    EXPECT_FLOAT_EQ(*GetSiteValue(vancouver, SiteValue::Sa50, year), 0.08f);
    EXPECT_FLOAT_EQ(*GetSiteValue(vancouver, SiteValue::PGV, year), 0.553f);
  }
}

TEST(Locations, UnknownValuesAreNotZero) {
  const LocationIndex agassiz = FindLocation("Agassiz");
  EXPECT_TRUE(GetSiteValue(agassiz, SiteValue::WindPressure, 2015));
  EXPECT_FLOAT_EQ(*GetSiteValue(agassiz, SiteValue::Sa02, 2015), 0.457f);
  EXPECT_FALSE(GetSiteValue(agassiz, SiteValue::Sa02, 2010));
  EXPECT_FALSE(GetSiteValue({}, SiteValue::WindPressure, 2015));
}

TEST(Locations, OfOldSettingsAreFoundByExactName) {
  EXPECT_EQ(GetLocationName(ConvertOldLocation(1)), "Grand Falls");
  EXPECT_EQ(ConvertOldLocation(1).province, 6);
  EXPECT_EQ(ConvertOldLocation(18), LocationIndex());    // not found, since the name is "Québec" now
  EXPECT_EQ(FindLocation("Victoria"), LocationIndex());  // not found, since the name in the list ends with a blank
  EXPECT_EQ(GetLocationName(FindLocation("Victoria ")), "Victoria ");
}
