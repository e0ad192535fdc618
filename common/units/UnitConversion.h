#pragma once
#include "common/units/Units.h"

float InchesToMillimetres(float inches);
float MillimetresToInches(float millimetres);
float PoundsToNewtons(float pounds);
float NewtonsToPounds(float newtons);
float PoundsToKilonewtons(float pounds);
float KilonewtonsToPounds(float kilonewtons);
float PsiToMegapascals(float psi);
float MegapascalsToPsi(float megapascals);

// Convert between stored units and the units that a user reads or types:
//   ToInternalForcePerLength(2, Metric, Scale::Kilonewton, Scale::Metre)
float ToInternalLength(float value, UNIT_SYSTEM system, UNITS length);
float FromInternalLength(float value, UNIT_SYSTEM system, UNITS length);
float FromInternalLengthScaled(float value, UNIT_SYSTEM system, UNITS length, int multiplier);
float ScaleToInternalLength(float value, UNIT_SYSTEM system, UNITS numerator, int divisor);
float ToInternalArea(float value, UNIT_SYSTEM system, UNITS length);
float FromInternalArea(float value, UNIT_SYSTEM system, UNITS length);
float ToInternalForce(float value, UNIT_SYSTEM system, UNITS force);
float FromInternalForce(float value, UNIT_SYSTEM system, UNITS force);

// One display unit, converted to stored units.
float GetShortLengthUnit();  // inch or millimetre
float GetLongLengthUnit();   // foot or metre

// Convert any kind of quantity. For example, a line load is a force per length, and a moment is a force times a length.
float ToInternal(Quantity kind, float value, UNIT_SYSTEM system, UNITS force, UNITS length);
float FromInternal(Quantity kind, float value, UNIT_SYSTEM system, UNITS force, UNITS length);

inline float ToInternalForcePerLength(float value, UNIT_SYSTEM system, UNITS force, UNITS length) {
  return ToInternal(Quantity::LineLoad, value, system, force, length);
}
inline float FromInternalForcePerLength(float value, UNIT_SYSTEM system, UNITS force, UNITS length) {
  return FromInternal(Quantity::LineLoad, value, system, force, length);
}
inline float ToInternalAreaLoad(float value, UNIT_SYSTEM system, UNITS force, UNITS length) {
  return ToInternal(Quantity::AreaLoad, value, system, force, length);
}
inline float FromInternalAreaLoad(float value, UNIT_SYSTEM system, UNITS force, UNITS length) {
  return FromInternal(Quantity::AreaLoad, value, system, force, length);
}
inline float ToInternalStress(float value, UNIT_SYSTEM system, UNITS force, UNITS length) {
  return ToInternal(Quantity::Stress, value, system, force, length);
}
inline float FromInternalStress(float value, UNIT_SYSTEM system, UNITS force, UNITS length) {
  return FromInternal(Quantity::Stress, value, system, force, length);
}
inline float ToInternalMoment(float value, UNIT_SYSTEM system, UNITS force, UNITS length) {
  return ToInternal(Quantity::Moment, value, system, force, length);
}
inline float FromInternalMoment(float value, UNIT_SYSTEM system, UNITS force, UNITS length) {
  return FromInternal(Quantity::Moment, value, system, force, length);
}
