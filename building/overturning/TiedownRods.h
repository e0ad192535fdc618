#pragma once
// Continuous rods: the rod bears all that pulls from above, the device and the plate of a floor what joins it there.
#include "building/lateral/PieceEnds.h"

// `force`: at the foot of the floor's studs. Adds the results and gives the worst of the three; without tension
// nothing.
HolddownResult::Check CheckTiedown(LateralRun& run, const PieceEnd& end, const WShearWall& wall,
                                   const HolddownResult& force);
