#pragma once
// Writes the design of each Canadian shear wall from the strength of its nails: panel
// buckling, yield modes, hold-down factors.
#include "layoutapp/logs/LogInput.h"

// Returns an empty text before O86-14, and if no wall has a force.
std::string WriteNailedWalls(const LogInput& input);
// Explains the symbols in the log, and the factors that are the same for all walls.
std::string ExplainNailedWalls(const LayoutDesignSettings& settings);
