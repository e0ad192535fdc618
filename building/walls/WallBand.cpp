#include "building/walls/WallBand.h"

std::vector<WPoint> GetWallBand(const WQuadrilateral& wall, float thickness, float shorter) {
  WPoint low = wall.GetLowEnd().InPlan(), high = wall.GetHighEnd().InPlan();
  const WPoint along = (high - low).GetUnitVector();
  const WPoint aside = WPoint(-along.y, along.x) * (thickness / 2);
  if ((high - low).GetLength() > 2 * shorter) {
    low += along * shorter;
    high -= along * shorter;
  }
  return {low + aside, high + aside, high - aside, low - aside};
}
