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

// Between stored units and a value of the unit system and scales that a user reads or types:
//   ToInternalForcePerLength(2, Metric, Scale::Kilonewton, Scale::Metre)
float ToInternalLength(float value, UNIT_SYSTEM system, UNITS length);
float FromInternalLength(float value, UNIT_SYSTEM system, UNITS length);
float FromInternalLengthScaled(float value, UNIT_SYSTEM system, UNITS length, int multiplier);
float ScaleToInternalLength(float value, UNIT_SYSTEM system, UNITS numerator, int divisor);
float ToInternalArea(float value, UNIT_SYSTEM system, UNITS length);
float FromInternalArea(float value, UNIT_SYSTEM system, UNITS length);
float ToInternalForce(float value, UNIT_SYSTEM system, UNITS force);
float FromInternalForce(float value, UNIT_SYSTEM system, UNITS force);
float ToInternalForcePerLength(float value, UNIT_SYSTEM system, UNITS force, UNITS length);
float FromInternalForcePerLength(float value, UNIT_SYSTEM system, UNITS force, UNITS length);
float ToInternalAreaLoad(float value, UNIT_SYSTEM system, UNITS force, UNITS length);
float FromInternalAreaLoad(float value, UNIT_SYSTEM system, UNITS force, UNITS length);
float ToInternalStress(float value, UNIT_SYSTEM system, UNITS force, UNITS length);
float FromInternalStress(float value, UNIT_SYSTEM system, UNITS force, UNITS length);
float ToInternalMoment(float value, UNIT_SYSTEM system, UNITS force, UNITS length);
float FromInternalMoment(float value, UNIT_SYSTEM system, UNITS force, UNITS length);
