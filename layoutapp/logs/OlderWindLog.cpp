// The parts of the wind log for the US codes before ASCE 7.
#include <algorithm>

#include "building/site/SiteTexts.h"
#include "common/units/AreaLoads.h"
#include "layoutapp/logs/LogTable.h"
#include "layoutapp/logs/WindLogParts.h"

namespace {

constexpr const char* ForceSymbols = R"(p - Design wind pressure (see Equations)               h - Mean roof height
Cq - Pressure coefficient                              z - Height of interest
Ce - Combined height, exposure and gust factor         theta - Roof angle
qs - Wind stagnation pressure                          V - Basic wind speed
Iw - Importance factor
)";

constexpr const char* PressureSymbols =
    R"(p - Design wind pressure (see Equations)               h - Mean roof height
Pv - Velocity pressure                                 z - Height of interest
GCp - Combined exposure and gust factor                theta - Roof angle
GCpi - Internal pressure coefficient                   B - Building width
Cp - External pressure factor                          L - Building length
G - Gust factor                                        V - Basic wind speed
Kz - Velocity pressure exposure coefficient            I - Importance factor
)";

constexpr const char* PressureEquations = R"(MWFRS Pressure Equation: p = Pv * I * Kz * Gh * Cp
C&C Pressure Equation:   p = Pv * I * Kz * (GCp - GCpi)
Other Equations:         Pv = 0.00256 * V^2
No minimum wind load is applied: check whether the code in force requires one.
)";

float GetInternalPressure(const WindLogInput& log) {
  float most = 0;  // greatest internal pressure; 0 if the loads include none
  for (const WindPressureSteps& steps : log.steps) most = std::max(most, steps.internal);
  return most;
}

}  // namespace

const char* GetOlderWindProcedure(const WindLogInput& log) {
  return log.code == WindCode::NormalForce ? "Normal Force Method" : "Velocity Pressure Method";
}

std::string WriteOlderWindSite(const WindLogInput& log) {
  constexpr int secondsPerHour = 3600;
  return "V   = " + FormatSpeed(log.wind.speed, IsMetric() ? Scale::Kilometre : Scale::Mile, secondsPerHour, 1, true) +
         Format("\nExposure  = %c\n", 'A' + log.wind.exposure);
}

std::string GetOlderWindSymbols(const WindLogInput& log) {
  return log.code == WindCode::NormalForce ? ForceSymbols : PressureSymbols;
}

std::string WriteOlderWindEquations(const WindLogInput& log) {
  const WindPressureSteps& steps = log.steps.front();
  const bool byForces = log.code == WindCode::NormalForce;
  const float pressure = InPsf(steps.velocityPressure);
  if (byForces)
    return Format("Pressure Equation: P = Ce * Cq * qs * Iw\n\nData (all loads): \nqs = %.2f psf,   Iw = %.2f\n\n",
                  pressure, steps.importance);
  return PressureEquations + Format("\nData (all loads): \nPv = %.2f psf,   I = %.2f,   GCpi = %.2f\n\n", pressure,
                                    steps.importance, GetInternalPressure(log));
}
