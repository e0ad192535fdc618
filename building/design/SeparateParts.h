#pragma once
// Checks the separate parts of a storey, like two towers on a common base. Shear lines run through all parts as if one
// floor or roof connected them, so the walls of one part may get less than its own forces.
#include "building/lateral/LateralRun.h"

// Fails if the walls of a part get less than 95 % of its forces. Warns if separate parts share lines but get enough.
// Adjacent blocks can relieve one another too: this warns that collectors are needed, or fails where none could be
// built, next to a wall or over the court between two wings.
void CheckSeparateParts(LateralRun& run);
