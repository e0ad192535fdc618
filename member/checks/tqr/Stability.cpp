#include "member/checks/tqr/Stability.h"

#include <algorithm>
#include <cmath>

float TQREffectiveBendingLength(float unsupported, float depth, bool cantilever) {
  const float ratio = depth > 0 ? unsupported / depth : INFINITY;
  if (cantilever) return ratio < 7 ? 1.87f * unsupported : 1.44f * unsupported + 3 * depth;
  if (ratio < 7) return 2.06f * unsupported;
  if (ratio < 14.3f) return 1.63f * unsupported + 3 * depth;
  return 1.84f * unsupported;
}

float TQRBendingSlendernessRatio(float effectiveLength, float depth, float breadth) {
  return breadth > 0 ? std::sqrt(effectiveLength * depth) / breadth : INFINITY;
}

float TQRBeamBucklingStress(float Emin, float RB) {
  return RB == 0 ? INFINITY : 1.20f * Emin / (RB * RB);
}

float TQRStabilityFactor(double ratio, double c) {
  if (std::isnan(ratio) || ratio <= 0) return 0;
  if (std::isinf(ratio)) return 1;
  const double half = (1 + ratio) / (2 * c);
  // This form of half - sqrt(half² - ratio / c) has smaller rounding errors for stocky members.
  return static_cast<float>(std::min(1.0, ratio / c / (half + std::sqrt(half * half - ratio / c))));
}

float TQRMinimumModulus(float E, float coeffVarE, bool glulam) {
  return std::max(0.0f, 1 - 1.645f * coeffVarE) * E * (glulam ? 1.05f : 1.03f) / 1.66f;
}

float TQRPublishedModulus(float Emin) {
  constexpr double step = 10000;  // psi; published values are multiples of this
  return static_cast<float>(std::round(Emin / step) * step);
}

float TQRGlulamVolumeFactor(float length, float depth, float width, GlulamVolumeRule rule) {
  if (rule == GlulamVolumeRule::DepthOnly) return depth > 0 ? std::pow(12 / depth, 1.0f / 9) : 1;
  const float volume = length / 12 * depth * width;
  const float exponent = rule == GlulamVolumeRule::SouthernPine ? 0.05f : 0.1f;
  return volume > 0 ? std::min(1.0f, std::pow(21 * 12 * 5.125f / volume, exponent)) : 1;
}

float TQRShearStressFactor(float length, float width) {
  const float area = length * width;
  return area > 0 ? std::min(1.0f, std::pow(850 / area, 0.2f)) : 1;
}
