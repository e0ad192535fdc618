#include "building/generation/wind/MissingWind.h"

#include <algorithm>
#include <array>
#include <set>

#include "building/generation/wind/WindLoads.h"
#include "building/site/SiteRules.h"

namespace {
// By WindSurface; gable ends also by level, face and side of the wind, as each of them has its own.
using Surfaces = std::set<std::array<int, 4>>;

Surfaces FindLoadedSurfaces(const WStructure& structure) {
  Surfaces loaded;
  for (const WLoad* load : structure.loads) {
    const auto* wind = dynamic_cast<const WWindLoad*>(load);
    if (!wind || wind->GetLoadType() != WLoadType::WindShear || wind->GetTotal() == 0) continue;
    std::array<int, 4> surface{static_cast<int>(GetWindSurface(*wind))};
    if (GetWindSurface(*wind) == WindSurface::GableEnds)
      surface = {surface[0], wind->GetLevel(), static_cast<int>(wind->GetFace()),
                 static_cast<int>(wind->GetWindSide())};
    loaded.insert(surface);
  }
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

MissingWind FindMissingWind(const WStructure& structure, const LayoutDesignSettings& settings) {
  const bool entered = std::ranges::any_of(structure.loads, [](const WLoad* load) {
    return load->GetLoadType() == WLoadType::WindShear && load->GetOrigin() == WLoadOrigin::Entered;
  });
  const Surfaces loaded = FindLoadedSurfaces(structure);
  if (entered || loaded.empty()) return MissingWind::None;
  const auto isKindLoaded = [&](const std::array<int, 4>& surface) {
    return std::ranges::any_of(loaded, [&](const std::array<int, 4>& each) { return each[0] == surface[0]; });
  };
  MissingWind least = MissingWind::OnAllOfAKind;
  for (const bool uncoveredRoofs : {false, true}) {
    const Surfaces inWind = FindSurfacesInWind(structure, settings, uncoveredRoofs);
    if (std::ranges::includes(loaded, inWind)) return MissingWind::None;
    if (std::ranges::all_of(inWind, isKindLoaded)) least = MissingWind::OnSome;
  }
  return least;
}
