#include "building/capacity/LineStrength.h"

LineStrength GetLineStrength(const BuildingDesignResults& results, const LinePlace& place) {
  LineStrength strength;
  for (int wall : GetShearWalls(results, place)) {
    for (const SegmentResults& segment : results.walls.at(wall).segments) {
      const SegmentCase& own = segment.cases(place.row, place.diaphragm);
      if (!own.counts) continue;
      strength.total += own.resistance * own.length;
      strength.leastHolddownFactor = std::min(strength.leastHolddownFactor, own.holddownFactor);
    }
  }
  return strength;
}
