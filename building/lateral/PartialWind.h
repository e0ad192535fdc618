#pragma once
// Adds partial load cases to entered wind. If the code has a partial case, each entered wind load is followed by a
// copy, scaled by the share of the partial case. Generated wind already has a load for each case.
#include <set>

#include "building/structure/WStructure.h"
#include "common/settings/layout/LayoutDesignSettings.h"

WLoad MakePartialWind(const WLoad& load, float share);
// Returns the entered wind loads that already have a copy for the partial case.
std::set<const WLoad*> FindWindWithPartialLoads(const WLoadArray& loads);
// True if there is entered wind without a copy for the partial case. AddPartialWind adds these copies.
bool LacksPartialWind(const WStructure& structure);
void AddPartialWind(WStructure& structure);

// True if wind also acts in both directions at once as a case of its own. The low-rise
// methods include that in their load cases.
inline bool HasWindBothWays(const LayoutDesignSettings& settings) {
  return !settings.IsEnvelope() && !settings.HasOlderWind();
}
