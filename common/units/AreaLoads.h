#pragma once
// Convert area loads between stored units and the unit in which a rule gives them.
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
