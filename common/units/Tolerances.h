#pragma once
// Compares single-precision values of the model.
#include "common/units/Units.h"

inline constexpr float DefaultTolerance = 0.00001f;

// True if two values are equal within the tolerance. A negative tolerance means a comparison relative to
// the values, in which 0 is only equal to 0.
bool AreEqual(float a, float b, float tolerance = -1);
bool RelativeEqual(float a, float b, float epsilon = DefaultTolerance);        // relative to |a| + |b|
bool RelativeEqualToMean(float a, float b, float epsilon = DefaultTolerance);  // relative to their mean
inline bool IsZero(float x, float tolerance) {
  return AreEqual(x, 0, tolerance);
}
inline bool IsNearZero(float x) {
  return IsZero(x, DefaultTolerance);
}
bool IsStrictlyBetween(float x, float low, float high);

// True if the value is -1, which means that it isn't set. An index or code of -1 means none.
inline bool IsUnset(float value) {
  return AreEqual(value, -1);
}

// Returns the difference below which two values of this kind count as equal. The unit of the result is
// `scale` times the stored unit of `system`.
float GetTolerance(Quantity kind, UNIT_SYSTEM system, UNITS scale = 1);

// Returns the smallest difference that is visible with `precision` decimals, or with fractions of 1/`denominator`.
float StepOf(int precision, int denominator, bool fractions);
// Returns half the smallest visible difference between two lengths, in stored units.
float HalfDisplayStep(int precision, int denominator, bool fractions, UNITS scale, int divisor, UNITS imperialStyle,
                      UNIT_SYSTEM display, UNIT_SYSTEM stored);
float GetLengthStep();

inline constexpr int CurrentPrecision = 32767;
inline constexpr UNITS CurrentScale = -1;
// Returns half the smallest visible difference between two forces, stresses or line loads, in stored units.
float HalfDisplayStepOf(Quantity kind, int precision, UNITS force, int forceDivisor, UNITS length, int lengthDivisor,
                        UNIT_SYSTEM display, UNIT_SYSTEM stored);
