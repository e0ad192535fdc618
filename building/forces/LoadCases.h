#pragma once
// Which lateral forces the loads of a building make, and which loads act in each.
#include "building/lateral/LateralRun.h"

// By either direction. Loads without a case of their own act in every case of their side; where there are none, they
// make one.
std::array<std::vector<LateralLoadCase>, 2> FindLoadCases(const RunLoads& loads);

// The direction of a lateral load, and whether it pushes along it towards a side.
int GetForceDirection(const WLoad& load);
bool ActsToSide(const WLoad& load, WWindSide side);
bool ActsOn(const WLoad& load, WDiaphragmMode diaphragm);
bool ActsIn(const WLoad& load, const ForceCase& which);

// Whether an assembled load, which has a case of its own, belongs to this one.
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
// From the forces on the building to those of level Design.
float GetLoadFactor(const LayoutDesignSettings& settings, WForceGroup group);

// What a load is as one force: its size, and its centre along the load's line.
struct Resultant {
  double force = 0, moment = 0;
  void Add(double value, double position) {
    force += value;
    moment += value * position;
  }
  float GetCentre(float otherwise) const;
};
Resultant GetResultant(const WLoad& load);
