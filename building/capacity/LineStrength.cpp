#include "building/capacity/LineStrength.h"

#include "building/site/SiteWind.h"
#include "building/site/WSeismicSite.h"

LineStrength GetLineStrength(const BuildingDesignResults& results, const LinePlace& place) {
  LineStrength strength;
  for (int wall : GetShearWalls(results, place)) {
    for (const SegmentResults& segment : results.walls.at(wall).segments) {
      const SegmentCase& own = segment.cases(place.row, place.diaphragm);
      if (!own.counts) continue;
      strength.unitSum += own.resistance;
      strength.total += own.resistance * own.length;
      strength.leastHolddownFactor = std::min(strength.leastHolddownFactor, own.holddownFactor);
    }
  }
  return strength;
}

float GetServiceSideCapacity(const WallDesign& design, int side, WForceGroup group, const WBuildingSite& site,
                             const LayoutDesignSettings& settings, bool withHolddownFactor) {
  const float capacity = design.sides.at(side).capacity * (withHolddownFactor ? design.holddownFactor : 1);
  if (group == WForceGroup::Seismic) return capacity / WSeismicSite(site, settings).GetImportanceFactorByCode();
  constexpr float service = 0.75f, ultimate = 1.4f;  // NBC: load factors of wind
  return capacity * service / (ultimate * GetWindImportance(site.general.importance, LimitState::Ultimate));
}
