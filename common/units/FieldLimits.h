#pragma once
// Number fields with limits that hold for any wood building. A value beyond them is a typing error. The
// functions that read files use the same limits.
#include "common/units/QuantityField.h"

namespace LimitedField {
QuantityField Weight();    // per area: of floors, walls, roofs and snow
QuantityField Height();    // of storeys and openings
QuantityField Measure();   // sizes of parts, such as floor depths and overhangs of eaves
QuantityField Movement();  // deflection, shrinkage or slip of walls and hold-downs
QuantityField Distance();  // in plan and on the ground
QuantityField Strength();  // capacity of shear walls and hold-downs, as a force
// Returns the limits of a load in both directions. `kind`: a force, or a force per length or area.
QuantityField Load(Quantity kind);
// Largest factor on the capacity of shear walls. Somebody who types 80 for 80 % would make every wall pass.
inline constexpr float MostCapacityFactor = 10;
}  // namespace LimitedField
