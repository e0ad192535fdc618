// What both countries' combinations share: the choices of spans, and live loads that oppose one another.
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

void AddLiveLoadsOfOneSense(const AnalysisInput& input, const LoadsPresent& loads,
                            std::vector<Combination>& combinations) {
  if (!loads.livePresses || !loads.liveLifts) return;
  const size_t count = combinations.size();
  for (size_t i = 0; i < count; ++i) {
    bool acts = false;
    for (int type = 0; type < LoadTypeCount; ++type)
      acts = acts || (IsLive(input, type) && combinations[i].factors[type] != 0);
    if (!acts) continue;
    for (const int sense : {1, -1}) {
      Combination part = combinations[i];
      part.liveSense = sense;
      for (std::string* name : {&part.name, &part.serviceName, &part.nameWithoutImportance,
                                &part.serviceNameWithoutImportance, &part.longName, &part.longServiceName})
        if (!name->empty() && *name != "-") *name += sense > 0 ? " (live down)" : " (live up)";
      combinations.push_back(std::move(part));
    }
  }
}
