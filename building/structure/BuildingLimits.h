#pragma once
// What the numbers of a building may be. The forms take their limits from here, and so does the reader of buildings.
#include <string>

#include "building/structure/WStructure.h"
#include "common/units/QuantityField.h"

namespace BuildingLimits {
QuantityField Slope();  // of a roof, in degrees
// Of loads on the building.
QuantityField Magnitude(const WLoad& load);
QuantityField Place();
QuantityField TributaryWidth();
}  // namespace BuildingLimits

// The first value or code that no form takes, with its limits; empty if there is none.
std::string FindValueFault(const WStructure& structure);
