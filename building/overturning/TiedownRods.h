#pragma once
// Continuous tie-down rods. The rod carries all tension from above; the take-up device and the bearing plate
// of a floor carry only what is added there.
#include "building/lateral/PieceEnds.h"

// Adds the results of a rod on one floor, and returns the worst check of rod, take-up device and bearing plate. Without
// tension it returns an empty check. `force`: at the foot of the studs on this floor.
HolddownResult::Check CheckTiedown(LateralRun& run, const PieceEnd& end, const WShearWall& wall,
                                   const HolddownResult& force);
