#pragma once
// Coordinates that are typed into the forms of walls, beams, columns and joist areas.
#include "layoutapp/choices/LayoutInput.h"

// All stand on the grid of the plan, or those that meet would miss one another by a hair. What changes is told.
float SnapTypedPlace(const LayoutInput& input, const QuantityField& place, float typed);
