#pragma once
// A load combination as the code defines it, before the member is analysed.
#include <algorithm>
#include <array>
#include <cmath>
#include <compare>
#include <limits>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "analysis/AnalysisEngine.h"

struct Arrangement;

inline constexpr unsigned AllSpans = ~0u;

// True for points of interest and openings, which the list of loads also holds.
inline bool IsMark(const LOAD& load) {
  return LoadTypeIndex(load.loadType) >= WMemberLoadType::PointOfInterest;
}
inline bool IsOpening(const LOAD& load) {
  return IsMark(load) && load.loadType != LoadCode::PointOfInterest;
}
bool IsColumnLike(Usage usage);

// Directions of loads that may be absent while others of their type act. These are live loads, snow and impacts, and
// also winds and earthquakes that oppose others.
enum LiveSense : unsigned {
  PressesDown = 1,
  LiftsUp = 2,
  TurnsPositive = 4,
  TurnsNegative = 8,
  Compresses = 16,
  Stretches = 32,
  AnySense = 63
};
struct VariableLoad {
  int loadType = 0;
  unsigned sense = 0;            // direction of the load, a LiveSense
  float eccentricity = 0;        // eccentricity of an axial load
  std::optional<float> place{};  // start of a load that may act independently of all others
  float end = 0;                 // end of the load, to distinguish it from another one with the same start
  bool leavesHalf = false;       // snow with pattern loading: half of it remains
  bool patterned = false;        // marked for pattern loading, on a member with several spans
  auto operator<=>(const VariableLoad&) const = default;
};

// True for loads that act in only one direction at a time if two of them oppose each other at one place.
inline bool ActsOneWayAtATime(WMemberLoadType type) {
  return type == WMemberLoadType::Wind || type == WMemberLoadType::Seismic || type == WMemberLoadType::Impact;
}

// Which of the variable loads act.
struct ChosenLoads {
  unsigned senses = AnySense;
  unsigned sensesOfForces = AnySense;  // directions of wind, earthquakes and impacts; live loads may have others
  // Directions of live loads, and of the loads for which `sensesOfStorage` holds: storage, roof live loads and snow.
  unsigned sensesOfLive = AnySense, sensesOfStorage = AnySense;
  // Limits of the eccentricity of axial loads. Loads in compression act if their eccentricity lies within the limits,
  // loads in tension if it lies outside. Infinite limits: all loads act.
  float least = -std::numeric_limits<float>::infinity(), greatest = std::numeric_limits<float>::infinity();
  std::set<VariableLoad> without{};
  // True: all loads that may act independently do act, except those in `without`. `pattern` doesn't matter then.
  bool apart = false;

  bool HasLimits() const { return std::isfinite(least) || std::isfinite(greatest); }
  unsigned GetSenses(const VariableLoad& load) const {
    const WMemberLoadType type = static_cast<WMemberLoadType>(load.loadType);
    if (ActsOneWayAtATime(type)) return senses & sensesOfForces;
    return senses & (type == WMemberLoadType::Live ? sensesOfLive : sensesOfStorage);
  }
  bool Contains(const VariableLoad& load) const {
    if (apart || (load.place && load.sense != PressesDown)) return !without.contains(load);
    if ((load.sense & GetSenses(load)) == 0) return false;
    const bool within = load.eccentricity >= least && load.eccentricity <= greatest;
    return load.sense == Compresses ? within : load.sense != Stretches || !HasLimits() || !within;
  }
};

struct Combination {
  using TypeFactors = std::array<float, LoadTypeCount>;  // a load factor for each type; 0: the type doesn't act
  TypeFactors factors{}, serviceFactors{};
  FLAGS flags;
  unsigned pattern = AllSpans;  // spans with pattern loads; on the others, half of the snow remains
  ChosenLoads chosen;
  std::vector<double> parts{};  // factor on each load case; empty: `pattern` and `chosen` say what acts
  int alternative = 0;          // which of the numbered winds or earthquakes acts
  float durationFactor = 1;
  int codeNumbers[2] = {0, 0};
  PrincipalLoad principalLoad = PrincipalLoad::None;
  bool isSelfWeight = false, noDeflection = false;
  int displayNumber = -1;  // -1: the position of the combination in the list
  SharedTexts texts;
};

