#include "building/capacity/NailSlip.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "common/units/Tolerances.h"

std::optional<NailSlip> GetUsNailSlip(int pennyweight, float load, bool dry, bool structuralOne) {
  struct Formula {  // slip = (load / divisor) ^ exponent
    float divisor, exponent;
  };
  struct Row {
    int pennyweight;
    float greatestLoad;
    Formula dry, green;
  };
  static constexpr Row rows[] = {{6, 180, {456, 3.144f}, {434, 2.314f}},
                                 {8, 220, {616, 3.018f}, {857, 1.869f}},
                                 {10, 260, {769, 3.276f}, {977, 1.894f}},
                                 {12, 260, {769, 3.276f}, {977, 1.894f}}};
  const auto row =
      std::find_if(std::begin(rows), std::end(rows), [&](const Row& each) { return each.pennyweight == pennyweight; });
  if (row == std::end(rows)) return {};
  if (load <= 0) return NailSlip();
  const Formula& formula = dry ? row->dry : row->green;
  const double grade = structuralOne ? 1 : 1.2;
  const double slip = grade * std::pow(static_cast<double>(load) / formula.divisor, formula.exponent);
  return NailSlip{static_cast<float>(slip), static_cast<float>(slip * formula.exponent / load),
                  load > row->greatestLoad * (1 + DefaultTolerance)};
}

namespace {
struct SlipRow {
  float diameter;
  std::array<float, 9> slips;
};
constexpr std::array<float, 9> TableLoads{0, 300, 400, 500, 600, 700, 800, 900, 1000};
constexpr SlipRow SlipTable[] = {{2.84f, {0, 0.23f, 0.38f, 0.60f, 0.95f, 1.49f, 1.49f, 1.49f, 1.49f}},
                                 {3.25f, {0, 0.15f, 0.23f, 0.32f, 0.44f, 0.61f, 0.85f, 1.17f, 1.17f}},
                                 {3.66f, {0, 0.12f, 0.18f, 0.25f, 0.33f, 0.43f, 0.57f, 0.74f, 0.98f}}};

// Returns the slip from the table. A diameter between two rows gets the slip of the thinner nail.
NailSlip GetTabulatedSlip(float diameter, float load) {
  const SlipRow* row = std::begin(SlipTable);
  for (const SlipRow& each : SlipTable)
    if (each.diameter <= diameter + DefaultTolerance) row = &each;
  const auto above = std::upper_bound(TableLoads.begin(), TableLoads.end() - 1, load);
  const auto column = static_cast<size_t>(above - TableLoads.begin());
  const float step = TableLoads[column] - TableLoads[column - 1], from = row->slips[column - 1];
  NailSlip result;
  result.slope = load < TableLoads.back() ? (row->slips[column] - from) / step : 0;
  result.slip = load < TableLoads.back() ? from + result.slope * (load - TableLoads[column - 1]) : row->slips.back();
  const auto exceeds = [&](float thickest, float greatest) {
    return diameter <= thickest + DefaultTolerance && load > greatest + DefaultTolerance;
  };
  result.outOfTable = diameter < SlipTable[0].diameter - DefaultTolerance || exceeds(2.84f, 700) ||
                      exceeds(3.25f, 900) || load > TableLoads.back() + DefaultTolerance;
  return result;
}
}  // namespace

NailSlip GetCanadianNailSlip(float diameter, float load, bool dry, int o86Edition) {
  if (load < 0.005f || diameter <= 0) return {};
  NailSlip result;
  if (o86Edition >= 2014) {
    const float perLoad = 0.013f / (diameter * diameter);
    result.slip = perLoad * perLoad * load * load;
    result.slope = 2 * result.slip / load;
  } else {
    result = GetTabulatedSlip(diameter, load);
  }
  if (!dry) {
    result.slip *= 2;
    result.slope *= 2;
  }
  return result;
}
