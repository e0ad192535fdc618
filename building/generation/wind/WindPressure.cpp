#include "building/generation/wind/WindPressure.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <span>

#include "building/generation/wind/DynamicGust.h"
#include "building/generation/wind/HipRoofs.h"
#include "building/generation/wind/OlderWind.h"
#include "common/units/Numerics.h"
#include "common/units/Tolerances.h"

namespace {

constexpr float directionality = 0.85f;  // Kd of buildings, ASCE 7-16 table 26.6-1

constexpr std::array<Terrain, 4> terrains{{{5.0f, 1500, 0.45f, 180, 1 / 2.0f, 60, 100},
                                           {7.0f, 1200, 0.30f, 320, 1 / 3.0f, 30, 30},
                                           {9.5f, 900, 0.20f, 500, 1 / 5.0f, 15, 15},
                                           {11.5f, 700, 0.15f, 650, 1 / 8.0f, 7, 15}}};

// The constants for a kind of hill, by Topography: ASCE 7-16 figure 26.8-1; NBC 4.1.7.4.
struct Hill {
  float nbcFactor, decay, reachUpwind, reachDownwind;
  // K1 of the code divided by H / Lh, the height of the hill over its length. By exposure.
  std::array<float, 4> asceFactor;
};
constexpr std::array<Hill, 4> hills{{{0, 0, 1, 1, {}},
                                     {2.2f, 3.0f, 1.5f, 1.5f, {1.30f, 1.30f, 1.45f, 1.55f}},
                                     {1.3f, 2.5f, 1.5f, 4.0f, {0.75f, 0.75f, 0.85f, 0.95f}},
                                     {1.6f, 4.0f, 1.5f, 1.5f, {0.95f, 0.95f, 1.05f, 1.15f}}}};

constexpr bool IsParallel(WindTarget target) {
  return Has(target, WindTarget::ParallelLeeward | WindTarget::ParallelWindward);
}
constexpr bool IsLeeward(WindTarget target) {
  return Has(target, WindTarget::Leeward | WindTarget::ParallelLeeward);
}

// Returns by how much a hill increases the wind speed: K1 K2 K3 in the US, delta S
// in the NBC. 0 if the hill has no effect.
float GetSpeedUp(const WindConditions& wind, float height) {
  const WWindData& data = wind.data;
  if (data.topography == Topography::None || wind.hillHeight <= 0) return 0;
  const Hill& hill = hills.at(static_cast<size_t>(data.topography));
  // Hills steeper than 1 in 2 count as 1 in 2; so do cliffs, for which no length is entered.
  const float length = std::max(wind.hillLength, 2 * wind.hillHeight), steepness = wind.hillHeight / length;
  const bool canada = wind.code == WindCode::Nbc;
  constexpr float gentle = 0.2f;  // a hill this steep counts by ASCE 7-16 26.8.1; by NBC 4.1.7.4 only steeper ones do
  if (canada ? steepness <= gentle : steepness < gentle && !AreEqual(steepness, gentle)) return 0;
  const float reach = (data.upwindOfCrest ? hill.reachUpwind : hill.reachDownwind) * length;
  const float distance = std::abs(wind.crestDistance);
  if (distance >= reach) return 0;
  if (!canada && wind.hillHeight < (data.exposure >= 2 ? 15 : 60)) return 0;
  const float factor = canada ? hill.nbcFactor : hill.asceFactor.at(static_cast<size_t>(data.exposure));
  return factor * steepness * (1 - distance / reach) * std::exp(-hill.decay * height / length);
}

constexpr float nbcGust = 2.0f, nbcComponentGust = 2.5f;  // Cg, NBC 4.1.7.3 (8)

// Returns the gust factor Cg; editions before 2015 reduce it on hills.
float GetNbcGust(const WindConditions& wind, float height, float gust) {
  if (wind.nbcEdition >= 2015) return gust;
  return 1 + (gust - 1) / (1 + GetSpeedUp(wind, height));
}

// Returns the mean of a factor over a surface whose height changes linearly from end to end.
template <class Factor>
float AverageOverHeight(const WindSurfaceShape& surface, Factor factor) {
  constexpr int steps = 64;
  const auto [low, high] = std::minmax(surface.height[0], surface.height[1]);
  if (high <= 0) return factor(surface.base);
  double sum = 0, weights = 0;
  for (int i = 0; i < steps; ++i) {
    const float above = (static_cast<float>(i) + 0.5f) * high / steps;
    const double weight = above <= low ? 1 : (high - above) / (high - low);
    sum += weight * factor(surface.base + above);
    weights += weight;
  }
  return static_cast<float>(sum / weights);
}

// Returns the slope that decides whether a roof counts as flat: the steepest one, since a single plane may be flat.
float GetSteepestSlope(const WindSurfaceShape& surface) {
  return std::max(surface.roofSlope, surface.steepestSlope);
}

float GetReferenceHeight(const WindConditions& wind, const WindSurfaceShape& surface) {
  const float flat = wind.code == WindCode::Asce ? 10 : 7;
  const float height = GetSteepestSlope(surface) < flat ? surface.eaveHeight : surface.meanRoofHeight;
  constexpr float leastNbcHeight = 6;
  return wind.code == WindCode::Nbc ? std::max(height, leastNbcHeight) : height;
}

template <size_t Columns, size_t Rows>
float Interpolate2(float x, float y, const std::array<float, Columns>& xs, const std::array<float, Rows>& ys,
                   const std::array<std::array<float, Columns>, Rows>& table) {
  std::array<float, Rows> column{};
  for (size_t row = 0; row < Rows; ++row) column[row] = InterpolateTable(x, xs, table[row]);
  return InterpolateTable(y, ys, column);
}

// Returns the pressure coefficient of a wall, ASCE 7-16 figure 27.3-1.
float GetAsceWallCoefficient(const WindSurfaceShape& surface) {
  if (IsParallel(surface.target)) return -0.7f;
  if (Has(surface.target, WindTarget::Windward)) return 0.8f;
  constexpr std::array<float, 3> ratios{1, 2, 4}, values{-0.5f, -0.3f, -0.2f};
  return InterpolateTable(surface.depth / surface.width, ratios, values);
}

// Returns the factor by which a large area reduces the suction coefficient 1.3 of high buildings: ASCE 7-16 figure
// 27.3-1. `area` is in ft2. Roofs steeper than 15 degrees get no reduction.
float GetAreaReduction(float area, float slope) {
  constexpr std::array<float, 3> areas{100, 250, 1000}, factors{1, 0.9f, 0.8f};
  constexpr float flat = 10, sloped = 15;
  const float share = std::clamp((sloped - slope) / (sloped - flat), 0.0f, 1.0f);
  return 1 - share * (1 - InterpolateTable(area, areas, factors));
}

// Returns the mean suction coefficient between two distances from the windward edge of a roof, for wind parallel to the
// ridge. The suction changes at distances that are multiples of the height of the building.
float GetRoofSuction(float from, float to, float height, float depth, float reduction = 1) {
  constexpr std::array<float, 4> ends{0.5f, 1, 2, 1000}, low{-0.9f, -0.9f, -0.5f, -0.3f},
      high{-1.3f, -0.7f, -0.7f, -0.7f};
  if (to <= from) return low[0];
  const float edgeFactor = height >= depth ? reduction : 1;
  float sum = 0, start = 0;
  for (size_t zone = 0; zone < ends.size(); ++zone) {
    const float end = ends[zone] * height, covered = std::min(to, end) - std::max(from, start);
    constexpr std::array<float, 2> ratios{0.5f, 1};
    const std::array<float, 2> values{low[zone], high[zone] * (zone == 0 ? edgeFactor : 1)};
    if (covered > 0) sum += covered * InterpolateTable(height / depth, ratios, values);
    start = end;
  }
  return sum / (to - from);
}

float GetFlatRoofCoefficient(const WindSurfaceShape& surface, float height) {
  return GetRoofSuction(std::max(surface.depth - surface.roofRun, 0.0f), surface.depth, height, surface.depth);
}

// ASCE 7-16 figure 27.3-1, wind perpendicular to the ridge: roofs below this slope in degrees count as flat. For others
// the tables have values by slope and by the ratio of height to depth.
constexpr float flatRoof = 10;
constexpr std::array<float, 3> roofHeights{0.25f, 0.5f, 1};
constexpr std::array<float, 8> roofSlopes{10, 15, 20, 25, 30, 35, 45, 60};

float GetLeewardRoofCoefficient(float slope, float ratio) {
  constexpr std::array<float, 3> slopes{10, 15, 20};
  constexpr std::array<std::array<float, 3>, 3> values{
      {{-0.3f, -0.5f, -0.6f}, {-0.5f, -0.5f, -0.6f}, {-0.7f, -0.6f, -0.6f}}};
  return Interpolate2(slope, ratio, slopes, roofHeights, values);
}

float GetWindwardRoofSuction(float slope, float ratio) {
  constexpr std::array<std::array<float, 8>, 3> values{{{-0.7f, -0.5f, -0.3f, -0.2f, -0.2f, 0, 0, 0},
                                                        {-0.9f, -0.7f, -0.4f, -0.3f, -0.2f, -0.2f, 0, 0},
                                                        {-1.3f, -1, -0.7f, -0.5f, -0.3f, -0.2f, 0, 0}}};
  return Interpolate2(slope, ratio, roofSlopes, roofHeights, values);
}

// Returns the pressure coefficient of a roof. A windward roof gets its coefficient for pressure, since the one for
// suction gives a smaller force on the building.
float GetAsceRoofCoefficient(const WindSurfaceShape& surface, float height) {
  const float slope = surface.roofSlope, ratio = height / surface.depth;
  constexpr float steep = 60, upright = 80;
  // The vertical high side of a shed roof counts as a wall.
  if (Has(surface.target, WindTarget::Leeward) && Has(surface.target, WindTarget::AtticWall))
    return GetAsceWallCoefficient(surface);
  if (Has(surface.target, WindTarget::Leeward))
    return slope < flatRoof ? GetFlatRoofCoefficient(surface, height) : GetLeewardRoofCoefficient(slope, ratio);
  if (slope < flatRoof || IsParallel(surface.target)) return -0.18f;
  if (slope >= steep) return slope < upright ? 0.01f * slope : 0.8f;
  constexpr std::array<std::array<float, 8>, 3> values{{{-0.18f, 0, 0.2f, 0.3f, 0.3f, 0.4f, 0.4f, 0.6f},
                                                        {-0.18f, -0.18f, 0, 0.2f, 0.2f, 0.3f, 0.4f, 0.6f},
                                                        {-0.18f, -0.18f, -0.18f, 0, 0.2f, 0.2f, 0.3f, 0.6f}}};
  return Interpolate2(slope, ratio, roofSlopes, roofHeights, values);
}

// The greatest uplift coefficient of a roof: for wind along its eaves or perpendicular to its ridge, from either side.
struct RoofLift {
  float coefficient = 0;
  bool acrossRidge = false;
};
RoofLift GetAsceLift(const WindSurfaceShape& surface, float height) {
  const float slope = surface.roofSlope, reduction = GetAreaReduction(surface.area, slope);
  const float along = GetRoofSuction(surface.upliftFrom, surface.upliftTo, height, surface.depth, reduction);
  if (slope < flatRoof) return {along};
  const float ratio = height / surface.width;
  const float windward = GetWindwardRoofSuction(slope, ratio) * (ratio >= 1 ? reduction : 1);
  const float across = std::min(windward, GetLeewardRoofCoefficient(slope, ratio));
  return across < along ? RoofLift{across, true} : RoofLift{along};
}

// Returns the pressure coefficient of NBC figure A-4.1.7.5 (2), which depends on the ratio of height to depth.
// Roofs have the same coefficients as walls.
float GetNbcCoefficient(const WindSurfaceShape& surface) {
  if (IsParallel(surface.target)) return -0.7f;
  const float ratio = surface.buildingHeight / surface.depth;
  if (Has(surface.target, WindTarget::Windward)) return ratio < 0.25f ? 0.6f : ratio < 1 ? 0.27f * (ratio + 2) : 0.8f;
  return ratio < 0.25f ? -0.3f : ratio < 1 ? -0.27f * (ratio + 0.88f) : -0.5f;
}

// Roof slopes in degrees for which the tables below have coefficients: GCpf of ASCE 7-16 figure
// 28.3-1, and CpCg of NBC figure 4.1.7.6-A.
constexpr std::array<float, 5> envelopeSlopes{5, 20, 30, 45, 90};
struct EnvelopeTable {
  // Coefficients for load case A, wind perpendicular to the ridge: by zone 1 to 4 and slope.
  std::array<std::array<float, 5>, 4> across;
  // Coefficients for load case B, wind parallel to the ridge: by zone.
  std::array<float, 6> along;
};
constexpr EnvelopeTable asceEnd{{{{0.61f, 0.80f, 0.69f, 0.69f, 0.69f},
                                  {-1.07f, -1.07f, 0.27f, 0.27f, 0.69f},
                                  {-0.53f, -0.69f, -0.53f, -0.53f, -0.48f},
                                  {-0.43f, -0.64f, -0.48f, -0.48f, -0.48f}}},
                                {-0.48f, -1.07f, -0.53f, -0.48f, 0.61f, -0.43f}};
constexpr EnvelopeTable asceInterior{{{{0.40f, 0.53f, 0.56f, 0.56f, 0.56f},
                                       {-0.69f, -0.69f, 0.21f, 0.21f, 0.56f},
                                       {-0.37f, -0.48f, -0.43f, -0.43f, -0.37f},
                                       {-0.29f, -0.43f, -0.37f, -0.37f, -0.37f}}},
                                     {-0.45f, -0.69f, -0.37f, -0.45f, 0.40f, -0.29f}};
constexpr EnvelopeTable nbcEnd{{{{1.15f, 1.5f, 1.3f, 1.3f, 1.3f},
                                 {-2.0f, -2.0f, 0.5f, 0.5f, 1.3f},
                                 {-1.0f, -1.3f, -1.0f, -1.0f, -0.9f},
                                 {-0.8f, -1.2f, -0.9f, -0.9f, -0.9f}}},
                               {-0.9f, -2.0f, -1.0f, -0.9f, 1.15f, -0.8f}};
constexpr EnvelopeTable nbcInterior{{{{0.75f, 1.0f, 1.05f, 1.05f, 1.05f},
                                      {-1.3f, -1.3f, 0.4f, 0.4f, 1.05f},
                                      {-0.7f, -0.9f, -0.8f, -0.8f, -0.7f},
                                      {-0.55f, -0.8f, -0.7f, -0.7f, -0.7f}}},
                                    {-0.85f, -1.3f, -0.7f, -0.85f, 0.75f, -0.55f}};

float GetEnvelopeCoefficient(const WindConditions& wind, const WindSurfaceShape& surface, int zone) {
  const bool end = Has(surface.target, WindTarget::EndZone), canada = wind.code == WindCode::Nbc;
  const EnvelopeTable& table = canada ? (end ? nbcEnd : nbcInterior) : (end ? asceEnd : asceInterior);
  const auto index = static_cast<size_t>(zone - 1);
  // Hips have the coefficients for wind perpendicular to the ridge in each load
  // case, since they slope towards any wind.
  const bool across = surface.pattern == WLoadPattern::A1 || Has(surface.target, HipRoof);
  if (!across || zone > 4) return table.along.at(index);
  const bool asWallBelow = zone == 4 && Has(surface.target, WindTarget::AtticWall);
  const float slope = asWallBelow ? surface.steepestSlope : surface.roofSlope;
  return InterpolateTable(slope, envelopeSlopes, table.across.at(index));
}

int GetEnvelopeZone(const WindConditions& wind, const WindSurfaceShape& surface) {
  constexpr int windwardRoof = 2, leewardRoof = 3;
  const bool roof = Has(surface.target, WindTarget::Roof);
  const bool ofHip = roof && Has(surface.target, HipRoof) && Has(surface.target, WindTarget::HipEnd);
  const bool leeward = ofHip ? Has(surface.target, FarHalf) : IsLeeward(surface.target);
  const bool isWall = !roof || Has(surface.target, WindTarget::AtticWall);
  if (surface.pattern == WLoadPattern::B2 && isWall) return leeward ? 6 : 5;
  if (!roof) return leeward ? 4 : 1;
  const auto coefficient = [&](int zone) { return GetEnvelopeCoefficient(wind, surface, zone); };
  // The vertical high side of a shed roof has the suction of the wall below it, or
  // that of a vertical roof if that is greater.
  if (leeward && isWall) return coefficient(4) < coefficient(leewardRoof) ? 4 : leewardRoof;
  constexpr int leewardWall = 6;
  if (Has(surface.target, BehindWall) && coefficient(windwardRoof) < coefficient(leewardWall)) return leewardWall;
  // Canada: the suction of leeward roofs replaces that of a windward roof only if it is weaker, since suction
  // on a windward roof relieves the building.
  const bool relieves = wind.code == WindCode::Nbc && surface.type != WLoadType::WindUplift;
  const float most = relieves ? coefficient(leewardRoof) : 0;
  const bool beyondSuction = (Has(surface.target, WindTarget::FarFromEave) && coefficient(windwardRoof) < most) ||
                             (Has(surface.target, BehindBlock) && coefficient(windwardRoof) < coefficient(leewardRoof));
  return leeward || beyondSuction || Has(surface.target, BehindSlope) ? leewardRoof : windwardRoof;
}

constexpr float highBuilding = 60;  // ft; up to this height ASCE 7-16 figure 30.3-1 holds, above it figure 30.5-1
// Returns the ASCE 7-16 coefficient for components of walls in zones 4 and 5, by area in ft2. It is for outward
// pressure, since inward pressure is never greater.
float GetAsceComponentCoefficient(const WindSurfaceShape& surface, float height, bool endZone) {
  if (height > highBuilding) {
    constexpr std::array<float, 2> areas{20, 500}, interior{-0.9f, -0.7f}, end{-1.8f, -1.0f};
    return InterpolateTable(surface.area, areas, endZone ? end : interior);
  }
  constexpr std::array<float, 2> areas{10, 500}, interior{-1.1f, -0.8f}, end{-1.4f, -0.8f};
  const float value = InterpolateTable(surface.area, areas, endZone ? end : interior);
  constexpr float lowSlope = 10, lowSlopeFactor = 0.9f;
  return GetSteepestSlope(surface) <= lowSlope ? value * lowSlopeFactor : value;
}

// GCpi of enclosed, partially enclosed, partially open and open buildings.
constexpr std::array<float, 4> asceInternal{0.18f, 0.55f, 0.18f, 0};
constexpr std::array<float, 3> nbcInternalSuction{-0.15f, -0.45f, -0.7f};  // Cpi by category of openings
constexpr std::array<float, 3> nbcInternalPressure{0, 0.3f, 0.7f};

// Returns the height for the internal pressure, NBC 4.1.7.3 (7): half the height of the building, or the height of its
// highest opening if the building is high.
float GetInternalHeight(const WindSurfaceShape& surface) {
  constexpr float high = 20, least = 6;
  if (surface.ridgeHeight > high && surface.openingHeight > 0) return surface.openingHeight;
  return std::max(surface.ridgeHeight / 2, least);
}

// Returns CpCg of NBC figure 4.1.7.6-B for walls, by area in m2.
float GetNbcWallComponent(float area, bool push, bool endZone) {
  if (area < 1 || AreEqual(area, 1)) return push ? 1.75f : endZone ? -2.1f : -1.8f;
  constexpr float largest = 50;
  const float size = std::log(std::min(area, largest));
  return push ? 1.7611f - 0.122f * size : endZone ? 0.1543f * size - 2.0972f : 0.0731f * size - 1.7936f;
}

void ComputeComponentPressure(const WindConditions& wind, const WindSurfaceShape& surface, WindPressureSteps& steps) {
  const auto openings = static_cast<size_t>(wind.data.openings);
  steps.area = surface.area;
  steps.zoneWidth = GetEdgeZoneWidth(wind, surface);
  steps.zone = "5, 4";
  if (wind.code == WindCode::Asce) {
    steps.figure = steps.referenceHeight > highBuilding ? "30.5-1" : "30.3-1";
    for (size_t i : {0, 1}) {
      steps.external[i] = GetAsceComponentCoefficient(surface, steps.referenceHeight, i == 0);
      steps.pressure[i] = steps.velocityPressure * (steps.external[i] - steps.internal);
    }
    return;
  }
  const bool push = Has(surface.target, WindTarget::Windward);
  steps.figure = wind.IsEnvelope() ? "4.1.7.6-B" : "4.1.7.5";
  steps.internalGust = wind.data.internalGustFactor;
  steps.internal = push ? nbcInternalSuction.at(openings) : nbcInternalPressure.at(openings);
  steps.internalHeight = GetInternalHeight(surface);
  steps.internalExposure = GetExposureFactor(wind, steps.internalHeight, false);
  const float gust = GetNbcGust(wind, steps.height, nbcComponentGust);
  if (!wind.IsEnvelope()) steps.gust = gust;
  for (size_t i : {0, 1}) {
    const bool end = i == 0;
    if (wind.IsEnvelope())
      steps.external[i] = GetNbcWallComponent(surface.area, push, end) * gust / nbcComponentGust;
    else
      steps.external[i] = push ? 0.9f : end ? -1.2f : -0.9f;
    const float inside = steps.internalExposure * steps.topography * steps.internalGust * steps.internal;
    const float outside = steps.exposure * steps.topography * steps.gust * steps.external[i];
    steps.pressure[i] = steps.importance * steps.velocityPressure * (outside - inside);
  }
}

// Returns the coefficient for uplift by wind along the eaves, NBC figure A-4.1.7.5 (3).
float GetNbcUpliftCoefficient(const WindSurfaceShape& surface, float height) {
  constexpr float near = -1, beyond = -0.5f;
  if (height >= surface.depth || surface.upliftTo <= height || surface.upliftTo <= surface.upliftFrom) return near;
  if (surface.upliftFrom >= height) return beyond;
  return (near * (height - surface.upliftFrom) + beyond * (surface.upliftTo - height)) /
         (surface.upliftTo - surface.upliftFrom);
}

// Adds the pressure inside the building to the pressure on a surface.
void AddPressureInside(const WindConditions& wind, const WindSurfaceShape& surface, WindPressureSteps& steps) {
  float inside = steps.internal;
  if (wind.code == WindCode::Nbc) {
    steps.internalGust = wind.data.internalGustFactor;
    steps.internal = nbcInternalPressure.at(static_cast<size_t>(wind.data.openings));
    steps.internalHeight = GetInternalHeight(surface);
    steps.internalExposure = GetExposureFactor(wind, steps.internalHeight, false);
    inside = steps.importance * steps.internalExposure * steps.topography * steps.internalGust * steps.internal;
  }
  for (float& pressure : steps.pressure) pressure -= steps.velocityPressure * inside;
}

void ComputeEnvelopePressure(const WindConditions& wind, const WindSurfaceShape& surface, WindPressureSteps& steps) {
  const int zone = GetEnvelopeZone(wind, surface);
  steps.zone = std::to_string(zone) + (Has(surface.target, WindTarget::EndZone) ? "E" : "");
  steps.figure = wind.code == WindCode::Asce ? "28.3-1" : "4.1.7.6-A";
  steps.zoneWidth = GetEnvelopeZoneWidth(wind, surface);
  float coefficient = GetEnvelopeCoefficient(wind, surface, zone);
  if (wind.code == WindCode::Nbc) coefficient *= GetNbcGust(wind, steps.height, nbcGust) / nbcGust;
  steps.external.fill(coefficient);
}

}  // namespace

