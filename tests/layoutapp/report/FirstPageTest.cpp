#include "layoutapp/report/Verdict.h"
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

// If gypsum board counts, R is 2 or 2.5 in place of 6.5 or 7, and the seismic loads are about three times as large.
TEST(FirstPage, NamesAReductionFactorForGypsumBoard) {
  const Country usa(REGION::USA);
  ReportHouse house(DrawPlainHouse());
  house.AddQuake(100);
  for (const auto& [R, told] : {std::pair(std::array{2.0f, 2.0f}, "category D, R = 2."),
                                std::pair(std::array{2.5f, 6.5f}, "category D, R = 2.5 (N-S) and 6.5 (E-W)."),
                                std::pair(std::array{6.5f, 6.5f}, "category D.")}) {
    house.content.structure.site.seismic.R = R;
    house.Design();
    EXPECT_PRED_FORMAT2(testing::IsSubstring, told, house.WriteText());
  }
}

// Advice to leave the thickness open would lead nowhere: the program has no strength for any thickness of siding.
TEST(FirstPage, LumberSidingNeedsAnEnteredCapacity) {
  const Country usa(REGION::USA);
  DesignedHouse house;
  for (WShearWall* wall : house.structure.walls)
    wall->sides[0].sheathing.material = SheathingMaterial::HorizontalLumber;
  const std::string message = WriteClosingMessage(house.Design(100, WLoadType::WindShear));
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "no strength of lumber siding: enter the capacity of such a wall", message);
  EXPECT_EQ(message.find("Choose (unknown)"), std::string::npos);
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
