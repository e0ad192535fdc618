#include "building/generation/wind/MissingWind.h"

#include <algorithm>
#include <array>

#include "building/generation/wind/WindLoads.h"
#include "building/site/SiteRules.h"

namespace {
using Surfaces = std::array<bool, 3>;  // by WindSurface

Surfaces FindLoadedSurfaces(const WStructure& structure) {
  Surfaces loaded{};
  for (const WLoad* load : structure.loads)
    if (const auto* wind = dynamic_cast<const WWindLoad*>(load);
        wind && wind->GetLoadType() == WLoadType::WindShear && wind->GetTotal() != 0)
      loaded.at(static_cast<size_t>(GetWindSurface(*wind))) = true;
  return loaded;
}

// Flat roofs have none, and others lose theirs where they would lighten the force.
Surfaces FindSurfacesInWind(WStructure structure, const LayoutDesignSettings& settings, bool uncoveredRoofs) {
  structure.loads = {};
  FollowWindMethod(structure.site.wind, settings);
  for (WBlock* block : structure.blocks) block->UpdateBuildingFaces();
  WLoadGenerationHistory all;
  all.SetAll(true);
  MakeMainWindLoads(structure, all, settings, {.uncovered = uncoveredRoofs});
  ComputeWindMagnitudes(structure, settings);
  return FindLoadedSurfaces(structure);
}
}  // namespace

bool LacksWindOnSurfaces(const WStructure& structure, const LayoutDesignSettings& settings) {
  const bool entered = std::ranges::any_of(structure.loads, [](const WLoad* load) {
    return load->GetLoadType() == WLoadType::WindShear && load->GetOrigin() == WLoadOrigin::Entered;
  });
  const Surfaces loaded = FindLoadedSurfaces(structure);
  if (entered || loaded == Surfaces{} || loaded == Surfaces{true, true, true}) return false;
  for (const bool uncoveredRoofs : {false, true}) {
    const Surfaces wanted = FindSurfacesInWind(structure, settings, uncoveredRoofs);
    if (std::ranges::equal(wanted, loaded, [](bool wants, bool has) { return has || !wants; })) return false;
  }
  return true;
}
