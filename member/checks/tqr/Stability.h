#pragma once
// Stability factors of beams and columns, and the volume factor of glulam. Units: inches, psi.
#include "member/checks/tqr/DesignValues.h"

inline constexpr float MaxBendingSlenderness = 50;  // greatest RB, TQR 3.3.3.7

// Returns the effective length of a beam with this depth and distance between lateral supports, TQR table 3.3.3.
float TQREffectiveBendingLength(float unsupported, float depth, bool cantilever);
// Returns the slenderness ratio RB, TQR 3.3.3.6. It is infinite for a breadth of 0.
float TQRBendingSlendernessRatio(float effectiveLength, float depth, float breadth);

// Returns CL or CP, which have the same formula. `ratio`: buckling stress divided by the
// strength without buckling. TQR 3.3.3.8, 3.7.1.5.
float TQRStabilityFactor(double ratio, double c);
inline float TQRBeamStability(float FbE, float strength) {
  return TQRStabilityFactor(FbE / double(strength), 0.95);
}

// Returns Emin: the fifth percentile of the modulus with its safety factor, TQR appendix D.
float TQRMinimumModulus(float E, float coeffVarE, bool glulam);
// Rounds to 10 000 psi, as the published tables do.
float TQRPublishedModulus(float Emin);

// Returns FbE, TQR 3.3.3.8. It is infinite for a beam that is continuously braced, even if no Emin is listed.
float TQRBeamBucklingStress(float Emin, float RB);
// Returns FcE, TQR 3.7.1.5.
inline float TQRColumnBucklingStress(float Emin, float slenderness) {
  return 0.822f * Emin / (slenderness * slenderness);
}

// The formula of the volume factor CV, which depends on the glulam product.
enum class GlulamVolumeRule { Standard, SouthernPine, DepthOnly };
// Returns the volume factor CV of glulam, TQR 5.3.6. `length`: distance between points of zero moment.
// `width`: width of the widest piece in the layup.
float TQRGlulamVolumeFactor(float length, float depth, float width, GlulamVolumeRule rule);

// Returns CH for one line of glulam products, whose shear strength decreases with the loaded plan area.
float TQRShearStressFactor(float length, float width);
