// Checks the log of a design as an engineer with a pocket calculator would: from the printed numbers.
#include <gtest/gtest.h>

#include <sstream>

#include "common/edition/Program.h"
#include "common/units/Units.h"
#include "layoutapp/logs/RunLogs.h"
#include "tests/building/capacity/DesignedHouse.h"
#include "tests/layoutapp/TolvaneTexts.h"

namespace {

// Returns the words of the first line below `heading` that begins with `first`.
std::vector<std::string> FindRow(const std::string& text, const std::string& heading, const std::string& first) {
  std::istringstream lines(text.substr(std::min(text.find(heading), text.size())));
  for (std::string line; std::getline(lines, line);) {
    std::istringstream words(line);
    std::vector<std::string> row;
    for (std::string word; words >> word;) row.push_back(word);
    if (!row.empty() && row[0] == first) return row;
  }
  ADD_FAILURE() << first << " is not below " << heading << "\n" << text;
  return std::vector<std::string>(20, "0");
}

std::string WriteLog(const DesignedHouse& house, const BuildingDesignResults& designed) {
  LayoutResults results;
  results.design = std::make_shared<BuildingDesignResults>(designed);
  static_cast<LayoutParts&>(results.settings) = house.input.settings;
  const RunLog* log = FindRunLog(LayoutTab::WallDesignLog);
  EXPECT_TRUE(log && log->ofDesign && log->extension == std::string(".tvd"));
  return log ? WriteRunLog(*log, results, "") : std::string();
}

class WallDesignLog : public testing::Test {
 protected:
  WallDesignLog()
      : country_(REGION::Canada), units_(DisplayUnitSystem, Metric), program_(RunningProgram, ProgramId::Tolvane) {}

  TolvaneTexts texts_;
  Country country_;
  SetRevert<UNIT_SYSTEM> units_;
  SetRevert<ProgramId> program_;
};

TEST_F(WallDesignLog, ContainsTheFactorsOfAWallsStrength) {
  DesignedHouse house;
  const std::string text = WriteLog(house, house.Design(150));
  EXPECT_NE(text.find("Detailed Shearwall Design"), std::string::npos);

  EXPECT_NE(text.find("Hs ends at the roof   "), std::string::npos)
      << "a column begins where the one before it has ended";

  // The strength of nails per length, Vhd/Ls, is the product phi vd JD Js Jus.
  const auto nails = FindRow(text, "Nailing:", "Ext");
  const double vd = std::stod(nails[2]), Js = std::stod(nails[3]), Jus = std::stod(nails[4]);
  EXPECT_NEAR(std::stod(nails[1]), 0.8 * vd * 1.3 * Js * Jus, 0.02);

  // The factor Jhd applies to each side, whose strength is at most that of its panels.
  const auto panel = FindRow(text, "Panel Buckling:", "1"), segment = FindRow(text, "Jhd and Vrs:", "1");
  const double held = std::stod(segment[2]), factor = std::stod(segment[6]), resistance = std::stod(segment[7]);
  EXPECT_NEAR(resistance, std::min(held * factor, std::stod(panel[4])), 0.05);

  const size_t title = text.find("Vr = ", text.find("SHEARLINE"));
  EXPECT_NEAR(std::stod(text.substr(title + 5)), std::stod(segment[9]) * std::stod(segment[1]), 0.5);
}

// Only rigid diaphragms rotate a building. The walls perpendicular to the force
// get their forces from this rotation alone.
TEST_F(WallDesignLog, ListsEveryWallThatHasAForce) {
  DesignedHouse house;
  for (const bool oneForBoth : {false, true}) {
    house.input.settings.design.worstDiaphragm = oneForBoth;
    const std::string text = WriteLog(house, house.Design(150));
    for (const char* line : {"SHEARLINE 1,", "SHEARLINE 2,", "SHEARLINE A,", "SHEARLINE B,"})
      EXPECT_NE(text.find(line), std::string::npos) << line << oneForBoth;
  }
}

// The log says that the panels of a wall buckle if they do so under any seismic force, even if the
// tables show the results for another force.
TEST_F(WallDesignLog, ReportsAWallThatFailsUnderAnySeismicForce) {
  DesignedHouse house;
  BuildingDesignResults designed = house.Design(150);
  const std::string complies = "Ductile nail failure mode governs", buckles = "panel buckling governs";
  EXPECT_NE(WriteLog(house, designed).find(complies), std::string::npos);
  for (WallResults& wall : designed.walls)
    wall.designs(DesignRow::SeismicSide0, WDiaphragmMode::Flexible).sides[0].buckles = true;
  house.input.settings.design.worstDiaphragm = true;
  const std::string text = WriteLog(house, designed), line = text.substr(text.find("SHEARLINE 1,"), 3000);
  EXPECT_NE(line.find(buckles), std::string::npos) << line;
  EXPECT_EQ(line.find(complies), std::string::npos) << line;

  // For the weaker earthquake of NBC 2020, nails needn't fail before the panels buckle.
  house.structure.generation.earthquake = SeismicRun::Frequent;
  house.input.seismicRun = SeismicRun::Frequent;
  EXPECT_EQ(WriteLog(house, house.Design(150)).find(complies), std::string::npos);
}

TEST_F(WallDesignLog, ReportsWhyAWallHasNoStrength) {
  DesignedHouse house;
  for (WShearWall* wall : house.structure.walls) {
    wall->sides[0].sheathing.material = SheathingMaterial::GypsumBoardTypeX;
    wall->sides[0].sheathing.thickness = 12.5f;
    wall->spacing = 600;
  }
  const std::string unpublished = "no strength is published for the sheathing on these studs";
  EXPECT_NE(WriteLog(house, house.Design(150)).find(unpublished), std::string::npos);

  // If the stiffness of panels is unknown, as that of plywood with four plies, so is the force under which they buckle.
  for (WShearWall* wall : house.structure.walls) {
    wall->sides[0].sheathing.material = SheathingMaterial::SoftwoodPlywood;
    wall->sides[0].sheathing.plies = 2;
    wall->spacing = 400;
  }
  const std::string text = WriteLog(house, house.Design(150));
  EXPECT_NE(text.find(unpublished), std::string::npos) << text;
  for (const char* verdict : {"panel buckling governs", "Ductile nail failure mode governs"})
    EXPECT_EQ(text.find(verdict), std::string::npos) << text;
}

TEST_F(WallDesignLog, IsEmptyForEditionsBeforeNailStrengths) {
  DesignedHouse house;
  house.input.settings.design.o86Edition = 2009;
  EXPECT_EQ(WriteLog(house, house.Design(150)), "");
}

}  // namespace
