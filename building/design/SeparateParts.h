#pragma once
// Checks the separate parts of a storey, like two towers on a common base. Shear lines run through all parts as if one
// floor or roof connected them, so the walls of one part may get less than its own forces.
#include "building/lateral/LateralRun.h"

// Fails if the walls of a part get less than 95 % of the part's own forces. Warns if separate parts have common shear
// lines but enough walls. Adjacent blocks can relieve one another too, if collectors connect their walls. This warns
// that collectors are needed, or fails if none can be built: next to a wall, or over the court between two wings.
void CheckSeparateParts(LateralRun& run);
