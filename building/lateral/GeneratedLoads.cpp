#include "building/lateral/GeneratedLoads.h"

#include <algorithm>

#include "building/lateral/DesignSteps.h"
#include "building/site/FollowSite.h"

std::string GetLoadKindName(WLoadType kind) {
  switch (kind) {
    case WLoadType::Dead: return "dead loads of walls";
    case WLoadType::WindCladding: return "wind on components and cladding";
    case WLoadType::WindShear: return "wind loads";
    case WLoadType::WindUplift: return "wind uplift";
    case WLoadType::Seismic: return "seismic loads";
    case WLoadType::BuildingMass: return "gravity loads";
    case WLoadType::Live: return "live loads";
    case WLoadType::None: break;
  }
  return "";
}

bool AreLoadsOutdated(const WStructure& structure, const LayoutDesignSettings& settings) {
  const auto differs = [](int generatedFor, int edition) { return generatedFor >= 0 && generatedFor != edition; };
  const LastGeneration& last = structure.generation;
  return differs(last.lateralCode, static_cast<int>(settings.designCode)) ||
         differs(last.designCode, settings.o86Edition) || differs(last.nbcEdition, settings.nbcEdition);
}

void RecordLoadCodes(LastGeneration& generation, const LayoutDesignSettings& settings) {
  generation.lateralCode = static_cast<int>(settings.designCode);
  generation.designCode = settings.o86Edition;
  generation.nbcEdition = settings.nbcEdition;
}

RunFindings CheckGeneratedLoads(const WStructure& structure, const LayoutDesignSettings& settings) {
  constexpr auto Failure = RunFinding::Severity::Failure;
  RunFindings findings;
  for (size_t kind = 0; kind < structure.generation.missing.size(); ++kind)
    if (structure.generation.missing[kind])
      findings.push_back({.code = FindingCode::KindMissing,
                          .severity = Failure,
                          .subject = GetLoadKindName(static_cast<WLoadType>(kind))});
  if (AreLoadsOutdated(structure, settings))
    findings.push_back({.code = FindingCode::LoadsOutdated, .severity = Failure});
  const auto isLateral = [](const WLoad* load) {
    return load->GetLoadType() == WLoadType::WindShear || load->GetLoadType() == WLoadType::Seismic;
  };
  if (std::none_of(structure.loads.begin(), structure.loads.end(), isLateral))
    findings.push_back({.code = FindingCode::NoLoads, .severity = Failure});
  if (structure.loads.HasLoadType(WLoadType::Seismic) && OffersFrequentRun(structure.site, settings))
    findings.push_back({.code = FindingCode::OtherEarthquake,
                        .severity = RunFinding::Severity::Warning,
                        .subject = structure.generation.earthquake == SeismicRun::Frequent
                                       ? "the stronger, less frequent earthquake"
                                       : "the weaker, more frequent earthquake"});
  return findings;
}

void CheckGeneratedLoads(LateralRun& run) {
  for (const RunFinding& finding : CheckGeneratedLoads(run.structure, run.Settings()))
    AddFinding(run.results.findings, finding);
}
