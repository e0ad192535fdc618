#pragma once
// Area loads that a rule names in its own unit, as they are stored, and stored ones in that unit.
#include "common/units/UnitConversion.h"

inline float Psf(float load) {
  return ToInternalAreaLoad(load, Imperial, Scale::Pound, Scale::Foot);
}
inline float Kilopascals(float load) {
  return ToInternalAreaLoad(load, Metric, Scale::Kilonewton, Scale::Metre);
}
inline float InPsf(float load) {
  return FromInternalAreaLoad(load, Imperial, Scale::Pound, Scale::Foot);
}
inline float InKilopascals(float load) {
  return FromInternalAreaLoad(load, Metric, Scale::Kilonewton, Scale::Metre);
}
