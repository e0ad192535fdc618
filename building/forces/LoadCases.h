#pragma once
// Finds the lateral load cases of a building, and which loads act in each of them.
#include "building/lateral/LateralRun.h"

// Returns the load cases for each direction. Loads without a load case act in all cases of their side. If there
// are no such cases, one is made for them.
std::array<std::vector<LateralLoadCase>, 2> FindLoadCases(const RunLoads& loads);

// Return the direction of a lateral load, and whether it acts towards a side.
int GetForceDirection(const WLoad& load);
bool ActsToSide(const WLoad& load, WWindSide side);
bool ActsOn(const WLoad& load, WDiaphragmMode diaphragm);
bool ActsIn(const WLoad& load, const ForceCase& which);

// True if an assembled load was made for exactly this load case.
bool BelongsTo(const WLoad& load, const LateralLoadCase& which);
std::vector<LateralLoadCase> GetCases(const LateralRun& run, int direction, WDiaphragmMode diaphragm);

constexpr WWindSide GetOther(WWindSide side) {
  return side == WWindSide::Side1 ? WWindSide::Side0 : WWindSide::Side1;
}
constexpr WLoadType GetLoadType(WForceGroup group) {
  return group == WForceGroup::Seismic ? WLoadType::Seismic : WLoadType::WindShear;
}
constexpr bool IsLateral(WLoadType type) {
  return type == WLoadType::WindShear || type == WLoadType::Seismic;
}
// Returns the factor that converts forces on the building into design forces.
float GetLoadFactor(const LayoutDesignSettings& settings, WForceGroup group);

// The resultant of a load: its force, and its moment about the origin of the line on which it acts.
struct Resultant {
  double force = 0, moment = 0;
  void Add(double value, double position) {
    force += value;
    moment += value * position;
  }
  float GetCentre(float otherwise) const;
};
Resultant GetResultant(const WLoad& load);
