#pragma once
// Converts the units of makers' rules. These are inches and pounds, or millimetres and newtons, in either country.
#include "common/units/UnitConversion.h"

namespace JoistUnits {

inline float Pounds(float value) {
  return ToInternalForce(value, Imperial, Scale::Pound);
}
inline float Newtons(float value) {
  return ToInternalForce(value, Metric, Scale::Newton);
}

// True if the length is at most the limit, with a tolerance: lengths are entered in whole
// millimetres, and 610 mm have to count as 2 ft.
inline bool IsUpTo(float length, float limit) {
  return length <= limit + ToInternalLength(1, Metric, Scale::Millimetre);
}

}  // namespace JoistUnits
