#pragma once
// Canada: what holds down the end of a wall's piece, O86 11.4.5: a device, or dead load and the nails of the panels.
#include "building/lateral/StepFunctions.h"
#include "building/overturning/AnchorForces.h"
#include "building/overturning/StandingWalls.h"

// What dead load holds there, less the pull from above: of the whole end, and beside its studs, where devices from
// above pull at no nail of the wall.
void SetHolding(const StandingWalls& walls, const StandingPiece& piece, AnchorPlace& place,
                const VerticalFactors& factors);
// True where no device holds the end when it is lifted. The dead load there is that of the last time that the forces on
// the line were found; at first none.
bool IsHeldByDeadLoad(const LateralRun& run, int wall, int segment, int end, DesignRow row, WDiaphragmMode diaphragm);
PieceEndRestraint FindRestraint(const LateralRun& run, const AnchorPlace& place, DesignRow row,
                                WDiaphragmMode diaphragm);
