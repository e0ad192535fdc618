#include "building/overturning/AnchorForces.h"

#include <algorithm>

#include "building/lateral/LateralRun.h"
#include "building/lateral/Overstrength.h"
#include "building/site/SiteWind.h"
#include "building/site/WSeismicSite.h"
#include "common/units/Tolerances.h"

float GetDesignSDS(const WStructure& structure, const LayoutDesignSettings& settings, int direction) {
  const LastGeneration& generation = structure.generation;
  const float sds = std::max(generation.sds[direction][0], generation.sds[direction][1]);
  const float ofSite = WSeismicSite(structure.site, settings).GetUnlimitedSDS();
  // If the user has changed the site since the loads were generated, the SDS of the loads
  // is outdated, and that of the site counts.
  return sds > DefaultTolerance && RelativeEqual(generation.unlimitedSDS, ofSite) ? sds : ofSite;
}

namespace {
// Returns the vertical seismic load Ev as a share of the dead load. ASCE 7 12.4.2.2: 0.2 SDS, or 0 in seismic
// categories A and B. UBC 97 1630.1.1: 0 in allowable stress design.
float GetVerticalCoefficient(const LateralRun& run, int direction) {
  constexpr int categoryC = 2;
  if (run.canada || run.Settings().designCode == LateralCode::UBC || run.seismicCategory < categoryC) return 0;
  return 0.2f * GetDesignSDS(run.structure, run.Settings(), direction);
}

// Returns the overstrength factor divided by the redundancy factor. By ASCE 7 12.3.4.1 the redundancy factor is 1 for
// forces with overstrength. But the forces have already been multiplied by it, so it is divided out here.
float GetOverstrength(const LateralRun& run, int direction, WDiaphragmMode diaphragm) {
  constexpr int categoryA = 0;
  if (run.canada || run.seismicCategory == categoryA) return 1;
  return GetOverstrengthFactor(run.structure.site.seismic.system, diaphragm) /
         std::max(run.results.redundancy(direction, diaphragm), 1.0f);
}
}  // namespace

float GetDeflectionDeadFactor(WForceGroup group) {
  return IsUSA() && group == WForceGroup::Wind ? 0.9f : 1;
}

VerticalFactors GetVerticalFactors(const LateralRun& run, int level, int direction, DesignRow row,
                                   WDiaphragmMode diaphragm, AnchorageUse use) {
  const LayoutDesignSettings& settings = run.Settings();
  const bool seismic = IsSeismic(row);
  const bool strength = use == AnchorageUse::Strength || use == AnchorageUse::TightStrength;
  VerticalFactors factors;
  if (strength) {
    factors.resisting = settings.deadLoadFactor[GetGroup(row)];
    factors.adding = run.canada && !seismic ? 1.25f : 1;
    factors.uplift = settings.windLoadFactor;
  } else {
    factors.resisting = GetDeflectionDeadFactor(GetGroup(row));
    const float unfactored = ToDeflectionLevel(run, WForceGroup::Wind, settings.windLoadFactor);
    factors.uplift = run.canada ? unfactored : unfactored * run.structure.site.wind.GetSpeedRatio();
  }
  if (seismic && strength) factors.vertical = settings.seismicLoadFactor * GetVerticalCoefficient(run, direction);
  if (seismic) factors.overstrength = GetOverstrength(run, direction, diaphragm);
  const auto& storeys = run.results.seismic.storeys;
  if (seismic && run.canada && settings.nbcEdition != 2010 && level <= static_cast<int>(storeys.size()))
    factors.overturning = storeys[static_cast<size_t>(level - 1)].directions[direction].overturning;
  return factors;
}

void Combine(AnchorPlace& place, const VerticalFactors& factors) {
  const float shear = place.overturning.GetSum() * factors.overturning;
  const float dead = place.dead + place.deadAbove, uplift = place.uplift * factors.uplift;
  // Dead load has one load factor where it resists tension, and another one where it adds to compression. So
  // this finds out which of the two happens at this end. If the overturning compresses the end, it is in tension
  // only if the uplift by wind exceeds both this compression and the dead load. If the dead load itself acts
  // upwards, the two load factors are exchanged.
  const float lift = shear + uplift;
  const bool pressed =
      lift < DefaultTolerance || (shear < -DefaultTolerance && lift - factors.resisting * dead <= DefaultTolerance);
  const bool compression = pressed != (dead < 0);
  place.overturningFactor = factors.overturning;
  place.upliftFactor = factors.uplift;
  place.ev = compression ? factors.vertical : -factors.vertical;
  place.deadFactor = compression ? factors.adding : factors.resisting;
  const float held = (place.deadFactor + place.ev) * dead;
  place.total = shear + uplift - held;
  const float strong = place.asStrongAsWall.GetSum() * factors.overturning * factors.overstrength;
  place.overstrengthTotal = strong + uplift - held;
}
