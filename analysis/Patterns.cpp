// What both countries' combinations share: the choices of spans, live loads that oppose one another, and winds and
// earthquakes of several sides.
#include <algorithm>
#include <cmath>
#include <set>
#include <tuple>

#include "analysis/Arrangement.h"
#include "analysis/CombinationNames.h"
#include "common/units/UnitConversion.h"

std::vector<unsigned> GetWorstPatterns(const LoadsPresent& loads) {
  const int spanCount = loads.spanCount;
  const unsigned all = (1u << spanCount) - 1;
  std::vector<unsigned> patterns;
  if ((loads.patternedSenses & ~PressesDown) != 0 && (loads.patternedSenses & ~LiftsUp) != 0) {
    for (unsigned spans = 1; spans < all; ++spans) patterns.push_back(spans);
    return patterns;
  }
  const auto add = [&](unsigned spans) {
    if (spans != 0 && spans != all && std::ranges::find(patterns, spans) == patterns.end()) patterns.push_back(spans);
  };
  // Every other span from a first one up, and from a last one down.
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

static void AddToNames(Combination& combination, const std::string& text) {
  for (std::string* name :
       {&combination.name, &combination.serviceName, &combination.nameWithoutImportance,
        &combination.serviceNameWithoutImportance, &combination.longName, &combination.longServiceName})
    if (!name->empty() && *name != "-") *name += text;
}

using VariableLoads = std::set<VariableLoad>;

static std::string NameLoads(const AnalysisInput& input, const VariableLoads& loads, const ChosenLoads& chosen) {
  const bool column = IsColumnLike(input.usage);
  if (loads.empty()) return " (half the moments)";
  const std::tuple<unsigned, const char*, const char*> names[] = {{PressesDown, "live down", "side loads +"},
                                                                  {LiftsUp, "live up", "side loads -"},
                                                                  {TurnsPositive, "moments +", "moments +"},
                                                                  {TurnsNegative, "moments -", "moments -"},
                                                                  {Compresses, "", "axial loads"},
                                                                  {Stretches, "", "axial uplift"}};
  std::string text;
  for (const auto& [sense, onBeam, onColumn] : names) {
    if (std::ranges::none_of(loads, [&](const VariableLoad& load) { return load.sense == sense; })) continue;
    text += (!text.empty() ? ", " : column ? " (only " : " (") + std::string(column ? onColumn : onBeam);
    const auto show = [](float length, int scale = Scale::Inch) {
      return FactorText(std::round(double{FromInternalLength(length, DisplayUnitSystem, scale)} * 100) / 100);
    };
    const int feetOrMetres = DisplayUnitSystem == Imperial ? Scale::Foot : Scale::Metre;
    for (const VariableLoad& load : loads)
      if (load.sense == sense && load.place) text += " @" + show(*load.place, feetOrMetres);
    if (sense != Compresses) continue;
    if (std::isfinite(chosen.least)) text += " of e >= " + show(chosen.least);
    if (std::isfinite(chosen.greatest)) text += " of e <= " + show(chosen.greatest);
  }
  return text + ")";
}

// On a column the other loads of one type are worst together unless something bends it the other way.
static bool MayOppose(const AnalysisInput& input, const LoadsPresent& loads, const VariableLoads& acting) {
  if (!IsColumnLike(input.usage)) return true;
  const auto sameType = [](const VariableLoad& one, const VariableLoad& other) {
    return one.loadType == other.loadType;
  };
  return loads.bendsBothWays && std::ranges::adjacent_find(acting, sameType) != acting.end();
}

// Of the moments at one place those that turn the one way or the other, in every choice.
static std::vector<VariableLoads> ListAbsentMoments(const VariableLoads& loads, int spanCount) {
  std::set<float> places;
  for (const VariableLoad& load : loads)
    if (load.place) places.insert(*load.place);
  const int count = std::min(static_cast<int>(places.size()), 11 - spanCount);  // of many some go together
  std::vector<VariableLoads> absent;
  for (unsigned positive = 0; positive < 1u << count; ++positive) {
    VariableLoads& moments = absent.emplace_back();
    for (const VariableLoad& load : loads) {
      if (!load.place) continue;
      const auto index = std::distance(places.begin(), places.find(*load.place)) * count / std::ssize(places);
      if ((load.sense == TurnsPositive) != ((positive >> index & 1) != 0)) moments.insert(load);
    }
  }
  return absent;
}

// Whatever a column's axial force and its moment at a place count, the loads that add to the sum are those of one sense
// across it and all axial ones on one side of some eccentricity.
static std::vector<ChosenLoads> ListChoices(const VariableLoads& loads, int spanCount) {
  const std::vector<VariableLoads> without = ListAbsentMoments(loads, spanCount);
  constexpr size_t mostTried = 8;  // of many eccentricities some
  std::set<float> eccentricities;
  for (const VariableLoad& load : loads)
    if (load.sense == Compresses) eccentricities.insert(load.eccentricity);
  std::vector<ChosenLoads> axial{{Compresses}, {Stretches}, {0}};
  const size_t step = (eccentricities.size() + mostTried - 1) / mostTried;
  size_t place = 0;
  for (const float eccentricity : eccentricities) {
    if (place++ % step != 0) continue;
    axial.push_back({.senses = Compresses, .least = eccentricity});
    axial.push_back({.senses = Compresses, .greatest = eccentricity});
  }
  std::vector<ChosenLoads> choices;
  for (const unsigned senses :
       {PressesDown | TurnsPositive, PressesDown | TurnsNegative, LiftsUp | TurnsPositive, LiftsUp | TurnsNegative})
    for (ChosenLoads choice : axial) {
      choice.senses |= senses;
      for (const VariableLoads& moments : without) {
        choice.without = moments;
        choices.push_back(choice);
      }
    }
  return choices;
}

void AddLiveLoadsOfOneSense(const AnalysisInput& input, const LoadsPresent& loads,
                            std::vector<Combination>& combinations) {
  const std::vector<ChosenLoads> choices = ListChoices(loads.variableLoads, loads.spanCount);
  const size_t count = combinations.size();
  for (size_t i = 0; i < count; ++i) {
    VariableLoads acting;
    for (const VariableLoad& load : loads.variableLoads)
      if (combinations[i].factors[load.loadType] != 0) acting.insert(load);
    if (!MayOppose(input, loads, acting)) continue;
    std::set<VariableLoads> known{acting};
    if (std::ranges::none_of(acting, &VariableLoad::LeavesHalf)) known.insert(VariableLoads{});
    for (const ChosenLoads& choice : choices) {
      VariableLoads chosen;
      for (const VariableLoad& load : acting)
        if (choice.Contains(load)) chosen.insert(load);
      if (!known.insert(chosen).second) continue;
      Combination part = combinations[i];
      part.chosen = choice;
      AddToNames(part, NameLoads(input, chosen, choice));
      combinations.push_back(std::move(part));
    }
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
      if (type == static_cast<int>(WMemberLoadType::Seismic)) {  // it is there for strength alone
        one.noDeflection = true;
        one.serviceName = one.longServiceName = one.serviceNameWithoutImportance = "-";
      }
      AddToNames(one, " #" + std::to_string(number));
    }
    if (apart.size() == before) apart.push_back(whole);
  }
  combinations = std::move(apart);
}
