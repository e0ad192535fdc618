// Functions for the load combinations of both countries: choices of loaded spans, live loads that oppose each other,
// and winds and earthquakes from several sides.
#include <algorithm>
#include <cmath>
#include <set>
#include <tuple>

#include "analysis/Arrangement.h"
#include "analysis/CombinationNames.h"
#include "analysis/LoadsApart.h"
#include "common/units/UnitConversion.h"

std::vector<unsigned> GetWorstPatterns(const LoadsPresent& loads) {
  const int spanCount = loads.spanCount;
  const unsigned all = (1u << spanCount) - 1;
  std::vector<unsigned> patterns;
  const auto add = [&](unsigned spans) {
    if (spans != 0 && spans != all && std::ranges::find(patterns, spans) == patterns.end()) patterns.push_back(spans);
  };
  // Returns every second span: upwards from the first one, or downwards from the last one.
  const auto from = [&](int first, int step) {
    unsigned spans = 0;
    for (int span = first; span >= 0 && span < spanCount; span += step) spans |= 1u << span;
    return spans;
  };
  add(from(0, 2));
  add(from(1, 2));
  for (int support = 1; support < spanCount; ++support) {
    const unsigned beside = from(support - 1, -2) | from(support, 2);
    add(beside);
    add(all & ~beside);
  }
  return patterns;
}

std::vector<unsigned> AddHalfSnow(std::vector<unsigned> patterns, const LoadsPresent& loads, const FLAGS& flags) {
  if (flags.snowHalfPattern && loads.HasSnowApart()) patterns.push_back(0);
  return patterns;
}

using VariableLoads = std::set<VariableLoad>;

static bool IsOccupancy(const VariableLoad& load) {
  return load.loadType == static_cast<int>(WMemberLoadType::Live);
}

// Returns "L " if only live loads act in the direction `sense`, and "other " if only other types of load do. Returns an
// empty text if both act in this direction, or if the types needn't be distinguished.
static std::string NameTypes(const VariableLoads& loads, unsigned sense, const ChosenLoads& chosen) {
  if (chosen.sensesOfLive == chosen.sensesOfStorage || (sense & (PressesDown | LiftsUp)) == 0) return "";
  const auto has = [&](bool live) {
    return std::ranges::any_of(
        loads, [&](const VariableLoad& load) { return load.sense == sense && IsOccupancy(load) == live; });
  };
  return has(true) && has(false) ? "" : has(true) ? "L " : "other ";
}

static std::string NameLoads(const AnalysisInput& input, const VariableLoads& all, const VariableLoads& loads,
                             const ChosenLoads& chosen) {
  const bool column = IsColumnLike(input.usage);
  if (loads.empty()) return " (variable loads at minimum)";
  const bool sameSenses = chosen.sensesOfLive == chosen.sensesOfStorage;
  const bool live =
      sameSenses && std::ranges::all_of(loads, [](const VariableLoad& load) {
        const WMemberLoadType type = static_cast<WMemberLoadType>(load.loadType);
        return type != WMemberLoadType::Snow && type != WMemberLoadType::Wind && type != WMemberLoadType::Seismic;
      });
  // Signs are those of the input: a positive moment turns the other way in the analysis.
  const std::tuple<unsigned, const char*, const char*> names[] = {
      {PressesDown, live ? "live down" : "loads down", "side loads +"},
      {LiftsUp, "loads up", "side loads -"},
      {TurnsPositive, "moments -", "moments -"},
      {TurnsNegative, "moments +", "moments +"},
      {Compresses, "", "axial loads"},
      {Stretches, "", "axial uplift"}};
  std::string text;
  for (const auto& [sense, onBeam, onColumn] : names) {
    if (std::ranges::none_of(loads, [&](const VariableLoad& load) { return load.sense == sense; })) continue;
    text += !text.empty() ? ", " : column ? " (only " : " (";
    text += NameTypes(loads, sense, chosen) + (column ? onColumn : onBeam);
    const auto show = [](float length, int scale = Scale::Inch) {
      return FactorText(std::round(double{FromInternalLength(length, DisplayUnitSystem, scale)} * 100) / 100);
    };
    const int feetOrMetres = DisplayUnitSystem == Imperial ? Scale::Foot : Scale::Metre;
    const auto beginsBesideAnother = [&](const VariableLoad& load) {
      return std::ranges::any_of(all, [&](const VariableLoad& other) {
        return other.sense == load.sense && other.place == load.place && other.end != load.end;
      });
    };
    for (const VariableLoad& load : loads) {
      if (load.sense != sense || !load.place) continue;
      text += " @" + show(*load.place, feetOrMetres);
      if (beginsBesideAnother(load)) text += "-" + show(load.end, feetOrMetres);
    }
    if (sense != Compresses && sense != Stretches) continue;
    const bool pulls = sense == Stretches;
    if (std::isfinite(chosen.least)) text += (pulls ? " of e < " : " of e >= ") + show(chosen.least);
    if (std::isfinite(chosen.greatest)) text += (pulls ? " of e > " : " of e <= ") + show(chosen.greatest);
  }
  return text + ")";
}

