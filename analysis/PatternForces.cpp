#include "analysis/PatternForces.h"

#include <algorithm>
#include <cmath>

#include "analysis/CombinationResults.h"
#include "analysis/LoadTerms.h"

std::vector<double> CombinedForces::AddUp(size_t places) const {
  std::vector<double> factored(places);
  for (const auto& [factors, sum] : loads) AddTimes(factored, sum->effects, factors.factored);
  return factored;
}

bool HasOpenDuration(const Combination& combination) {
  return std::abs(combination.durationFactor - 1) < NoForce;
}

Effect GetFactors(const Combination& combination, int loadType) {
  const TermShares terms = GetTermShares(SlotOfType(loadType), combination.principalLoad);
  return {combination.factors[loadType], terms.standard, terms.lasting};
}

PatternForces::PatternForces(const AnalysisInput& input, const Arrangement& arrangement)
    : arrangement_(arrangement),
      durations_{input.settings.durationFactors[0], input.settings.durationFactors[1]},
      sums_(arrangement) {}

Effect PatternForces::GetFactorsOnOwnWeight(const Combination& combination) const {
  return GetFactors(combination, 0) * ownWeight_;
}

CombinedForces PatternForces::List(const PatternFamily& family, const Choice& choice) {
  return ListParts(family.whole, GetParts(family, choice), sums_);
}

CombinedForces PatternForces::ListAlways(const PatternFamily& family) {
  return ListParts(family.whole, family.always, sums_);
}

CombinedForces PatternForces::ListSample(const Combination& combination, TypeSums& sample) const {
  if (!combination.parts.empty()) return ListParts(combination, combination.parts, sample);
  std::vector<double> parts;
  parts.reserve(arrangement_.cases.size());
  for (const CaseLoads& loads : arrangement_.cases) {
    const bool acts = combination.factors[loads.loadType] != 0;
    parts.push_back(acts ? GetActingPart(loads, combination, combination.chosen) : 0);
  }
  return ListParts(combination, parts, sample);
}

// `parts`: for each load case the part of it that acts.
CombinedForces PatternForces::ListParts(const Combination& combination, const std::vector<double>& parts,
                                        TypeSums& sums) const {
  CombinedForces forces;
  forces.loads.reserve(LoadTypeCount + 1);
  forces.loads.push_back({GetFactorsOnOwnWeight(combination), &sums.GetOwnWeight()});
  for (int type = 0; type < LoadTypeCount; ++type)
    if (combination.factors[type] != 0 && sums.HasLoads(type))
      forces.loads.push_back({GetFactors(combination, type), &sums.Get(type, parts)});
  return forces;
}

std::vector<double> PatternForces::GetParts(const PatternFamily& family, const Choice& choice) const {
  std::vector<double> parts = family.always;
  for (size_t i = 0; i < choice.size(); ++i)
    if (choice[i] != 0) parts[family.loads[i].loadCase] += family.loads[i].part;
  return parts;
}

bool PatternForces::HasAllTypes(const PatternFamily& family, const Choice& choice) const {
  return std::ranges::all_of(family.types, [&](int type) {
    for (size_t i = 0; i < choice.size(); ++i)
      if (choice[i] != 0 && arrangement_.cases[family.loads[i].loadCase].loadType == type) return true;
    return false;
  });
}

Effects PatternForces::GetEffects(const PatternFamily& family, size_t place, int way) const {
  Effects effects;
  effects.reserve(family.loads.size());
  for (const auto& [loadCase, part, factors] : family.loads)
    effects.push_back(factors * (way * part * sums_.GetEffects(loadCase)[place]));
  return effects;
}

std::vector<OptionalType> PatternForces::ListOptionalTypes(const PatternFamily& family) {
  std::vector<double> parts(arrangement_.cases.size());
  for (const OptionalLoad& load : family.loads) parts[load.loadCase] = load.part;
  std::vector<OptionalType> types;
  for (int type = 0; type < LoadTypeCount; ++type) {
    const auto isOfType = [&](const OptionalLoad& load) { return arrangement_.cases[load.loadCase].loadType == type; };
    if (const auto load = std::ranges::find_if(family.loads, isOfType); load != family.loads.end())
      types.push_back({load->factors, &sums_.GetSigned(type, parts)});
  }
  return types;
}

BothWays<double> PatternForces::AddUpMost(const CombinedForces& always, const std::vector<OptionalType>& loads) const {
  BothWays<double> most{always.AddUp(GetPlaceCount())};
  most[1] = most[0];
  for (double& force : most[1]) force = -force;
  for (const auto& [factors, sums] : loads)
    AddTimes(most[0], sums->positive, factors.factored), AddTimes(most[1], sums->negative, -factors.factored);
  return most;
}

double PatternForces::LimitDemand(const Effect& always, const std::vector<OptionalType>& loads, size_t place,
                                  int way) const {
  FreeLoads all;
  for (const auto& [factors, sums] : loads) {
    all.Add(factors * (way * sums->positive[place]));
    all.Add(factors * (way * sums->negative[place]));
  }
  return all.LimitDemand(always * way, durations_);
}
