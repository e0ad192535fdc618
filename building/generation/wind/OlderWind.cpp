#include "building/generation/wind/OlderWind.h"

#include <algorithm>

#include "common/units/Numerics.h"

namespace {

constexpr int partiallyEnclosed = 1, open = 3;

// --- normal force method of the UBC 1997 ---

// Table 16-F: stagnation pressure qs in psf, by wind speed in mph.
constexpr std::array<float, 7> speeds{70, 80, 90, 100, 110, 120, 130};
constexpr std::array<float, 7> stagnationPressures{12.6f, 16.4f, 20.8f, 25.6f, 31.0f, 36.9f, 43.3f};

// Table 16-G: Ce by height in ft, for exposures B to D.
constexpr std::array<float, 13> combinedHeights{15, 20, 25, 30, 40, 60, 80, 100, 120, 160, 200, 300, 400};
constexpr std::array<std::array<float, 13>, 3> combinedFactors{
    {{0.62f, 0.67f, 0.72f, 0.76f, 0.84f, 0.95f, 1.04f, 1.13f, 1.20f, 1.31f, 1.42f, 1.63f, 1.80f},
     {1.06f, 1.13f, 1.19f, 1.23f, 1.31f, 1.43f, 1.53f, 1.61f, 1.67f, 1.79f, 1.87f, 2.05f, 2.19f},
     {1.39f, 1.45f, 1.50f, 1.54f, 1.62f, 1.73f, 1.81f, 1.88f, 1.93f, 2.02f, 2.10f, 2.23f, 2.34f}}};

// Roof slopes in degrees: rises of 2, 7, 9 and 12 on a run of 12.
constexpr float lowSlope = 9.462f, middleSlope = 30.256f, steepSlope = 36.869f, diagonal = 45;

// Returns Cq for forces along the wind, table 16-H, method 1. Hips count like the long sides of a roof.
float GetNormalForceCoefficient(const WindSurfaceShape& surface, int openings) {
  const bool windward = Has(surface.target, WindTarget::Windward);
  if (!Has(surface.target, WindTarget::Roof)) return windward ? 0.8f : -0.5f;
  const float suction = openings == partiallyEnclosed ? -1.2f : -0.7f, slope = surface.roofSlope;
  if (!windward || slope < lowSlope) return suction;
  if (Has(surface.target, WindTarget::AtticWall)) return 0.8f;  // a vertical end of the roof counts as a wall
  return slope < steepSlope ? 0.3f : slope <= diagonal ? 0.4f : 0.7f;
}

// Returns Cq for uplift, table 16-H, method 1. Roofs with slopes of 2 to 9 in 12 may
// have more suction on their windward side.
float GetNormalForceLift(float slope, int openings) {
  const float suction = slope >= lowSlope && slope < steepSlope ? -0.9f : -0.7f;
  return openings == partiallyEnclosed ? suction - 0.5f : suction;
}

// Returns Cq for elements and components up to 10 ft2, table 16-H: first at the ends of the surface, then
// between them. These are the outward values, which are greater than the inward ones. The ends have at
// least the value of the surface between them.
std::array<float, 2> GetNormalForceComponents(const WindSurfaceShape& surface, int openings) {
  const bool partially = openings == partiallyEnclosed;
  float end = -1.5f, interior = partially ? -1.6f : -1.2f;
  if (Has(surface.target, WindTarget::Roof) && surface.roofSlope <= diagonal) {
    end = surface.roofSlope <= lowSlope ? -2.3f : surface.roofSlope <= middleSlope ? -2.6f : -1.6f;
    interior = !partially ? -1.3f : surface.roofSlope <= lowSlope || surface.roofSlope > middleSlope ? -1.7f : -1.6f;
  }
  return {std::min(end, interior), interior};
}

// --- velocity pressure method of the BOCA code ---

constexpr std::array<float, 22> heights{15,  20,  25,  30,  40,  50,  60,  70,  80,  90,  100,
                                        120, 140, 160, 180, 200, 250, 300, 350, 400, 450, 500};
using ByHeight = std::array<float, heights.size()>;

// Kz by exposure (A to D) and by height. The table of gust factors Gh below has the same rows and columns.
constexpr std::array<ByHeight, 4> velocityFactors{
    {{0.12f, 0.15f, 0.17f, 0.19f, 0.23f, 0.27f, 0.30f, 0.33f, 0.37f, 0.40f, 0.42f,
      0.48f, 0.53f, 0.58f, 0.63f, 0.67f, 0.78f, 0.88f, 0.98f, 1.07f, 1.16f, 1.24f},
     {0.37f, 0.42f, 0.46f, 0.50f, 0.57f, 0.63f, 0.68f, 0.73f, 0.77f, 0.82f, 0.86f,
      0.93f, 0.99f, 1.05f, 1.11f, 1.16f, 1.28f, 1.39f, 1.49f, 1.58f, 1.67f, 1.75f},
     {0.80f, 0.87f, 0.93f, 0.98f, 1.06f, 1.13f, 1.19f, 1.24f, 1.29f, 1.34f, 1.38f,
      1.45f, 1.52f, 1.58f, 1.63f, 1.68f, 1.79f, 1.88f, 1.97f, 2.05f, 2.12f, 2.18f},
     {1.20f, 1.27f, 1.32f, 1.37f, 1.46f, 1.52f, 1.58f, 1.63f, 1.67f, 1.71f, 1.75f,
      1.81f, 1.87f, 1.92f, 1.97f, 2.01f, 2.10f, 2.18f, 2.25f, 2.31f, 2.36f, 2.41f}}};
constexpr std::array<ByHeight, 4> gustFactors{
    {{2.36f, 2.20f, 2.09f, 2.01f, 1.88f, 1.79f, 1.73f, 1.67f, 1.63f, 1.59f, 1.56f,
      1.50f, 1.46f, 1.43f, 1.40f, 1.37f, 1.32f, 1.28f, 1.25f, 1.22f, 1.20f, 1.18f},
     {1.65f, 1.59f, 1.54f, 1.51f, 1.46f, 1.42f, 1.39f, 1.36f, 1.34f, 1.32f, 1.31f,
      1.28f, 1.26f, 1.24f, 1.23f, 1.21f, 1.19f, 1.16f, 1.15f, 1.13f, 1.12f, 1.11f},
     {1.32f, 1.29f, 1.27f, 1.26f, 1.23f, 1.21f, 1.20f, 1.19f, 1.18f, 1.17f, 1.16f,
      1.15f, 1.14f, 1.13f, 1.12f, 1.11f, 1.10f, 1.09f, 1.08f, 1.07f, 1.06f, 1.06f},
     {1.15f, 1.14f, 1.13f, 1.12f, 1.11f, 1.10f, 1.09f, 1.08f, 1.08f, 1.07f, 1.07f,
      1.06f, 1.05f, 1.05f, 1.04f, 1.04f, 1.03f, 1.02f, 1.02f, 1.01f, 1.01f, 1.00f}}};

// Cp of windward roofs, by the ratio of height to depth and by slope in degrees. Low buildings with slopes of 10 to 15
// degrees have both a pressure and a suction. `pushes` has the pressure, which governs for horizontal forces;
// `suctions` has the suction, which governs for uplift.
constexpr std::array<float, 8> slopes{0, 10, 15, 20, 30, 40, 50, 60};
constexpr std::array<float, 4> ratios{0.3f, 0.5f, 1, 1.5f};
constexpr float steep = slopes.back();  // for steeper roofs Cp follows from a formula
using RoofTable = std::array<std::array<float, slopes.size()>, ratios.size()>;
constexpr RoofTable pushes{{{-0.7f, 0.2f, 0.2f, 0.2f, 0.3f, 0.4f, 0.5f, 0.6f},
                            {-0.7f, -0.9f, -0.825f, -0.75f, -0.2f, 0.3f, 0.5f, 0.6f},
                            {-0.7f, -0.9f, -0.825f, -0.75f, -0.2f, 0.3f, 0.5f, 0.6f},
                            {-0.7f, -0.9f, -0.9f, -0.9f, -0.9f, -0.35f, 0.2f, 0.6f}}};
constexpr RoofTable suctions{{{-0.7f, -0.9f, -0.9f, 0.2f, 0.3f, 0.4f, 0.5f, 0.6f},
                              {-0.7f, -0.9f, -0.9f, -0.75f, -0.2f, 0.3f, 0.5f, 0.6f},
                              {-0.7f, -0.9f, -0.9f, -0.75f, -0.2f, 0.3f, 0.5f, 0.6f},
                              {-0.7f, -0.9f, -0.9f, -0.9f, -0.9f, -0.35f, 0.2f, 0.6f}}};

float GetWindwardRoofCoefficient(const RoofTable& table, float slope, float ratio) {
  if (slope >= steep) return 0.01f * slope;
  std::array<float, ratios.size()> column{};
  for (size_t row = 0; row < ratios.size(); ++row) column[row] = InterpolateTable(slope, slopes, table[row]);
  return InterpolateTable(ratio, ratios, column);
}

constexpr float roofSuction = -0.7f;  // Cp of leeward roofs, and for wind along the ridge

float GetVelocityCoefficient(const WindSurfaceShape& surface) {
  const bool windward = Has(surface.target, WindTarget::Windward);
  if (Has(surface.target, WindTarget::Roof))
    return windward ? GetWindwardRoofCoefficient(pushes, surface.roofSlope, surface.meanRoofHeight / surface.depth)
                    : roofSuction;
  if (windward) return 0.8f;
  constexpr std::array<float, 3> shapes{1, 2, 4}, values{-0.5f, -0.3f, -0.2f};
  return InterpolateTable(surface.depth / surface.width, shapes, values);
}

// Returns Cp for uplift, for the direction of the wind that governs. `surface` has the depth for wind along the eaves.
float GetVelocityLift(const WindSurfaceShape& surface) {
  const float ratio = surface.meanRoofHeight / surface.width;
  const bool slender = surface.meanRoofHeight > 2.5f * std::min(surface.width, surface.depth);
  return std::min(slender ? -0.8f : roofSuction, GetWindwardRoofCoefficient(suctions, surface.roofSlope, ratio));
}

// Returns the outward GCp, by area in ft2: first at the ends of the surface, then between them.
// Roofs steeper than 45 degrees have no value.
std::array<float, 2> GetVelocityComponents(const WindSurfaceShape& surface) {
  constexpr std::array<float, 2> wallAreas{10, 500}, roofAreas{10, 100};
  using Pair = std::array<float, 2>;
  const auto at = [&](const Pair& areas, const Pair& values) { return InterpolateTable(surface.area, areas, values); };
  if (!Has(surface.target, WindTarget::Roof)) return {at(wallAreas, {-2.0f, -1.1f}), at(wallAreas, {-1.5f, -1.1f})};
  constexpr std::array<float, 3> limits{10, 30, 45};
  constexpr std::array<Pair, 3> between{{{-1.45f, -1.2f}, {-1.3f, -1.1f}, {-1.45f, -1.2f}}},
      edges{{{-2.6f, -1.5f}, {-3.0f, -2.0f}, {-1.7f, -1.4f}}},
      corners{{{-4.0f, -1.5f}, {-3.0f, -2.0f}, {-1.7f, -1.4f}}};
  const auto row = static_cast<size_t>(std::ranges::lower_bound(limits, surface.roofSlope) - limits.begin());
  if (row == limits.size()) return {};
  const bool corner = Has(surface.target, WindTarget::CornerZone);
  return {at(roofAreas, (corner ? corners : edges)[row]), at(roofAreas, between[row])};
}

float GetInternalPressure(const WindConditions& wind) {  // returns GCpi
  return wind.data.openings == partiallyEnclosed ? 0.75f : 0.25f;
}

}  // namespace

