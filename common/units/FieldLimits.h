#pragma once
// Number fields with the limits of any building of wood. What lies beyond them is a slip of the keyboard. The readers
// of files take their limits from here, too.
#include "common/units/QuantityField.h"

namespace LimitedField {
QuantityField Weight();    // of floors, walls and roofs for each area, and of snow
QuantityField Height();    // of storeys and openings
QuantityField Measure();   // of parts, such as floors and eaves, and of offsets
QuantityField Movement();  // what wood, joints and anchors give
QuantityField Distance();  // in plan and on the ground
QuantityField Strength();  // of walls and products: a force
// The limits of a load, down or up, to either side: a force, or one for each length or area.
QuantityField Load(Quantity kind);
inline constexpr float MostCapacityFactor = 10;  // of shear walls; 80, typed for 80 %, would pass every one
}  // namespace LimitedField
