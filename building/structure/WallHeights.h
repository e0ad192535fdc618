#pragma once
// Checks the heights of the storeys against the limits of the code for walls by its prescriptive rules.
#include <string>

#include "building/structure/WStructure.h"

struct LayoutParts;

// Returns a message for the user that names the levels whose walls are too low or too high for the
// code, or an empty text if there are none.
std::string CheckWallHeights(const WStructure& structure, const LayoutParts& settings);
