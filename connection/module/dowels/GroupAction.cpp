#include "connection/module/dowels/GroupAction.h"

#include <algorithm>
#include <cmath>

float GetGroupActionFactor(const GroupActionRow& row) {
  if (row.count == 1) return 1;
  const double main = row.mainStiffness, side = row.sideStiffness, n = row.count;
  if (main <= 0 || side <= 0 || row.spacing <= 0) return 0;
  const double REA = std::min(main / side, side / main);
  const double u = 1 + row.slipModulus * row.spacing / 2 * (1 / main + 1 / side);
  const double m = u - std::sqrt(u * u - 1);
  const double mn = std::pow(m, n);
  const double Cg = m * (1 - mn * mn) / (n * ((1 + REA * mn) * (1 + m) - 1 + mn * mn)) * (1 + REA) / (1 - m);
  return Cg >= 0 && Cg <= 1.001 ? static_cast<float>(Cg) : 0;
}

bool IsNearerToGrain(float angle) {
  constexpr float HalfRightAngle = 0.7853982f, Rounding = 1e-4f;
  return angle < HalfRightAngle - Rounding;
}

float GetDowelSlipModulus(float D, bool woodToWood) {
  return (woodToWood ? 180000 : 270000) * D * std::sqrt(D);
}
