#include "common/units/UnitConversion.h"

#include <cfloat>

namespace {

constexpr float millimetresPerInch = 25.4f;
constexpr float kilonewtonsPerPound = 0.004448222f;
constexpr float megapascalsPerPsi = 0.006894757f;

float Finite(float value, float converted) {
  return value > FLT_MAX ? 0 : converted;
}

float FactorIn(UNITS scale) {
  return scale >= 0 ? static_cast<float>(scale) : 1.0f / -scale;
}
float FactorOut(UNITS scale) {
  return scale > 0 ? 1.0f / scale : static_cast<float>(-scale);
}

float LengthToStored(float value, UNIT_SYSTEM system) {
  if (system == StoredUnitSystem) return value;
  return IsMetricBasis() ? InchesToMillimetres(value) : MillimetresToInches(value);
}

// Returns the unit of a quantity, from the units of force and length.
float UnitOf(Quantity kind, float force, float length) {
  switch (kind) {
    case Quantity::Force: return force;
    case Quantity::Stress:
    case Quantity::AreaLoad: return force / (length * length);
    case Quantity::Moment: return length * force;
    case Quantity::LineLoad: return force / length;
    case Quantity::Area: return length * length;
    default: return length;
  }
}

}  // namespace

float InchesToMillimetres(float x) {
  return Finite(x, x * millimetresPerInch);
}
float MillimetresToInches(float x) {
  return Finite(x, x / millimetresPerInch);
}
float PoundsToNewtons(float x) {
  return Finite(x, x * kilonewtonsPerPound * 1000);
}
float NewtonsToPounds(float x) {
  return Finite(x, x / 1000 / kilonewtonsPerPound);
}
float PoundsToKilonewtons(float x) {
  return Finite(x, x * kilonewtonsPerPound);
}
float KilonewtonsToPounds(float x) {
  return Finite(x, x / kilonewtonsPerPound);
}
float PsiToMegapascals(float x) {
  return Finite(x, x * megapascalsPerPsi);
}
float MegapascalsToPsi(float x) {
  return Finite(x, x / megapascalsPerPsi);
}

float ToInternalLength(float value, UNIT_SYSTEM system, UNITS length) {
  return LengthToStored(value * FactorIn(length), system);
}
float FromInternalLength(float value, UNIT_SYSTEM system, UNITS length) {
  return FromInternalLengthScaled(value, system, length, 1);
}
float FromInternalLengthScaled(float value, UNIT_SYSTEM system, UNITS length, int multiplier) {
  if (system != StoredUnitSystem) value = IsMetricBasis() ? MillimetresToInches(value) : InchesToMillimetres(value);
  return value * (FactorOut(length) * multiplier);
}
float ScaleToInternalLength(float value, UNIT_SYSTEM system, UNITS numerator, int divisor) {
  return LengthToStored(value * FactorIn(numerator) / divisor, system);
}
float ToInternalArea(float value, UNIT_SYSTEM system, UNITS length) {
  return ToInternalLength(ToInternalLength(value, system, length), system, length);
}
float FromInternalArea(float value, UNIT_SYSTEM system, UNITS length) {
  return FromInternalLength(FromInternalLength(value, system, length), system, length);
}

float ToInternalForce(float value, UNIT_SYSTEM system, UNITS force) {
  const float stored = value * FactorIn(force) * (IsMetricBasis() ? 1.0f / StoredForceFactor : 1.0f);
  if (system == StoredUnitSystem) return stored;
  return IsMetricBasis() ? PoundsToNewtons(stored) : NewtonsToPounds(stored);
}
float FromInternalForce(float value, UNIT_SYSTEM system, UNITS force) {
  const float factor = FactorOut(force) * (IsMetricBasis() ? StoredForceFactor : 1);
  if (system == StoredUnitSystem) return value * factor;
  return factor * (IsMetricBasis() ? NewtonsToPounds(value) : PoundsToNewtons(value));
}

float ToInternal(Quantity kind, float value, UNIT_SYSTEM system, UNITS force, UNITS length) {
  return UnitOf(kind, ToInternalForce(1, system, force), ToInternalLength(1, system, length)) * value;
}
float FromInternal(Quantity kind, float value, UNIT_SYSTEM system, UNITS force, UNITS length) {
  return UnitOf(kind, FromInternalForce(1, system, force), FromInternalLength(1, system, length)) * value;
}

float GetShortLengthUnit() {
  return ToInternalLength(1, DisplayUnitSystem, 1);
}
float GetLongLengthUnit() {
  return ToInternalLength(1, DisplayUnitSystem, IsMetric() ? Scale::Metre : Scale::Foot);
}
