// Checks the logs of load generation as an engineer with a pocket calculator would: from the printed numbers.
#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <iterator>
#include <sstream>

#include "building/generation/GenerateLoads.h"
#include "common/edition/Program.h"
#include "common/units/QuantityText.h"
#include "common/units/RegionScope.h"
#include "layoutapp/logs/SeismicLog.h"
#include "layoutapp/logs/WindLog.h"
#include "platform/core/Text.h"
#include "tests/building/House.h"

namespace {

// Reads the table below a line of headings. A cell ends where its heading does.
class PrintedTable {
 public:
  PrintedTable(const std::string& text, const std::string& headings) {
    std::istringstream lines(text.substr(std::min(text.find(headings), text.size())));
    const size_t start = text.rfind('\n', text.find(headings)) + 1;
    headings_ = text.substr(start, text.find('\n', start) - start);
    std::string line;
    std::getline(lines, line);
    std::getline(lines, line);
    while (std::getline(lines, line) && line.starts_with("  ")) rows_.push_back(line);
  }
  size_t GetSize() const { return rows_.size(); }
  std::string Get(size_t row, const std::string& heading) const {
    const size_t end = (" " + headings_ + " ").find(" " + heading + " ") + heading.size();
    const std::string line = rows_.at(row).substr(0, end);
    return line.substr(line.rfind(' ') + 1);
  }
  double Read(size_t row, const std::string& heading) const {
    double value = 0;
    EXPECT_TRUE(ParseNumber(Get(row, heading), value)) << heading << ": " << Get(row, heading) << "\n" << rows_.at(row);
    return value;
  }

 private:
  std::string headings_;
  std::vector<std::string> rows_;
};

// Reads a table of the wind log. The first word of each row belongs to the first heading, and so on.
class WindTable {
 public:
  WindTable(const std::string& text, const std::string& title) {
    std::istringstream lines(text.substr(std::min(text.find("Lev", text.find(title)), text.size())));
    std::string line;
    std::getline(lines, line);
    headings_ = Split(line);
    std::getline(lines, line);
    while (std::getline(lines, line) && !line.empty()) {
      rows_.push_back(Split(line));
      EXPECT_EQ(rows_.back().size(), headings_.size()) << line;
    }
  }
  size_t GetSize() const { return rows_.size(); }
  bool Has(const std::string& heading) const { return std::ranges::find(headings_, heading) != headings_.end(); }
  double Read(size_t row, const std::string& heading) const {
    const auto column = std::ranges::find(headings_, heading) - headings_.begin();
    double value = 0;
    EXPECT_TRUE(ParseNumber(rows_.at(row).at(column), value)) << heading;
    return value;
  }

 private:
  static std::vector<std::string> Split(std::string line) {
    for (const char* two : {"North E ", "East E ", "South E ", "West E "})  // both words belong to one cell
      if (const size_t place = line.find(two); place != std::string::npos) line.erase(line.find(' ', place), 1);
    std::istringstream words(line);
    return {std::istream_iterator<std::string>(words), {}};
  }
  std::vector<std::string> headings_;
  std::vector<std::vector<std::string>> rows_;
};

class GenerationLogs : public testing::Test {
 protected:
  void Start(REGION region, int nbcEdition = -1) {
    region_.emplace(region);
    results_ = {};
    house_ = MakeHouse();
    house_.site = WBuildingSite();
    house_.loads = {};
    for (WShearWall* wall : house_.walls) {
      wall->sides[0].sheathing.material = SheathingMaterial::StructuralSheathing;
      wall->sides[1].sheathing.material = SheathingMaterial::NoSheathing;
    }
    house_.site.wind.speed = ToInternalLength(115, Imperial, Scale::Mile) / 3600;
    house_.site.wind.pressure = 0.45f;
    WSeismicData& seismic = house_.site.seismic;
    if (region == REGION::Canada) {
      seismic.acceleration = {0.848f, 0.751f, 0.425f, 0.257f, 0.08f};
      seismic.PGA = 0.369f;
      seismic.siteClass = SiteClass::C;
      seismic.Fa = seismic.Fv = 1;
    } else {
      seismic.acceleration = {1.5f, 0, 0.6f, 0, 0};
      seismic.R = {6.5f, 6.5f};
      seismic.Cd = {4, 4};
    }
    input_ = GenerationInput();
    input_.settings.design = LayoutDesignSettings();
    if (nbcEdition > 0) input_.settings.design.nbcEdition = nbcEdition;
    input_.preferences = WLoadGenerationPreferences(input_.settings.buildingDefaults.gravity);
    input_.preferences.levels = {1, 7};
  }
  LogInput Generate() {
    WProgress progress;
    const auto made = std::make_shared<LoadGenerationResult>(GenerateLoads(house_, input_, progress));
    for (const RunFinding& finding : made->findings)
      EXPECT_NE(finding.severity, RunFinding::Severity::Failure) << static_cast<int>(finding.code) << finding.subject;
    results_.generation = made;
    results_.generationSettings.design = input_.settings.design;
    return {results_, *made->structure, results_.generationSettings, "House.qsw"};
  }

