// How far walls and storeys move, as the report prints it.
#include <gtest/gtest.h>

#include "layoutapp/report/sections/MovementRows.h"
#include "tests/layoutapp/report/ReportHouse.h"
#include "tests/member/Country.h"

namespace {

double Read(const std::string& text) {
  return std::strtod(text.c_str(), nullptr);
}

}  // namespace

// Around whose openings forces are transferred: the wall's own row is the mean of its piers, which follow.
TEST(MovementReport, ShowsThePiersOfAWall) {
  const Country usa(REGION::USA);
  ReportHouse house;
  house.SetWallTypes(WallType::ForceTransfer);
  house.AddQuake(150);
  house.Design();
  const BuildingReportInput input(house.content, house.results, {});
  const std::vector<DeflectionRow> rows =
      GetDeflectionRows(input, {ReportPart::Seismic, WDiaphragmMode::Flexible}, DeflectionUse::Sharing);
  std::map<std::string, double> walls;
  std::map<std::string, std::vector<double>> piers;
  for (const DeflectionRow& row : rows) {
    const std::string name = row.place.level + row.place.piece, arrow = row.place.arrow;
    const bool whole = (row.figures.marks & MovementMark::Piers) != 0;
    for (const char* sense : {"S->N", "N->S", "W->E", "E->W"}) {
      const bool north = row.place.direction == 0;
      if (arrow != sense && (arrow != "Both" || (std::string_view("NS").find(sense[0]) != std::string::npos) != north))
        continue;
      const double total = Read(row.figures.total);
      if (whole) walls[name + sense] = total;
      if (!whole && name.find(',') != std::string::npos) piers[name.substr(0, name.find(',')) + sense].push_back(total);
    }
  }
  int checked = 0;
  for (const auto& [wall, totals] : piers) {
    if (!walls.contains(wall)) continue;
    double sum = 0;
    for (const double total : totals) sum += total;
    EXPECT_NEAR(sum / static_cast<double>(totals.size()), walls[wall], 0.0011) << wall;
    ++checked;
  }
  EXPECT_GT(checked, 4);
}
