#include "common/units/Tolerances.h"

#include <cfloat>
#include <cmath>

#include "common/units/UnitConversion.h"

namespace {

constexpr float tolerances[2][8] = {{0.004f, 0.02f, 0.02f, 0.00001f, 0.07f, 0.00001f, 0.00001f, 0},
                                    {0.1f, 1, 0.000001f, 0.00001f, 0.001f, 0.005f, 0.00001f, 0}};

bool RelativeWithin(float a, float b, float epsilon, float weight) {
  const float sum = std::fabs(a) + std::fabs(b);
  return sum < FLT_MIN || weight * std::fabs(a - b) / sum < epsilon;
}

float DecimalStep(int precision) {
  return static_cast<float>(std::pow(10.0, -precision));
}

// Returns the exponent if a denominator is a power of two up to 64, or else 0.
int PowerOfTwo(int denominator) {
  for (int k = 1; k <= 6; ++k)
    if (denominator == 1 << k) return k;
  return 0;
}

}  // namespace

bool AreEqual(float a, float b, float tolerance) {
  return tolerance < 0 ? RelativeEqual(a, b) : std::fabs(a - b) <= tolerance;
}
bool RelativeEqual(float a, float b, float epsilon) {
  return RelativeWithin(a, b, epsilon, 1);
}
bool RelativeEqualToMean(float a, float b, float epsilon) {
  return RelativeWithin(a, b, epsilon, 2);
}

bool IsStrictlyBetween(float x, float low, float high) {
  return low - DefaultTolerance <= x && x <= high + DefaultTolerance && !AreEqual(x, low) && !AreEqual(x, high);
}

float GetTolerance(Quantity kind, UNIT_SYSTEM system, UNITS scale) {
  const int k = static_cast<int>(kind);
  if (k < 0 || k > 7 || system < Imperial || system > Metric) return DefaultTolerance;
  return tolerances[system][k] * (scale > 0 ? 1.0f / scale : static_cast<float>(-scale));
}

float StepOf(int precision, int denominator, bool fractions) {
  if (fractions) return denominator >= 1 ? 1.0f / denominator : static_cast<float>(-denominator);
  if (denominator < 2) return DecimalStep(precision);
  const int k = PowerOfTwo(denominator);
  const float fraction = 1.0f / denominator;
  return k > 0 && precision >= k ? fraction : DecimalStep(precision) + fraction;
}

float HalfDisplayStep(int precision, int denominator, bool fractions, UNITS scale, int divisor, UNITS imperialStyle,
                      UNIT_SYSTEM display, UNIT_SYSTEM stored) {
  const float unit = static_cast<float>(scale) / divisor;
  if (display == Metric) {
    const float half = unit * StepOf(precision, 1, false) / 2;
    return stored == Metric ? half : MillimetresToInches(half);
  }
  float step = unit * StepOf(precision, denominator, fractions);
  if (scale == Scale::Foot)
    step = imperialStyle == 1 ? StepOf(precision, 1, fractions) : unit * StepOf(precision, 1, false);
  return stored == Imperial ? step / 2 : InchesToMillimetres(step / 2);
}

// Returns the difference below which two lengths count as equal, whatever the display units are.
float GetLengthStep() {
  return ToInternalLength(0.01f, Imperial, Scale::Inch);
}

float HalfDisplayStepOf(Quantity kind, int precision, UNITS force, int forceDivisor, UNITS length, int lengthDivisor,
                        UNIT_SYSTEM display, UNIT_SYSTEM stored) {
  int currentPrecision = 0;
  UnitScales current{1, 1};
  switch (kind) {
    case Quantity::Force: currentPrecision = Formats.ForcePrecision, current = {Formats.ForceScale, 1}; break;
    case Quantity::Stress: currentPrecision = Formats.StressPrecision, current = Formats.StressScales; break;
    case Quantity::LineLoad: currentPrecision = Formats.LineLoadPrecision, current = Formats.LineLoadScales; break;
    default: break;
  }
  if (precision == CurrentPrecision) precision = currentPrecision;
  if (force == CurrentScale) force = current.first;
  if (length == CurrentScale) length = current.second;

  const float forceUnit = static_cast<float>(force) / forceDivisor;
  const float lengthUnit = static_cast<float>(length) / lengthDivisor;
  float half = DecimalStep(precision) / 2;
  if (kind == Quantity::Force) half *= forceUnit;
  if (kind == Quantity::LineLoad) half *= forceUnit / lengthUnit;
  if (kind == Quantity::Stress) half *= forceUnit / (lengthUnit * lengthUnit);
  if (display == stored) return half;

  const bool toMetric = stored == Metric;
  switch (kind) {
    case Quantity::Force: return toMetric ? PoundsToNewtons(half) : NewtonsToPounds(half);
    case Quantity::Stress: return toMetric ? PsiToMegapascals(half) : MegapascalsToPsi(half);
    case Quantity::LineLoad:
      return toMetric ? PsiToMegapascals(InchesToMillimetres(half)) : MegapascalsToPsi(MillimetresToInches(half));
    default: return half;
  }
}
