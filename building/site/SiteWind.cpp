#include "building/site/SiteWind.h"

#include <algorithm>
#include <cmath>

#include "common/units/Numerics.h"
#include "common/units/UnitConversion.h"

float GetElevationFactor(float feet) {
  constexpr std::array<float, 7> elevations{0, 1000, 2000, 3000, 4000, 5000, 6000};
  constexpr std::array<float, 7> factors{1, 0.96f, 0.93f, 0.90f, 0.86f, 0.83f, 0.80f};
  if (feet >= elevations.front() && feet <= elevations.back()) return InterpolateTable(feet, elevations, factors);
  return std::exp(-0.0000362f * feet);
}

float GetWindImportance(Importance importance, LimitState state) {
  if (state == LimitState::Service) return 0.75f;
  switch (importance) {
    case Importance::Low: return 0.8f;
    case Importance::High:
    case Importance::Hazardous: return 1.15f;
    case Importance::PostDisaster: return 1.25f;
    default: return 1;
  }
}

bool IsOpenTerrain(const WWindData& wind, float buildingHeight) {
  constexpr int rough = 1;
  constexpr float least = 1, heights = 20;  // the terrain must extend for 1 km and for 20 building heights
  if (wind.exposure != rough) return wind.exposure == 0;
  const float needed = std::max(least, heights * FromInternalLength(buildingHeight, Metric, Scale::Kilometre));
  return wind.terrainDistance > 0 && wind.terrainDistance < needed;
}

WindSensitivity ClassifyNaturalFrequency(float frequency, int nbcEdition) {
  constexpr float veryDynamic = 0.25f, dynamic = 1;
  if (frequency < veryDynamic || (nbcEdition >= 2015 && frequency == veryDynamic)) return WindSensitivity::VeryDynamic;
  return frequency < dynamic ? WindSensitivity::Dynamic : WindSensitivity::Static;
}
