#pragma once
// Comparison of single-precision model values.
#include "common/units/Units.h"

inline constexpr float DefaultTolerance = 0.00001f;

// Within the tolerance; a negative one compares relative to the values, so that 0 equals only 0.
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

// A float of -1 is a value not set; an index or code of -1 is none.
inline bool IsUnset(float value) {
  return AreEqual(value, -1);
}

// Tolerance of a kind of number in stored units of `system`, seen through a scale.
float GetTolerance(Quantity kind, UNIT_SYSTEM system, UNITS scale = 1);

// The smallest difference that a display of `precision` decimals, or of fractions of 1/`denominator`, shows.
float StepOf(int precision, int denominator, bool fractions);
// Half the smallest displayed difference of a length, in stored units.
float HalfDisplayStep(int precision, int denominator, bool fractions, UNITS scale, int divisor, UNITS imperialStyle,
                      UNIT_SYSTEM display, UNIT_SYSTEM stored);
float GetLengthStep();

inline constexpr int CurrentPrecision = 32767;
inline constexpr UNITS CurrentScale = -1;
// The same for forces, stresses and line loads.
float HalfDisplayStepOf(Quantity kind, int precision, UNITS force, int forceDivisor, UNITS length, int lengthDivisor,
                        UNIT_SYSTEM display, UNIT_SYSTEM stored);
