#include "building/generation/wind/MissingWind.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <tuple>

#include "building/generation/wind/WindLoads.h"
#include "building/site/SiteRules.h"

namespace {
// Identifies a surface of the building. The first number is the WindSurface: all walls count as one surface, and so do
// all roofs. Each gable end is a surface by itself, with its level, its face and the side of the wind.
using Surface = std::array<int, 4>;
using Surfaces = std::map<Surface, double>;  // the sum of the loads on each surface, over all winds and load cases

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

void MakeWindAnew(WStructure& structure, const LayoutDesignSettings& settings, bool uncoveredRoofs) {
  structure.loads = {};
  FollowWindMethod(structure.site.wind, settings);
  for (WBlock* block : structure.blocks) block->UpdateBuildingFaces();
  WLoadGenerationHistory all;
  all.SetAll(true);
  MakeMainWindLoads(structure, all, settings, {.uncovered = uncoveredRoofs});
  ComputeWindMagnitudes(structure, settings);
}

// Returns the surfaces for which generation makes wind loads. It makes none for flat roofs, and none for roofs
// whose suction would relieve the building.
Surfaces FindSurfacesInWind(WStructure structure, const LayoutDesignSettings& settings, bool uncoveredRoofs) {
  MakeWindAnew(structure, settings, uncoveredRoofs);
  return FindLoadedSurfaces(structure);
}

// The sum of the wind forces that act at the same time. Key: side of the building that
// the wind meets, load case, load pattern.
using WindForces = std::map<std::tuple<int, WLateralCase, WLoadPattern>, double>;
WindForces FindWindForces(const WLoadArray& loads) {
  WindForces forces;
  for (const WLoad* load : loads) {
    if (load->GetLoadType() != WLoadType::WindShear) continue;
    const int face = static_cast<int>(load->GetFace()), opposite = static_cast<int>(Opposite(load->GetFace()));
    const WWindSide side = load->GetWindSide();
    const std::pair wind(load->GetCaseSlot(), load->GetPattern());
    if (side != WWindSide::Side0) forces[{face, wind.first, wind.second}] += load->GetTotal();
    if (side != WWindSide::Side1) forces[{opposite, wind.first, wind.second}] += load->GetTotal();
  }
  return forces;
}
}  // namespace

std::optional<float> FindShareOfEnteredWind(const WStructure& structure, const LayoutDesignSettings& settings) {
  const auto isOther = [](const WLoad& load) {
    return load.GetLoadType() == WLoadType::WindShear &&
           (load.GetOrigin() != WLoadOrigin::Entered || load.GetExtentKind() != WExtentKind::BuildingFace);
  };
  const auto bearsWind = [](const WShearWall* wall) { return wall->loads.HasLoadType(WLoadType::WindShear); };
  if (!structure.loads.HasLoadType(WLoadType::WindShear) || structure.loads.FindMatch(isOther) ||
      std::ranges::any_of(structure.walls, bearsWind))
    return {};
  WStructure anew = structure;
  MakeWindAnew(anew, settings, /*uncoveredRoofs=*/true);
  std::array<double, 4> entered{}, atSite{};
  for (const auto& [wind, force] : FindWindForces(structure.loads))
    entered.at(static_cast<size_t>(std::get<0>(wind))) += force;
  for (const auto& [wind, force] : FindWindForces(anew.loads)) {
    double& most = atSite.at(static_cast<size_t>(std::get<0>(wind)));
    most = std::max(most, force);
  }
  std::optional<float> least;
  for (size_t side = 0; side < atSite.size(); ++side)
    if (entered[side] > 0 && atSite[side] > 0)
      least = std::min(least.value_or(1), static_cast<float>(entered[side] / atSite[side]));
  return least;
}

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
    // Entered wind loads replace the missing ones unless they are smaller than this
    // share of them, like the wind on a canopy.
    constexpr double negligible = 0.1;
    if (missing <= 0 || entered > negligible * missing) return MissingWind::None;
    if (allKinds) least = MissingWind::OnSome;
  }
  return least;
}

float GetRoofUplift(const WStructure& structure, const LayoutDesignSettings& settings, int ofBlock) {
  WStructure anew = structure;
  anew.loads = {};
  FollowWindMethod(anew.site.wind, settings);
  for (WBlock* block : anew.blocks) block->UpdateBuildingFaces();
  WLoadGenerationHistory all;
  all.SetAll(true);
  MakeRoofUplift(anew, all, settings, /*uncoveredRoofs=*/true);
  ComputeWindMagnitudes(anew, settings);
  std::map<std::tuple<WLateralCase, WLoadPattern, WWindSide>, float> winds;
  for (const WLoad* load : anew.loads) {  // loads without a load case are added up for each wind direction
    if (ofBlock != AllBlocks && load->GetBlockIndex() != ofBlock) continue;
    const WBlock* block = structure.blocks[load->GetBlockIndex()];
    // A flat roof has its uplift twice, once for each pair of faces: only one pair counts.
    if (block && block->IsFlatRoof() && static_cast<int>(load->GetFace()) % 2 != 0) continue;
    const bool hasCase = load->GetCaseSlot() != WLateralCase::None;
    winds[{load->GetCaseSlot(), load->GetPattern(), hasCase ? WWindSide::Any : load->GetWindSide()}] +=
        load->GetTotal();
  }
  float most = 0;
  for (const auto& [wind, force] : winds) most = std::max(most, force);
  return most;
}
