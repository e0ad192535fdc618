#include "connection/module/rivets/RivetTables.h"

#include <algorithm>
#include <numeric>
#include <span>

#include "connection/module/host/ModuleNumbers.h"

namespace {

// The resistance of the wood is divided by two factors: one for the number of rivets, and one for their spacings.
// The columns of all tables stand for 2, 4, 6, ... rows of rivets.
using PerpLine = double[MostPerpRows / 2];
using ParLine = double[MostParRows / 2];

// clang-format off

// Factors for the number of rivets, under a load perpendicular to grain. The lines stand for 2, 4, 6, ... 20 rivets in
// a row, and the columns for 2, 4, 6, 8 and 10 rows.
constexpr PerpLine PerpGroupTable[] = {
    {0.29, 0.67, 0.88, 0.98, 1.04},
    {0.22, 0.50, 0.68, 0.78, 0.85},
    {0.17, 0.39, 0.54, 0.63, 0.69},
    {0.13, 0.31, 0.44, 0.52, 0.58},
    {0.11, 0.25, 0.36, 0.44, 0.48},
    {0.09, 0.21, 0.31, 0.37, 0.41},
    {0.07, 0.18, 0.26, 0.32, 0.36},
    {0.06, 0.15, 0.23, 0.28, 0.31},
    {0.05, 0.13, 0.20, 0.25, 0.28},
    {0.05, 0.12, 0.18, 0.22, 0.25},
};

// Factors for the number of rivets, under a load parallel to grain that tears the wood in tension. The lines stand for
// 2, 4, 6, ... 26 rivets in a row, and the columns for 2, 4, 6, ... 20 rows.
constexpr ParLine ParTensionGroupTable[] = {
    {0.75, 1.16, 1.37, 1.47, 1.51, 1.54, 1.57, 1.61, 1.64, 1.64},
    {0.51, 0.88, 1.08, 1.17, 1.22, 1.26, 1.30, 1.35, 1.38, 1.38},
    {0.38, 0.71, 0.89, 0.97, 1.02, 1.06, 1.11, 1.16, 1.18, 1.18},
    {0.30, 0.60, 0.75, 0.84, 0.89, 0.93, 0.97, 1.02, 1.05, 1.05},
    {0.26, 0.52, 0.66, 0.74, 0.79, 0.82, 0.87, 0.91, 0.94, 0.94},
    {0.23, 0.47, 0.59, 0.66, 0.71, 0.75, 0.78, 0.82, 0.85, 0.85},
    {0.21, 0.42, 0.54, 0.60, 0.65, 0.68, 0.72, 0.75, 0.77, 0.77},
    {0.20, 0.38, 0.49, 0.56, 0.60, 0.63, 0.67, 0.69, 0.71, 0.71},
    {0.18, 0.35, 0.45, 0.52, 0.56, 0.59, 0.62, 0.65, 0.66, 0.67},
    {0.17, 0.32, 0.42, 0.49, 0.53, 0.56, 0.59, 0.61, 0.63, 0.64},
    {0.16, 0.30, 0.40, 0.46, 0.51, 0.54, 0.56, 0.58, 0.60, 0.61},
    {0.15, 0.29, 0.38, 0.45, 0.49, 0.52, 0.53, 0.55, 0.57, 0.58},
    {0.14, 0.28, 0.36, 0.42, 0.46, 0.50, 0.51, 0.53, 0.54, 0.55},
};

// Factors for the number of rivets, under a load parallel to grain that shears the wood. The lines stand for 2, 4, 6,
// ... 26 rivets in a row, and the columns for 2, 4, 6, ... 20 rows.
constexpr ParLine ParShearGroupTable[] = {
    {2.23, 1.61, 1.15, 0.81, 0.60, 0.48, 0.40, 0.32, 0.25, 0.19},
    {2.31, 1.69, 1.22, 0.88, 0.66, 0.53, 0.45, 0.37, 0.30, 0.24},
    {2.35, 1.73, 1.27, 0.93, 0.70, 0.57, 0.48, 0.40, 0.33, 0.27},
    {2.36, 1.76, 1.30, 0.96, 0.73, 0.60, 0.51, 0.43, 0.36, 0.30},
    {2.37, 1.78, 1.32, 0.98, 0.75, 0.62, 0.53, 0.45, 0.38, 0.31},
    {2.36, 1.78, 1.33, 1.00, 0.77, 0.63, 0.55, 0.46, 0.39, 0.32},
    {2.35, 1.78, 1.34, 1.01, 0.78, 0.64, 0.56, 0.47, 0.40, 0.33},
    {2.34, 1.78, 1.34, 1.02, 0.79, 0.65, 0.57, 0.48, 0.40, 0.33},
    {2.34, 1.78, 1.35, 1.02, 0.80, 0.66, 0.57, 0.48, 0.40, 0.34},
    {2.34, 1.78, 1.35, 1.03, 0.80, 0.66, 0.57, 0.48, 0.40, 0.34},
    {2.34, 1.78, 1.35, 1.03, 0.80, 0.66, 0.57, 0.48, 0.40, 0.34},
    {2.34, 1.78, 1.35, 1.03, 0.80, 0.66, 0.57, 0.48, 0.40, 0.34},
    {2.34, 1.78, 1.35, 1.03, 0.80, 0.66, 0.57, 0.48, 0.40, 0.35},
};

// Factors for the spacings, under a load perpendicular to grain. The columns stand for 2, 4, 6, 8 and 10 rows.
// The first four lines stand for Sp = 15 mm with Sq = 25, 32, 40 and 50 mm. The next ones stand for Sp = 25,
// 32 and 40 mm with the same values of Sq.
constexpr PerpLine PerpSpacingTable[] = {
    {1.29, 1.25, 1.24, 1.23, 1.23},
    {1.76, 1.61, 1.49, 1.45, 1.40},
    {1.76, 1.61, 1.49, 1.45, 1.40},
    {},  // the standard doesn't permit Sp = 15 mm with Sq = 50 mm
    {1.00, 1.00, 1.00, 1.00, 1.00},
    {1.18, 1.13, 1.10, 1.09, 1.07},
    {1.36, 1.27, 1.20, 1.17, 1.14},
    {1.72, 1.53, 1.40, 1.34, 1.28},
    {0.82, 0.84, 0.85, 0.86, 0.86},
    {0.97, 0.96, 0.94, 0.93, 0.92},
    {1.12, 1.07, 1.03, 1.00, 0.98},
    {1.42, 1.29, 1.20, 1.15, 1.10},
    {0.63, 0.68, 0.70, 0.71, 0.71},
    {0.75, 0.77, 0.78, 0.77, 0.76},
    {0.87, 0.86, 0.84, 0.83, 0.82},
    {1.11, 1.04, 0.98, 0.95, 0.92},
};

// Factors for the spacings, under a load parallel to grain that tears the wood in tension. The columns stand for 2, 4,
// 6, ... 20 rows. The first four lines stand for Sq = 25 mm with Sp = 15, 25, 32 and 40 mm. The next ones stand for Sq
// = 32, 40 and 50 mm with the same values of Sp.
constexpr ParLine ParTensionSpacingTable[] = {
    {1.11, 1.06, 1.04, 1.02, 1.02, 1.01, 1.01, 1.01, 1.01, 1.01},
    {1.68, 1.36, 1.23, 1.14, 1.09, 1.08, 1.08, 1.06, 1.04, 1.03},
    {2.03, 1.54, 1.34, 1.22, 1.14, 1.10, 1.09, 1.07, 1.06, 1.05},
    {2.37, 1.72, 1.46, 1.29, 1.18, 1.14, 1.12, 1.10, 1.08, 1.06},
    {1.05, 0.99, 0.97, 0.95, 0.95, 0.94, 0.94, 0.94, 0.94, 0.94},
    {1.58, 1.27, 1.15, 1.07, 1.02, 1.00, 1.00, 0.98, 0.98, 0.97},
    {1.90, 1.44, 1.26, 1.14, 1.06, 1.02, 1.01, 0.99, 0.98, 0.98},
    {2.23, 1.61, 1.36, 1.21, 1.11, 1.06, 1.04, 1.02, 1.00, 1.00},
    {0.97, 0.92, 0.90, 0.89, 0.88, 0.88, 0.88, 0.88, 0.88, 0.88},
    {1.48, 1.18, 1.07, 1.00, 0.96, 0.93, 0.92, 0.92, 0.91, 0.90},
    {1.78, 1.34, 1.17, 1.06, 0.99, 0.96, 0.94, 0.93, 0.93, 0.92},
    {2.08, 1.50, 1.27, 1.13, 1.04, 0.99, 0.97, 0.95, 0.94, 0.93},
    {0.84, 0.79, 0.77, 0.76, 0.76, 0.76, 0.76, 0.75, 0.75, 0.75},
    {1.27, 1.00, 0.91, 0.85, 0.81, 0.79, 0.79, 0.78, 0.78, 0.77},
    {1.54, 1.14, 1.00, 0.91, 0.85, 0.82, 0.82, 0.80, 0.80, 0.79},
    {1.80, 1.27, 1.09, 0.97, 0.89, 0.86, 0.85, 0.83, 0.82, 0.81},
};

// Factors for the spacings, under a load parallel to grain that shears the wood. Lines and columns stand for the same
// spacings and numbers of rows as in ParTensionSpacingTable.
constexpr ParLine ParShearSpacingTable[] = {
    {1.00, 0.97, 0.95, 0.95, 0.94, 0.94, 0.94, 0.93, 0.93, 0.93},
    {0.97, 0.81, 0.71, 0.67, 0.63, 0.62, 0.61, 0.60, 0.58, 0.57},
    {0.95, 0.72, 0.57, 0.51, 0.44, 0.43, 0.42, 0.40, 0.38, 0.35},
    {0.94, 0.63, 0.43, 0.34, 0.26, 0.24, 0.23, 0.20, 0.17, 0.13},
    {1.05, 1.02, 1.00, 0.99, 0.97, 0.97, 0.96, 0.95, 0.94, 0.93},
    {1.02, 0.84, 0.71, 0.66, 0.60, 0.58, 0.56, 0.54, 0.51, 0.49},
    {1.02, 0.75, 0.58, 0.50, 0.42, 0.40, 0.38, 0.36, 0.33, 0.30},
    {1.02, 0.68, 0.46, 0.36, 0.27, 0.25, 0.24, 0.21, 0.18, 0.14},
    {1.11, 1.08, 1.05, 1.03, 1.01, 1.00, 0.98, 0.97, 0.96, 0.94},
    {1.07, 0.84, 0.68, 0.61, 0.53, 0.49, 0.45, 0.40, 0.38, 0.35},
    {1.10, 0.79, 0.60, 0.51, 0.42, 0.40, 0.37, 0.34, 0.31, 0.27},
    {1.11, 0.73, 0.48, 0.38, 0.27, 0.26, 0.24, 0.22, 0.18, 0.14},
    {1.23, 1.21, 1.18, 1.15, 1.12, 1.10, 1.08, 1.05, 1.04, 1.02},
    {1.26, 1.04, 0.89, 0.82, 0.74, 0.72, 0.71, 0.68, 0.65, 0.62},
    {1.27, 0.93, 0.71, 0.61, 0.52, 0.50, 0.48, 0.46, 0.42, 0.39},
    {1.29, 0.83, 0.53, 0.41, 0.29, 0.27, 0.25, 0.23, 0.19, 0.15},
};
// clang-format on

constexpr struct {
  double x, y;
} EdgeRatioTable[] = {{0.1, 0.275}, {0.2, 0.433}, {0.3, 0.538}, {0.4, 0.6},  {0.5, 0.65}, {0.6, 0.69},
                      {0.7, 0.73},  {0.8, 0.77},  {0.9, 0.8},   {1.0, 0.83}, {1.2, 0.88}, {1.4, 0.92},
                      {1.6, 0.95},  {1.8, 0.97},  {2.0, 0.98},  {2.4, 0.99}, {2.8, 1.0}};

// Reads a table with entries for the counts 2, 4, 6, ... For an odd count,
// returns the mean of the neighbouring entries.
double ReadByCount(int count, size_t entries, auto&& entry) {
  count = std::clamp(count, 2, 2 * static_cast<int>(entries));
  return std::midpoint(entry(count / 2 - 1), entry((count + 1) / 2 - 1));
}

double ReadLine(std::span<const double> line, int rows) {
  return ReadByCount(rows, line.size(), [&](int column) { return line[column]; });
}

double ReadGroupTable(const auto& table, int rows, int perRow) {
  return ReadByCount(perRow, std::size(table), [&](int line) { return ReadLine(table[line], rows); });
}

int FindSpacing(std::span<const float> spacings, float spacing) {
  const auto found = std::ranges::find(spacings, spacing);
  return found == spacings.end() ? -1 : static_cast<int>(found - spacings.begin());
}

double ReadSpacingTable(const auto& table, int major, int minor, int rows) {
  return major < 0 || minor < 0 ? 0 : ReadLine(table[major * std::size(ParSpacings) + minor], rows);
}

}  // namespace

