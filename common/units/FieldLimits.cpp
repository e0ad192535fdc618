#include "common/units/FieldLimits.h"

#include "common/units/AreaLoads.h"
#include "common/units/UnitConversion.h"

namespace {

// Returns the largest load that a field accepts, a round number in display units.
float MostLoad(Quantity kind) {
  switch (kind) {
    case Quantity::Force:
      return IsMetric() ? ToInternalForce(50000, Metric, Scale::Kilonewton)
                        : ToInternalForce(10000, Imperial, Scale::Kip);
    case Quantity::AreaLoad: return IsMetric() ? Kilopascals(50) : Psf(1000);
    default:
      return IsMetric() ? ToInternalForcePerLength(1000, Metric, Scale::Kilonewton, Scale::Metre)
                        : ToInternalForcePerLength(100000, Imperial, Scale::Pound, Scale::Foot);
  }
}
float MostLength(float inches, float millimetres) {
  return IsMetric() ? ToInternalLength(millimetres, Metric, Scale::Millimetre)
                    : ToInternalLength(inches, Imperial, Scale::Inch);
}

}  // namespace

QuantityField LimitedField::Load(Quantity kind) {
  return {.kind = kind, .atLeast = -MostLoad(kind), .atMost = MostLoad(kind)};
}

QuantityField LimitedField::Weight() {
  return {.kind = Quantity::AreaLoad, .atLeast = 0, .atMost = MostLoad(Quantity::AreaLoad)};
}

QuantityField LimitedField::Strength() {
  return {.kind = Quantity::Force, .atLeast = 0, .atMost = MostLoad(Quantity::Force)};
}

QuantityField LimitedField::Height() {
  return {.kind = Quantity::Length, .above = 0, .atMost = MostLength(100 * 12, 30000)};
}

QuantityField LimitedField::Measure() {
  return {.kind = Quantity::ShortLength, .atLeast = 0, .atMost = MostLength(400, 10000)};
}

QuantityField LimitedField::Distance() {
  return {.kind = Quantity::Length, .atLeast = 0, .atMost = MostLength(30000 * 12, 10000000)};
}

QuantityField LimitedField::Movement() {
  return {.kind = Quantity::ShortLength, .atLeast = 0, .atMost = MostLength(10, 250)};
}
