#pragma once
// Limits for the numbers that describe a building. Both the forms and the reader of building files use them.
#include <string>

#include "building/structure/WStructure.h"
#include "common/units/QuantityField.h"

namespace BuildingLimits {
QuantityField Slope();  // limits for the slope of a roof in degrees
// Limits for loads on the building.
QuantityField Magnitude(const WLoad& load);
QuantityField Place();
QuantityField TributaryWidth();
}  // namespace BuildingLimits

// Returns a message about the first number in the building that no form accepts, with its limits.
// Returns an empty text if all numbers are valid.
std::string FindValueFault(const WStructure& structure);
