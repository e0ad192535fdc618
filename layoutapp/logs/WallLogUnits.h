#pragma once
// Writes numbers for the log of nailed walls: metres, kilonewtons and kN/m, or feet, kips and plf.
#include "common/units/QuantityText.h"
#include "common/units/UnitConversion.h"

struct WallLogUnits {
  UNIT_SYSTEM system = DisplayUnitSystem;
  bool metric = IsMetric();
  UNITS length = metric ? Scale::Metre : Scale::Foot;
  UNITS lineForce = metric ? Scale::Kilonewton : Scale::Pound;

  std::string GetLength() const { return GetLengthUnitLabel(system, length); }
  std::string GetSmallLength() const { return GetLengthUnitLabel(system, Scale::Millimetre); }
  std::string GetForce() const { return GetForceUnitLabel(system, Scale::Kilonewton); }
  std::string GetSmallForce() const { return GetForceUnitLabel(system, Scale::Newton); }
  std::string GetLineForce() const { return GetForcePerLengthUnitLabel(system, {lineForce, length}); }
  std::string GetStiffness() const {
    return GetForcePerLengthUnitLabel(system, {Scale::Kilonewton, Scale::Millimetre});
  }

  std::string WriteLength(float stored) const {
    return Format("%.*f", metric ? 2 : 1, FromInternalLength(stored, system, length));
  }
  std::string WriteSmallLength(float stored) const {
    return Format("%.*f", metric ? 1 : 2, FromInternalLength(stored, system, Scale::Millimetre));
  }
  std::string WriteForce(float stored) const {
    return Format("%.2f", FromInternalForce(stored, system, Scale::Kilonewton));
  }
  std::string WriteSmallForce(float stored) const {
    return Format("%.0f", FromInternalForce(stored, system, Scale::Newton));
  }
  std::string WriteLineForce(float stored) const {
    return Format("%.*f", metric ? 2 : 0, FromInternalForcePerLength(stored, system, lineForce, length));
  }
  std::string WriteStiffness(float stored) const {
    return Format("%.1f", FromInternalForcePerLength(stored, system, Scale::Kilonewton, Scale::Millimetre));
  }
};