float GetOlderImportance(const WindConditions& wind) {
  constexpr std::array<float, 5> ofForces{1, 1, 1, 1.15f, 1.15f}, ofPressures{1, 0.9f, 1.15f, 1.15f, 0};
  const auto category = static_cast<size_t>(wind.importance);
  if (category >= ofForces.size()) return 0;
  return (wind.code == WindCode::NormalForce ? ofForces : ofPressures)[category];
}

std::string FindMissingOlderValue(const WindConditions& wind) {
  if (wind.code == WindCode::OldLowRise) return "low-rise wind procedure of the Standard Building Code";
  const bool byForces = wind.code == WindCode::NormalForce;
  const int openings = wind.data.openings;
  if (wind.data.exposure < (byForces ? 1 : 0) || wind.data.exposure > 3) return "exposure";
  if (openings != 0 && openings != partiallyEnclosed && (openings != open || !byForces)) return "enclosure";
  if (GetOlderImportance(wind) <= 0) return "importance category";
  if (!(wind.speed > 0)) return "wind speed";  // written so that NaN counts as missing
  return byForces && wind.speed > speeds.back() ? "wind speeds above 130 mph" : "";
}

std::string FindMissingOlderValue(const WindConditions& wind, const WindSurfaceShape& roof) {
  if (wind.code == WindCode::NormalForce)
    return roof.meanRoofHeight > combinedHeights.back() ? "wind on buildings higher than 400 ft" : "";
  if (roof.meanRoofHeight > heights.back()) return "wind on buildings higher than 500 ft";
  const bool slopes = Has(roof.target, WindTarget::Roof) && roof.roofSlope < steep;
  if (slopes && roof.meanRoofHeight > ratios.back() * roof.depth)
    return "wind on roofs higher than 1.5 times their depth along the wind";
  return "";
}

