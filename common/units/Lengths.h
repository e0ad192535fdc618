#pragma once
// Convert lengths between stored units and the unit in which a rule gives them.
#include "common/units/UnitConversion.h"

inline float Inches(float inches) {
  return ToInternalLength(inches, Imperial, Scale::Inch);
}
inline float Millimetres(float millimetres) {
  return ToInternalLength(millimetres, Metric, Scale::Millimetre);
}
inline float InInches(float length) {
  return FromInternalLength(length, Imperial, Scale::Inch);
}
inline float InMillimetres(float length) {
  return FromInternalLength(length, Metric, Scale::Millimetre);
}
