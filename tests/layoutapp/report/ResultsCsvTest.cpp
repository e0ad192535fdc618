// Checks the comma-separated results: an engineer with a calculator has to find every ratio and total in them.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "layoutapp/files/LayoutFile.h"
#include "layoutapp/report/ResultsCsv.h"
#include "platform/core/Text.h"
#include "tests/Folders.h"
#include "tests/building/capacity/DesignedHouse.h"
#include "tests/layoutapp/report/ReportHouse.h"
#include "tests/member/Country.h"

namespace {

struct CsvTable {
  std::string title;
  std::vector<std::string> headings;
  std::vector<std::vector<std::string>> rows;

  size_t Find(const std::string& heading) const {
    const auto found = std::ranges::find(headings, heading);
    EXPECT_NE(found, headings.end()) << heading;
    return static_cast<size_t>(found - headings.begin());
  }
};

std::vector<std::string> ReadCells(const std::string& line) {
  std::vector<std::string> cells(1);
  bool quoted = false;
  for (const char c : line) {
    if (c == '"')
      quoted = !quoted;
    else if (c == ',' && !quoted)
      cells.emplace_back();
    else
      cells.back() += c;
  }
  for (std::string& cell : cells) cell = Trim(cell);
  return cells;
}

std::vector<CsvTable> ReadTables(const std::string& text) {
  std::vector<CsvTable> tables;
  for (const std::string& line : Split(text, '\n')) {
    if (line.starts_with("Table: "))
      tables.push_back({.title = line.substr(7)});
    else if (!line.empty() && tables.back().headings.empty())
      tables.back().headings = ReadCells(line);
    else if (!line.empty())
      tables.back().rows.push_back(ReadCells(line));
  }
  return tables;
}

// Returns the number at the start of a cell; nothing for a dash. Marks after the number are ignored.
std::optional<double> ReadNumber(const std::string& cell) {
  char* end = nullptr;
  const double value = std::strtod(cell.c_str(), &end);
  return end == cell.c_str() ? std::nullopt : std::optional(value);
}

// Returns the greatest rounding error of the number in a cell: 0.005 if it has two decimals.
double GetRounding(const std::string& cell) {
  const size_t point = cell.find('.');
  size_t digits = 0;
  while (point != std::string::npos && point + 1 + digits < cell.size() && std::isdigit(cell[point + 1 + digits]))
    ++digits;
  return 0.5 * std::pow(10.0, -static_cast<double>(digits));
}

int CheckRatios(const CsvTable& table, const char* force, const char* capacity, const char* ratio) {
  const size_t over = table.Find(force), under = table.Find(capacity), result = table.Find(ratio);
  int checked = 0;
  for (const std::vector<std::string>& row : table.rows) {
    EXPECT_EQ(row.size(), table.headings.size()) << table.title;
    const std::optional<double> demand = ReadNumber(row[over]), strength = ReadNumber(row[under]),
                                shown = ReadNumber(row[result]);
    if (!demand || !strength || !shown || *strength <= 0) continue;
    const double rounding = (GetRounding(row[over]) + *shown * GetRounding(row[under])) / *strength;
    EXPECT_NEAR(*demand / *strength, *shown, 0.0051 + rounding) << table.title << ": " << row[0] << " " << row[2];
    EXPECT_LT(rounding, 0.01 * std::max(1.0, *shown)) << table.title << ": " << row[over] << " / " << row[under];
    ++checked;
  }
  return checked;
}

struct CsvHouse {
  REGION region;
  const char* example;  // null: the house that MakeHouse builds
};

class ResultsCsv : public testing::TestWithParam<CsvHouse> {
 protected:
  ResultsCsv() {
    GetParam().example ? OpenExample() : MakeHouse();
    house_.Design();
    LayoutSettings settings;
    settings.format.UnitSystem = DisplayUnitSystem;
    tables_ = ReadTables(RenderResultsCsv(house_.content, house_.results, settings));
  }
  void OpenExample() {
    house_.content = ReadLayoutFile(SourcePath(GetParam().example), LayoutSettings()).content;
    house_.settings = house_.content.settings.design;
    house_.holddown = MakeElasticHolddown();
    UpdateShearLines(house_.content.structure, house_.settings);
  }
  void MakeHouse() {
    house_.AddQuake(150);
    house_.SetWallTypes(WallType::Segmented);
    house_.content.structure.walls[0]->type = WallType::Perforated;
    house_.GenerateWind();
  }
  const Country country_{GetParam().region};
  ReportHouse house_;
  std::vector<CsvTable> tables_;
};
INSTANTIATE_TEST_SUITE_P(Countries, ResultsCsv,
                         testing::Values(CsvHouse{REGION::USA, nullptr}, CsvHouse{REGION::Canada, nullptr},
                                         CsvHouse{REGION::USA, "examples/tolvane/house-usa.qswu"},
                                         CsvHouse{REGION::Canada, "examples/tolvane/house-canada.qswc"}));

TEST_P(ResultsCsv, ShowEveryRatioWithItsTwoNumbers) {
  int shear = 0, cladding = 0;
  for (const CsvTable& table : tables_) {
    if (table.title.starts_with("Shear Results"))
      shear += IsUSA() ? CheckRatios(table, "Shear Force v", "Cmb", "Resp. Ratio")
                       : CheckRatios(table, "Shear Force Fv/L", "Vrs / L", "Ratio Fv/V");
    if (!table.title.starts_with("Components")) continue;
    cladding += CheckRatios(table, "Sheathing Force", "Sheathing Cap", "Sheathing Force/Cap");
    cladding += CheckRatios(table, "Fastener Force End", "Fastener Cap", "Fastener Force/Cap End");
    cladding += CheckRatios(table, "Fastener Force Int", "Fastener Cap", "Fastener Force/Cap Int");
  }
  EXPECT_GT(shear, 50);
  EXPECT_GT(cladding, 10);
}

// US: the force and the strength of a line are the sums over its walls.
TEST_P(ResultsCsv, ShowLinesAsTheSumOfTheirWalls) {
  if (IsCanada()) return;  // the Canadian table has no forces
  int lines = 0;
  for (const CsvTable& table : tables_) {
    if (!table.title.starts_with("Shear Results")) continue;
    for (const char* heading : {"Shear Force V (lbs)", "V [lbs]"}) {
      const size_t column = table.Find(heading);
      // By line, level and direction: the value in the row of the line, and the sum over the rows of its walls.
      std::map<std::string, std::pair<double, double>> sums;
      std::map<std::string, int> walls;
      for (const std::vector<std::string>& row : table.rows) {
        const std::string place = row[0] + row[1] + row[3];
        const double value = ReadNumber(row[column]).value_or(0);
        if (row[2].starts_with("Ln")) sums[place].first += value;
        if (!row[2].starts_with("Wall") || row[2].find('|') != std::string::npos) continue;
        sums[place].second += value;
        ++walls[place];
      }
      for (const auto& [place, count] : walls) {
        if (sums[place].first <= 0) continue;  // the line has no row for this direction, only one for both
        EXPECT_NEAR(sums[place].first, sums[place].second, 0.5 + 0.5 * count) << table.title << heading << place;
        ++lines;
      }
    }
  }
  EXPECT_GT(lines, 10);
}

// Checks that the cells `terms` of each row add up to the cell `total`, and returns the number of rows checked. Rows
// are left out if their total has a mark or is missing.
int CheckSums(const CsvTable& table, const std::vector<const char*>& terms, const char* total) {
  int checked = 0;
  for (const std::vector<std::string>& row : table.rows) {
    EXPECT_EQ(row.size(), table.headings.size()) << table.title;
    const std::string& shown = row[table.Find(total)];
    if (shown.empty() || !std::isdigit(shown.back())) continue;
    double sum = 0, rounding = GetRounding(shown);
    for (const char* term : terms) {
      sum += ReadNumber(row[table.Find(term)]).value_or(0);
      rounding += GetRounding(row[table.Find(term)]);
    }
    EXPECT_NEAR(sum, *ReadNumber(shown), rounding + 1e-6) << table.title << ": " << row[1] << " " << row[2];
    ++checked;
  }
  return checked;
}

TEST_P(ResultsCsv, ShowDeflectionsWithTheirTerms) {
  int deflections = 0, displacements = 0;
  for (const CsvTable& table : tables_) {
    if (table.title.find("Deflection (") != std::string::npos)
      deflections +=
          IsUSA() ? CheckSums(table, {"Bending Defl", "Shear Defl", "Hold Defl"}, "Total Defl")
                  : CheckSums(table, {"Bending Defl", "Shear Defl", "Nail Slip Defl", "Hold Defl"}, "Total Defl");
    if (!table.title.starts_with("Hold-Down Displacement")) continue;
    displacements += CheckSums(table, {"Elong / Disp da", "Slippage da", "Shrink da", "Crush + Extra"}, "Total da");
  }
  EXPECT_GT(deflections, 40);
  EXPECT_GT(displacements, 40);
}

TEST_P(ResultsCsv, ShowDriftsWithTheirLimits) {
  int wind = 0, seismic = 0;
  for (const CsvTable& table : tables_) {
    if (!table.title.starts_with("Storey Drift")) continue;
    if (table.title.find("Wind") != std::string::npos) {
      wind += CheckRatios(table, "Max defl", "Drift", "Ratio");
    } else if (IsUSA()) {
      seismic += CheckRatios(table, "Max dx", "Delta a", "Ratio Max");
      seismic += CheckRatios(table, "C of M dx", "Delta a", "Ratio C of M");
    } else {
      seismic += CheckRatios(table, "Amp defl", "Drift", "Ratio");
    }
  }
  EXPECT_GE(wind, 8);  // 2 storeys x 2 directions x 2 kinds of diaphragm
  EXPECT_GE(seismic, 8);
}

// In the US, the headings name pounds, whatever unit the user has chosen.
TEST(ResultsCsvForUsersOfKips, IsStillInPounds) {
  const Country usa(REGION::USA);
  ReportHouse house;
  house.AddQuake(150);
  house.Design();
  const auto render = [&](UNITS force) {
    LayoutSettings settings;
    settings.format.ForceUnits = force;
    const AppliedSettings shown(settings);
    return RenderResultsCsv(house.content, house.results, settings);
  };
  const std::string text = render(Scale::Kip);
  EXPECT_EQ(text, render(Scale::Pound));
  const CsvTable shears = ReadTables(text).front();
  const float force = FromInternalForce(
      house.results.design->At(0, 2).force(DesignRow::SeismicSide1, WDiaphragmMode::Flexible), Imperial, Scale::Pound);
  EXPECT_NEAR(*ReadNumber(shears.rows[0][shears.Find("Shear Force V (lbs)")]), std::abs(force), 0.51);
}

// Straps around openings have forces even where no drag strut has a force.
TEST(ResultsCsvOfStraps, HasEveryPlaceWithAStrap) {
  for (const bool around : {true, false}) {
    const Country usa(REGION::USA);
    ReportHouse house;
    house.SetWallTypes(around ? WallType::ForceTransfer : WallType::Segmented);
    house.GenerateWind();
    house.Design();
    std::ptrdiff_t straps = 0, written = 0;
    for (const DragStrutResult& strut : house.results.design->dragStruts)
      if (strut.diaphragm == WDiaphragmMode::Flexible)
        straps += std::abs(strut.strap[static_cast<size_t>(DesignRow::WindSide0)]) > 1 ||
                  std::abs(strut.strap[static_cast<size_t>(DesignRow::WindSide1)]) > 1;
    EXPECT_EQ(straps > 0, around);
    for (const CsvTable& table : ReadTables(RenderResultsCsv(house.content, house.results, LayoutSettings()))) {
      if (table.title != "Drag Strut Forces (Flexible Wind design)") continue;
      EXPECT_EQ(std::ranges::count(table.headings, "Strap/Blocking Force -->"), around);
      if (!around) continue;
      const size_t first = table.Find("Strap/Blocking Force -->");
      for (const std::vector<std::string>& row : table.rows) {
        EXPECT_EQ(row.size(), table.headings.size());
        written += !row[first].empty() || !row[first + 1].empty();
      }
    }
    EXPECT_EQ(written, straps);
  }
}

}  // namespace
