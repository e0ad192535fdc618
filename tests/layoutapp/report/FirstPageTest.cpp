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

// Only details that are shown are named: who has switched a section off reads no more of it.
TEST(FirstPage, NamesTheDetailsThatCanBeLeftOut) {
  const Country usa(REGION::USA);
  ReportHouse house;
  house.GenerateAll();
  house.Design();
  const auto write = [&](bool deflection, bool displacement) {
    ReportChoice choice;
    choice.settings.design = house.settings;
    choice.settings.options.report[ReportSwitch::Deflection] = deflection;
    choice.settings.options.report[ReportSwitch::HolddownDisplacement] = displacement;
    const ReportDocument report = BuildBuildingReport(BuildingReportInput(house.content, house.results, choice));
    return Describe(*std::ranges::find(report, "Result of the Design", &DocumentSection::title));
  };
  EXPECT_NE(write(true, true).find("switch off Deflection and Hold-down Displacement under"), std::string::npos);
  EXPECT_NE(write(true, false).find("switch off Deflection under"), std::string::npos);
  EXPECT_EQ(write(false, false).find("switch off"), std::string::npos);
}
