// Recomputes the forces of shear lines from the printed numbers, as an engineer would.
#include <gtest/gtest.h>

#include <sstream>

#include "building/design/RigiditySearch.h"
#include "building/lateral/FindingCode.h"
#include "common/edition/Program.h"
#include "layoutapp/logs/TorsionLog.h"
#include "platform/core/Text.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {
std::string Design(DesignedHouse& house, float plf, LayoutResults& results) {
  results.design = std::make_shared<const BuildingDesignResults>(house.Design(plf));
  static_cast<LayoutParts&>(results.settings) = house.input.settings;
  return WriteTorsionLog({results, *results.design->structure, results.settings, "house"});
}

// Returns the number after a symbol, in or after the line that contains the given words.
double ReadAfter(const std::string& text, const std::string& symbol, const std::string& words) {
  const size_t line = text.find(words), found = line == std::string::npos ? line : text.find(symbol, line);
  EXPECT_NE(found, std::string::npos) << words << "\n" << text;
  return found == std::string::npos ? 0 : std::stod(text.substr(found + symbol.size()));
}

class LevelAnalysisLog : public testing::TestWithParam<REGION> {
  const SetRevert<ProgramId> program_{RunningProgram, ProgramId::Tolvane};
  Country country_{GetParam()};
};
INSTANTIATE_TEST_SUITE_P(Countries, LevelAnalysisLog, testing::Values(REGION::USA, REGION::Canada));

TEST_P(LevelAnalysisLog, ContainsAllNumbersOfTheForceInAShearLine) {
  DesignedHouse house;
  house.AddOpening(3, 60, 200, 0, 80);  // the west wall is less stiff
  house.input.defaultHolddown = MakeElasticHolddown();
  house.structure.walls[0]->ends[1].holddown = NoRestraint;  // the north wall is less stiff under forces from one side
  LayoutResults results;
  const std::string log = Design(house, 100, results);
  const std::string text = log.substr(std::min(log.find("RIGID DIAPHRAGMS"), log.size()));
  const double F = ReadAfter(text, "): ", "Total Load F"), Kt = ReadAfter(text, "Ktx:", "Total Rigidity"),
               J = ReadAfter(text, "Jtx:", "used in design"),
               more = IsUSA() ? ReadAfter(text, "ea): ", "T+ = F*(et + ea)")
                              : ReadAfter(text, "eax): ", "T+ = F*(etx + eax)");
  EXPECT_NE(more, 0);
  std::istringstream rows(text.substr(std::min(text.find(std::string(83, '-') + "\n"), text.size() - 84) + 84));
  double direct = 0;
  int lines = 0;
  for (std::string row; std::getline(rows, row) && !row.empty(); ++lines) {
    std::istringstream cells(row);
    std::string name;
    double K = 0, di = 0, li = 0, Fi = 0, Fdi = 0, less = 0, torsion = 0, Fti = 0;
    cells >> name >> K >> di >> li >> Fi >> Fdi >> less >> torsion >> Fti;
    EXPECT_TRUE(cells) << row;
    const double step = IsCanada() ? 0.02 : 2;
    if (Fdi != 0) EXPECT_NEAR(Fdi, F * K / Kt, step) << row;
    EXPECT_NEAR(std::abs(torsion), std::abs(more * K * li / J), step) << row;
    EXPECT_NEAR(Fi, Fdi + Fti, step) << row;
    direct += Fdi;
  }
  EXPECT_EQ(lines, 4) << text;
  EXPECT_NEAR(direct, F, 0.001 * F);
  EXPECT_NE(log.find("TORSIONAL SENSITIVITY"), std::string::npos);
  EXPECT_EQ(log.find("FLEXIBLE DIAPHRAGMS") != std::string::npos, IsCanada());

  EXPECT_EQ(log.find("several distributions"), std::string::npos);
  BuildingDesignResults larger = *results.design;
  larger.findings.push_back(
      {.level = 1, .detail = FindingDetail::LargestOfSeveralForces, .subject = LargestOfSeveralForces});
  results.design = std::make_shared<const BuildingDesignResults>(std::move(larger));
  const std::string explained = WriteTorsionLog({results, *results.design->structure, results.settings, "house"});
  EXPECT_NE(explained.find("several distributions"), std::string::npos);
}

// Suction on a steep roof may push a level against the direction of the wind. The log shows this force as negative,
// unless the user has switched off the signs of loads.
TEST_P(LevelAnalysisLog, FollowsTheSettingForTheSignsOfLoads) {
  DesignedHouse house;
  house.input.defaultHolddown = MakeElasticHolddown();
  LayoutResults results;
  Design(house, 100, results);
  BuildingDesignResults backwards = *results.design;
  double force = 0;
  for (StoreyResults& storey : backwards.storeys)
    for (LevelAnalysis& analysis : storey.levelAnalyses) {
      force = std::max<double>(force, analysis.total);
      analysis.total *= -1;
      for (LevelAnalysis::Line& line : analysis.lines) line.total *= -1, line.direct *= -1;
    }
  ASSERT_GT(force, 0);
  results.design = std::make_shared<const BuildingDesignResults>(std::move(backwards));
  for (const bool shown : {true, false}) {
    results.settings.options.showLoadSigns = shown;
    const std::string log = WriteTorsionLog({results, *results.design->structure, results.settings, "house"});
    const std::string text = log.substr(std::min(log.find("RIGID DIAPHRAGMS"), log.size()));
    EXPECT_EQ(ReadAfter(text, "): ", "Total Load F") < 0, shown);
  }
}
}  // namespace
