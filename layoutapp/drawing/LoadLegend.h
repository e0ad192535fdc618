#pragma once
// Which lateral loads a drawing shows, and how the forces on its shear lines came about.
#include <string>

#include "layoutapp/drawing/DrawingInput.h"

std::string MakeSeismicLegend(const DrawingInput& input, WDiaphragmMode diaphragm);
std::string MakeWindLegend(const DrawingInput& input, WDiaphragmMode diaphragm);
