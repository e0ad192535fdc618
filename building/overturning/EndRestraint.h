#pragma once
// Canada, O86 11.4.5: what holds down the end of a wall segment: a hold-down, or dead load and the nails of the panels.
#include "building/lateral/StepFunctions.h"
#include "building/overturning/AnchorForces.h"
#include "building/overturning/StandingWalls.h"

// Sets `holding` and `holdingAbove` of a place: the factored dead load that holds down the end of a segment, less the
// uplift from the level above. `holding` includes all forces at this end. `holdingAbove` includes only the forces that
// act on the wall next to the end studs. So it leaves out the dead load of the segment, uplift that hold-downs lead
// into the studs, and the uplift of ends above that have no hold-down.
void SetHolding(const StandingWalls& walls, const StandingPiece& piece, AnchorPlace& place,
                const VerticalFactors& factors);
// True if dead load alone prevents the uplift of this end. Uses the dead load from the last time that the forces on the
// shear line were computed. As long as they were never computed, the dead load counts as 0.
bool IsHeldByDeadLoad(const LateralRun& run, int wall, int segment, int end, DesignRow row, WDiaphragmMode diaphragm);
PieceEndRestraint FindRestraint(const LateralRun& run, const AnchorPlace& place, DesignRow row,
                                WDiaphragmMode diaphragm);
