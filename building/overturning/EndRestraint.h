#pragma once
// Canada, O86 11.4.5: what holds down the end of a wall segment: a hold-down, or dead load and the nails of the panels.
#include "building/overturning/AnchorForces.h"
#include "building/overturning/StandingWalls.h"

// What keeps the end of a segment from lifting.
struct PieceEndRestraint {
  bool holddown = false;      // false: dead load only
  float upliftRestraint = 0;  // Pij: the uplift that dead load restrains at this end
  AnchorageNote note = AnchorageNote::None;
  float gable = 0;  // without a hold-down: how far above the wall the horizontal force of the roof acts
};
PieceEndRestraint GetPieceEndRestraint(const LateralRun& run, int wall, int segment, int end, DesignRow row,
                                       WDiaphragmMode diaphragm);
// Returns the dead load without a load factor that holds down an end without a hold-down, less the uplift from above
// under service wind.
float GetHoldingInServiceWind(const LateralRun& run, int wall, int segment, int end, DesignRow row,
                              WDiaphragmMode diaphragm);

// Computes the two forces `holding` and `holdingAbove` of a place, which is an end of a wall segment. Each is factored
// dead load less uplift; below 0, the end is lifted. `holding` includes everything that acts on this end.
// `holdingAbove` is the load from the roof or storey above that the nails of the wall transfer to its hold-down. The
// dead load of the segment isn't part of it, nor is uplift that hold-downs of the level above lead directly into the
// end studs. Wall ends above without a hold-down don't count either: dead load and nails already hold these down.
void SetHolding(const StandingWalls& walls, const StandingPiece& piece, AnchorPlace& place,
                const VerticalFactors& factors);
// Canada: true if dead load alone prevents the uplift of this end, so that it needs no hold-down. Uses the dead load
// that was found when the forces on the shear line were last computed. Before that, the dead load counts as 0.
bool IsHeldByDeadLoad(const LateralRun& run, int wall, int segment, int end, DesignRow row, WDiaphragmMode diaphragm);
// Returns whether the end has a hold-down, and why the design added one.
PieceEndRestraint FindRestraint(const LateralRun& run, const AnchorPlace& place, DesignRow row,
                                WDiaphragmMode diaphragm);
