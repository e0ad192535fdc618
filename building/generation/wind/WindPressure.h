#pragma once
// Wind pressures on the surfaces of a building, with every value between. All in the units of the codes: ft, mph and
// psf in the US; m and kPa for the National Building Code of Canada (NBC).
#include <algorithm>
#include <string>
#include <vector>

#include "building/generation/wind/WWindLoad.h"
#include "building/lateral/results/LoadGenerationResult.h"
#include "building/site/WSiteData.h"
#include "building/site/WWindData.h"

// ASCE 7-16 and NBC; those of OlderWind.h: the normal force method of the UBC, the velocity pressure method of the BOCA
// code, and the low-rise procedure of the SBC, which has no table here.
enum class WindCode : int { Asce, Nbc, NormalForce, VelocityPressure, OldLowRise };
constexpr bool IsOlder(WindCode code) {
  return code != WindCode::Asce && code != WindCode::Nbc;
}

// The wind at a site.
struct WindConditions {
  WindCode code = WindCode::Asce;
  WWindMethod method = WWindMethod::AsceGeneral;
  int nbcEdition = -1;
  WWindData data;   // hills and factors; speed and lengths as the next
  float speed = 0;  // mph
  float hillHeight = 0, hillLength = 0, crestDistance = 0;
  std::array<float, 2> dynamicGust{};  // Cg of flexible buildings, by direction
  Importance importance{};             // the older codes have a factor for it; that of the NBC stands in `data`

  bool IsDynamic() const { return code == WindCode::Nbc && method == WWindMethod::General && data.dynamic; }

  bool IsEnvelope() const { return method == WWindMethod::AsceLowRise || method == WWindMethod::LowRise; }
  // On components: ASCE 7-16 30.2.2. The pressures of ComputeWindPressure may be less.
  float GetLeastOnCladding() const { return code == WindCode::Asce ? data.minimumWallPressure : 0; }
};

// One surface, seen from one direction of the wind. Heights from the ground.
struct WindSurfaceShape {
  WindTarget target = WindTarget::None;
  WLoadType type = WLoadType::WindShear;
  WLoadPattern pattern = WLoadPattern::None;
  int direction = 0;              // of the wind: 0 N-S, 1 E-W
  float base = 0;                 // its lower edge
  std::array<float, 2> height{};  // above it, at both ends
  float roofSlope = 0;            // degrees: of the panel, or of the roof over the wall
  float steepestSlope = 0;        // of the roof's planes
  float roofRun = 0;              // horizontal, of the panel
  float eaveHeight = 0, meanRoofHeight = 0, ridgeHeight = 0;
  float buildingHeight = 0;    // NBC: the one that its coefficients compare with the depth
  float depth = 0, width = 0;  // of the roof, along the wind and across it
  // The same of all blocks that stand against one another there; 0 where it has no neighbour.
  float joinedDepth = 0, joinedWidth = 0;
  float groundDepth = 0, groundWidth = 0;  // of those that do so on the lowest storey
  float area = 0;                          // of the surface
  float openingHeight = 0;                 // of the building's highest one
  // Where wind along the eaves lifts a roof: distances from the edge that it meets first.
  float upliftFrom = 0, upliftTo = 0;
};
// The shorter side of the building in plan.
inline float GetLeastDimension(const WindSurfaceShape& surface) {
  return std::min(std::max(surface.depth, surface.joinedDepth), std::max(surface.width, surface.joinedWidth));
}
// How far from that edge the suction changes.
std::vector<float> GetUpliftBorders(const WindConditions& wind, const WindSurfaceShape& surface);

// ASCE 7-16 table 26.11-1; ft.
struct Terrain {
  float alpha, gradientHeight, turbulence, length, lengthPower, leastHeight;
  float leastEnvelopeHeight;  // to which the exposure factor of low roofs and of components goes down
};
const Terrain& GetTerrain(int exposure);          // 0 to 3: A to D
inline constexpr float leastExposureHeight = 15;  // of other surfaces

// What has to be known of the wind; empty when it is.
std::string FindMissingWindValue(const WindConditions& wind);

// Kz of ASCE 7-16 26.10.1 without Kd, Ce of NBC 4.1.7.3.
float GetExposureFactor(const WindConditions& wind, float height, bool ofEnvelope);
// Kzt, Ct. NBC: gusts on components are stronger, and a hill adds less to them.
float GetTopographicFactor(const WindConditions& wind, float height, bool ofComponent = false);
float GetRigidGustFactor(int exposure, float height, float width);  // ASCE 7-16 26.11.4
float GetVelocityPressure(const WindConditions& wind, float height, bool ofEnvelope);
// The width a of the zones at the edges of a building; of walls and roofs in the envelope procedures.
float GetEdgeZoneWidth(const WindConditions& wind, const WindSurfaceShape& surface);
float GetEnvelopeZoneWidth(const WindConditions& wind, const WindSurfaceShape& surface);

// Whether the wind lifts a low roof that it meets, by its slope in degrees. Steeper ones it presses.
bool IsWindwardRoofSucked(WindCode code, float slope);

// For main wind-force loads `pressure` holds the same value twice, for components that of the end zones and that of the
// interior ones. Towards the surface is positive. `zone` is empty where the code has no pressure for the surface. A
// house has no less wind when it is drawn as several blocks: depth and width, each that of the block or of the joined
// ones, are those that give the greatest force. The steps tell which.
WindPressureSteps ComputeWindPressure(const WindConditions& wind, const WindSurfaceShape& surface);