inline float& Factor(Combination::TypeFactors& factors, WMemberLoadType type) {
  return factors[static_cast<int>(type)];
}
inline float Factor(const Combination::TypeFactors& factors, WMemberLoadType type) {
  return factors[static_cast<int>(type)];
}

// What the functions that make combinations need to know about the loads.
struct LoadsPresent {
  std::array<bool, LoadTypeCount> present{}, patterned{};
  bool allLiveExterior = true;       // Canada; true: all live loads are exterior, and so none acts together with snow
  bool oldConcentratedLive = false;  // US: the moving live load has the load duration of snow
  // True if one gravity load may relieve the member of another, or can't act together with it. Otherwise
  // all of them together are the worst case.
  bool gravityLoadsMayOppose = false;
  bool permanentLoadsMayHelp = false;  // some permanent loads reduce the effect of others
  std::set<VariableLoad> variableLoads;
  bool bendsBothWays = false;  // true: the loads may bend a column in both directions
  int spanCount = 1;
  struct Alternative {
    int number = 0, loadType = 0;
    auto operator<=>(const Alternative&) const = default;
  };
  // Winds and earthquakes that act one at a time. Loads with the number 0 act together with each of them.
  std::set<Alternative> alternatives;

  bool Has(WMemberLoadType type) const { return present[static_cast<int>(type)]; }
  bool IsPatterned(WMemberLoadType type) const { return patterned[static_cast<int>(type)]; }
  bool HasSnowApart() const {
    return std::ranges::any_of(variableLoads,
                               [](const VariableLoad& load) { return load.leavesHalf && load.sense != PressesDown; });
  }
};

// Returns the choices of loaded spans that may cause the greatest forces: every second span, or two adjacent spans and
// every second one beyond them, and the reverse of these choices.
std::vector<unsigned> GetWorstPatterns(const LoadsPresent& loads);
// Adds the choice 0, in which no span carries the full snow, if it may govern. Each span then carries half of the snow,
// while an applied moment that belongs to the snow may still act in full.
std::vector<unsigned> AddHalfSnow(std::vector<unsigned> patterns, const LoadsPresent& loads, const FLAGS& flags);

// Appends combinations without some of the variable loads, if these relieve the member
// of others or bend a column the other way.
void AddLiveLoadsOfOneSense(const AnalysisInput& input, LoadsPresent loads, const Arrangement& arrangement,
                            std::vector<Combination>& combinations);

// Replaces each combination by one for each wind or earthquake, since these act from one side at a time.
void SeparateAlternatives(const LoadsPresent& loads, std::vector<Combination>& combinations);

// Return all load combinations of the building code. The first one is the own weight of the member
// alone, and the second one the dead load.
std::vector<Combination> GenLoadCombos(const AnalysisInput& input, const LoadsPresent& loads);     // for the US
std::vector<Combination> CSAGenLoadCombos(const AnalysisInput& input, const LoadsPresent& loads);  // for Canada

// Return the combinations with the moving live load at one position. `position`: its name.
std::vector<Combination> MovingLoadCombos(const AnalysisInput& input, const LoadsPresent& loads,
                                          const std::string& position);
std::vector<Combination> CSAMovingLoadCombos(const AnalysisInput& input, const LoadsPresent& loads,
                                             const std::string& position);

// Return one combination of all loads, each with its factor as a leading load.
Combination AllLoadsCombo(const AnalysisInput& input, const LoadsPresent& loads);
Combination CSAAllLoadsCombo(const AnalysisInput& input, const LoadsPresent& loads);
