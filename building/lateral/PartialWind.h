#pragma once
// Wind that a user enters stands in the list a second time where its code has a partial case: behind itself, by its
// share. (What is generated has a load for every case.)
#include <set>

#include "building/structure/WStructure.h"
#include "common/settings/layout/LayoutDesignSettings.h"

WLoad MakePartialWind(const WLoad& load, float share);
// Those that act in the partial case by that load alone.
std::set<const WLoad*> FindWindWithPartialLoads(const WLoadArray& loads);
// Whether wind was entered while there was no partial case; gives it such loads.
bool LacksPartialWind(const WStructure& structure);
void AddPartialWind(WStructure& structure);

// Winds on both directions at once. The low-rise methods have them in their load cases.
inline bool HasWindBothWays(const LayoutDesignSettings& settings) {
  return !settings.IsEnvelope() && !settings.HasOlderWind();
}
