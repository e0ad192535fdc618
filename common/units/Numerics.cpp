#include "common/units/Numerics.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

double RoundToPower(double x, int power, Rounding mode) {
  const double unit = std::pow(10.0, power);
  switch (mode) {
    case Rounding::Nearest: return std::round(x / unit) * unit;
    case Rounding::Up: return std::ceil(x / unit) * unit;
    case Rounding::Down: return std::floor(x / unit) * unit;
  }
  return 0;
}

int DecimalsNeeded(double x) {
  constexpr double negligible = 0.05;
  for (int decimals = 4; decimals > 0; --decimals) {
    const double shown = x * std::pow(10.0, decimals - 1);
    if (std::fabs(shown - std::round(shown)) > negligible) return decimals;
  }
  return 0;
}

double RoundUpToMultiple(double a, double b) {
  const double ratio = a / b;
  return std::fabs(ratio - std::round(ratio)) <= 0.00001 ? a : std::trunc((a + b) / b) * b;
}

int StepCount(float x, float step, float tolerance, bool growing, int maximum) {
  if (IsNearZero(step)) return 0;
  const int sign = (x < 0) == (step < 0) ? 1 : -1;
  const float target = std::fabs(x);
  float sum = 0;
  for (int i = 0; i < maximum; ++i, sum += std::fabs(step)) {
    if (std::fabs(sum - target) <= (growing && i > 0 ? i * tolerance : tolerance)) return sign * i;
    if (sum > target + tolerance) break;
  }
  return static_cast<int>(x / step);
}

float MinAbs(std::span<const float> values) {
  float least = 1e10f;
  for (float value : values) least = std::min(least, std::fabs(value));
  return least;
}
float MaxAbs(std::span<const float> values) {
  float most = 0;
  for (float value : values) most = std::max(most, std::fabs(value));
  return most;
}
float MinValue(std::span<const float> values) {
  return values.empty() ? 1e10f : *std::ranges::min_element(values);
}
float MaxValue(std::span<const float> values) {
  return values.empty() ? -1e10f : *std::ranges::max_element(values);
}

float InterpolateTable(float x, std::span<const float> xs, std::span<const float> ys, TableScale scale) {
  const auto above = std::ranges::lower_bound(xs, x);
  if (above == xs.begin()) return ys.front();
  if (above == xs.end()) return ys.back();
  const auto i = static_cast<size_t>(above - xs.begin());
  const bool logarithmic = scale == TableScale::LogLog && xs[i - 1] > 0 && ys[i - 1] > 0 && ys[i] > 0;
  const auto by = [&](float value) { return logarithmic ? std::log(value) : value; };
  const float share = (by(x) - by(xs[i - 1])) / (by(xs[i]) - by(xs[i - 1]));
  const float y = by(ys[i - 1]) + share * (by(ys[i]) - by(ys[i - 1]));
  return logarithmic ? std::exp(y) : y;
}

PolylineArea AreaUnderPolyline(float a, float b, std::span<const float> x, std::span<const float> y) {
  PolylineArea result;
  if (x.size() < 2 || a < x.front() - DefaultTolerance || a > x.back() + DefaultTolerance) return result;
  result.found = true;

  struct Piece {
    float from, to, area;
  };
  std::vector<Piece> pieces;
  for (size_t i = 1; i < x.size(); ++i) {
    const float from = std::max(a, x[i - 1]), to = std::min(b, x[i]);
    if (to <= from) continue;
    const auto height = [&](float at) { return y[i - 1] + (y[i] - y[i - 1]) * (at - x[i - 1]) / (x[i] - x[i - 1]); };
    pieces.push_back({from, to, (to - from) * (height(from) + height(to)) / 2});
    result.area += pieces.back().area;
  }

  result.halfPosition = a;
  float passed = 0;
  for (const Piece& piece : pieces) {
    const float missing = result.area / 2 - passed;
    if (piece.area != 0 && missing / piece.area >= 0 && missing / piece.area <= 1) {
      result.halfPosition = piece.from + (piece.to - piece.from) * missing / piece.area;
      break;
    }
    passed += piece.area;
  }
  return result;
}

bool SolveNewton(double& x, const std::function<double(double)>& function,
                 const std::function<double(double)>& derivative, double tolerance, int maximumIterations,
                 bool nonNegative) {
  for (int i = 0; i < maximumIterations; ++i) {
    const double before = x;
    x -= function(x) / derivative(x);
    if (nonNegative && x <= 0.00001) x = 0;
    if (std::fabs(x - before) < tolerance) return true;
  }
  return false;
}

std::vector<float> MergeSortedValues(std::span<const float> first, std::span<const float> second, float tolerance,
                                     bool secondInInches) {
  std::vector<float> merged;
  size_t i = 0;
  for (float value : second) {
    if (secondInInches) value = InchesToMillimetres(value);
    const auto same = [&](float other) { return AreEqual(other, value, tolerance == 0 ? -1 : tolerance); };
    for (; i < first.size() && (same(first[i]) || first[i] < value); ++i)
      if (!same(first[i])) merged.push_back(first[i]);
    merged.push_back(value);
  }
  merged.insert(merged.end(), first.begin() + i, first.end());
  return merged;
}

float DegreesToRadians(float degrees) {
  return degrees * std::numbers::pi_v<float> / 180;
}
