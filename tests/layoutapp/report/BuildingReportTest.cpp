// The report as a document: what stands in it, in both countries and both systems of units.
#include <gtest/gtest.h>

#include "common/units/RegionScope.h"
#include "layoutapp/report/BuildingReport.h"
#include "tests/building/House.h"

namespace {

std::string WriteReport(UNIT_SYSTEM display) {
  LayoutContent content;
  content.structure = MakeHouse();
  ReportChoice choice;
  choice.settings.format.UnitSystem = display;
  const SetRevert system(DisplayUnitSystem, display);
  return Describe(BuildBuildingReport(BuildingReportInput(content, {}, choice)));
}

}  // namespace

// Walls of 8 ft on floors of 10 in, above a foundation of 2 ft.
TEST(BuildingReport, ListsTheLevelsFromTheTop) {
  const RegionScope usa(REGION::USA);
  EXPECT_NE(WriteReport(Imperial).find("== Story Information\n"
                                       "# Hold-down\n"
                                       "# Story | Floor/Ceiling | Wall | Length subject to | Bolt\n"
                                       "# Elev [ft] | Depth [in] | Height [ft] | shrinkage [in] | length [in]\n"
                                       "Ceiling | 19.67 | 0.0\n"
                                       "Level 2 | 11.67 | 10.0 | 8.00 | 13.750 | 14.500\n"
                                       "Level 1 | 2.83 | 10.0 | 8.00 | 13.750 | 14.500\n"
                                       "Foundation | 2.00\n"),
            std::string::npos);
  EXPECT_NE(WriteReport(Metric).find("# Elev [m] | Depth [mm] | Height [m] | shrinkage [mm] | length [mm]\n"
                                     "Ceiling | 5.99 | 0\n"
                                     "Level 2 | 3.56 | 254 | 2.44 | 349.3 | 368.3\n"),
            std::string::npos);
}
