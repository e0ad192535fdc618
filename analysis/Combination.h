#pragma once
// What a code's rules say of one load combination, before the member is looked at.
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

// Points of interest and openings.
inline bool IsMark(const LOAD& load) {
  return LoadTypeIndex(load.loadType) >= WMemberLoadType::PointOfInterest;
}
bool IsColumnLike(Usage usage);

// Loads that may act without others of their type: live loads down and up, and applied moments of either sign. On a
// column its axial loads too, and snow and impact like live loads.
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
  unsigned sense = 0;            // LiveSense
  float eccentricity = 0;        // of an axial load
  std::optional<float> place{};  // of one that may act without any of the others
  float end = 0;                 // of that one, as another may begin at its place
  bool leavesHalf = false;       // patterned snow
  bool patterned = false;        // on one of several spans, apart from those all along
  auto operator<=>(const VariableLoad&) const = default;
};

// Forces of which only one acts where two push a place both ways.
inline bool ActsOneWayAtATime(WMemberLoadType type) {
  return type == WMemberLoadType::Wind || type == WMemberLoadType::Seismic || type == WMemberLoadType::Impact;
}

// Which of them act.
struct ChosenLoads {
  unsigned senses = AnySense;
  unsigned sensesOfForces = AnySense;  // of winds, earthquakes and impacts, beside live loads of any sense
  unsigned sensesOfLive = AnySense, sensesOfStorage = AnySense;  // the latter: of storage, roof live load and snow
  // Limits of the eccentricity with which loads compress a column. Those that stretch it act on the other side of them.
  float least = -std::numeric_limits<float>::infinity(), greatest = std::numeric_limits<float>::infinity();
  std::set<VariableLoad> without{};
  bool apart = false;  // all others act, those that have a place wherever patterned loads stand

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
  using TypeFactors = std::array<float, LoadTypeCount>;  // by load type; 0: does not act
  TypeFactors factors{}, serviceFactors{};
  FLAGS flags;
  unsigned pattern = AllSpans;  // the spans that carry patterned loads; the others carry half the patterned snow
  ChosenLoads chosen;
  std::vector<double> parts{};  // of each load case, in place of both; empty: they say it
  int alternative = 0;          // of the loads by wind or earthquakes that have a number, those of this one
  float durationFactor = 1;
  int codeNumbers[2] = {0, 0};
  PrincipalLoad principalLoad = PrincipalLoad::None;
  bool isSelfWeight = false, noDeflection = false;
  int displayNumber = -1;  // -1: that of its place
  std::string name, serviceName, nameWithoutImportance, serviceNameWithoutImportance;
  std::string longName, longServiceName, loadTypes, patternText;
};

inline float& Factor(Combination::TypeFactors& factors, WMemberLoadType type) {
  return factors[static_cast<int>(type)];
}
inline float Factor(const Combination::TypeFactors& factors, WMemberLoadType type) {
  return factors[static_cast<int>(type)];
}

// What the generators need to know of the loads.
struct LoadsPresent {
  std::array<bool, LoadTypeCount> present{}, patterned{};
  bool allLiveExterior = true;         // Canada: no live load acts together with snow
  bool oldConcentratedLive = false;    // US: lasts as long as snow
  bool gravityLoadsMayOppose = false;  // else each of the variable ones is worst together with the others
  bool permanentLoadsMayHelp = false;  // against what others do
  std::set<VariableLoad> variableLoads;
  bool bendsBothWays = false;  // columns
  int spanCount = 1;
  struct Alternative {
    int number = 0, loadType = 0;
    auto operator<=>(const Alternative&) const = default;
  };
  std::set<Alternative> alternatives;  // 0: loads that act beside each of the others

  bool Has(WMemberLoadType type) const { return present[static_cast<int>(type)]; }
  bool IsPatterned(WMemberLoadType type) const { return patterned[static_cast<int>(type)]; }
  bool HasSnowApart() const {
    return std::ranges::any_of(variableLoads,
                               [](const VariableLoad& load) { return load.leavesHalf && load.sense != PressesDown; });
  }
};

// The choices of spans that are worst for a load all along them.
std::vector<unsigned> GetWorstPatterns(const LoadsPresent& loads);
// A patterned moment may act in full while every span carries half the snow.
std::vector<unsigned> AddHalfSnow(std::vector<unsigned> patterns, const LoadsPresent& loads, const FLAGS& flags);

// Live loads that oppose one another are also taken one without the other: behind the combinations that have them. So
// are the loads that bend a column one way and the other.
void AddLiveLoadsOfOneSense(const AnalysisInput& input, LoadsPresent loads, const Arrangement& arrangement,
                            std::vector<Combination>& combinations);

// Wind and earthquakes come from one side at a time: takes a combination once for each of them.
void SeparateAlternatives(const LoadsPresent& loads, std::vector<Combination>& combinations);

// Own weight first, dead loads next, then the code's list and the patterns.
std::vector<Combination> GenLoadCombos(const AnalysisInput& input, const LoadsPresent& loads);     // US
std::vector<Combination> CSAGenLoadCombos(const AnalysisInput& input, const LoadsPresent& loads);  // Canada

// The combinations with the moving live load at one position, which the names tell.
std::vector<Combination> MovingLoadCombos(const AnalysisInput& input, const LoadsPresent& loads,
                                          const std::string& position);
std::vector<Combination> CSAMovingLoadCombos(const AnalysisInput& input, const LoadsPresent& loads,
                                             const std::string& position);

// Every load at once with the factor of a leading load.
Combination AllLoadsCombo(const AnalysisInput& input, const LoadsPresent& loads);
Combination CSAAllLoadsCombo(const AnalysisInput& input, const LoadsPresent& loads);
