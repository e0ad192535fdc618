#pragma once
// Canada, O86 11.4.5: what holds down the end of a wall segment: a hold-down, or dead load and the nails of the panels.
#include "building/lateral/StepFunctions.h"
#include "building/overturning/AnchorForces.h"
#include "building/overturning/StandingWalls.h"

// Computes how much dead load holds down the end of a segment, less the pull from above. `holding` is for the whole
// end. `holdingAbove` is for the wall next to the end studs: it leaves out the dead load of the segment, the pull that
// hold-downs lead into the studs, and that of ends without a hold-down.
void SetHolding(const StandingWalls& walls, const StandingPiece& piece, AnchorPlace& place,
                const VerticalFactors& factors);
// True if dead load alone holds the end down when it is lifted. The dead load is known from the last time that the
// forces on the line were computed; the first time it is 0.
bool IsHeldByDeadLoad(const LateralRun& run, int wall, int segment, int end, DesignRow row, WDiaphragmMode diaphragm);
PieceEndRestraint FindRestraint(const LateralRun& run, const AnchorPlace& place, DesignRow row,
                                WDiaphragmMode diaphragm);
