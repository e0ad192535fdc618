#include "tests/layoutapp/report/FirstPage.h"
#include "tests/layoutapp/report/ReportHouse.h"
#include "tests/member/Country.h"

// Here of a house that fails; LayoutRuns asks the same of the examples, which pass.
TEST(FirstPage, HasTheNumbersOfTheTablesBehindIt) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    ReportHouse house;
    house.GenerateAll();
    house.Design();
    EXPECT_FALSE(house.results.design->passed);
    ExpectFirstPageToFollowTables(house.Write());
    // NBC table C-2: q (1/50) of Vancouver.
    EXPECT_EQ(house.WriteText().find("Wind pressure q = 0.45 kPa.") != std::string::npos, region == REGION::Canada);
  }
}