// True if some of the loads may oppose others. On a column, all loads of one type govern together, unless
// some of them bend the column the other way.
static bool MayOppose(const AnalysisInput& input, const LoadsPresent& loads, const VariableLoads& acting) {
  if (!IsColumnLike(input.usage)) return true;
  const auto sameType = [](const VariableLoad& one, const VariableLoad& other) {
    return one.loadType == other.loadType;
  };
  return loads.bendsBothWays && std::ranges::adjacent_find(acting, sameType) != acting.end();
}

// True if live loads lift where storage presses, or the reverse: either may be worst without others of its type.
static bool MayLiftBesideStorage(const VariableLoads& loads) {
  const auto has = [&](unsigned sense, bool live) {
    return std::ranges::any_of(loads, [&](const VariableLoad& load) {
      return load.sense == sense && IsOccupancy(load) == live &&
             !ActsOneWayAtATime(static_cast<WMemberLoadType>(load.loadType));
    });
  };
  return (has(LiftsUp, true) && has(PressesDown, false)) || (has(PressesDown, true) && has(LiftsUp, false));
}

// Returns all subsets of these directions, the full set first.
static std::vector<unsigned> ListSubsets(unsigned senses) {
  std::vector<unsigned> subsets{senses};
  while (subsets.back() != 0) subsets.push_back((subsets.back() - 1) & senses);
  return subsets;
}

// Returns the choices of loads that may govern. At each place of a column, both the axial force and the moment count.
// So a choice has lateral loads of one direction, compression loads whose eccentricity is on one side of a limit, and
// tension loads on the other side of this limit.
static std::vector<ChosenLoads> ListChoices(const VariableLoads& loads) {
  constexpr size_t mostTried = 8;  // if there are more eccentricities, only some of them are tried
  std::vector<ChosenLoads> axial{{Compresses}, {Stretches}, {0}};
  for (const unsigned senses : {0u + Compresses, Compresses | Stretches}) {
    std::set<float> eccentricities;
    for (const VariableLoad& load : loads)
      if ((load.sense & senses) != 0) eccentricities.insert(load.eccentricity);
    const size_t step = (eccentricities.size() + mostTried - 1) / mostTried;
    size_t place = 0;
    for (const float eccentricity : eccentricities) {
      if (place++ % step != 0) continue;
      axial.push_back({.senses = senses, .least = eccentricity});
      axial.push_back({.senses = senses, .greatest = eccentricity});
    }
  }
  unsigned senses = 0, sensesOfForces = 0;
  for (const VariableLoad& load : loads) {
    senses |= load.sense & ~(Compresses | Stretches);
    if (ActsOneWayAtATime(static_cast<WMemberLoadType>(load.loadType))) sensesOfForces |= load.sense;
  }
  std::vector<ChosenLoads> choices;
  for (const unsigned across : ListSubsets(senses))
    for (ChosenLoads choice : axial) {
      choice.senses |= across;
      choices.push_back(choice);
    }
  for (const unsigned ofForces : ListSubsets(sensesOfForces))
    if (ofForces != 0) choices.push_back({.sensesOfForces = ofForces});
  if (MayLiftBesideStorage(loads))
    for (const unsigned live : {AnySense + 0u, AnySense & ~PressesDown, AnySense & ~LiftsUp})
      for (const unsigned storage : {AnySense + 0u, AnySense & ~PressesDown, AnySense & ~LiftsUp})
        choices.push_back({.sensesOfLive = live, .sensesOfStorage = storage});
  return choices;
}

