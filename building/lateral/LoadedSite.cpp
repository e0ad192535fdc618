// Compares the present site with the one for which loads were generated.
#include <algorithm>

#include "building/lateral/GeneratedLoads.h"
#include "building/site/WSeismicSite.h"
#include "common/units/Tolerances.h"

namespace {

// Copies the entries that don't change generated loads, since only the design or the form reads them.
void TakeDesignPart(WWindData& wind, const WWindData& from) {
  wind.serviceSpeed = from.serviceSpeed;
  wind.eccentricity = from.eccentricity;
  wind.eccentricityRatio = from.eccentricityRatio;
}

// True if SDS is so high that ASCE 7-16 12.8.1.3 permits a limit on it for regular buildings.
bool IsLimited(const LastGeneration& last) {
  constexpr float limit = 1;
  return last.unlimitedSDS > limit;
}

void TakeDesignPart(WSeismicData& seismic, const WSeismicData& from, const LastGeneration& last) {
  const auto otherRun =
      last.earthquake == SeismicRun::Design ? &WSeismicData::frequentAcceleration : &WSeismicData::acceleration;
  seismic.*otherRun = from.*otherRun;
  if (!IsLimited(last)) {
    seismic.redundancy = from.redundancy;
    seismic.irregularities = from.irregularities;
    seismic.torsionByProgram = from.torsionByProgram;
  }
  seismic.chosenRun = from.chosenRun;
  seismic.Cd = from.Cd;
}

// True if neither the irregularities nor the redundancy factors of the site make the building irregular.
bool CountsAsRegular(const WSeismicData& seismic) {
  constexpr int torsion =
      static_cast<int>(SiteIrregularity::Torsional) | static_cast<int>(SiteIrregularity::ExtremeTorsional);
  const int counted = seismic.torsionByProgram ? ~torsion : ~0;
  return std::ranges::all_of(seismic.irregularities, [&](int irregular) { return (irregular & counted) == 0; }) &&
         std::ranges::all_of(seismic.redundancy, [](float rho) { return rho == 0 || AreEqual(rho, 1); });
}

WWindData GetLoadingPart(WWindData wind) {
  TakeDesignPart(wind, {});
  return wind;
}

WSeismicData GetLoadingPart(WSeismicData seismic, const LastGeneration& last, int direction) {
  const WSeismicData any;
  // The period and the effect of higher modes depend on the structural system.
  const StructuralSystem system = GetStructuralSystem(seismic);
  const bool irregular = IsLimited(last) && !CountsAsRegular(seismic);
  TakeDesignPart(seismic, any, last);
  seismic.irregularities.fill(irregular ? 1 : 0);
  seismic.redundancy = any.redundancy;
  seismic.torsionByProgram = any.torsionByProgram;
  if (seismic.periodByProgram) seismic.period = any.period;
  if (direction != BothDirections) {
    const auto other = static_cast<size_t>(1 - direction);
    seismic.R[other] = seismic.overstrength[other] = 0;
    // If SDS may be limited, the period of the other direction counts too: the longer of both decides about the limit.
    if (!IsLimited(last)) seismic.period[other] = 0;
  }
  seismic.material = system.material;
  seismic.systemRow = system.row;
  seismic.structuralSystem.fill(system.kind);
  return seismic;
}

// True if generated wind follows another method than the settings now ask for.
bool AreOfOtherMethod(const WStructure& structure) {
  return std::any_of(structure.loads.begin(), structure.loads.end(), [&](const WLoad* load) {
    return load->GetOrigin() == WLoadOrigin::Generated && load->GetWindMethod() != WWindMethod::None &&
           load->GetWindMethod() != structure.site.wind.method;
  });
}

}  // namespace

bool HasSiteChanged(const WStructure& structure, WLoadType kind, int direction) {
  const LastGeneration& last = structure.generation;
  const WBuildingSite &then = last.site, &now = structure.site;
  if (last.lateralCode < 0) return false;  // unknown in older files
  const bool otherUse = then.general.importance != now.general.importance;
  // US: later wind methods include the importance in the wind speed.
  const bool byUse = IsUSA() && now.wind.method < WWindMethod::AsceGeneral;
  if (kind != WLoadType::Seismic)
    return AreOfOtherMethod(structure) || GetLoadingPart(then.wind) != GetLoadingPart(now.wind) || (byUse && otherUse);
  return otherUse || GetLoadingPart(then.seismic, last, direction) != GetLoadingPart(now.seismic, last, direction);
}

bool HasOnlyWindMethodChanged(const WStructure& structure) {
  const LastGeneration& last = structure.generation;
  WWindData then = GetLoadingPart(last.site.wind);
  const WWindData now = GetLoadingPart(structure.site.wind);
  then.method = now.method;
  then.dynamic = now.dynamic;
  return HasSiteChanged(structure, WLoadType::WindShear) && then == now &&
         (IsCanada() || last.site.general.importance == structure.site.general.importance);
}

bool HasRegularityChanged(const WStructure& structure) {
  const LastGeneration& last = structure.generation;
  if (!HasSiteChanged(structure, WLoadType::Seismic) ||
      last.site.general.importance != structure.site.general.importance)
    return false;
  WSeismicData then = GetLoadingPart(last.site.seismic, last, BothDirections),
               now = GetLoadingPart(structure.site.seismic, last, BothDirections);
  then.irregularities = now.irregularities;
  return then == now;
}

WBuildingSite GetLoadedSite(const WStructure& structure) {
  const LastGeneration& last = structure.generation;
  const bool isOfOlderFile = last.lateralCode < 0 && last.designCode >= 0;
  const auto areOfFormerSite = [&](std::initializer_list<WLoadType> kinds) {
    return std::ranges::any_of(kinds, [&](WLoadType kind) { return HasGenerated(structure, kind); }) &&
           (isOfOlderFile || HasSiteChanged(structure, *kinds.begin()));
  };
  WBuildingSite site = structure.site;
  if (areOfFormerSite({WLoadType::WindShear, WLoadType::WindUplift, WLoadType::WindCladding})) {
    site.wind = last.site.wind;
    TakeDesignPart(site.wind, structure.site.wind);
  }
  if (areOfFormerSite({WLoadType::Seismic})) {
    site.seismic = last.site.seismic, site.general = last.site.general;
    TakeDesignPart(site.seismic, structure.site.seismic, last);
  }
  return site;
}