bool IsWindwardRoofSucked(WindCode code, float slope) {
  const EnvelopeTable& table = code == WindCode::Nbc ? nbcEnd : asceEnd;  // the table of end zones
  constexpr size_t windwardRoof = 1;
  return InterpolateTable(slope, envelopeSlopes, table.across[windwardRoof]) < 0;
}

const Terrain& GetTerrain(int exposure) {
  return terrains.at(static_cast<size_t>(exposure));
}

std::string FindMissingWindValue(const WindConditions& wind) {
  if (IsOlder(wind.code)) return FindMissingOlderValue(wind);
  const int exposures = wind.code == WindCode::Asce ? 4 : 2, enclosures = wind.code == WindCode::Asce ? 4 : 3;
  if (wind.method == WWindMethod::None) return "wind method";
  if (wind.data.exposure < 0 || wind.data.exposure >= exposures) return "exposure";
  if (wind.data.openings < 0 || wind.data.openings >= enclosures) return "enclosure";
  const WWindData& data = wind.data;
  using Value = std::pair<float, const char*>;
  std::vector<Value> values = wind.code == WindCode::Nbc
                                  ? std::vector<Value>{{data.pressure, "reference velocity pressure"},
                                                       {data.importanceFactor, "importance factor"},
                                                       {data.internalGustFactor, "internal gust factor"}}
                                  : std::vector<Value>{{wind.speed, "wind speed"},
                                                       {data.elevationFactor, "ground elevation factor"},
                                                       {data.pressureConstant, "velocity pressure constant"}};
  if (wind.code == WindCode::Asce && data.flexible) values.push_back({data.gustFactor, "gust factor"});
  if (!wind.IsEnvelope()) values.push_back({data.case2Share, "percentage of pressure in wind case 2"});
  if (data.topography != Topography::None) values.push_back({wind.hillHeight, "height of the hill"});
  for (const auto& [value, name] : values)
    if (!(value > 0)) return name;  // written so that NaN counts as missing
  return "";
}

