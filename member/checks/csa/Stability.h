#pragma once
// Stability of beams and columns, CSA O86. mm, MPa.

inline constexpr float CSAMaxBendingSlenderness = 50;  // CB
inline constexpr float CSAMaxColumnSlenderness = 50;   // Cc

// Le of a beam between lateral supports. O86 7.5.6.4, the longest of its table.
inline constexpr float CSAEffectiveBendingLength(float unsupported) {
  return 1.92f * unsupported;
}
// CB. A breadth of 0 is infinitely slender. O86 7.5.6.4.3.
float CSABendingSlenderness(float effectiveLength, float depth, float breadth);
// KL for a slenderness up to the limit. `strength` and `modulus` with their factors. O86 7.5.6.4.4.
float CSALateralStability(float CB, float modulus, float strength);

// KC. `strength` with its factors but the size factor KZc, `modulus` the 5th percentile with its factors.
// O86 6.5.5.2, 7.5.8.
float CSAColumnStability(float Cc, float strength, float KZc, float modulus);

// KN of a notch on the tension face: what it leaves of the fracture resistance. `extent`: from the centre of the
// support to the edge of the notch. O86 6.5.4.4.
float CSANotchFactor(float depth, float notch, float extent);