float GetOlderEdgeZoneWidth(const WindConditions& wind, const WindSurfaceShape& surface) {
  const float least = GetLeastDimension(surface);
  if (wind.code == WindCode::NormalForce) return std::min(0.1f * least, 10.0f);
  return std::max({std::min(0.1f * least, 0.4f * surface.meanRoofHeight), 0.04f * least, 3.0f});
}

WindPressureSteps ComputeOlderPressure(const WindConditions& wind, const WindSurfaceShape& surface) {
  const bool byForces = wind.code == WindCode::NormalForce, component = surface.type == WLoadType::WindCladding;
  const bool uplift = surface.type == WLoadType::WindUplift;
  WindPressureSteps steps;
  steps.method = wind.method;
  steps.height = steps.referenceHeight = surface.meanRoofHeight;
  steps.roofSlope = surface.roofSlope;
  steps.depthToWidth = surface.depth / surface.width;
  steps.heightToDepth = surface.meanRoofHeight / surface.depth;
  steps.importance = GetOlderImportance(wind);
  steps.zone = component                                   ? "5, 4"
               : Has(surface.target, WindTarget::Windward) ? "windward"
               : uplift                                    ? "side"
                                                           : "leeward";
  const auto exposure = static_cast<size_t>(wind.data.exposure);
  if (byForces) {
    steps.velocityPressure = InterpolateTable(wind.speed, speeds, stagnationPressures);
    steps.exposure = InterpolateTable(steps.height, combinedHeights, combinedFactors.at(exposure - 1));
  } else {
    steps.velocityPressure = 0.00256f * wind.speed * wind.speed;
    steps.exposure = InterpolateTable(steps.height, heights, velocityFactors.at(exposure));
    if (!component) steps.gust = InterpolateTable(steps.height, heights, gustFactors.at(exposure));
    if (component || uplift) steps.internal = GetInternalPressure(wind);
  }
  if (component) {
    steps.area = surface.area;
    steps.zoneWidth = GetOlderEdgeZoneWidth(wind, surface);
    steps.external = byForces ? GetNormalForceComponents(surface, wind.data.openings) : GetVelocityComponents(surface);
  } else if (byForces) {
    steps.external.fill(uplift ? GetNormalForceLift(surface.roofSlope, wind.data.openings)
                               : GetNormalForceCoefficient(surface, wind.data.openings));
  } else {
    steps.external.fill(uplift ? GetVelocityLift(surface) : GetVelocityCoefficient(surface));
  }
  const float pressure = steps.importance * steps.velocityPressure * steps.exposure;
  for (size_t i : {0, 1}) steps.pressure[i] = pressure * (steps.gust * steps.external[i] - steps.internal);
  return steps;
}
