#pragma once
// Finds how far rigid diaphragms move, on shear lines whose stiffness depends on how far they deflect.
#include <vector>

#include "building/deflection/LineMovement.h"

// A shear line under wind from one side.
struct ServiceLine {
  int line = -1;
  DesignRow row = DesignRow::WindSide1;
  const LineMovement* movement = nullptr;
  double force = 0, moved = 0;  // results: the force on the line, and the displacement of the diaphragm there
};
// Finds the movement under the service wind, for which drift is checked. Sets the results of all `lines` of a level.
void FindServiceMovements(const LateralRun& run, int level, std::vector<ServiceLine>& lines);

// The movement of a level in an earthquake, with accidental eccentricity to one side.
struct SeismicMovement {
  ForceCase force;
  bool positive = true;                // true if the accidental eccentricity is positive
  double atOrigin = 0, perLength = 0;  // displacement along the force at coordinate 0, and its change per length
  std::vector<float> forces;           // the force on each shear line

  float Get(float place) const { return static_cast<float>(atOrigin + perLength * place); }
};
// Finds the movements in earthquakes from all four sides, each with both accidental eccentricities.
std::vector<SeismicMovement> FindSeismicMovements(const LateralRun& run, int level);
