#pragma once
// Parts of a storey that stand apart, as two towers on a common one. Shear lines run through all of them, as if one
// floor or roof lay between: walls of one part may be given less than its own forces.
#include "building/lateral/LateralRun.h"

// A Failure where that is so by more than 5 %, a Warning where parts share lines otherwise. Blocks that stand together
// take over from one another too: a Warning asks for collectors, and it is a Failure where none could be built, beside
// a wall or over the court between two wings.
void CheckSeparateParts(LateralRun& run);
