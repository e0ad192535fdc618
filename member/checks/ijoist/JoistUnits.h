#pragma once
// Converts forces and lengths in the rules of makers to stored units. Makers use US or metric
// units, whatever the program's country is.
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
