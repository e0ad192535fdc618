#include "building/walls/WallBand.h"

std::vector<WPoint> GetBandBetween(const WPoint& low, const WPoint& high, float thickness) {
  const WPoint along = (high - low).GetUnitVector();
  const WPoint aside = WPoint(-along.y, along.x) * (thickness / 2);
  return {low + aside, high + aside, high - aside, low - aside};
}

std::vector<WPoint> GetWallBand(const WQuadrilateral& wall, float thickness, float shorter) {
  const WPoint low = wall.GetLowEnd().InPlan(), high = wall.GetHighEnd().InPlan();
  const bool shortens = (high - low).GetLength() > 2 * shorter;
  const WPoint cut = (high - low).GetUnitVector() * (shortens ? shorter : 0);
  return GetBandBetween(low + cut, high - cut, thickness);
}
