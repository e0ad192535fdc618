#pragma once
// Checks the separate parts of a storey, like two towers on a common base. Shear lines run through all parts as if one
// floor or roof connected them, so the walls of one part may get less than its own forces.
#include "building/lateral/LateralRun.h"

// Reports a failure if the walls of a separate part are designed for less than 95 % of the forces on this part. Warns
// if all parts have enough walls, but some shear lines run through several parts. Also checks adjacent blocks, since
// the walls of one block may get forces of the other. Collectors have to transfer these forces, so a warning says that
// they are needed. They can't be built between walls that stand close to each other, or across the court between two
// wings. There a design for flexible diaphragms alone fails, since its walls rely on such collectors. If the walls are
// designed for rigid diaphragms too, there is only a warning.
void CheckSeparateParts(LateralRun& run);