float GetExposureFactor(const WindConditions& wind, float height, bool ofEnvelope) {
  const int exposure = wind.data.exposure;
  if (wind.code == WindCode::Nbc)
    return exposure == 0 ? std::max(0.9f, std::pow(height / 10, 0.2f))
                         : std::max(0.7f, 0.7f * std::pow(height / 12, 0.3f));
  const Terrain& terrain = GetTerrain(exposure);
  const float least = ofEnvelope ? terrain.leastEnvelopeHeight : leastExposureHeight;
  return 2.01f * std::pow(std::max(height, least) / terrain.gradientHeight, 2 / terrain.alpha);
}

float GetTopographicFactor(const WindConditions& wind, float height, bool ofComponent) {
  const float speedUp = GetSpeedUp(wind, height), gust = ofComponent ? nbcComponentGust : nbcGust;
  if (wind.code == WindCode::Nbc && wind.nbcEdition >= 2015) return (1 + speedUp / gust) * (1 + speedUp);
  return (1 + speedUp) * (1 + speedUp);
}

float GetRigidGustFactor(int exposure, float height, float width) {
  const Terrain& terrain = GetTerrain(exposure);
  const float middle = std::max(0.6f * height, terrain.leastHeight);
  const float intensity = terrain.turbulence * std::pow(middle / 33, -1 / 6.0f);
  const float scale = terrain.length * std::pow(middle / 33, terrain.lengthPower);
  const float background = std::sqrt(1 / (1 + 0.63f * std::pow((width + height) / scale, 0.63f)));
  const float gust = 0.925f * (1 + 5.8f * intensity * background) / (1 + 5.8f * intensity);
  constexpr float greatest = 0.85f;
  return std::min(gust, greatest);
}

