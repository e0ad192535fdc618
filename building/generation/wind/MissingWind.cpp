#include "building/generation/wind/MissingWind.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "building/generation/wind/WindLoads.h"
#include "building/site/SiteRules.h"

namespace {
// By WindSurface; gable ends also by level, face and side of the wind, as each of them has its own.
using Surface = std::array<int, 4>;
using Surfaces = std::map<Surface, double>;  // with the sum of all loads on it, from either side and of every case

Surfaces FindLoadedSurfaces(const WStructure& structure) {
  Surfaces loaded;
  for (const WLoad* load : structure.loads) {
    const auto* wind = dynamic_cast<const WWindLoad*>(load);
    if (!wind || wind->GetLoadType() != WLoadType::WindShear || wind->GetTotal() == 0) continue;
    Surface surface{static_cast<int>(GetWindSurface(*wind))};
    if (GetWindSurface(*wind) == WindSurface::GableEnds)
      surface = {surface[0], wind->GetLevel(), static_cast<int>(wind->GetFace()),
                 static_cast<int>(wind->GetWindSide())};
    loaded[surface] += std::abs(wind->GetTotal());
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
  double entered = 0;
  for (const WLoad* load : structure.loads)
    if (load->GetLoadType() == WLoadType::WindShear && load->GetOrigin() == WLoadOrigin::Entered)
      entered += std::abs(load->GetTotal());
  const Surfaces loaded = FindLoadedSurfaces(structure);
  if (loaded.empty()) return MissingWind::None;
  const auto isKindLoaded = [&](const Surface& surface) {
    return std::ranges::any_of(loaded, [&](const auto& each) { return each.first[0] == surface[0]; });
  };
  MissingWind least = MissingWind::OnAllOfAKind;
  for (const bool uncoveredRoofs : {false, true}) {
    double missing = 0;
    bool allKinds = true;
    for (const auto& [surface, force] : FindSurfacesInWind(structure, settings, uncoveredRoofs)) {
      if (loaded.contains(surface)) continue;
      missing += force;
      allKinds &= isKindLoaded(surface);
    }
    constexpr double negligible = 0.1;  // as a canopy's beside the roof's
    if (missing <= 0 || entered > negligible * missing) return MissingWind::None;
    if (allKinds) least = MissingWind::OnSome;
  }
  return least;
}
