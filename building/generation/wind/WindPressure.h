#pragma once
// Finds the wind pressures on the surfaces of a building, with all intermediate values. All are in the units of the
// codes: ft, mph and psf in the US, m and kPa for the National Building Code of Canada (NBC).
#include <algorithm>
#include <string>
#include <vector>

#include "building/generation/wind/WWindLoad.h"
#include "building/lateral/results/LoadGenerationResult.h"
#include "building/site/WSiteData.h"
#include "building/site/WWindData.h"

// ASCE 7-16, the NBC and the codes of OlderWind.h: the normal force method of the UBC, the velocity pressure method of
// the BOCA code, and the low-rise procedure of the SBC, for which there are no tables here.
enum class WindCode : int { Asce, Nbc, NormalForce, VelocityPressure, OldLowRise };
constexpr bool IsOlder(WindCode code) {
  return code != WindCode::Asce && code != WindCode::Nbc;
}

// The wind at a site, and the method for it.
struct WindConditions {
  WindCode code = WindCode::Asce;
  WWindMethod method = WWindMethod::AsceGeneral;
  int nbcEdition = -1;
  WWindData data;   // topography and factors, in stored units; the fields below are in the units of the code
  float speed = 0;  // mph
  float hillHeight = 0, hillLength = 0, crestDistance = 0;
  std::array<float, 2> dynamicGust{};  // Cg of flexible buildings, by direction
  Importance importance{};             // for the importance factor of the older codes; that of the NBC is in `data`

  bool IsDynamic() const { return code == WindCode::Nbc && method == WWindMethod::General && data.dynamic; }

  bool IsEnvelope() const { return method == WWindMethod::AsceLowRise || method == WWindMethod::LowRise; }
  // Returns the minimum pressure on components: ASCE 7-16 30.2.2. The results of ComputeWindPressure may be lower.
  float GetLeastOnCladding() const { return code == WindCode::Asce ? data.minimumWallPressure : 0; }
};

// One surface of a building, for one direction of the wind. Heights are measured from the ground.
struct WindSurfaceShape {
  WindTarget target = WindTarget::None;
  WLoadType type = WLoadType::WindShear;
  WLoadPattern pattern = WLoadPattern::None;
  int direction = 0;              // direction of the wind: 0 N-S, 1 E-W
  float base = 0;                 // height of the lower edge
  std::array<float, 2> height{};  // height of the surface above `base`, at both ends
  float roofSlope = 0;            // slope in degrees: that of the panel, or of the roof above the wall
  float steepestSlope = 0;        // slope of the steepest plane of the roof
  float roofRun = 0;              // horizontal length of the panel
  float eaveHeight = 0, meanRoofHeight = 0, ridgeHeight = 0;
  float buildingHeight = 0;    // NBC: the height that is compared with the depth to find coefficients
  float depth = 0, width = 0;  // dimensions of the roof, parallel and perpendicular to the wind
  // Depth and width of all blocks that adjoin one another on this storey; 0 if the block has no neighbour.
  float joinedDepth = 0, joinedWidth = 0;
  float groundDepth = 0, groundWidth = 0;  // dimensions of all blocks that adjoin on the lowest storey
  float area = 0;                          // area of the surface
  float openingHeight = 0;                 // height of the highest opening in the building
  // For uplift by wind along the eaves: distances of the ends of the surface from the edge that the wind meets first.
  float upliftFrom = 0, upliftTo = 0;
};
// Returns the shorter side of the building in plan. All blocks that adjoin one another count, also lower ones beside an
// upper storey.
inline float GetLeastDimension(const WindSurfaceShape& surface) {
  return std::min(std::max({surface.depth, surface.joinedDepth, surface.groundDepth}),
                  std::max({surface.width, surface.joinedWidth, surface.groundWidth}));
}
// Returns the distances from the windward edge at which the suction on the roof changes.
std::vector<float> GetUpliftBorders(const WindConditions& wind, const WindSurfaceShape& surface);

// Terrain constants of ASCE 7-16 table 26.11-1, in ft.
struct Terrain {
  float alpha, gradientHeight, turbulence, length, lengthPower, leastHeight;
  float leastEnvelopeHeight;  // low roofs and components below this height have the exposure factor of this height
};
const Terrain& GetTerrain(int exposure);  // returns the constants for an exposure: 0 to 3 are A to D
// Surfaces below this height, in ft, have the exposure factor of this height, except where `leastEnvelopeHeight` holds.
inline constexpr float leastExposureHeight = 15;

// Returns the name of a value of the wind that is needed and missing, or an empty text.
std::string FindMissingWindValue(const WindConditions& wind);

// Returns Kz of ASCE 7-16 26.10.1 without Kd, or Ce of NBC 4.1.7.3.
float GetExposureFactor(const WindConditions& wind, float height, bool ofEnvelope);
// Returns Kzt or Ct. NBC: hills add less to the wind on components, for which gusts are stronger.
float GetTopographicFactor(const WindConditions& wind, float height, bool ofComponent = false);
float GetRigidGustFactor(int exposure, float height, float width);  // returns the gust factor G of ASCE 7-16 26.11.4
float GetVelocityPressure(const WindConditions& wind, float height, bool ofEnvelope);
// Return the width of the zones at the edges of a building: `a` of the code, and that
// of end zones in the envelope procedures.
float GetEdgeZoneWidth(const WindConditions& wind, const WindSurfaceShape& surface);
float GetEnvelopeZoneWidth(const WindConditions& wind, const WindSurfaceShape& surface);

// True if there is suction on a low windward roof of this slope in degrees. On steeper roofs there is pressure.
bool IsWindwardRoofSucked(WindCode code, float slope);

// Returns the wind pressure on a surface, positive towards the surface, with all steps of the calculation.
// For main wind loads both values in `pressure` are equal. For components the first value is for the end
// zones, and the second one for the interior zones. `zone` is empty if the code has no pressure for the
// surface. If a building is drawn as several blocks, its depth and width are those of one block or of all
// joined blocks, whichever give the greatest force.
WindPressureSteps ComputeWindPressure(const WindConditions& wind, const WindSurfaceShape& surface);