namespace {
VariableLoads FindActing(const LoadsPresent& loads, const Combination& combination, const ChosenLoads& chosen) {
  VariableLoads acting;
  for (const VariableLoad& load : loads.variableLoads)
    if (combination.factors[load.loadType] != 0 && chosen.Contains(load)) acting.insert(load);
  return acting;
}

// Returns the choice with `without` filled in: the loads that may act independently, but whose direction isn't chosen.
ChosenLoads LeaveOutOtherSenses(const VariableLoads& acting, ChosenLoads chosen) {
  for (const VariableLoad& load : acting)
    if (load.place && (load.sense & chosen.GetSenses(load)) == 0) chosen.without.insert(load);
  return chosen;
}

// True if `some` contains all load types. If a type is missing, the code has another combination without this
// type; this doesn't apply to the moving load.
bool HaveSameTypes(const VariableLoads& all, const VariableLoads& some) {
  return std::ranges::all_of(all, [&](const VariableLoad& load) {
    return load.leavesHalf ||
           std::ranges::any_of(some, [&](const VariableLoad& other) { return other.loadType == load.loadType; });
  });
}

std::vector<PartOfCombination> ListParts(const AnalysisInput& input, const LoadsPresent& loads,
                                         const std::vector<Combination>& combinations) {
  // If all loads press down, no choice leaves only some of them.
  const auto pressesDown = [](const VariableLoad& load) { return load.sense == PressesDown && !load.place; };
  if (std::ranges::all_of(loads.variableLoads, pressesDown)) return {};
  const std::vector<ChosenLoads> choices = ListChoices(loads.variableLoads);
  const bool column = IsColumnLike(input.usage);
  std::vector<PartOfCombination> parts;
  for (size_t i = 0; i < combinations.size(); ++i) {
    const VariableLoads acting = FindActing(loads, combinations[i], {});
    if (!MayOppose(input, loads, acting)) continue;
    std::set<VariableLoads> known{acting, VariableLoads{}};
    const bool moving = combinations[i].flags.isConcPosition;
    for (const ChosenLoads& choice : choices) {
      const ChosenLoads chosen = LeaveOutOtherSenses(acting, choice);
      const VariableLoads left = FindActing(loads, combinations[i], chosen);
      if (known.insert(left).second && (column || moving || HaveSameTypes(acting, left))) parts.push_back({i, chosen});
    }
  }
  return parts;
}

// True if some of the loads may relieve the member of others. Axial loads on columns don't count here,
// since all choices of them are tried anyway.
bool TakeFromOneAnother(const AnalysisInput& input, const VariableLoads& loads) {
  const bool column = IsColumnLike(input.usage);
  const unsigned harmless = column ? Compresses | Stretches : PressesDown;
  const auto sameType = [](const VariableLoad& one, const VariableLoad& other) {
    return one.loadType == other.loadType;
  };
  return std::ranges::any_of(loads, [&](const VariableLoad& load) { return (load.sense & harmless) == 0; }) &&
         (column ? std::ranges::adjacent_find(loads, sameType) != loads.end() : loads.size() > 1);
}
}  // namespace

void AddLiveLoadsOfOneSense(const AnalysisInput& input, LoadsPresent loads, const Arrangement& arrangement,
                            std::vector<Combination>& combinations) {
  if (combinations.empty()) return;
  const Combination& first = combinations.front();
  // Replaces loads that may act independently by those of the load cases, which are cut at the supports.
  std::erase_if(loads.variableLoads, [](const VariableLoad& load) { return load.place.has_value(); });
  for (const CaseLoads& one : arrangement.cases)
    if (one.variable.sense != 0 && !one.moving && !IsReplacedByMovingLoad(one, first))
      loads.variableLoads.insert(one.variable);
  std::vector<PartOfCombination> parts = ListParts(input, loads, combinations);
  const bool opposed = TakeFromOneAnother(input, loads.variableLoads);
  const bool apart = opposed || std::ranges::any_of(loads.variableLoads,
                                                    [](const VariableLoad& load) { return load.place.has_value(); });
  // not for the moving load: its combinations have to be the same for each position
  if (apart && !first.flags.isConcPosition)
    parts = FindWorstLoadsApart(input, arrangement, combinations, opposed, parts);
  for (const PartOfCombination& part : parts) {
    Combination combination = combinations[part.whole];
    combination.chosen = part.chosen;
    AddToNames(NameLoads(input, loads.variableLoads, FindActing(loads, combination, part.chosen), part.chosen),
               combination.texts.Edit());
    combinations.push_back(std::move(combination));
  }
}

void SeparateAlternatives(const LoadsPresent& loads, std::vector<Combination>& combinations) {
  if (std::ranges::none_of(loads.alternatives, [](const auto& one) { return one.number != 0; })) return;
  std::vector<Combination> apart;
  for (const Combination& whole : combinations) {
    const size_t before = apart.size();
    for (const auto& [number, type] : loads.alternatives) {
      if (whole.factors[type] == 0 && whole.serviceFactors[type] == 0) continue;
      apart.push_back(whole);
      Combination& one = apart.back();
      one.alternative = number;
      if (number == 0) continue;
      if (type == static_cast<int>(WMemberLoadType::Seismic)) {  // earthquakes count only for strength
        one.noDeflection = true;
        CombinationTexts& texts = one.texts.Edit();
        texts.serviceName = texts.longServiceName = texts.serviceNameWithoutImportance = "-";
      }
      AddToNames(" #" + std::to_string(number), one.texts.Edit());
    }
    if (apart.size() == before) apart.push_back(whole);
  }
  combinations = std::move(apart);
}
