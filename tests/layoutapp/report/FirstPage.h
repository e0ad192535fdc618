#pragma once
// Compares the first page of a building's report with the tables on its later pages.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "layoutapp/report/BuildingReport.h"
#include "platform/core/Text.h"

// Returns the numbers in a row: those of all cells that begin with a number.
inline std::vector<double> ReadNumbers(const std::string& row) {
  std::vector<double> numbers;
  for (const std::string& cell : Split(ReplaceAll(row, " | ", "|"), '|')) {
    char* end = nullptr;
    const double number = std::strtod(cell.c_str(), &end);
    if (end != cell.c_str()) numbers.push_back(number);
  }
  return numbers;
}

// Tests whether each ratio on the first page is in a later table, too. If the first page shows 46 % and 236 / 518 plf,
// a row of a later table must have the ratio 0.46 and the capacity 518.
inline void ExpectFirstPageToFollowTables(const ReportDocument& report) {
  std::vector<std::string> checks, behind;
  for (const DocumentSection& section : report)
    for (std::string& row : Split(Describe(section), '\n')) {
      const bool isCheck = section.title == "Result of the Design" && row.find(" % | ") != std::string::npos;
      (isCheck ? checks : behind).push_back(std::move(row));
    }
  EXPECT_GE(checks.size(), 3u);
  for (const std::string& check : checks) {
    const double used = ReadNumbers(check).at(0) / 100;
    const size_t slash = check.find(" / ");
    ASSERT_NE(slash, std::string::npos) << check;
    const double capacity = std::strtod(check.c_str() + slash + 3, nullptr);
    const bool found = std::ranges::any_of(behind, [&](const std::string& row) {
      const std::vector<double> numbers = ReadNumbers(row);
      const auto has = [&](double wanted, double tolerance) {
        return std::ranges::any_of(numbers, [&](double each) { return std::abs(each - wanted) <= tolerance; });
      };
      return has(used, 0.0051) && has(capacity, std::max(0.006 * capacity, 0.0051));
    });
    EXPECT_TRUE(found) << check;
  }
}
