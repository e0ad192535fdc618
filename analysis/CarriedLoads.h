#pragma once
// Loads on their way down: vertical and unfactored, at places and per length measured in plan.
#include <cmath>
#include <span>
#include <type_traits>
#include <vector>

#include "analysis/AnalysisRecords.h"

struct CarriedLoad {
  std::string name;  // of the load, or of the member that handed it down
  WMemberLoadType type = WMemberLoadType::Dead;
  bool concentrated = false;  // then a force, `first`, at `start`
  double start = 0, end = 0;
  double first = 0, last = 0;
  int alternative = 0;      // see WLoad
  bool fromColumn = false;  // one that stands here, so that it presses on the axis of a column below
  bool opposes = false;     // of a wind or an earthquake that lifts, where others press: maybe another one

  static CarriedLoad Force(std::string name, WMemberLoadType type, double at, double force);
  // From one place to another, in either order.
  static CarriedLoad Line(std::string name, WMemberLoadType type, double from, double to, double atFrom, double atTo);

  double GetForce() const { return concentrated ? first : (first + last) / 2 * (end - start); }
  double GetIntensityAt(double place) const { return first + (last - first) * (place - start) / (end - start); }
};
using CarriedLoads = std::vector<CarriedLoad>;

// A load of nothing is left out; one that goes on where an equal one ends lengthens that.
void AddCarriedLoad(CarriedLoads& loads, CarriedLoad load);

// Live, snow and wind loads count by what the plan shows; the others by the sloped length or surface.
bool IsProjectedLoadType(WMemberLoadType type);

// Live loads and snow may act on some spans only.
bool MayBeAbsent(WMemberLoadType type);
// These, and impacts: of two hoists on a beam one may rest.
inline bool ComesAndGoes(WMemberLoadType type) {
  return MayBeAbsent(type) || type == WMemberLoadType::Impact;
}

// By WMemberLoadType, from Dead to Impact. Behind these, in the same order, what lifts of loads that may be absent, and
// all of those that oppose others: never taken off what presses, as either may act without the other.
inline constexpr size_t CarriedTypeCount = 9;
using ForcesByType = std::array<double, 2 * CarriedTypeCount>;
size_t GetForceIndex(WMemberLoadType type, double force);
size_t GetForceIndex(const CarriedLoad& load, double force);
inline WMemberLoadType GetForceType(size_t index) {
  return static_cast<WMemberLoadType>(index % CarriedTypeCount);
}
inline bool OpposesOthers(size_t index) {
  return index >= CarriedTypeCount && !ComesAndGoes(GetForceType(index));
}
// With all loads there at once.
inline double GetWhole(const ForcesByType& forces, WMemberLoadType type) {
  const auto index = static_cast<size_t>(type);
  return forces.at(index) + forces.at(index + CarriedTypeCount);
}
ForcesByType SumForces(const CarriedLoads& loads);
inline constexpr double NoForce = 1e-6;  // also per length, in either system
template <class Use>
void ForEachType(const ForcesByType& forces, Use use) {  // that acts; `use` may also ask whether it opposes others
  for (size_t i = 0; i < forces.size(); ++i) {
    if (std::fabs(forces[i]) <= NoForce) continue;
    if constexpr (std::is_invocable_v<Use, WMemberLoadType, double, bool>)
      use(GetForceType(i), forces[i], OpposesOthers(i));
    else
      use(GetForceType(i), forces[i]);
  }
}
struct IntensityRange {
  ForcesByType least, greatest;
};
IntensityRange FindIntensityRange(const CarriedLoads& loads, double length);  // along a wall
// What acts together where loads lift a wall most. No place where each load lifts or presses as another does, or less.
std::vector<ForcesByType> FindLiftingIntensities(const CarriedLoads& loads, double length);
// The reactions of a continuous beam of one section on rigid supports, which lie in ascending order. They balance the
// loads. Loads that may be absent press on a support with all that can press on it at once, and lift likewise.
std::vector<ForcesByType> SolveReactions(std::span<const float> supports, const CarriedLoads& loads);

// A joist that runs across a slope leans, and wind, which presses square to the roof, does not bend it as other loads
// do. The analysis turns all loads of a member or none: so it is designed upright with the wind, and leaning without
// it. Where wind lifts, what lies on the joist holds it down only by its part square to the roof. `cosine`: of the
// lean.
struct LeaningCase {
  CarriedLoads loads;
  bool leans = false;
  float ownWeightPart = 1;
};
std::vector<LeaningCase> GetLeaningCases(CarriedLoads loads, double cosine);

// As the analysis of the member takes them.
std::vector<LOAD> MakeBendingLoads(const CarriedLoads& loads, const BEAM& member);
LOAD MakeAxialLoad(const std::string& name, WMemberLoadType type, double force, const BEAM& member);
