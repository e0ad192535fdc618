#pragma once
// What load generation made, and the steps of its calculations. Stored units.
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

// The values from which the magnitude of one wind load was calculated.
struct WindPressureSteps {
  int load = -1;  // index in the loads of the new structure
  WWindMethod method = WWindMethod::None;
  float height = 0, referenceHeight = 0;  // height of the surface, and the height that its pressure is taken at
  float velocityPressure = 0;             // q
  float exposure = 1, topography = 1, directionality = 1, elevation = 1;  // Kz or Ce, Kzt or Ct, Kd, Ke
  float importance = 1, gust = 1, internalGust = 1;                       // I or Iw; G or Cg
  std::array<float, 2> external{};                                        // Cp, GCpf or CpCg, by WLoadEnd
  float internal = 0;                                                     // GCpi or Cpi
  float internalExposure = 0;                                             // Cei
  float internalHeight = 0;                                               // height that Cei is calculated for
  std::array<float, 2> pressure{};  // wind pressure; on components: in the end zone, in the interior zone
  float area = 0, zoneWidth = 0;
  float roofSlope = 0;                        // degrees
  float depthToWidth = 0, heightToDepth = 0;  // L/B and h/L of the building, in the direction of the wind
  std::string zone, figure;
  bool minimum = false;  // the minimum pressure of the code governs
};

struct LoadGenerationResult {
  LateralOutcome outcome = LateralOutcome::Refused;
  RunFindings findings;
  std::shared_ptr<const WStructure> structure;  // replaces the old structure; null unless the outcome is Done
  std::vector<WindPressureSteps> windSteps;
  bool uncoveredRoofs = false;  // roof areas inside another block got no wind loads
  SeismicForces seismic;
  SeismicRun earthquake = SeismicRun::Design;  // the earthquake that `seismic` is for
  bool woodOnlySeismic = false;                // value of the setting after the user's answers
};