double GetPerpGroupFactor(int rows, int perRow) {
  return ReadGroupTable(PerpGroupTable, rows, perRow);
}

double GetPerpSpacingFactor(float Sp, float Sq, int rows) {
  return ReadSpacingTable(PerpSpacingTable, FindSpacing(ParSpacings, Sp), FindSpacing(PerpSpacings, Sq), rows);
}

double InterpolateEdgeRatio(double x) {
  if (x <= EdgeRatioTable[0].x) return EdgeRatioTable[0].y;
  for (size_t i = 1; i < std::size(EdgeRatioTable); ++i) {
    const auto &low = EdgeRatioTable[i - 1], &high = EdgeRatioTable[i];
    if (x <= high.x) return std::lerp(low.y, high.y, (x - low.x) / (high.x - low.x));
  }
  return 1;
}

double GetParGroupFactor(int rows, int perRow, WoodFailure failure) {
  return ReadGroupTable(failure == WoodFailure::Tension ? ParTensionGroupTable : ParShearGroupTable, rows, perRow);
}

double GetParSpacingFactor(float Sp, float Sq, int rows, WoodFailure failure) {
  return ReadSpacingTable(failure == WoodFailure::Tension ? ParTensionSpacingTable : ParShearSpacingTable,
                          FindSpacing(PerpSpacings, Sq), FindSpacing(ParSpacings, Sp), rows);
}

float GetMinEndDistance(int rows) {
  if (rows == 0) return 50;
  return std::clamp(25.0f * ((rows + 1) / 2 - 1), 75.0f, 200.0f);
}

float GetMinEdgeDistance(int perRow, float Sp) {
  return std::max(RivetEdgeDistance, 0.1f * GetRowSpan(std::max(perRow, 2), std::max(Sp, ParSpacings[0])));
}