  std::optional<RegionScope> region_;
  SetRevert<ProgramId> program_{RunningProgram, ProgramId::Tolvane};
  WStructure house_;
  GenerationInput input_;
  LayoutResults results_;
};

// Expects the storeys' forces to add up to V, and the printed loads of each storey to its force.
void CheckStoreys(const std::string& log, double northSouth, double eastWest) {
  const PrintedTable storeys(log, "hx (");
  ASSERT_EQ(storeys.GetSize(), 2) << log;
  const std::pair<std::string, double> directions[] = {{"N-S", northSouth}, {"E-W", eastWest}};
  for (const auto& [direction, shear] : directions) {
    double sum = 0;
    for (size_t row = 2; row-- > 0;) {
      sum += storeys.Read(row, "Fx " + direction);
      EXPECT_NEAR(storeys.Read(row, "Vx " + direction), sum, 2) << direction;
      const PrintedTable loads(log.substr(log.find(Format("loads for Level %d", row + 1))), "Dir.");
      double force = 0;
      for (size_t i = 0; i < loads.GetSize(); ++i)
        if (loads.Get(i, "Dir.") == direction)
          force += loads.Get(i, "Profile") == "Point" ? loads.Read(i, "From")
                                                      : (loads.Read(i, "From") + loads.Read(i, "To")) / 2 *
                                                            (loads.Read(i, "End") - loads.Read(i, "Start"));
      EXPECT_NEAR(force, storeys.Read(row, "Fx " + direction), 0.005 * shear) << direction << row << log;
    }
    EXPECT_NEAR(sum, shear, 2);
  }
}

TEST_F(GenerationLogs, ContainTheSeismicLoadsOfTheUnitedStates) {
  Start(REGION::USA);
  const std::string log = WriteSeismicLog(Generate());
  const PrintedTable building(log, "Ie  SDC"), shear(log, "Dir     R");
  ASSERT_EQ(building.GetSize(), 1) << log;
  ASSERT_EQ(shear.GetSize(), 2) << log;
  const std::string force = "(" + GetForceUnitLabel() + ")";
  const double W = building.Read(0, "W " + force);
  for (size_t row : {0, 1}) {
    EXPECT_NEAR(shear.Read(row, "Cscalc"), shear.Read(row, "SDS") * building.Read(0, "Ie") / shear.Read(row, "R"),
                2e-4);
    EXPECT_NEAR(shear.Read(row, "V " + force) / W, shear.Read(row, "Cs"), 3e-4);
  }
  CheckStoreys(log, shear.Read(0, "V " + force), shear.Read(1, "V " + force));
  const auto readAfter = [&](const std::string& text) {
    return std::strtod(&log.at(log.find(text) + text.size()), {});
  };
  EXPECT_NEAR(readAfter("\nTa     = ") * std::pow(readAfter("\nhn = "), 0.75), building.Read(0, "Ta"), 1e-3) << log;
}

TEST_F(GenerationLogs, ContainTheSeismicLoadsOfEachCanadianEdition) {
  for (const int edition : {2010, 2015, 2020}) {
    Start(REGION::Canada, edition);
    const std::string log = WriteSeismicLog(Generate());
    const PrintedTable shear(log, "Dir    Rd");
    ASSERT_EQ(shear.GetSize(), 2) << log;
    const double Ie = house_.site.seismic.Ie, W = shear.Read(0, "W (" + GetForceUnitLabel() + ")");
    for (size_t row : {0, 1}) {
      const double calculated =
          shear.Read(row, "S(Ta)") * shear.Read(row, "Mv") * Ie * W / shear.Read(row, "Rd") / shear.Read(row, "Ro");
      EXPECT_NEAR(shear.Read(row, "V calc") / calculated, 1, 0.002) << edition;
      const double limited = std::min(shear.Read(row, "V calc"), shear.Read(row, "V max"));
      EXPECT_EQ(shear.Read(row, "V des"), std::max(limited, shear.Read(row, "V min"))) << edition;
    }
    CheckStoreys(log, shear.Read(0, "V des"), shear.Read(1, "V des"));
  }
}

TEST_F(GenerationLogs, OfPavrelListTheSidesOfMinimumWindLoads) {
  const char* told = "The minimum wind loads of ASCE 7 27.1.5 are a separate load case, on the sides North, South.";
  for (const ProgramId program : {ProgramId::Tolvane, ProgramId::Pavrel}) {
    RunningProgram = program;
    Start(REGION::USA);
    input_.preferences.axisSelector = 2;  // generates wind in N-S direction only
    EXPECT_EQ(WriteWindLog(Generate()).find(told) != std::string::npos, program == ProgramId::Pavrel);
  }
}

TEST_F(GenerationLogs, ContainTheEnteredMinimumPressures) {
  Start(REGION::USA);
  house_.site.wind.minimumWallPressure = 9.6f;  // allowable level of 16 psf: 0.6 x 16
  house_.site.wind.minimumRoofPressure = 4.8f;
  const std::string log = WriteWindLog(Generate());
  for (const char* told : {"Minimum loads: 9.6 psf on walls, 4.8 psf on roofs", "Mag is at least 9.6 psf"})
    EXPECT_NE(log.find(told), std::string::npos) << told;
  const SetRevert metric(DisplayUnitSystem, Metric);
  EXPECT_NE(WriteWindLog(Generate()).find("Mag is at least 9.6 psf (0.46 kPa)"), std::string::npos);
}

// If the two slopes of a roof differ, the angle of either may count for both. The log says where this applies.
TEST_F(GenerationLogs, ReportTheWorstCaseOfUnequalRoofSlopes) {
  Start(REGION::Canada);
  input_.settings.design.windMethod = WWindMethod::LowRise;
  house_.blocks[0]->SetRidgeCoordinate(house_.blocks[0]->GetRidgeCoordinate() + 24);
  const LogInput log = Generate();
  const char* note = "\nWorst-case CpCg used where there are multiple blocks and eccentric ridge lines";
  EXPECT_EQ(WriteWindLog(log).find(note), std::string::npos);
  WStructure compared = log.structure;
  for (WLoad* load : compared.loads)
    if (auto* wind = dynamic_cast<WWindLoad*>(load)) wind->countedSlope = 30;
  EXPECT_NE(WriteWindLog({log.results, compared, log.settings, "House.qsw"}).find(note), std::string::npos);
}

// The log says why low roofs have no loads: an engineer who checks it by hand would miss them.
TEST_F(GenerationLogs, ExplainWhyLowRoofsHaveNoLoads) {
  for (const bool low : {false, true}) {
    Start(REGION::USA);
    input_.settings.design.windMethod = WWindMethod::AsceLowRise;
    for (WBlock* block : house_.blocks) {
      if (low) block->rise /= 2;
      block->RecomputePlaneSlopes();
      block->BuildRoofPanels();
    }
    EXPECT_EQ(WriteWindLog(Generate()).find("Suction on roofs with slopes below 22.5 degrees is not included") !=
                  std::string::npos,
              low);
  }
}

TEST_F(GenerationLogs, ReportWhichTerrainCounts) {
  Start(REGION::Canada);
  const std::pair<float, std::string> distances[] = {
      {1001, "Terrain = Rough\n"},
      {0.5f, "Terrain = Open, as rough terrain reaches only 0.5 km upwind (NBC 4.1.7.3)\n"}};
  for (const auto& [distance, told] : distances) {
    house_.site.wind.terrainDistance = distance;
    const std::string log = WriteWindLog(Generate());
    EXPECT_NE(log.find(told), std::string::npos) << log.substr(0, 2000);
  }
}

// Each pressure is the product of the factors next to it, and each load that of pressure and extent.
TEST_F(GenerationLogs, ContainTheFactorsOfEachWindPressure) {
  struct Case {
    REGION region;
    int edition;
    WWindMethod method;
    // Columns whose product is the wind pressure on the building as a whole, rather than on components.
    std::vector<std::string> factors;
  };
  const Case cases[] = {{REGION::USA, -1, WWindMethod::AsceGeneral, {"q", "Gz", "Cp"}},
                        {REGION::USA, -1, WWindMethod::AsceLowRise, {"q", "GCpf"}},
                        {REGION::Canada, 2010, WWindMethod::General, {"Ce", "Cg", "Cp"}},
                        {REGION::Canada, 2020, WWindMethod::General, {"Ce", "Ct", "Cg", "Cp"}},
                        {REGION::Canada, 2010, WWindMethod::LowRise, {"Ce", "CgCp"}},
                        {REGION::Canada, 2015, WWindMethod::LowRise, {"Ce", "Ct", "CgCp"}}};
  for (const Case& each : cases) {
    Start(each.region, each.edition);
    input_.settings.design.windMethod = each.method;
    // Generates the loads twice. The second time removes the first loads, which
    // changes the positions of others in the list.
    house_ = *Generate().results.generation->structure;
    const std::string log = WriteWindLog(Generate());
    const bool asce = each.region == REGION::USA, lowRise = input_.settings.design.IsEnvelope();
    const double site = asce ? 1 : house_.site.wind.pressure * house_.site.wind.importanceFactor;
    const auto multiply = [](const WindTable& table, size_t row, const std::vector<std::string>& factors) {
      double product = 1;
      for (const std::string& factor : factors) product *= table.Read(row, factor);
      return product;
    };
    const WindTable loads(log, "MAIN WIND"), components(log, "COMPONENTS AND");
    const std::string p = asce && lowRise ? "P" : "p";
    ASSERT_GT(loads.GetSize(), 8) << log;
    int partial = 0;
    for (size_t row = 0; row < loads.GetSize(); ++row) {
      const bool isPartial = loads.Has("Case") && loads.Read(row, "Case") == 2;
      partial += isPartial;
      // The part of the full wind pressure that acts in the case of partial wind. The log states it above the table.
      const double share = isPartial ? house_.site.wind.case2Share : 1;
      const double pressure = share * site * multiply(loads, row, each.factors);
      EXPECT_NEAR(loads.Read(row, p), pressure, 0.01 * std::abs(pressure) + 0.002) << row << log;
    }
    EXPECT_EQ(partial > 0, each.edition == 2020) << "NBC 4.1.7.9";
    ASSERT_GT(components.GetSize(), 8) << log;
    std::vector<std::string> inside{"Cei", "Cgi", "Cpi"}, outside = each.factors;
    if (each.edition >= 2015) inside.emplace_back("Ct");
    for (size_t row = 0; row < components.GetSize(); ++row) {
      constexpr double GCpi = 0.18;  // coefficient of the internal pressure in an enclosed building
      const double pressure = asce ? components.Read(row, "q") * (components.Read(row, "GCp") - GCpi)
                                   : site * (multiply(components, row, outside) - multiply(components, row, inside));
      const double printed = components.Read(row, "p");
      EXPECT_NEAR(printed, pressure, 0.01 * std::abs(pressure) + 0.002) << row << log;
      EXPECT_NEAR(components.Read(row, asce && lowRise ? "Mag(E)" : "Mag"),
                  std::max(std::abs(printed), asce ? 16.0 : 0.0), 0.002)
          << row;
    }
  }
}

// By the codes before ASCE 7, too, each pressure is the product of its factors. The
// log states the factors that have no column.
TEST_F(GenerationLogs, ContainTheFactorsOfWindPressuresByOlderCodes) {
  struct Case {
    LateralCode code;
    std::vector<std::string> factors;
    const char *procedure, *data;
    // For an essential building in a wind of 115 mph: the velocity pressure in psf, times the importance factor, and
    // the coefficient for the pressure inside.
    double pressure, inside;
  };
  const Case cases[] = {
      {LateralCode::UBC, {"Ce", "Cq"}, "Normal Force Method\n", "qs = 33.95 psf,   Iw = 1.15", 33.95 * 1.15, 0},
      {LateralCode::BOCA,
       {"Kz", "GCp"},
       "Velocity Pressure Method\n",
       "Pv = 33.86 psf,   I = 1.15",
       33.86 * 1.15,
       0.25}};
  for (const Case& each : cases) {
    Start(REGION::USA);
    input_.settings.design.SetCode(each.code);
    input_.features.upliftByBlock = true;
    input_.preferences.SelectKind(WLoadType::WindUplift, true);
    house_.site.general.importance = Importance::PostDisaster;
    house_ = *Generate().results.generation->structure;
    house_.site.wind.openings = 0;
    const std::string log = WriteWindLog(Generate());
    for (const char* text : {each.procedure, each.data}) EXPECT_NE(log.find(text), std::string::npos) << log;
    for (const char* title : {"MAIN WIND", "UPLIFT OF", "COMPONENTS AND"}) {
      const WindTable table(log, title);
      ASSERT_GE(table.GetSize(), 4) << log;
      const double inside = title[0] == 'M' ? 0 : each.inside;
      for (size_t row = 0; row < table.GetSize(); ++row) {
        const double pressure =
            each.pressure * table.Read(row, each.factors[0]) * (table.Read(row, each.factors[1]) - inside);
        EXPECT_NEAR(table.Read(row, "p"), pressure, 0.01 * std::abs(pressure) + 0.002) << row << log;
      }
    }
  }
}

}  // namespace
