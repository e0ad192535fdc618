#include "layoutapp/run/NewLoads.h"

#include <algorithm>

#include "building/lateral/GeneratedLoads.h"
#include "building/site/FollowSite.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/document/ShownForces.h"
#include "layoutapp/editor/DeleteGeneratedLoads.h"

GenerationInput MakeGenerationInput(const LayoutContent& content) {
  const WBuildingSite& site = content.structure.site;
  const bool choice = OffersFrequentRun(site, content.settings.design);
  return {.settings = content.settings,
          .preferences = content.generationPreferences,
          .history = content.generationHistory,
          .seismicRun = choice ? site.seismic.chosenRun : SeismicRun::Design};
}

void PutLoads(const LoadGenerationResult& result, LayoutContent& content) {
  content.structure = *result.structure;
  content.settings.design.woodOnlySeismic = result.woodOnlySeismic;
  content.generationHistory.Add(WLoadGenerationHistory(content.generationPreferences));
  content.progress.loadsGenerated = std::ranges::any_of(
      content.structure.loads, [](const WLoad* load) { return load->GetOrigin() == WLoadOrigin::Generated; });
  ShowForcesThatThereAre(content);
}

bool RenewLoads(LayoutContent& content, bool windOnly) {
  const WStructure& structure = content.structure;
  WLoadGenerationPreferences& chosen = content.generationPreferences;
  bool any = false;
  for (size_t kind = 0; kind < chosen.kinds.size(); ++kind) {
    const auto type = static_cast<WLoadType>(kind);
    const bool isWind =
        type == WLoadType::WindShear || type == WLoadType::WindCladding || type == WLoadType::WindUplift;
    const bool renews = (isWind || (type == WLoadType::Seismic && !windOnly)) &&
                        (HasGenerated(structure, type) || structure.generation.missing.at(kind));
    chosen.SelectKind(type, renews);
    any |= renews;
  }
  if (!any) return true;
  ClearLoadsToGenerate(content);
  WProgress nobodyWatches;
  const LoadGenerationResult loads = GenerateLoads(structure, MakeGenerationInput(content), nobodyWatches);
  if (loads.outcome != LateralOutcome::Done || HasFailure(loads.findings)) return false;
  PutLoads(loads, content);
  return true;
}
