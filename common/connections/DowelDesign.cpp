#include "common/connections/DowelDesign.h"

#include <algorithm>
#include <cmath>

namespace {

enum Mode { Im, Is, II, IIIm, IIIs, IV };

// Returns the reduction term KD of thin dowels, which applies to all modes.
double GetKD(double diameter) {
  return diameter <= 0.17 ? 2.2 : 10 * diameter + 0.5;
}

double GetReductionTerm(const TQRDowel& dowel, int mode) {
  if (dowel.diameter < 0.24999) return GetKD(dowel.diameter) * (dowel.isRootDiameter ? dowel.angleFactor : 1);
  return (mode <= Is ? 4 : mode == II ? 3.6 : 3.2) * dowel.angleFactor;
}

}  // namespace

std::array<float, 6> GetYieldLimits(const TQRDowel& dowel) {
  std::array<float, 6> limits{};
  if (dowel.mainStrength <= 0 || dowel.sideStrength <= 0 || dowel.mainBearing <= 0 || dowel.sideBearing <= 0)
    return limits;
  const double D = dowel.diameter, lm = dowel.mainBearing, ls = dowel.sideBearing;
  const double Fem = dowel.mainStrength, Fes = dowel.sideStrength, Fyb = dowel.bendingYield;
  const double Re = Fem / Fes, Rt = lm / ls;
  const double k1 =
      (std::sqrt(Re + 2 * Re * Re * (1 + Rt + Rt * Rt) + Rt * Rt * Re * Re * Re) - Re * (1 + Rt)) / (1 + Re);
  const double k2 = -1 + std::sqrt(2 * (1 + Re) + 2 * Fyb * (1 + 2 * Re) * D * D / (3 * Fem * lm * lm));
  const double k3 = -1 + std::sqrt(2 * (1 + Re) / Re + 2 * Fyb * (2 + Re) * D * D / (3 * Fem * ls * ls));
  const double values[] = {D * lm * Fem,
                           D * ls * Fes,
                           k1 * D * ls * Fes,
                           k2 * D * lm * Fem / (1 + 2 * Re),
                           k3 * D * ls * Fem / (2 + Re),
                           D * D * std::sqrt(2 * Fem * Fyb / (3 * (1 + Re)))};
  for (int mode = Im; mode <= IV; ++mode) {
    const bool isDoubled = dowel.doubleShear && mode != Im;
    limits[mode] = static_cast<float>(values[mode] * (isDoubled ? 2 : 1) / GetReductionTerm(dowel, mode));
  }
  if (dowel.doubleShear) limits[II] = limits[IIIm] = NoMode;
  return limits;
}

float YieldLimitValue(const TQRDowel& dowel) {
  return std::ranges::min(GetYieldLimits(dowel));
}

float DowelBearingStrength(float gravity, float diameter, GrainAngle angle) {
  if (diameter < 0.25001f) return 16600 * std::pow(gravity, 1.84f);
  return angle == GrainAngle::Parallel ? DowelBearingParallel(gravity) : DowelBearingPerpendicular(diameter, gravity);
}

float DowelBearingParallel(float gravity) {
  return 11200 * gravity;
}

float DowelBearingPerpendicular(float diameter, float gravity) {
  return 6100 * std::pow(gravity, 1.45f) / std::sqrt(diameter);
}

float GetKTheta(float degreesToGrain) {
  return 1 + degreesToGrain / 360;
}

float EdgeDistanceRule(float diameter, bool loaded) {
  return (loaded ? 4 : 1.5f) * diameter;
}

float RowSpacingRule(float diameter, float bearingLength) {
  return std::clamp((5 * bearingLength + 10 * diameter) / 8, 2.5f * diameter, 5 * diameter);
}

float HankinsonStrength(float parallel, float perpendicular, float radians) {
  const float sine = std::sin(radians), cosine = std::cos(radians);
  return parallel * perpendicular / (parallel * sine * sine + perpendicular * cosine * cosine);
}

float GetNailBendingYield(float diameter) {
  constexpr struct {
    float diameter, yield;
  } steps[] = {{0.142f, 100000}, {0.177f, 90000}, {0.236f, 80000}, {0.273f, 70000}, {0.344f, 60000}};
  for (const auto& step : steps)
    if (diameter <= step.diameter) return step.yield;
  return 45000;
}

std::array<float, 7> GetYieldModes(const CSADowel& dowel) {
  const float d = dowel.diameter, f1 = dowel.sideStrength, f2 = dowel.mainStrength, f3 = dowel.mainPerpendicular;
  const float t1 = dowel.sideThickness, t2 = dowel.mainThickness;
  if (d <= 0 || f1 <= 0 || f1 + f3 <= 0 || t1 <= 0 || t2 <= 0) return {};
  const float bend = f3 / (f1 + f3) * dowel.steelYield / f1;
  const float f1d2 = f1 * d * d;
  std::array<float, 7> modes{f1 * d * t1,
                             f2 * d * t2,
                             f2 * d * t2 / 2,
                             f1d2 * (std::sqrt(bend / 6) + t1 / (5 * d)),
                             f1d2 * (std::sqrt(bend / 6) + t2 / (5 * d)),
                             f1d2 * (t1 / d + f2 / f1 * t2 / d) / 5,
                             f1d2 * std::sqrt(2 * bend / 3)};
  if (dowel.threeMembers)
    modes[1] = modes[4] = modes[5] = NoMode;
  else
    modes[2] = NoMode;
  return modes;
}

float CSAUnitLateralYield(const CSADowel& dowel) {
  return std::ranges::min(GetYieldModes(dowel));
}

CSADowel MakeNail(float diameter, float sideThickness, float penetration, float sideGravity, float mainGravity) {
  const float slenderness = 1 - 0.01f * diameter;
  CSADowel nail;
  nail.diameter = diameter;
  nail.steelYield = 50 * (16 - diameter);
  nail.sideStrength = 50 * sideGravity * slenderness;
  nail.mainStrength = 50 * mainGravity * slenderness;
  nail.mainPerpendicular = 110 * std::pow(mainGravity, 1.8f) * slenderness;
  nail.sideThickness = sideThickness;
  nail.mainThickness = penetration;
  return nail;
}

float CSAEmbeddingPerpendicular(float gravity, float diameter) {
  return 22 * gravity * (1 - 0.01f * diameter);
}
