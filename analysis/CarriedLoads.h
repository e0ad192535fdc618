#pragma once
// Loads that a member hands down to the members below. They are vertical and unfactored;
// positions and lengths are measured in plan.
#include <cmath>
#include <span>
#include <type_traits>
#include <vector>

#include "analysis/AnalysisRecords.h"

struct CarriedLoad {
  std::string name;  // of the load, or of the member that handed it down
  WMemberLoadType type = WMemberLoadType::Dead;
  bool concentrated = false;  // true: a force of size `first` at `start`
  double start = 0, end = 0;
  double first = 0, last = 0;
  int alternative = 0;      // number of the wind or earthquake, see WLoad
  bool fromColumn = false;  // comes from a column that stands here: the load acts on the axis of a column below
  bool opposes = false;     // uplift by wind or an earthquake, which may act without the downward loads of this type
  double spacing = 0;       // distance between the joists or studs that hand this line load down; 0: it is continuous

  static CarriedLoad Force(std::string name, WMemberLoadType type, double at, double force);
  // Returns a line load between two places, which may be in either order.
  static CarriedLoad Line(std::string name, WMemberLoadType type, double from, double to, double atFrom, double atTo);

  double GetForce() const { return concentrated ? first : (first + last) / 2 * (end - start); }
  double GetIntensityAt(double place) const { return first + (last - first) * (place - start) / (end - start); }
};
using CarriedLoads = std::vector<CarriedLoad>;

// Adds a load, unless it is 0. If it continues an equal load, that one is extended instead.
void AddCarriedLoad(CarriedLoads& loads, CarriedLoad load);

// True for live, snow and wind loads, which are given per plan area; other loads
// are given per length or area of the slope.
bool IsProjectedLoadType(WMemberLoadType type);

// True for live loads and snow, which may act on some spans only.
bool MayBeAbsent(WMemberLoadType type);
// True for live loads, snow and impacts: one of two hoists on a beam may be idle.
inline bool ComesAndGoes(WMemberLoadType type) {
  return MayBeAbsent(type) || type == WMemberLoadType::Impact;
}

// Load types that a member hands down to others: from Dead to Impact.
inline constexpr size_t CarriedTypeCount = 9;
// Forces by load type, in two halves. The second half holds uplift that may act without the downward loads of the same
// type. So it is never subtracted from the first half.
using ForcesByType = std::array<double, 2 * CarriedTypeCount>;
size_t GetForceIndex(WMemberLoadType type, double force);
size_t GetForceIndex(const CarriedLoad& load, double force);
inline WMemberLoadType GetForceType(size_t index) {
  return static_cast<WMemberLoadType>(index % CarriedTypeCount);
}
inline bool OpposesOthers(size_t index) {
  return index >= CarriedTypeCount && !ComesAndGoes(GetForceType(index));
}
// Returns the force by all loads of a type together.
inline double GetWhole(const ForcesByType& forces, WMemberLoadType type) {
  const auto index = static_cast<size_t>(type);
  return forces.at(index) + forces.at(index + CarriedTypeCount);
}
ForcesByType SumForces(const CarriedLoads& loads);
inline constexpr double NoForce = 1e-6;  // forces and line loads below this are rounding errors, in both unit systems
template <class Use>
// Calls `use` for each load type that acts. A third parameter of `use` is true for uplift by wind or an earthquake that
// may act without the downward loads of its type.
void ForEachType(const ForcesByType& forces, Use use) {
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
// Returns the least and the greatest total line load along a wall, by load type.
IntensityRange FindIntensityRange(const CarriedLoads& loads, double length);
// Returns the line loads that may govern for uplift on a wall; each entry has the loads at one place. Leaves out a
// place if another place has more uplift and less downward load of each type.
std::vector<ForcesByType> FindLiftingIntensities(const CarriedLoads& loads, double length);
// Returns the reactions of a continuous beam with a constant section on rigid supports, given in ascending order. They
// are in equilibrium with the loads. Loads that may be absent are added up separately for downward forces and uplift.
std::vector<ForcesByType> SolveReactions(std::span<const float> supports, const CarriedLoads& loads);

// The loads for one design of a joist that runs across a slope and is therefore tilted. Wind acts perpendicular to the
// roof, and other loads act vertically, but the analysis can only turn all loads or none. So the joist is designed
// upright with wind, and tilted without wind. Against uplift by wind, other loads count only with their component
// perpendicular to the roof. `cosine`: of the angle of the tilt.
struct LeaningCase {
  CarriedLoads loads;
  bool leans = false;
  float ownWeightPart = 1;
};
std::vector<LeaningCase> GetLeaningCases(CarriedLoads loads, double cosine);

// Converts the loads to those of an analysis of the member.
std::vector<LOAD> MakeBendingLoads(const CarriedLoads& loads, const BEAM& member);
LOAD MakeAxialLoad(const std::string& name, WMemberLoadType type, double force, const BEAM& member);
