// What both countries' combinations share: the choices of spans, live loads that oppose one another, and winds and
// earthquakes of several sides.
#include <algorithm>

#include "analysis/Arrangement.h"

std::vector<unsigned> GetWorstPatterns(int spanCount) {
  const unsigned all = (1u << spanCount) - 1;
  std::vector<unsigned> patterns;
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

static std::string NameSenses(unsigned senses) {
  std::string names;
  for (const auto& [sense, name] :
       {std::pair(PressesDown, "live down"), std::pair(LiftsUp, "live up"), std::pair(TurnsPositive, "live moments +"),
        std::pair(TurnsNegative, "live moments -")})
    if ((senses & sense) != 0) names += (names.empty() ? " (" : ", ") + std::string(name);
  return names + ")";
}

void AddLiveLoadsOfOneSense(const AnalysisInput& input, const LoadsPresent& loads,
                            std::vector<Combination>& combinations) {
  std::vector<unsigned> parts;
  for (const unsigned senses :
       {PressesDown | TurnsPositive, PressesDown | TurnsNegative, LiftsUp | TurnsPositive, LiftsUp | TurnsNegative}) {
    const unsigned part = senses & loads.liveSenses;
    if (part != 0 && part != loads.liveSenses && std::ranges::find(parts, part) == parts.end()) parts.push_back(part);
  }
  const size_t count = combinations.size();
  for (size_t i = 0; i < count; ++i) {
    bool acts = false;
    for (int type = 0; type < LoadTypeCount; ++type)
      acts = acts || (IsLive(input, type) && combinations[i].factors[type] != 0);
    if (!acts) continue;
    for (const unsigned senses : parts) {
      Combination part = combinations[i];
      part.liveSenses = senses;
      AddToNames(part, NameSenses(senses));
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