float GetVelocityPressure(const WindConditions& wind, float height, bool ofEnvelope) {
  if (wind.code == WindCode::Nbc) return wind.data.pressure;
  return wind.data.pressureConstant * GetExposureFactor(wind, height, ofEnvelope) * GetTopographicFactor(wind, height) *
         directionality * wind.data.elevationFactor * wind.speed * wind.speed;
}

float GetEdgeZoneWidth(const WindConditions& wind, const WindSurfaceShape& surface) {
  if (IsOlder(wind.code)) return GetOlderEdgeZoneWidth(wind, surface);
  const float least = GetLeastDimension(surface), unit = wind.code == WindCode::Asce ? 3.0f : 1.0f;
  const float height = wind.code == WindCode::Asce ? GetReferenceHeight(wind, surface) : surface.meanRoofHeight;
  const float width = std::max({std::min(0.1f * least, 0.4f * height), 0.04f * least, unit});
  // ASCE 7-16 figure 28.3-1 limits the zone width to 0.8 times the height if the roof is flat (up to 7 degrees) and no
  // side of the building is shorter than 300 ft.
  constexpr float flat = 7, large = 300;
  const bool limited = wind.method == WWindMethod::AsceLowRise && GetSteepestSlope(surface) <= flat && least > large;
  return limited ? std::min(width, 0.8f * height) : width;
}

