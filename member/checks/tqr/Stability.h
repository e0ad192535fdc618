#pragma once
// Stability of beams and columns, and the volume factor of glulam. Inches, psi.
#include "member/checks/tqr/DesignValues.h"

inline constexpr float MaxBendingSlenderness = 50;  // RB, TQR 3.3.3.7

// Effective length of a beam of that depth between lateral supports, TQR table 3.3.3.
float TQREffectiveBendingLength(float unsupported, float depth, bool cantilever);
// RB. A breadth of 0 is infinitely slender. TQR 3.3.3.6.
float TQRBendingSlendernessRatio(float effectiveLength, float depth, float breadth);

// CL and CP are one formula: `ratio` is the buckling stress over the strength without buckling. TQR 3.3.3.8, 3.7.1.5.
float TQRStabilityFactor(double ratio, double c);
inline float TQRBeamStability(float FbE, float strength) {
  return TQRStabilityFactor(FbE / double(strength), 0.95);
}

// The fifth percentile of the modulus with its factor of safety, TQR appendix D.
float TQRMinimumModulus(float E, float coeffVarE, bool glulam);
// To the 10 000 psi of the published tables.
float TQRPublishedModulus(float Emin);

// FbE, TQR 3.3.3.8. Infinite for a beam that is held along its whole length, also where no Emin is listed.
float TQRBeamBucklingStress(float Emin, float RB);
// FcE, TQR 3.7.1.5.
inline float TQRColumnBucklingStress(float Emin, float slenderness) {
  return 0.822f * Emin / (slenderness * slenderness);
}

// CV, TQR 5.3.6: length between points of zero moment, depth, width of the widest piece.
enum class GlulamVolumeRule { Standard, SouthernPine, DepthOnly };
float TQRGlulamVolumeFactor(float length, float depth, float width, GlulamVolumeRule rule);

// CH of one glulam product line: its shear stress falls with the loaded plan area.
float TQRShearStressFactor(float length, float width);
