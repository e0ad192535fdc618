#pragma once
// Stability of beams and columns by CSA O86, in mm and MPa.

inline constexpr float CSAMaxBendingSlenderness = 50;  // greatest slenderness ratio CB
inline constexpr float CSAMaxColumnSlenderness = 50;   // greatest slenderness ratio Cc

// Returns Le of a beam between lateral supports: the longest one in the table of O86 7.5.6.4.
inline constexpr float CSAEffectiveBendingLength(float unsupported) {
  return 1.92f * unsupported;
}
// Returns CB, O86 7.5.6.4.3. It is infinite for a breadth of 0.
float CSABendingSlenderness(float effectiveLength, float depth, float breadth);
// Returns KL for a slenderness up to the limit, O86 7.5.6.4.4. `strength` and `modulus` include their factors.
float CSALateralStability(float CB, float modulus, float strength);

// Returns KC, O86 6.5.5.2 and 7.5.8. `strength`: with all factors except the size factor KZc.
// `modulus`: fifth percentile, with its factors.
float CSAColumnStability(float Cc, float strength, float KZc, float modulus);

// Returns KN, the factor by which a notch on the tension face reduces the fracture resistance, O86 6.5.4.4. `extent`:
// from the centre of the support to the edge of the notch.
float CSANotchFactor(float depth, float notch, float extent);
