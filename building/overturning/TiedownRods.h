#pragma once
// Checks continuous tie-down rods. The rod carries the tension of all floors above. The take-up device and the bearing
// plate of a floor carry only the tension that is added on that floor.
#include "building/lateral/PieceEnds.h"

// Adds the results of a rod on one floor. Returns the worst of the checks of the rod, the take-up
// device and the bearing plate, or an empty check if there is no tension. `force`: the force at
// the foot of the end studs on this floor.
HolddownResult::Check CheckTiedown(LateralRun& run, const PieceEnd& end, const WShearWall& wall,
                                   const HolddownResult& force);
