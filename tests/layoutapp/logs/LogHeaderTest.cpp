#include <gtest/gtest.h>

#include "building/site/WBuildingSite.h"
#include "common/edition/Program.h"
#include "common/edition/ProgramVersion.h"
#include "common/units/RegionScope.h"
#include "layoutapp/logs/LogHeader.h"

TEST(LogHeader, ContainsTheBuildingAndItsCode) {
  const RegionScope canada(REGION::Canada);
  const SetRevert<ProgramId> program(RunningProgram, ProgramId::Tolvane);
  std::tm time{.tm_isdst = -1};
  time.tm_year = 126, time.tm_mon = 11, time.tm_mday = 7, time.tm_hour = 9, time.tm_min = 5, time.tm_sec = 3;
  LayoutResults results;
  results.settings.design.nbcEdition = 2020;
  const WStructure building;
  EXPECT_EQ(WriteLogHeader(LogKind::Torsion,
                           {results, building, results.settings, "/home/user/50% house.qswc", std::mktime(&time)}),
            "                   Tolvane Torsional Analysis\n50% house.qswc\t\t\tDec. 7, 2026  09:05:03\t\t\tVersion " +
                GetProgramVersion().versionText + "\n\nDesign Code: National Building Code of Canada 2020\n\n");
}
