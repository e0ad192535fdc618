#include "member/checks/csa/Stability.h"

#include <algorithm>
#include <cmath>

float CSABendingSlenderness(float effectiveLength, float depth, float breadth) {
  return breadth > 0 ? std::sqrt(effectiveLength * depth) / breadth : INFINITY;
}

float CSALateralStability(float CB, float modulus, float strength) {
  if (CB <= 10 || !(strength > 0)) return 1;
  const float CK = std::sqrt(0.97f * modulus / strength);
  const float KL = CB < CK ? 1 - std::pow(CB / CK, 4.0f) / 3 : 0.65f * modulus / (CB * CB * strength);
  return std::min(1.0f, KL);
}

float CSAColumnStability(float Cc, float strength, float KZc, float modulus) {
  if (Cc <= 0) return 1;
  return modulus > 0 ? 1 / (1 + strength * KZc * Cc * Cc * Cc / (35 * modulus)) : 0;
}

float CSANotchFactor(float depth, float notch, float extent) {
  const float part = 1 - notch / depth, reach = std::max(0.0f, extent) / depth;
  if (!(part > 0)) return 0;
  const float term = 0.006f * depth * (1.6f * (1 / part - 1) + reach * reach * (1 / (part * part * part) - 1));
  return term > 0 ? 1 / std::sqrt(term) : 1;
}
