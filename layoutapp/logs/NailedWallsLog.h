#pragma once
// Writes the design of each Canadian shear wall from the strength of its nails: panel
// buckling, yield modes, hold-down factors.
#include "layoutapp/logs/LogInput.h"

std::string WriteNailedWalls(const LogInput& input);                   // empty before O86-14 and if no wall has a force
std::string ExplainNailedWalls(const LayoutDesignSettings& settings);  // symbols and common factors