float GetEnvelopeZoneWidth(const WindConditions& wind, const WindSurfaceShape& surface) {
  const float width = GetEdgeZoneWidth(wind, surface);
  if (surface.pattern == WLoadPattern::B2) return width;
  return wind.code == WindCode::Nbc ? std::max(2 * width, 6.0f) : 2 * width;
}

std::vector<float> GetUpliftBorders(const WindConditions& wind, const WindSurfaceShape& surface) {
  if (IsOlder(wind.code)) return {};
  const float height = GetReferenceHeight(wind, surface);
  if (wind.code == WindCode::Nbc) return {height};
  if (height / surface.depth > 0.5f) return {height / 2, height, 2 * height};
  return {height, 2 * height};
}

namespace {

using SurfaceFactor = std::function<float(float height)>;

WindPressureSteps DescribeSurface(const WindConditions& wind, const WindSurfaceShape& surface) {
  WindPressureSteps steps;
  steps.method = wind.method;
  steps.referenceHeight = steps.height = GetReferenceHeight(wind, surface);
  steps.roofSlope = surface.roofSlope;
  steps.depthToWidth = surface.depth / surface.width;
  steps.heightToDepth = steps.referenceHeight / surface.depth;
  return steps;
}

// Sets the exposure and topographic factors for the reference height of the surface.
void SetHeightFactors(const WindConditions& wind, const WindSurfaceShape& surface, const SurfaceFactor& getExposure,
                      WindPressureSteps& steps) {
  steps.exposure = getExposure(steps.height);
  steps.topography = GetTopographicFactor(wind, steps.height, surface.type == WLoadType::WindCladding);
}
// Sets the exposure and topographic factors to their means over the height of the surface.
// `height` becomes the height of the centroid.
void AverageHeightFactors(const WindConditions& wind, const WindSurfaceShape& surface, const SurfaceFactor& getExposure,
                          WindPressureSteps& steps) {
  steps.height = AverageOverHeight(surface, [](float height) { return height; });
  steps.exposure = AverageOverHeight(surface, getExposure);
  const auto getBoth = [&](float height) { return getExposure(height) * GetTopographicFactor(wind, height); };
  steps.topography = AverageOverHeight(surface, getBoth) / steps.exposure;
}

const char* NameZone(const WindSurfaceShape& surface) {
  if (Has(surface.target, WindTarget::Windward)) return "windward";
  return IsParallel(surface.target) ? "side" : "leeward";
}

// Finds the zone, the gust factor and the coefficient by the directional procedure,
// which holds for buildings of any height.
void ComputeDirectionalPressure(const WindConditions& wind, const WindSurfaceShape& surface, WindPressureSteps& steps) {
  steps.figure = "27.3-1";
  steps.zone = NameZone(surface);
  steps.gust = wind.data.flexible ? wind.data.gustFactor
                                  : GetRigidGustFactor(wind.data.exposure, steps.referenceHeight, surface.width);
  if (surface.type == WLoadType::WindUplift) {
    const RoofLift lift = GetAsceLift(surface, steps.referenceHeight);
    steps.external.fill(lift.coefficient);
    if (lift.acrossRidge) steps.zone = "across";
  } else if (Has(surface.target, WindTarget::Roof)) {
    steps.external.fill(GetAsceRoofCoefficient(surface, steps.referenceHeight));
  } else {
    steps.external.fill(GetAsceWallCoefficient(surface));
  }
}

// Returns the wind pressure by ASCE 7-16, with the steps of the calculation. In this code the velocity pressure
// contains the exposure and topographic factors.
WindPressureSteps ComputeAscePressure(const WindConditions& wind, const WindSurfaceShape& surface) {
  const bool component = surface.type == WLoadType::WindCladding, envelope = wind.IsEnvelope();
  WindPressureSteps steps = DescribeSurface(wind, surface);
  steps.importance = 1;
  steps.directionality = directionality;
  steps.elevation = wind.data.elevationFactor;
  steps.internal = asceInternal.at(static_cast<size_t>(wind.data.openings));

  const auto getExposure = [&](float height) { return GetExposureFactor(wind, height, envelope || component); };
  const bool windwardWall =
      Has(surface.target, WindTarget::Windward) && !Has(surface.target, WindTarget::Roof) && !envelope && !component;
  (windwardWall ? AverageHeightFactors : SetHeightFactors)(wind, surface, getExposure, steps);
  steps.velocityPressure = wind.data.pressureConstant * steps.exposure * steps.topography * directionality *
                           steps.elevation * wind.speed * wind.speed;
  if (component) {
    ComputeComponentPressure(wind, surface, steps);
    return steps;
  }
  envelope ? ComputeEnvelopePressure(wind, surface, steps) : ComputeDirectionalPressure(wind, surface, steps);
  steps.pressure.fill(steps.velocityPressure * steps.gust * steps.external[0]);
  if (surface.type == WLoadType::WindUplift) AddPressureInside(wind, surface, steps);
  return steps;
}

// Returns the wind pressure by NBC 4.1.7, with the steps of the calculation. Pressure on the windward side depends on
// the height of each part of the surface, suction on the height of the building (4.1.7.3).
WindPressureSteps ComputeNbcPressure(const WindConditions& wind, const WindSurfaceShape& surface) {
  const bool component = surface.type == WLoadType::WindCladding, uplift = surface.type == WLoadType::WindUplift;
  const bool envelope = wind.IsEnvelope(), windward = Has(surface.target, WindTarget::Windward);
  WindPressureSteps steps = DescribeSurface(wind, surface);
  steps.importance = wind.data.importanceFactor;
  steps.directionality = 1;
  steps.elevation = 1;
  steps.velocityPressure = wind.data.pressure;

  const bool dynamic = wind.IsDynamic() && !component;
  const auto getExposure = [&](float height) {
    return dynamic ? GetDynamicExposure(wind.data.exposure, height)
                   : GetExposureFactor(wind, height, envelope || component);
  };
  if (!envelope && component) {
    const float top = surface.base + std::max(surface.height[0], surface.height[1]);
    steps.height = windward ? top : std::max(top, surface.ridgeHeight);
  } else if (!envelope && !windward && !uplift) {
    steps.height = surface.ridgeHeight / 2;
  }
  const bool byPart = windward && !envelope && !component;
  (byPart ? AverageHeightFactors : SetHeightFactors)(wind, surface, getExposure, steps);
  if (component) {
    ComputeComponentPressure(wind, surface, steps);
    return steps;
  }
  if (envelope) {
    ComputeEnvelopePressure(wind, surface, steps);
  } else {
    steps.figure = "4.1.7.5";
    steps.zone = NameZone(surface);
    steps.gust =
        dynamic ? wind.dynamicGust.at(static_cast<size_t>(surface.direction)) : GetNbcGust(wind, steps.height, nbcGust);
    steps.external.fill(uplift ? GetNbcUpliftCoefficient(surface, steps.referenceHeight) : GetNbcCoefficient(surface));
  }
  steps.pressure.fill(steps.importance * steps.velocityPressure * (steps.exposure * steps.topography) * steps.gust *
                      steps.external[0]);
  if (uplift) AddPressureInside(wind, surface, steps);
  return steps;
}

WindPressureSteps ComputePressure(const WindConditions& wind, const WindSurfaceShape& surface) {
  if (IsOlder(wind.code)) return ComputeOlderPressure(wind, surface);
  return wind.code == WindCode::Asce ? ComputeAscePressure(wind, surface) : ComputeNbcPressure(wind, surface);
}
}  // namespace

WindPressureSteps ComputeWindPressure(const WindConditions& wind, const WindSurfaceShape& surface) {
  WindPressureSteps worst = ComputePressure(wind, surface);
  // Stops here for envelope procedures and cladding: these pressures don't
  // depend on the depth and width of the building.
  if (wind.IsEnvelope() || surface.type == WLoadType::WindCladding) return worst;
  const bool pushes = Has(surface.target, WindTarget::Windward) && surface.type != WLoadType::WindUplift;
  const auto getForce = [&](const WindPressureSteps& steps) { return pushes ? steps.pressure[0] : -steps.pressure[0]; };
  for (const float depth : {surface.depth, surface.joinedDepth, surface.groundDepth}) {
    for (const float width : {surface.width, surface.joinedWidth, surface.groundWidth}) {
      if (depth <= surface.depth && width <= surface.width) continue;
      WindSurfaceShape shape = surface;
      shape.depth = std::max(depth, surface.depth);
      shape.width = std::max(width, surface.width);
      const WindPressureSteps steps = ComputePressure(wind, shape);
      if (getForce(steps) > getForce(worst)) worst = steps;
    }
  }
  return worst;
}
