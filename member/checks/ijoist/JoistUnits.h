#pragma once
// The makers' rules are written in inches and pounds, or in millimetres and newtons, whatever the country.
#include "common/units/UnitConversion.h"

namespace JoistUnits {

inline float Pounds(float value) {
  return ToInternalForce(value, Imperial, Scale::Pound);
}
inline float Newtons(float value) {
  return ToInternalForce(value, Metric, Scale::Newton);
}

// Lengths are typed in whole millimetres: 610 of them are 2 ft.
inline bool IsUpTo(float length, float limit) {
  return length <= limit + ToInternalLength(1, Metric, Scale::Millimetre);
}

}  // namespace JoistUnits
