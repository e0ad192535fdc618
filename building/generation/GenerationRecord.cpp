// Decides which loads a run replaces, and records in the building's file what the run has made.
#include <algorithm>

#include "building/generation/GenerationSteps.h"
#include "building/generation/LoadSources.h"
#include "building/generation/wind/WindLoads.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"

namespace {
bool IsLateral(WLoadType kind) {
  return kind == WLoadType::WindCladding || kind == WLoadType::WindShear || kind == WLoadType::WindUplift ||
         kind == WLoadType::Seismic;
}

bool HasOneDirection(const WLoadGenerationPreferences& preferences) {
  return preferences.joistFilter == 0 || preferences.joistFilter == 1;
}

// True if this run makes uplift loads of roofs. Programs without the feature `upliftByBlock` never do: there the
// building keeps the uplift loads that it has.
bool WantsUplift(const GenerationInput& input) {
  const WLoadGenerationPreferences& chosen = input.preferences;
  return input.features.upliftByBlock && chosen.IsSurfaceSelected(WindSurface::Roofs) &&
         chosen.IsKindSelected(WLoadType::WindShear) && chosen.IsKindSelected(WLoadType::WindUplift);
}

// True if the user chose to generate this load anew. All levels get new seismic loads together, since one earthquake
// acts on all of them. If only one direction was chosen, loads of the other direction stay.
bool IsSelected(const GenerationInput& input, const WLoad& load) {
  const WLoadGenerationPreferences& preferences = input.preferences;
  switch (load.GetLoadType()) {
    case WLoadType::Seismic:
      return preferences.IsKindSelected(WLoadType::Seismic) &&
             (!HasOneDirection(preferences) || GetDirection(load.GetFace()) == preferences.joistFilter);
    case WLoadType::WindCladding: return preferences.SelectsLoad(load);
    case WLoadType::WindUplift: return WantsUplift(input) && preferences.SelectsLoad(load);
    case WLoadType::WindShear: {
      const auto* wind = dynamic_cast<const WWindLoad*>(&load);
      if (!wind) return preferences.SelectsLoad(load);
      const WindSurface surface = GetWindSurface(*wind);
      return preferences.SelectsLoad(load, &surface);
    }
    default: return false;
  }
}
}  // namespace

// Deletes the generated lateral loads that this run replaces. Also deletes those that were made by another edition of
// the code, for another site or for another shape of the building, even if this run makes no new ones. Stores in
// `generation.missing` which kinds of load the building then lacks.
void RemoveReplacedLoads(GenerationRun& run) {
  WStructure& structure = run.structure;
  const bool outdated = AreOfOtherCode(structure, run.input.settings.design) || HasShapeChanged(structure);
  const bool otherWind = HasSiteChanged(structure, WLoadType::WindShear);
  const std::array<bool, 2> otherSoil{HasSiteChanged(structure, WLoadType::Seismic, 0),
                                      HasSiteChanged(structure, WLoadType::Seismic, 1)};
  const bool ofOtherEarthquake = run.input.preferences.IsKindSelected(WLoadType::Seismic) &&
                                 structure.generation.earthquake != run.input.seismicRun;
  for (int i = structure.loads.GetSize() - 1; i >= 0; --i) {
    const WLoad& load = *structure.loads.GetAt(i);
    const WLoadType kind = load.GetLoadType();
    if (load.GetOrigin() != WLoadOrigin::Generated || !IsLateral(kind)) continue;
    const bool ofOtherSite = kind == WLoadType::Seismic ? otherSoil[GetDirection(load.GetFace())] : otherWind;
    const bool selected = IsSelected(run.input, load);
    const auto index = static_cast<size_t>(kind);
    const bool joinsNewer = structure.generation.ofOlderRules[index] && run.input.preferences.IsKindSelected(kind);
    if (!selected && !outdated && !structure.generation.ofOtherChoice[index] && !joinsNewer && !ofOtherSite &&
        !(kind == WLoadType::Seismic && ofOtherEarthquake))
      continue;
    if (!selected) structure.generation.missing[index] = run.lacksOthers[index] = true;
    structure.loads.DeleteAt(i);
  }
  for (size_t kind = 0; kind < structure.generation.thinned.size(); ++kind)
    if (!HasGenerated(structure, static_cast<WLoadType>(kind))) structure.generation.thinned[kind] = false;
}

void RecordGeneration(GenerationRun& run) {
  LastGeneration& generation = run.structure.generation;
  for (size_t index = 0; index < generation.sources.size(); ++index) {
    const auto kind = static_cast<WLoadType>(index);
    if (run.input.preferences.IsKindSelected(kind) || kind == WLoadType::Dead)  // dead loads are made in every run
      RecordLoadSources(run.structure, kind, run.input.settings, run.input.preferences);
  }
  generation.thinned[static_cast<size_t>(WLoadType::Dead)] = false;
  const auto record = [&](WLoadType kind, bool wanted, bool made) {
    bool& missing = generation.missing[static_cast<size_t>(kind)];
    const bool lacksOther = kind == WLoadType::Seismic && HasOneDirection(run.input.preferences) && missing;
    if (wanted) missing = !made || lacksOther || run.lacksOthers[static_cast<size_t>(kind)];
  };
  const WLoadGenerationPreferences& preferences = run.input.preferences;
  record(WLoadType::WindShear, preferences.AnySurface() && preferences.IsKindSelected(WLoadType::WindShear),
         run.makesWind);
  record(WLoadType::WindUplift, WantsUplift(run.input), run.makesWind);
  record(WLoadType::WindCladding, preferences.IsKindSelected(WLoadType::WindCladding), run.makesCladding);
  record(WLoadType::Seismic, preferences.IsKindSelected(WLoadType::Seismic), run.makesSeismic);
  if (run.makesSeismic) generation.earthquake = run.input.seismicRun;
  RecordLoadCodes(generation, run.input.settings.design);
  generation.site = run.structure.site;
  generation.shape = GetLoadShape(run.structure);
  generation.roofs = GetRoofMeasures(run.structure);
  if (std::ranges::count(run.lacksOthers, true) > 0)
    AddFinding(run.result.findings, {.code = FindingCode::LoadsNotRenewed, .severity = RunFinding::Severity::Failure});
  if (run.makesWind || run.makesSeismic) FindWallsBeyondBlocks(run.structure, run.result.findings);
}
