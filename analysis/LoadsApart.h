#pragma once
// Finds governing choices of loads that may act independently: upward loads that relieve the member of downward ones,
// and pattern loads on only a part of the member.
#include <set>
#include <vector>

#include "analysis/Combination.h"

// A combination with only some of its variable loads.
struct PartOfCombination {
  size_t whole = 0;  // index of the combination
  ChosenLoads chosen{};
};

// Returns the choices of loads that govern at some place of the member, in addition to the combinations themselves.
// `parts`: choices that are known already; the result contains them unless a new choice replaces them. `opposed`: true
// if some loads may relieve the member of others.
std::vector<PartOfCombination> FindWorstLoadsApart(const AnalysisInput& input, const Arrangement& arrangement,
                                                   const std::vector<Combination>& combinations, bool opposed,
                                                   const std::vector<PartOfCombination>& parts);
