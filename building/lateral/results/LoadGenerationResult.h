#pragma once
// What load generation made, and how. Stored units.
#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "building/lateral/RunFinding.h"
#include "building/lateral/results/BuildingDesignResults.h"
#include "building/lateral/results/SeismicForces.h"
#include "building/site/WSeismicData.h"
#include "common/loads/LoadCodes.h"

// How the magnitude of one wind load came about.
struct WindPressureSteps {
  int load = -1;  // position in the new structure's loads
  WWindMethod method = WWindMethod::None;
  float height = 0, referenceHeight = 0;                                  // of the surface, and the one that counts
  float velocityPressure = 0;                                             // q
  float exposure = 1, topography = 1, directionality = 1, elevation = 1;  // Kz or Ce, Kzt or Ct, Kd, Ke
  float importance = 1, gust = 1, internalGust = 1;                       // I or Iw; G or Cg
  std::array<float, 2> external{};  // Cp, GCpf or CpCg: at the end and at the start, as magnitudes of loads
  float internal = 0;               // GCpi or Cpi
  float internalExposure = 0;       // Cei
  float internalHeight = 0;         // for which it holds
  std::array<float, 2> pressure{};  // of components: end zone and interior zone
  float area = 0, zoneWidth = 0;
  float roofSlope = 0;                        // degrees
  float depthToWidth = 0, heightToDepth = 0;  // L/B and h/L of the building, as the wind sees it
  std::string zone, figure;
  bool minimum = false;  // the least pressure governs
};

struct LoadGenerationResult {
  LateralOutcome outcome = LateralOutcome::Refused;
  RunFindings findings;
  std::shared_ptr<const WStructure> structure;  // takes the old one's place; none unless Done
  std::vector<WindPressureSteps> windSteps;
  bool uncoveredRoofs = false;  // no wind on what of a roof lies inside another block
  SeismicForces seismic;
  SeismicRun earthquake = SeismicRun::Design;  // that they are of
  bool woodOnlySeismic = false;                // the setting, as the user's answers leave it
};
