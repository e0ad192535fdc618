#include "layoutapp/report/WhatToBuild.h"
#include "tests/building/capacity/DesignedHouse.h"
#include "tests/layoutapp/report/FirstPage.h"
#include "tests/layoutapp/report/ReportHouse.h"
#include "tests/member/Country.h"

// The first page must have the same numbers as the tables of the report, also for a house that fails. LayoutRuns
// checks this for the examples, which pass.
TEST(FirstPage, HasTheSameNumbersAsTheTables) {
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

// The first page says which details the user can switch off to get a shorter
// report. It names only those that are still on.
TEST(FirstPage, SaysWhichDetailsCanBeSwitchedOff) {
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

// The first page lists the materials of walls that resist shear. Nails at 2 in need 3x framing at
// panel joints (LTRP table 4.3A). If a door leaves only 12 in of wall on each side, the wall resists
// nothing, and its nails at 6 in aren't listed.
TEST(FirstPage, ListsMaterialsOfWallsThatResistShear) {
  const Country usa(REGION::USA);
  for (const bool hasDoor : {false, true}) {
    DesignedHouse house;
    for (int i = 0; i < house.structure.walls.GetSize(); ++i)
      house.structure.walls[i]->sides[0].fastening.edgeSpacing = i == 1 ? 6 : 2;
    if (hasDoor) house.AddOpening(1, 12, house.structure.walls[1]->GetLength() - 12, 0, 80);
    std::string lines;
    for (const std::string& line : DescribeWhatToBuild(house.Design(100), house.input.settings.design)) lines += line;
    EXPECT_PRED_FORMAT2(testing::IsSubstring, "3x at panel joints", lines);
    EXPECT_EQ(lines.find("at 6\" (edges)") == std::string::npos, hasDoor) << lines;
  }
}
