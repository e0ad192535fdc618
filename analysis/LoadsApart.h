#pragma once
// Loads that take from one another, as an upward load does from one that presses beside it, and patterned ones that
// aren't all along the member. Each of them acts or is absent by itself.
#include <set>
#include <vector>

#include "analysis/Combination.h"

// One of the combinations with some of its variable loads.
struct PartOfCombination {
  size_t whole = 0;  // its index
  ChosenLoads chosen{};
};

// The choices of such loads that are worst at some place of the member, beside the combinations themselves. Of the
// known `parts` those stay that such a choice does not replace. `opposed`: some loads may relieve the member of others.
std::vector<PartOfCombination> FindWorstLoadsApart(const AnalysisInput& input, const Arrangement& arrangement,
                                                   const std::vector<Combination>& combinations, bool opposed,
                                                   const std::vector<PartOfCombination>& parts);
