#pragma once
// Describes which lateral loads a drawing shows, and how the forces on shear lines follow from them.
#include <string>

#include "layoutapp/drawing/DrawingInput.h"

std::string MakeSeismicLegend(const DrawingInput& input, WDiaphragmMode diaphragm);
std::string MakeWindLegend(const DrawingInput& input, WDiaphragmMode diaphragm);
