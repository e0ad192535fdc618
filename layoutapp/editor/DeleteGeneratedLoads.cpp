#include "layoutapp/editor/DeleteGeneratedLoads.h"

#include <algorithm>

#include "building/generation/wind/WindLoads.h"

namespace {

using Preferences = WLoadGenerationPreferences;

bool IsGravity(const WLoad& load) {
  using enum WLoadType;
  return load.GetLoadType() == Dead || load.GetLoadType() == BuildingMass || load.GetLoadType() == Live;
}

bool IsSelected(const Preferences& chosen, const WLoad& load) {
  switch (load.GetLoadType()) {
    case WLoadType::WindCladding:
    case WLoadType::WindShear:
    case WLoadType::WindUplift: {
      const auto* wind = dynamic_cast<const WWindLoad*>(&load);
      if (!wind) return chosen.SelectsLoad(load);
      const WindSurface surface = GetWindSurface(*wind);
      return chosen.SelectsLoad(load, &surface);
    }
    case WLoadType::Seismic: return chosen.SelectsLoad(load);
    default: return load.GetLevel() >= chosen.GetFirstLevel() && load.GetLevel() <= chosen.GetLastLevel();
  }
}

// Deletes the selected generated loads. Gravity loads on walls stay as long as there are lateral
// loads, with which the walls are designed.
bool Delete(WLoadArray& loads, const Preferences& chosen) {
  const int before = loads.GetSize();
  const bool keepsGravity = std::ranges::any_of(loads, [&](const WLoad* load) {
    return load->GetOrigin() == WLoadOrigin::Generated && !IsGravity(*load) && !IsSelected(chosen, *load);
  });
  for (int i = before - 1; i >= 0; --i) {
    const WLoad& load = *loads.GetAt(i);
    const bool stays = load.GetOrigin() != WLoadOrigin::Generated || (keepsGravity && IsGravity(load));
    if (!stays && IsSelected(chosen, load)) loads.DeleteAt(i);
  }
  return loads.GetSize() < before;
}

}  // namespace

bool DeleteGeneratedLoads(LayoutContent& content) {
  WLoadArray& loads = content.structure.loads;
  const bool deleted = Delete(loads, content.generationPreferences);
  content.progress.loadsGenerated =
      std::ranges::any_of(loads, [](const WLoad* load) { return load->GetOrigin() == WLoadOrigin::Generated; });
  // Loads that the user has deleted on purpose don't count as missing.
  for (size_t kind = 0; kind < content.generationPreferences.kinds.size(); ++kind)
    if (content.generationPreferences.kinds[kind]) content.structure.generation.missing[kind] = false;
  return deleted;
}

void ClearLoadsToGenerate(LayoutContent& content) {
  const Preferences& chosen = content.generationPreferences;
  LastGeneration& last = content.structure.generation;
  for (size_t kind = 0; kind < last.missing.size(); ++kind) {
    if (!chosen.kinds[kind]) continue;
    last.missing[kind] = false;
    content.generationHistory.SelectKind(static_cast<WLoadType>(kind), false);
  }
  const bool weighsAnew = chosen.IsKindSelected(WLoadType::Seismic) && !chosen.keepGravityLoads;
  WLoadArray& loads = content.structure.loads;
  for (int i = loads.GetSize() - 1; i >= 0; --i) {
    const bool goes = IsGravity(*loads.GetAt(i)) ? weighsAnew : chosen.IsKindSelected(loads.GetAt(i)->GetLoadType());
    if (goes && loads.GetAt(i)->GetOrigin() == WLoadOrigin::Generated) loads.DeleteAt(i);
  }
}
