#include "building/generation/wind/DynamicGust.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {
constexpr float airDensity = 1.2929f;  // kg/m3
constexpr float duration = 3600;       // s; the mean wind speed is taken over this time

// Returns the background turbulence factor B: the share of the gusts that act on the building as a whole. The integral
// covers gusts down to the size that the code gives, 914 m divided by the height.
float GetBackground(float height, float width) {
  constexpr int steps = 2000;
  const double last = 914 / height;
  double sum = 0;
  for (int i = 0; i < steps; ++i) {
    const double x = (i + 0.5) * last / steps;
    sum += 1 / (1 + x * height / 457) / (1 + x * width / 122) * x / std::pow(1 + x * x, 4 / 3.0);
  }
  return static_cast<float>(4 / 3.0 * sum * last / steps);
}
}  // namespace

float GetDynamicExposure(int exposure, float height) {
  const float above = std::max(height, 0.0f);  // a floor may lie below ground
  return exposure == 0 ? std::clamp(std::pow(above / 10, 0.28f), 1.0f, 2.5f)
                       : std::clamp(0.5f * std::sqrt(above / 12.7f), 0.5f, 2.5f);
}

DynamicGust ComputeDynamicGust(const GustInput& input) {
  constexpr float pascals = 1000;
  DynamicGust gust;
  gust.height = input.height;
  gust.width = input.width;
  gust.reference = std::sqrt(2 * pascals * input.pressure / airDensity);
  gust.exposure = GetDynamicExposure(input.exposure, input.height);
  gust.top = gust.reference * std::sqrt(gust.exposure);
  gust.terrain = input.exposure == 0 ? 0.08f : 0.1f;
  gust.background = GetBackground(input.height, input.width);
  gust.size = std::numbers::pi_v<float> / 3 / (1 + 8 * input.frequency * input.height / (3 * gust.top)) /
              (1 + 10 * input.frequency * input.width / gust.top);
  const float wave = 1220 * input.frequency / gust.top;
  gust.energy = wave * wave / std::pow(1 + wave * wave, 4 / 3.0f);
  const float resonance = gust.size * gust.energy / input.damping;
  gust.variation = std::sqrt(gust.terrain / gust.exposure * (gust.background + resonance));
  gust.rate = input.frequency * std::sqrt(resonance / (resonance + gust.background));
  const float peaks = std::sqrt(2 * std::log(gust.rate * duration));
  gust.peak = peaks + 0.577f / peaks;
  gust.factor = 1 + gust.peak * gust.variation;
  return gust;
}
